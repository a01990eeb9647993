import { ChangeDetectionStrategy, Component, ElementRef, afterRenderEffect, input, viewChild } from '@angular/core';
import type { Chart as Drawing, ChartConfiguration, ChartType } from 'chart.js';

/**
 * A chart as large as its element: `<q-chart [config]="config()" />`. Its library is loaded when the first one is drawn.
 * The page tells the same in words: without the library, and to those who can't see it, there is no chart.
 */
@Component({
  selector: 'q-chart',
  template: '<canvas #canvas aria-hidden="true"></canvas>',
  styles: `
    :host {
      position: relative;
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Chart<T extends ChartType> {
  readonly config = input.required<ChartConfiguration<T>>();

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  constructor() {
    afterRenderEffect(onCleanup => {
      const config = this.config();
      const { nativeElement } = this.canvas();
      let drawing: Drawing<T> | undefined;
      let replaced = false;
      onCleanup(() => {
        replaced = true;
        drawing?.destroy();
      });
      import('chart.js/auto').then(({ default: Library }) => {
        if (replaced) return;
        // A drawing does not grow with the phone's letters by itself.
        Library.defaults.font.size = 0.75 * parseFloat(getComputedStyle(document.documentElement).fontSize);
        drawing = new Library(nativeElement, config);
      }, console.warn);
    });
  }
}
