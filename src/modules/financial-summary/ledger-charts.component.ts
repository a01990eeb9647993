import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  ViewEncapsulation,
  afterRenderEffect,
  input,
  viewChild,
} from '@angular/core';
import type { ChartConfiguration } from 'chart.js';
import Swiper from 'swiper';
import { Pagination } from 'swiper/modules';
import { Chart } from '@/components/chart/chart.component';

/** The charts of an account: its months, and what it consists of. The user swipes from one to the other. */
@Component({
  selector: 'q-ledger-charts',
  imports: [Chart],
  template: `
    <div #slides class="swiper">
      <div class="swiper-wrapper">
        @if (months(); as config) {
          <div class="swiper-slide"><q-chart [config]="config" /></div>
        }
        @if (parts(); as config) {
          <div class="swiper-slide"><q-chart [config]="config" /></div>
        }
      </div>
      @if (months() && parts()) {
        <div #dots class="swiper-pagination"></div>
      }
    </div>
  `,
  styleUrl: './ledger-charts.component.css',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LedgerCharts {
  readonly months = input<ChartConfiguration<'bar'>>();
  readonly parts = input<ChartConfiguration<'doughnut'>>();

  private readonly slides = viewChild.required<ElementRef<HTMLElement>>('slides');
  private readonly dots = viewChild<ElementRef<HTMLElement>>('dots');

  constructor() {
    afterRenderEffect(onCleanup => {
      const dots = this.dots();
      if (!dots) return;
      const swiper = new Swiper(this.slides().nativeElement, {
        modules: [Pagination],
        pagination: { el: dots.nativeElement, clickable: true },
      });
      onCleanup(() => swiper.destroy());
    });
  }
}
