/*
 * Shows one bill from data handed in by the page that opens it; it requests nothing itself. From
 * the two inputs it computes the title, the rows of details and the accordion's entries, so all of
 * them follow if an input changes. The bill itself also goes to the charges card, and each of its
 * ledger entries to the charges inside its accordion. The entries must already be on the bill when
 * it is passed in.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonAccordion } from '@ionic/angular/ion-accordion';
import { IonAccordionGroup } from '@ionic/angular/ion-accordion-group';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { formatDate, joinTexts } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import { Details } from '@/components/details/details.component';
import { Header } from '@/components/header/header.component';
import { Section } from '@/components/section/section.component';
import { type OverdueBilling, type OverdueUnit, overdueTitle, owed } from '@/modules/financial-summary/overdue';
import { OverdueCharges } from '@/modules/financial-summary/overdue-charges.component';

/** An overdue bill, with the accounts that it is made of. */
@Component({
  selector: 'financial-summary-overdue-collection-page',
  imports: [
    Details,
    Header,
    IonAccordion,
    IonAccordionGroup,
    IonCard,
    IonContent,
    IonItem,
    IonList,
    OverdueCharges,
    Section,
    TextPipe,
  ],
  template: `
    <q-header [title]="title()" />
    <ion-content>
      <q-details [rows]="details()" />
      <ion-card><overdue-charges headed [of]="billing()" /></ion-card>
      <q-section icon="barcode" [title]="'modules.financial-summary.pages.overdue.accounts' | t">
        @if (accounts().length) {
          <ion-list>
            <ion-accordion-group>
              @for (account of accounts(); track $index) {
                <ion-accordion [value]="account.value" toggleIconSlot="start">
                  <ion-item slot="header">
                    <div>
                      <span>{{ account.title }}</span>
                      <strong>{{ account.total }}</strong>
                    </div>
                  </ion-item>
                  <overdue-charges slot="content" [of]="account.entry" />
                </ion-accordion>
              }
            </ion-accordion-group>
          </ion-list>
        }
      </q-section>
    </ion-content>
  `,
  styles: `
    /* Where both are too long for one line, the amount stands below. */
    div {
      display: flex;
      flex: 1;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 12px;
      min-width: 0;
      padding: 10px 0;
    }
    span {
      flex: 1 1 7rem;
      max-width: 100%;
      overflow-wrap: break-word;
    }
    strong {
      margin-inline-start: auto;
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class FinancialSummaryOverdueCollectionPage {
  /**
   * Used only for the title; the amounts on this page are those of the bill.
   */
  readonly unit = input.required<OverdueUnit>();
  /**
   * Its `general_ledger_transactions` may be null or absent. The accounts section then keeps its
   * heading but has no list under it.
   */
  readonly billing = input.required<OverdueBilling>();

  protected readonly title = computed(() => overdueTitle(this.unit()));
  /**
   * Only the date is formatted. The number and the series of the bill are passed on as they came,
   * even when empty.
   */
  protected readonly details = computed(() => {
    const { due_date, billing, billing_serie } = this.billing();
    return [
      { label: t('modules.financial-summary.pages.overdue.due_date'), value: formatDate(due_date) },
      { label: t('modules.financial-summary.pages.overdue.billing'), value: billing },
      { label: t('modules.financial-summary.pages.overdue.emission'), value: billing_serie },
    ];
  });
  /**
   * `value` is the key by which the accordion group knows which entry is open, so an entry without
   * an account falls back on its position: accounts "1.2" and "" give the keys "1.2" and "1".
   * `entry` is carried along unchanged because the opened accordion works out its charges from the
   * raw amounts, while `title` and `total` are finished texts for the header row.
   */
  protected readonly accounts = computed(() =>
    (this.billing().general_ledger_transactions ?? []).map((entry, i) => ({
      entry,
      value: entry.account || String(i),
      title: joinTexts([entry.account, entry.history]),
      total: owed(entry.total_with_taxes),
    })),
  );
}
