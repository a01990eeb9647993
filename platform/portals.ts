// The condominiums ("portals") and what each one offers to whom.
import { memberOf, membership, paged, plain, portalOf, signedIn, type Api } from './api.ts';
import { userUnits, type Member, type Role } from './members.ts';
import { profileIssues, type IssueKey } from './login-complete-profile.ts';
import type { Data, Platform } from './platform.ts';
import { ownRecord } from './users.ts';

/**
 * The whole record as the platform stores it. portalRecord reshapes it for one member and passes
 * on any field that it does not name, so a field added here also reaches the session record unless
 * it is taken out by name there.
 */
export interface Portal {
  id_portal: number;
  name: string;
  type: string;
  doc_cnpj: string;
  phone: string;
  email_portal: string;
  address: string;
  address_number: string;
  address_complement: string;
  address_neighborhood: string;
  address_city: string;
  address_state: string;
  address_zipcode: string;
  /** A notice in the list of portals; may hold markup. */
  message?: string;
  /**
   * Divisions with units to live in. A division may have no units yet, in which case unitsOf gives
   * nothing for it.
   */
  divisions: Division[];
  /** Where nobody lives. */
  administrative: Division[];
  /** By module code. Which of them a user is offered depends on the role too. */
  modules: Record<
    string,
    { show: boolean; view_mode?: 'package' | 'smart_locker' | 'split_modules'; show_publicity?: boolean }
  >;
  /**
   * The session record carries these inside `modules`, not beside it, and employees get an empty
   * list instead.
   */
  service_modules: ServiceModule[];
  /** Page names in the order of the menu; the others follow. */
  module_order: string[];
  /** Module codes of the bottom bar, by role. */
  bottom_navigation?: Record<Role, string[]>;
  /**
   * Every key is required, so a portal with words of its own spreads the common ones first and
   * then overrides those that differ.
   */
  nomenclatures: Record<
    'user_single' | 'user_plural' | 'unit' | 'division' | 'gatekeeper' | 'meeting_single' | 'meeting_plural' | 'portal',
    string
  >;
  /**
   * The flags may be left out, but `coordinates` may not. A portal that sets this field replaces
   * the common value as a whole, so it must give the list again even when it is empty.
   */
  access_control: Partial<Record<AccessFlag, boolean>> & {
    coordinates: { lat: number; lng: number; radius: number }[];
  };
  /**
   * What the portal has set for everybody. portalRecord turns `isEnable` off and empties `message`
   * for a member whose face picture is already stored, and leaves `situator` as it is.
   */
  enable_access_control: { isEnable: boolean; message: string; situator: boolean };
  has_plans: boolean;
  without_access_to_modules: boolean;
  product_led_growth: { access_key: boolean };
  /** What a resident's profile must hold before the portal lets the resident in. */
  required_profile: IssueKey[];
}

type AccessFlag =
  | 'has_virtual_key'
  | 'has_qr_code_inverse'
  | 'has_qr_code_dinamic'
  | 'has_facial_entry'
  | 'has_biometry'
  | 'biometry_or_tag_only_manager'
  | 'has_tag'
  | 'has_geolocalization_resident';

/**
 * Unit ids are derived from `id_division` by the helper below, so division ids have to be unique
 * across all portals and not just within one.
 */
export interface Division {
  id_division: number;
  name: string;
  units: { id_unit: number; name: string }[];
}

/** The units as lists have them, on request also those where nobody lives. */
export const unitsOf = ({ id_portal, divisions, administrative }: Portal, with_administrative: boolean) =>
  [...divisions, ...(with_administrative ? administrative : [])].flatMap(({ id_division, name: division, units }) =>
    units.map(unit => ({ ...unit, id_portal, id_division, division })),
  );

/**
 * Nests through `items`: an entry inside a directory repeats the `id_service_module` of its parent
 * and is told apart by its own `id_service_module_item`. The laundry entry, for example, is item
 * 22 of module 2.
 */
export interface ServiceModule {
  id_service_module: number;
  id_service_module_item?: number;
  name: string;
  icon: string;
  color: string;
  type: 'api' | 'sso' | 'redirect' | 'directory';
  position: 'top' | 'bottom';
  hash: string;
  link_data: { url?: string; data_to_send?: string[] };
  access_type?: 'external';
  http_response?: { code: number; message: string }[];
  has_confirmation?: boolean;
  confirmation_message?: string;
  exibition_type?: 'cards' | 'list';
  items?: ServiceModule[];
}

/**
 * Withheld from residents. 'payroll' is not among them because the manager is not offered it
 * either, so both rules name it themselves.
 */
const managerial = ['responsible', 'access-device-dashboard', 'payment', 'personnel_department', 'report'];
/**
 * A list of what is allowed, unlike the rules for managers and residents, which list what is
 * withheld. A new module code is therefore offered to those two roles at once, but stays hidden
 * from employees until it is added here.
 */
const atTheGate = [
  'message',
  'gatekeeper',
  'package',
  'camera',
  'booking',
  'users',
  'about',
  'access_control',
  'access_control_guest',
  'access_control_report',
  'access_control_report_situator',
  'access_control_report_moni',
  'personnel_department',
  'payroll',
];

/** Which of a portal's modules a role is offered. */
const offered: Record<Role, (code: string) => boolean> = {
  // With 'payroll' left out both here and for residents, employees are the one role to which it is
  // offered.
  manager: code => !['users', 'payroll'].includes(code),
  resident: code => ![...managerial, 'payroll'].includes(code),
  employee: code => atTheGate.includes(code),
};

/**
 * Sent to the client as it stands, by role. A permission that is not listed for a role is absent
 * from the record rather than false: residents get an explicit false for
 * `portal_access_control_report_all`, but no key at all for `portal_manage_user_unit`.
 */
const permissions: Record<Role, Record<string, boolean>> = {
  manager: {
    portal_access_control_manager: true,
    portal_access_control_report_all: true,
    portal_manage_user_portal: true,
    portal_manage_user_unit: true,
    resource_visualize_requester: true,
    user_unit_register: true,
    visit_prevision_register: true,
  },
  employee: {
    portal_access_control_report_all: true,
    resource_visualize_requester: true,
    visit_prevision_register: true,
  },
  resident: {
    portal_access_control_report_all: false,
    user_unit_register: true,
    visit_prevision_register: true,
  },
};

/** The portal as the app keeps it in its session, made for one of its members. */
export function portalRecord(data: Data, member: Member) {
  // The member has to belong to a portal that exists. The assertion only quiets the type checker,
  // and the destructuring below would throw on undefined.
  const portal = data.portals.find(({ id_portal }) => id_portal === member.id_portal)!;
  // Takes out what must not reach the client in its stored form, so that the rest can be spread.
  // The divisions come back only as flat lists of units, the module settings are rebuilt for the
  // role, and the notice is served by the list of portals instead.
  const {
    divisions: _,
    administrative: __,
    modules,
    service_modules,
    module_order,
    bottom_navigation,
    required_profile,
    message,
    ...plainFields
  } = portal;
  // An empty image counts as no face. The user must exist too, since the result of the search is
  // read without a check.
  const hasFace = !!data.users.find(({ id_user }) => id_user === member.id_user)!.facial_entry_image;
  // The issues feed two fields that can differ. A member without issues who is not yet moderated
  // gets `need_to_complete_profile` true while `profile_issues` is null, so a client cannot derive
  // the one from the other.
  const issues = profileIssues(data, member);
  // Not yet narrowed to the member, because the rows are used twice: for the member's own homes,
  // and for the homes with a responsible user. Residents see the latter only for units they live
  // in themselves, while managers and employees see those of the whole portal.
  const residents = userUnits(data, member.id_portal);
  // The unit's name is repeated as `name`, so that these rows can be read like those of unitsOf.
  // Managers get the latter in `units`, without the administrative ones, and everyone else gets
  // these. The member's own homes are in `only_units_from_user` whatever the role.
  const units = residents
    .filter(({ id_user }) => id_user === member.id_user)
    .map(home => ({ ...home, name: home.unit }));
  // A module is shown only if the portal has switched it on and the role is offered it. The others
  // stay in the record with `show` false and keep their further settings. In portal 1 'payroll' is
  // on, so an employee gets true and a resident false; in portal 2 'booking' is off, so it is
  // false for every role.
  const shown = Object.entries(modules).map(([code, module]) => [
    code,
    { ...module, show: module.show && offered[member.role](code) },
  ]);
  // The order of the spreads matters: the override of `enable_access_control` has to follow the
  // plain fields, or the stored value would win. Spreading false or undefined adds nothing, so a
  // portal without a bottom navigation sends no `shortcuts` at all, which differs from the empty
  // list that employees of portal 4 get. The module order becomes numbered pairs from 0 up, so
  // 'meeting', first in portal 2, gets order 0.
  return {
    ...plainFields,
    ...(hasFace && { enable_access_control: { ...portal.enable_access_control, isEnable: false, message: '' } }),
    full_address: `${portal.address}, ${portal.address_number} - ${portal.address_neighborhood}, ${portal.address_city} - ${portal.address_state}`,
    is_manager: member.role === 'manager',
    is_employee: member.role === 'employee',
    modules: { ...Object.fromEntries(shown), service_modules: member.role === 'employee' ? [] : service_modules },
    app_config: {
      module_order: module_order.map((code, order) => ({ code, order })),
      ...(bottom_navigation && { shortcuts: { bottom_navigation: bottom_navigation[member.role] } }),
    },
    permissions: permissions[member.role],
    need_to_complete_profile: issues.length > 0 || !member.moderated,
    supporting_document_status: member.supporting_document_status,
    profile_issues: issues.length ? issues : null,
    units: member.role === 'manager' ? unitsOf(portal, false) : units,
    only_units_from_user: units,
    units_with_user_responsible: residents.filter(
      home => home.responsible && (member.role !== 'resident' || units.some(({ id_unit }) => id_unit === home.id_unit)),
    ),
  };
}

/**
 * Codes are parted by exactly one space; a second one would make a module with an empty code. 'faq
 * users' gives two entries, each with `show` true and nothing else, so a module that needs more
 * settings, such as `view_mode`, is written out beside the call.
 */
const show = (codes: string): Portal['modules'] =>
  Object.fromEntries(codes.split(' ').map(code => [code, { show: true }]));

/**
 * A unit's id is a hundred times the division's id plus its place in the list, counted from 1: the
 * third unit of division 11 is 1103. New units belong at the end, because one put in between
 * shifts the ids of all that follow. A division can hold at most 100 units, as the 101st of
 * division 11 would get 1201, the id of the first in division 12.
 */
export const division = (id_division: number, name: string, units: string[]): Division => ({
  id_division,
  name,
  units: units.map((unit, i) => ({ id_unit: id_division * 100 + i + 1, name: unit })),
});

/**
 * Two flats on each floor, named by floor and then by door. The indexes 0, 1 and 2 give '11', '12'
 * and '21', and `flats(5)` makes ten names, of which the last is '52'.
 */
const flats = (floors: number) =>
  Array.from({ length: floors * 2 }, (_, i) => `${Math.floor(i / 2) + 1}${(i % 2) + 1}`);

/**
 * The common words, shared by reference among the portals that do not set their own; a portal with
 * other words makes a new object from them.
 */
const words: Portal['nomenclatures'] = {
  user_single: 'Morador',
  user_plural: 'Moradores',
  unit: 'Apartamento',
  division: 'Torre',
  gatekeeper: 'Portaria',
  meeting_single: 'Assembleia',
  meeting_plural: 'Assembleias',
  portal: 'Condomínio',
};

/** What most portals have in common. */
const usual = {
  type: 'Condominium',
  address_complement: '',
  administrative: [],
  service_modules: [],
  module_order: [],
  nomenclatures: words,
  access_control: { coordinates: [] },
  enable_access_control: { isEnable: false, message: '', situator: false },
  has_plans: true,
  without_access_to_modules: false,
  product_led_growth: { access_key: false },
  required_profile: [],
} satisfies Partial<Portal>;

/**
 * Each call gives a copy of its own, so that changes to one platform's portals never reach the
 * constants above or the data of another call. Within one copy, however, structuredClone keeps
 * shared references shared: portals 3, 4 and 5 have the same `service_modules` array. Replace such
 * a value for one portal instead of changing it in place. In each entry `usual` is spread first,
 * so that the portal's own fields win.
 */
export function data(): Portal[] {
  return structuredClone<Portal[]>([
    {
      ...usual,
      id_portal: 1,
      name: 'Residencial Jardim das Acácias',
      doc_cnpj: '00.000.101/0001-40',
      phone: '(11) 4000-1001',
      email_portal: 'acacias@example.com',
      address: 'Rua das Acácias',
      address_number: '320',
      address_neighborhood: 'Vila Clementina',
      address_city: 'São Paulo',
      address_state: 'SP',
      address_zipcode: '04000-320',
      message: 'A piscina reabre no sábado, <b>das 9h às 20h</b>.',
      divisions: [division(11, 'Torre Ipê', flats(5)), division(12, 'Torre Jacarandá', flats(5))],
      administrative: [
        division(13, 'Garagem', ['Vaga 1', 'Vaga 2']),
        division(14, 'Administração', ['Sala da síndica']),
        division(15, 'Lojas', ['Loja A']),
        division(16, 'Torre Manacá (em obras)', []),
      ],
      modules: {
        ...show(
          'message booking billing camera gatekeeper document contract maintenance budget meeting about faq responsible users access-device access-device-dashboard payment',
        ),
        ...show(
          'personnel_department consumption-history payroll certificate report drawing water_gas access_control access_control_guest access_control_report',
        ),
        package: { show: true, view_mode: 'split_modules' },
      },
      module_order: ['gatekeeper', 'booking', 'package', 'billing', 'camera', 'document', 'meeting'],
      bottom_navigation: {
        resident: ['booking', 'message', 'gatekeeper', 'billing'],
        manager: ['message', 'users_registrations', 'gatekeeper', 'camera'],
        employee: ['gatekeeper', 'camera', 'message'],
      },
      access_control: {
        has_virtual_key: true,
        has_qr_code_inverse: true,
        has_qr_code_dinamic: true,
        has_facial_entry: true,
        has_biometry: true,
        has_tag: true,
        coordinates: [{ lat: -23.5989, lng: -46.6402, radius: 150 }],
      },
      enable_access_control: { isEnable: true, message: '', situator: true },
      service_modules: [
        {
          id_service_module: 1,
          name: 'Clube de vantagens',
          icon: 'gift',
          color: '#8a4f7d',
          type: 'redirect',
          position: 'top',
          hash: 'clube-de-vantagens',
          link_data: { url: 'https://example.com/clube', data_to_send: ['id_portal'] },
          access_type: 'external',
        },
        {
          id_service_module: 2,
          name: 'Serviços do prédio',
          icon: 'construct',
          color: '',
          type: 'directory',
          position: 'bottom',
          hash: 'servicos',
          link_data: {},
          exibition_type: 'cards',
          items: [
            {
              id_service_module: 2,
              id_service_module_item: 21,
              name: 'Pedir a lavagem do carro',
              icon: 'car',
              color: '',
              type: 'api',
              position: 'bottom',
              hash: '',
              link_data: {},
              has_confirmation: true,
              confirmation_message: 'A lavagem custa R$ 45,00 e vai no próximo boleto. Confirma?',
              http_response: [{ code: 200, message: 'Lavagem pedida. O Zé passa até as 17h.' }],
            },
            {
              id_service_module: 2,
              id_service_module_item: 23,
              name: 'Reservar o elevador de carga',
              icon: 'swap-vertical',
              color: '',
              type: 'api',
              position: 'bottom',
              hash: '',
              link_data: {},
              http_response: [{ code: 422, message: 'O elevador de carga está em manutenção.' }],
            },
            {
              id_service_module: 2,
              id_service_module_item: 22,
              name: 'Lavanderia',
              icon: 'shirt',
              color: '#35607f',
              type: 'sso',
              position: 'bottom',
              hash: 'lavanderia',
              link_data: { data_to_send: ['id_user', 'id_portal'] },
            },
          ],
        },
      ],
    },
    {
      ...usual,
      id_portal: 2,
      name: 'Edifício Solar do Porto',
      doc_cnpj: '00.000.102/0001-94',
      phone: '(48) 4000-1002',
      email_portal: 'solar@example.com',
      address: 'Travessa do Cais',
      address_number: '18',
      address_neighborhood: 'Praia Mansa',
      address_city: 'Florianópolis',
      address_state: 'SC',
      address_zipcode: '88000-018',
      divisions: [division(21, 'Bloco único', flats(4))],
      modules: {
        ...show(
          'message billing document meeting about faq users responsible budget payment personnel_department access_control_report_moni',
        ),
        package: { show: true, view_mode: 'package' },
        booking: { show: false },
        camera: { show: false, show_publicity: true },
        gatekeeper: { show: false, show_publicity: false },
      },
      module_order: ['meeting', 'document', 'faq', 'billing'],
      bottom_navigation: {
        resident: ['message', 'booking', 'camera'],
        manager: ['message', 'billing', 'users_registrations'],
        employee: ['message'],
      },
      nomenclatures: {
        ...words,
        user_single: 'Condômino',
        user_plural: 'Condôminos',
        division: 'Bloco',
        gatekeeper: 'Visitantes',
        portal: 'Edifício',
      },
      product_led_growth: { access_key: true },
      service_modules: [
        {
          id_service_module: 3,
          name: 'Telefones úteis',
          icon: 'call',
          color: '#5b7f2b',
          type: 'directory',
          position: 'top',
          hash: 'telefones',
          link_data: {},
          exibition_type: 'list',
          items: ['Zeladoria', 'Administradora', 'Elevadores'].map((name, i) => ({
            id_service_module: 3,
            id_service_module_item: 31 + i,
            name,
            icon: 'call',
            color: '',
            type: 'redirect',
            position: 'bottom',
            hash: plain(name),
            link_data: {},
          })),
        },
      ],
    },
    {
      ...usual,
      id_portal: 3,
      name: 'Bosque dos Manacás',
      doc_cnpj: '00.000.103/0001-39',
      phone: '(41) 4000-1003',
      email_portal: 'manacas@example.com',
      address: 'Alameda dos Manacás',
      address_number: '1500',
      address_neighborhood: 'Campo Comprido',
      address_city: 'Curitiba',
      address_state: 'PR',
      address_zipcode: '81000-150',
      divisions: [
        division(31, 'Quadra A', ['Casa 1', 'Casa 2', 'Casa 3', 'Casa 4']),
        division(32, 'Quadra B', ['Casa 5', 'Casa 6', 'Casa 7']),
        // To be built.
        division(33, 'Quadra C', []),
      ],
      modules: {
        ...show(
          'message booking billing gatekeeper camera document about faq users responsible access-device access_control access_control_guest access_control_report_situator',
        ),
        package: { show: true, view_mode: 'smart_locker' },
      },
      bottom_navigation: {
        resident: ['message', 'gatekeeper', 'camera'],
        manager: ['message', 'users_registrations'],
        employee: ['gatekeeper'],
      },
      nomenclatures: { ...words, unit: 'Casa', division: 'Quadra' },
      access_control: {
        has_virtual_key: true,
        has_facial_entry: true,
        has_geolocalization_resident: true,
        coordinates: [{ lat: -25.4411, lng: -49.3533, radius: 300 }],
      },
      enable_access_control: {
        isEnable: true,
        message: 'Cadastre sua foto para entrar pela portaria.',
        situator: false,
      },
      required_profile: [
        'photo',
        'cpf',
        'phones',
        'occupation',
        'other_users',
        'pets',
        'vehicles',
        'request_access_device',
        'supporting_documents',
      ],
    },
    {
      ...usual,
      id_portal: 4,
      name: 'Cooperativa Nova Aurora',
      type: 'Cooperative',
      doc_cnpj: '00.000.104/0001-83',
      phone: '(11) 4000-1004',
      email_portal: 'aurora@example.com',
      address: 'Avenida Nova Aurora',
      address_number: '77',
      address_neighborhood: 'Centro',
      address_city: 'Santo André',
      address_state: 'SP',
      address_zipcode: '09000-077',
      divisions: [division(41, 'Sede', ['Cota 1', 'Cota 2', 'Cota 3'])],
      modules: show('message document meeting about users responsible'),
      bottom_navigation: {
        resident: ['message', 'users_registrations'],
        manager: ['message', 'users_registrations'],
        employee: [],
      },
      nomenclatures: {
        ...words,
        user_single: 'Cooperado',
        user_plural: 'Cooperados',
        unit: 'Cota',
        division: 'Grupo',
        portal: 'Cooperativa',
      },
    },
    {
      ...usual,
      id_portal: 5,
      name: 'Condomínio Vista da Serra',
      doc_cnpj: '00.000.105/0001-40',
      phone: '(54) 4000-1005',
      email_portal: 'serra@example.com',
      address: 'Rua das Hortênsias',
      address_number: '900',
      address_neighborhood: 'Planalto',
      address_city: 'Gramado',
      address_state: 'RS',
      address_zipcode: '95000-900',
      divisions: [51, 52, 53].map((id, i) => division(id, `Bloco ${'ABC'[i]}`, ['101', '102', '201', '202'])),
      modules: show('message document about faq responsible access_control'),
      nomenclatures: { ...words, division: 'Bloco' },
      access_control: { has_virtual_key: true, coordinates: [] },
    },
  ]);
}

export function routes(api: Api, { data }: Platform) {
  // The short list, with just enough to choose a portal by. The full records come from the next
  // route.
  api.get('/me/portals', c => {
    const { id_user } = signedIn(c);
    const rows = data.portals.filter(({ id_portal }) => membership(data, id_user, id_portal));
    return paged(
      c,
      rows.map(({ id_portal, name, type, message }) => ({ id_portal, name, type, message })),
      ({ name }) => name,
    );
  });
  api.get('/portal', c => {
    const { id_user } = signedIn(c);
    // One entry for each portal, empty where the user is no member. The flatMap below drops those
    // and keeps the order of the portals. The role belongs to the membership, so the same user may
    // get a manager's record for one portal and a resident's for another.
    const members = data.portals.map(({ id_portal }) => membership(data, id_user, id_portal));
    return c.json(members.flatMap(member => (member ? portalRecord(data, member) : [])));
  });
  // The stored name and the query both pass through `plain`, so they are compared in the same
  // form. A match anywhere in the name counts, not just at its start.
  api.get('/portal/search', c =>
    c.json(data.portals.filter(({ name }) => plain(name).includes(plain(c.req.query('name') ?? '')))),
  );
  api.get('/provider/:id/portals', c => {
    // A provider may have several applications in one portal. Such repeats do no harm, since the
    // ids only serve to filter the portals, and each portal is answered once. An id that is not a
    // number becomes NaN, equals nothing and leads to an empty list.
    const served = data.applications
      .filter(({ id_provider }) => id_provider === Number(c.req.param('id')))
      .map(({ id_portal }) => id_portal);
    return c.json(data.portals.filter(({ id_portal }) => served.includes(id_portal)));
  });
  api.post('/provider/enablePayroll/:id', c => {
    // Replaces the entry as a whole, so any other setting under this code would be dropped.
    // Calling it again changes nothing more. Managers and residents still get the module with
    // `show` false, because `offered` withholds it from them.
    portalOf(c, Number(c.req.param('id'))).modules['payroll'] = { show: true };
    return c.body(null, 204);
  });
  api.post('/me/change-portal', async c => {
    // The handler itself records no choice of portal. It answers with the user and the portal's
    // record in one go, and the portal's part is built by the same function as for GET /portal, so
    // both have the same shape.
    const { id_portal } = await c.req.json<{ id_portal: number }>();
    const portal = portalOf(c, id_portal);
    return c.json({ user: ownRecord(signedIn(c)), portal: portalRecord(data, memberOf(c, portal.id_portal)) });
  });
}
