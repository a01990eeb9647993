import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { FormArray, NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Unit } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { Pending } from '@/components/pending/pending.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { type PhoneForm, Phones } from '@/modules/user/phones.component';
import { endOfTenancy, isTemporaryTenant } from '@/modules/user/records';
import { TemporaryEnd } from '@/modules/user/temporary-end.component';
import { UserProvider } from '@/modules/user/user.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The platform's answer to a registration. A person without units still waits for the management's consent. */
interface Registration {
  user?: { id_user: number; units?: Unit[] | null };
}

/** Where residents register another person for one of their units. Hands back the platform's answer. */
@Component({
  selector: 'others-users-form-page',
  imports: [
    Fields,
    Header,
    IonContent,
    ItemDate,
    ItemGroup,
    Pending,
    Phones,
    ReactiveFormsModule,
    SendButton,
    TemporaryEnd,
    TextPipe,
  ],
  templateUrl: './others-users-form.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class OthersUsersFormPage {
  readonly id_unit = input.required<number>();
  readonly nav = inject<Nav<Registration>>(Nav);

  protected readonly form = inject(NonNullableFormBuilder).group({
    first_name: '',
    last_name: '',
    email: '',
    profile: '',
    identifier: '',
    rg: '',
    date_of_birth: '',
    temporaryFields: inject(NonNullableFormBuilder).group({ temporaryEndDate: '', temporaryEndTime: '' }),
    phones: new FormArray<PhoneForm>([]),
  });
  protected readonly isTemporaryTenant = isTemporaryTenant;

  /** What a person can be in a unit. */
  protected readonly profiles = load(() =>
    this.userProvider.getProfiles(this.session.idPortal()!).pipe(map(options => ({ options }))),
  );

  /** The ordinary fields: the part in the unit, those before the date of birth, and the one after it. */
  protected readonly fields = computed((): Record<'profile' | 'person' | 'email', Field<typeof this.form.value>[]> => {
    const label = (name: 'profile' | 'first_name' | 'last_name' | 'identifier' | 'rg' | 'email') =>
      t(`modules.others_users.person-form.person_data.${name}`);
    return {
      profile: [{ name: 'profile', label: label('profile'), options: this.profiles.value()?.options }],
      person: [
        { name: 'first_name', label: label('first_name'), autocapitalize: 'words', maxlength: 150 },
        { name: 'last_name', label: label('last_name'), autocapitalize: 'words', maxlength: 150 },
        { name: 'identifier', label: label('identifier'), mask: 'cpf' },
        { name: 'rg', label: label('rg'), maxlength: 100 },
      ],
      email: [{ name: 'email', label: label('email'), type: 'email' }],
    };
  });

  private readonly session = inject(SessionProvider);
  private readonly userProvider = inject(UserProvider);
  private readonly pageProvider = inject(PageProvider);

  protected save(): Promise<boolean> {
    const done = async (registration: Registration | null) => {
      await this.pageProvider.modalSuccess(this.nav, t('modules.user.person-form.created'), registration ?? {});
      if (!registration?.user || registration.user.units) return;
      await this.pageProvider.showAlert(
        t('modules.others_users.form.moderation'),
        t('modules.others_users.form.moderation_title'),
      );
    };
    const { profile, temporaryFields, ...person } = this.form.getRawValue();
    const end = endOfTenancy(profile, temporaryFields);
    const body = { ...person, profile, temporaryFields: end, id_unit: this.id_unit(), mandatory: 1 };
    return this.pageProvider.create('users/other', this.form, done, { body });
  }
}
