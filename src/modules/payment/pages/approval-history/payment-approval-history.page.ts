/*
 * Lists the history that a payment already carries, so nothing is requested here. The list
 * component draws the entries by `typeConfig`, whose functions turn each entry into an outcome
 * word through `outcomeOf`. That word picks both the texts and the badge's colour.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { formatDate } from '@/app/format';
import { TextPipe, capitalize, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import type { ApprovalPayment, ApprovalPaymentHistoryEntry } from '@/modules/payment/records';

/** Who has approved or rejected a payment, or taken that back, and with which comment. */
@Component({
  selector: 'payment-approval-history',
  imports: [Header, IonContent, List, TextPipe],
  template: `
    <q-header [title]="capitalize('modules.payment.payment-approval.comments' | t)" />
    <ion-content>
      <q-list [data]="payment().history" [config]="typeConfig" />
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PaymentApprovalHistoryPage {
  readonly payment = input.required<ApprovalPayment>();

  protected readonly capitalize = capitalize;
  protected readonly typeConfig: ListConfig<ApprovalPaymentHistoryEntry> = {
    item: {
      title: 'commentary',
      // An entry without a user's name gets no such line, rather than one that ends in "by" and
      // nothing.
      description: entry =>
        entry.user?.name &&
        `${t(`modules.payment.payment-approval-history.${outcomeOf(entry)}_by`)} ${entry.user.name}`,
      extra: ({ created_at }) => formatDate(created_at, 'DD/MM/YYYY HH:mm'),
      badgeRight: entry => t(`modules.payment.payment-approval-history.${outcomeOf(entry)}`),
      badgeClass: entry => colours[outcomeOf(entry)],
      textWrap: true,
    },
  };
}

/**
 * The keys must be the words that `outcomeOf` gives. It may stand below the class because it is
 * read only when an entry is drawn.
 */
const colours = { approved: 'badge-green', rejected: 'badge-red', canceled: 'badge-orange' };

function outcomeOf({ approved }: ApprovalPaymentHistoryEntry) {
  // Has to come before the test for truth: null is falsy as well and would pass for a rejection.
  if (approved === null) return 'canceled';
  return approved ? 'approved' : 'rejected';
}
