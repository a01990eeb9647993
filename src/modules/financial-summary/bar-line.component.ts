import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { inkOf } from '@/app/colors';

/**
 * A thin bar as long as an amount's share of a total, with a text at its end. Several amounts lie on each other, the first
 * on top. An amount below zero is as long as one above it.
 */
@Component({
  selector: 'q-bar-line',
  template: `
    <div [style.background]="bgcolor()">
      @for (width of widths(); track $index) {
        <span [style.width.%]="width" [style.background]="color()[$index]" [style.z-index]="100 - $index"></span>
      }
      <strong [style.left.%]="widths().at(-1) ?? 100" [style.color]="ink()">{{ label() }}</strong>
    </div>
  `,
  styles: `
    :host {
      display: block;
      padding: 10px 0;
      isolation: isolate;
    }
    /* A bar of 70 % leaves room for a text like "R$ 1.234.567,89", also on a small phone. */
    div {
      position: relative;
      width: min(75%, (100% - 8.2rem) * 1.4);
      height: 5px;
      border-radius: 3px;
    }
    span {
      position: absolute;
      left: 0;
      height: 100%;
      border-radius: inherit;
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
  readonly current = input([0]);
  /** The amount that fills the whole line. */
  readonly total = input(10);
  /** One for each amount. The text has the first, as dark as it must be to be read. */
  readonly color = input(['black']);
  readonly bgcolor = input('transparent');
  readonly label = input('');

  protected readonly widths = computed(() =>
    this.current().map(value => (value ? Math.min(Math.abs(value / this.total()), 1) * 100 : 0)),
  );
  protected readonly ink = computed(() => inkOf(this.color()[0] ?? 'black'));
}
