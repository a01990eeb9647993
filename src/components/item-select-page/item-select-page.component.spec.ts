/*
 * Checks that the field's text follows both the record handed back by the other page and the value
 * in the form. A small page holds the field in a reactive form and the opening of the modal is
 * replaced by a promise. One field goes through all steps in order, so each expectation rests on
 * the state that the step before it left.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { Navigation } from '@/app/navigation';
import { ItemSelectPage } from './item-select-page.component';

@Component({
  imports: [ItemSelectPage, ReactiveFormsModule],
  template: `
    <form [formGroup]="form">
      <q-item-select-page name="id_user" textField="label" label="Pessoa" component="user-unit-view-from-unit" />
    </form>
  `,
})
class Page {
  readonly form = new FormGroup({ id_user: new FormControl<number | null>(null) });
}

it('shows the record that was chosen on the other page for as long as the form holds it', async () => {
  const page = TestBed.createComponent(Page);
  const { form } = page.componentInstance;
  const text = async () => {
    await page.whenStable();
    return (page.nativeElement as HTMLElement).querySelector('.text')!.textContent;
  };
  const open = vi.spyOn(TestBed.inject(Navigation), 'openModal');
  const choose = async (record?: object) => {
    // The field reads nothing but `closed` of what it gets here. Undefined plays a modal that was
    // left without a choice.
    open.mockReturnValue({ closed: Promise.resolve(record) } as never);
    (page.nativeElement as HTMLElement).querySelector('button')!.click();
    return text();
  };

  expect(await text()).toBe('');
  // An empty label falls back to the record's name.
  expect(await choose({ id_user: 7, name: 'Ana Souza', label: null })).toBe('Ana Souza');
  expect(await choose({ id_user: 7, name: 'Ana Souza', label: 'Ana Souza - 32' })).toBe('Ana Souza - 32');
  expect(form.value).toEqual({ id_user: 7 });
  // Without a record the field returns early, so its text and value stay.
  expect(await choose()).toBe('Ana Souza - 32');
  form.setValue({ id_user: null });
  expect(await text()).toBe('');
  await choose({ id_user: 7, name: 'Ana Souza' });
  // The kept record still says 7 while the control says 8, so the text goes.
  form.setValue({ id_user: 8 });
  expect(await text()).toBe('');
});
