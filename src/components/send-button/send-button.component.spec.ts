import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { PageProvider } from '@/providers/page.provider';
import { SendButton } from './send-button.component';

@Component({
  imports: [ReactiveFormsModule, SendButton],
  template: `
    <form [formGroup]="form" (ngSubmit)="submit()">
      <q-send-button [disabled]="disabled()" />
      @if (more()) {
        <q-send-button labelOriginal="Buscar" />
      }
    </form>
  `,
})
class Page {
  readonly form = new FormGroup({ name: new FormControl('') });
  readonly disabled = signal(false);
  readonly more = signal(true);
  readonly submit = vi.fn();
}

describe('the send button', () => {
  async function show(disabled = false) {
    const page = TestBed.createComponent(Page);
    const { disabled: bound, more, submit } = page.componentInstance;
    bound.set(disabled);
    document.body.append(page.nativeElement as HTMLElement);
    await page.whenStable();
    const provider = TestBed.inject(PageProvider);
    submit.mockImplementation(() => provider.currentSendButton!.lock('Aguarde...'));
    const state = async () => {
      await page.whenStable();
      const buttons = [...document.querySelectorAll('ion-button')];
      return buttons.map(button => (button.disabled ? '-' : '') + button.textContent.trim());
    };
    return {
      bound,
      more,
      submit,
      provider,
      state,
      press: (i: number) => document.querySelectorAll('ion-button')[i]!.click(),
    };
  }

  afterEach(() => document.body.replaceChildren());

  it('is locked alone of several, and keeps to what the page says of it', async () => {
    const { bound, provider, state, press } = await show();
    press(1);
    expect(await state()).toEqual(['common.send', '-Aguarde...']);
    provider.currentSendButton!.unlock();
    press(0);
    expect(await state()).toEqual(['-Aguarde...', 'Buscar']);
    bound.set(true);
    provider.currentSendButton!.unlock();
    expect(await state()).toEqual(['-common.send', 'Buscar']);
  });

  it('is disabled from the start when the page says so', async () => {
    const { state } = await show(true);
    expect(await state()).toEqual(['-common.send', 'Buscar']);
  });

  it('takes the form that Enter sends, once', async () => {
    const { more, submit, state } = await show();
    more.set(false);
    await state();
    document.querySelector('form')!.requestSubmit();
    document.querySelector('form')!.requestSubmit();
    expect(submit).toHaveBeenCalledOnce();
    expect(await state()).toEqual(['-Aguarde...']);
  });

  it('is forgotten once it is gone, and takes no other with it', async () => {
    const { more, provider, state, press } = await show();
    press(0);
    const pressed = provider.currentSendButton;
    more.set(false);
    await state();
    expect(provider.currentSendButton).toBe(pressed);
    TestBed.resetTestingModule();
    expect(provider.currentSendButton).toBeUndefined();
  });
});
