import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { MenuEntry } from '@/app/records';
import { t } from '@/app/texts';
import { menuColors } from '@/app/theme';
import { Header } from '@/components/header/header.component';
import { WallIcons } from '@/components/wall-icons/wall-icons.component';
import { SessionProvider } from '@/providers/session.provider';

const PALETTE = ['darkmagenta', 'darkslateblue', 'cornflowerblue', '#228b22', '#B01255', 'blueviolet'];

/** Everything around the gate: visitors, parcels and keys. */
@Component({
  selector: 'gatekeeper-index-page',
  imports: [Header, IonContent, WallIcons],
  template: `
    <q-header [title]="session.portal()?.nomenclatures.gatekeeper ?? ''" />
    <ion-content><q-wall-icons [items]="items()" /></ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class GatekeeperIndexPage {
  protected readonly items = computed((): MenuEntry[] => {
    const { message, access_control, package: packages } = this.session.portal()?.modules ?? {};
    const view_mode = packages?.view_mode;
    const colors = menuColors() ?? PALETTE;
    const entries: (MenuEntry & { shown: unknown })[] = [
      {
        shown: true,
        page: 'gatekeeper-list',
        title: t('modules.gatekeeper.index.ts.items.auth-person.title'),
        params: { visitant_type: 'Visitant' },
        icon: 'people',
      },
      {
        shown: true,
        page: 'gatekeeper-list',
        title: t('modules.gatekeeper.index.ts.items.auth-service-provider.title'),
        params: { visitant_type: 'ServiceProvider' },
        icon: 'person',
      },
      {
        shown: message?.show,
        page: 'messages',
        title: t('modules.gatekeeper.index.ts.items.message_administration.title'),
        icon: 'chatbubbles',
      },
      {
        shown: access_control?.show,
        page: 'access-key-user-index',
        title: t('modules.access-key.title'),
        icon: 'key',
      },
      {
        shown: packages?.show && view_mode !== 'smart_locker',
        page: 'package',
        title: t('common.pages.package'),
        params: { type: 'package', view_mode },
        icon: 'mail',
      },
      {
        shown: packages?.show && view_mode !== 'package',
        page: 'package',
        title: t('common.pages.smart_locker'),
        params: { type: 'smart_locker', view_mode },
        icon: 'lock',
      },
    ];
    // An entry has its colour whatever others are there.
    return entries.map((entry, i) => ({ ...entry, color: colors[i % colors.length] })).filter(({ shown }) => shown);
  });

  protected readonly session = inject(SessionProvider);
}
