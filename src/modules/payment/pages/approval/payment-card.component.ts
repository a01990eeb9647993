/*
 * Turns one payment into the texts of a card: a coloured status, a line on its documents and a
 * line on its comments. The three derived values depend on the payment input alone, so they follow
 * when the parent passes a new object, while a change made inside the old object goes unnoticed.
 * The class neither loads nor saves anything and leaves that to whoever listens to its outputs.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { DatePipe, MoneyPipe } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import type { ApprovalPayment } from '@/modules/payment/records';

/** A payment with what the management needs to decide on it. */
@Component({
  selector: 'payment-card',
  imports: [DatePipe, IonBadge, IonButton, IonCard, IonCardContent, IonIcon, MoneyPipe, TextPipe],
  templateUrl: './payment-card.component.html',
  styleUrl: './payment-card.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PaymentCard {
  readonly payment = input.required<ApprovalPayment>();
  /** What the payment is to be from now on: pending again when a decision is taken back. */
  readonly decided = output<ApprovalPayment['status']>();
  readonly documents = output();
  readonly history = output();

  protected readonly status = computed(() => {
    const { status, canApprove } = this.payment();
    const text = (name: ApprovalPayment['status']) =>
      t(`modules.financial-summary.pages.payment-approval.status_${name}`);
    if (status === 'approved') return { color: 'success', text: text(status) };
    if (status === 'rejected') return { color: 'medium', text: text(status) };
    // An undecided payment has a label only for a user who can approve it. For others the result
    // is undefined, so the template must cope with having no status.
    return canApprove ? { color: 'warning', text: text('pending') } : undefined;
  });
  protected readonly attached = computed(() => {
    const count = this.payment().documents?.length;
    // A missing, null or empty list gives an empty text, never a zero.
    if (!count) return '';
    const see = t('modules.financial-summary.pages.payment-approval.document_see');
    const noun = count === 1 ? 'document_attach' : 'documents_attach';
    return `${see} ${count} ${t(`modules.financial-summary.pages.payment-approval.${noun}`)}`;
  });
  protected readonly comments = computed(() => {
    const count = this.payment().history?.length;
    // One entry takes the singular key and three take the plural, with the number in front. No
    // entries give an empty text.
    return count ? `${count} ${t(`modules.payment.payment-approval.${count === 1 ? 'comment' : 'comments'}`)}` : '';
  });
}
