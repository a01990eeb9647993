import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { DatePipe, toDate } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import type { Message } from '../records';
import { TaskAvatar } from './task-avatar.component';
import { peopleOf } from './task-people';

/** Where a task stands and who has to do with it, for the top of its message's page: `<task-info-page [data]="message()" />`. */
@Component({
  selector: 'task-info-page',
  imports: [DatePipe, IonIcon, TaskAvatar, TextPipe],
  templateUrl: './task-info.component.html',
  styleUrl: './task-info.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskInfo {
  /** The message of the task. */
  readonly data = input.required<Message>();

  protected readonly people = computed(() => peopleOf(this.data().task!));
  /** Whether the flow will be done in the time that it promises. */
  protected readonly flowState = computed(() => {
    const { task, deadline_sla, deadline_sla_expected } = this.data();
    if (task?.closed) return 'closed';
    const [promised, expected] = [toDate(deadline_sla), toDate(deadline_sla_expected)];
    if (!promised || !expected || promised.isSame(expected)) return 'due';
    return promised.isAfter(expected) ? 'early' : 'late';
  });

  protected readonly nav = inject(Nav);
}
