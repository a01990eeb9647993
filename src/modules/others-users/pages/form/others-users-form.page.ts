import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { FormArray, NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Unit } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { MaskDirective } from '@/components/mask/mask.directive';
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
    Header,
    IonContent,
    IonInput,
    IonSelect,
    IonSelectOption,
    ItemDate,
    ItemGroup,
    MaskDirective,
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
  readonly nav = inject(Nav<Registration>);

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
  protected readonly profiles = load(() => this.userProvider.getProfiles(this.session.idPortal()!));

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
