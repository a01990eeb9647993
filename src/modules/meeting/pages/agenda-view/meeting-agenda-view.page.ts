import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { load } from '@/app/load';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { Section } from '@/components/section/section.component';
import { AgendaItem } from '@/modules/meeting/agenda-item.component';
import { MeetingProvider } from '@/modules/meeting/meeting.provider';
import type { Meeting } from '@/modules/meeting/records';

/** What an assembly will talk about, to prepare for it or to look it up. */
@Component({
  selector: 'meeting-agenda-view-page',
  imports: [AgendaItem, Header, IonContent, Pending, Refresher, Section, TextPipe],
  template: `
    <q-header [title]="(whole.value() ?? meeting()).name" />
    <ion-content>
      <q-refresher />
      @if (whole.value(); as meeting) {
        <q-section icon="list" [title]="'modules.meeting.agenda_view.title' | t">
          @for (item of meeting.agenda; track item.id_agenda_meeting) {
            <q-agenda-item [item]="item" [meeting]="meeting" />
          }
        </q-section>
      } @else {
        <q-pending [of]="whole" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MeetingAgendaViewPage {
  readonly meeting = input.required<Meeting>();

  protected readonly whole = load(() => this.meetingProvider.getWholeMeeting(this.meeting().id_meeting));

  private readonly meetingProvider = inject(MeetingProvider);
}
