import { openAddress } from './device';
import { environment } from './environment';

/** Has somebody ask to join a portal, in a form of the platform's web application. */
export function openSignUp(email?: string): Promise<void> {
  const address = `${environment.app_web}/novo?fromApp=${environment.app_key}`;
  return openAddress(email ? `${address}&email=${encodeURIComponent(email)}` : address, '_blank');
}
