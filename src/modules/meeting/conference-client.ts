import { Capacitor, type PermissionState, registerPlugin } from '@capacitor/core';
import { deviceInfo, platform } from '@/app/device';

/**
 * The phone's own conference client. Its native side is the client's: see the README. Each call may reject, and need not
 * answer at all.
 */
interface ConferencePlugin {
  /** From Android 12 on, sound goes to a headset only with the permission `BLUETOOTH_CONNECT`. */
  requestPermissions(options: { permissions: ['bluetooth'] }): Promise<{ bluetooth: PermissionState }>;
  initialize(options: { token: string }): Promise<void>;
  setLocale(options: { locale: string }): Promise<void>;
  /** Shows the client's own screen. */
  joinMeeting(options: { number: string; password: string; name: string; options: object }): Promise<void>;
}

const NAME = 'Zoom';
const plugin = registerPlugin<ConferencePlugin>(NAME);

export const hasConferenceClient = () => Capacitor.isPluginAvailable(NAME);

/** Whether the conference may use the phone's headset; where it must be asked, this asks. */
export async function allowHeadset(): Promise<boolean> {
  if (platform !== 'android' || !(parseInt((await deviceInfo()).version ?? '') > 11)) return true;
  const { bluetooth } = await plugin
    .requestPermissions({ permissions: ['bluetooth'] })
    .catch(() => ({ bluetooth: '' }));
  return bluetooth === 'granted';
}

/** Makes the client ready. It does not say when it is: three seconds are enough. */
export function prepareConference(token: string): Promise<void> {
  return new Promise((resolve, reject) => {
    setTimeout(resolve, 3000);
    plugin.initialize({ token }).catch(reject);
  });
}

export function joinConference(number: string, password: string, name: string): void {
  plugin.setLocale({ locale: 'pt-PT' }).catch(console.warn);
  plugin.joinMeeting({ number, password, name, options: {} }).catch(console.warn);
}

/** What lets this phone into a conference for two hours: a signed token, as the conference service wants it. */
export async function signConferenceToken(key: string, secret: string, number: number | string): Promise<string> {
  const iat = Math.round(Date.now() / 1000) - 30;
  const exp = iat + 7200;
  const payload = { sdkKey: key, appKey: key, mn: number, role: 0, iat, exp, tokenExp: exp };
  const content = [{ alg: 'HS256', typ: 'JWT' }, payload].map(part => encode(JSON.stringify(part))).join('.');
  const algorithm = { name: 'HMAC', hash: 'SHA-256' };
  const signer = await crypto.subtle.importKey('raw', new TextEncoder().encode(secret), algorithm, false, ['sign']);
  const signature = await crypto.subtle.sign('HMAC', signer, new TextEncoder().encode(content));
  return `${content}.${encode(signature)}`;
}

/** Base64 as it goes into addresses. */
function encode(content: string | ArrayBuffer) {
  const bytes = typeof content === 'string' ? new TextEncoder().encode(content) : new Uint8Array(content);
  return btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replaceAll('=', '');
}
