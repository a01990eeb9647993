/*
 * Shows a unit's charges at once from the row passed in, and fetches its bills separately. The
 * ledger entries of a bill are not requested until it is tapped: `view` fetches them if they are
 * missing, puts them on the bill and opens the bill's page with both unit and bill.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { formatDate, formatMoney, joinTexts } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import {
  type OverdueBilling,
  type OverdueLedgerEntry,
  type OverdueUnit,
  overdueTitle,
  owed,
} from '@/modules/financial-summary/overdue';
import { OverdueCharges } from '@/modules/financial-summary/overdue-charges.component';
import { ApiProvider, path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

const text = (name: 'due_date' | 'billing' | 'emission' | 'actual' | 'original', value: string | number) =>
  `${t(`modules.financial-summary.pages.overdue.${name}`)}: ${value}`;

/** What a unit owes, bill by bill. */
@Component({
  selector: 'financial-summary-overdue-unit-page',
  imports: [Header, IonCard, IonContent, List, OverdueCharges, Pending, Section],
  template: `
    <q-header [title]="title()" />
    <ion-content>
      <q-section icon="person" [title]="unit().name ?? ''">
        <ion-card><overdue-charges headed [of]="unit()" /></ion-card>
      </q-section>
      <q-section icon="barcode" [title]="billings()">
        @if (report.value(); as report) {
          <q-list [data]="report.billing_series" [config]="config" (itemsAction)="view($event.row)" />
        } @else if (report.isLoading() || report.error()) {
          <q-pending [of]="report" />
        }
      </q-section>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class FinancialSummaryOverdueUnitPage {
  readonly unit = input.required<OverdueUnit>();

  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly nav = inject(Nav);

  protected readonly title = computed(() => overdueTitle(this.unit()));
  protected readonly billings = computed(() =>
    joinTexts([t('modules.financial-summary.pages.overdue.billings'), this.unit().total_billings_overdue], ': '),
  );
  /**
   * While this loads or after it fails, the section shows the pending block. If it settles on
   * null, neither branch of the template applies and only the heading stays, with the number of
   * bills known from the unit.
   */
  protected readonly report = load(() =>
    this.api.get<{ billing_series?: OverdueBilling[] | null } | null>(
      path`portal/${this.session.idPortal()!}/report/overdue/${this.unit().unique_id}`,
    ),
  );

  protected readonly config: ListConfig<OverdueBilling> = {
    item: {
      title: ({ due_date }) => text('due_date', formatDate(due_date)),
      subtitle: ({ billing }) => text('billing', billing),
      // Without a series the empty value itself is returned, so the label never stands alone.
      description: ({ billing_serie }) => billing_serie && text('emission', billing_serie),
      // Tested on the formatted text, not the raw amount: whatever `owed` leaves empty gets no
      // label.
      extra: ({ amount_with_taxes }) => owed(amount_with_taxes) && text('actual', owed(amount_with_taxes)),
      descriptionBottom: ({ amount }) => text('original', formatMoney(amount, 2, true)),
      textWrap: true,
    },
  };

  /**
   * Entries that are there already, even an empty list, open the page without a request. Null
   * counts as not there and is asked for again at the next tap.
   */
  protected async view(billing: OverdueBilling) {
    // Read once before the wait, so that the request and the opened page are about the same unit
    // even if the input changes meanwhile.
    const unit = this.unit();
    if (!billing.general_ledger_transactions) {
      // The unit's id and the bill's number form one segment: unit 12 and bill 345 give "12_345".
      const request = path`portal/${this.session.idPortal()!}/report/overdue/${unit.unique_id}_${billing.billing}`;
      const entries = await this.pageProvider.waitFor(this.api.get<OverdueLedgerEntry[] | null>(request));
      // Undefined means that the wait brought no answer, whereas null is an answer and goes on.
      // `isLeft` is checked after the wait, since the user may have moved on and a page shouldn't
      // open over another one.
      if (entries === undefined || this.nav.isLeft) return;
      // Kept on the bill object itself: the next page reads them there, and a later tap on the
      // same object finds them.
      billing.general_ledger_transactions = entries;
    }
    this.nav.modal('financial-summary-overdue-collection', { unit, billing });
  }
}
