import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Navigation } from '@/app/navigation';
import { ApiProvider, path } from '@/providers/api.provider';
import type { PushPayload } from '@/providers/push.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { Booking } from './records';

/** Opens the guest list of a booking. */
export default async ({ event, data }: PushPayload) => {
  if (event !== 'showed') return;
  const api = inject(ApiProvider);
  const navigation = inject(Navigation);
  // The app is in the portal of the notification by now.
  const portal = await inject(SessionProvider).getPortal();
  if (!portal) return;
  const { id_portal } = portal;
  const address = path`booking/${Number(data?.['id_booking'])}/book`;
  await navigation.push('booking-guests', { booking: await firstValueFrom(api.get<Booking>(address, { id_portal })) });
};
