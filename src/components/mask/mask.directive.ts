import { Directive, ElementRef, effect, inject, input } from '@angular/core';
import { NgControl } from '@angular/forms';
import { type Mask, applyMask } from './masks';

const keyboards: Record<string, 'tel' | 'decimal' | undefined> = { phone: 'tel', money: 'decimal' };

const kept = /[\d,]|^-/g;

/**
 * Lays out what is typed, pasted or filled in by the phone, and asks for the right keyboard. The form holds the text as
 * it is shown. Another mask takes effect at once.
 *
 *     <ion-input formControlName="cpf" label="CPF" qMask="cpf" />
 *     <ion-input formControlName="cnh" label="CNH" qMask="00000000000" />
 *     <ion-input formControlName="number" label="Número" [qMask]="isExtension() ? undefined : 'phone'" />
 */
@Directive({ selector: 'ion-input[qMask]' })
export class MaskDirective {
  readonly qMask = input.required<Mask | undefined>();

  constructor() {
    const element = inject<ElementRef<HTMLIonInputElement>>(ElementRef).nativeElement;
    // Before the field itself reads the text.
    element.addEventListener('input', event => this.layOut(event.target as HTMLInputElement), { capture: true });

    const field = inject(NgControl, { optional: true });
    let first = true;
    effect(() => {
      const mask = this.qMask();
      if (typeof mask !== 'function') element.inputmode ??= mask && (keyboards[mask] ?? 'numeric');
      if (mask && !first && field?.value) field.control!.setValue(applyMask(mask, String(field.value)));
      first = false;
    });
  }

  private layOut(field: HTMLInputElement) {
    const mask = this.qMask();
    const text = mask ? applyMask(mask, field.value) : field.value;
    if (text === field.value) return;
    const caret = field.selectionStart ?? field.value.length;
    const before = caret < field.value.length ? (field.value.slice(0, caret).match(kept)?.length ?? 0) : Infinity;
    field.value = text;
    const place = before ? ([...text.matchAll(kept)][before - 1]?.index ?? text.length) + 1 : 0;
    field.setSelectionRange(place, place);
  }
}
