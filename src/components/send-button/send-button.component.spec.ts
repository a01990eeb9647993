/*
 * Tests the send button inside a real form with two of them, together with the provider that
 * remembers which one was pressed. The page's submit handler locks that current button, as a page
 * does while it sends. The state of the buttons is read as a list of labels, where a leading "-"
 * marks one that is locked or disabled.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { PageProvider } from '@/providers/page.provider';
import { ItemGroup } from '../item-group/item-group.component';
import { SendButton } from './send-button.component';

@Component({
  imports: [ItemGroup, ReactiveFormsModule, SendButton],
  template: `
    <form [formGroup]="form" (ngSubmit)="submit()">
      <q-item-group name="name"><input formControlName="name" /></q-item-group>
      <q-send-button [disabled]="disabled()" />
      @if (more()) {
        <q-send-button labelOriginal="Buscar" />
      }
    </form>
  `,
})
class Page {
  /**
   * Empty and required, so the form is invalid throughout. The button doesn't hold back an invalid
   * form, which is why submit still runs in the tests where it is enabled.
   */
  readonly form = new FormGroup({ name: new FormControl('', Validators.required) });
  readonly disabled = signal(false);
  readonly more = signal(true);
  readonly submit = vi.fn();
}

describe('the send button', () => {
  async function show(disabled = false) {
    const page = TestBed.createComponent(Page);
    const { disabled: bound, more, submit } = page.componentInstance;
    bound.set(disabled);
    // A form is submitted, and a field takes focus, only while it is in the document.
    document.body.append(page.nativeElement as HTMLElement);
    await page.whenStable();
    const provider = TestBed.inject(PageProvider);
    // Relies on the button having made itself the current one before ngSubmit fires; otherwise
    // there would be nothing to lock.
    submit.mockImplementation(() => provider.currentSendButton!.lock('Aguarde...'));
    const state = async () => {
      await page.whenStable();
      const buttons = [...document.querySelectorAll('ion-button')];
      // A lock disables the inner button itself, while the page's own disabled input merely sets
      // aria-disabled on the host, so that a tap still arrives.
      const isPale = (button: HTMLIonButtonElement) =>
        button.disabled || !!button.closest('q-send-button[aria-disabled]');
      return buttons.map(button => (isPale(button) ? '-' : '') + button.textContent.trim());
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

  // The helpers search the whole document, so buttons left from one test would be counted in the
  // next.
  afterEach(() => document.body.replaceChildren());

  it('is locked alone of several, and keeps to what the page says of it', async () => {
    const { bound, provider, state, press } = await show();
    press(1);
    expect(await state()).toEqual(['common.send', '-Aguarde...']);
    provider.currentSendButton!.unlock();
    press(0);
    expect(await state()).toEqual(['-Aguarde...', 'Buscar']);
    // Disabled while still locked: once unlocked, the button has its label back but stays pale.
    bound.set(true);
    provider.currentSendButton!.unlock();
    expect(await state()).toEqual(['-common.send', 'Buscar']);
  });

  it('sends nothing while it is disabled, and shows what is missing', async () => {
    const { provider, state, submit, press } = await show(true);
    expect(await state()).toEqual(['-common.send', 'Buscar']);
    expect(document.querySelector('.q-invalid')).toBeNull();
    // The tap makes this button the current one, and the submit handler stops the event, clears
    // that again and leads the user to the field.
    press(0);
    expect(await state()).toEqual(['-common.send', 'Buscar']);
    expect(document.activeElement).toBe(document.querySelector('.q-invalid'));
    expect(submit).not.toHaveBeenCalled();
    // What is sent next has nothing to do with it.
    expect(provider.currentSendButton).toBeUndefined();
  });

  it('takes the form that Enter sends, once', async () => {
    const { more, submit, state } = await show();
    more.set(false);
    await state();
    // Submits without a click, as Enter does, so the first button has to register itself.
    document.querySelector('form')!.requestSubmit();
    // Follows at once, before anything is rendered: the lock's label stops it, not the look of the
    // button.
    document.querySelector('form')!.requestSubmit();
    expect(submit).toHaveBeenCalledOnce();
    expect(await state()).toEqual(['-Aguarde...']);
  });

  it('is forgotten once it is gone, and takes no other with it', async () => {
    const { more, provider, state, press } = await show();
    press(0);
    const pressed = provider.currentSendButton;
    // Removes the second button while the first is current. A destroyed button clears the provider
    // only if it is the current one itself.
    more.set(false);
    await state();
    expect(provider.currentSendButton).toBe(pressed);
    // Destroys the page and with it the pressed button, which now clears its own entry.
    TestBed.resetTestingModule();
    expect(provider.currentSendButton).toBeUndefined();
  });
});
