import { Directive, ElementRef, inject } from '@angular/core';
import { t } from '@/app/texts';
import './replace-date-time-format';

/** What a calendar and its wheels say to a screen reader: Ionic has it in English only. */
@Directive({ selector: 'ion-datetime' })
export class DatetimeLabels {
  private readonly labels = Object.entries({
    '.day-column': t('components.item-date.day'),
    '.month-column': t('common.month'),
    '.year-column': t('common.year'),
    '[part~=previous-button]': t('components.item-date.previous_month'),
    '[part~=next-button]': t('components.item-date.next_month'),
  });

  constructor() {
    const { shadowRoot } = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const observer = new MutationObserver(() => this.translate(shadowRoot!));
    observer.observe(shadowRoot!, { attributeFilter: ['aria-label'], childList: true, subtree: true });
  }

  private translate(root: ShadowRoot) {
    for (const [part, label] of this.labels) {
      const element = root.querySelector(part);
      if (element && element.ariaLabel !== label) element.ariaLabel = label;
    }
    // Its own text says which month it is.
    root.querySelector('.calendar-month-year-toggle')?.removeAttribute('aria-label');
    const today = root.querySelector('[aria-label^="Today"]');
    if (today) today.ariaLabel = today.ariaLabel!.replace('Today', t('components.item-date.today'));
  }
}
