import { Pipe, type PipeTransform } from '@angular/core';
import dayjs, { type Dayjs } from 'dayjs';
import ptBr from 'dayjs/locale/pt-br';
import { capitalize } from './texts';

dayjs.locale(ptBr);

export type DateValue = string | number | Date | Dayjs | null | undefined;

/**
 * Reads a date as the platform writes it: the year first or, in some texts, the day. A date without a time is that day
 * here, whatever the time zone; offsets may lack their colon. Undefined for no date and for what is none.
 */
export function toDate(value: DateValue): Dayjs | undefined {
  // The browser would make something of "Maio de 2026", too.
  if (value === null || value === undefined || (typeof value === 'string' && !/^\s*\d/.test(value))) return undefined;
  const text = typeof value === 'string' ? yearFirst(value.trim()).replace(/([+-]\d\d)(\d\d)$/, offset) : value;
  const zoned = typeof text === 'string' && /T?\d\d:\d\d.*([+-]\d\d:\d\d|Z)$/.test(text);
  const date = dayjs(zoned ? new Date(text.replace(' ', 'T')) : text);
  return Number.isNaN(date.valueOf()) || String(text).startsWith('0000-00') ? undefined : date;
}

function yearFirst(text: string) {
  return text.replace(/^(\d\d?)[/.-](\d\d?)[/.-](\d{4})/, (_, day: string, month: string, year: string) =>
    [year, month.padStart(2, '0'), day.padStart(2, '0')].join('-'),
  );
}

/** "-0300" after a time is an offset; in a plain date "-0110" is none. */
function offset(match: string, hours: string, minutes: string, at: number, text: string) {
  return text.slice(0, at).includes(':') ? `${hours}:${minutes}` : match;
}

/** A date in the app's form, "DD/MM/YYYY" unless another is asked for. The empty text when there is none. */
export function formatDate(value: DateValue, format = 'DD/MM/YYYY'): string {
  return toDate(value)?.format(format) ?? '';
}

/** "Janeiro" to "Dezembro". */
export const monthNames = (ptBr.months as string[]).map(capitalize);

/** "JAN" to "DEZ", for charts. */
export const monthLabels = monthNames.map(name => name.slice(0, 3).toUpperCase());

/**
 * An amount as "1.234,50", with the prefix as "R$ 1.234,50" on one line. What is no number counts as zero. The browser's own
 * format for numbers would hold up the first page with an amount: it takes long to make.
 */
export function formatMoney(value: unknown, places = 2, prefix = false): string {
  const amount = Number(value) || 0;
  const digits = Math.abs(places);
  // Rounded as it is written: the number 1.005 is a little less, and would lose a cent.
  const [shown, exponent = 0] = String(Math.abs(amount)).split('e');
  const rounded = Math.round(Number(`${shown}e${Number(exponent) + digits}`)) / 10 ** digits;
  const [whole = '', decimals] = rounded.toFixed(digits).split('.');
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, '.');
  return `${prefix ? 'R$\u00a0' : ''}${amount < 0 ? '-' : ''}${joinTexts([grouped, decimals], ',')}`;
}

/** The parts of a label that there are: "71 - Torre Ipê", or "71" alone. */
export function joinTexts(parts: (string | number | false | null | undefined)[], separator = ' - '): string {
  return parts.filter(part => part || part === 0).join(separator);
}

/** A month as bills name it: "03/2026", or the year alone. */
export function formatMonth(month: string | number | null | undefined, year: string | number | null | undefined) {
  return joinTexts([month && String(month).padStart(2, '0'), year], '/');
}

/** A unit as it is chosen and named: "32 - Torre Ipê". */
export function unitLabel(unit?: { name?: string | null; division?: string | null }): string {
  return joinTexts([unit?.name, unit?.division]);
}

/** `{{ message.date | date: 'DD/MM/YYYY HH:mm' }}` */
@Pipe({ name: 'date' })
export class DatePipe implements PipeTransform {
  readonly transform = formatDate;
}

/** `{{ unit | unitLabel }}` */
@Pipe({ name: 'unitLabel' })
export class UnitLabelPipe implements PipeTransform {
  readonly transform = unitLabel;
}

/** `{{ bill.value | money }}` gives "R$ 1.234,50". */
@Pipe({ name: 'money' })
export class MoneyPipe implements PipeTransform {
  transform(value: unknown, places = 2): string {
    return formatMoney(value, places, true);
  }
}
