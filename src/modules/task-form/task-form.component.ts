import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { CustomFormProps } from './records';
import type { TaskForm } from './task-form';
import { TaskField } from './task-field.component';

/** The fields of a task's own form: `<q-task-form [form]="taskForm()" />`, in a new message inside the message's form. */
@Component({
  selector: 'q-task-form',
  imports: [TaskField],
  template: `
    @for (field of form().fields; track field) {
      <q-task-field
        [field]="field"
        [form]="form()"
        [class.beside]="field.parent?.props?.align === 'horizontal'"
        (action)="action.emit($event)"
      />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      column-gap: 12px;
    }
    q-task-field {
      flex: 1 0 100%;
      min-width: 0;
    }
    .beside {
      flex: 1 1 150px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskFormFields {
  readonly form = input.required<TaskForm>();
  /** A tap on one of the form's own buttons, with the button's settings. */
  readonly action = output<CustomFormProps>();
}
