import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import type { ChartConfiguration } from 'chart.js';
import { formatMoney } from '@/app/format';
import { Chart } from '@/components/chart/chart.component';
import { BarLine } from './bar-line.component';

/** An amount that each of the months has. */
export interface Series<M> {
  label: string;
  color: string;
  amount: (month: M) => number;
  /** In the chart a line over the bars. */
  isLine?: boolean;
  /** Only in the chart. */
  isChartOnly?: boolean;
}

/** Months side by side: a chart of their amounts, and a row with bars for each. */
@Component({
  selector: 'financial-summary-months',
  imports: [BarLine, Chart, IonItem, IonList],
  template: `
    <q-chart [config]="chart()" />
    <ion-list>
      @for (row of rows(); track row.month.label) {
        <ion-item [button]="tappable()" [detail]="false" (click)="tappable() && view.emit(row.month)">
          <div class="row">
            <strong [style.width.ch]="row.month.label.length + 1.5">{{ row.month.label }}</strong>
            <div class="bars">
              @for (bar of row.bars; track bar.label) {
                <span class="name">{{ bar.label }}</span>
                <q-bar-line [current]="bar.amount" [total]="total()" [color]="bar.color" [label]="bar.text" />
              }
              @if (note()?.(row.month); as note) {
                <small>{{ note }}</small>
              }
            </div>
          </div>
        </ion-item>
      }
    </ion-list>
  `,
  styles: `
    q-chart {
      height: 200px;
      margin: 16px 0;
    }
    /* In large letters the bars have a line of their own. */
    .row {
      display: flex;
      flex: 1;
      flex-wrap: wrap;
      align-items: center;
      padding: 6px 0;
    }
    strong {
      font-size: 0.8rem;
    }
    .bars {
      flex: 1 1 13rem;
      min-width: 0;
    }
    /* The colours say it, to those who see them. */
    .name {
      position: absolute;
      clip-path: inset(50%);
    }
    small {
      color: var(--ink-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Months<M extends { label: string }> {
  readonly months = input.required<M[]>();
  readonly series = input.required<Series<M>[]>();
  /** The months that the chart has room for, by their labels, where these are more than there are amounts for. */
  readonly labels = input<string[]>();
  /** What else there is to say of a month. */
  readonly note = input<(month: M) => string>();
  /** Leaves out the rows of months without any money. */
  readonly skipsEmpty = input(false, { transform: booleanAttribute });
  readonly tappable = input(true);
  readonly view = output<M>();

  private readonly bars = computed(() => this.series().filter(({ isChartOnly }) => !isChartOnly));
  /** What fills a line: the longest bar leaves room for its text. */
  protected readonly total = computed(
    () => 1.4 * Math.max(0, ...this.months().flatMap(month => this.bars().map(bar => Math.abs(bar.amount(month))))),
  );
  protected readonly rows = computed(() =>
    this.months()
      .map(month => ({
        month,
        bars: this.bars().map(({ label, color, amount }) => {
          const value = amount(month);
          return { label, color, amount: value, text: formatMoney(value, 2, true) };
        }),
      }))
      .filter(({ bars }) => !this.skipsEmpty() || bars.some(({ amount }) => amount)),
  );

  protected readonly chart = computed((): ChartConfiguration<'bar' | 'line'> => {
    const labels = this.labels() ?? this.months().map(({ label }) => label);
    const months = labels.map(label => this.months().find(month => month.label === label));
    // The last one lies at the back.
    const datasets = this.series()
      .map(({ label, color, amount, isLine }) => ({
        type: isLine ? ('line' as const) : ('bar' as const),
        label,
        data: months.map(month => (month ? amount(month) : null)),
        backgroundColor: color,
        borderColor: color,
        borderWidth: 2,
      }))
      .toReversed();
    return { type: 'bar', data: { labels, datasets }, options };
  });
}

const options: ChartConfiguration<'bar' | 'line'>['options'] = {
  animation: false,
  maintainAspectRatio: false,
  scales: {
    x: { grid: { drawOnChartArea: false } },
    y: { beginAtZero: true, ticks: { callback: value => formatMoney(value, 0, true) } },
  },
  plugins: {
    legend: { labels: { boxWidth: 12 } },
    tooltip: { callbacks: { label: ({ parsed }) => formatMoney(parsed.y, 0, true) } },
  },
};
