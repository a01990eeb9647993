import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  computed,
  effect,
  inject,
  input,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import dayjs from 'dayjs';
import { last } from 'rxjs';
import { isSet } from '@/app/flag';
import { formatDate, toDate } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { EnterLeavesDirective } from '@/components/enter-leaves/enter-leaves.directive';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemButton } from '@/components/item-button/item-button.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { setRequired } from '@/components/item-error/form-controls';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import { Segment } from '@/components/segment/segment.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { GatekeeperProvider } from '@/modules/gatekeeper/gatekeeper.provider';
import type { Document, VisitDuration, VisitPrevision, VisitantType } from '@/modules/gatekeeper/records';
import { UnitField, onlyUnit } from '@/modules/gatekeeper/unit-field.component';
import { visitDays, weekdays } from '@/modules/gatekeeper/weekdays';
import { advertisesKeys } from '@/modules/product-led-growth/advertises-keys';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

const DOCUMENTS: Document[] = ['cpf', 'rg', 'cnh'];

/** Authorises a visitor or a service provider, or changes an authorisation, and hands that back. */
@Component({
  selector: 'gatekeeper-form-page',
  imports: [
    EnterLeavesDirective,
    Fields,
    Header,
    IonCheckbox,
    IonContent,
    IonInput,
    IonRadio,
    IonRadioGroup,
    IonToolbar,
    ItemButton,
    ItemDate,
    ItemGroup,
    Pending,
    ReactiveFormsModule,
    Section,
    Segment,
    SendButton,
    TextPipe,
    UnitField,
  ],
  templateUrl: './gatekeeper-form.page.html',
  styleUrl: './gatekeeper-form.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class GatekeeperFormPage implements OnInit {
  /** The authorisation to change. */
  readonly visit = input<VisitPrevision>();
  /** Whom a new one is for. */
  readonly visitant_type = input<VisitantType>('Visitant');

  protected readonly tab = signal<'data' | 'info'>('data');
  protected readonly type = computed(() => this.visit()?.visitant_type ?? this.visitant_type());
  protected readonly isVisitor = computed(() => this.type() === 'Visitant');
  private readonly texts = computed(() => (this.isVisitor() ? 'auth-person' : 'auth-service-provider'));
  protected readonly title = computed(() => {
    if (this.visit()) return t('modules.gatekeeper.auth-person.form.edit');
    return t(`modules.gatekeeper.${this.texts()}.form.title`);
  });

  private readonly gatekeeperProvider = inject(GatekeeperProvider);
  private readonly pageProvider = inject(PageProvider);
  readonly nav = inject<Nav<VisitPrevision>>(Nav);
  private readonly builder = inject(NonNullableFormBuilder);

  protected readonly portal = inject(SessionProvider).portal();
  /** Whether the portal's guests can have a key. */
  private readonly hasKeys = !!this.portal?.modules?.['access_control_guest']?.show;
  protected readonly gate = load(() => this.gatekeeperProvider.getConfig().pipe(last()));
  /** Just before midnight it is on the next day. */
  private readonly soon = dayjs().add(15, 'minute');
  protected readonly form = this.builder.group({
    visitor: ['', Validators.required],
    duration: ['' as VisitDuration | '', Validators.required],
    prevision_start: [this.soon.startOf('day').toISOString(), Validators.required],
    prevision_hour: this.soon.format('HH:mm') as string | null,
    prevision_end: '' as string | null,
    recorrence: [[] as number[]],
    hour_prevision_range: '00:00',
    hour_prevision_range_finish: '00:00',
    documents: this.builder.group({ cpf: '', rg: '', cnh: '' }),
    notify_arrival: true,
    observation: '',
    id_user_unit: [onlyUnit(this.portal), Validators.required],
    has_access_key: this.hasKeys,
  });
  protected readonly value = toSignal(this.form.valueChanges, { initialValue: this.form.value });
  protected readonly tabs = computed(() => {
    const data = { value: 'data' as const, label: t(`modules.gatekeeper.${this.texts()}.form.data`) };
    const info = { value: 'info' as const, label: t('modules.gatekeeper.auth-person.form.info') };
    return [data, { ...info, disabled: !this.value().duration }];
  });

  /** What the gate offers, and what the visit has already. */
  protected readonly durations = computed(() => {
    const types = this.gate.value()?.types ?? {};
    return (['unique', 'temporary', 'permanent'] as const)
      .map(type => ({
        value: type.replace(/^./, letter => letter.toUpperCase()) as VisitDuration,
        label: t(`modules.gatekeeper.auth-person.form.duration_option.${type}`),
        isOffered: types[type],
      }))
      .filter(({ value, isOffered }) => isOffered || value === this.visit()?.duration);
  });
  protected readonly startLabel = computed(() => {
    const label = { Unique: 'prevision_start', Temporary: 'prevision_from', Permanent: 'prevision_since' } as const;
    return t(`modules.gatekeeper.auth-person.form.${label[this.value().duration || 'Unique']}`);
  });
  /** Days are chosen from this year to the one after the next; the last of a period not before its first. */
  protected readonly firstDay = dayjs().startOf('year').format('YYYY-MM-DD');
  protected readonly lastDay = dayjs().add(2, 'year').endOf('year').format('YYYY-MM-DD');
  protected readonly earliestEnd = computed(() => formatDate(this.value().prevision_start, 'YYYY-MM-DD'));

  protected readonly week = weekdays();
  /** Between which hours the person may come in on each day. */
  protected readonly hours = (['hour_prevision_range', 'hour_prevision_range_finish'] as const).map(name => ({
    name,
    label: t(`modules.gatekeeper.auth-person.form.${name}`),
  }));
  protected readonly documentFields: Field<Record<Document, string>>[] = [
    { name: 'cpf', label: t('modules.gatekeeper.auth-person.form.cpf'), mask: 'cpf' },
    { name: 'rg', label: t('modules.gatekeeper.auth-person.form.rg') },
    { name: 'cnh', label: t('modules.gatekeeper.auth-person.form.cnh'), mask: 'cnh' },
  ];
  protected readonly observationField: Field<typeof this.form.value>[] = [
    { name: 'observation', label: t('modules.gatekeeper.auth-person.form.observation'), type: 'textarea' },
  ];
  protected readonly switches = computed((): Field<typeof this.form.value>[] => {
    const offered = this.gate.value()?.has_access_key?.[this.isVisitor() ? 'visitant' : 'service_provider'];
    return [
      { name: 'notify_arrival', label: t('modules.gatekeeper.auth-person.form.notify_arrival'), type: 'toggle' },
      {
        name: 'has_access_key',
        label: t('modules.gatekeeper.auth-person.form.has_access_key'),
        type: 'toggle',
        shown: ({ duration }) => this.hasKeys && !this.visit() && isSet(offered) && duration !== 'Permanent',
      },
    ];
  });

  /** In place of the switch for a key, some portals show what a key could do. */
  protected readonly showsKeys = computed(() => !this.visit() && !this.hasKeys && advertisesKeys(this.portal));

  constructor() {
    effect(() => {
      const mandatory = this.mandatory();
      const { documents } = this.form.controls;
      for (const name of DOCUMENTS) setRequired(documents.controls[name], isSet(mandatory?.[name]));
    });
    effect(() => {
      const { prevision_start = '', prevision_end } = this.value();
      if (prevision_end && prevision_start > prevision_end) this.form.patchValue({ prevision_end: prevision_start });
    });
  }

  ngOnInit(): void {
    const visit = this.visit();
    if (!visit) return;
    const { documents, hour_prevision_range: from, hour_prevision_range_finish: to, responsible } = visit;
    this.form.patchValue({
      visitor: visit.visitor,
      prevision_start: toDate(visit.prevision_start)?.toISOString() ?? '',
      // Null goes back as null: an empty text is no hour and no day.
      prevision_hour: visit.prevision_hour ?? null,
      prevision_end: null,
      recorrence: visitDays(visit),
      hour_prevision_range: from?.slice(0, 5) ?? '00:00',
      hour_prevision_range_finish: to?.slice(0, 5) ?? '00:00',
      documents: { cpf: documents?.cpf ?? '', rg: documents?.rg ?? '', cnh: documents?.cnh ?? '' },
      notify_arrival: isSet(visit.notify_arrival),
      observation: visit.observation ?? '',
      id_user_unit: responsible?.id_user_unit ?? onlyUnit(this.portal),
      has_access_key: isSet(visit.has_access_key),
    });
    this.setDuration(visit.duration);
  }

  /** Each kind of authorisation needs dates of its own. */
  protected setDuration(duration: VisitDuration) {
    const { prevision_hour, prevision_end, prevision_start } = this.form.controls;
    if (duration === 'Temporary') {
      const end = toDate(this.visit()?.prevision_end?.slice(0, 10)) ?? dayjs().add(1, 'day').startOf('day');
      const start = toDate(prevision_start.value);
      prevision_end.setValue((start?.isAfter(end) ? start : end).toISOString());
    }
    setRequired(prevision_hour, duration === 'Unique');
    setRequired(prevision_end, duration === 'Temporary');
    this.form.controls.duration.setValue(duration);
  }

  protected toggleDay(day: number, chosen: boolean) {
    const control = this.form.controls.recorrence;
    const days = control.value.filter(other => other !== day);
    control.setValue((chosen ? [...days, day] : days).sort((a, b) => a - b));
  }

  protected async save() {
    const tooYoung = this.gate.value()?.has_verify_age?.[this.isVisitor() ? 'visitant' : 'service_provider'];
    if (isSet(tooYoung)) return this.review(t('common.form_review_verify_age'));
    if (this.form.invalid) {
      const { documents, ...others } = this.form.controls;
      const isElsewhere = documents.invalid && Object.values(others).every(control => control.valid);
      const message = t(`common.${documents.invalid ? 'form_review_validators' : 'form_review'}`);
      return this.review(message, isElsewhere ? 'info' : 'data');
    }
    const visit = this.visit();
    const options = { body: () => this.getBody() };
    if (visit)
      await this.pageProvider.update(
        path`gatekeeper/${visit.id_visit_prevision}/update`,
        this.form,
        () => {
          const news = t('modules.gatekeeper.auth-person.form.ts.save.edit_success');
          return this.pageProvider.modalSuccess(this.nav, news, this.getChanged(visit));
        },
        options,
      );
    else
      await this.pageProvider.create<VisitPrevision | null>(
        path`gatekeeper?id_portal=${this.portal!.id_portal}`,
        this.form,
        async created => {
          await this.nav.close(created ?? undefined);
          if (created && isSet(created.has_access_key)) await this.gatekeeperProvider.share(created);
          await this.pageProvider.showToast(t('modules.gatekeeper.auth-person.form.ts.save.message_success'));
        },
        options,
      );
  }

  private review(message: string, tab: 'data' | 'info' = 'data') {
    this.tab.set(tab);
    return this.pageProvider.showAlert(message, t('common.ops'), t('common.ok'));
  }

  /** What is sent: the form, with the gate's rules for it, which the platform wants back. */
  private getBody() {
    const { type_mandatory_visitant, type_mandatory_creditor, has_verify_age } = this.gate.value() ?? {};
    return {
      ...this.form.getRawValue(),
      visitant_type: this.type(),
      type_mandatory_visitant,
      type_mandatory_creditor,
      has_verify_age,
    };
  }

  /** What the platform has accepted. Its own words for days and hours come with its next answer. */
  private getChanged(visit: VisitPrevision): VisitPrevision {
    const { duration, prevision_hour, prevision_end, id_user_unit, ...fields } = this.form.getRawValue();
    return {
      ...visit,
      ...fields,
      duration: duration || visit.duration,
      prevision_hour: duration === 'Unique' ? prevision_hour : null,
      prevision_end: duration === 'Temporary' ? prevision_end : null,
      responsible: isSameId(id_user_unit, visit.responsible?.id_user_unit) ? visit.responsible : undefined,
      hour_prevision_range_label: '',
      recurrence_label: '',
    };
  }

  private mandatory() {
    const { type_mandatory_visitant, type_mandatory_creditor } = this.gate.value() ?? {};
    if (this.isVisitor()) return type_mandatory_visitant;
    return this.type() === 'ServiceProvider' ? type_mandatory_creditor : undefined;
  }
}
