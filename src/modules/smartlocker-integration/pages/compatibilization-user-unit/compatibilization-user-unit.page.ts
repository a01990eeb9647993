import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import type { VendorUserUnit } from '@/modules/integration/records';
import { userUnitPairing } from '@/modules/integration/user-unit-pairing';
import type { PairingConfig } from '@/modules/pairing/pairing-config';
import { PairingPage } from '@/modules/pairing/pairing-page.component';
import type { UserUnit } from '@/modules/user/records';

/** Pairs those who are responsible for the portal's units with the residents that its lockers know. */
@Component({
  selector: 'smartlocker-integration-compatibilization-user-unit',
  imports: [PairingPage, TextPipe],
  template: `
    <q-pairing-page [title]="'modules.smartlocker.compatibilization_user_unit.title' | t" [of]="userUnits" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationUserUnitPage {
  protected readonly userUnits: PairingConfig<UserUnit, VendorUserUnit> = {
    ...userUnitPairing(),
    category: 'smart_locker',
    byInstall: true,
    actions: ({ own }) => [
      {
        text: t('modules.user.view.title'),
        icon: 'information-circle',
        run: () => this.nav.modal('user-unit-view', { user_unit: own }),
      },
    ],
    createsAll: true,
    texts: {
      help: system => t('modules.smartlocker.compatibilization_user_unit.help', { system }),
      select: t('modules.access-control-integration.compatibilization_user.view.select'),
      new: t('modules.access-control-integration.compatibilization_user.view.add_new'),
      create: t('modules.smartlocker.compatibilization_user_unit.messages.create_user'),
      remove: t('modules.smartlocker.compatibilization_user_unit.messages.remove_user'),
      removeAll: t('modules.smartlocker.compatibilization_user_unit.messages.remove_all_user'),
      creating: t('modules.smartlocker.compatibilization_user_unit.messages.loading_creating'),
      pairing: t('modules.smartlocker.compatibilization_user_unit.messages.loading_compatibilizing'),
    },
  };

  private readonly nav = inject(Nav);
}
