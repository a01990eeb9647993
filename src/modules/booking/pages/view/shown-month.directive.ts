import { DestroyRef, Directive, ElementRef, inject, output } from '@angular/core';

/** Tells which month a calendar shows, as "YYYY-MM", by the days that it has drawn: Ionic has no event for it. */
@Directive({ selector: 'ion-datetime[monthChange]' })
export class ShownMonth {
  readonly monthChange = output<string>();

  private month = '';

  constructor() {
    const root = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.shadowRoot!;
    const observer = new MutationObserver(() => this.read(root));
    observer.observe(root, { attributeFilter: ['data-month', 'data-year'], childList: true, subtree: true });
    // When the phone is turned, Safari goes on to another month.
    let width = 0;
    const sizes = new ResizeObserver(() => {
      const months = root.querySelector('.calendar-body');
      if (!months || months.clientWidth === width) return;
      width = months.clientWidth;
      months.scrollTo({ left: width, behavior: 'instant' });
    });
    sizes.observe(root.host);
    inject(DestroyRef).onDestroy(() => (observer.disconnect(), sizes.disconnect()));
  }

  /** The month lies between the one before it and the one after. */
  private read(root: ShadowRoot) {
    const day = root.querySelector<HTMLElement>('.calendar-month:nth-of-type(2) [data-month]');
    if (!day) return;
    const month = `${day.dataset['year']}-${day.dataset['month']!.padStart(2, '0')}`;
    if (month === this.month) return;
    this.month = month;
    this.monthChange.emit(month);
  }
}
