import { signal } from '@angular/core';
import type { PageName, PageParams, PageResult } from './pages';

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

/** What the platform has confirmed, if it is known: what has become of a row or, without one, what is new. */
export interface RowChange {
  row?: object;
  /** What stands in its place now. Nothing when it has gone. */
  now?: object;
}

export interface ShownPage {
  nav: Nav;
  params: object;
}

/** The pages among which a page lies: the app's own, a tab's or a modal's. */
export interface Stack {
  /** If the user leaves the opener before the page is there, it does not come. */
  push(name: string, params?: object, opener?: Nav): Promise<boolean>;
  /** Fills the stack anew, the lowest page first. A lower one that can't be loaded does not keep the top one away. */
  setPages(pages: { name: string; params?: object }[]): Promise<boolean>;
  openModal(name: string, params?: object, options?: ModalOptions): Modal<unknown>;
  /** Takes a page out. The first page of a stack can't go alone: what holds the stack is left with it. */
  remove(page: Element, result?: unknown): Promise<void>;
  /** Leaves the page on top, or the one on top inside its tabs. False on the first page. */
  back(): Promise<boolean>;
  /** The page that the user sees. The tabs themselves stand for the first pages in them. */
  shownPage(): Promise<ShownPage | undefined>;
}

/**
 * A page's way to other pages and out of itself, whether it was pushed, opened as a modal or is the first page of a tab.
 * The page and every component in it inject it:
 *
 *     readonly nav = inject<Nav<Portal>>(Nav); // this page hands back a Portal
 *
 * Nobody changes a record that others hold too: what has changed is a new one, which the page hands back. Only the
 * list of comments is its opener's own: those not sent yet stay there.
 */
export class Nav<Result = unknown> {
  /** The page's element. */
  element!: HTMLElement;

  /** How the user leaves the page: back to the one below, or by closing the modal that it fills. Null at the very root. */
  readonly exit = signal<'back' | 'close' | null>(null);

  /** What the page does itself on a step back, by the arrow at its title or the phone's button. False when it is to be left. */
  back: () => boolean = () => false;

  /** What the page hands back when the user leaves it by the arrow or the phone's button: `<q-header>` sets it. */
  result: () => unknown = () => undefined;

  /** These load the page's lists and records anew: each adds its own. Without a change the user has asked for it. */
  readonly loads = new Set<(change?: RowChange) => Promise<unknown>>();

  /** What looks anew when the user comes back to the page: `onReturn` adds it. */
  readonly returns = new Set<() => unknown>();

  /** The modals that it has opened. */
  private readonly modals = new Set<Modal<unknown>>();

  constructor(
    private readonly stack: Stack,
    readonly name: PageName,
  ) {}

  /** Whether the user has left the page, also while it is still on its way out. */
  get isLeft(): boolean {
    const { element } = this;
    const modal = element.closest<HTMLElement & { presented?: boolean }>('ion-modal');
    return !element.isConnected || element.inert || modal?.presented === false;
  }

  /** Opens a page above this one. False when it could not be opened: the screen stays and the user has been told. */
  push<N extends PageName>(name: N, params?: PageParams<N>): Promise<boolean> {
    return this.stack.push(name, params, this);
  }

  /** The same for a name that is only known at run time: from the platform's menus, for example. */
  open(name: string, params?: object): Promise<boolean> {
    return this.stack.push(name, params, this);
  }

  /** Puts a page in the place of all the pages of this stack. For the whole app's root page see `Navigation`. */
  setRoot<N extends PageName>(name: N, params?: PageParams<N>): Promise<boolean> {
    return this.stack.setPages([{ name, params }]);
  }

  /** Opens a page as a modal: `const portal = await this.nav.modal('login-portal-selection').closed`. */
  modal<N extends PageName>(name: N, params?: PageParams<N>, options?: ModalOptions): Modal<PageResult<N>> {
    const modal = this.stack.openModal(name, params, { ...options, opener: this }) as Modal<PageResult<N>>;
    this.modals.add(modal);
    void modal.closed.finally(() => this.modals.delete(modal));
    return modal;
  }

  /**
   * Loads anew what the page shows of the platform after a change: its lists, and its records from `load`. Settles with the
   * answers. The row or record that has changed, as the platform has confirmed, gives way at once to what it is now; a row
   * that has gone leaves its list.
   */
  reload(row?: object, now?: object): Promise<void> {
    return this.follow(row ? { row, now } : {});
  }

  /** The same after something new, if it is known: that comes first in a long list. */
  reloadWith(added?: object): Promise<void> {
    return this.follow({ now: added });
  }

  /**
   * Leaves this page, wherever it lies and whatever lies above it; what it has opened as a modal closes too. The result
   * reaches the opener of a modal.
   */
  async close(result?: Result): Promise<void> {
    this.closeModals();
    // Nothing can be pressed twice in a page that is on its way out.
    this.element.inert = true;
    await this.stack.remove(this.element, result).finally(() => (this.element.inert = false));
  }

  /** Closes what the page has opened over itself: nothing of it stays without the page. */
  closeModals(): void {
    for (const modal of this.modals) void modal.close();
  }

  private async follow(change: RowChange) {
    await Promise.all([...this.loads].map(load => load(change)));
  }
}
