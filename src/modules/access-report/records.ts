import type { User } from '@/app/records';
import { findText } from '@/app/texts';
import type { Option } from '@/components/fields/fields.component';

/** What an access report is asked for. An empty list asks for all. */
export class AccessControlReportFilter {
  type = 'access';
  situations: number[] = [];
  opening_types: number[] = [];
  zones: number[] = [];
  users: number[] = [];
  units: unknown[] = [];
  devices: unknown[] = [];
  occurrences: number[] = [];
  /** "YYYY-MM-DD" */
  date_start?: string | null;
  date_end?: string | null;
  /** "HH:mm:ss" */
  time_start?: string | null;
  time_end?: string | null;
}

/** The codes by which the reports describe an access. */
const codes = { situations: [0, 1, 2, 3, 4, 5], opening_types: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11], occurrences: [1] };

/** A code in words. Empty when there is none, or nobody knows it. */
export const labelOf = (table: keyof typeof codes, code: unknown) =>
  findText(`modules.access_control_report_access.${table}.${String(code)}`) ?? '';

const optionsOf = (table: keyof typeof codes): Option[] =>
  codes[table].map(code => ({ code, label: labelOf(table, code) }));
export const getSituations = () => optionsOf('situations');
export const getOpeningTypes = () => optionsOf('opening_types');
export const getOccurrences = () => optionsOf('occurrences');

const colors: Record<string, string> = {
  0: 'success',
  1: 'success',
  2: 'danger',
  3: 'danger',
  4: 'danger',
  5: 'danger',
};
const icons: Record<string, string> = { 0: 'qr-scanner-outline', 1: 'log-in-outline', 2: 'log-out-outline' };
export const resolveColor = (situation: unknown) => colors[String(situation)];
export const resolveIcon = (direction: unknown) => icons[String(direction)];

/** Somebody whose accesses are looked at. */
export type Person = Pick<User, 'id_user' | 'name'>;
