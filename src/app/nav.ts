import { type Signal, signal } from '@angular/core';
import type { Modal, ModalOptions, Navigation } from './navigation';
import type { NavStack } from './nav-stack';
import type { PageName, PageParams, PageResult } from './pages';

/**
 * A page's way to other pages and out of itself, whether it was pushed, opened as a modal or is the first page of a tab.
 * The page and every component in it inject it:
 *
 *     readonly nav = inject(Nav<Portal>); // this page hands back a Portal
 *
 * Parameters and results go by reference: both sides hold the same records.
 */
export class Nav<Result = unknown> {
  /** The page's element. */
  element!: HTMLElement;

  /** How the user leaves the page: back to the one below, or by closing the modal that it fills. Null at the very root. */
  readonly exit: Signal<'back' | 'close' | null> = signal(null);

  /** What loads the page's lists and records anew: each adds itself here. */
  readonly loads = new Set<() => Promise<unknown>>();

  constructor(
    private readonly navigation: Navigation,
    private readonly stack: NavStack,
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
    return this.stack.push(name, params);
  }

  /** The same for a name that is only known at run time: from the platform's menus, for example. */
  open(name: string, params?: object): Promise<boolean> {
    return this.stack.push(name, params);
  }

  /** Puts a page in the place of all the pages of this stack. For the whole app's root page see `Navigation`. */
  setRoot<N extends PageName>(name: N, params?: PageParams<N>): Promise<boolean> {
    return this.stack.setRoot(name, params);
  }

  /** Opens a page as a modal: `const portal = await this.nav.modal('login-portal-selection').closed`. */
  modal<N extends PageName>(name: N, params?: PageParams<N>, options?: ModalOptions): Modal<PageResult<N>> {
    return this.navigation.modal(name, params, { ...options, opener: this });
  }

  /** Loads anew what the page shows of the platform: its lists, and its records from `load`. Settles with the answers. */
  async reload(): Promise<void> {
    await Promise.all([...this.loads].map(load => load()));
  }

  /** Leaves this page, wherever it lies and whatever lies above it. The result reaches the opener of a modal. */
  async close(result?: Result): Promise<void> {
    // Nothing can be pressed twice in a page that is on its way out.
    this.element.inert = true;
    await this.stack.remove(this.element, result).finally(() => (this.element.inert = false));
  }
}
