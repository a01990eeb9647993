// Who belongs to which portal, in which role, and lives where.
import { newMember } from './api.ts';
import type { Slot } from './login-complete-profile.ts';
import type { Data } from './platform.ts';
import { accounts, person, type User } from './users.ts';

export type Role = 'resident' | 'manager' | 'employee';

/**
 * A person has one record for each portal, so role, homes and moderation can differ between them.
 * `homes` is empty for people without a unit, such as the gatekeeper.
 */
export interface Member {
  id_user: number;
  id_portal: number;
  role: Role;
  homes: Home[];
  /** The management has accepted the registration. */
  moderated: boolean;
  message_moderation: string;
  /** The conversation with the management about the registration. */
  id_message?: number;
  supporting_document_status: '' | 'waiting' | 'refused' | 'approved';
  supporting_documents: Slot[];
}

/** The link of one person to one unit. */
export interface Home {
  /**
   * Unique over all portals, since `data` and `addResident` number the links without regard to the
   * portal.
   */
  id_user_unit: number;
  id_unit: number;
  responsibility: string;
  /**
   * Follows from the text in `responsibility` by `isResponsible`; whoever changes the text has to
   * set this again.
   */
  responsible: boolean;
  /** The link of the resident who has registered this person. */
  id_user_unit_link: number | null;
  activation_start: string;
  /** Temporary tenancies have an end from the start. */
  activation_end: string | null;
}

/** The homes of a portal's people today, or the ones that they had, with the names of person, unit and division. */
export function userUnits(data: Pick<Data, 'members' | 'portals' | 'users'>, id_portal: number, ended = false) {
  // A whole moment is compared with an end that is only a date. The shorter text sorts first, so a
  // home with the end 2025-11-30 counts as ended from the start of that day in UTC.
  const today = new Date().toISOString();
  const users = new Map(data.users.map(user => [user.id_user, user]));
  // Holds only this portal's units. A member's homes must lie in the member's own portal, or the
  // lookup below finds nothing.
  const units = new Map(
    data.portals
      .filter(portal => portal.id_portal === id_portal)
      .flatMap(({ divisions }) =>
        divisions.flatMap(({ units, id_division, name: division }) =>
          units.map(({ id_unit, name: unit }) => [id_unit, { id_unit, unit, id_division, division }]),
        ),
      ),
  );
  // Gives one row for each home, not for each person: two homes make two rows, and someone without
  // a home does not appear.
  return data.members
    .filter(member => member.id_portal === id_portal)
    .flatMap(({ id_user, homes }) => {
      const { name, photo } = users.get(id_user)!;
      // A home without an end never counts as ended, so it comes only when `ended` is false.
      const wanted = homes.filter(home => (!!home.activation_end && home.activation_end < today) === ended);
      return wanted.map(home => {
        const unit = units.get(home.id_unit)!;
        return {
          ...home,
          ...unit,
          id_user,
          name,
          photo,
          name_with_division_unit: `${name} - ${unit.unit} - ${unit.division}`,
        };
      });
    });
}

/**
 * Fixed when the module is loaded, so a later call of `data` still uses the same day.
 */
const nextMonth = new Date(Date.now() + 30 * 24 * 60 * 60 * 1000).toISOString().slice(0, 10);

/** By portal: role, person, and the unit with the person's part in it and its end. */
const residents: [
  id_portal: number,
  role: Role,
  id_user: number,
  id_unit?: number,
  responsibility?: string,
  end?: string,
][] = [
  [1, 'resident', accounts.resident, 1106, 'Proprietário'],
  [1, 'resident', 6, 1106, 'Cônjuge'],
  [1, 'manager', accounts.manager, 1110, 'Proprietário'],
  [1, 'resident', 25, 1110, 'Filho(a)'],
  [1, 'employee', accounts.gatekeeper],
  ...Array.from({ length: 15 }, (_, i): (typeof residents)[number] => [
    1,
    'resident',
    7 + i,
    i < 5 ? 1101 + i : 1201 + i - 5,
    i % 4 === 2 ? 'Inquilino' : 'Proprietário',
  ]),
  [1, 'resident', 22, 1201, 'Cônjuge'],
  [1, 'resident', 26, 1204, 'Inquilino: Temporário', nextMonth],
  [1, 'resident', 27, 1107, 'Inquilino', '2025-11-30'],
  [1, 'resident', 28, 1208, 'Inquilino: Temporário', '2026-01-31'],
  [2, 'resident', accounts.resident, 2103, 'Inquilino'],
  [2, 'manager', accounts.manager, 2108, 'Proprietário'],
  [2, 'resident', 23, 2101, 'Proprietário'],
  [2, 'resident', 24, 2105, 'Proprietário'],
  [3, 'manager', accounts.manager],
  [3, 'resident', accounts.newcomer, 3103, 'Proprietário'],
  [4, 'resident', accounts.resident, 4102, 'Proprietário'],
  [4, 'manager', 8, 4101, 'Proprietário'],
  [5, 'manager', accounts.manager],
  ...Array.from({ length: 10 }, (_, i): (typeof residents)[number] => [
    5,
    'resident',
    12 + i,
    [5101, 5201, 5301][i % 3]! + Math.floor(i / 3),
    i % 4 === 2 ? 'Inquilino' : 'Proprietário',
  ]),
];

/**
 * The whole text has to match. `Inquilino: Temporário` and `Cônjuge` are not responsible, and
 * neither is a missing text.
 */
const isResponsible = (responsibility = '') => /^(Proprietário|Inquilino)$/.test(responsibility);

export function data(): Member[] {
  return residents.map(([id_portal, role, id_user, id_unit, responsibility = '', end = null], i) => {
    // The id is the row's number, counting rows without a unit too, so there are gaps. The link
    // points to the first row with the same unit, which is why the responsible person must stand
    // before the others: user 6 in unit 1106 is linked to row 1. Row 1 starts on 2012-01-15; the
    // month stays between 1 and 9 to fit behind the written zero.
    const home = id_unit && {
      id_user_unit: i + 1,
      id_unit,
      responsibility,
      responsible: isResponsible(responsibility),
      id_user_unit_link: isResponsible(responsibility) ? null : residents.findIndex(row => row[3] === id_unit) + 1,
      activation_start: `20${12 + (i % 13)}-0${1 + (i % 9)}-15`,
      activation_end: end,
    };
    return {
      ...newMember(id_user, id_portal, role, home ? [home] : []),
      ...(id_user === accounts.newcomer && {
        message_moderation: 'Boas-vindas ao Bosque dos Manacás!\nFalta pouco para liberar o seu acesso.',
        supporting_documents: [
          { id_configuration: 1, name: 'Contrato de compra ou de aluguel', files: [] },
          { id_configuration: null, name: '', files: [] },
        ],
      }),
    };
  });
}

/** Registers somebody new in a unit. Temporary tenants come with the end of their tenancy. */
export function addResident(
  data: Data,
  id_portal: number,
  fields: Pick<User, 'first_name' | 'last_name' | 'email'> & Partial<User>,
  { id_unit, responsibility, end }: { id_unit: number; responsibility: string; end?: string },
  id_user_unit_link: number | null = null,
): User {
  const { first_name, last_name, email } = fields;
  // `fields` win over what `person` makes up, and `user` is the email whatever `fields` says.
  const user = { ...person([first_name, last_name, 'F', '', ''], data.users.length), ...fields, user: email };
  data.users.push(user);
  // Ended homes and other portals count as well, so no id is given twice. The 43 rows above make
  // 44 the next one. At least one home must exist, as the maximum of nothing is minus infinity.
  const links = data.members.flatMap(({ homes }) => homes.map(({ id_user_unit }) => id_user_unit));
  const home = {
    id_user_unit: Math.max(...links) + 1,
    id_unit,
    responsibility,
    responsible: isResponsible(responsibility),
    id_user_unit_link,
    activation_start: new Date().toISOString().slice(0, 10),
    activation_end: end || null,
  };
  // The user has to be in `data.users` too, because `userUnits` relies on finding one for each
  // member.
  data.members.push(newMember(user.id_user, id_portal, 'resident', [home]));
  return user;
}
