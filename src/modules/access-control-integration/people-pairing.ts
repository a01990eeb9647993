import { t } from '@/app/texts';
import { type PairingRow, statusOf } from '@/modules/pairing/pairing';
import type { PairingConfig } from '@/modules/pairing/pairing-config';

/** What the pairings of people say, those of accounts and those of residents. */
export const peopleTexts = (): PairingConfig<object, object>['texts'] => ({
  help: () => t('modules.access-control-integration.compatibilization_user.help'),
  select: t('modules.access-control-integration.compatibilization_user.view.select'),
  new: t('modules.access-control-integration.compatibilization_user.view.add_new'),
  create: t('modules.access-control-integration.compatibilization_user.messages.create_user'),
  remove: t('modules.access-control-integration.compatibilization_user.messages.remove_user'),
  removeAll: t('modules.access-control-integration.compatibilization_user.messages.remove_all_user'),
  creating: t('modules.access-control-integration.compatibilization_user.messages.loading_creating'),
  pairing: t('modules.access-control-integration.compatibilization_user.messages.loading_compatibilizing'),
});

/** What can be read about a person of a pairing: the record, and what the system lets in who is, or will be, in it. */
export function peopleActions(row: PairingRow<object, object>, showRecord: () => unknown, showAccess: () => unknown) {
  const hasAccess = ['created', 'broken', 'create', 'compatibilize'].includes(statusOf(row));
  return [
    { text: t('modules.user.view.title'), icon: 'information-circle', run: showRecord },
    ...(hasAccess ? [{ text: t('modules.user-unit.view.associate_credentials'), icon: 'key', run: showAccess }] : []),
  ];
}

const STATUSES = [
  'created',
  'broken',
  'create',
  'delete',
  'delete_broken',
  'compatibilize',
  'do_not_do_anything',
  'fail',
];

/** A row of a page as some commands take it: with the names of all statuses, and what has failed so far. */
export const rowRecord = (row: object): object => ({
  ...Object.fromEntries(STATUSES.map(status => [status.toUpperCase(), status])),
  log: [],
  hasError: false,
  ...row,
});
