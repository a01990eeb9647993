import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { MeetingProvider } from '@/modules/meeting/meeting.provider';
import type { MeetingAgenda } from '@/modules/meeting/records';
import type { Survey } from '@/modules/survey/records';
import { path } from '@/providers/api.provider';
import { FilesProvider } from '@/providers/files.provider';

/** An agenda in its older form: all of an assembly in one record. */
interface Agenda {
  id_agenda_meeting: number;
  id_meeting: number;
  name: string;
  files?: { id_file: number; original_name: string }[];
  surveys?: Survey[];
  /** The message in which the agenda is discussed. */
  id_message?: number;
}

/** The documents, votes and discussion of an older agenda. */
@Component({
  selector: 'meeting-agenda-page',
  imports: [Header, IonContent, IonIcon, IonItem, IonLabel, IonList, Pending, TextPipe],
  template: `
    <q-header [title]="shown().name" />
    <ion-content>
      <ion-list>
        @for (file of shown().files; track file.id_file) {
          <ion-item button (click)="openFile(file.id_file)">
            <ion-icon slot="start" name="document" aria-hidden="true" />
            <ion-label class="ion-text-wrap">{{ file.original_name }}</ion-label>
          </ion-item>
        }
        @for (survey of shown().surveys; track survey.id_survey) {
          <ion-item button (click)="openSurveys()">
            <ion-icon slot="start" name="hand-left-outline" aria-hidden="true" />
            <ion-label class="ion-text-wrap">
              <p>{{ 'modules.meeting.fields.period_vote' | t }}</p>
              {{ survey.subject }}
            </ion-label>
          </ion-item>
        }
        @if (shown().id_message) {
          <ion-item button (click)="openForum()">
            <ion-icon slot="start" name="chatbubbles" aria-hidden="true" />
            <ion-label>{{ 'modules.meeting.agenda_view.forum' | t }}</ion-label>
          </ion-item>
        }
      </ion-list>
      @if (!loaded.value()) {
        <q-pending [of]="loaded" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MeetingAgendaPage {
  readonly agenda = input.required<Agenda>();

  protected readonly loaded = load(() =>
    this.meetingProvider.getAgenda<Agenda>(this.agenda().id_meeting, { with_surveys: true }),
  );
  protected readonly shown = computed(() => this.loaded.value() ?? this.agenda());

  private readonly nav = inject(Nav);
  private readonly filesProvider = inject(FilesProvider);
  private readonly meetingProvider = inject(MeetingProvider);

  protected openFile(id_file: number): void {
    void this.filesProvider.openFile(path`meeting/agenda/${this.shown().id_agenda_meeting}/file/${id_file}`);
  }

  protected async openSurveys(): Promise<void> {
    const { name: subject, id_agenda_meeting, surveys } = this.shown();
    const agenda: MeetingAgenda = { subject, id_agenda_meeting, surveys, can_vote: surveys?.some(s => s.can_vote) };
    await this.nav.modal('meeting-vote', { agenda }).closed;
    await this.loaded.refresh();
  }

  protected async openForum(): Promise<void> {
    await this.nav.modal('message-view', { message: { id_message: this.shown().id_message } }).closed;
    await this.loaded.refresh();
  }
}
