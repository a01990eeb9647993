import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Navigation } from '@/app/navigation';
import { ApiProvider, path } from '@/providers/api.provider';
import type { PushPayload } from '@/providers/push.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Opens the guest list of a booking. */
export default async ({ event, data }: PushPayload) => {
  if (event !== 'showed') return;
  const api = inject(ApiProvider);
  const navigation = inject(Navigation);
  // The app is in the portal of the notification by now.
  const portal = await inject(SessionProvider).getPortal();
  if (!portal) return;
  const { id_portal } = portal;
  const id = Number(data?.['id_booking']);
  const booking = await firstValueFrom(api.get(path`booking/${id}/book`, { id_portal }));
  const guestList = await firstValueFrom(api.get(path`booking/${id}/guestlist`, { id_portal }));
  await navigation.push('booking-guests', { booking, guestList, portal });
};
