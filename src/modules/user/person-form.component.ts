import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormArray, NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCardContent } from '@ionic/angular/ion-card-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { forkJoin, map, of } from 'rxjs';
import { drawn } from '@/app/drawn';
import { environment } from '@/app/environment';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { type ProfileIssue, isStaff } from '@/app/records';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { type Field, Fields } from '@/components/fields/fields.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { showProblem } from '@/components/item-group/show-problem';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { PageProvider, getErrorMessage } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { Phones, createPhone } from './phones.component';
import { Photo } from './photo.component';
import { Preferences } from './preferences.component';
import {
  type FullUser,
  type MeModeration,
  type Phone,
  type Preferences as PreferencesValue,
  endOfTenancy,
  isTemporaryTenant,
} from './records';
import { TemporaryEnd } from './temporary-end.component';
import { UnitChoice } from './unit-choice.component';
import { UserProvider } from './user.provider';

/** Where the form holds what a portal can ask for. */
const places: Record<string, string> = {
  name: 'first_name',
  email: 'email',
  occupation: 'occupation',
  date_of_birth: 'date_of_birth',
  gender: 'gender',
  cpf: 'documents.cpf',
  rg: 'documents.rg',
  phones: 'phones',
};
/** What of it a company has, too. */
const ofCompanies = ['name', 'email', 'phones'];

/** A person's data: one's own, somebody else's for managers, or those of somebody new. */
@Component({
  selector: 'person-form',
  imports: [
    Fields,
    IonButton,
    IonCard,
    IonCardContent,
    IonIcon,
    IonRadio,
    IonRadioGroup,
    IonToggle,
    ItemDate,
    ItemGroup,
    Pending,
    Phones,
    Photo,
    Preferences,
    ReactiveFormsModule,
    Section,
    SendButton,
    TemporaryEnd,
    TextPipe,
    UnitChoice,
  ],
  host: { class: 'ion-padding' },
  templateUrl: './person-form.component.html',
  styleUrl: './person-form.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonForm {
  /** Whose data it is. Without one the form registers somebody new in a unit. */
  readonly idUser = input<number>();
  /** Says what the portal still asks of the user. */
  readonly meModeration = input<MeModeration>();
  readonly showPreferences = input(false, { transform: booleanAttribute });
  /** The saved record, and what the portal still misses in it. */
  readonly saved = output<{ user: FullUser; missing: string[] }>();

  protected readonly isUpdate = computed(() => this.idUser() !== undefined);
  protected readonly isCooperative = computed(() => this.session.portal()?.type === 'Cooperative');
  protected readonly privacyEmail = environment.privacy_email;

  readonly user = load(id => this.userProvider.infoUserFullData(id, this.session.idPortal()), this.idUser);

  /** Where somebody new can live, and as what. */
  protected readonly home = load(
    id_portal => {
      const portal = this.session.portal()!;
      // The portal's staff choose from its divisions. Where it has none they get an empty list, not their own units:
      // these are what everybody else chooses from.
      const divisions = this.userProvider.getDivisionsUnits(id_portal).pipe(map(divisions => divisions ?? []));
      return forkJoin({
        profiles: this.userProvider.getProfiles(id_portal),
        divisions: isStaff(portal) ? divisions : of(undefined),
      }).pipe(map(home => ((home.divisions ?? portal.units)?.length ? home : null)));
    },
    () => (this.isUpdate() ? undefined : this.session.idPortal()),
  );

  /** An only unit needs no choosing. */
  protected readonly choosesHome = computed(
    () => !!this.home.value()?.divisions || (this.session.portal()?.units ?? []).length > 1,
  );

  /** Photo and password are the signed-in user's own, whoever's data is shown. */
  protected readonly isOwn = computed(() => isSameId(this.idUser(), this.session.user()?.id_user));

  private readonly fb = inject(NonNullableFormBuilder);
  protected readonly form = this.fb.group({
    unit: this.fb.group({ id_division: '' as number | '', id_unit: ['' as number | '', Validators.required] }),
    responsibility: ['', Validators.required],
    temporaryFields: this.fb.group({ temporaryEndDate: '', temporaryEndTime: '' }),
    id_user: '' as number | '',
    isPerson: true,
    first_name: ['', Validators.required],
    last_name: '',
    social_name: '',
    email: ['', Validators.required],
    occupation: '',
    date_of_birth: '',
    gender: '',
    documents: this.fb.group({ cnpj: '', cpf: '', rg: '' }),
    email_preferences: this.createPreferences(),
    notification_push: this.createPreferences(),
    phones: new FormArray([createPhone()]),
  });
  protected readonly value = toSignal(this.form.valueChanges, { initialValue: this.form.value });
  /** Whether the whole form is drawn, not only what the screen shows of it. */
  readonly isDrawn = drawn(() => this.user.value() || this.value().unit?.id_unit);
  protected readonly isTemporary = computed(() => isTemporaryTenant(this.value().responsibility));

  /** The ordinary fields: the part in the unit, those about the person, and the documents. */
  protected readonly fields = computed(() => {
    const texts = 'modules.user.person-form.person_data';
    const [isPerson, isCooperative] = [!!this.value().isPerson, this.isCooperative()];
    const responsibility: Field<typeof this.form.value>[] = [
      {
        name: 'responsibility',
        label: `${t(`${texts}.responsibility`)} ${this.session.portal()?.nomenclatures.user_single.toLowerCase()}`,
        options: this.home.value()?.profiles,
      },
    ];
    const person: typeof responsibility = [
      {
        name: 'first_name',
        label: t(`${texts}.first_name`),
        autocapitalize: 'words',
        wanted: this.lacks('name'),
      },
      { name: 'last_name', label: t(`${texts}.last_name`), autocapitalize: 'words', shown: () => isPerson },
      { name: 'social_name', label: t(`${texts}.social_name`), autocapitalize: 'words', shown: () => isPerson },
      {
        name: 'email',
        label: t(`${texts}.email`),
        type: 'email',
        wanted: this.lacks('email'),
        shown: () => !isCooperative,
      },
      {
        name: 'occupation',
        label: t(`${texts}.occupation`),
        wanted: this.lacks('occupation'),
        shown: () => isPerson && !isCooperative,
      },
    ];
    const documents: Field<typeof this.form.controls.documents.value>[] = [
      {
        name: 'cpf',
        label: t(`${texts}.documents.cpf`),
        mask: 'cpf',
        wanted: this.lacks('cpf'),
        shown: () => isPerson,
      },
      {
        name: 'rg',
        label: t(`${texts}.documents.rg`),
        wanted: this.lacks('rg'),
        shown: () => isPerson && !isCooperative,
      },
      { name: 'cnpj', label: t(`${texts}.documents.cnpj`), mask: 'cnpj', shown: () => !isPerson },
    ];
    return { responsibility, person, documents };
  });

  protected readonly issues = linkedSignal(() => this.meModeration()?.profile_issues ?? []);
  /**
   * What the portal asks for that has not been filled in here yet. A value from before will not do, or the portal would
   * not ask.
   */
  private readonly missing = computed(() => {
    const { isPerson } = this.value();
    return this.issues().filter(({ key }) => {
      const control = places[key] && (isPerson || ofCompanies.includes(key)) && this.form.get(places[key]);
      return control && (control.pristine || isEmpty(control.value));
    });
  });

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  protected readonly session = inject(SessionProvider);
  private readonly userProvider = inject(UserProvider);

  constructor() {
    effect(() => {
      const user = this.user.value();
      if (user) this.fill(user);
    });
    effect(() => {
      const error = this.user.error() ?? this.home.error();
      if (error) void this.leave(error);
    });
  }

  protected lacks(...keys: string[]): boolean {
    return this.missing().some(({ key }) => keys.includes(key));
  }

  protected nameOf({ label }: ProfileIssue): string {
    return label || t('modules.login.complete_profile.personal_data');
  }

  protected changePassword(): void {
    this.nav.modal('change-password-modal');
  }

  protected save(): Promise<boolean> {
    const { unit, responsibility, ...fields } = this.form.getRawValue();
    const person = { ...fields, temporaryFields: endOfTenancy(responsibility, fields.temporaryFields) };
    const portal = this.session.portal();
    const path = portal ? `me?id_portal=${portal.id_portal}` : 'me';
    const done = (user: FullUser) => {
      // Whether a value that the user has left as it was will do is for the portal to say.
      const missing = this.missing().filter(({ key }) => isEmpty(this.form.get(places[key]!)!.value));
      this.issues.update(issues => issues.filter(issue => !places[issue.key] || missing.includes(issue)));
      this.saved.emit({ user, missing: missing.map(this.nameOf) });
      showProblem(this.element, '.q-wanted > .q-field');
    };
    if (this.isUpdate()) return this.pageProvider.update(path, this.form, done, { body: person });
    const home = { id_unit: unit.id_unit, responsibility: responsibility.replace(/[\r\n]/g, '') };
    return this.pageProvider.create(path, this.form, done, { body: { ...person, ...home } });
  }

  private createPreferences() {
    return this.fb.group({
      option: '' as PreferencesValue['option'],
      operations: '' as PreferencesValue['operations'],
    });
  }

  private fill(user: FullUser) {
    const { phones, unit, responsibility } = this.form.controls;
    unit.disable();
    responsibility.disable();
    phones.clear();
    for (const phone of user.phones?.length ? user.phones : [undefined]) phones.push(createPhone(phone));
    const { cnpj, cpf, rg } = user.documents ?? {};
    const documents = { cnpj: cnpj || '', cpf: cpf || '', rg: rg || '' };
    this.form.patchValue({ ...user, documents, isPerson: user.type !== 'legal_entity' });
  }

  /** Without the data there is nothing to do here. */
  private async leave(error: unknown) {
    const text = getErrorMessage(error) === 'Access denied' ? t('modules.user.person-form.access_denied') : undefined;
    await this.pageProvider.showError(error, { text });
    await this.nav.close();
  }
}

/** Nothing, or phones without a number. */
const isEmpty = (value: unknown) => (Array.isArray(value) ? !value.some(({ number }: Phone) => number) : !value);
