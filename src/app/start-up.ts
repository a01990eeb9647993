import { Injectable, Injector, effect, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApplicationProvider } from '@/providers/application.provider';
import { MeProvider } from '@/providers/me.provider';
import { NetworkProvider } from '@/providers/network.provider';
import { PortalProvider } from '@/providers/portal.provider';
import { SessionProvider } from '@/providers/session.provider';
import { UrlProvider } from '@/providers/url.provider';
import { followQuickActions, hideSplash, isNative } from './device';
import { environment } from './environment';
import { Navigation } from './navigation';
import { type PageName, findPage } from './pages';
import type { User } from './records';
import { fromSegment } from './segments';
import { loadTexts } from './texts';
import { applyTheme } from './theme';

/** From the app's start to its first page. */
@Injectable({ providedIn: 'root' })
export class StartUp {
  private readonly session = inject(SessionProvider);
  private readonly navigation = inject(Navigation);
  private readonly url = inject(UrlProvider);
  private readonly me = inject(MeProvider);
  private readonly portalProvider = inject(PortalProvider);
  private readonly applicationProvider = inject(ApplicationProvider);
  private readonly network = inject(NetworkProvider);
  private readonly injector = inject(Injector);

  constructor() {
    effect(() => {
      const settings = this.session.current()?.user?.app_settings;
      applyTheme(settings && 'colors' in settings ? settings.colors : undefined);
    });
  }

  async run(): Promise<void> {
    document.title = environment.name;
    setTimeout(() => void hideSplash(), 500);
    await Promise.all([loadTexts(), this.preload()]);
    void this.network.initializeNetworkEvents();

    const token = this.url.get('token');
    if (token && token !== (await this.session.getToken())) await this.session.clearSession();
    this.session.onEnd(() => this.url.forget());
    if (isNative) this.session.onEnd(async () => (await import('./files')).deleteDownloads());
    const id_portal = this.url.getId('id_portal');
    if (token) await this.setSessionFromToken(token, id_portal);
    else if (id_portal && (await this.session.getUser())) await this.changePortal(id_portal);
    else void this.me.sessionRefresh();
    await this.setRootPage();

    this.navigation.catchBackButton();
    void import('./overlays');
    this.navigation.preload(environment.pages.login);
    void this.startNative();
  }

  /** Has the first page's code on its way while the texts arrive. */
  private async preload() {
    const session = await this.session.getSession();
    if (session) this.navigation.preload(this.homePage(session.portal), 'home-default');
    else this.navigation.preload(environment.pages.login);
  }

  /** The first page: the one that the URL names, else what the stored session says. */
  async setRootPage(): Promise<void> {
    const session = await this.session.getSession();
    const first = session ? this.homePage(session.portal) : environment.pages.login;
    const pages = this.namedPages(session ? [first] : []);
    if (pages.length && (await this.navigation.root.setPages(pages))) return;
    await this.navigation.root.setPages([{ name: first }]);
  }

  /**
   * What the URL opens. A page that its query names stands alone, as the platform's web application shows it in a frame;
   * one in its fragment lies above those to which it goes back. A page that lacks the record that it shows is left out.
   */
  private namedPages(home: string[]): { name: string; params: object }[] {
    const alone = this.url.get('page');
    const page = alone ? { name: alone, params: {} } : fromSegment(location.hash);
    if (!page) return [];
    // How far the user is on the way in is for the session to say.
    if (!alone && (page.name === environment.pages.home || page.name.startsWith(environment.pages.login))) return [];
    const lower = [...(location.hash.includes('/guest/') ? [] : home), ...(findPage(page.name)?.below ?? [])];
    const complete = [...lower.map(name => ({ name, params: {} })), page].filter(({ name, params }) => {
      const { needs, orQuery } = findPage(name) ?? {};
      return !needs || needs in params || (orQuery && this.url.get(orQuery));
    });
    return alone && complete.includes(page) ? [page] : complete;
  }

  private homePage(portal: { need_to_complete_profile?: boolean; supporting_document_status?: string | null } = {}) {
    const { need_to_complete_profile, supporting_document_status: status } = portal;
    const incomplete = need_to_complete_profile && status !== 'waiting' && status !== 'refused';
    return (incomplete ? 'login-complete-profile' : environment.pages.home) satisfies PageName;
  }

  /** Registers the signed-in user's phone for notifications: now and after each sign-in. */
  async startPush(): Promise<void> {
    if (!isNative) return;
    const { PushProvider } = await import('@/providers/push.provider');
    await this.injector.get(PushProvider).init();
  }

  /** The platform's web application hands over its user's token: it starts a session of its own. */
  private async setSessionFromToken(token: string, id_portal?: number) {
    const app_token = this.url.get('app_token');
    const user = await firstValueFrom(this.me.getMeWithoutCache()).catch(() => null);
    if (!user) return this.session.registerUser(placeholder(token, app_token), true);

    await this.session.registerUser({ ...user, token, ...(app_token && { app_token }) }, true);
    if (await this.session.getAppToken()) void this.registerInstall();
    if (id_portal) await this.changePortal(id_portal);
  }

  /** When it fails the user has been told why, and works on where the stored session is. */
  private async changePortal(id_portal: number) {
    await this.portalProvider.verifyIfActualPortalIsTheSameAndChange(id_portal).catch(() => undefined);
  }

  private async registerInstall() {
    const install = await firstValueFrom(this.applicationProvider.getLoggedwithApp()).catch(() => null);
    if (install) await this.session.registerInstall(install);
  }

  private async startNative() {
    void this.startPush();
    await followQuickActions(({ type, title }) => {
      const device = { name: title, id_device: type.replace(/\D/g, '') };
      void this.navigation.push('access-key-user-selection', { device, auto_run: true });
    });
  }
}

/** Stands in for a user whom the platform does not tell. */
function placeholder(token: string, app_token?: string): User {
  const user = { id_user: 0, user: 'Token', name: 'Token', photo: '', type: 'individual', app_settings: [] } as const;
  return { ...user, app_settings: [], token, ...(app_token && { app_token }) };
}
