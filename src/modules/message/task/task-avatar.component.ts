import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Avatar } from '@/components/avatar/avatar.component';
import type { TaskPerson } from './task-people';

/** The picture of somebody who has to do with a task, with a badge for a part of their own. */
@Component({
  selector: 'message-task-avatar',
  imports: [Avatar, IonIcon],
  template: `
    @if (person().icon; as icon) {
      <ion-icon class="disc" aria-hidden="true" [name]="icon" />
    } @else {
      <q-avatar class="disc" [name]="person().name" [photo]="person().photo" />
    }
    @if (person().badge; as badge) {
      <ion-icon class="badge" aria-hidden="true" [name]="badge" />
    }
  `,
  host: { '[class]': 'person().role' },
  styles: `
    :host {
      position: relative;
      display: block;
      flex: none;
      width: 40px;
      height: 40px;
    }
    .disc[class] {
      color: white;
      background: var(--role);
    }
    ion-icon.disc {
      padding: 9px;
      font-size: 22px;
      border-radius: 50%;
    }
    .badge {
      position: absolute;
      right: -5px;
      bottom: -4px;
      padding: 3px;
      color: var(--role);
      font-size: 11px;
      background: color-mix(in srgb, var(--role) 25%, white);
      border: 1px solid var(--surface);
      border-radius: 50%;
    }
    :host(.responsible) {
      --role: #b11e58;
    }
    :host(.requesting) {
      --role: #5185fa;
    }
    :host(.member) {
      --role: #e07c00;
    }
    :host(.other) {
      --role: #8d96a0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskAvatar {
  readonly person = input.required<TaskPerson>();
}
