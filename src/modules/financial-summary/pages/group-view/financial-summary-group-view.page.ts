import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { MoneyPipe, formatMoney } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Segment } from '@/components/segment/segment.component';
import { MonthComments } from '@/modules/financial-summary/budget-comments';
import {
  type BalanceMonth,
  type GeneralLedgerGroup,
  type GeneralLedgerTransaction,
  amountsByMonth,
} from '@/modules/financial-summary/ledger';
import { LedgerCharts } from '@/modules/financial-summary/ledger-charts.component';
import { LedgerComments } from '@/modules/financial-summary/ledger-comments.component';
import { LedgerFiles } from '@/modules/financial-summary/ledger-files.component';
import { LedgerGroups } from '@/modules/financial-summary/ledger-groups.component';
import { LedgerTransactions } from '@/modules/financial-summary/ledger-transactions.component';
import { MonthOpinions } from '@/modules/financial-summary/month-opinions.component';
import { ConfigLoader } from '@/providers/config-loader';

type Tab = 'revenue' | 'expense' | 'opinion' | 'files';
type Order = 'value' | 'account';

/** A month or an account. For files there is only a title. */
type Level = { title: string } & Partial<BalanceMonth & GeneralLedgerGroup>;

const colors = '#B01255 #F89C27 #F3D36F #6AB685 #3A6449 #39A9DB #153E50 #58082a #8a4f04 #ccc #999'.split(' ');

/**
 * Where a month's money came from and went: the month, its accounts and those below them, each in a page above the last,
 * down to the postings and their files.
 */
@Component({
  selector: 'financial-summary-group-view-page',
  imports: [
    Empty,
    Header,
    IonButton,
    IonButtons,
    IonContent,
    IonToolbar,
    LedgerCharts,
    LedgerComments,
    LedgerFiles,
    LedgerGroups,
    LedgerTransactions,
    MoneyPipe,
    MonthOpinions,
    Refresher,
    Segment,
    TextPipe,
  ],
  templateUrl: './financial-summary-group-view.page.html',
  styleUrl: './financial-summary-group-view.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class FinancialSummaryGroupViewPage {
  readonly type = input.required<'month' | 'group' | 'transaction' | 'files'>();
  readonly data = input.required<Level>();
  /** The groups of all months with all that they consist of: `withSubgroups` makes this list. */
  readonly months_groups = input<GeneralLedgerGroup[]>([]);
  /** The divisions to which the amounts are narrowed, by their ids: "3,7". */
  readonly id_divisions = input<string>();
  /** The user has narrowed the page below to some divisions, but the amounts here are those of all. */
  readonly all_divisions = input(false);
  readonly tab = input<Tab>('expense');
  readonly ordered_by = input<Order>('value');
  /** The month's comments, which the page below reads. */
  readonly comments = input<MonthComments>();
  /** The posting whose files are shown. */
  readonly transaction = input<GeneralLedgerTransaction>();

  protected readonly shownTab = linkedSignal(this.tab);
  protected readonly order = linkedSignal(this.ordered_by);
  protected readonly orders: { order: Order; label: string }[] = [
    { order: 'value', label: t('modules.financial-summary.components.ordered_by.value') },
    { order: 'account', label: t('modules.financial-summary.components.ordered_by.account') },
  ];
  protected readonly account = computed(() => this.data() as GeneralLedgerGroup);
  protected readonly month = computed(() => this.data() as BalanceMonth);

  private readonly config = load(
    () =>
      this.configLoader.load<{ budget?: { has_access_comment?: boolean; has_access_approval?: boolean } }>({
        budget: ['has_access_comment', 'has_access_approval'],
      }),
    () => this.type() !== 'files' || undefined,
  );
  protected readonly has_approval = computed(() => !!this.config.value()?.budget?.has_access_approval);
  private readonly has_comments = computed(() => !!this.config.value()?.budget?.has_access_comment);
  private readonly period = computed(() => {
    const { year, month } = this.data();
    return year && month ? { year, month } : undefined;
  });
  private readonly ownComments = new MonthComments(() =>
    this.has_comments() && !this.comments() ? this.period() : undefined,
  );
  private readonly allComments = computed(() => this.comments() ?? this.ownComments);
  /** None where the portal has no comments. */
  protected readonly monthComments = computed(() => (this.has_comments() ? this.allComments() : undefined));
  protected readonly about = computed(() => {
    const { id, title } = this.data();
    return id ? { id_general_ledger_account: id, title } : {};
  });

  protected readonly isEmpty = computed(() => this.type() !== 'transaction' && !this.data().groups?.length);
  protected readonly tabs = computed(() => [
    { value: 'revenue' as const, label: t('modules.financial-summary.revenue') },
    { value: 'expense' as const, label: t('modules.financial-summary.expense') },
    ...(this.monthComments() || this.has_approval()
      ? [{ value: 'opinion' as const, label: t('modules.financial-summary.opinion') }]
      : []),
  ]);
  protected readonly total = computed(() => {
    const { revenue, expense, amount_realized } = this.data();
    if (this.all_divisions() && this.type() === 'month')
      return this.groups().reduce((sum, group) => sum + group.amount_realized, 0);
    return { revenue, expense }[this.shownTab() as string] || amount_realized || 0;
  });

  private readonly groups = computed(() => {
    const groups = (this.data().groups ?? []).filter(({ type }) => !type || type === this.shownTab());
    return this.order() === 'value' ? groups.sort((a, b) => b.amount_realized - a.amount_realized) : groups;
  });
  /** Those that the user has taken out of the chart. */
  private readonly hidden = linkedSignal<unknown, GeneralLedgerGroup[]>({ source: this.groups, computation: () => [] });
  protected readonly rows = computed(() =>
    this.groups().map((group, i) => ({
      group,
      color: colors[i % colors.length]!,
      share: this.total() ? `${formatMoney((group.amount_realized / this.total()) * 100)}%` : '',
      hidden: this.hidden().includes(group),
    })),
  );
  /** What went through the account in each month of the year. */
  protected readonly amounts = computed(() => amountsByMonth(this.months_groups(), this.account()));

  private readonly configLoader = inject(ConfigLoader);
  private readonly nav = inject(Nav);

  protected toggle(group: GeneralLedgerGroup) {
    this.hidden.update(all => (all.includes(group) ? all.filter(other => other !== group) : [...all, group]));
  }

  /** Goes one level deeper: to what the account consists of or, at the end, to its postings. */
  protected view(group: GeneralLedgerGroup) {
    this.nav.modal('financial-summary-group-view', {
      type: group.groups?.length ? 'group' : 'transaction',
      data: group,
      tab: this.shownTab(),
      ordered_by: this.order(),
      months_groups: this.months_groups(),
      id_divisions: this.id_divisions(),
      all_divisions: this.all_divisions(),
      comments: this.allComments(),
    });
  }
}
