import { environment } from './environment';

/** Where somebody asks to join a portal: a form of the platform's web application. */
export function signUpAddress(email?: string): string {
  const address = `${environment.app_web}/novo?fromApp=${environment.app_key}`;
  return email ? `${address}&email=${encodeURIComponent(email)}` : address;
}
