import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { joinTexts } from '@/app/format';
import { Nav } from '@/app/nav';
import { byName } from '@/app/search';
import { TextPipe, t } from '@/app/texts';
import { IntegrationUserProvider } from '@/modules/access-control-integration/integration-user.provider';
import { peopleActions, peopleTexts } from '@/modules/access-control-integration/people-pairing';
import type { VendorUserUnit } from '@/modules/access-control-integration/records';
import { keyOf } from '@/modules/pairing/pairing';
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
    category: 'access_control',
    system: t('modules.access-control-integration.system'),
    group: 'user_unit',
    id: 'id_user_unit',
    load: ({ id_portal }) =>
      this.userProvider.findResponsible(id_portal).pipe(map(userUnits => userUnits?.sort(byName) ?? null)),
    all: 'portal_user_unit',
    create: 'portal_user_unit_create',
    ownKeys: ({ user, division, unit }) => keysOf(user?.email, division, unit),
    vendorKeys: ({ email, division_name, unit_name }) => keysOf(email, division_name, unit_name),
    ownText: ({ name, user, division, unit }) => textOf(division, unit, user?.email || name),
    vendorText: ({ name, email, division_name, unit_name }) => textOf(division_name, unit_name, email || name),
    actions: row =>
      peopleActions(
        row,
        () => this.nav.modal('user-unit-view', { user_unit: row.own.user ?? row.own }),
        () => this.nav.push('access-control-integration-compatibilization-user-unit-view', { user_unit: row.own }),
      ),
    automatic: { creates: true, undoes: true },
    texts: peopleTexts(),
  };

  private readonly nav = inject(Nav);
  private readonly userProvider = inject(IntegrationUserProvider);
}

type Text = string | null | undefined;

/** The surest match is in the same unit, but some systems call it otherwise. */
const keysOf = (email: Text, division: Text, unit: Text) => [keyOf(email, division, unit), keyOf(email, division)];

const textOf = (...parts: Text[]) => joinTexts(parts).toLocaleLowerCase();
