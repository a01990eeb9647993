import { inject } from '@angular/core';
import { openRecord } from '@/app/open-record';
import { path } from '@/providers/api.provider';
import type { PushPayload } from '@/providers/push.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Opens the guest list of a booking. */
export default ({ event, data }: PushPayload) => {
  // The app is in the portal of the notification by now.
  const id_portal = inject(SessionProvider).idPortal();
  if (event !== 'showed' || !id_portal) return undefined;
  const record = path`booking/${Number(data?.['id_booking'])}/book?id_portal=${id_portal}`;
  return openRecord(record, 'booking-guests', 'booking');
};
