import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Doors } from './doors.component';
import type { AccessControlDevice } from './records';

@Component({
  imports: [Doors],
  template: `<q-doors swipe [doors]="doors()" />`,
})
class Page {
  readonly doors = signal<AccessControlDevice[]>([]);
}

it('keeps a row with its door when the doors are loaded anew, and leaves none without a name', async () => {
  const page = TestBed.createComponent(Page);
  const show = async (...doors: Partial<AccessControlDevice>[]) => {
    page.componentInstance.doors.set(doors.map(door => ({ id_device: 12, name_device: 'Portão', ...door })));
    await page.whenStable();
    return [...(page.nativeElement as HTMLElement).querySelectorAll('ion-item')];
  };
  const [gate] = await show({});
  const [garage, same] = await show({ id_device: 7, name_device: '', name_original: 'Garagem' }, { state: 'open' });
  expect(same).toBe(gate);
  expect(garage!.textContent).toContain('Garagem');
});
