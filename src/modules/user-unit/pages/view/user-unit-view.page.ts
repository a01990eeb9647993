import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom, of } from 'rxjs';
import { formatDate, joinTexts, toDate, unitLabel } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, findText, t } from '@/app/texts';
import { Avatar } from '@/components/avatar/avatar.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig, type ListItemConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import { AccessKeyProvider } from '@/modules/access-key/access-key.provider';
import type { UserInfo } from '@/modules/user/records';
import { UserProvider } from '@/modules/user/user.provider';
import { PageProvider, getErrorCode } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** A person of the portal to read about. */
@Component({
  selector: 'user-unit-view-page',
  imports: [Avatar, Header, IonButton, IonContent, IonIcon, List, Pending, Section, TextPipe],
  templateUrl: './user-unit-view.page.html',
  styleUrl: './user-unit-view.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UserUnitViewPage {
  /** The person. Who is known by a row of a list only, without units, is looked up. */
  readonly user_unit = input.required<UserInfo>();

  protected readonly person = load(() => {
    const person = this.user_unit();
    return person.units ? of(person) : this.userProvider.findByIdUser(person.id_user, this.session.idPortal()!);
  });
  protected readonly sections = computed(() => {
    const person = this.person.value();
    return person ? getSections(person, this.session.portal()?.nomenclatures?.unit ?? '') : [];
  });
  protected readonly managesCredentials = computed(() => {
    const { access_control, permissions } = this.session.portal() ?? {};
    return (
      access_control?.has_tag && permissions?.portal_access_control_manager && permissions.portal_manage_user_portal
    );
  });

  private readonly session = inject(SessionProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly userProvider = inject(UserProvider);
  private readonly accessKeyProvider = inject(AccessKeyProvider);

  protected async associateCredentials() {
    const { id_user } = this.user_unit();
    const loading = this.pageProvider.loading(t('common.loading'));
    try {
      const request = this.accessKeyProvider.getUserCredential(this.session.idPortal()!, id_user);
      const { avaliableCredentials = [], userCredentials = [] } = await firstValueFrom(request);
      await loading.close();
      this.nav.modal('associate-credentials', {
        id_user,
        credentials: avaliableCredentials,
        user_credentials: userCredentials,
      });
    } catch (error) {
      await loading.close();
      // Being offline or signed out has nothing to do with the person.
      if ([0, 401].includes(getErrorCode(error)!)) await this.pageProvider.showError(error);
      else
        await this.pageProvider.showToast(t('modules.message.messages.associate.credential_user_not_compatibilized'));
    }
  }
}

/** What there is to tell of a person, in parts. */
function getSections(person: UserInfo, unit: string) {
  const { email, additional_emails, phones, cpf, rg, units, vehicles, pets, visitorsActive } = person;
  const emails = (additional_emails ?? [])
    .filter(({ email }) => email)
    .map(({ email }) => ({ text: `${email} (${t('modules.user-unit.view.additional')})` }));
  const preferential = emails.length ? ` (${t('modules.user-unit.view.preferential')})` : '';
  if (email) emails.unshift({ text: email + preferential });
  const documents = [
    { name: t('modules.user-unit.view.cpf'), number: cpf },
    { name: t('modules.user-unit.view.id'), number: rg },
  ];
  const visitors = (type: string) => visitorsActive?.filter(({ visitant_type }) => visitant_type === type);

  return [
    section('mail', t('modules.user-unit.view.email'), emails, { title: 'text' }),
    section('call', t('modules.user-unit.view.phones'), phones, {
      title: 'number',
      description: ({ type }) => findText(`modules.user.person-form.person_data.phones.type_option.${type}`),
    }),
    section(
      'person-circle',
      t('modules.user-unit.view.documents'),
      documents.filter(({ number }) => number),
      { title: ({ name, number }) => `${name} ${number}` },
    ),
    section(
      'home',
      unit,
      units,
      {
        title: home => {
          const since = formatDate(home.activation_start, 'DD-MM-YYYY');
          return joinTexts([unitLabel(home), since && `(${since})`], ' ');
        },
        description: 'profile',
      },
      units?.filter(({ activation_end }) => !toDate(activation_end)?.isBefore()),
    ),
    section('car', t('modules.user-unit.view.vehicles'), vehicles, {
      iconLeft: 'car',
      title: ({ model, brand }) => joinTexts([model, brand?.brand], ' '),
      description: ({ license_plate, color }) => joinTexts([license_plate, color?.label]),
    }),
    section('paw', t('modules.user-unit.view.pets'), pets, {
      avatar: 'photo',
      iconLeft: ({ photo }) => (photo ? '' : 'paw'),
      title: ({ type, name }) => joinTexts([type?.type, name]),
      description: 'characteristics',
    }),
    section('people', t('modules.user-unit.view.visitors'), visitors('Visitant'), {
      iconLeft: 'person',
      title: 'visitor',
    }),
    section('person', t('modules.user-unit.view.service_provider'), visitors('ServiceProvider'), {
      iconLeft: 'people',
      title: 'visitor',
    }),
  ].filter(({ shown }) => shown);
}

function section<T extends object>(
  icon: string,
  title: string,
  records: T[] | null | undefined,
  item: ListItemConfig<T>,
  rows = records,
) {
  const config = { item: { ...item, textWrap: true } } as ListConfig<object>;
  return { icon, title, config, rows, shown: !!records?.length };
}
