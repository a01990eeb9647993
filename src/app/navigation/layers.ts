import { ApplicationRef, Injectable, type Type, createComponent, inject } from '@angular/core';
import { offerReload } from '../missing-code';
import type { Modal, ModalOptions, Stack } from '../nav';
import { PageLoader } from './page-loader';

type Overlay = Pick<HTMLIonModalElement, 'tagName' | 'dismiss'> & HTMLElement & { presented?: boolean };

/** What lies on the screen: the app's own stack of pages, and over it modals, alerts and the like. */
@Injectable({ providedIn: 'root' })
export class Layers {
  /** The app's own stack. */
  root!: Stack;

  private readonly app = inject(ApplicationRef);
  private readonly loader = inject(PageLoader);
  private readonly stacks = new WeakMap<Element, Stack>();
  /** The modals that are on their way to the screen. */
  private readonly coming = new Set<Promise<Overlay | undefined>>();
  private opening?: string;

  /** Opens a page as a modal, in a stack of the given type. */
  openModal(type: Type<Stack>, name: string, params?: object, options: ModalOptions = {}): Modal<unknown> {
    const modal = this.present(type, name, params, options);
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

  /** What lies over the app's own stack, the topmost last. Toasts don't count: they stand in nobody's way. */
  overlays(): Overlay[] {
    const all = document.querySelectorAll<Overlay>('ion-modal, ion-alert, ion-action-sheet, ion-popover, ion-loading');
    return [...all]
      .filter(({ presented }) => presented)
      .sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex));
  }

  /** What the user can leave of it, and the modals that are still to come. */
  toLeave(): (Overlay | Promise<Overlay | undefined>)[] {
    return [...this.overlays().filter(({ tagName }) => tagName !== 'ION-LOADING'), ...this.coming];
  }

  /** The pages in a modal. */
  stackIn(overlay: Element): Stack | undefined {
    return this.stacks.get(overlay);
  }

  /** Closes what lies on top, a page with what it hands back when the user just leaves it. */
  async leave(overlay: Overlay): Promise<void> {
    const page = await this.stackIn(overlay)?.shownPage();
    // Has the page's `<q-header>`, which says what is handed back, take over what the user has just chosen.
    this.app.tick();
    await (page ? overlay.dismiss(page.nav.result()) : overlay.dismiss(undefined, 'backdrop'));
  }

  private async present(type: Type<Stack>, name: string, params: object | undefined, options: ModalOptions) {
    if (this.opening === name) return undefined;
    this.opening = name;
    const { anchor, opener, ...others } = options;
    const wasLeft = opener?.isLeft;
    try {
      const [overlays, page] = await Promise.all([
        import('../overlays').catch(console.warn),
        this.loader.load(name, params),
      ]);
      // Of a page that is missing too the user has heard.
      if (page && !overlays) await offerReload();
      if (!overlays || !page || (!wasLeft && opener?.isLeft)) return undefined;

      const stack = createComponent(type, { environmentInjector: this.app.injector });
      const component = stack.location.nativeElement as HTMLElement;
      const modal = anchor
        ? await overlays.popoverController.create({ component, event: anchor, ...others })
        : await overlays.modalController.create({ component, ...others });
      this.stacks.set(modal, stack.instance);
      // On a tablet there is room beside the page. A tap there leaves it, but takes nothing away that was filled in.
      if ('canDismiss' in modal)
        modal.canDismiss = (_, role) => {
          if (role !== 'backdrop') return Promise.resolve(true);
          if (!modal.querySelector('.ng-dirty')) void this.leave(modal);
          return Promise.resolve(false);
        };
      for (const [input, value] of Object.entries({ page: name, params, modal })) stack.setInput(input, value);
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
