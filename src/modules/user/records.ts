import type { ProfileIssue, Unit, User } from '@/app/records';

/** A person's complete record, as the profile pages read and save it. */
export interface FullUser extends User {
  first_name?: string;
  last_name?: string;
  /** The name that the person chooses to be called by. */
  social_name?: string;
  /** YYYY-MM-DD */
  date_of_birth?: string;
  gender?: 'F' | 'M' | '';
  email?: string;
  occupation?: string;
  documents?: { cpf?: string; rg?: string; cnpj?: string };
  phones?: Phone[];
  email_preferences?: Preferences;
  notification_push?: Preferences;
  can_change_password_and_preferences?: boolean;
  vehicles: Vehicle[];
  /** The person has declared to have none. */
  vehicles_ignore?: boolean;
  pets: Pet[];
  pets_ignore?: boolean;
  devices: UserDevice[];
  /** There when a face is enrolled for the doors. */
  facial_entry_image?: string;
}

export interface Phone {
  type: 'cellphone' | 'commercial' | 'residential' | 'emergency' | 'extension' | 'international' | '';
  number: string;
}

/** Which of the portal's communications a person wants to receive. */
export interface Preferences {
  option: 'all' | 'none' | 'selecteds' | '';
  operations: string[] | '';
}

/** A kind of communication that can be chosen one by one. */
export interface Operation {
  code: string;
  label: string;
}

export interface Vehicle {
  id_vehicle: number;
  type?: { code: string; label?: string } | null;
  brand?: { id_vehicle_brand: number; brand: string } | null;
  color?: { code: string; label: string } | null;
  model: string;
  license_plate?: string;
  additional_information?: string;
  armored?: boolean;
}

export interface Pet {
  id_pet: number;
  type?: { id_pet_type: number; type: string } | null;
  name: string;
  gender?: { code: string } | null;
  size?: { code: string } | null;
  characteristics?: string;
  photo?: string;
}

/** A phone on which the person has installed the app. */
export interface UserDevice {
  id_device: number;
  app: string;
  manufacturer: string;
  model: string;
  platform: string;
  version: string;
  created: string;
}

export interface Division {
  id_division: number;
  name: string;
  units: Unit[] | null;
}

/** Whether this is what a temporary tenant is called in a unit. Such a tenancy has an end. */
export const isTemporaryTenant = (profile: string | undefined): boolean => profile?.trim() === 'Inquilino: Temporário';

/** When a tenancy ends, as the platform takes it. Only a temporary one has an end, whatever was filled in before. */
export const endOfTenancy = <End extends object>(profile: string | undefined, end: End) =>
  isTemporaryTenant(profile) ? end : { temporaryEndDate: '', temporaryEndTime: '' };

/** A person as the people of a portal see each other. */
export interface UserInfo {
  id_user: number;
  name: string;
  photo?: string;
  occupation?: string;
  email?: string;
  additional_emails?: { email: string }[];
  phones?: Phone[];
  cpf?: string;
  rg?: string;
  /** Holds them instead where a list has been asked for documents. */
  documents?: { cpf?: string; rg?: string } | null;
  /** The person's links to units, ended ones included. */
  units?: {
    name: string;
    division: string;
    activation_start: string;
    activation_end: string | null;
    profile: string;
    parking_spot?: string | null;
  }[];
  vehicles?: Vehicle[];
  pets?: Pet[];
  visitorsActive?: { visitor: string; visitant_type: 'Visitant' | 'ServiceProvider' }[];
  isTemporaryTenant?: boolean;
  /** In the list of a unit's people: what the person is there. */
  profile?: string;
}

/** The link of one person to one unit. */
export interface UserUnit {
  id_user_unit: number;
  id_user: number;
  name: string;
  photo?: string;
  unit: string;
  division: string;
  activation_start: string;
  activation_end: string | null;
  /** What the person is in the unit: see `isTemporaryTenant`. */
  responsibility: string;
  /** "Ana Souza - 31 - Torre Ipê" */
  name_with_division_unit?: string;
  user?: UserInfo;
}

/** What a portal's management has decided on the signed-in user's registration, and what it still asks for. */
export interface MeModeration {
  moderated: boolean;
  profile_issues?: ProfileIssue[] | null;
  supporting_document_status?: string | null;
  /** A note of the management. */
  message_moderation?: string;
  /** The conversation with the management about the registration. */
  id_message?: number;
  id_responsible_moderation?: number;
  files_responsible?: ProbativeDocument[];
  user?: { photo?: string } & Partial<Record<Declaration, boolean>>;
}

/** Whether a portal asks for nothing more, and its management has accepted the user and what the user has sent. */
export function isComplete(moderation: MeModeration | null | undefined): boolean {
  const { moderated, profile_issues, supporting_document_status: status } = moderation ?? {};
  return !!moderated && !profile_issues?.length && status !== 'waiting' && status !== 'refused';
}

/** What a user can declare not to have or need. */
type Declaration = 'other_users_ignore' | 'pets_ignore' | 'vehicles_ignore' | 'request_access_device_ignore';

/** A kind of document that proves a person's link to a unit. Without `id_configuration` any other proof goes there. */
export interface ProbativeDocument {
  id_configuration?: number | null;
  name?: string;
  /** The one that is enough. Without one an empty list. */
  file?: ProbativeFile | never[] | null;
  files?: ProbativeFile[];
}

/** A document that has been sent. */
export interface ProbativeFile {
  id_file_user_unit_moderation: number;
  original_name: string;
}
