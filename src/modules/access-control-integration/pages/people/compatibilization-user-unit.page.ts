import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { peopleActions, peopleTexts } from '@/modules/access-control-integration/people-pairing';
import type { VendorUserUnit } from '@/modules/integration/records';
import { userUnitPairing } from '@/modules/integration/user-unit-pairing';
import type { PairingConfig } from '@/modules/pairing/pairing-config';
import { PairingPage } from '@/modules/pairing/pairing-page.component';
import type { UserUnit } from '@/modules/user/records';

/** Pairs those who are responsible for the portal's units with the residents of its access-control system. */
@Component({
  selector: 'access-control-integration-compatibilization-user-unit',
  imports: [PairingPage, TextPipe],
  template: `
    <q-pairing-page
      [title]="'modules.access-control-integration.compatibilization_user_unit.title' | t"
      [of]="userUnits"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CompatibilizationUserUnitPage {
  protected readonly userUnits: PairingConfig<UserUnit, VendorUserUnit> = {
    ...userUnitPairing(),
    category: 'access_control',
    system: t('modules.access-control-integration.system'),
    actions: row =>
      peopleActions(
        row,
        () => this.nav.modal('user-unit-view', { user_unit: row.own }),
        () => this.nav.push('access-control-integration-compatibilization-user-unit-view', { user_unit: row.own }),
      ),
    automatic: { creates: true, undoes: true },
    texts: peopleTexts(),
  };

  private readonly nav = inject(Nav);
}
