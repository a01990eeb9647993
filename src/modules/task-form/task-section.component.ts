import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom } from 'rxjs';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { showProblem } from '@/components/item-group/show-problem';
import { type ApiError, PageProvider } from '@/providers/page.provider';
import { MessageProvider } from '../message/message.provider';
import type { Message, TaskStep } from '../message/records';
import type { CustomFormProps } from './records';
import type { TaskForm } from './task-form';
import { TaskFormFields } from './task-form.component';
import { TaskFormProvider } from './task-form.provider';

/**
 * What the person responsible for a task does on its message's page: fills in the form, where each field saves itself,
 * and moves the task on.
 *
 *     <q-task-section [message]="message()" (subtask)="createSubtask($event)" />
 *
 * The message may be loaded anew at any time: what the user has changed and not saved yet stays.
 */
@Component({
  selector: 'q-task-section',
  imports: [IonButton, IonIcon, TaskFormFields, TextPipe],
  template: `
    @if (message().is_responsible) {
      @if (form(); as form) {
        <q-task-form [form]="form" (action)="act($event)" />
      }
      @for (step of steps(); track step.id_step) {
        <ion-button fill="outline" expand="block" [disabled]="isMoving()" (click)="moveTaskTo(step.id_step)">
          <ion-icon slot="start" [name]="isBack(step) ? 'arrow-back' : 'arrow-forward'" aria-hidden="true" />
          {{ step.name }}
        </ion-button>
      }
      @if (!message().steps_can_move_to?.length) {
        <p>{{ 'modules.message.view.custom_form.can_not_move_task' | t }}</p>
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskSection {
  readonly message = input.required<Message>();
  /** A button of the form asks for a new task below this one: `idFlow` and `idForm` say which. */
  readonly subtask = output<CustomFormProps>();

  protected readonly form = signal<TaskForm | undefined>(undefined);
  protected readonly steps = computed(() =>
    (this.message().steps_can_move_to ?? []).filter(step => step.active && step.option_move !== 'automation'),
  );

  /** The message whose task moves on. Until it is loaded anew, the steps shown are those that the task has left. */
  private readonly left = signal<Message | undefined>(undefined);
  protected readonly isMoving = computed(() => this.left() === this.message());

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly messageProvider = inject(MessageProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly taskForms = inject(TaskFormProvider);
  private shown?: Message;

  constructor() {
    effect(() => {
      const message = this.message();
      untracked(() => this.show(message));
    });
  }

  protected isBack({ order }: TaskStep): boolean {
    const current = this.message().step?.order;
    return !!current && !!order && current > order;
  }

  protected async act(props: CustomFormProps): Promise<void> {
    if (props.action === 'move_task') await this.moveTaskTo(props.idStep);
    else if (props.action === 'create_subtask') this.subtask.emit(props);
  }

  protected async moveTaskTo(id_step?: number): Promise<void> {
    if (!id_step || this.isMoving()) return;
    this.left.set(this.message());
    const loading = this.pageProvider.waiting();
    try {
      if (!((await this.form()?.settle()) ?? true)) {
        await loading.close();
        return this.stay('.q-invalid, .q-task-changed');
      }
      await firstValueFrom(this.messageProvider.moveTaskTo(this.message(), id_step));
      // An older answer may have come meanwhile.
      this.left.set(this.message());
      void this.pageProvider.showToast(t('modules.message.view.messages.success.task_moved_successfully'), {
        position: 'top',
      });
    } catch (error) {
      await loading.close();
      this.form()?.refuse((error as { error?: ApiError }).error?.errors);
      this.stay();
      await this.pageProvider.showError(error);
    } finally {
      await loading.close();
    }
  }

  private stay(problem?: string) {
    this.left.set(undefined);
    afterNextRender({ read: () => showProblem(this.element, problem) }, { injector: this.injector });
  }

  private show(message: Message) {
    const { task, custom_form } = message;
    const [earlier, last] = [this.form(), this.shown];
    this.shown = message;
    const isSameForm = JSON.stringify(custom_form) === JSON.stringify(last?.custom_form);
    if (earlier && isSameForm && isSameId(task?.id_task, last?.task?.id_task)) {
      // What has been saved here since the last answer is not in it.
      if (task?.custom_fields !== last?.task?.custom_fields) earlier.refresh(task?.custom_fields ?? {});
      return;
    }
    this.form.set(task && custom_form?.data ? this.taskForms.open(message) : undefined);
  }
}
