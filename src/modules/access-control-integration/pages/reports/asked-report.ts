import { unitLabel } from '@/app/format';
import type { Portal, User } from '@/app/records';
import { t } from '@/app/texts';
import type { Choice } from '@/modules/access-report/access-report-filter.component';
import type { AccessControlReportFilter, Person } from '@/modules/access-report/records';

/** What a page of results is opened with. */
export interface AskedReport {
  portal: Portal;
  /** Whose accesses these are, when they are one person's. */
  user?: Person;
  filter: Partial<AccessControlReportFilter>;
}

/**
 * The report of an external system for what a form holds: of everybody for those who may see that, else of the user's own
 * units or of the user alone. Where it would be of everybody, a given person narrows it down.
 */
export function askReport(
  form: Partial<AccessControlReportFilter>,
  { user, portal }: { user?: User; portal?: Portal },
  person?: Person,
): AskedReport {
  const { token: _, app_token: __, voip_token: ___, session: ____, ...logged_user } = user!;
  const all = portal!.permissions?.portal_access_control_report_all;
  const homes = all === undefined || all || !logged_user.units?.length ? undefined : [...logged_user.units];
  const isOpen = all || !!homes;
  const filter = {
    ...form,
    units: homes ?? form.units,
    logged_user,
    users: isOpen ? (person ? [person.id_user] : []) : [logged_user.id_user],
  };
  return { portal: portal!, user: isOpen ? person : undefined, filter };
}

/** Chooses among the portal's units. */
export const unitChoice = (portal?: Portal): Choice => ({
  name: 'units',
  label: t('modules.access-control-integration.report.access.units'),
  options: (portal?.units ?? []).map(unit => ({ code: unit.id_unit, label: unitLabel(unit) })),
  many: true,
});

/** A text of an external system, which leaves gaps. */
export const known = (text: string | number | null | undefined) =>
  text ?? t('modules.access-control-integration.report.access.unidentified');
