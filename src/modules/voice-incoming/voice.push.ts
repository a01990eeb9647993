import { inject } from '@angular/core';
import type { PushPayload } from '@/providers/push.provider';
import { TwilioProvider } from './twilio.provider';

/** Has the phone ring: the gate calls, maybe that of another portal of the user's. */
export default function ring({ data, id_portal }: PushPayload): void {
  const call_token = data?.['call_token'];
  inject(TwilioProvider).ring(typeof call_token === 'string' ? call_token : undefined, Number(id_portal));
}
