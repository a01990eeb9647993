// Each portal's configuration flags, in named groups.
import { memberOf, type Api } from './api.ts';
import { meteredHomes } from './consumption-history.ts';
import { petOptions, vehicleOptions } from './user-belongings.ts';
import type { Member } from './members.ts';
import type { Data, Platform } from './platform.ts';

/** A flag's value, or how it follows from the member who asks. */
type Flag = unknown | ((member: Member, data: Data) => unknown);
/**
 * The outer key is the group, the inner one the flag. `Flag` includes `unknown`, so the compiler
 * accepts anything here, and the route tells functions from plain values when it runs.
 */
type Groups = Record<string, Record<string, Flag>>;

/**
 * Used as a flag itself: the route calls it with the member who asks. Called directly, as in
 * `all.permissions`, it gives the same boolean.
 */
const managerOnly = ({ role }: Member) => role === 'manager';
const staff = ({ role }: Member) => role !== 'resident';

/** What belongs to the user and not to a portal. */
const general = (): Groups => ({
  vehicle: vehicleOptions,
  pet: petOptions,
});

/**
 * Builds new groups on each call, which `data` relies on when it alters those of one portal. The
 * general groups are spread in, so vehicles and pets can be asked for with a portal as well as
 * without.
 */
const usual = (): Groups => ({
  ...general(),
  all: { permissions: (member: Member) => ({ administradora: managerOnly(member) }) },
  gatekeeper: {
    has_access: true,
    config: {
      is_enabled: true,
      types: { unique: true, temporary: true, permanent: true },
      type_mandatory_visitant: { cpf: 0, rg: 0, cnh: 0 },
      type_mandatory_creditor: { cpf: 1, rg: 0, cnh: 0 },
      has_access_key: { visitant: true, service_provider: true },
      has_verify_age: { visitant: 0, service_provider: 0 },
      authorized_exit: true,
      permissions: { visit_prevision_register: true },
    },
  },
  package: { config: { user_deliver: true } },
  billing: { has_history: true, has_manager_access: managerOnly },
  payment: { has_payment_approval: managerOnly, has_paybox: managerOnly },
  budget: {
    has_budget: true,
    has_finance_position: { active: true, name: '' },
    has_revenue_expenses: true,
    has_planned_carried_out: true,
    has_overdue: managerOnly,
    has_financial_reports: true,
    has_digital_accountability: true,
    has_payment_approval: managerOnly,
    has_access_comment: true,
    has_access_approval: managerOnly,
    has_access_update_integration: managerOnly,
    has_budget_by_division: true,
    has_real_time_revenue_expense: false,
    has_access_filter_by_month_year: true,
    has_access_reportandopinion_digital_accountability: managerOnly,
    has_access_comment_digital_accountability: true,
  },
  personnel_department: {
    has_access: staff,
    // One function answers for the whole flag. `install` is undefined when the portal has no
    // application of that category, and JSON then leaves the key out.
    config: ({ role, id_portal }: Member, { applications }: Data) => ({
      install: applications.find(
        install => install.id_portal === id_portal && install.application.category === 'condo_manager',
      ),
      has_permission_view: role === 'manager',
      residents_can_view: false,
      is_employee: role === 'employee',
    }),
  },
  document: { has_manager_access: managerOnly, resident_hide_document_date: false },
  consumption_history: {
    has_access: ({ role }: Member) => role !== 'employee',
    // Built on the same `meteredHomes` that guards the consumption route, so the units offered
    // here are the ones which that route accepts.
    units: (member: Member, data: Data) =>
      meteredHomes(member, data).map(({ id_unit, unit, division }) => ({ id_unit, name: unit, division })),
  },
  upload_file: {
    allowed_file_type: ['image', 'pdf', 'doc', 'xls', 'ppt', 'txt', 'rar', 'zip', 'video'],
    max_file_size: 40,
  },
  message: {
    // Needs an entry for the portal in `about`; without one this throws. That happens only when
    // the flag is asked for, since functions run on demand.
    to: (member: Member, { about }: Data) => ({
      all_users: staff(member),
      manager: true,
      adminUnitUsers: true,
      groups: [1, 2, 3],
      providers: about[member.id_portal]!.providers.map(({ id_provider_portal }) => id_provider_portal),
    }),
  },
});

/** By `id_portal`; 0 answers what is asked without a portal. */
export function data(): Record<number, Groups> {
  // Portal 2 gets its own groups, and `Object.assign` overwrites the named flags while the others
  // stay as usual. Were the groups shared between portals, these changes would show in all of
  // them.
  const small = usual();
  Object.assign(small['budget']!, {
    has_budget_by_division: false,
    has_digital_accountability: false,
    has_real_time_revenue_expense: true,
    has_finance_position: { active: true, name: 'Saldo do edifício' },
  });
  Object.assign(small['document']!, { resident_hide_document_date: true });
  return { 0: general(), 1: usual(), 2: small, 3: usual(), 4: usual(), 5: usual() };
}

export function routes(api: Api, { data }: Platform) {
  api.post('/config', async c => {
    const wanted = await c.req.json<Record<string, string[]>>();
    // Membership is looked up only when a portal is named. Otherwise `member` stays undefined and
    // the groups under 0 answer, which hold just vehicles and pets.
    const member = c.req.query('id_portal') ? memberOf(c) : undefined;
    // A portal without an entry falls back to no groups at all instead of failing.
    const groups = data.config[member?.id_portal ?? 0] ?? {};
    // A function needs a member to be called. Without one it is passed on as it is, and JSON
    // leaves it out.
    const value = (flag: Flag) => (typeof flag === 'function' && member ? flag(member, data) : flag);
    // The answer mirrors the question: a group name leads to its flags. An unknown group or flag
    // yields undefined, which JSON drops, so asking for `{ budget: ['x'] }` gives `{ budget: {}
    // }`.
    return c.json(
      Object.fromEntries(
        Object.entries(wanted).map(([group, flags]) => [
          group,
          Object.fromEntries(flags.map(flag => [flag, value(groups[group]?.[flag])])),
        ]),
      ),
    );
  });
}
