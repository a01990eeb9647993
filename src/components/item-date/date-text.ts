import type { Dayjs } from 'dayjs';
import dayjs from 'dayjs';
import { toDate } from '@/app/format';

/** Reads what a date or time field holds. A time alone is one of today. */
export function readDate(value: string | null): Dayjs | undefined {
  return toDate(value && /^\d\d:/.test(value) ? `${dayjs().format('YYYY-MM-DD')}T${value}` : value);
}

/**
 * Writes a date in the form of a sample: "2026-05-03", "14:30", "2026-05-03T17:30:00.000Z" and the like. Those with an
 * offset get the phone's.
 */
export function writeDate(date: Dayjs, sample: string): string {
  if (sample.endsWith('Z')) return date.toISOString();
  if (/^\d\d:/.test(sample)) return date.format('HH:mm:ss'.slice(0, sample.length));
  if (/:.*[+-]\d\d:?\d\d$/.test(sample)) return date.format('YYYY-MM-DDTHH:mm:ssZ');
  return date.format(`YYYY-MM-DD[${sample[10]}]HH:mm:ss`.slice(0, sample.length + (sample.length > 10 ? 2 : 0)));
}
