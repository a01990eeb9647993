import {
  ApplicationRef,
  EnvironmentInjector,
  Injectable,
  Injector,
  type Type,
  createComponent,
  inject,
  signal,
} from '@angular/core';
import { SessionProvider } from '@/providers/session.provider';
import { UrlProvider } from '@/providers/url.provider';
import { followBackButton, isNative, leaveApp } from './device';
import { environment } from './environment';
import { inTurn } from './in-turn';
import { Nav } from './nav';
import { NavStack } from './nav-stack';
import { type PageName, type PageParams, type PageResult, findPage } from './pages';
import { toSegment } from './segments';
import { loadTexts, t } from './texts';

export interface ModalOptions {
  /** Opens the page as a popover at the button that was tapped, as large as what it shows. */
  anchor?: Event;
  /** Whether a tap outside closes the modal. True unless said otherwise. */
  backdropDismiss?: boolean;
  cssClass?: string;
  /** The page that opens the modal. If the user leaves it before the modal is there, none appears. */
  opener?: Nav;
}

/** An open modal. Without a result, or when the user went back, the promises give undefined. */
export interface Modal<Result> {
  /** Settles when the modal is on screen, with false when it could not be opened. */
  shown: Promise<boolean>;
  /** Settles when the modal starts to close. */
  closing: Promise<Result | undefined>;
  /** Settles when the modal has gone. */
  closed: Promise<Result | undefined>;
  close(result?: Result): Promise<void>;
}

/** A page's name and its code. Several pages may share their code. */
export interface LoadedPage {
  name: PageName;
  type: Type<unknown>;
}

/** Navigation from anywhere, services included. Pages have a `Nav` of their own for what lies around them. */
@Injectable({ providedIn: 'root' })
export class Navigation {
  /** The app's own stack, under everything else. */
  root!: NavStack;

  private readonly app = inject(ApplicationRef);
  private readonly injector = inject(Injector);
  private readonly environmentInjector = inject(EnvironmentInjector);
  private readonly modals = new WeakMap<Element, NavStack>();
  /** The modals that are on their way to the screen. */
  private readonly coming = new Set<Promise<Overlay | undefined>>();
  private readonly url = inject(UrlProvider);
  private readonly session = inject(SessionProvider);
  private readonly inTurn = inTurn();
  private opening?: string;

  /** Makes a page the app's root page, with nothing below it and nothing above. */
  async setRoot<N extends PageName>(name: N, params?: PageParams<N>): Promise<boolean> {
    // The new page may open some of its own.
    const open = overlays().filter(({ tagName }) => tagName !== 'ION-LOADING');
    const coming = [...this.coming];
    const done = await this.root.setRoot(name, params);
    // What the URL's query names would come back with a reload.
    if (done) this.url.drop('page');
    for (const overlay of [...open, ...(await Promise.all(coming))]) await overlay?.dismiss();
    return done;
  }

  /** Opens a page above all that the user sees: on the app's own stack or, where something lies over it, as a modal. */
  push(name: string, params?: object): Promise<boolean> {
    const covered = overlays().some(({ tagName }) => tagName !== 'ION-LOADING');
    return covered ? this.openModal(name, params).shown : this.root.push(name, params);
  }

  modal<N extends PageName>(name: N, params?: PageParams<N>, options?: ModalOptions): Modal<PageResult<N>> {
    return this.openModal(name, params, options) as Modal<PageResult<N>>;
  }

  /** The same for a name that is only known at run time. */
  openModal(name: string, params?: object, options: ModalOptions = {}): Modal<unknown> {
    const modal = this.present(name, params, options);
    this.coming.add(modal);
    void modal.finally(() => this.coming.delete(modal));
    const data = async (event: 'onWillDismiss' | 'onDidDismiss') => (await (await modal)?.[event]())?.data as unknown;
    return {
      shown: modal.then(overlay => !!overlay),
      closing: data('onWillDismiss'),
      closed: data('onDidDismiss'),
      close: async result => void (await (await modal)?.dismiss(result)),
    };
  }

  /**
   * What the phone's back button does: closes the overlay on top, else leaves the page on top. False when there is
   * nothing left to leave. Each of several quick presses leaves one.
   */
  back(): Promise<boolean> {
    return this.inTurn(() => this.leaveTop());
  }

  private async leaveTop(): Promise<boolean> {
    const top = overlays().at(-1);
    if (!top) return this.root.back();
    if (top.tagName === 'ION-LOADING') return true;
    if (!(await this.modals.get(top)?.back())) await top.dismiss(undefined, 'backdrop');
    return true;
  }

  /** Lets the phone's back button and the browser's do what the back arrow does. */
  catchBackButton(): void {
    if (isNative) {
      void followBackButton(async () => {
        if (!(await this.back())) await leaveApp();
      });
      return;
    }
    if (history.state !== 'app') history.replaceState('below', '');
    void this.showSegment();
    let leaving = false;
    addEventListener('popstate', ({ state }) => {
      // Another link has been opened in the same tab.
      if (state !== 'below') return location.reload();
      if (leaving) {
        leaving = false;
        return history.back();
      }
      // At once, so that the next press finds it again.
      history.pushState('app', '');
      void this.back().then(left => {
        leaving = !left;
        return left ? this.showSegment() : history.back();
      });
    });
  }

  /** The page that the user sees, with its parameters. Modals apart. */
  shownPage(): Promise<{ nav: Nav; params: object } | undefined> {
    return this.root.shownPage();
  }

  /** The same, or the page in the topmost modal. */
  topPage(): Promise<{ nav: Nav; params: object } | undefined> {
    const stacks = overlays().map(overlay => this.modals.get(overlay));
    return (stacks.findLast(stack => stack) ?? this.root).shownPage();
  }

  /** Fetches pages that will probably be opened next. */
  preload(...names: PageName[]): void {
    for (const name of names) this.fetch(name).catch(() => undefined);
  }

  /** A page's code, once the texts are there too. The first page's are from the start. */
  private async fetch(name: string) {
    const [page] = await Promise.all([findPage(name)?.load?.(), name !== environment.pages.login && loadTexts()]);
    return page?.default;
  }

  /** Whether a page gets the record that it can't do without, and the user the portal that it shows. */
  isComplete(name: string, params: object = {}): boolean {
    const { needs, orQuery, portal } = findPage(name) ?? {};
    const session = this.session.current();
    if (portal && session && !session.portal) return false;
    return !needs || (params as Record<string, unknown>)[needs] != null || !!(orQuery && this.url.get(orQuery));
  }

  /**
   * A page's code. Undefined when there is no such page, or it can't be loaded or not be shown with these parameters: the
   * user has been told.
   */
  async load(name: string, params?: object): Promise<LoadedPage | undefined> {
    let problem = t('common.page_unavailable');
    const slow = setTimeout(() => (document.body.ariaBusy = 'true'), 300);
    try {
      const type = this.isComplete(name, params) && (await this.fetch(name));
      if (type) return { name: name as PageName, type };
    } catch (error) {
      console.error(error);
      problem = t('common.send_error_message');
    } finally {
      clearTimeout(slow);
      document.body.ariaBusy = null;
    }
    const { showToast } = await import('./overlays');
    await showToast(problem);
    return undefined;
  }

  /**
   * Writes the shown page into the URL. One entry of the browser's history lies below it, so that a step back reaches
   * the app.
   */
  async showSegment(): Promise<void> {
    const { nav, params } = (await this.shownPage()) ?? {};
    if (!nav) return;
    const { pathname, search } = location;
    const segment = `${pathname}${search}#/${toSegment(nav.name, params as Record<string, unknown>)}`;
    if (history.state === 'below') history.pushState('app', '', segment);
    else history.replaceState(history.state, '', segment);
  }

  private async present(name: string, params: object | undefined, { anchor, opener, ...options }: ModalOptions) {
    if (this.opening === name) return undefined;
    this.opening = name;
    const wasLeft = opener?.isLeft;
    try {
      const [{ modalController, popoverController }, page] = await Promise.all([
        import('./overlays'),
        this.load(name, params),
      ]);
      if (!page || (!wasLeft && opener?.isLeft)) return undefined;

      const holder = { exit: signal('close'), close: (result?: unknown) => modal.dismiss(result) } as unknown as Nav;
      const stack = createComponent(NavStack, {
        environmentInjector: this.environmentInjector,
        elementInjector: Injector.create({ providers: [{ provide: Nav, useValue: holder }], parent: this.injector }),
      });
      holder.element = stack.location.nativeElement as HTMLElement;
      stack.setInput('page', name);
      stack.setInput('params', params);
      const component = holder.element;
      const modal = anchor
        ? await popoverController.create({ component, event: anchor, ...options })
        : await modalController.create({ component, ...options });
      this.modals.set(modal, stack.instance);
      this.app.attachView(stack.hostView);
      stack.changeDetectorRef.detectChanges();
      void modal.onDidDismiss().then(() => stack.destroy());
      await modal.present();
      return modal;
    } finally {
      this.opening = undefined;
    }
  }
}

type Overlay = Pick<HTMLIonModalElement, 'tagName' | 'dismiss'> & HTMLElement & { presented?: boolean };

/** What lies over the pages now, the topmost last. Toasts don't count: they stand in nobody's way. */
function overlays(): Overlay[] {
  const all = document.querySelectorAll<Overlay>('ion-modal, ion-alert, ion-action-sheet, ion-popover, ion-loading');
  return [...all].filter(({ presented }) => presented).sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex));
}
