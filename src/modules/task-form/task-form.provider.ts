import { Injectable, inject } from '@angular/core';
import { firstValueFrom, tap } from 'rxjs';
import { ApiProvider, SessionEnded } from '@/providers/api.provider';
import { isSame } from '@/providers/keep-same';
import { PageProvider, isSessionRefused } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { MessageProvider } from '../message/message.provider';
import type { Message } from '../message/records';
import type { CustomForm, FieldSourceOption } from './records';
import { TaskForm, type TaskFormOptions } from './task-form';

/**
 * Makes the forms of tasks. A new message has its values sent all at once:
 *
 *     this.taskForm.set(this.taskForms.create(form));
 *     this.form.setControl('custom_form', this.taskForm().control); // "values" is what the platform gets
 *
 *     <form [formGroup]="form" (ngSubmit)="save()">
 *       <q-task-form [form]="taskForm()" />
 *
 * On a message's page `<q-task-section>` does everything: there each field saves itself.
 */
@Injectable({ providedIn: 'root' })
export class TaskFormProvider {
  private readonly api = inject(ApiProvider);
  private readonly messageProvider = inject(MessageProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);
  /** The forms of the tasks that the user has opened, by their ids. */
  private readonly opened = new Map<string, TaskForm>();

  constructor() {
    this.session.onEnd(() => this.opened.clear());
  }

  /** An empty form for a new message. */
  create(definition: CustomForm): TaskForm {
    return new TaskForm(definition, this.from(this.session.idPortal()));
  }

  /**
   * The form of a task as it is filled in so far. What the user has changed there last time is still there, though it could
   * not be saved, and so are files that are still on their way.
   */
  open(message: Message): TaskForm {
    const { id_portal, custom_form, task } = message;
    const { id_task, flow, custom_fields: stored } = task!;
    const definition = { ...custom_form!, id_flow: flow.id_flow };
    const last = this.opened.get(String(id_task));
    last?.refresh(stored ?? {});
    if (last && isSame(last.definition, definition)) {
      last.loadSources();
      return last;
    }
    const isCurrent = this.session.watch();
    const form = new TaskForm(definition, {
      ...this.from(id_portal),
      stored,
      saver: {
        save: (key, value) => {
          // A page that closes sends what is in its fields, but not when it closes because the user has signed out.
          if (!isCurrent()) throw new SessionEnded();
          return firstValueFrom(this.messageProvider.updateTaskForm(message, key, value));
        },
        load: async () => {
          if (!isCurrent()) throw new SessionEnded();
          const portal = id_portal ?? this.session.idPortal()!;
          const { value } = await firstValueFrom(this.messageProvider.getSingle(portal, message.id_message, true));
          return value.task?.custom_fields ?? {};
        },
        tell: error => this.pageProvider.showError(error),
      },
    });
    if (last) form.takeOver(last);
    this.opened.set(String(id_task), form);
    return form;
  }

  private from(id_client?: number): Pick<TaskFormOptions, 'loadOptions'> {
    return {
      loadOptions: async (source, page) => {
        const params = { id_client, page: page > 1 ? page : undefined };
        const whole = { observe: 'response' } as const;
        const request = this.api
          .get<FieldSourceOption[]>(source, params, whole)
          .pipe(tap({ error: error => void (isSessionRefused(error) && this.pageProvider.showError(error)) }));
        const { body, headers } = await firstValueFrom(request);
        return { rows: body, more: page < Number(headers.get('pagination-total-pages')) };
      },
    };
  }
}
