/*
 * Loads the planned and realized amounts for a chosen month and shows them one tab at a time.
 * `date` decides what is fetched, while `tab` only decides which part of the report `months` takes
 * and which colours `series` uses, so switching tabs needs no request. The month list and the
 * chart come from `Months`, which gets the data, the series and the note as separate inputs.
 * Months open a further page on tapping, except on the balance tab.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import dayjs from 'dayjs';
import { formatMoney } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Segment } from '@/components/segment/segment.component';
import { Months, type Series } from '@/modules/financial-summary/months.component';
import {
  type PlannedCarriedOutReport,
  type PredictMonth,
  type PredictTab,
  predictMonths,
} from '@/modules/financial-summary/predict';
import { ApiProvider, path } from '@/providers/api.provider';
import { ConfigLoader } from '@/providers/config-loader';
import { SessionProvider } from '@/providers/session.provider';

/**
 * Typed by `PredictTab`, so a new tab doesn't compile until it has its colours here.
 */
const colors: Record<PredictTab, { predict: string; realized: string }> = {
  revenue: { predict: 'rgb(54, 162, 235)', realized: '#0d5383' },
  expense: { predict: '#B11555', realized: '#f89c27' },
  balance: { predict: 'darkviolet', realized: '#831658' },
};

/** What the budget planned for each month, and what came of it. */
@Component({
  selector: 'financial-summary-predict-page',
  imports: [
    Header,
    IonContent,
    IonSelect,
    IonSelectOption,
    IonToolbar,
    ItemGroup,
    Months,
    Pending,
    Refresher,
    Segment,
    TextPipe,
  ],
  template: `
    <q-header [title]="'modules.financial-summary.predict' | t">
      <ion-toolbar><q-segment secondary [parts]="tabs" [(value)]="tab" /></ion-toolbar>
    </q-header>
    <ion-content class="ion-padding">
      <q-refresher />
      @if (config.value()?.budget?.has_access_filter_by_month_year) {
        <q-item-group>
          <ion-select [label]="'common.month' | t" [value]="date()" (ionChange)="date.set($event.detail.value)">
            @for (date of dates; track date) {
              <ion-select-option [value]="date">{{ date }}</ion-select-option>
            }
          </ion-select>
        </q-item-group>
      }
      @if (months().length) {
        <financial-summary-months
          [months]="months()"
          [series]="series()"
          [note]="diffOf"
          [tappable]="tab() !== 'balance'"
          (view)="nav.modal('financial-summary-predict-view', { data: $event })"
        />
      } @else {
        <q-pending canRetry emptyIcon="stats" [of]="report" [empty]="'modules.financial-summary.common.empty' | t" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class FinancialSummaryPredictPage {
  protected readonly tabs = [
    { value: 'revenue' as const, label: t('modules.financial-summary.revenue') },
    { value: 'expense' as const, label: t('modules.financial-summary.expense') },
    { value: 'balance' as const, label: t('modules.financial-summary.result_revenue_expense') },
  ];
  /**
   * Bound both ways to the segment in the header; the tab's colours and months follow from it.
   */
  protected readonly tab = signal<PredictTab>('expense');
  /** The last three years, this month first. */
  protected readonly dates = Array.from({ length: 36 }, (_, i) => dayjs().subtract(i, 'month').format('MM/YYYY'));
  /**
   * The list has a fixed length of 36, so the first entry is there. Opened in March 2024 it runs
   * from "03/2024" to "04/2021". Day.js moves a day that a month lacks to that month's end, so no
   * month is skipped on the 31st. Where the settings don't offer the filter, the date stays at
   * this month.
   */
  protected readonly date = signal(this.dates[0]!);

  /**
   * Only decides whether the month filter is shown. The report doesn't wait for it and starts with
   * the current month.
   */
  protected readonly config = load(() =>
    this.configLoader.load<{ budget?: { has_access_filter_by_month_year?: boolean } }>({
      budget: ['has_access_filter_by_month_year'],
    }),
  );
  /**
   * The second function supplies the date for the first, so choosing another month in the filter
   * loads that month's report.
   */
  protected readonly report = load(
    date => {
      // Relies on the "MM/YYYY" form of `dates`: "03/2024" gives "03" and "2024", which are sent
      // as strings with the leading zero kept.
      const [month, year] = date.split('/');
      const report = path`portal/${this.session.idPortal()!}/report/planned_carried_out`;
      return this.api.getWithCache<PlannedCarriedOutReport>(report, { month, year });
    },
    () => this.date(),
  );
  /**
   * Empty while there is nothing to show, and the template then falls back on the pending block
   * for `report`.
   */
  protected readonly months = computed(() => predictMonths(this.report.value(), this.tab()));
  /**
   * Describes how to draw the months, not the months themselves: each `amount` is a function that
   * picks one figure out of a month. It therefore changes with the tab but not with the report.
   */
  protected readonly series = computed((): Series<PredictMonth>[] => {
    const { predict, realized } = colors[this.tab()];
    return [
      {
        label: t('modules.financial-summary.pages.predict.predict'),
        color: predict,
        amount: month => month.predict,
      },
      {
        label: t('modules.financial-summary.pages.predict.diff_accumulated'),
        color: 'rgba(50, 205, 50, 0.5)',
        // The running difference keeps the same half-transparent green on each tab, unlike the
        // other two series. It is marked for the chart alone.
        amount: month => month.diff_accumulated,
        isLine: true,
        isChartOnly: true,
      },
      {
        label: t('modules.financial-summary.pages.predict.realized'),
        color: realized,
        amount: month => month.realized,
        isLine: true,
      },
    ];
  });

  /**
   * Protected because the template opens the month's page through it; the three below are used
   * only in the class. Fields are set in order, so the callbacks given to `load` above can use
   * these only once the constructor has got this far.
   */
  protected readonly nav = inject(Nav);
  private readonly api = inject(ApiProvider);
  private readonly configLoader = inject(ConfigLoader);
  private readonly session = inject(SessionProvider);

  /**
   * A property holding a function, since the template hands the function itself to `Months` as
   * `note` instead of calling it. The reference stays the same, so the input doesn't change
   * between renderings.
   */
  protected readonly diffOf = ({ diff }: PredictMonth) =>
    `${t('modules.financial-summary.pages.predict.diff')}: ${formatMoney(diff, 2, true)}`;
}
