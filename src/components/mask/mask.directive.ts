import { Directive, ElementRef, effect, inject, input } from '@angular/core';
import { type Entry, type Mask, change } from './masks';

const keyboards: Record<string, 'tel' | 'decimal' | undefined> = { phone: 'tel', money: 'decimal' };

/**
 * Lays out what is typed, pasted or filled in by the phone, and asks for the right keyboard. The form holds the text as
 * it is shown. Another mask takes effect with the next change: what is there already stays as it is.
 *
 *     <ion-input formControlName="cpf" label="CPF" qMask="cpf" />
 *     <ion-input formControlName="quantity" label="Quantidade" qMask="000" />
 *     <ion-input formControlName="number" label="Número" [qMask]="isExtension() ? undefined : 'phone'" />
 */
@Directive({ selector: 'ion-input[qMask]' })
export class MaskDirective {
  readonly qMask = input.required<Mask | undefined>();

  private last: Entry = { entered: '', shown: '' };
  /** What the field showed before the change that is under way. Nothing when all of it is replaced. */
  private before = '';

  constructor() {
    const element = inject<ElementRef<HTMLIonInputElement>>(ElementRef).nativeElement;
    element.addEventListener('beforeinput', ({ target }) => {
      const { value, selectionStart, selectionEnd } = target as HTMLInputElement;
      this.before = selectionStart === 0 && selectionEnd === value.length ? '' : value;
    });
    // A zero that stands there already gives way to what is typed, wherever the tap has put the caret.
    element.addEventListener('click', () => {
      const field = element.querySelector('input');
      if (['0', '0.00'].includes(field?.value ?? '')) field!.select();
    });
    // Before the field itself reads the text.
    element.addEventListener('input', ({ target }) => this.layOut(target as HTMLInputElement), { capture: true });

    effect(() => {
      const mask = this.qMask();
      element.inputmode ??= typeof mask === 'string' ? (keyboards[mask] ?? 'numeric') : mask?.keyboard;
    });
  }

  private layOut(field: HTMLInputElement) {
    const mask = this.qMask();
    const { before, last } = this;
    this.before = '';
    if (!mask) return;
    // The page may have changed the text too.
    const known = before === last.shown ? last : { entered: before, shown: before };
    const { caret, ...entry } = change(mask, known, field.value, field.selectionStart ?? field.value.length);
    this.last = entry;
    if (entry.shown === field.value) return;
    field.value = entry.shown;
    field.setSelectionRange(caret, caret);
  }
}
