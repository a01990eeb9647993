import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom, of } from 'rxjs';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Section } from '@/components/section/section.component';
import { AccessKeyProvider } from '@/modules/access-key/access-key.provider';
import { PersonCard } from '@/modules/user/person-card.component';
import type { UserInfo } from '@/modules/user/records';
import { UserProvider } from '@/modules/user/user.provider';
import { PageProvider, getErrorCode } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** A person of the portal to read about. */
@Component({
  selector: 'user-unit-view-page',
  imports: [Header, IonButton, IonContent, IonIcon, PersonCard, Section, TextPipe],
  templateUrl: './user-unit-view.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UserUnitViewPage {
  /** The person. Who is known by a row of a list only, without units, is looked up. */
  readonly user_unit = input.required<UserInfo>();

  protected readonly person = load(() => {
    const person = this.user_unit();
    return person.units ? of(person) : this.userProvider.findByIdUser(person.id_user, this.session.idPortal()!);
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
      const credentials = await firstValueFrom(request);
      await loading.close();
      this.nav.modal('associate-credentials', { id_user, ...credentials });
    } catch (error) {
      await loading.close();
      // Being offline or signed out has nothing to do with the person.
      if ([0, 401].includes(getErrorCode(error)!)) await this.pageProvider.showError(error);
      else
        await this.pageProvider.showToast(t('modules.message.messages.associate.credential_user_not_compatibilized'));
    }
  }
}
