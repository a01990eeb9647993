import { t } from '@/app/texts';
import type { Part } from '@/components/segment/segment.component';
import type { InputRequestEvent } from '@/providers/input-request.provider';
import type { BulkLists, BulkMatching, BulkStatus } from './bulk-pairing';

/** What a page of bulk pairing pairs, and how it says so. */
export interface BulkPage extends BulkMatching {
  title: string;
  task: string;
  load: { event: InputRequestEvent; body?: object };
  save: InputRequestEvent;
  /** What the rows can be narrowed to. Without these the page shows all that are not paired. */
  parts: Part<BulkStatus | 'all'>[];
  /** All units of a block can be paired at once. */
  byDivision?: boolean;
  /** How many are still to be paired. */
  open: (lists: BulkLists, system: string) => string;
  texts: { select: string; saving: string; saved: string };
}

const people = () => ({
  title: t('modules.access-control-integration.compatibilization.title'),
  task: t('modules.access-control-integration.compatibilization_user.title'),
  id: 'id_user_unit' as const,
  texts: {
    select: t('modules.access-control-integration.compatibilization.view.select_user'),
    saving: t('modules.access-control-integration.compatibilization.messages.compatibilizing_users'),
    saved: t('modules.access-control-integration.compatibilization.messages.compatibilized_users'),
  },
});

/** Gives the platform's people to the SIAM. */
export const peopleToSiam = (): BulkPage => ({
  ...people(),
  side: 'gateway',
  choiceId: 'id_user_unit',
  proposal: ({ suggested }) => suggested,
  oneToOne: true,
  load: { event: 'access_control_user_unit_prepare' },
  save: 'portal_user_unit_compatibilize',
  parts: partsOf('unassigned', 'suggested', 'compatibilized', 'all'),
  open: (lists, there) => countPeople(countOpen(lists), t('modules.pairing.own'), there),
});

/** Brings the people of the SIAM into the platform's units. */
export const peopleFromSiam = (): BulkPage => ({
  ...people(),
  side: 'vendor',
  choiceId: 'id_unit',
  proposal: ({ id_gateway, suggested }, namedBy) => id_gateway || namedBy || suggested,
  load: { event: 'access_control_unit_prepare' },
  save: 'access_control_user_unit_create',
  parts: [],
  open: ({ count_vendor }, here) => countPeople(count_vendor ?? 0, here, t('modules.pairing.own')),
});

/** Gives the units the access profiles of their residents. */
export const residentProfiles = (): BulkPage => ({
  title: t('modules.access-control-integration.compatibilization.title'),
  task: t('modules.access-control-integration.compatibilization_access_profiles.title'),
  side: 'gateway',
  id: 'id_unit',
  choiceId: 'id_access_profile',
  load: { event: 'portal_structure_all', body: { with_administrative: true } },
  save: 'access_control_profile_create',
  parts: partsOf('unassigned', 'compatibilized', 'all'),
  byDivision: true,
  open: lists =>
    `${countOpen(lists)} ${t('modules.access-control-integration.compatibilization_access_profiles.view.access_profiles_have_not_been_compatibilized')}`,
  texts: {
    select: t('modules.access-control-integration.compatibilization.view.select_profile'),
    saving: t(
      'modules.access-control-integration.compatibilization_access_profiles.messages.success.compatibilizing_access_profiles',
    ),
    saved: t(
      'modules.access-control-integration.compatibilization_access_profiles.messages.success.successfully_compatibilized_access_profiles',
    ),
  },
});

/** The same for the units' visitors. */
export const visitorProfiles = (): BulkPage => ({
  ...residentProfiles(),
  title: t('modules.access-control-integration.compatibilization-visitor.title'),
  load: { event: 'access_control_profile_visitor_prepare', body: { with_administrative: true } },
  save: 'access_control_profile_visitor_create',
});

const LABELS = {
  unassigned: 'many_unassigned',
  suggested: 'many_suggested',
  compatibilized: 'many_compatibilized',
  all: 'all',
} as const;

function partsOf(...parts: (keyof typeof LABELS)[]): BulkPage['parts'] {
  return parts.map(value => ({
    value,
    label: t(`modules.access-control-integration.compatibilization.view.${LABELS[value]}`),
  }));
}

const countOpen = ({ gateway, count_link }: BulkLists) => Object.keys(gateway ?? {}).length - (count_link ?? 0);

const countPeople = (count: number, here: string, there: string) =>
  t('modules.access-control-integration.compatibilization.view.only_here', { count, here, there });
