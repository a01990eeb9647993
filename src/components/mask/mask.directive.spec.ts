import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { MaskDirective } from './mask.directive';
import type { Mask } from './masks';

@Component({
  imports: [IonInput, MaskDirective, ReactiveFormsModule],
  template: `<ion-input [formControl]="control" [qMask]="mask()" />`,
})
class Page {
  readonly control = new FormControl('');
  readonly mask = signal<Mask | undefined>('cpf');
}

describe('a field with a mask', () => {
  async function show(mask?: Mask) {
    const page = TestBed.createComponent(Page);
    page.componentInstance.mask.set(mask);
    document.body.append(page.nativeElement as HTMLElement);
    const input = await vi.waitUntil(() => document.querySelector('input'));
    /** Types a text in the place of "|", as the phone does, and shows where the caret is then. */
    const type = (text: string) => {
      input.value = text.replace('|', '');
      input.setSelectionRange(text.indexOf('|'), text.indexOf('|'));
      input.dispatchEvent(new InputEvent('input', { bubbles: true }));
      const caret = input.selectionStart!;
      return `${input.value.slice(0, caret)}|${input.value.slice(caret)}`;
    };
    return { ...page.componentInstance, page, input, type };
  }

  afterEach(() => document.body.replaceChildren());

  it.each<[string, Mask, string, string]>([
    ['stays at the end', 'cpf', '123.4567|', '123.456.7|'],
    ['stays behind the digit that was typed', 'cpf', '129|3.456.789-09', '129|.345.678-90'],
    ['moves back over a separator that was deleted', 'cpf', '123|456.789-09', '123|.456.789-09'],
    ['stays behind a comma', 'money', '12,|34', '12,|34'],
    ['stays behind a minus', 'money', '-|1234', '-|1.234'],
  ])('the caret %s', async (_, mask, typed, shown) => {
    const { control, type } = await show(mask);
    expect(type(typed)).toBe(shown);
    expect(control.value).toBe(shown.replace('|', ''));
  });

  it('leaves what is there as it is when the mask changes, until the user goes on', async () => {
    const { control, mask, page, type } = await show();
    type('+1 415 555 2671|');
    mask.set('phone');
    await page.whenStable();
    expect(control.value).toBe('+1 415 555 2671');
    mask.set('cpf');
    await page.whenStable();
    expect(control.value).toBe('+1 415 555 2671');
    type('1|1987654321');
    expect(control.value).toBe('119.876.543-21');
  });
});
