import { byName } from '@/app/search';
import { t } from '@/app/texts';
import type { VendorPerson } from '@/modules/access-control-integration/records';
import type { ConnectorLink } from '@/modules/pairing/connector-link';
import { keyOf } from '@/modules/pairing/pairing';
import type { UserInfo } from '@/modules/user/records';

/** A resident as the access-control system lists them. */
export interface VendorResident extends Omit<VendorPerson, 'units'> {
  units?: { id_unit?: number | string }[] | null;
}

/** A resident of the access-control system who has an account here, or can get one. */
export interface Resident {
  vendor: VendorResident;
  /** Without what does not belong into a name. */
  name: string;
  account?: UserInfo;
  /** Ties the unit in which the account is to be created. */
  unitLink?: ConnectorLink;
  /** What has to be entered in the system first. */
  lacks: string[];
}

export interface Lists {
  residents: VendorResident[] | null;
  users: UserInfo[] | null;
  userLinks: ConnectorLink[] | null;
  unitLinks: ConnectorLink[] | null;
}

/** Leaves out those whose unit is not paired, and those paired with an account of another address. */
export function findResidents({ residents, users, userLinks, unitLinks }: Lists): Resident[] {
  const accounts = new Map((users ?? []).map(user => [keyOf(user.email), user]));
  accounts.delete('');
  const paired = new Set((userLinks ?? []).map(({ id_vendor }) => String(id_vendor)));
  // Several of the portal's units may share one of the system: the first link counts.
  const units = new Map((unitLinks ?? []).toReversed().map(link => [String(link.id_vendor), link]));

  return (residents ?? []).sort(byName).flatMap((vendor): Resident[] => {
    const name = (vendor.name ?? '').replace(/[^\p{L}\p{M}.'’-]+/gu, ' ').trim();
    const account = accounts.get(keyOf(vendor.email));
    const unitLink = units.get(String(vendor.units?.[0]?.id_unit));
    const isPaired = paired.has(String(vendor.id_user));
    if (!name || !(isPaired ? account : unitLink)) return [];
    const lacks = [
      !vendor.email && t('modules.access-control-integration.compatibilization_user_situator.without_email'),
      !name.includes(' ') && t('modules.access-control-integration.compatibilization_user_situator.without_surname'),
    ].filter(text => !!text);
    return [{ vendor, name, account, unitLink, lacks: account ? [] : (lacks as string[]) }];
  });
}
