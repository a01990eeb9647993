import { t } from '@/app/texts';
import type { LinkGrid } from '@/modules/access-control-integration/link-grid-page.component';
import type { AccessProfile } from '@/modules/access-control-integration/records';

type Common = Pick<LinkGrid<never, AccessProfile>, 'all' | 'choiceId' | 'columns' | 'help' | 'ownPortal' | 'texts'>;

/** What the pages share on which a record gets access profiles. `help` are the steps in which they differ. */
export const profileLinks = (columns: Common['columns'], help: string[]): Common => ({
  all: 'access_control_profile_all',
  choiceId: ({ id_access_profile }) => id_access_profile,
  columns,
  ownPortal: true,
  help: [
    t('modules.access-control-integration.compatibilization_access_profiles.help.automatic'),
    ...help,
    t('modules.access-control-integration.compatibilization_access_profiles.help.new_records'),
  ],
  texts: {
    select: t('modules.access-control-integration.compatibilization.view.select_profile'),
    none: t('modules.access-control-integration.profiles.index.empty'),
    saving: t(
      'modules.access-control-integration.compatibilization_access_profiles.messages.success.compatibilizing_access_profiles',
    ),
    saved: t(
      'modules.access-control-integration.compatibilization_access_profiles.messages.success.successfully_compatibilized_access_profiles',
    ),
  },
});

/** The profiles that the people of a block or a unit get, and those who come to them. */
export function structureProfileLinks(kind: 'division' | 'unit'): Common {
  const people = ['resident', 'visitor', 'service_provider', 'visitor_out'] as const;
  const columns = people.map(who => ({
    group: `access_profile_${who}_${kind}`,
    label: t(`modules.access-control-integration.compatibilization_access_profiles.access_profile_${who}`),
  }));
  return profileLinks(columns, [
    t('modules.access-control-integration.compatibilization_access_profiles.help.structure'),
    t('modules.access-control-integration.compatibilization_access_profiles.help.select'),
  ]);
}
