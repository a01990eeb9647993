import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardHeader } from '@ionic/angular/ion-card-header';
import { IonCardTitle } from '@ionic/angular/ion-card-title';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { ChartConfiguration, ChartOptions } from 'chart.js';
import { inkOf } from '@/app/colors';
import { Chart } from '@/components/chart/chart.component';
import { TextDirective } from '@/components/text/text.directive';
import { palette } from './palette';
import type { Survey } from './records';

/** What came out for one option. */
export interface Outcome {
  option: string;
  /** Its share of the votes, from 0 to 1. */
  share: number;
  /** Who chose it, one line for each. */
  votes: string[];
}

/** The results of a poll: a chart, and for each option its share and who chose it. The totals go inside the element. */
@Component({
  selector: 'q-survey-results',
  imports: [Chart, IonCard, IonCardHeader, IonCardTitle, IonIcon, TextDirective],
  templateUrl: './results.component.html',
  styleUrl: './results.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SurveyResults {
  readonly survey = input.required<Survey>();
  readonly outcomes = input.required<Outcome[]>();
  /** What stands above the list of those who chose an option. */
  readonly votesTitle = input.required<string>();
  readonly colors = input(palette);

  protected readonly rows = computed(() =>
    this.outcomes().map((outcome, i) => {
      const color = this.colors()[i % this.colors().length]!;
      return { ...outcome, percent: `${(outcome.share * 100).toFixed(2)}%`, color, ink: inkOf(color) };
    }),
  );
  protected readonly chart = computed<ChartConfiguration<'doughnut'>>(() => ({
    type: 'doughnut',
    options,
    data: {
      labels: this.rows().map(({ option }) => option),
      datasets: [
        { data: this.rows().map(({ share }) => share), backgroundColor: this.rows().map(({ color }) => color) },
      ],
    },
  }));
}

const options: ChartOptions<'doughnut'> = {
  animation: false,
  maintainAspectRatio: false,
  cutout: '70%',
  plugins: {
    legend: { display: false },
    tooltip: { callbacks: { label: ({ label, parsed }) => `${label}: ${Math.round(parsed * 100)}%` } },
  },
};
