/*
 * Loads the portal's budget settings and turns them into a tab bar. The settings arrive
 * asynchronously in `config`; `tabs` is computed from them through `tabsOf`, so it follows each
 * change of `config` by itself. While `tabs` is undefined the template shows the pending block
 * bound to `config` instead, which covers both the wait and a portal that opens no view.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { load } from '@/app/load';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { type Tab, Tabs } from '@/components/tabs/tabs.component';
import { ConfigLoader } from '@/providers/config-loader';

interface BudgetConfig {
  has_budget?: boolean;
  /**
   * Both the object and its fields may be missing, so it is read with `?.`. With `{ active: true,
   * name: 'Cash' }` the tab is titled "Cash"; without a name, or with an empty one, it takes the
   * translated title.
   */
  has_finance_position?: { active?: boolean; name?: string } | null;
  has_revenue_expenses?: boolean;
  has_planned_carried_out?: boolean;
  has_overdue?: boolean;
  has_financial_reports?: boolean;
  has_digital_accountability?: boolean;
}

/** The condominium's money: one tab for each view of it that the portal opens to the user. */
@Component({
  selector: 'financial-summary-index-page',
  imports: [Header, IonContent, Pending, Tabs, TextPipe],
  template: `
    <q-header [title]="'common.pages.budget' | t" />
    @if (tabs(); as tabs) {
      <q-tabs [tabs]="tabs" />
    } @else {
      <ion-content>
        <q-pending emptyIcon="stats" [of]="config" [empty]="'modules.financial-summary.pages.index.no_tabs' | t" />
      </ion-content>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class FinancialSummaryIndexPage {
  protected readonly config = load(() =>
    this.configLoader.load<{ budget?: BudgetConfig }>({
      budget: [
        'has_budget',
        'has_revenue_expenses',
        'has_finance_position',
        'has_planned_carried_out',
        'has_overdue',
        'has_financial_reports',
        'has_access_comment',
        'has_access_approval',
        'has_digital_accountability',
      ],
    }),
  );
  protected readonly tabs = computed(() => {
    // Undefined until the settings have arrived, and also when they hold no budget part.
    const budget = this.config.value()?.budget;
    // `has_budget` rules over the other flags: without it none of them is looked at.
    const tabs = budget?.has_budget ? tabsOf(budget) : [];
    return tabs.length ? tabs : undefined;
  });

  private readonly configLoader = inject(ConfigLoader);
}

function tabsOf(budget: BudgetConfig): Tab[] {
  const { has_finance_position: position } = budget;
  // The order here is the order on screen. `shown` is only the condition for the filter below.
  const tabs: (Tab & { shown?: boolean })[] = [
    {
      title: position?.name || t('modules.financial-summary.finance_position'),
      page: 'financial-summary-report-finance-position',
      shown: position?.active,
    },
    {
      title: t('modules.financial-summary.revenue_expenses'),
      page: 'financial-summary-revenue-expenses',
      shown: budget.has_revenue_expenses,
    },
    {
      title: t('modules.financial-summary.predict'),
      page: 'financial-summary-predict',
      shown: budget.has_planned_carried_out,
    },
    {
      title: t('modules.financial-summary.overdue'),
      page: 'financial-summary-overdue',
      shown: budget.has_overdue,
    },
    {
      title: t('modules.financial-summary.reports'),
      page: 'financial-summary-report',
      shown: budget.has_financial_reports,
    },
    {
      title: t('modules.financial-summary.digital_accountability'),
      page: 'financial-summary-digital-accountability',
      shown: budget.has_digital_accountability,
    },
  ];
  // Missing, null and false flags all drop their tab. With only `has_overdue` and
  // `has_revenue_expenses` set, two tabs are left, revenue and expenses first.
  return tabs.filter(({ shown }) => shown);
}
