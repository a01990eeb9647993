import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { Navigation } from '@/app/navigation';
import { ApiProvider } from '@/providers/api.provider';
import { PortalProvider } from '@/providers/portal.provider';
import type { PushPayload } from '@/providers/push.provider';

/** Opens the guest list of a booking. */
export default async ({ event, id_portal: id, data }: PushPayload) => {
  if (event !== 'showed') return;
  const api = inject(ApiProvider);
  const navigation = inject(Navigation);
  const portal = await inject(PortalProvider).verifyIfActualPortalIsTheSameAndChange(Number(id));
  const { id_portal } = portal;
  const path = `booking/${Number(data?.['id_booking'])}`;
  const booking = await firstValueFrom(api.get(`${path}/book`, { id_portal }));
  const guestList = await firstValueFrom(api.get(`${path}/guestlist`, { id_portal }));
  await navigation.push('booking-guests', { booking, guestList, portal });
};
