import { inject } from '@angular/core';
import type { User } from '@/app/records';
import { TwilioProvider } from './twilio.provider';

/** Lets the gate call the user, if the user has an intercom. */
export default async function startVoice({ voip_token }: User): Promise<void> {
  if (voip_token) await inject(TwilioProvider).initialize(voip_token).catch(console.warn);
}
