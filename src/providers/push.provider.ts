import { Injectable, Injector, inject, runInInjectionContext } from '@angular/core';
import { PushNotifications } from '@capacitor/push-notifications';
import { firstValueFrom } from 'rxjs';
import { deviceInfo, followNetwork, openAddress, platform } from '@/app/device';
import { features } from '@/app/features';
import { homePage } from '@/app/home-page';
import { Navigation } from '@/app/navigation';
import { findPage } from '@/app/pages';
import { t } from '@/app/texts';
import { hasUnsent } from '@/app/unsent';
import { ApiProvider } from './api.provider';
import { PageProvider } from './page.provider';
import { PortalProvider } from './portal.provider';
import { SessionProvider } from './session.provider';

/** What a notification is about, and what it opens. The platform may leave any field out. */
export interface PushPayload {
  /** Which feature it belongs to. A notification without it opens nothing. */
  module?: string;
  id?: number | string;
  id_portal?: number | string;
  open_in_foreground?: boolean;
  /** A page to open, or a page to open as a modal, with `data` as its parameters. */
  page?: string;
  modal?: string;
  data?: Record<string, unknown> | null;
  external_url?: string;
  external_url_target?: string;
  event?: string;
  url?: string;
}

/** What the notification of a call names as its modal. */
const CALL = 'voice-incoming';

/** What a feature does with a notification of its own. Runs where services can be injected, and tells what fails. */
type PushAction = (payload: PushPayload) => unknown;

/** Registers the phone for notifications and opens what a tapped one names. Loaded inside the native app only. */
@Injectable({ providedIn: 'root' })
export class PushProvider {
  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);
  private readonly portalProvider = inject(PortalProvider);
  private readonly navigation = inject(Navigation);
  private readonly injector = inject(Injector);

  /** The notifications that have been opened since the app was started. */
  private readonly notifications = new Set<unknown>();
  private listening = false;
  /** What the user answers, while it is asked: for all notifications that come meanwhile. */
  private leaving?: Promise<boolean>;

  constructor() {
    // The phone hears no more for a user who has signed out, and shows nothing of what it has heard.
    this.session.onEnd(async () => {
      await PushNotifications.removeAllDeliveredNotifications().catch(console.warn);
      await PushNotifications.unregister();
    });
    // Without a connection the push service doesn't hear of it. It is told as soon as there is one, also after a restart.
    void followNetwork(online => void (online && this.giveBack().catch(console.warn)));
  }

  /** Registers the signed-in user's phone: at the app's start and after each sign-in. */
  async init(): Promise<void> {
    const isCurrent = this.session.watch();
    const user = await this.session.getUser();
    if (!user) return;
    try {
      await this.listen();
      // Who wants to see no notifications is still called from the gate while the app is open.
      await PushNotifications.requestPermissions().catch(console.warn);
      if (isCurrent()) await PushNotifications.register();
    } catch (error) {
      console.warn(error);
    }
    for (const load of features.nativeStart) {
      const { default: start } = await load();
      if (!isCurrent()) return;
      await runInInjectionContext(this.injector, () => start(user));
    }
  }

  /** Opens what a notification names: once, and in the foreground only if it asks for it. */
  async receive(data: unknown, foreground: boolean): Promise<void> {
    const payload = readPayload(data);
    if (!payload.module || (foreground && !payload.open_in_foreground)) return;
    if (payload.id && this.notifications.has(payload.id)) return;
    this.notifications.add(payload.id);
    const isCurrent = this.session.watch();
    // It may be for the user who has signed out.
    if (!(await this.session.getUser())) return;
    const id_portal = Number(payload.id_portal);
    // A call from the gate rings at once: only once it is answered the portal changes.
    if (id_portal && payload.modal !== CALL) {
      if (!(await this.mayLeave(id_portal))) return void this.notifications.delete(payload.id);
      try {
        await this.goToPortal(id_portal);
      } catch {
        return; // The user has been told why the portal could not be changed.
      }
    }
    if (isCurrent()) await this.redirectToModel(payload);
  }

  /** The start page of another portal takes the place of all pages: of what would be lost, or a call, the user decides. */
  private async mayLeave(id_portal: number) {
    const portal = await this.session.getPortal();
    const isFree = !hasUnsent() && !document.querySelector('q-call-controls');
    if (portal?.id_portal === id_portal || isFree) return true;
    const texts = 'modules.home.other_portal';
    const question = { title: t(`${texts}.title`), message: t(`${texts}.message`) };
    this.leaving ??= this.pageProvider.confirm(question).finally(() => (this.leaving = undefined));
    return this.leaving;
  }

  /** Another portal has other tabs, and pages of its own. */
  private async goToPortal(id_portal: number) {
    const before = await this.session.getPortal();
    const portal = await this.portalProvider.verifyIfActualPortalIsTheSameAndChange(id_portal);
    if (portal.id_portal !== before?.id_portal) await this.navigation.setRoot(homePage(portal));
  }

  private async redirectToModel(payload: PushPayload) {
    const { page, modal, external_url, external_url_target, data, module = '' } = payload;
    const feature = modal === CALL ? 'voice' : module;
    if (mayOpen(page)) await this.navigation.push(page, pickParams(page, data));
    else if (mayOpen(modal))
      this.navigation.openModal(modal, pickParams(modal, data), { cssClass: 'modal-fullscreen' });
    else if (external_url) await openAddress(external_url, external_url_target ?? '_blank');
    else if (Object.hasOwn(features.push, feature)) {
      const { default: action } = await features.push[feature as keyof typeof features.push]();
      await runInInjectionContext(this.injector, () => (action as PushAction)(payload));
    }
  }

  private async giveBack() {
    if (!(await this.session.getUser())) await PushNotifications.unregister();
  }

  private async listen() {
    if (this.listening) return;
    this.listening = true;
    await PushNotifications.addListener('registration', ({ value }) => void this.register(value));
    await PushNotifications.addListener('registrationError', error => console.warn(error));
    await PushNotifications.addListener('pushNotificationReceived', ({ data }) => void this.receive(data, true));
    await PushNotifications.addListener(
      'pushNotificationActionPerformed',
      ({ notification }) => void this.receive(notification.data, false),
    );
  }

  private async register(token: string) {
    if (!token) return;
    // The number on an iPhone's icon goes once the app is open. It takes the notifications with it.
    if (platform === 'ios') void PushNotifications.removeAllDeliveredNotifications();
    const device = await deviceInfo();
    const server = platform === 'ios' ? 'apns' : 'fcm';
    try {
      await firstValueFrom(this.api.put('me/device/token', { uuid: device.uuid, server, token, device }));
    } catch (error) {
      console.warn(error);
    }
  }
}

/** The push services carry the payload as a record or as its text. */
function readPayload(data: unknown): PushPayload {
  const { payload } = (data ?? {}) as { payload?: PushPayload | string };
  try {
    return (typeof payload === 'string' ? (JSON.parse(payload) as PushPayload) : payload) ?? {};
  } catch {
    return {};
  }
}

/** Any other application on the phone can send a notification: the page table says what one may open. */
const mayOpen = (page: unknown): page is string => typeof page === 'string' && !!findPage(page)?.notification;

function pickParams(page: string, data: PushPayload['data']) {
  const names = findPage(page)!.notification!;
  return Object.fromEntries(
    Object.entries(data ?? {}).filter(([name, value]) => names.includes(name) && typeof value !== 'object'),
  );
}
