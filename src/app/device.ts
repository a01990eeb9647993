// The phone itself. Each plugin is called here only, and only inside the native app: in a browser the app goes without.
import type { DeviceInfo as CapacitorInfo } from '@capacitor/device';
import { environment } from './environment';
import { UserError, t } from './texts';

interface CapacitorGlobal {
  isNativePlatform?: () => boolean;
  getPlatform?: () => string;
}

const shell = (globalThis as { Capacitor?: CapacitorGlobal }).Capacitor;

/** Whether the app runs inside the native shell, on a phone. */
export const isNative = shell?.isNativePlatform?.() ?? false;
export const platform = (isNative && shell?.getPlatform?.()) || 'web';

/** What the platform wants to know of the phone, in the order in which it is sent. */
export interface DeviceInfo {
  model?: string;
  platform?: string;
  uuid?: string;
  version?: string;
  manufacturer?: string;
  isVirtual?: boolean;
  serial?: string;
}

let info: Promise<DeviceInfo> | undefined;

export function deviceInfo(): Promise<DeviceInfo> {
  return (info ??= isNative ? readDevice() : Promise.resolve({}));
}

async function readDevice(): Promise<DeviceInfo> {
  const { Device } = await import('@capacitor/device');
  const [{ identifier: uuid }, facts]: [{ identifier: string }, CapacitorInfo] = await Promise.all([
    Device.getId(),
    Device.getInfo(),
  ]);
  const { model, platform, osVersion: version, manufacturer, isVirtual } = facts;
  return { model, platform, uuid, version, manufacturer, isVirtual };
}

/** Calls back when the phone's back button is pressed. */
export async function followBackButton(pressed: () => unknown): Promise<void> {
  const { App } = await import('@capacitor/app');
  await App.addListener('backButton', pressed);
}

/** Puts the app into the background, as the back button does on the first page. */
export async function leaveApp(): Promise<void> {
  const { App } = await import('@capacitor/app');
  await App.minimizeApp();
}

export async function hideSplash(): Promise<void> {
  if (!isNative) return;
  const { SplashScreen } = await import('@capacitor/splash-screen');
  await SplashScreen.hide();
}

/** Turns the screen and holds it there, where the phone lets it; without an orientation the phone may turn freely again. */
export async function turnScreen(orientation?: 'landscape' | 'portrait'): Promise<void> {
  if (!isNative) return;
  const { ScreenOrientation } = await import('@capacitor/screen-orientation');
  await (orientation ? ScreenOrientation.lock({ orientation }) : ScreenOrientation.unlock()).catch(console.warn);
}

/** Calls back whenever the phone loses or finds its connection. */
export async function followNetwork(changed: (online: boolean) => void): Promise<void> {
  if (isNative) {
    const { Network } = await import('@capacitor/network');
    await Network.addListener('networkStatusChange', ({ connected }) => changed(connected));
    changed((await Network.getStatus()).connected);
  } else {
    addEventListener('online', () => changed(true));
    addEventListener('offline', () => changed(false));
    changed(navigator.onLine);
  }
}

/** What the app's icon offers when it is held down. They exist on iPhones. */
export interface QuickAction {
  id: string;
  title: string;
  description: string;
  /** A symbol of the phone's own set. */
  iosIcon: string;
}

/** Puts them in the place of the ones that were there. */
export async function setQuickActions(shortcuts: QuickAction[]): Promise<void> {
  if (platform !== 'ios') return;
  await (await import('@capawesome/capacitor-app-shortcuts')).AppShortcuts.set({ shortcuts });
}

/** Calls back with the `id` of the quick action that the user picks, also of the one that has started the app. */
export async function followQuickActions(picked: (id: string) => void): Promise<void> {
  if (platform !== 'ios') return;
  const { AppShortcuts } = await import('@capawesome/capacitor-app-shortcuts');
  await AppShortcuts.addListener('click', ({ shortcutId }) => picked(shortcutId));
}

/** Has the phone's own scanner read a QR code. Undefined when the user thinks better of it. */
export async function scanQrCode(instructions: string): Promise<string | undefined> {
  const scanner = await import('@capacitor/barcode-scanner');
  try {
    const { ScanResult } = await scanner.CapacitorBarcodeScanner.scanBarcode({
      hint: scanner.CapacitorBarcodeScannerTypeHint.QR_CODE,
      scanInstructions: instructions,
      scanOrientation: scanner.CapacitorBarcodeScannerScanOrientation.PORTRAIT,
    });
    return ScanResult || undefined;
  } catch (error) {
    if ((error as { code?: string }).code === 'OS-PLUG-BARC-0006') return undefined; // Cancelled.
    throw new UserError(t('common.camera_unavailable'), { cause: error });
  }
}

export interface Position {
  latitude: number;
  longitude: number;
  /** In metres. */
  accuracy: number;
}

/** Why there is no position: the user does not want to tell it, the browser can't, or it was not found. */
export type PositionProblem = 'refused' | 'unsupported' | 'lost';

/**
 * Follows the phone's position until the returned function is called. When the user has not decided yet whether the app
 * may know it, this asks.
 */
export function followPosition(
  moved: (position: Position) => void,
  failed: (problem: PositionProblem) => void,
): () => void {
  const options = { enableHighAccuracy: true, maximumAge: 3000, timeout: 60_000 };
  if (isNative) {
    const id = import('@capacitor/geolocation').then(({ Geolocation }) =>
      Geolocation.watchPosition(options, (position, error?: { code?: string }) => {
        if (position) moved(position.coords);
        else failed(/-000[389]$/.test(error?.code ?? '') ? 'refused' : 'lost');
      }),
    );
    id.catch(() => failed('lost'));
    return () => {
      void Promise.all([id, import('@capacitor/geolocation')])
        .then(([id, { Geolocation }]) => Geolocation.clearWatch({ id }))
        .catch(console.warn);
    };
  }
  if (!('geolocation' in navigator)) {
    failed('unsupported');
    return () => undefined;
  }
  const id = navigator.geolocation.watchPosition(
    ({ coords }) => moved(coords),
    ({ code, PERMISSION_DENIED }) => failed(code === PERMISSION_DENIED ? 'refused' : 'lost'),
    options,
  );
  return () => navigator.geolocation.clearWatch(id);
}

/** Whether the user has already decided if the app may know the phone's position. */
export async function isPositionDecided(): Promise<boolean> {
  try {
    if (!isNative) return (await navigator.permissions.query({ name: 'geolocation' })).state !== 'prompt';
    const { Geolocation } = await import('@capacitor/geolocation');
    return !(await Geolocation.checkPermissions()).location.startsWith('prompt');
  } catch {
    // An older browser does not tell; a phone does not while its location is switched off.
    return false;
  }
}

export interface FileChoice {
  /** What the chooser offers, as a file input's `accept` has it. */
  accept?: string;
  multiple?: boolean;
  /** Goes straight to the camera, where the phone can. */
  capture?: 'environment' | 'user';
}

/** Has the user pick files. Call it at once when the user taps: later the browser refuses. Empty when none is picked. */
export function chooseFiles({ accept = '', multiple = false, capture }: FileChoice = {}): Promise<File[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple, hidden: true });
  if (capture) input.setAttribute('capture', capture);
  // iPhones tell of a choice only while the field is on the page.
  document.body.append(input);
  return new Promise(resolve => {
    input.onchange = input.oncancel = () => {
      input.remove();
      resolve([...(input.files ?? [])]);
    };
    input.click();
  });
}

/** A file's content as a data URL. */
export function readDataUrl(file: Blob): Promise<string> {
  const reader = new FileReader();
  return new Promise((resolve, reject) => {
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(new UserError(t('common.send_file_error'), { cause: reader.error }));
    reader.readAsDataURL(file);
  });
}

/** Has the user take a photo. Undefined when the user takes none; an error to show when the camera can't be used. */
export async function takePhoto(): Promise<File | undefined> {
  if (!isNative) return (await chooseFiles({ accept: 'image/*', capture: 'environment' }))[0];
  const { Camera } = await import('@capacitor/camera');
  try {
    const { webPath } = await Camera.takePhoto({ quality: 80 });
    const photo = await (await fetch(webPath!)).blob();
    return new File([photo], webPath!.split('/').at(-1)!, { type: 'image/jpeg' });
  } catch (error) {
    if ((error as { code?: string }).code === 'OS-PLUG-CAMR-0006') return undefined; // Cancelled.
    throw new UserError(t('common.camera_unavailable'), { cause: error });
  }
}

/**
 * Has the user sign in with Facebook at the hosted authentication service, and gives Facebook's token. Undefined when the
 * user thinks better of it; an error to show when it fails.
 */
export async function signInWithFacebook(): Promise<string | undefined> {
  const [{ FirebaseAuthentication }, { initializeApp }] = await Promise.all([
    import('@capacitor-firebase/authentication'),
    import('firebase/app'),
  ]);
  const { api_key: apiKey, auth_domain: authDomain, project_id: projectId } = environment.firebase;
  // Inside the native app the service's settings belong to the native project.
  if (!isNative) initializeApp({ apiKey, authDomain, projectId });
  // On an iPhone Facebook gives its token only to apps that may recognise the user.
  if (platform === 'ios') {
    const { status } = await FirebaseAuthentication.requestAppTrackingTransparencyPermission();
    if (status !== 'granted') throw new UserError(t('modules.login.sign-in-options.tracking'));
  }
  try {
    const { credential } = await FirebaseAuthentication.signInWithFacebook();
    // The session is the platform's. The service would keep the account on the phone, for whoever uses it next.
    await FirebaseAuthentication.signOut().catch(console.warn);
    return credential?.accessToken;
  } catch (error) {
    if (/cancel|closed-by-user/.test(String(error))) return undefined;
    // The service has its own words for it, in English.
    throw new UserError(t('common.send_error_message'), { cause: error });
  }
}

/** Whether a text is a web, mail, phone or map address. */
export function isAddress(text: string): boolean {
  return /^(https?|ftp|mailto|tel|geo|maps):/i.test(text);
}

/**
 * Opens an address outside the page: "_system" in the phone's own browser or mail application, anything else in a
 * browser inside the app. Only web, mail, phone and map addresses are opened.
 */
export async function openAddress(address: string, target = '_blank'): Promise<boolean> {
  const { href: url } = Object.assign(document.createElement('a'), { href: address });
  if (!isAddress(url)) return false;
  const isPage = url.startsWith('http');
  if (!isNative) {
    // What another application opens would leave an empty tab behind.
    if (isPage) window.open(url, '_blank', 'noopener');
    else location.href = url;
  } else if (target === '_system' || !isPage) {
    await (await import('@capacitor/app-launcher')).AppLauncher.openUrl({ url });
  } else {
    await (await import('@capacitor/browser')).Browser.open({ url });
  }
  return true;
}

/** Puts a text on the clipboard. Rejects when the phone does not let it. */
export async function copyText(text: string): Promise<void> {
  if (!isNative) return navigator.clipboard.writeText(text);
  const { Clipboard } = await import('@capacitor/clipboard');
  await Clipboard.write({ string: text });
}

/** Offers a text to the phone's other applications. False where that can't be done, and when the user thinks better of it. */
export async function shareText(text: string): Promise<boolean> {
  try {
    if (isNative) await (await import('@capacitor/share')).Share.share({ text });
    else await navigator.share({ text });
    return true;
  } catch {
    return false;
  }
}

/** Has WhatsApp ask to whom a text goes: the application, or its page where there is none. */
export async function sendByWhatsApp(text: string): Promise<void> {
  const query = `send?text=${encodeURIComponent(text)}`;
  if (isNative) {
    const { AppLauncher } = await import('@capacitor/app-launcher');
    const { completed } = await AppLauncher.openUrl({ url: `whatsapp://${query}` }).catch(() => ({ completed: false }));
    if (completed) return;
  }
  await openAddress(`https://api.whatsapp.com/${query}`, '_system');
}

/** Has the user choose somebody of the phone's address book. Undefined when the user thinks better of it. */
export async function pickContact() {
  const { Contacts } = await import('@capacitor-community/contacts');
  const { contacts } = await Contacts.requestPermissions();
  if (contacts !== 'granted' && contacts !== 'limited') throw new UserError(t('common.contacts_unavailable'));
  const projection = { name: true, phones: true, emails: true };
  const { contact } = await Contacts.pickContact({ projection }).catch(() => ({ contact: undefined }));
  if (!contact) return undefined;
  const texts = (list: (string | null | undefined)[] = []) => list.filter(text => !!text) as string[];
  return {
    name: contact.name?.display ?? '',
    phones: texts(contact.phones?.map(({ number }) => number)),
    emails: texts(contact.emails?.map(({ address }) => address)),
  };
}

/** Asks for a rating in the phone's own dialog. False where it has none: without a store, for example. */
export async function askForRating(): Promise<boolean> {
  if (!isNative) return false;
  const { AppReview } = await import('@capawesome/capacitor-app-review');
  return AppReview.requestReview().then(
    () => true,
    () => false,
  );
}

/** Opens the app's own page in the phone's store. */
export async function openStorePage(appId: string): Promise<void> {
  const { AppReview } = await import('@capawesome/capacitor-app-review');
  await AppReview.openAppStore({ appId });
}
