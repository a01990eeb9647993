import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { EMPTY, catchError, combineLatest, map, startWith } from 'rxjs';
import { UnitLabelPipe, formatMoney } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { ItemSelectPage } from '@/components/item-select-page/item-select-page.component';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import { SendButton } from '@/components/send-button/send-button.component';
import type { AccessDeviceRequest, AccessDeviceType } from '@/modules/access-devices/records';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** What a portal charges when a key of the type has to be replaced. */
interface ReplacementValue {
  id_type: number;
  replacement_value: number | null;
}

type Holder = 'user_unit' | 'authorized_person';

/** Asks the condominium for a key or a tag. Each field appears once the one before it is filled in. */
@Component({
  selector: 'access-device-request-form-page',
  imports: [
    Empty,
    Header,
    IonContent,
    IonRadio,
    IonRadioGroup,
    IonSelect,
    IonSelectOption,
    IonTextarea,
    ItemGroup,
    ItemSelectPage,
    Pending,
    ReactiveFormsModule,
    Section,
    SendButton,
    TextPipe,
    UnitLabelPipe,
  ],
  templateUrl: './access-device-request-form.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AccessDeviceRequestFormPage {
  protected readonly holders = [
    { value: 'user_unit', label: t('modules.access-devices.form.user_type.user-unit') },
    { value: 'authorized_person', label: t('modules.access-devices.form.user_type.auth_person') },
  ] as const;
  protected readonly userType = signal<Holder | undefined>(undefined);
  protected readonly units = computed(() => this.session.portal()?.units ?? []);

  protected readonly form = inject(FormBuilder).group({
    id_user: null as number | null,
    id_visit_prevision: null as number | null,
    quantity: [1, { nonNullable: true }],
    id_type: [null as number | null, Validators.required],
    id_unit: [null as number | null, Validators.required],
    complement: ['', Validators.required],
  });
  protected readonly value = toSignal(this.form.valueChanges, { initialValue: this.form.value });

  protected readonly types = load(() => {
    const id_portal = this.session.idPortal()!;
    const types = this.api.get<AccessDeviceType[] | null>('access-device/type', { id_portal });
    // Only for information: the form neither waits for them nor needs them.
    const values = this.api.get<ReplacementValue[] | null>('access-device/types/portals', { id_portal }).pipe(
      map(values => Object.values(values ?? {})),
      catchError(() => EMPTY),
      startWith([]),
    );
    return combineLatest([types, values]).pipe(
      map(([types, values]) => (types ?? []).map(type => ({ ...type, charge: chargeOf(type, values) }))),
    );
  });
  /** What the chosen type costs when it has to be replaced. */
  protected readonly charge = computed(
    () => this.types.value()?.find(({ id_type }) => isSameId(id_type, this.value().id_type))?.charge,
  );

  protected readonly session = inject(SessionProvider);
  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  /** Hands back the new request, if the platform has given it. */
  readonly nav = inject<Nav<AccessDeviceRequest>>(Nav);

  protected chooseHolder(holder: Holder) {
    this.userType.set(holder);
    this.form.reset();
  }

  /** The people of another unit are others. */
  protected clearResident() {
    this.form.controls.id_user.setValue(null);
  }

  protected save(): Promise<boolean> {
    return this.pageProvider.create<AccessDeviceRequest | null>('access-device/request', this.form, answer => {
      const added = answer?.request ? answer : undefined;
      return this.pageProvider.modalSuccess(this.nav, t('modules.access-devices.form.sent'), added);
    });
  }
}

function chargeOf({ id_type, name }: AccessDeviceType, values: ReplacementValue[]) {
  const value = values.find(entry => isSameId(entry.id_type, id_type))?.replacement_value;
  return Number(value) ? t('modules.access-devices.form.charge', { value: formatMoney(value), name }) : undefined;
}
