import { Directive } from '@angular/core';

/**
 * The keyboard's Enter puts the keyboard away, and sends nothing. For a single field, or for a form with more to look at
 * than what is typed:
 *
 *     <form qEnterLeaves [formGroup]="form" (ngSubmit)="save()">
 */
@Directive({
  selector: '[qEnterLeaves]',
  host: { '(focusin)': 'name($event.target)', '(keydown.enter)': 'leave($event)' },
})
export class EnterLeavesDirective {
  /** The key then says "done". */
  protected name(field: EventTarget | null): void {
    if (field instanceof HTMLInputElement) field.enterKeyHint = 'done';
  }

  protected leave(event: Event): void {
    // Buttons are pressed by it, and texts of several lines go on in the next one.
    if (!(event.target instanceof HTMLInputElement)) return;
    event.preventDefault();
    event.target.blur();
  }
}
