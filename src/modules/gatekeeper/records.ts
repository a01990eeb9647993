import type { Flag } from '@/app/flag';
import { joinTexts } from '@/app/format';
import type { UserUnit } from '@/modules/user/records';

export type VisitantType = 'Visitant' | 'ServiceProvider' | 'Employee' | 'Resident';
export type VisitDuration = 'Unique' | 'Temporary' | 'Permanent';

/** Whom a unit lets in, and when. */
export interface VisitPrevision {
  id_visit_prevision: number;
  visitor: string;
  visitant_type: VisitantType;
  duration: VisitDuration;
  /** The day of a single visit, the first one of a period, or since when it holds. */
  prevision_start?: string;
  /** Of a single visit: "HH:mm". */
  prevision_hour?: string | null;
  prevision_end?: string | null;
  /** When the person may come in on each day: "HH:mm:ss". */
  hour_prevision_range?: string | null;
  hour_prevision_range_finish?: string | null;
  hour_prevision_range_label?: string;
  /** One record for each weekday, with its number as the key: 1 is Sunday. */
  recurrence?: Record<string, unknown>[] | null;
  recurrence_label?: string;
  documents?: Partial<Record<Document, string | null>>;
  notify_arrival?: Flag;
  observation?: string | null;
  responsible?: UserUnit;
  showed?: Flag;
  canceled?: Flag;
  date_canceled?: string | null;
  can_edit?: boolean;
  access_type?: 'Entry' | 'Exit' | 'Entry/Exit';
  has_access_key?: Flag;
  access_keys?: AccessKey[];
  /** The invitation with all its keys, ready to send. */
  access_key_text?: string;
  visits?: VisitLog[];
}

export type Document = 'cpf' | 'rg' | 'cnh';

interface AccessKey {
  id_access_key: number;
  /** "Senha" is the password with which the visitor leaves. */
  type: string;
  key?: string | null;
  date_end?: string;
}

/** One time that the person was there. */
export interface VisitLog {
  entry?: string;
  exit?: string | null;
  vehicle_plate?: string | null;
  company?: string | null;
  visitant_company_name?: string | null;
}

/** What a portal lets its people do about visitors. */
export interface GatekeeperConfig {
  is_enabled?: boolean;
  types?: Partial<Record<'unique' | 'temporary' | 'permanent', boolean>>;
  /** Which documents a visitor, or a service provider, must have. */
  type_mandatory_visitant?: Partial<Record<Document, Flag>>;
  type_mandatory_creditor?: Partial<Record<Document, Flag>>;
  has_access_key?: Partial<Record<'visitant' | 'service_provider', Flag>>;
  /** The user is too young to let such people in. */
  has_verify_age?: Partial<Record<'visitant' | 'service_provider', Flag>>;
  authorized_exit?: boolean;
  permissions?: { visit_prevision_register?: boolean };
}

/** Whom somebody comes to see, with the unit. */
export function hostOf({ responsible }: VisitPrevision): string {
  const unit = joinTexts([responsible?.unit, responsible?.division]);
  return joinTexts([responsible?.name, unit && `(${unit})`], ' ');
}
