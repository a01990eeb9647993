import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

/**
 * What is read from its end, like a conversation, together with all that stands above it in the page's `<ion-content>`.
 * It opens at its end, and while that is in sight it stays there, whatever comes in and however the keyboard moves.
 */
@Component({
  selector: 'q-follow-end',
  template: '<ng-content /><div #end></div>',
  styles: `
    :host:not([hidden]) {
      display: block;
    }
    /* The end counts as seen as soon as the last line is. */
    div {
      height: 40px;
      margin-top: -40px;
      visibility: hidden;
    }
  `,
  // Else the browser holds on to what is in sight while older entries make room for a new one.
  host: { '[style.overflow-anchor]': "isAtEnd() ? 'none' : null" },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FollowEnd {
  /** How many entries the conversation has. Before the first one the page stands at its top. */
  readonly count = input.required<number>();
  /** How many of them have come in out of sight. */
  readonly unseen = computed(() => this.count() - this.seen());

  protected readonly isAtEnd = signal(true);
  private readonly seen = linkedSignal<{ count: number; isAtEnd: boolean }, number>({
    source: () => ({ count: this.count(), isAtEnd: this.isAtEnd() }),
    computation: ({ count, isAtEnd }, before) => (isAtEnd ? count : Math.min(count, before!.value)),
  });
  private readonly end = viewChild.required<ElementRef<HTMLElement>>('end');
  private scroller?: HTMLElement;
  private hasBegun = false;

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const content = inject(IonContent);
    const destroyed = inject(DestroyRef);
    afterNextRender(async () => {
      const scroller = (this.scroller = await content.getScrollElement());
      if (destroyed.destroyed) return;
      const hold = holdPlace(element, scroller, () => !this.isAtEnd());
      const sight = new IntersectionObserver(([end]) => this.isAtEnd.set(end!.isIntersecting), { root: scroller });
      const sizes = new ResizeObserver(() => {
        // Out of sight nothing has a size.
        if (!element.clientHeight || !this.count()) return;
        // Whoever has begun to read or to write before the first entry came is left in peace.
        if (!this.hasBegun) this.isAtEnd.set(!scroller.scrollTop && !element.matches(':focus-within'));
        this.hasBegun = true;
        if (this.isAtEnd()) this.scroll('instant');
        hold();
        sight.observe(this.end().nativeElement);
      });
      sizes.observe(scroller);
      sizes.observe(element);
      destroyed.onDestroy(() => {
        sizes.disconnect();
        sight.disconnect();
      });
    });
  }

  scrollToEnd(): void {
    this.hasBegun = true;
    this.isAtEnd.set(true);
    // In Safari a smooth move ends at once where it begins before the page has been drawn anew.
    setTimeout(() => this.scroll('smooth'));
  }

  private scroll(behavior: ScrollBehavior) {
    this.scroller?.scrollTo({ top: this.scroller.scrollHeight, behavior });
  }
}

/**
 * Keeps what the user reads in its place while something above it comes, goes or grows. Safari does not do so by itself, as
 * other browsers do. What it gives is to be called when the element's size has changed.
 */
function holdPlace(element: HTMLElement, scroller: HTMLElement, isWanted: () => boolean): () => void {
  if (CSS.supports('overflow-anchor', 'auto')) return () => undefined;
  const topOf = (row: Element) => row.getBoundingClientRect().top;
  let read: Element | undefined;
  let [place, within] = [0, 0];
  scroller.addEventListener('scroll', () => {
    // The one at the upper edge. Where there is none the user reads what stands above the thread.
    read = [...element.querySelectorAll('q-bubble')].findLast(row => topOf(row) <= topOf(scroller));
    place = read ? topOf(read) : 0;
    within = place - topOf(element);
  });
  const hold = () => {
    if (!element.clientHeight || !isWanted() || !read?.isConnected) return;
    // The user may have scrolled on without the page having heard of it yet.
    const hasMoved = Math.abs(topOf(read) - topOf(element) - within) > 1;
    if (hasMoved) scroller.scrollTop += topOf(read) - place;
  };
  // For a new entry an old one may make room: then the size stays.
  new MutationObserver(hold).observe(element, { childList: true, subtree: true });
  return hold;
}
