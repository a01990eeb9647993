import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonList } from '@ionic/angular/ion-list';
import { distance } from '@/app/distance';
import { DatePipe, toDate } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Item } from '@/components/item/item.component';
import type { Message } from '@/modules/message/records';

/** When a task's flow should be done, when it will be, and how far these lie apart. */
@Component({
  selector: 'message-deadline-flow-info-page',
  imports: [DatePipe, Header, IonContent, IonList, Item, TextPipe],
  template: `
    <q-header [title]="'modules.message.view.custom_form.task_info.deadline_flow.title' | t" />
    <ion-content>
      <ion-list>
        <q-item [label]="'modules.message.view.custom_form.task_info.deadline_flow.sla' | t">
          {{ data().deadline_sla | date: 'DD/MM/YYYY HH:mm:ss' }}
        </q-item>
        <q-item [label]="'modules.message.view.custom_form.task_info.deadline_flow.deadline_sla_expected' | t">
          {{ data().deadline_sla_expected | date: 'DD/MM/YYYY HH:mm:ss' }}
        </q-item>
        @if (difference(); as difference) {
          <q-item [label]="'modules.message.view.custom_form.task_info.deadline_flow.diff' | t">
            {{ difference }}
          </q-item>
        }
      </ion-list>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageDeadlineFlowInfoPage {
  /** The message of the task. */
  readonly data = input.required<Message>();

  protected readonly difference = computed(() => {
    const { deadline_sla, deadline_sla_expected, task } = this.data();
    const [promised, expected] = [toDate(deadline_sla), toDate(deadline_sla_expected)];
    if (!task?.overdue || !promised || !expected || promised.isSame(expected)) return '';
    const state = promised.isBefore(expected) ? 'late' : 'early';
    return t(`modules.message.view.custom_form.task_info.deadline_flow.${state}`, {
      time: distance(promised, expected),
    });
  });
}
