import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { load } from '@/app/load';
import { TextPipe, capitalize, t } from '@/app/texts';
import { Avatar } from '@/components/avatar/avatar.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Row, Rows } from '@/components/rows/rows.component';
import { MeetingProvider } from '@/modules/meeting/meeting.provider';
import type { Meeting } from '@/modules/meeting/records';

/** Who has signed the attendance list of an assembly, and who of them is there now. */
@Component({
  selector: 'meeting-participants-page',
  imports: [Avatar, Header, IonContent, IonIcon, IonItem, IonLabel, Pending, Refresher, Row, Rows, TextPipe],
  template: `
    <q-header [title]="title" />
    <ion-content>
      <q-refresher />
      <p>{{ message }}</p>
      @if (participants.value(); as participants) {
        <q-rows lines="none">
          <ion-item *qRow="let person of participants">
            <q-avatar slot="start" [name]="person.name" [photo]="person.photo" />
            <ion-label class="ion-text-wrap">{{ person.name }}</ion-label>
            <ion-icon
              slot="end"
              name="ellipse"
              role="img"
              [color]="person.is_online ? 'success' : 'medium'"
              [attr.aria-label]="
                (person.is_online ? 'modules.meeting.view.online' : 'modules.meeting.view.offline') | t
              "
            />
          </ion-item>
        </q-rows>
      } @else {
        <q-pending [of]="participants" emptyIcon="people" />
      }
    </ion-content>
  `,
  styles: `
    p {
      margin: 16px;
      color: var(--ink-soft);
      line-height: 1.45;
    }
    ion-icon {
      font-size: 12px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MeetingParticipantsPage {
  readonly meeting = input.required<Meeting>();

  private readonly meetingProvider = inject(MeetingProvider);

  protected readonly title = capitalize(t('modules.meeting.view.participants'));
  protected readonly message = t('modules.meeting.view.btn_participants_list', this.meetingProvider.words());
  protected readonly participants = load(() => this.meetingProvider.getAttendance(this.meeting().id_meeting));
}
