// What each installed access-control system holds of its condominium, with the troubles of real ones.
import * as members from './members.ts';
import type { Data } from './platform.ts';
import * as portals from './portals.ts';
import * as users from './users.ts';

/** Some systems count their records, others name them. */
export type Id = number | string;

/**
 * A division as the system writes it. The name may be missing or spelled otherwise than on the
 * platform, and unique_id is absent on some records.
 */
interface VendorDivision {
  id_division: Id;
  name: string | null;
  unique_id?: string;
}

interface VendorUnit {
  id_unit: Id;
  /**
   * Null is possible, so a unit need not name its division.
   */
  id_division: Id | null;
  name: string | null;
  /** The name of its division. */
  division: string | null;
  unique_id?: string;
}

/** A person in a unit. */
interface VendorUserUnit {
  id_user_unit: Id;
  name: string;
  email: string | null;
  division_name: string | null;
  unit_name: string | null;
  unique_id?: string;
  /**
   * Filled in by the SIAM, which splits the name. The other systems keep the whole name in one
   * field.
   */
  surname?: string;
  phones?: { type: string; number: string }[];
}

/**
 * A person with all units, where the type above has one record per place. The links of group
 * "user" point here, those of "user_unit" there.
 */
interface VendorUser {
  id_user: Id;
  name: string;
  email: string | null;
  /**
   * The CPF finds a person who has no link yet.
   */
  documents?: { cpf?: string; rg?: string };
  division_name: string | null;
  units: { id_unit: Id; name: string | null }[];
  photo: string | null;
  /** The first one counts. */
  access_profile?: AccessProfile[];
  unique_id?: string;
}

/** Where its owner may go: into zones at some times, or through doors. */
export interface AccessProfile {
  id_access_profile: string;
  unique_id: string;
  name: string;
  active: boolean;
  /**
   * These are copies of the zones with a choice added, not references. A profile can therefore
   * still name a zone that the system no longer has.
   */
  zones?: (Zone & { selected?: boolean; time_schedule?: TimeSchedule | null })[];
  devices?: (Device & { selected?: boolean })[];
}

interface Zone {
  id_zone: Id;
  name: string;
}
interface TimeSchedule {
  id_schedule: Id;
  name: string;
}
/**
 * The name may stand in either of the two fields, or in name while name_device is empty.
 */
interface Device {
  id_device: Id;
  id_zone?: Id;
  name_device?: string;
  name?: string;
}

/** Ties one of the platform's records (the "gateway") to one of the system's (the "vendor"). */
export interface Link {
  /**
   * Unique among all links of one system, whatever their group, since a removal names nothing
   * else.
   */
  id: number;
  /**
   * Says which kinds of records are tied, such as "unit", or which use of a profile is meant, such
   * as "access_profile_visitor_unit".
   */
  group: string;
  /**
   * Text even where the system counts its records, so a numeric id has to be converted before it
   * is compared.
   */
  id_vendor: string;
  id_gateway: number;
  unique_id: string;
}

/**
 * The whole state of one installation, which the commands change in place. Some of them put a new
 * array in links or profiles, so code that writes should read these from the system again and not
 * hold on to an earlier array.
 */
export interface System {
  divisions: VendorDivision[];
  units: VendorUnit[];
  userUnits: VendorUserUnit[];
  users: VendorUser[];
  links: Link[];
  /** Names of the platform's records that the system does not create. */
  refuses: string[];
  /** What the platform has been told to do with it by itself. Null until somebody has decided. */
  config: { update_user: boolean } | null;
  /** With 2 its profiles are made there, and only imported here. */
  permissionType: number | string;
  profiles: AccessProfile[];
  /** Those that an import brings. */
  ownProfiles: AccessProfile[];
  zones: Zone[];
  timeSchedules: TimeSchedule[];
  devices: Device[];
  /** The common areas as the system knows them. */
  resources: { id_resource: Id; name: string }[];
  /** Only a SIAM tells how it is. */
  ping: Ping | null;
  /** It does not answer. */
  silent: boolean;
}

/**
 * What the check of the connection reports. Its presence also makes the command that creates
 * profiles store pairs instead.
 */
interface Ping {
  message: string;
  checkup: Record<
    'list_users' | 'list_profiles' | 'list_devices' | 'list_guest_devices' | 'list_resources' | 'list_webhooks',
    boolean
  >;
  version: string;
  supported_versions: string[];
  version_is_supported: boolean;
  has_error: boolean;
}

/**
 * A function and not a constant, so that every system gets arrays of its own. With shared ones a
 * link pushed into one system would turn up in the others. The systems below spread it first and
 * then overwrite what they have.
 */
export const nothing = (): System => ({
  divisions: [],
  units: [],
  userUnits: [],
  users: [],
  links: [],
  refuses: [],
  config: null,
  permissionType: 1,
  profiles: [],
  ownProfiles: [],
  zones: [],
  timeSchedules: [],
  devices: [],
  resources: [],
  ping: null,
  silent: false,
});

/**
 * Only the three tables that are needed, so that the systems can be built from them without the
 * rest of the platform's data.
 */
type People = Pick<Data, 'members' | 'portals' | 'users'>;

/**
 * Leaves the id out, because the caller numbers its links. For "unit", 1101 and 1001 the result
 * has id_vendor "1001" and unique_id "unit_1001".
 */
export const link = (group: string, id_gateway: number, id_vendor: Id): Omit<Link, 'id'> => ({
  group,
  id_gateway,
  id_vendor: String(id_vendor),
  unique_id: `${group}_${id_vendor}`,
});

const always = { id_schedule: 1, name: 'Sempre' };
const businessHours = { id_schedule: 2, name: 'Segunda a sexta, 8h às 18h' };

/**
 * Builds new lists for each system that calls it. The zones are numbered by place: "Hall social"
 * is 1 and "Cobertura" is 4.
 */
const zones = () => ({
  zones: ['Hall social', 'Garagem', 'Área da piscina', 'Cobertura'].map((name, i) => ({ id_zone: i + 1, name })),
  timeSchedules: [always, businessHours, { id_schedule: 3, name: 'Fim de semana' }],
});

/**
 * From 101 come the id "101" and the unique_id "profile_101". Without an access argument each call
 * creates its own empty lists, so no two profiles share them.
 */
const profile = (
  id: number,
  name: string,
  access: Pick<AccessProfile, 'zones' | 'devices'> = { zones: [], devices: [] },
): AccessProfile => ({ id_access_profile: String(id), unique_id: `profile_${id}`, name, active: true, ...access });

/** The last of its zones is gone, and one has come since. */
const zoneProfiles = () => [
  profile(101, 'Morador', {
    zones: [
      { id_zone: '1', name: 'Hall social', selected: true, time_schedule: always },
      { id_zone: 2, name: 'Garagem', selected: true, time_schedule: always },
      { id_zone: 9, name: 'Portão antigo', selected: true, time_schedule: always },
    ],
  }),
  profile(102, 'Visitante', {
    zones: [{ id_zone: 1, name: 'Hall social', selected: true, time_schedule: businessHours }],
  }),
  profile(103, 'Prestador de serviço'),
];

/**
 * Device 8 is not among the devices of the system that uses these profiles, and device 1 has its
 * id as text here but as a number there. A comparison of the two has to allow for both.
 */
const doorProfiles = () => [
  profile(201, 'Morador', {
    devices: [
      { id_device: '1', id_zone: 1, name_device: 'Portão da garagem', selected: true },
      { id_device: 2, name: 'Porta social', selected: true },
      { id_device: 8, name_device: 'Cancela antiga', selected: true },
    ],
  }),
  profile(202, 'Diarista', { devices: [{ id_device: 2, name: 'Porta social', selected: true }] }),
];

export const unitsIn = (id_division: number, division: string, names: (string | null)[]): VendorUnit[] =>
  names.map((name, i) => {
    // The third name of division 2 gets 2003. A unit without a name uses up a number too, so the
    // order of the names decides the ids.
    const id_unit = id_division * 1000 + i + 1;
    return { id_unit, id_division, division, name, unique_id: `unit_${id_unit}` };
  });

/** The portal's people as a system has them that learned of them in its own way. Its ids are the platform's plus 3000. */
export function peopleOf(
  data: People,
  id_portal: number,
  access_profile?: AccessProfile,
  divisions: Record<string, string> = {},
) {
  const homes = members.userUnits(data, id_portal);
  // Only the responsible persons of a unit appear here, while the users below include every member
  // of the portal.
  const userUnits = homes
    .filter(({ responsible }) => responsible)
    .map(({ id_user_unit, id_user, name, division, unit }): VendorUserUnit => ({
      id_user_unit: 3000 + id_user_unit,
      name: name.toUpperCase(),
      email: data.users.find(user => user.id_user === id_user)!.email,
      division_name: divisions[division] ?? division,
      unit_name: unit,
      unique_id: `user_unit_${3000 + id_user_unit}`,
    }));
  // A member without a home is kept, with null for the division and no units.
  const enrolled = data.users
    .filter(({ id_user }) => data.members.some(member => member.id_portal === id_portal && member.id_user === id_user))
    .map(({ id_user, name, email, documents: { cpf, rg } }): VendorUser => {
      const own = homes.filter(home => home.id_user === id_user);
      // With several homes the first one gives the division, but all of them are listed under
      // units.
      const division = own[0]?.division;
      return {
        id_user: 3000 + id_user,
        name: name.toUpperCase(),
        email,
        documents: { cpf, rg },
        division_name: division ? (divisions[division] ?? division) : null,
        units: own.map(({ id_unit, unit }) => ({ id_unit: 3000 + id_unit, name: unit })),
        photo: null,
        access_profile: access_profile && [structuredClone(access_profile)],
        unique_id: `user_${3000 + id_user}`,
      };
    });
  return { userUnits, users: enrolled };
}

/** Its first tower is paired, and has a trouble of each kind; the second has an accent too few. */
function zoneSystem(data: People): System {
  // These differ from tidy names by case, spaces and a missing accent, and the last has no name at
  // all. Ids follow the order, from 1 to 5.
  const names = [' TORRE IPÊ', 'Torre Jacaranda', 'garagem ', 'Portaria', null];
  const divisions = names.map((name, i): VendorDivision => ({
    id_division: i + 1,
    name,
    unique_id: `division_${i + 1}`,
  }));
  // The fourth division, "Portaria", has no unique_id.
  delete divisions[3]!.unique_id;
  const units = [
    ...unitsIn(1, ' TORRE IPÊ', ['11', '12', '22', '31 ', '51', '52', null]),
    ...unitsIn(2, 'Torre Jacaranda', ['11', '12', '21', '22', '31', '32', '41', '42', '51', '52']),
    ...unitsIn(3, 'garagem ', ['VAGA 1', 'Vaga 2']),
  ];
  // This is unit "51" of the first tower, with the id 1005.
  delete units[4]!.unique_id;

  // The two towers are renamed to the system's own spelling, so that people and units agree within
  // the system.
  const people = peopleOf(data, 1, zoneProfiles()[0]!, {
    'Torre Ipê': ' TORRE IPÊ',
    'Torre Jacarandá': 'Torre Jacaranda',
  });
  // By the platform's `id_user`: what the system has otherwise, or that it does not know the person.
  const others: Record<number, Partial<VendorUser> | null> = {
    2: { access_profile: [] },
    7: null,
    8: { name: ' paulo henrique NOGUEIRA', email: 'PAULO.HENRIQUE.NOGUEIRA@example.com', documents: undefined },
    9: null,
    10: { unique_id: undefined },
    11: null,
    12: { name: 'TIAGO AZEVEDO', documents: undefined, access_profile: undefined },
    13: { email: null },
    14: { division_name: 'torre jacarandá ' },
  };
  const change = <T extends { name: string }>(rows: T[]) =>
    rows.flatMap(row => {
      // Finds the platform's user through the upper-case name that peopleOf has made. This must
      // happen before the changes are applied, as some of them alter the name.
      const id = data.users.find(({ name }) => name.toUpperCase() === row.name)!.id_user;
      const changes = others[id];
      // Null removes the row. No entry at all means that nothing is changed, as spreading
      // undefined adds nothing.
      return changes === null ? [] : { ...row, ...changes };
    });
  const homes = members.userUnits(data, 1);
  const homeOf = (id_user: number) => homes.find(home => home.id_user === id_user)!.id_user_unit;
  // The links marked as gone name ids that the lists above do not contain: the divisions end at 5
  // and the units of the first tower at 1007. Unit 1104 has two links, a broken one first and a
  // good one after it.
  const links = [
    link('division', 11, 1),
    link('division', 14, 9), // gone
    link('unit', 1101, 1001),
    link('unit', 1102, 1002),
    link('unit', 1103, 1099), // gone
    link('unit', 1104, 1098), // gone, but there is a second one
    link('unit', 1104, 1003),
    ...[1, 2, 7].flatMap(id => [
      link('user', id, 3000 + id),
      link('user_unit', homeOf(id), 3000 + homeOf(id)), // the system has forgotten the last of them
    ]),
    link('access_profile_resident_division', 11, 101),
    link('access_profile_resident_unit', 1101, 102),
    link('access_profile_visitor_unit', 1101, 102),
    link('access_profile_visitor_unit', 1102, 199), // gone
    link('access_resource_resident', 51, 101),
    link('resource', 51, 901),
    link('resource', 53, 999), // gone
  ];
  // The links are numbered by place, from 1. The empty system comes first in the spread, so
  // whatever is not set here keeps its default.
  return {
    ...nothing(),
    divisions,
    units,
    userUnits: change(people.userUnits),
    users: change(people.users),
    links: links.map((link, i) => ({ id: i + 1, ...link })),
    refuses: ['41', 'Patrícia Gomes da Silva'],
    config: { update_user: true },
    profiles: zoneProfiles(),
    ...zones(),
    resources: ['Salao de Festas', 'Churrasqueira', 'Tenis'].map((name, i) => ({ id_resource: 901 + i, name })),
  };
}

/** Its maker keeps the profiles: here they are imported. */
const centralSystem = (): System => ({
  ...nothing(),
  ...zones(),
  permissionType: '2',
  profiles: [profile(301, 'Perfil antigo')],
  ownProfiles: [profile(311, 'Padrão'), profile(312, 'Sem garagem'), profile(313, 'Madrugada')],
});

/** Opens door by door, and names its records in place of counting them. */
function doorSystem(data: People): System {
  // The people keep numeric ids raised by 3000. Only the division and the units are named, for
  // example "BU-11", so numbers and text occur side by side in one system.
  const people = peopleOf(data, 2, doorProfiles()[0]!);
  return {
    ...nothing(),
    divisions: [{ id_division: 'BU', name: 'BLOCO ÚNICO', unique_id: 'division_BU' }],
    units: ['11', '12', '21', '22', '41'].map(name => ({
      id_unit: `BU-${name}`,
      id_division: 'BU',
      division: 'BLOCO ÚNICO',
      name,
      unique_id: `unit_BU-${name}`,
    })),
    ...people,
    links: [link('division', 21, 'BU'), link('unit', 2101, 'BU-11')].map((link, i) => ({ id: i + 1, ...link })),
    profiles: doorProfiles(),
    ownProfiles: [...doorProfiles(), profile(203, 'Zelador')],
    devices: [
      { id_device: 1, id_zone: 1, name_device: 'Portão da garagem' },
      { id_device: 2, name_device: '', name: 'Porta social' },
      { id_device: 3, id_zone: 1, name_device: 'Elevador de serviço' },
    ],
  };
}

/** Knows residents whom the platform does not, and the platform's others by their e-mails. */
function siam(data: People): System {
  const { userUnits } = peopleOf(data, 5, profile(401, 'Morador'));
  // The last three residents are left out, so they have no record here that carries their data.
  const known = userUnits.slice(0, -3).map((person, i) => {
    // The first word becomes the name and the rest the surname: "ANA MARIA SOUZA" gives "ANA" and
    // "MARIA SOUZA".
    const [name = '', ...others] = person.name.split(' ');
    const phones = [{ type: 'cellphone', number: `(54) 90000-20${10 + i}` }];
    // The second, fifth, eighth and so on lose their e-mail, so they can be proposed by their unit
    // but not by their address.
    return { ...person, name, surname: others.join(' '), phones, email: i % 3 === 1 ? null : person.email };
  });
  // Their ids 901 to 903 lie below the 3000 that is added for the others, so the two sets do not
  // meet.
  const strangers = [
    ['Olívia', 'Sartori', 'olivia.sartori@example.com', 'Bloco C', '202'],
    ['Ênio', 'Fontana', 'enio.fontana@example.com', 'BLOCO B', '202'],
    ['Zulmira', '', null, 'Bloco D', '101'],
  ].map(([name, surname, email, division_name, unit_name], i): VendorUserUnit => ({
    id_user_unit: 901 + i,
    name: name!,
    surname: surname!,
    email: email!,
    division_name: division_name!,
    unit_name: unit_name!,
  }));
  // The first two known residents are paired from the start. Subtracting 3000 leads back to the
  // platform's id.
  const links = [
    ...known.slice(0, 2).map(({ id_user_unit }) => link('user_unit', Number(id_user_unit) - 3000, id_user_unit)),
    link('access_profile_resident_unit', 5101, 401),
    link('access_profile_resident_unit', 5102, 402),
    link('access_profile_visitor_unit', 5201, 403),
  ];
  return {
    ...nothing(),
    userUnits: [...known, ...strangers],
    links: links.map((link, i) => ({ id: i + 1, ...link })),
    profiles: [profile(401, 'Morador'), profile(402, 'Morador <garagem>'), profile(403, 'Visitante')],
    ping: {
      message: 'A conexão com a SIAM está funcionando.',
      checkup: {
        list_users: true,
        list_profiles: true,
        list_devices: true,
        list_guest_devices: true,
        list_resources: true,
        list_webhooks: false,
      },
      version: '5.2',
      supported_versions: ['5.1', '5.2'],
      version_is_supported: true,
      has_error: false,
    },
  };
}

/** Its residents come to the platform. Most have a trouble of their own. */
function situator(): System {
  const houses = [1, 2, 3, 4, 5, 6, 7];
  // The name and the e-mail are followed by the numbers of the houses: none, one or several.
  // Missing and empty e-mails both occur.
  const residents: [name: string | null, email: string | null, ...houses: number[]][] = [
    ['Lucas Martins Almeida', 'lucas@example.com', 3],
    ['Carlos E. Ferreira', 'Carlos@Example.com', 1],
    ["Érica D'Ávila Sá-Nunes", 'erica.nunes@example.com', 1],
    ['Ângelo de Sant’Anna', 'angelo@example.com', 2, 6],
    ['Breno Vasques 2', 'breno.vasques@example.com', 5],
    ['Nádia Queiroz', 'nadia.queiroz@example.com', 4],
    ['Jurandir', 'jurandir@example.com', 2],
    ['Rosana Pimentel', null, 3],
    ['Otto', '', 4],
    ['Iara Campos', 'iara.campos@example.com'],
    ['Davi Luz', 'davi.luz@example.com', 6, 1],
    [null, 'portaria@example.com', 1],
  ];
  // The five units are paired in order: 3101 with 71, up to 3201 with 75. Houses 6 and 7, with the
  // ids 76 and 77, have no link.
  const links = [
    link('division', 31, 1),
    ...[3101, 3102, 3103, 3104, 3201].map((id, i) => link('unit', id, 71 + i)),
    link('user', 5, 1),
  ];
  // Houses 1 to 4 belong to the first division and 5 to 7 to the second. The id of a house is 70
  // plus its number, here and in the units of each resident.
  return {
    ...nothing(),
    ...zones(),
    divisions: ['QUADRA A', 'Quadra  B'].map((name, i) => ({
      id_division: i + 1,
      name,
      unique_id: `division_${i + 1}`,
    })),
    units: houses.map(number => ({
      id_unit: 70 + number,
      id_division: number < 5 ? 1 : 2,
      division: number < 5 ? 'QUADRA A' : 'Quadra  B',
      name: `CASA ${number}`,
      unique_id: `unit_${70 + number}`,
    })),
    users: residents.map(([name, email, ...own], i) => ({
      id_user: i + 1,
      name: name!,
      email,
      division_name: null,
      units: own.map(number => ({ id_unit: 70 + number, name: `CASA ${number}` })),
      photo: null,
      access_profile: [],
      unique_id: `user_${i + 1}`,
    })),
    links: links.map((link, i) => ({ id: i + 1, ...link })),
    refuses: ['Nádia Queiroz'],
  };
}

/** By the `id_install` of the integration. */
export function systems(): Record<number, System> {
  // The same three tables feed every system that knows people. Each call below builds records of
  // its own, so the two that come from siam can change independently.
  const data = { members: members.data(), portals: portals.data(), users: users.data() };
  return {
    1: zoneSystem(data),
    5: centralSystem(),
    6: doorSystem(data),
    7: situator(),
    8: siam(data),
    9: { ...siam(data), silent: true },
  };
}
