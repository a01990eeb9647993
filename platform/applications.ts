// The integrations that providers offer and portals have installed.
import { memberOf, portalOf, refusal, type Api, type Call } from './api.ts';
import type { Platform } from './platform.ts';

/**
 * The record of an integration that can be installed. An Install holds a reference to it, not a
 * copy, and `childrens` nests further records of the same kind.
 */
export interface Application {
  id_application: number;
  name: string;
  category: 'condo_manager' | 'access_control' | 'camera_control' | 'smart_locker';
  /**
   * `get-by-key` looks an installation up by this key together with the portal, so the key alone
   * need not be unique among installations.
   */
  parent: { key: string };
  /** `menu` makes the icons of the integration's own wall. Some applications have none. */
  configuration?: { menu?: MenuEntry[]; profile: object };
  /** Page name to address, for menu entries outside the app. */
  pages: Record<string, string>;
  /**
   * Filled for the makers' own installations, whose children are the very objects that the
   * portals' installations hold. Elsewhere it is an empty list.
   */
  childrens: Application[];
}

interface MenuEntry {
  page?: string;
  title: string;
  icon: string;
  color?: string;
  /** An address, or the name of one of the application's `pages`. */
  external?: string | { page: string };
}

/**
 * Ties one application to a portal and a provider. `uuid` is what `installOf` searches by, while
 * the list routes filter by the two numeric owners.
 */
export interface Install {
  uuid: string;
  id_install: number;
  /** 0 for a provider's own. */
  id_portal: number;
  /**
   * Together with a portal other than 0 this says who serves that portal. `portal-by-provider`
   * filters on both.
   */
  id_provider: number;
  /** The application token: authorises what is asked in the integration's name. */
  token: string;
  application: Application;
  configuration: Record<string, unknown>;
  parent: { app_token?: string };
  status: object;
}

/**
 * Fills in what the demo applications have in common. The key is the id padded with zeros to 32
 * characters, so 12 would become thirty zeros followed by "12". `pages` and `childrens` are new
 * for every call, whereas the menu is the array passed in: applications given the same menu share
 * it, and a change to one would show in the others.
 */
const application = (
  id_application: number,
  name: string,
  category: Application['category'],
  menu: MenuEntry[] = [],
): Application => ({
  id_application,
  name,
  category,
  parent: { key: String(id_application).padStart(32, '0') },
  configuration: { menu, profile: {} },
  pages: {},
  childrens: [],
});

/**
 * Adds the common prefix to the page name: 'profiles' becomes
 * 'access-control-integration-profiles'. Pages with another prefix, such as those of the lockers,
 * are written out in full instead.
 */
const integrationPage = (page: string, title: string, icon: string): MenuEntry => ({
  page: `access-control-integration-${page}`,
  title,
  icon,
});

/** The maker's own pages, outside the app. */
const makersPages: MenuEntry[] = [
  { title: 'Equipamentos', icon: 'hardware-chip', color: '#35607f', external: { page: 'devices' } },
  { title: 'Manual', icon: 'book', external: 'https://example.com/manual' },
];

/**
 * Spread into both `zoneMenu` and `doorMenu`. The entries themselves are shared by the two, so an
 * edit here changes both walls.
 */
const doorSettings: MenuEntry[] = [
  { page: 'access-key-alias', title: 'Nomes das portas', icon: 'text' },
  { page: 'camera-access-key', title: 'Portas das câmeras', icon: 'videocam' },
  { page: 'qrcode-device', title: 'QR Codes das portas', icon: 'qr-code' },
];

/**
 * The order counts beyond the display: `data` takes entry 4, 'Perfis de acesso', as the whole menu
 * of the central application. Inserting an entry above it would silently give that application
 * another page.
 */
const zoneMenu: MenuEntry[] = [
  integrationPage('compatibilization-structure', 'Estrutura', 'business'),
  integrationPage('compatibilization-unit-without-division', 'Unidades', 'home'),
  integrationPage('compatibilization-user-unit', 'Responsáveis', 'key'),
  integrationPage('compatibilization-user', '[nomenclature]', 'people'),
  integrationPage('profiles', 'Perfis de acesso', 'lock'),
  integrationPage('compatibilization-profile', 'Perfis da estrutura', 'options'),
  integrationPage('compatibilization-resources', 'Áreas comuns', 'calendar'),
  ...doorSettings,
  ...makersPages,
];

const doorMenu: MenuEntry[] = [
  integrationPage('compatibilization-structure', 'Estrutura', 'business'),
  integrationPage('compatibilization-user-unit', 'Responsáveis', 'key'),
  integrationPage('access-profile', 'Perfis de acesso', 'lock'),
  integrationPage('compatibilization-profile', 'Perfis da estrutura', 'options'),
  ...doorSettings,
];

const situatorMenu: MenuEntry[] = [
  integrationPage('compatibilization-structure', 'Estrutura', 'business'),
  integrationPage('compatibilization-user-situator', 'Importar moradores', 'cloud-download'),
  integrationPage('compatibilization-user', '[nomenclature]', 'people'),
];

const siamMenu: MenuEntry[] = [
  integrationPage('compatibilization', 'Moradores', 'people'),
  integrationPage('compatibilization-access-profiles', 'Perfis dos moradores', 'lock'),
  integrationPage('compatibilization-visitor-access-profiles', 'Perfis dos visitantes', 'walk'),
];

/**
 * Entry 1 is reused by `flatLockerMenu`, so moving it changes that menu as well.
 */
const lockerMenu: MenuEntry[] = [
  { page: 'smartlocker-integration-compatibilization-structure', title: 'Estrutura', icon: 'business' },
  { page: 'smartlocker-integration-compatibilization-user-unit', title: '[nomenclature]', icon: 'people' },
];

/** For lockers that know no blocks. */
const flatLockerMenu: MenuEntry[] = [
  { page: 'smartlocker-integration-compatibilization-unit-without-division', title: 'Unidades', icon: 'home' },
  lockerMenu[1]!,
];

/**
 * Derives the identifiers from the number, which keeps them the same from one start to the next:
 * 11 gives a uuid ending in 000000000011 and the token demo-app-token-11. Numbers must therefore
 * differ between installations, and have at most twelve digits for the uuid to keep its length.
 */
export const install = (id_install: number, id_portal: number, id_provider: number, of: Application): Install => ({
  uuid: `00000000-0000-4000-8000-${String(id_install).padStart(12, '0')}`,
  id_install,
  id_portal,
  id_provider,
  token: `demo-app-token-${id_install}`,
  application: of,
  configuration: {},
  parent: {},
  status: {},
});

/**
 * Builds the list anew on each call. Order matters where several entries match, since lookups with
 * `find` take the first: installations 8 and 9 share portal 5 and application id 7, hence the same
 * key, and `get-by-key` answers with 8.
 */
export function data(): Install[] {
  // `pages` comes after the spread to replace the empty one. It supplies the address for the menu
  // entry whose `external` names the page 'devices'.
  const zones: Application = {
    ...application(1, 'Acesso Sereno', 'access_control', zoneMenu),
    pages: { devices: 'https://example.com/equipamentos?filtro=ativos#lista' },
  };
  // Application 4 gets a single menu entry, borrowed from the zone menu by position.
  const central = application(4, 'Acesso Sereno Central', 'access_control', [zoneMenu[4]!]);
  const lockers = application(2, 'Armário Pronto', 'smart_locker', lockerMenu);
  const flatLockers = application(8, 'Armário Pronto Mini', 'smart_locker', flatLockerMenu);
  return [
    install(1, 1, 1, zones),
    install(2, 1, 2, lockers),
    install(3, 1, 3, application(3, 'Folha em Dia', 'condo_manager')),
    install(4, 3, 2, flatLockers),
    install(5, 1, 1, central),
    install(6, 2, 4, application(5, 'Porta Certa', 'access_control', doorMenu)),
    install(7, 3, 5, application(6, 'Situator', 'access_control', situatorMenu)),
    install(8, 5, 6, application(7, 'SIAM', 'access_control', siamMenu)),
    install(9, 5, 6, application(7, 'SIAM (portaria sul)', 'access_control', siamMenu)),
    // The makers' own: what they offer to portals are the children.
    install(11, 0, 1, { ...application(9, 'Acesso Sereno', 'access_control'), childrens: [zones, central] }),
    install(12, 0, 2, { ...application(10, 'Armário Pronto', 'smart_locker'), childrens: [lockers, flatLockers] }),
  ];
}

/** The installation that a call names by its uuid. */
export function installOf(c: Call): Install {
  // Compares the uuid of the path as text and hands back the stored object itself, so callers that
  // change it change the platform's data.
  const install = c.var.platform.data.applications.find(({ uuid }) => uuid === c.req.param('uuid'));
  if (!install) throw refusal(404, 'Integração não encontrada.');
  return install;
}

export function routes(api: Api, { data }: Platform) {
  // Answers 204 without a body when the call carries no installation.
  api.get('/application/installed', c => (c.var.install ? c.json(c.var.install) : c.body(null, 204)));
  api.get('/application/install/get-by-key', c => {
    // `id_type` holds a portal's id: it is passed to `memberOf` and compared with `id_portal`
    // below. Query values are text, hence the conversions.
    const { app_key, id_type } = c.req.query();
    memberOf(c, Number(id_type));
    const found = data.applications.find(
      ({ application, id_portal }) => application.parent.key === app_key && id_portal === Number(id_type),
    );
    return found ? c.json(found) : c.body(null, 204);
  });
  // The test for a truthy `id_portal` leaves out the makers' own entries, whose portal is 0.
  // Provider 1 thus gets installations 1 and 5 but not 11. An id that is no number matches nothing
  // and yields an empty list.
  api.get('/application/install/portal-by-provider/:id', c =>
    c.json(data.applications.filter(found => found.id_portal && found.id_provider === Number(c.req.param('id')))),
  );
  // Filters by the id of the portal that `portalOf` has found, not by the raw parameter. A portal
  // without installations gets an empty list rather than a 204.
  api.get('/portal/:id/application', c => {
    const { id_portal } = portalOf(c, Number(c.req.param('id')));
    return c.json(data.applications.filter(install => install.id_portal === id_portal));
  });
}
