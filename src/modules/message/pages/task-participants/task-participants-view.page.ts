import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import type { Message } from '@/modules/message/records';
import { TaskAvatar } from '@/modules/message/task/task-avatar.component';
import { peopleOf } from '@/modules/message/task/task-people';

/** Everybody who has to do with a task. */
@Component({
  selector: 'task-participants-view-page',
  imports: [Header, IonContent, IonItem, IonLabel, IonList, TaskAvatar, TextPipe],
  template: `
    <q-header [title]="'modules.message.view.custom_form.task-participants-view.title' | t" />
    <ion-content>
      <ion-list lines="inset">
        @for (person of people(); track $index) {
          <ion-item>
            <message-task-avatar slot="start" [person]="person" />
            <ion-label class="ion-text-wrap">{{ person.label }}</ion-label>
          </ion-item>
        }
      </ion-list>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class TaskParticipantsViewPage {
  /** The message of the task. */
  readonly data = input.required<Message>();

  protected readonly people = computed(() => peopleOf(this.data().task!));
}
