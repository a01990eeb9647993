// Records of the platform that the whole app shares. A feature keeps its own beside its service.
// The platform may leave any field out that is marked as optional.

/** A person's account: the signed-in user in the session, or a complete profile. */
export interface User {
  id_user: number;
  name: string;
  /** The login e-mail. */
  user: string;
  photo?: string;
  type?: 'individual' | 'legal_entity';
  token?: string;
  /** The token of an installed application. */
  app_token?: string;
  /** The token of the intercom's calling client. */
  voip_token?: string;
  session?: string;
  /** The user's own units, as the reports of external systems take them. */
  units?: unknown[];
  app_settings?: { colors?: UserColors | null } | [];
  has_real_estate?: boolean;
  temporary_tenant?: boolean;
  last_app_review?: { score: number } | null;
}

/** The colours that a user or the user's administration has chosen. */
export interface UserColors {
  primary?: string;
  secondary?: string;
  tertiary?: string;
  success?: string;
  warning?: string;
  danger?: string;
  info?: string;
  meeting?: { open?: string; to_open?: string; closed?: string };
  /** The palette of the icon walls. */
  menu?: string[];
  /** The palette of the votes' results. */
  pallete?: string[];
}

interface PortalModuleSettings {
  /** The module is offered to this user in this portal. */
  show?: boolean;
  /** Correspondence only. */
  view_mode?: 'package' | 'smart_locker' | 'split_modules';
  show_publicity?: boolean;
}

export type PortalModules = Record<string, PortalModuleSettings | undefined> & { service_modules?: ServiceModule[] };

/** An external service that a portal offers in its menu. */
export interface ServiceModule {
  id_service_module?: number;
  id_service_module_item?: number;
  name: string;
  icon: string;
  color: string;
  type: 'directory' | 'api' | 'sso' | 'redirect';
  position?: 'top' | 'bottom';
  hash?: string;
  access_type?: string;
  link_data?: { url?: string; data_to_send?: string[] };
  http_response?: { code: number | string; message: string }[];
  /** How a directory shows its items. */
  exibition_type?: 'cards' | 'list';
  items?: ServiceModule[];
  has_confirmation?: boolean;
  confirmation_message?: string;
}

/** The portal's own words, used in titles and for the gaps of texts. */
export interface Nomenclatures {
  user_single: string;
  user_plural: string;
  unit: string;
  division: string;
  gatekeeper: string;
  meeting_single: string;
  meeting_plural: string;
  portal: string;
}

interface PortalPermissions {
  portal_access_control_manager?: boolean;
  portal_access_control_report_all?: boolean;
  portal_manage_user_portal?: boolean;
  portal_manage_user_unit?: boolean;
  resource_visualize_requester?: boolean;
  user_unit_register?: boolean;
  visit_prevision_register?: boolean;
  person_manage_profile?: boolean;
  portal_manage_vehicle?: boolean;
  portal_manage_pet?: boolean;
}

/** A condominium as one of its users sees it. */
export interface Portal {
  id_portal: number;
  name: string;
  type?: string;
  is_manager?: boolean;
  is_employee?: boolean;
  modules?: PortalModules | null;
  app_config?: {
    module_order?: { code: string; order: number }[];
    shortcuts?: { bottom_navigation?: string[] };
  };
  nomenclatures: Nomenclatures;
  permissions?: PortalPermissions;
  access_control?: {
    has_virtual_key?: boolean;
    has_qr_code_inverse?: boolean;
    has_qr_code_dinamic?: boolean;
    has_facial_entry?: boolean;
    has_biometry?: boolean;
    biometry_or_tag_only_manager?: boolean;
    has_tag?: boolean;
    has_geolocalization_resident?: boolean;
    /** The entrances near which doors may be opened. */
    coordinates?: { lat: number; lng: number; radius: number }[] | null;
  };
  enable_access_control?: { isEnable: boolean; message?: string; situator?: boolean };
  need_to_complete_profile?: boolean;
  supporting_document_status?: string | null;
  profile_issues?: ProfileIssue[] | null;
  has_plans?: boolean;
  without_access_to_modules?: boolean;
  product_led_growth?: { access_key?: boolean };
  units?: Unit[];
  units_with_user_responsible?: ResponsibleUnit[];
  only_units_from_user?: Unit[];
}

/** Whether the user looks after the portal's people, and so sees what belongs to all of them. */
export const isStaff = (portal?: Pick<Portal, 'is_manager' | 'is_employee'>): boolean =>
  !!portal?.is_manager || !!portal?.is_employee;

/** Something that a portal still asks of the user's profile. */
export interface ProfileIssue {
  key: string;
  label: string;
}

export interface Unit {
  id_unit: number;
  name: string;
  id_division?: number;
  division?: string;
  /** In the list of the signed-in user's units: what links the user to this one, and all its people. */
  id_user_unit?: number;
  responsibles?: UnitResponsible[] | null;
}

/** A unit with one of those who are responsible for it. The name is the person's. */
export interface ResponsibleUnit extends Unit {
  id_user?: number;
  photo?: string;
  unit?: string;
}

/** A person as the people of the same unit see each other. */
export interface UnitResponsible {
  id_user_unit: number;
  /** The link of whoever has registered the person. */
  id_user_unit_link?: number | string | null;
  name: string;
  photo?: string;
  responsibility?: string;
}

/** An integration installed on a portal. */
export interface Install {
  uuid: string;
  id_install?: number;
  id_portal?: number;
  id_provider?: number;
  token?: string;
  application?: Application;
  configuration?: unknown;
  parent?: unknown;
}

/** An integration as its provider offers it. */
export interface Application {
  id_application?: number;
  name?: string;
  category?: ApplicationCategory;
  parent?: { key?: string };
  configuration?: { menu?: InstallEntry[] | null } | null;
  /** The addresses of the application's own pages, by their keys. */
  pages?: Record<string, string | undefined> | null;
}

/** The kind of an integration; its requests carry it in the `has-category` header. */
export type ApplicationCategory = 'condo_manager' | 'access_control' | 'camera_control' | 'smart_locker';

/** An entry of an icon wall. */
export interface MenuEntry {
  /** The page to open, or what to do. Empty for a service module. */
  page: string | (() => void);
  title: string;
  icon: string;
  /** Without one the wall gives the entry a colour of its palette. */
  color?: string;
  params?: Record<string, unknown> & { install?: Install };
  /** An address to open in a browser instead of a page. */
  external?: string;
  /** Where to open it: "_system" is the phone's own browser. */
  target?: string;
  service_module?: ServiceModule;
}

/** An entry of a wall as an installed application declares it: a page of the application's own has only its key there. */
export type InstallEntry = Partial<Omit<MenuEntry, 'external'>> & { external?: string | { page?: string } | null };
