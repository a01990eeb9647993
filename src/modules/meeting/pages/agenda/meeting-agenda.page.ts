import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemDivider } from '@ionic/angular/ion-item-divider';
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
  imports: [Header, IonButton, IonContent, IonIcon, IonItem, IonItemDivider, IonLabel, IonList, Pending, TextPipe],
  template: `
    <q-header [title]="shown().name" />
    <ion-content>
      <ion-list>
        <ion-item-divider>{{ 'common.pages.doc' | t }}</ion-item-divider>
        @for (file of files(); track file.id_file) {
          <ion-item button (click)="openFile(file.id_file)">
            <ion-icon slot="start" name="document" aria-hidden="true" />
            <ion-label class="ion-text-wrap">{{ file.original_name }}</ion-label>
          </ion-item>
        }
      </ion-list>
      <ion-list>
        @for (survey of surveys(); track survey.id_survey) {
          <ion-item (click)="openSurveys()">
            <ion-label class="ion-text-wrap">
              <p>{{ 'modules.meeting.fields.period_vote' | t }}</p>
              {{ survey.subject }}
              <p class="counts">
                <ion-icon name="list" role="img" [attr.aria-label]="'modules.meeting.fields.period_vote' | t" />
                {{ surveys().length }}
                <ion-icon name="document" role="img" [attr.aria-label]="'common.pages.doc' | t" />
                {{ files().length }}
              </p>
            </ion-label>
            <ion-button slot="end" fill="outline">
              {{ 'common.to_participate' | t }}
              <ion-icon slot="end" name="caret-forward" aria-hidden="true" />
            </ion-button>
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
  styles: `
    .counts {
      display: flex;
      gap: 4px;
      align-items: center;
      margin-top: 6px;
    }
    .counts ion-icon + ion-icon {
      margin-inline-start: 12px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MeetingAgendaPage {
  readonly agenda = input.required<Agenda>();

  protected readonly loaded = load(() =>
    this.meetingProvider.getAgenda<Agenda>(this.agenda().id_meeting, { with_surveys: true }),
  );
  protected readonly shown = computed(() => this.loaded.value() ?? this.agenda());
  protected readonly files = computed(() => this.shown().files ?? []);
  protected readonly surveys = computed(() => this.shown().surveys ?? []);

  private readonly nav = inject(Nav);
  private readonly filesProvider = inject(FilesProvider);
  private readonly meetingProvider = inject(MeetingProvider);

  protected openFile(id_file: number): void {
    void this.filesProvider.openFile(path`meeting/agenda/${this.shown().id_agenda_meeting}/file/${id_file}`);
  }

  protected async openSurveys(): Promise<void> {
    const { name: subject, id_agenda_meeting } = this.shown();
    const surveys = this.surveys();
    const agenda: MeetingAgenda = { subject, id_agenda_meeting, surveys, can_vote: surveys.some(s => s.can_vote) };
    await this.nav.modal('meeting-vote', { agenda }).closed;
    await this.loaded.refresh();
  }

  protected async openForum(): Promise<void> {
    await this.nav.modal('message-view', { message: { id_message: this.shown().id_message } }).closed;
    await this.loaded.refresh();
  }
}
