import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  ViewEncapsulation,
  afterRenderEffect,
  computed,
  input,
  viewChild,
} from '@angular/core';
import type { ChartConfiguration, ChartOptions } from 'chart.js';
import Swiper from 'swiper';
import { Pagination } from 'swiper/modules';
import { formatMoney, monthLabels } from '@/app/format';
import { Chart } from '@/components/chart/chart.component';
import type { GroupRow } from './ledger-groups.component';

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
        @if (shares(); as config) {
          <div class="swiper-slide"><q-chart [config]="config" /></div>
        }
      </div>
      @if (months() && shares()) {
        <div #dots class="swiper-pagination"></div>
      }
    </div>
  `,
  styleUrl: './ledger-charts.component.css',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LedgerCharts {
  /** What went through the account in each month of the year. */
  readonly amounts = input<number[]>();
  /** The month that the user looks at. */
  readonly month = input<number>();
  readonly parts = input<GroupRow[]>();

  protected readonly months = computed<ChartConfiguration<'bar'> | undefined>(() => {
    const data = this.amounts();
    const colors = monthLabels.map((_, i) => (i + 1 === Number(this.month()) ? '#F89C27' : 'DeepSkyBlue'));
    return (
      data && {
        type: 'bar',
        data: { labels: monthLabels, datasets: [{ data, backgroundColor: colors }] },
        options: monthsOptions,
      }
    );
  });
  protected readonly shares = computed<ChartConfiguration<'doughnut'> | undefined>(() => {
    const parts = this.parts();
    const data = parts?.map(({ group, hidden }) => (hidden ? 0 : group.amount_realized));
    const labels = parts?.map(({ group }) => group.title);
    const colors = parts?.map(({ color }) => color);
    return (
      data && {
        type: 'doughnut',
        data: { labels, datasets: [{ data, backgroundColor: colors }] },
        options: sharesOptions,
      }
    );
  });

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

const common = { animation: false, maintainAspectRatio: false } as const;

const monthsOptions: ChartOptions<'bar'> = {
  ...common,
  plugins: {
    legend: { display: false },
    tooltip: { callbacks: { label: ({ parsed }) => formatMoney(parsed.y, 2, true) } },
  },
  scales: {
    x: { grid: { drawOnChartArea: false }, ticks: { font: { size: 10 } } },
    y: { beginAtZero: true, ticks: { callback: value => formatMoney(value, 0, true) } },
  },
};

const sharesOptions: ChartOptions<'doughnut'> = {
  ...common,
  cutout: '70%',
  plugins: {
    legend: { display: false },
    tooltip: { callbacks: { label: ({ label, parsed }) => `${label}: ${formatMoney(parsed, 0, true)}` } },
  },
};
