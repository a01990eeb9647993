// The phone, as far as the whole app needs it. In a browser the app goes without the plugins.
import type { DeviceInfo as CapacitorInfo } from '@capacitor/device';
import { t } from './texts';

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
  info ??= isNative ? readDevice() : Promise.resolve({});
  // An iPhone that has just been started tells its id only once it has been unlocked.
  info.catch(() => (info = undefined));
  return info;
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

/** Whether a text is a web, mail, phone or map address. */
export function isAddress(text: string): boolean {
  return /^(https?|ftp|mailto|tel|geo|maps):/i.test(text);
}

/**
 * Opens a web, mail, phone or map address outside the page: in the phone's own browser or the application for it, with
 * "_blank" in a browser inside the app. Tells the user when it can't be opened, or when there is none.
 */
export async function openAddress(address?: string | null, target = '_system'): Promise<void> {
  const { href } = Object.assign(document.createElement('a'), { href: address });
  if (address && isAddress(href) && (await open(href, target).catch(() => false))) return;
  const { alertController } = await import('./overlays');
  const [header, message] = [t('common.send_error'), t(address ? 'common.address_error' : 'common.register_not_found')];
  await (await alertController.create({ header, message, buttons: [t('common.dismiss')] })).present();
}

/** What was opened a moment ago: the second tap of two does not open it again. */
let opened = '';

async function open(url: string, target: string): Promise<boolean> {
  if (url === opened) return true;
  opened = url;
  setTimeout(() => (opened = ''), 1000);
  const isPage = url.startsWith('http');
  if (isNative && (target === '_system' || !isPage))
    return (await (await import('@capacitor/app-launcher')).AppLauncher.openUrl({ url })).completed;
  if (isNative) await (await import('@capacitor/browser')).Browser.open({ url });
  // What another application opens would leave an empty tab behind.
  else if (!isPage) location.href = url;
  // Browsers open a page only soon after a tap. Safari does not tell beforehand whether it will.
  else if (navigator.userActivation?.isActive === false || !openPage(url))
    return !(await isTappedAgain()) || openPage(url);
  return true;
}

/** Opens a page elsewhere, which can't reach back into the app. False when the browser refuses. */
function openPage(url: string): boolean {
  const page = window.open(url, '_blank');
  if (page) page.opener = null;
  return !!page;
}

/** Asks for the tap that has to come again after a long wait. */
export async function isTappedAgain(): Promise<boolean> {
  const { alertController } = await import('./overlays');
  const buttons = [
    { text: t('common.cancel'), role: 'cancel' },
    { text: t('common.open'), role: 'open' },
  ];
  const alert = await alertController.create({ header: t('common.ready_to_open'), buttons });
  await alert.present();
  return (await alert.onWillDismiss()).role === 'open';
}

/** Puts a text on the clipboard. Rejects when the phone does not let it. */
export async function copyText(text: string): Promise<void> {
  if (!isNative) return navigator.clipboard.writeText(text);
  const { Clipboard } = await import('@capacitor/clipboard');
  await Clipboard.write({ string: text });
}
