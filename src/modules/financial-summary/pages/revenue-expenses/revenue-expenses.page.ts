import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { firstValueFrom } from 'rxjs';
import { monthLabels, monthNames } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { Markup, TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { ItemButton } from '@/components/item-button/item-button.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import {
  type BalanceMonth,
  type GeneralLedgerGroup,
  type GeneralLedgerMonth,
  withSubgroups,
} from '@/modules/financial-summary/ledger';
import { Months, type Series } from '@/modules/financial-summary/months.component';
import { showPrivacyNotice } from '@/modules/financial-summary/privacy-notice';
import { ApiProvider, path } from '@/providers/api.provider';
import { ConfigLoader } from '@/providers/config-loader';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { Division } from '@/providers/structure.provider';

interface BudgetConfig {
  has_access_update_integration?: boolean;
  has_budget_by_division?: boolean;
  /** The platform works out the groups of a month when they are asked for. */
  has_real_time_revenue_expense?: boolean;
}

/** What the platform answers of its link with the accounting system. */
interface Outcome<T> {
  success: boolean;
  return?: T | null;
  error?: string;
}

/** What came in and what was spent in each month of a year. */
@Component({
  selector: 'financial-summary-revenue-expenses-page',
  imports: [
    Header,
    IonButton,
    IonContent,
    IonIcon,
    IonSelect,
    IonSelectOption,
    ItemButton,
    ItemGroup,
    Months,
    Pending,
    Refresher,
    TextPipe,
  ],
  templateUrl: './revenue-expenses.page.html',
  styles: `
    .update {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: center;
      color: var(--ink-soft);
      font-size: 0.875rem;
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class FinancialSummaryRevenueExpensesPage {
  protected readonly config = load(() =>
    this.configLoader.load<{ budget?: BudgetConfig }>({
      budget: ['has_access_update_integration', 'has_budget_by_division', 'has_real_time_revenue_expense'],
    }),
  );
  protected readonly budget = computed(() => this.config.value()?.budget);

  protected readonly years = load(() => this.api.getWithCache<{ text: string }[]>(this.pathOf('list_postings_years')));
  protected readonly chosenYear = signal('');
  /** The first one until the user chooses: since the last visit a new year may have begun. */
  protected readonly year = computed(() => {
    const years = this.years.value();
    return (years?.find(({ text }) => text === this.chosenYear()) ?? years?.[0])?.text;
  });
  protected readonly divisions = load(
    year => this.api.getWithCache<Division[]>(this.pathOf('list_division_by_transaction'), { year }),
    () => this.year(),
  );
  /** The divisions that the user has chosen, by their ids: "3,7". Another year starts with all that it has. */
  private readonly divisionsSelected = linkedSignal({ source: this.year, computation: () => '' });
  /** The same with the ids of all, where the user has chosen none. */
  private readonly idDivisions = computed(
    () => this.divisionsSelected() || (this.divisions.value() ?? []).map(({ id_division }) => id_division).join(),
  );
  protected readonly months = load(
    filter => this.api.getWithCache<GeneralLedgerMonth[]>(this.pathOf('realize_by_month'), filter),
    computed(() => {
      const year = this.year();
      return year ? { idDivision: this.divisionsSelected(), year } : undefined;
    }),
  );
  protected readonly integration = load(() => this.api.get<Outcome<string>>(this.pathOf('get_integration_date')));

  protected readonly offersDivisions = computed(
    () => this.budget()?.has_budget_by_division && (this.divisions.error() || this.divisions.value()?.[1]),
  );
  /** The names of the divisions to which the user has narrowed the page. */
  private readonly someDivisions = computed(() => {
    const ids = this.divisionsSelected().split(',');
    const all = this.divisions.value() ?? [];
    const chosen = all.filter(({ id_division }) => ids.includes(String(id_division)));
    return chosen.length < all.length ? chosen : [];
  });
  protected readonly chosenDivisions = computed(() => {
    const chosen = this.someDivisions();
    if (!chosen.length) return t('modules.financial-summary.pages.division-account.all');
    return chosen.length > 2
      ? `${chosen.length} / ${this.divisions.value()?.length}`
      : chosen.map(({ name }) => name).join(', ');
  });
  protected readonly updatedDate = computed(() => {
    const { success, return: date } = this.integration.value() ?? {};
    return success && date
      ? t('modules.financial-summary.pages.revenue-expenses.update-integration.updated', { date })
      : '';
  });
  protected readonly isUpdating = signal(false);

  protected readonly labels = monthLabels;
  protected readonly series: Series<BalanceMonth>[] = [
    { label: t('modules.financial-summary.revenue'), color: 'rgb(54, 162, 235)', amount: ({ revenue }) => revenue },
    { label: t('modules.financial-summary.expense'), color: 'tomato', amount: ({ expense }) => expense, isLine: true },
  ];
  protected readonly balanceMonths = computed(() =>
    this.months.value()?.map(({ month, year, amount_realized, groups }): BalanceMonth => {
      const [revenue, expense] = [amount_realized?.revenue ?? 0, amount_realized?.expense ?? 0];
      const title = `${monthNames[month - 1]} ${year}`;
      return { label: monthLabels[month - 1]!, title, month, year, revenue, expense, groups };
    }),
  );
  /** The groups of the months that came without any, once they have been asked for. */
  private readonly lateGroups = linkedSignal<unknown, Record<number, GeneralLedgerGroup[]>>({
    source: this.months.value,
    computation: () => ({}),
  });
  private readonly monthsGroups = computed(() =>
    [...(this.months.value() ?? []), ...Object.values(this.lateGroups()).map(groups => ({ groups }))].flatMap(
      ({ groups }) => withSubgroups(groups),
    ),
  );

  private readonly api = inject(ApiProvider);
  private readonly configLoader = inject(ConfigLoader);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  constructor() {
    showPrivacyNotice();
  }

  protected async chooseDivisions() {
    const divisions = await this.divisions.need();
    if (!divisions || this.nav.isLeft) return;
    const divisionsSelected = this.idDivisions();
    const chosen = await this.nav.modal('division-account', { divisions, divisionsSelected }).closed;
    if (chosen && chosen !== divisionsSelected) this.divisionsSelected.set(chosen);
    else await this.months.refresh();
  }

  protected async view(month: BalanceMonth) {
    const groups = month.groups?.length ? month.groups : await this.groupsOf(month);
    if (!groups || this.nav.isLeft) return;
    // The platform gives the groups of a single month for all divisions, whichever the user has chosen.
    const all_divisions = groups !== month.groups && this.someDivisions().length > 0;
    this.nav.modal('financial-summary-group-view', {
      type: 'month',
      data: { ...month, groups },
      months_groups: this.monthsGroups(),
      id_divisions: all_divisions ? '' : this.idDivisions(),
      all_divisions,
    });
  }

  protected async updateIntegration() {
    const texts = 'modules.financial-summary.pages.revenue-expenses.update-integration';
    const title = t(`${texts}.title`);
    const question = { title, message: new Markup(`${texts}.message`) };
    const answers = { yes: t('common.confirm'), no: t('common.cancel') };
    if (!(await this.pageProvider.confirm({ ...question, ...answers }))) return;
    this.isUpdating.set(true);
    try {
      const path = this.pathOf('update_integration');
      const outcome = await firstValueFrom(this.api.post<Outcome<never> | null>(path, undefined, { timeout: 300_000 }));
      const problem = outcome?.error === 'Update not available!' ? 'unavailable' : 'error';
      const result = (outcome?.success ?? true) ? 'success' : problem;
      // The user may be on another page by then.
      await this.pageProvider.showAlert(t(`${texts}.${result}`), title, t('common.confirm'));
      if (result === 'success') await this.integration.refresh();
    } catch (error) {
      await this.pageProvider.showError(error, { title });
    } finally {
      this.isUpdating.set(false);
    }
  }

  /** The groups of a month that came without. Undefined when they don't come: the user has been told. */
  private async groupsOf({ month, year }: BalanceMonth): Promise<GeneralLedgerGroup[] | undefined> {
    const config = await this.config.need();
    if (!config?.budget?.has_real_time_revenue_expense) return config && [];
    if (this.lateGroups()[month]?.length) return this.lateGroups()[month];
    const request = this.api.get<Outcome<GeneralLedgerGroup[]>>(this.pathOf('groups_realize_by_month'), {
      month,
      year,
    });
    const answer = await this.pageProvider.waitFor(request);
    if (answer === undefined) return undefined;
    if (!answer?.success) {
      await this.pageProvider.showAlert(t('modules.financial-summary.common.has_error'));
      return undefined;
    }
    const groups = answer.return ?? [];
    this.lateGroups.update(all => ({ ...all, [month]: groups }));
    return groups;
  }

  private pathOf(list: string) {
    return path`portal/${this.session.idPortal()!}/general_ledger_transaction/${list}`;
  }
}
