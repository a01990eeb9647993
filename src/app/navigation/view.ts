import {
  ApplicationRef,
  type ComponentRef,
  Injector,
  type Type,
  createComponent,
  effect,
  isSignal,
  reflectComponentType,
} from '@angular/core';
import { Nav, type ShownPage } from '../nav';

const SHOWN = ['ionViewWillEnter', 'ionViewDidEnter'] as const;
const LEFT = ['ionViewWillLeave', 'ionViewDidLeave'] as const;

/** What a page may do when it is shown and left. */
type Page = Partial<Record<(typeof SHOWN | typeof LEFT)[number], () => void>> & {
  /** What it does itself on a step back that finds nothing to leave in it. False when nothing: then the page is left. */
  ionBack?: () => boolean;
};

/** A page that has been made: it hears whether the user sees it. */
export class View implements ShownPage {
  private readonly page: ComponentRef<Page>;
  /** What the page has last heard. Undefined until it is first shown. */
  private seen?: boolean;

  constructor(
    type: Type<unknown>,
    readonly nav: Nav,
    readonly params: object,
    injector: Injector,
  ) {
    const app = injector.get(ApplicationRef);
    const page = (this.page = createComponent(type as Type<Page>, {
      environmentInjector: app.injector,
      elementInjector: Injector.create({ providers: [{ provide: Nav, useValue: nav }], parent: injector }),
    }));
    nav.element = page.location.nativeElement as HTMLElement;
    nav.back = () => page.instance.ionBack?.() ?? false;
    const inputs = new Set(reflectComponentType(type)?.inputs.map(({ templateName }) => templateName));
    // A parameter that is undefined is left out: the input keeps its default.
    const set = (name: string, value: unknown) => {
      if (value !== undefined && inputs.has(name)) page.setInput(name, value);
    };
    for (const [name, value] of Object.entries(params)) {
      set(name, isSignal(value) ? value() : value);
      if (!isSignal(value)) continue;
      const following = effect(() => set(name, value()), { injector: app.injector, manualCleanup: true });
      page.onDestroy(() => following.destroy());
    }

    for (const event of [...SHOWN, ...LEFT]) {
      nav.element.addEventListener(event, () => {
        this.seen = event === 'ionViewWillEnter' || event === 'ionViewDidEnter';
        page.instance[event]?.();
        page.changeDetectorRef.markForCheck();
      });
    }
    app.attachView(page.hostView);
  }

  /** Draws the page, once it has its place. */
  draw(): void {
    this.page.changeDetectorRef.detectChanges();
  }

  /** Lets the page know, if it has been shown before and doesn't know yet. */
  tell(visible: boolean): void {
    if (this.seen === undefined || this.seen === visible) return;
    for (const event of visible ? SHOWN : LEFT) this.nav.element.dispatchEvent(new CustomEvent(event));
  }

  destroy(): void {
    // The page may have gone with the modal or the tabs that it lay in.
    this.nav.closeModals();
    this.page.destroy();
  }
}
