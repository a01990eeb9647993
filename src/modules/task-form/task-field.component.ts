import {
  ChangeDetectionStrategy,
  Component,
  type OnDestroy,
  ViewEncapsulation,
  computed,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { OPENING, shieldTap } from '@/app/double-tap';
import { Nav } from '@/app/nav';
import { type TextKey, TextPipe, t } from '@/app/texts';
import { ItemButton } from '@/components/item-button/item-button.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemFile } from '@/components/item-file/item-file.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { JsonLogicMessages } from '@/components/json-logic-message/json-logic-message.component';
import { MaskDirective } from '@/components/mask/mask.directive';
import { TextDirective } from '@/components/text/text.directive';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { CustomFormField } from './custom-form-field';
import { inputs } from './inputs';
import type { CustomFormProps } from './records';
import { TaskFiles } from './task-files.component';
import type { TaskForm } from './task-form';

/** One field of a task's form: its frame, its label and what its type asks for. */
@Component({
  selector: 'q-task-field',
  imports: [
    IonButton,
    IonCheckbox,
    IonIcon,
    IonInput,
    IonRadio,
    IonRadioGroup,
    IonSelect,
    IonSelectOption,
    IonSpinner,
    IonTextarea,
    ItemButton,
    ItemDate,
    ItemFile,
    ItemGroup,
    JsonLogicMessages,
    MaskDirective,
    ReactiveFormsModule,
    TaskFiles,
    TextDirective,
    TextPipe,
  ],
  templateUrl: './task-field.component.html',
  styleUrl: './task-field.component.css',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskField implements OnDestroy {
  readonly form = input.required<TaskForm>();
  readonly field = input.required<CustomFormField>();
  readonly action = output<CustomFormProps>();

  protected readonly formats: Record<string, string> = {
    DatePicker: 'DD/MM/YYYY',
    DateTimePicker: 'DD/MM/YYYY HH:mm',
    TimePicker: 'HH:mm',
  };
  protected readonly fills: Record<string, 'clear' | 'outline'> = { text: 'clear', outlined: 'outline' };
  protected readonly colors: Record<string, string> = { inherit: 'medium', error: 'danger' };

  protected readonly label = computed(() =>
    t((this.field().props.label || 'modules.message.view.custom_form.field_title') as TextKey),
  );
  protected readonly input = computed(() => inputs[this.field().type]?.(this.field().props) ?? {});
  /** What is typed, as long as the field's value is what it stands for. */
  protected readonly text = linkedSignal<unknown, string>({
    source: () => this.field().value(),
    computation: (value, typed) => {
      const { toText = String, toValue = String } = this.input();
      return typed && toValue(typed.value) === value ? typed.value : toText((value ?? '') as string);
    },
  });
  /** What the rules and the platform say about the field. */
  protected readonly messages = computed(() => {
    const { key: field, saver } = this.field();
    return [...this.form().messages(), ...(saver?.errors() ?? []).map(message => ({ field, type: 'error', message }))];
  });
  protected readonly chosen = computed(() => [this.field().value() ?? []].flat().map(String));
  protected readonly chosenText = computed(() => {
    const labels = new Map(
      this.field()
        .options()
        .map(({ key, value }) => [key, value]),
    );
    return this.chosen()
      .flatMap(key => labels.get(key) ?? [])
      .join(', ');
  });
  /** What a select's dialog starts from. Of several where it takes one, it would confirm the first. */
  protected readonly selected = computed(() => {
    const { isList, value } = this.field();
    return isList || !Array.isArray(value()) ? value() : undefined;
  });

  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  /**
   * The user may leave the page with the cursor still in the field. A value that could not be saved is sent once more,
   * without a second alert; one that the platform has refused is not sent again. Where it has given way to somebody else's,
   * a toast says so: the notice at the field has gone with the page.
   */
  async ngOnDestroy(): Promise<void> {
    const { saver } = this.field();
    if (!saver || saver.errors().length) return;
    await saver.commit(!!saver.failed());
    const own = saver.own();
    if (!own || own.isTold || !this.session.user()) return;
    own.isTold = true;
    await this.pageProvider.showToast(t('modules.message.view.custom_form.not_saved', { field: this.label() }));
  }

  protected type(text: string | null | undefined): void {
    this.text.set(text ?? '');
    this.field().set((this.input().toValue ?? String)(text ?? ''));
  }

  /** Takes a choice: of several options the keys in the options' order. */
  protected choose(keys: string | string[]): void {
    const field = this.field();
    const options = field.options().map(({ key }) => key);
    field.set(field.isList ? options.filter(key => keys.includes(key)) : keys);
  }

  protected tick(key: string, checked: boolean): void {
    this.choose(checked ? [...this.chosen(), key] : this.chosen().filter(one => one !== key));
  }

  protected commit(): void {
    void this.field().saver?.commit();
  }

  /** Asks once more for the field's choices, or has its value saved. */
  protected retry(): void {
    // A second tap would hit the next field.
    shieldTap(OPENING);
    if (this.field().failed()) void this.form().loadOptions(this.field());
    else void this.field().saver?.commit();
  }

  protected restore(value: unknown): void {
    shieldTap(OPENING);
    this.field().saver!.restore(value);
  }

  protected showInformation({ helperText = '', label }: CustomFormProps): Promise<void> {
    return this.pageProvider.showAlert(helperText, label ?? '', t('common.ok'));
  }

  /** Has the user choose among the platform's options, on a page of their own. */
  protected async openSource(): Promise<void> {
    const field = this.field();
    const rows = await this.nav.modal('source-autocomplete', {
      api: this.form().sourceOf(field),
      selectedUuids: this.chosen(),
      multiple: field.isList,
    }).closed;
    if (!rows) return void field.control!.markAsTouched();
    field.addOptions(rows);
    const uuids = rows.map(({ uuid }) => uuid);
    // A step back hands back all that was chosen before.
    field.set(field.isList || uuids.length > 1 ? uuids : (uuids[0] ?? null));
  }
}
