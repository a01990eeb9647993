import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { MenuEntry } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { menuColors } from '@/app/theme';
import { Header } from '@/components/header/header.component';
import { WallIcons } from '@/components/wall-icons/wall-icons.component';
import { othersTitle } from '@/modules/others-users/title';
import { SessionProvider } from '@/providers/session.provider';

/** The ways to the people whom a resident registers: in the own units, as visitors and as service providers. */
@Component({
  selector: 'users-registrations-page',
  imports: [Header, IonContent, TextPipe, WallIcons],
  template: `
    <q-header [title]="'modules.others_users.users_registrations.title' | t" />
    <ion-content>
      <q-wall-icons [items]="pages()" [colors]="colors()" />
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UsersRegistrationsPage {
  protected readonly colors = computed(() => menuColors() ?? ['cornflowerblue', 'darkmagenta', 'darkslateblue']);
  protected readonly pages = computed<MenuEntry[]>(() => {
    const portal = this.session.portal();
    if (!portal) return [];
    const people = { page: 'others-users', title: othersTitle(portal), icon: 'people' };
    if (!portal.modules?.['gatekeeper']?.show) return [people];
    const gate = (visitant_type: string, title: string, icon: string) => ({
      page: 'gatekeeper-list',
      params: { visitant_type },
      title,
      icon,
    });
    return [
      people,
      gate('Visitant', t('modules.others_users.users_registrations.visitors'), 'people'),
      gate('ServiceProvider', t('modules.others_users.users_registrations.service_providers'), 'person'),
    ];
  });

  private readonly session = inject(SessionProvider);
}
