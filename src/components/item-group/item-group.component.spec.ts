import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { ItemGroup } from './item-group.component';

const needed = () => new FormControl('', Validators.required);
const build = () =>
  new FormGroup({
    name: needed(),
    period: new FormGroup({ end: needed() }),
    documents: new FormGroup({ cpf: needed(), rg: needed() }),
    twice: needed(),
    custom_form: new FormGroup({
      values: new FormGroup({ key: needed(), twice: new FormControl('x', Validators.email) }),
    }),
  });

@Component({
  imports: [ItemGroup, ReactiveFormsModule],
  template: `
    <form [formGroup]="form()">
      @for (name of names; track name) {
        <q-item-group [name]="name" [jsonLogicMessages]="messages" />
      }
    </form>
  `,
})
class Page {
  readonly form = signal(build());
  readonly names = ['name', 'end', 'documents', 'key', 'twice', 'unknown', undefined];
  readonly messages = [
    { field: 'name', type: 'warning', message: 'Confira o nome.' },
    { field: 'key', type: 'notice', message: 'Vai para a portaria.' },
    { field: 'name', type: 'error', message: 'O nome é muito curto.' },
  ];
}

describe('the group of a field', () => {
  async function show() {
    const page = TestBed.createComponent(Page);
    /** The invalid fields, with what is said of each. */
    const invalid = async () => {
      await page.whenStable();
      const groups = [...(page.nativeElement as HTMLElement).querySelectorAll('q-item-group')];
      const errors = groups.map(group => [...group.querySelectorAll('q-item-error p')].map(p => p.textContent).join());
      const marked = groups.map(group => !!group.querySelector('.q-invalid'));
      expect(errors.map(Boolean)).toEqual(marked);
      return Object.fromEntries(
        page.componentInstance.names.map((name, i) => [name, errors[i]]).filter((_, i) => marked[i]),
      );
    };
    await page.whenStable();
    return { page, form: page.componentInstance.form, invalid };
  }

  const all = { name: 'required', end: 'required', documents: 'required', key: 'required', twice: 'required,email' };

  it('marks a field once it was changed, wherever the form keeps it', async () => {
    const { form, invalid } = await show();
    expect(await invalid()).toEqual({});
    form().controls.period.controls.end.markAsDirty();
    form().controls.documents.controls.rg.markAsDirty();
    expect(await invalid()).toEqual({ end: 'required', documents: 'required' });
    form().controls.period.controls.end.setValue('10/10/2026');
    expect(await invalid()).toEqual({ documents: 'required' });
  });

  it('marks every invalid field of a form to send, none without a control, and none after a reset', async () => {
    const { form, invalid } = await show();
    form().markAllAsDirty();
    expect(await invalid()).toEqual(all);
    form().reset();
    expect(await invalid()).toEqual({});
  });

  it('follows the page to another form', async () => {
    const { form, invalid } = await show();
    const next = build();
    form.set(next);
    expect(await invalid()).toEqual({});
    next.markAllAsDirty();
    expect(await invalid()).toEqual(all);
  });

  it("shows the rules' messages for its own field", async () => {
    const { page } = await show();
    const [first, second] = (page.nativeElement as HTMLElement).querySelectorAll('q-json-logic-message');
    expect(
      [...first!.querySelectorAll('p')].map(p => [p.dataset.type, !!p.querySelector('ion-icon'), p.textContent.trim()]),
    ).toEqual([
      ['warning', true, 'Confira o nome.'],
      ['error', false, 'O nome é muito curto.'],
    ]);
    expect(second!.textContent.trim()).toBe('');
  });
});
