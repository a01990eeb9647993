import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardHeader } from '@ionic/angular/ion-card-header';
import { IonCardTitle } from '@ionic/angular/ion-card-title';
import type { ChartConfiguration } from 'chart.js';
import { inkOf } from '@/app/colors';
import { monthLabels } from '@/app/format';
import { TextPipe } from '@/app/texts';
import { Chart } from '@/components/chart/chart.component';
import type { ConsumptionHistoryEntry } from './records';

/** A year's consumption month by month, beside that of the year before. */
@Component({
  selector: 'consumption-chart',
  imports: [Chart, IonCard, IonCardHeader, IonCardTitle, TextPipe],
  template: `
    <ion-card>
      <ion-card-header>
        <ion-card-title role="heading" aria-level="2">{{ entry().title }}</ion-card-title>
      </ion-card-header>
      <h3>{{ 'modules.consumption-history.index.average' | t }}</h3>
      <dl>
        @for (year of years(); track year.label) {
          <div>
            @if (year.average) {
              <dt [style.color]="year.ink">{{ year.label }}</dt>
              <dd>{{ year.average }}</dd>
            }
          </div>
        }
      </dl>
      <q-chart [config]="chart()" />
    </ion-card>
  `,
  styles: `
    h3 {
      margin: 16px 0 8px;
      color: var(--ink-soft);
      font-size: 0.8rem;
      text-align: center;
    }
    dl {
      text-align: center;
    }
    q-chart {
      height: 220px;
      margin: 12px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConsumptionChart {
  readonly entry = input.required<ConsumptionHistoryEntry>();
  readonly year = input.required<number>();

  /** The year before and this one. */
  protected readonly years = computed(() => {
    const { months = [], average } = this.entry().graphic ?? {};
    return [
      {
        label: `${this.year() - 1}`,
        color: 'tomato',
        average: average?.previous,
        amounts: months.map(month => month.previous_quantity ?? null),
      },
      {
        label: `${this.year()}`,
        color: 'rgb(54, 162, 235)',
        average: average?.current,
        amounts: months.map(month => month.current_quantity ?? null),
      },
    ].map(year => ({ ...year, ink: inkOf(year.color) }));
  });
  protected readonly chart = computed((): ChartConfiguration<'bar'> => {
    const datasets = this.years()
      .filter(({ amounts }) => amounts.some(amount => Number(amount) > 0))
      .map(({ label, color, amounts }) => ({
        label,
        data: amounts,
        backgroundColor: color,
        hoverBackgroundColor: color,
      }));
    return { type: 'bar', data: { labels: monthLabels, datasets }, options };
  });
}

const options: ChartConfiguration<'bar'>['options'] = {
  locale: 'pt-BR',
  maintainAspectRatio: false,
  scales: { x: { grid: { drawOnChartArea: false } }, y: { beginAtZero: true } },
  plugins: {
    legend: { labels: { boxWidth: 12 } },
    tooltip: { callbacks: { title: () => '', label: ({ formattedValue }) => formattedValue } },
  },
};
