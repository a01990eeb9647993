import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { inkOf } from '@/app/colors';

/** A thin bar as long as an amount's share of a total, with a text at its end. An amount below zero is as long as one above. */
@Component({
  selector: 'q-bar-line',
  template: `
    <div>
      <span [style.width.%]="width()" [style.background]="color()"></span>
      <strong [style.left.%]="width()" [style.color]="ink()">{{ label() }}</strong>
    </div>
  `,
  styles: `
    :host {
      display: block;
      padding: 10px 0;
    }
    /* A bar of 70 % leaves room for a text like "R$ 1.234.567,89", also on a small phone. */
    div {
      position: relative;
      width: min(75%, (100% - 8.2rem) * 1.4);
      height: 5px;
    }
    span {
      display: block;
      height: 100%;
      border-radius: 3px;
      transition: width 0.6s ease-out;
    }
    strong {
      position: absolute;
      top: 50%;
      padding-inline-start: 5px;
      font-size: 0.8rem;
      line-height: 1;
      white-space: nowrap;
      translate: 0 -50%;
      transition: left 0.6s ease-out;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BarLine {
  readonly current = input.required<number>();
  /** The amount that fills the whole line. */
  readonly total = input.required<number>();
  /** Of the bar, and of its text, which is as dark as it must be to be read. */
  readonly color = input.required<string>();
  readonly label = input.required<string>();

  protected readonly width = computed(() =>
    this.current() ? Math.min(Math.abs(this.current() / this.total()), 1) * 100 : 0,
  );
  protected readonly ink = computed(() => inkOf(this.color()));
}
