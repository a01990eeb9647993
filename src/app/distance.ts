import dayjs from 'dayjs';
import relativeTime from 'dayjs/plugin/relativeTime';
import { type DateValue, toDate } from './format';

dayjs.extend(relativeTime);

/** The time between two moments in words, such as "3 dias". The empty text when one is missing. */
export function distance(from: DateValue, to: DateValue = dayjs()): string {
  const [start, end] = [toDate(from), toDate(to)];
  return start && end ? start.from(end, true) : '';
}
