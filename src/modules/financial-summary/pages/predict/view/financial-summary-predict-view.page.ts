import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { formatMoney } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { type Detail, Details } from '@/components/details/details.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Section } from '@/components/section/section.component';
import { type PlannedCarriedOutAccount, type PredictMonth, diffOf } from '@/modules/financial-summary/predict';

const words = {
  revenue: 'modules.financial-summary.revenue',
  expense: 'modules.financial-summary.expense',
  balance: 'modules.financial-summary.result_revenue_expense',
} as const;

const money = (amount: number) => formatMoney(amount, 2, true);

/** A month of the budget with its accounts, or one of these with the accounts below it. */
@Component({
  selector: 'financial-summary-predict-view-page',
  imports: [Details, Header, IonContent, List, Section, TextPipe],
  template: `
    <q-header [title]="title()" />
    <ion-content>
      <q-section icon="pie" [title]="account()?.name ?? ''">
        <q-details [rows]="totals()" />
      </q-section>
      <q-section icon="list" [title]="'modules.financial-summary.pages.predict.accounts' | t">
        <q-list [data]="accounts()" [config]="config" [tappable]="hasAccounts" (itemsAction)="view($event.row)" />
      </q-section>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class FinancialSummaryPredictViewPage {
  readonly data = input.required<PredictMonth>();
  readonly account = input<PlannedCarriedOutAccount>();

  protected readonly title = computed(() => `${this.data().label_full} (${t(words[this.data().tab])})`);
  protected readonly totals = computed((): Detail[] => {
    const month = this.data();
    const account = this.account();
    const { planned, carried_out } = account ?? { planned: month.predict, carried_out: month.realized };
    return [
      { label: t('modules.financial-summary.pages.predict.predict'), value: money(planned) },
      { label: t('modules.financial-summary.pages.predict.realized'), value: money(carried_out) },
      {
        label: t('modules.financial-summary.pages.predict.diff'),
        value: money(account ? this.calcDiff(account) : month.diff),
      },
      {
        label: t('modules.financial-summary.pages.predict.diff_accumulated'),
        value: account ? null : money(month.diff_accumulated),
      },
    ];
  });
  protected readonly accounts = computed(() =>
    (this.account() ?? this.data()).accounts?.filter(({ planned, carried_out }) => planned || carried_out),
  );
  protected readonly config: ListConfig<PlannedCarriedOutAccount> = {
    item: {
      title: 'name',
      subtitle: ({ planned, carried_out }) => `${money(planned)} x ${money(carried_out)}`,
      extra: account => `${t('modules.financial-summary.pages.predict.diff')}: ${money(this.calcDiff(account))}`,
      badgeRight: account =>
        account.planned ? `${formatMoney((this.calcDiff(account) / account.planned) * 100)}%` : '',
      badgeClass: () => 'badge-grey',
      iconRight: account => (this.hasAccounts(account) ? 'chevron-forward' : ''),
      textWrap: true,
    },
  };

  private readonly nav = inject(Nav);

  protected readonly hasAccounts = ({ accounts }: PlannedCarriedOutAccount) => !!accounts;

  protected view(account: PlannedCarriedOutAccount) {
    this.nav.modal('financial-summary-predict-view', { data: this.data(), account });
  }

  private calcDiff({ planned, carried_out }: PlannedCarriedOutAccount) {
    return diffOf(this.data().tab, planned, carried_out);
  }
}
