import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  computed,
  effect,
  inject,
  input,
  signal,
  untracked,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { type FormGroup, NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { firstValueFrom, map } from 'rxjs';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Portal } from '@/app/records';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemButton } from '@/components/item-button/item-button.component';
import { ItemFile } from '@/components/item-file/item-file.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { Pending } from '@/components/pending/pending.component';
import { SendButton } from '@/components/send-button/send-button.component';
import {
  type IndicationSelection,
  type IndicationTypeCategory,
  type MessageBox,
  type ProviderCategory,
  type ProviderCategoryGroup,
  writableBoxes,
} from '@/modules/message/message-menu.provider';
import { MessageProvider } from '@/modules/message/message.provider';
import { MessageRecipients } from '@/modules/message/recipients';
import type { Message } from '@/modules/message/records';
import type { CustomForm } from '@/modules/task-form/records';
import type { TaskForm } from '@/modules/task-form/task-form';
import { TaskFormFields } from '@/modules/task-form/task-form.component';
import { TaskFormProvider } from '@/modules/task-form/task-form.provider';
import { AboutProvider, type AdministrationProvider } from '@/providers/about.provider';
import { ApiProvider, path } from '@/providers/api.provider';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { type FileItem, PageProvider } from '@/providers/page.provider';
import { askedBy, typeFields } from './message-types';
import { RecipientsField } from './recipients-field.component';

/**
 * Writes a new message, or starts a task at a service provider, which then has a form of its own in place of the text.
 * Hands back the message as the platform has it.
 */
@Component({
  selector: 'message-form-page',
  imports: [
    Fields,
    Header,
    IonContent,
    IonInput,
    IonSelect,
    IonSelectOption,
    ItemButton,
    ItemFile,
    ItemGroup,
    Pending,
    ReactiveFormsModule,
    RecipientsField,
    SendButton,
    TaskFormFields,
    TextPipe,
  ],
  templateUrl: './message-form.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageFormPage implements OnInit {
  /** What is known of the message already. One with an `id_task_parent` starts a task below that one. */
  readonly messageResource = input<Partial<Message>>({});
  readonly portal = input.required<Portal>();
  /** The types to choose from. */
  readonly menu = input<MessageBox[]>();
  readonly is_manager = input<boolean>();
  readonly indication_type_categories = input<IndicationTypeCategory[]>();
  readonly provider_categories = input<ProviderCategoryGroup[]>();
  /** The form of a subtask. */
  readonly id_form = input<number>();
  readonly nav = inject<Nav<Message>>(Nav);

  protected readonly form = inject(NonNullableFormBuilder).group({
    id_message_type: [null as number | null, Validators.required],
    /** The recipients as they are shown. */
    to: ['', Validators.required],
    subject: ['', Validators.required],
    description: ['', Validators.required],
    file: null as FileItem | null,
    id_message_administrative_category: [null as number | null, Validators.required],
    category_complement: [[] as IndicationSelection[], Validators.required],
    price: [0 as number | string, Validators.required],
    action: ['sell', Validators.required],
    situation: ['new', Validators.required],
    category_provider: [null as ProviderCategory | null, Validators.required],
    can_reply: true,
  });
  private readonly controls = this.form.controls;
  private readonly events = toSignal(this.form.events);
  protected readonly type = toSignal(this.controls.id_message_type.valueChanges);
  protected readonly topics = toSignal(
    this.controls.category_complement.valueChanges.pipe(map(topics => topics.map(({ text }) => text).join(', '))),
  );
  protected readonly category = toSignal(this.controls.category_provider.valueChanges);
  protected readonly isInvalid = computed(() => {
    this.events();
    return this.form.invalid;
  });

  protected readonly recipients = new MessageRecipients();
  /** The subject that the user has written, while the name of a task stands in its place. */
  private writtenSubject = '';
  /** Whether a recommendation may be shown to other condominiums. */
  private readonly isShared = signal(true);
  protected readonly taskForm = signal<TaskForm | undefined>(undefined);

  protected readonly isSubtask = computed(() => !!this.messageResource().id_task_parent);
  protected readonly boxes = computed(() => writableBoxes(this.menu() ?? [], !!this.is_manager()));
  private readonly box = computed(() =>
    this.boxes().find(({ id_message_type }) => isSameId(id_message_type, this.type())),
  );
  /** The service provider to whom messages of this type go. */
  private readonly id_provider = computed(() => this.box()?.provider?.id_provider);
  private readonly categories = computed(() =>
    (this.provider_categories() ?? [])
      .filter(({ id_provider }) => isSameId(id_provider, this.id_provider()))
      .flatMap(({ categories }) => Object.values(categories ?? {})),
  );
  private readonly provider = computed(() =>
    this.administration.value()?.providers?.find(({ id_provider }) => isSameId(id_provider, this.id_provider())),
  );

  /** The fields that not every message has. Those that it lacks are neither shown nor needed, but keep their values. */
  protected readonly asked = computed(() => {
    const isText = !this.taskForm();
    return {
      ...askedBy(this.type()),
      category_provider: !this.isSubtask() && this.categories().length > 0,
      // A task goes to the service provider alone.
      to: isText || !this.id_provider(),
      description: isText,
      file: isText,
    };
  });
  /** The ordinary fields: those before the recipients, those after them, and the one below the files. */
  protected readonly fields = computed(() => {
    const texts = 'modules.message.form';
    const asked: Partial<Record<string, boolean>> = this.asked();
    const isAsked = ({ name }: { name: string }) => asked[name] ?? true;
    const users = this.portal().nomenclatures.user_plural.toLowerCase();
    const text: Field<typeof this.form.value>[] = [
      { name: 'subject', label: t(`${texts}.fields.subject`) },
      { name: 'description', label: t(`${texts}.fields.message`), type: 'textarea' },
    ];
    const reply: typeof text = [
      { name: 'can_reply', label: t(`${texts}.fields.can_reply`, { users }), type: 'toggle' },
    ];
    return { type: typeFields(this.boxes()).filter(isAsked), text: text.filter(isAsked), reply };
  });

  private readonly about = inject(AboutProvider);
  private readonly api = inject(ApiProvider);
  private readonly appReview = inject(AppReviewProvider);
  private readonly messageProvider = inject(MessageProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly taskForms = inject(TaskFormProvider);

  protected readonly administration = load(() =>
    this.about.get(this.portal().id_portal).pipe(map(about => about?.users ?? {})),
  );
  /** The form that a subtask asks for. */
  private readonly wantedForm = computed(() => {
    const { id_task_parent, id_flow } = this.messageResource();
    const id_form = this.id_form();
    return id_task_parent && id_flow && id_form ? { id_flow, id_form } : undefined;
  });
  protected readonly subtaskForm = load(
    ({ id_flow, id_form }) =>
      this.api
        .get<CustomForm[] | null>(path`flow/${id_flow}/form`, { id_form })
        .pipe(map(forms => forms?.find(form => isSameId(form.id_form, id_form)) ?? null)),
    this.wantedForm,
  );
  protected readonly isWaiting = computed(
    () => !!this.wantedForm() && (this.subtaskForm.isLoading() || !!this.subtaskForm.error()),
  );

  constructor() {
    effect(() => {
      for (const [name, isAsked] of Object.entries(this.asked())) {
        const control = this.controls[name as keyof typeof this.controls];
        if (isAsked !== control.enabled) control[isAsked ? 'enable' : 'disable']();
      }
    });
    effect(() => this.controls.to.setValue(this.recipients.toString()));
    // A message that asks something of a service provider goes to that provider too, as long as it is of this type.
    effect(onCleanup => {
      const provider = this.provider();
      if (!provider || untracked(() => this.recipients.has('providers', provider.id_provider_portal))) return;
      untracked(() => addProvider(this.recipients, provider));
      onCleanup(() => this.recipients.remove('providers', provider.id_provider_portal));
    });
    effect(() => {
      const form = this.subtaskForm.value();
      if (form) untracked(() => this.startTask(form));
    });
  }

  ngOnInit(): void {
    const { id_message_type = null, subject = '', description = '' } = this.messageResource();
    this.form.patchValue({ id_message_type, subject, description });
    this.controls.id_message_type.valueChanges.subscribe(() => void this.changeType());
  }

  protected async chooseTopics(): Promise<void> {
    const { category_complement } = this.controls;
    const chosen = await this.nav.modal('message-recommendations', {
      indication_type_categories: this.indication_type_categories(),
      selected_indication_type_categories: category_complement.value,
      share_indication: this.isShared(),
    }).closed;
    category_complement.markAsDirty();
    if (!chosen?.selected_indication_type_categories.length) return;
    category_complement.setValue(chosen.selected_indication_type_categories);
    this.isShared.set(chosen.share_indication);
  }

  protected async chooseCategory(): Promise<void> {
    const { category_provider, subject } = this.controls;
    const last = category_provider.value ?? undefined;
    const chosen = await this.nav.modal('message-provider-category', {
      provider_categories: this.provider_categories(),
      selected_provider_category: last,
      id_provider_selected: this.id_provider(),
    }).closed;
    category_provider.markAsDirty();
    const provider = this.provider();
    // It may have been taken out of the recipients. Left without a choice, the picker hands back the last one.
    if (provider && chosen && chosen.selected_provider_category !== last) addProvider(this.recipients, provider);
    const id = chosen?.selected_provider_category?.id_portal_provider_portal_box;
    // What is filled in already stays unless there is something else to fill in.
    if (!id || isSameId(id, last?.id_portal_provider_portal_box)) return;
    const category =
      this.categories().find(one => isSameId(one.id_portal_provider_portal_box, id)) ??
      chosen.selected_provider_category!;
    const { flow, form } = category.category ?? {};
    if (subject.value !== last?.category?.flow) this.writtenSubject = subject.value;
    category_provider.setValue(category);
    if (flow) subject.setValue(flow);
    this.startTask(form);
  }

  protected async save(): Promise<void> {
    if (!this.asked().to && !this.provider()) {
      await this.administration.need();
      if (this.administration.error()) return;
      if (!this.provider()) return this.pageProvider.showAlert(t('modules.message.form.messages.without_provider'));
    }
    await this.pageProvider.create<Message | null>(
      path`message?id_portal=${this.portal().id_portal}`,
      this.form,
      message => this.finish(message),
      { body: () => this.getBody() },
    );
  }

  private async finish(message: Message | null) {
    this.appReview.addPoint(18);
    const texts = 'modules.message.form.messages';
    const success = t(`${texts}.success`);
    if (!message?.id_message) return this.pageProvider.modalSuccess(this.nav, success);
    const loading = this.pageProvider.loading(`${success}\n${t(`${texts}.loading`)}...`);
    const { id_portal } = this.portal();
    const created = await firstValueFrom(this.messageProvider.getSingle(id_portal, message.id_message, true)).then(
      ({ value }) => value ?? message,
      // It has been sent all the same, and the page that shows it loads it again.
      () => message,
    );
    await this.nav.close(created);
    await loading.close();
  }

  /** What the user has chosen asks for a task with this form, or for none. */
  private startTask(definition?: CustomForm | null) {
    const form = definition ? this.taskForms.create(definition) : undefined;
    this.taskForm.set(form);
    const group = this.form as FormGroup;
    if (form) group.setControl('custom_form', form.control);
    else group.removeControl('custom_form');
  }

  /** Another type of message: what the last one has asked for is of no use, and this one may begin with a choice. */
  private async changeType() {
    const { category_provider, subject } = this.controls;
    if (subject.value === category_provider.value?.category?.flow) subject.setValue(this.writtenSubject);
    category_provider.reset();
    this.startTask();
    if (this.asked().category_complement) await this.chooseTopics();
    else if (this.asked().category_provider) await this.chooseCategory();
  }

  private getBody() {
    const { id_flow, id_task_parent } = this.messageResource();
    const value = this.form.getRawValue();
    const { action, situation } = value;
    const price = withCents(value.price);
    const asked = this.asked();
    const task = this.taskForm();
    return {
      ...value,
      price,
      to: (asked.to ? this.recipients : addProvider(new MessageRecipients(), this.provider()!)).record(),
      description: asked.description ? value.description : '',
      file: null,
      id_message_administrative_category: asked.id_message_administrative_category
        ? value.id_message_administrative_category
        : null,
      category_complement: asked.category_complement ? value.category_complement : null,
      category_provider: this.isSubtask() ? undefined : value.category_provider,
      id_user_unit: null,
      id_flow: id_flow ?? task?.definition.id_flow ?? '',
      id_task_parent: id_task_parent ?? '',
      custom_form: task && { values: {}, ...task.control.value },
      category_config:
        (asked.price && { price, action, situation }) ||
        (asked.category_complement && { share: this.isShared() }) ||
        undefined,
    };
  }
}

/** The price as it was typed, always with its cents: "1.500" alone could be read as one and a half. */
function withCents(price: number | string) {
  if (!price) return price;
  const [whole, cents = ''] = String(price).split(',');
  return `${whole || 0},${cents.padEnd(2, '0')}`;
}

function addProvider(to: MessageRecipients, provider: AdministrationProvider) {
  to.add('providers', provider.id_provider_portal, provider);
  return to;
}
