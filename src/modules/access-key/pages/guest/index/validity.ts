import { toDate } from '@/app/format';
import type { GuestInvitation } from '@/modules/access-key/invitation.provider';
import type { AccessKey } from '@/modules/access-key/records';

/** Whether a key opens anything at a time. Without an end it has ended, without a start it has not begun. */
export function getValidity(
  now: number,
  key: AccessKey,
  recurrence?: GuestInvitation['recurrence'],
): { started: boolean; ended: boolean } {
  const [start, end] = [toDate(key.date_start)?.valueOf(), toDate(key.date_end)?.valueOf()];
  const weekday = new Date(now).getDay() + 1;
  const isDay = !recurrence?.length || recurrence.some(day => weekday in day);
  return { started: isDay && start !== undefined && now > start, ended: end === undefined || now >= end };
}
