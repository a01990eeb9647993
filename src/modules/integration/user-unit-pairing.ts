import { inject } from '@angular/core';
import { map } from 'rxjs';
import { joinTexts } from '@/app/format';
import { byName } from '@/app/search';
import { keyOf } from '@/modules/pairing/pairing';
import type { PairingConfig } from '@/modules/pairing/pairing-config';
import type { UserUnit } from '@/modules/user/records';
import { IntegrationUserProvider } from './integration-user.provider';
import type { VendorUserUnit } from './records';

/** What all pages have in common that pair those who are responsible for a unit. */
export function userUnitPairing() {
  const users = inject(IntegrationUserProvider);
  return {
    group: 'user_unit',
    id: 'id_user_unit',
    load: ({ id_portal }) => users.findResponsible(id_portal).pipe(map(found => found?.sort(byName) ?? null)),
    all: 'portal_user_unit',
    create: 'portal_user_unit_create',
    ownKeys: ({ user, division, unit }) => keysOf(user?.email, division, unit),
    vendorKeys: ({ email, division_name, unit_name }) => keysOf(email, division_name, unit_name),
    ownName: ({ name }) => name,
    ownText: ({ user, division, unit }) => textOf(division, unit, user?.email),
    vendorText: ({ name, email, division_name, unit_name }) => textOf(division_name, unit_name, email || name),
  } satisfies Partial<PairingConfig<UserUnit, VendorUserUnit>>;
}

type Text = string | null | undefined;

/** The surest match is in the same unit, but some systems call it otherwise. */
const keysOf = (email: Text, division: Text, unit: Text) => [keyOf(email, division, unit), keyOf(email, division)];

const textOf = (...parts: Text[]) => joinTexts(parts).toLocaleLowerCase();
