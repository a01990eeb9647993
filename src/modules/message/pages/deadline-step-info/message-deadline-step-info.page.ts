import { ChangeDetectionStrategy, Component, type OnInit, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { formatDate } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { MessageProvider } from '@/modules/message/message.provider';
import type { Message, StepEnd } from '@/modules/message/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';

interface Plan {
  deadline: string | null;
  until: StepEnd | null;
  end_deadline: string | null;
  duration: string | null;
}

const nothing: Plan = { deadline: null, until: null, end_deadline: null, duration: null };

/** Where the person responsible for a task plans its current step. */
@Component({
  selector: 'message-deadline-step-info-page',
  imports: [
    Header,
    IonButton,
    IonContent,
    IonSelect,
    IonSelectOption,
    ItemDate,
    ItemGroup,
    ReactiveFormsModule,
    SendButton,
    TextPipe,
  ],
  templateUrl: './message-deadline-step-info.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageDeadlineStepInfoPage implements OnInit {
  /** The message of the task. */
  readonly data = input.required<Message>();

  protected readonly form = inject(FormBuilder).group<Plan>(nothing);
  protected readonly until = toSignal(this.form.controls.until.valueChanges);
  protected readonly ends = (['without_date_finish', 'with_date_finish', 'with_duration', 'all_day'] as const).map(
    code => ({ code, label: t(`modules.message.view.custom_form.task_info.deadline_step.until.${code}`) }),
  );

  private readonly messageProvider = inject(MessageProvider);
  private readonly pageProvider = inject(PageProvider);

  ngOnInit(): void {
    const { deadline, end_deadline, duration, task } = this.data();
    this.form.setValue({
      deadline: deadline || null,
      until: task?.until || 'without_date_finish',
      end_deadline: end_deadline || null,
      // It may come as a whole date.
      duration: duration && duration.length > 8 ? duration.slice(11, 16) : duration || null,
    });
  }

  protected changeEnd(until: StepEnd): void {
    const { deadline } = this.form.getRawValue();
    this.form.patchValue({
      until,
      end_deadline: until === 'with_date_finish' ? deadline : null,
      duration: until === 'with_duration' ? '01:00' : null,
    });
  }

  protected save(): Promise<boolean> {
    return this.send(this.form.getRawValue());
  }

  protected async remove(): Promise<void> {
    if (await this.send(nothing)) this.form.setValue(nothing);
  }

  /** The platform takes local times, and the fields in this order. */
  private async send({ deadline, until, end_deadline, duration }: Plan) {
    const { id_message, task } = this.data();
    const { flow, id_task } = task!;
    const local = (date: string | null) => formatDate(date, 'YYYY-MM-DD HH:mm') || null;
    const accepted = await this.pageProvider.sendRequest(
      'put',
      path`flow/${flow.id_flow}/task/${id_task}/deadline`,
      Object.entries({ deadline: local(deadline), until, end_deadline: local(end_deadline), duration }).map(
        ([key, value]) => ({ key, value }),
      ),
      () => {
        this.messageProvider.tell({ id_message, deadline, end_deadline, duration, task: { ...task!, until } });
        return this.pageProvider.showToast(t('modules.message.view.messages.success.task_updated_successfully'));
      },
    );
    // Where only the answer got lost, the task has its new plan all the same.
    if (!accepted) this.messageProvider.tell({ id_message });
    return accepted;
  }
}
