/*
 * Fetches the portal's overdue report once for the whole page and derives everything shown from
 * it. The counts by age feed both the bar chart and its spoken label, the amounts become the list
 * of totals, and the units become tappable rows. All of these are computed from `report`, so a
 * reload refreshes them together. Tapping a row passes that unit to the next page, which asks for
 * its bills.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { ChartConfiguration } from 'chart.js';
import { formatMoney, joinTexts, unitLabel } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Chart } from '@/components/chart/chart.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { type OverdueReport, type OverdueUnit, owed } from '@/modules/financial-summary/overdue';
import { ApiProvider, path } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';

/** What the condominium's units owe, by age and by unit. */
@Component({
  selector: 'financial-summary-overdue-page',
  imports: [Chart, Header, IonCard, IonContent, IonIcon, List, Pending, Refresher, TextPipe],
  template: `
    <q-header [title]="'modules.financial-summary.overdue' | t" />
    <ion-content>
      <q-refresher />
      @if (report.value(); as report) {
        <ion-card>
          <q-chart role="img" [config]="chart()" [attr.aria-label]="ages()" />
          <dl>
            @for (total of totals(); track total.label) {
              <div>
                <dt>
                  @if (total.icon) {
                    <ion-icon aria-hidden="true" [name]="total.icon" />
                  }
                  {{ total.label }}
                </dt>
                <dd>{{ total.value }}</dd>
              </div>
            }
          </dl>
        </ion-card>
        <q-list [data]="units()" [config]="config" (itemsAction)="view($event.row)" />
      } @else {
        <q-pending canRetry [of]="report" emptyIcon="stats" [empty]="'modules.financial-summary.common.empty' | t" />
      }
    </ion-content>
  `,
  styles: `
    q-chart {
      height: 250px;
      margin: 16px 12px;
    }
    dl {
      padding: 0 16px 16px;
    }
    dt {
      display: flex;
      align-items: center;
      gap: 6px;
    }
    dd {
      font-size: clamp(0.9rem, 4.4vw, 1.1rem);
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class FinancialSummaryOverduePage {
  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly nav = inject(Nav);

  /**
   * The answer may be null. The template then shows the pending block, with its text for an empty
   * report and a retry, instead of the card and the list. A portal must be chosen by the time the
   * request is made, as its id goes into the path.
   */
  protected readonly report = load(() =>
    this.api.get<OverdueReport | null>(path`portal/${this.session.idPortal()!}/report/overdue`),
  );

  /**
   * The strings are the very keys of `summary.days` in the report as well as the labels, so
   * changing one for display would lose its number. Their order is that of the bars. An age that
   * the report lacks counts as 0, so there are six bars in every case: `{ '1-5': 4 }` gives 4, 0,
   * 0, 0, 0, 0.
   */
  private readonly bars = computed(() =>
    ['1-5', '6-15', '16-30', '31-60', '61-90', '90+'].map(days => ({
      label: `${days} ${t('common.days').toLowerCase()}`,
      value: this.report.value()?.summary?.days?.[days] ?? 0,
    })),
  );
  /**
   * The chart is drawn on a canvas, which a screen reader can't read, so the same numbers are
   * given as text for `aria-label`, such as "1-5 days: 4, 6-15 days: 0".
   */
  protected readonly ages = computed(() =>
    joinTexts(
      this.bars().map(({ label, value }) => `${label}: ${value}`),
      ', ',
    ),
  );
  /**
   * Chart.js draws a label given as an array on several lines, so "1-5 days" is split into "1-5"
   * and "days". Without `maintainAspectRatio: false` the chart would keep its own proportions
   * rather than fill the fixed height from the styles. `precision: 0` keeps fractions off the
   * axis, and the legend is hidden because there is one nameless dataset.
   */
  protected readonly chart = computed<ChartConfiguration<'bar'>>(() => ({
    type: 'bar',
    data: {
      // In two lines the labels have room without being turned.
      labels: this.bars().map(({ label }) => label.split(' ')),
      datasets: [{ data: this.bars().map(({ value }) => value), backgroundColor: 'rgb(54, 162, 235)' }],
    },
    options: {
      maintainAspectRatio: false,
      plugins: { legend: { display: false } },
      scales: { x: { grid: { drawOnChartArea: false } }, y: { beginAtZero: true, ticks: { precision: 0 } } },
    },
  }));

  /**
   * A row whose text is empty is dropped at the end, so the card lists only figures that there
   * are. The template tracks the rows by label, so the labels must differ from each other.
   */
  protected readonly totals = computed(() => {
    const amounts = this.report.value()?.amounts;
    // Zero, a missing value and one that isn't a number all give an empty text, which the filter
    // below removes. The 0 passed to `formatMoney` asks for no decimals, since these are counts of
    // units and bills.
    const count = (value?: number) => (Number(value) ? formatMoney(value, 0) : '');
    return [
      {
        icon: 'person',
        label: t('modules.financial-summary.pages.overdue.units'),
        value: count(amounts?.portal_units_overdue),
      },
      {
        icon: 'barcode',
        label: t('modules.financial-summary.pages.overdue.billings'),
        value: count(amounts?.portal_total_billings_overdue),
      },
      { label: t('modules.financial-summary.common.total'), value: owed(amounts?.portal_total_overdue) },
      {
        label: t('modules.financial-summary.common.total_atualizado'),
        value: owed(amounts?.portal_total_overdue_with_taxes),
      },
    ].filter(({ value }) => value);
  });

  /** Without units in arrears there may be a row without any. */
  protected readonly units = computed(() => this.report.value()?.units?.filter(({ unit }) => unit));
  protected readonly config: ListConfig<OverdueUnit> = {
    item: {
      title: ({ division, unit }) => unitLabel({ name: unit, division }),
      subtitle: ({ total_billings_overdue }) =>
        joinTexts([t('modules.financial-summary.pages.overdue.billings'), total_billings_overdue], ': '),
      // Up to two amounts, the original above the updated one, on lines of their own.
      aside: ({ amount_principal, amount_with_taxes }) => {
        // The amount is tested as a number, not as it came: the string "0.00" is truthy but
        // becomes 0 here, so no label is shown for it. Null and undefined give an empty text as
        // well.
        const line = (name: 'original' | 'actual', amount: unknown) =>
          Number(amount)
            ? `${t(`modules.financial-summary.pages.overdue.${name}`)} ${formatMoney(amount, 2, true)}`
            : '';
        return joinTexts([line('original', amount_principal), line('actual', amount_with_taxes)], '\n');
      },
      textWrap: true,
    },
  };

  /**
   * The row is passed on whole, because the next page shows its name and charges at once and needs
   * its `unique_id` to ask for the bills.
   */
  protected view(unit: OverdueUnit) {
    this.nav.modal('financial-summary-overdue-unit', { unit });
  }
}
