import { ChangeDetectionStrategy, Component, inject, input, output, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemDivider } from '@ionic/angular/ion-item-divider';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonNote } from '@ionic/angular/ion-note';
import { TextPipe } from '@/app/texts';
import { Avatar } from '@/components/avatar/avatar.component';
import { Row, Rows } from '@/components/rows/rows.component';
import { MessageProvider } from '@/modules/message/message.provider';
import type { ModerationQueueEntry } from '@/modules/message/records';

/** What waits for the user's decision: a tap opens it, a swipe to the left offers to decide at once. */
@Component({
  selector: 'message-moderation-queue',
  imports: [
    Avatar,
    IonIcon,
    IonItem,
    IonItemDivider,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonNote,
    Row,
    Rows,
    TextPipe,
  ],
  template: `
    <q-rows lines="full">
      <ion-item-divider>{{ 'modules.message.index.to_moderate' | t }}</ion-item-divider>
      <ion-item-sliding
        *qRow="let entry of entries(); key: 'id_message'; height: 67"
        #row
        [disabled]="deciding() === entry"
      >
        <ion-item button [detail]="false" (click)="opened.emit(entry)">
          <q-avatar slot="start" [name]="entry.owner?.name" [photo]="entry.photo || entry.owner?.photo" />
          <ion-label class="ion-text-wrap">
            <div class="badged">
              <span>{{ entry.title }}</span>
              @if (!entry.waiting_to_complete_registration) {
                <ion-note>{{ 'modules.message.index.moderate' | t }}</ion-note>
              }
            </div>
            <p>{{ entry.by }}</p>
          </ion-label>
        </ion-item>
        <ion-item-options>
          <ion-item-option color="success" (click)="decide(row, entry, true)">
            <ion-icon slot="top" name="thumbs-up" aria-hidden="true" />
            {{ 'modules.message.index.approve' | t }}
          </ion-item-option>
          <ion-item-option color="danger" (click)="decide(row, entry, false)">
            <ion-icon slot="top" name="thumbs-down" aria-hidden="true" />
            {{ 'common.refuse' | t }}
          </ion-item-option>
        </ion-item-options>
      </ion-item-sliding>
    </q-rows>
  `,
  styles: `
    ion-note {
      padding: 4px 10px;
      color: var(--secondary-ink);
      font-size: 0.8rem;
      font-weight: 600;
      line-height: 1;
      border: 1px solid;
      border-radius: 12px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ModerationQueue {
  readonly entries = input.required<ModerationQueueEntry[]>();
  readonly opened = output<ModerationQueueEntry>();

  protected readonly deciding = signal<ModerationQueueEntry | undefined>(undefined);
  private readonly messageProvider = inject(MessageProvider);

  protected async decide(row: IonItemSliding, entry: ModerationQueueEntry, approve: boolean) {
    if (this.deciding()) return;
    this.deciding.set(entry);
    await row.close();
    await this.messageProvider.sendToModerate(entry, approve);
    this.deciding.set(undefined);
  }
}
