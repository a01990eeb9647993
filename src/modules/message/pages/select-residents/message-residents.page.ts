import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Nav } from '@/app/nav';
import type { Portal } from '@/app/records';
import { MessageRecipients, type RecipientsRecord } from '@/modules/message/recipients';
import { MessageResidents } from './message-residents.component';
import { MessageResponsibles } from './message-responsibles.component';

/** Chooses residents and whole divisions as the recipients of a message, or people for a report. Every tick counts at once. */
@Component({
  selector: 'message-residents-page',
  imports: [MessageResidents, MessageResponsibles],
  template: `
    @if (only_from_responsible()) {
      <message-responsibles [to]="recipients()" />
    } @else {
      <message-residents [id_portal]="portal().id_portal" [to]="recipients()" [wholeDivisions]="!without_division()" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageResidentsPage {
  readonly portal = input.required<Pick<Portal, 'id_portal'>>();
  readonly to = input<MessageRecipients | Partial<RecipientsRecord>>({});
  readonly without_division = input(false);
  /** Offers only those who are responsible for a unit. */
  readonly only_from_responsible = input(false);
  readonly nav = inject<Nav<RecipientsRecord>>(Nav);

  protected readonly recipients = computed(() => MessageRecipients.of(this.to()));
}
