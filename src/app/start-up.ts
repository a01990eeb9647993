import { Injectable, Injector, effect, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApplicationProvider } from '@/providers/application.provider';
import { MeProvider } from '@/providers/me.provider';
import { type Loading, PageProvider } from '@/providers/page.provider';
import { PortalProvider } from '@/providers/portal.provider';
import { SessionProvider } from '@/providers/session.provider';
import { UrlProvider } from '@/providers/url.provider';
import { isNative, platform } from './device';
import { catchDoubleTaps } from './double-tap';
import { environment } from './environment';
import { features } from './features';
import { homePage } from './home-page';
import { hasPage, offerReload } from './missing-code';
import { Layers, PageLoader, catchBackButton, forgetPages, updateAddress } from './navigation';
import { findPage } from './pages';
import type { User } from './records';
import { isSameId } from './same-id';
import { fromSegment } from './segments';
import { startTexts, t } from './texts';
import { applyTheme } from './theme';

interface Entry {
  name: string;
  params?: object;
}

/** From the app's start to its first page. */
@Injectable({ providedIn: 'root' })
export class StartUp {
  private readonly session = inject(SessionProvider);
  private readonly layers = inject(Layers);
  private readonly loader = inject(PageLoader);
  private readonly url = inject(UrlProvider);
  private readonly me = inject(MeProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly portalProvider = inject(PortalProvider);
  private readonly applicationProvider = inject(ApplicationProvider);
  private readonly injector = inject(Injector);
  /** Whether the app has written the URL itself: the user has reloaded the page or come back to it. */
  private readonly reloaded = history.state !== null;
  /** The part of the URL that names a page, as it was at first: each page that is shown writes its own name there. */
  private readonly fragment = location.hash;

  constructor() {
    addEventListener('shownPageChange', () => updateAddress(this.layers));
    effect(() => {
      const settings = this.session.user()?.app_settings;
      applyTheme(settings && 'colors' in settings ? settings.colors : undefined);
    });
  }

  async run(): Promise<void> {
    document.title = environment.name;
    // iPhones zoom in on a field with small letters, and not out again. In Safari one can zoom by hand all the same.
    if (CSS.supports('-webkit-touch-callout', 'none'))
      document.querySelector<HTMLMetaElement>('meta[name=viewport]')!.content += ', maximum-scale=1';
    startTexts();
    await this.preload();
    catchDoubleTaps();
    // Safari empties the fields of a page that it has kept for the way back, and says so to nobody.
    addEventListener('pageshow', ({ persisted }) => persisted && setTimeout(refillFields, 100));

    this.session.onEnd(forgetPages);
    if (isNative) this.session.onEnd(async () => (await import('./downloads')).deleteDownloads());
    await this.enter();
    await this.setRootPage();
    document.querySelector('#start')?.remove();

    catchBackButton(this.layers);
    import('./overlays').catch(console.warn);
    this.loader.preload(environment.pages.login);
    setTimeout(() => void loadCommonParts().catch(console.warn), 1000);
    void this.startNative();
  }

  /** Has the first page on its way while the session is brought up to date. */
  private async preload() {
    const session = await this.session.getSession();
    if (session) this.loader.preload(homePage(session.portal), 'home-default');
    else this.loader.preload(environment.pages.login);
  }

  /** Brings the session to where the URL wants it. */
  private async enter() {
    const user = this.url.handsOver ? await this.handedOver() : undefined;
    const current = await this.session.getUser();
    if (user && user.token !== current?.token) await this.session.clearSession();
    // The tokens that this tab keeps may be those of somebody who was signed in before.
    if (!user && this.url.get('token') !== current?.token) this.url.forgetTokens();
    // A sign-in ends the session before it, even if nobody was signed in: then the page that the URL asks for is still
    // to be opened.
    this.session.onEnd(() => (this.session.current() ? this.url.forget() : this.url.forgetTokens()));
    if (user) await this.session.registerUser(user, true);
    this.url.settle();
    if (user?.app_token) void this.registerInstall();

    const id_portal = this.url.getId('id_portal');
    // The user may have gone to another portal before a reload.
    if (id_portal && (user ?? current)?.id_user && !this.reloaded) await this.changePortal(id_portal);
    else if (!user) void this.me.sessionRefresh();
  }

  /** The first page: the one that the URL names, else what the stored session says. */
  private async setRootPage(): Promise<void> {
    const session = await this.session.getSession();
    const pages = this.namedPages(session ? [{ name: homePage(session.portal) }] : []);
    if (pages.length && (await this.layers.root.setPages(pages))) return;
    // What a guest's page lacks comes with the app anew, as long as the URL names it.
    if (!hasPage() && findPage(pages.at(-1)?.name ?? '')?.guest) return;
    await this.layers.root.setPages([{ name: session ? homePage(session.portal) : environment.pages.login }]);
    if (!hasPage()) await offerReload();
  }

  /**
   * What the URL opens, the lowest page first. A page that its query names stands alone, as the platform's web application
   * shows it in a frame; one in its fragment lies above those to which it goes back.
   */
  private namedPages(home: Entry[]): Entry[] {
    const name = this.url.get('page');
    const asked = findPage(name ?? '');
    const isMeant = home.length ? asked?.signedOut !== 'only' : asked?.guest || asked?.signedOut;
    const alone = !!name && isMeant && this.loader.isComplete(name);
    const lowest = alone ? [{ name }] : home;
    const named = name && !this.reloaded ? { name, params: {} } : fromSegment(this.fragment);
    // Whether the user has to sign in or to complete a profile first, the session says and not the URL.
    const isOwn = named?.name === environment.pages.home || named?.name.startsWith(environment.pages.login);
    if (!named || isOwn || (alone && named.name === name)) return lowest;

    const { below = [], guest } = findPage(named.name) ?? {};
    if (!guest && !lowest.length) return [];
    const lower = below.filter(name => name !== lowest[0]?.name).map(name => ({ name }));
    return [...(guest ? [] : lowest), ...lower, named].filter(({ name, params }: Entry) =>
      this.loader.isComplete(name, params),
    );
  }

  /** Registers the signed-in user's phone for notifications: now and after each sign-in. */
  async startPush(): Promise<void> {
    if (!isNative) return;
    const { PushProvider } = await import('@/providers/push.provider');
    await this.injector.get(PushProvider).init();
  }

  /**
   * The platform's web application hands over its user's token. Gives that user, or nobody when whoever is signed in stays:
   * a link may come from anybody.
   */
  private async handedOver(): Promise<User | undefined> {
    const token = this.url.get('token')!;
    const app_token = this.url.get('app_token');
    let loading: Loading | undefined;
    const slow = setTimeout(() => (loading = this.pageProvider.waiting()), 300);
    // Null when the platform knows the token, but no user of it.
    const found = await firstValueFrom(this.me.getMeWithoutCache(), { defaultValue: null }).catch(() => undefined);
    clearTimeout(slow);
    await loading?.close();

    const current = await this.session.getUser();
    const user = { ...(found ?? placeholder()), token, ...(app_token && { app_token }) };
    if (!current?.id_user || isSameId(current.id_user, found?.id_user)) return user;
    if (current.token === token) return undefined;
    if (found === undefined) void this.pageProvider.showAlert(t('common.other_user.failed'));
    else if (await this.mayReplace(current, user)) return user;
    this.url.forget();
    return undefined;
  }

  private async mayReplace(current: User, next: User) {
    await this.layers.root.setPages([{ name: environment.pages.login }]);
    return this.pageProvider.confirm({
      title: t('common.other_user.title'),
      message: t('common.other_user.text', { current: current.name, next: next.name }),
    });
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
    if (platform !== 'ios') return;
    const { QuickActions } = await features.quickActions();
    await this.injector.get(QuickActions).start();
  }
}

/** Many pages have a form, a search or can be pulled to refresh: what draws that is there before the user opens the first. */
async function loadCommonParts() {
  await Promise.all([
    import('@/components/fields/fields.component'),
    import('@/components/header/search-bar.component'),
    import('@ionic/angular/ion-refresher'),
    import('@ionic/angular/ion-refresher-content'),
  ]);
  // What follows a finger, Ionic itself loads only with the first element that needs it.
  const unseen = document.createElement('ion-toggle');
  unseen.style.display = 'none';
  document.body.append(unseen);
}

/** Stands in for a user whom the platform does not tell. */
const placeholder = (): User => ({
  id_user: 0,
  user: 'Token',
  name: 'Token',
  photo: '',
  type: 'individual',
  app_settings: [],
});

/** Shows again what the forms hold. */
function refillFields() {
  for (const field of document.querySelectorAll<HTMLIonInputElement>('ion-input, ion-searchbar'))
    field.querySelector('input')!.value = String(field.value ?? '');
}
