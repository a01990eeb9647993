import { HttpErrorResponse } from '@angular/common/http';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject, of, throwError } from 'rxjs';
import { Nav } from '@/app/nav';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { MessageProvider } from '../message/message.provider';
import type { Message } from '../message/records';
import { TaskSection } from './task-section.component';

const nodes = {
  ROOT: { nodes: ['note'] },
  note: { type: { resolvedName: 'ShortTextField' }, props: { visible: true, label: 'Observação' } },
};

const task = (custom_fields: Record<string, unknown>): Message => ({
  id_message: 1,
  is_responsible: true,
  step: { id_step: 2, order: 2, name: 'Triagem' },
  steps_can_move_to: [
    { id_step: 1, order: 1, name: 'Pedido', active: true },
    { id_step: 3, order: 3, name: 'Execução', active: true },
    { id_step: 4, order: 4, name: 'Concluído', active: true, option_move: 'automation' },
  ],
  custom_form: { id_form: 7, id_flow: 3, data: JSON.stringify(nodes) },
  task: { id_task: 5, flow: { id_flow: 3 }, custom_fields },
});

@Component({
  imports: [TaskSection],
  template: `<q-task-section [message]="message()" />`,
})
class Page {
  readonly message = signal(task({ note: 'a' }));
}

describe("the section of a message's task", () => {
  async function show() {
    const getSingle = () => of({ value: fixture.componentInstance.message() });
    const requests = { updateTaskForm: vi.fn(), moveTaskTo: vi.fn(() => of({})), getSingle };
    const pageProvider = {
      showError: vi.fn(),
      showToast: vi.fn(),
      waiting: () => ({ close: () => Promise.resolve() }),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: Nav, useValue: {} },
        { provide: MessageProvider, useValue: requests },
        { provide: PageProvider, useValue: pageProvider },
      ],
    });
    const fixture = TestBed.createComponent(Page);
    const element = fixture.nativeElement as HTMLElement;
    const settled = async () => {
      await new Promise(resolve => setTimeout(resolve));
      await fixture.whenStable();
    };
    await settled();
    const field = element.querySelector('ion-input')!;
    const type = (value: string) => field.dispatchEvent(new CustomEvent('ionInput', { detail: { value } }));
    const buttons = [...element.querySelectorAll('ion-button')];
    const leave = () => fixture.destroy();
    return {
      ...requests,
      ...pageProvider,
      ...fixture.componentInstance,
      element,
      field,
      type,
      buttons,
      settled,
      leave,
    };
  }

  it('saves what has just been typed before the task moves, once for all taps until the next step is there', async () => {
    const { type, buttons, settled, updateTaskForm, moveTaskTo, message } = await show();
    expect(buttons.map(({ textContent }) => textContent.trim())).toEqual(['Pedido', 'Execução']);
    const saved = new Subject();
    updateTaskForm.mockReturnValue(saved);
    type('ab');
    buttons[1]!.click();
    buttons[1]!.click();
    await settled();
    expect(updateTaskForm.mock.calls.map(([, key, value]) => [key, value])).toEqual([['note', 'ab']]);
    expect(moveTaskTo).not.toHaveBeenCalled();
    // An older answer arrives.
    message.set(task({ note: 'a' }));
    await settled();
    saved.next('ab');
    saved.complete();
    await settled();
    expect(moveTaskTo).toHaveBeenCalledExactlyOnceWith(expect.anything(), 3);

    buttons[1]!.click();
    await settled();
    expect(moveTaskTo).toHaveBeenCalledOnce();
    message.set(task({ note: 'ab' }));
    await settled();
    buttons[1]!.click();
    await settled();
    expect(moveTaskTo).toHaveBeenCalledTimes(2);
  });

  it('stays at its step when a field is refused, and says why at the field', async () => {
    const { type, buttons, settled, updateTaskForm, moveTaskTo, element } = await show();
    updateTaskForm.mockReturnValue(throwError(() => ({ error: { errors: { note: ['Curto demais.'] } } })));
    type('b');
    buttons[1]!.click();
    await settled();
    expect(moveTaskTo).not.toHaveBeenCalled();
    expect(element.querySelector('.q-invalid')).not.toBeNull();
    expect(element.querySelector('q-json-logic-message')!.textContent).toContain('Curto demais.');
  });

  it.each<[what: string, errors: object[], sent: number, told: number, signsOut?: boolean]>([
    ['sends once more what could not be saved', [{ status: 0 }, { status: 0 }], 2, 1],
    ['ends the session when the token is refused then', [{ status: 0 }, { status: 401 }], 2, 2],
    ['does not repeat what the platform has refused', [{ error: { errors: { note: ['Curto demais.'] } } }], 1, 1],
    ['sends nothing after a sign-out', [{ status: 0 }], 1, 1, true],
  ])('%s when the user leaves the page', async (_, errors, sent, told, signsOut) => {
    const { type, field, settled, leave, updateTaskForm, showError } = await show();
    for (const error of errors) updateTaskForm.mockReturnValueOnce(throwError(() => new HttpErrorResponse(error)));
    type('b');
    field.dispatchEvent(new Event('ionBlur'));
    await settled();
    expect(showError).toHaveBeenCalledOnce();
    if (signsOut) await TestBed.inject(SessionProvider).clearSession();
    leave();
    await settled();
    expect([updateTaskForm.mock.calls.length, showError.mock.calls.length]).toEqual([sent, told]);
  });

  it.each<[what: string, held: string, sent: string[]]>([
    ['sends the last one once more', 'a', ['b', 'c', 'c']],
    ['sends it also where the first one had arrived after all', 'b', ['b', 'c', 'c']],
    ['leaves alone what somebody else has written', 'x', ['b', 'c']],
  ])('after two texts that could not be saved %s', async (_, held, sent) => {
    const { type, field, element, message, settled, leave, updateTaskForm } = await show();
    updateTaskForm.mockReturnValue(throwError(() => new HttpErrorResponse({ status: 0 })));
    for (const text of ['b', 'c']) {
      type(text);
      field.dispatchEvent(new Event('ionBlur'));
      await settled();
    }
    message.set(task({ note: held }));
    await settled();
    expect(element.querySelector('ion-input')!.value).toBe('c');
    // A look into the field changes nothing.
    if (held === 'x') field.dispatchEvent(new Event('ionBlur'));
    leave();
    await settled();
    expect(updateTaskForm.mock.calls.map(([, , value]) => value as string)).toEqual(sent);
  });

  it('keeps what has been typed when the message changes or is loaded anew', async () => {
    const { type, field, message, settled, updateTaskForm } = await show();
    updateTaskForm.mockReturnValue(of('ab'));
    type('ab');
    field.dispatchEvent(new Event('ionBlur'));
    await settled();
    message.update(message => ({ ...message, is_user_starred: true }));
    await settled();
    expect(field.value).toBe('ab');
    type('abc');
    message.set(task({ note: 'x' }));
    await settled();
    expect(field.value).toBe('abc');
    expect(field.isConnected).toBe(true);
  });
});
