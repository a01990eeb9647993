import { ChangeDetectionStrategy, Component, booleanAttribute, inject, input, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { DatePipe } from '@/app/format';
import { TextPipe } from '@/app/texts';
import { type Attachment, FilesProvider } from '@/providers/files.provider';
import { Avatar } from '../avatar/avatar.component';
import { TextDirective } from '../text/text.directive';

export interface Comment {
  id_comment?: number;
  id_user?: number | string;
  author: string;
  avatar?: string;
  text: string;
  date: string;
  /** Written by the signed-in user. */
  me?: boolean;
  president?: boolean;
  secretary?: boolean;
  /** Of the user's own comments, while they are not at the platform. */
  status?: 'pending' | 'error';
  /** What to do before one that could not be sent is sent again, also because of an earlier try. */
  advice?: string;
  /** When it was written, in other words than date and time. */
  when?: string;
  files?: Attachment[];
}

/** What somebody has written, at the side of whoever did. What belongs to it goes inside, below the text. */
@Component({
  selector: 'q-bubble',
  imports: [Avatar, DatePipe, IonBadge, IonButton, IonIcon, IonSpinner, TextDirective, TextPipe],
  template: `
    <q-avatar [name]="comment().author" [photo]="comment().avatar" />
    <div class="bubble">
      @switch (comment().status) {
        @case ('pending') {
          <p class="meta">{{ 'common.sending' | t }}... <ion-spinner name="dots" /></p>
        }
        @case ('error') {
          <button type="button" (click)="resend.emit(comment())">
            {{ 'components.comment.not_sent' | t }} {{ comment().advice }}
            <ion-icon name="refresh" aria-hidden="true" />
          </button>
        }
        @default {
          <p class="meta">
            @if (comment().president) {
              <ion-badge>{{ 'modules.meeting.comment.president' | t }}</ion-badge>
            }
            @if (comment().secretary) {
              <ion-badge>{{ 'modules.meeting.comment.secretary' | t }}</ion-badge>
            }
            <strong>{{ comment().author }}</strong> {{ comment().when ?? (comment().date | date: 'DD/MM/YYYY HH:mm') }}
          </p>
        }
      }
      <p class="text" [qText]="comment().text" links [pictures]="pictures()"></p>
      <ng-content />
      @if (comment().files?.length; as count) {
        <ion-button fill="clear" size="small" (click)="filesProvider.openFiles(comment().files)">
          <ion-icon slot="start" name="attach" aria-hidden="true" />
          {{ 'modules.message.view.see' | t }} {{ count }}
          {{ (count === 1 ? 'modules.message.view.attachment' : 'modules.message.view.attachments') | t }}
        </ion-button>
      }
    </div>
  `,
  styleUrl: './bubble.component.css',
  host: { '[class.mine]': 'comment().me' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Bubble {
  readonly comment = input.required<Comment>();
  readonly pictures = input(false, { transform: booleanAttribute });
  /** A comment of the user's that is to be sent once more. */
  readonly resend = output<Comment>();

  protected readonly filesProvider = inject(FilesProvider);
}
