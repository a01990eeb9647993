/*
 * Draws two list pages that differ in one thing, whether the page around them listens to
 * `itemsAction`, and counts the buttons in their rows. Each list asks for its first page over the
 * mocked HTTP backend and gets one record.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Nav } from '@/app/nav';
import { ListPage } from './list-page.component';

@Component({
  imports: [ListPage],
  template: `
    <q-list-page title="Avisos" api="notice" [config]="config" />
    <q-list-page title="Contas" api="bill" [config]="config" (itemsAction)="tap()" />
  `,
})
class Page {
  readonly config = { item: { title: 'name', iconRight: 'time' } } as const;
  tap = vi.fn();
}

it('makes buttons of its rows only where a tap does something', async () => {
  // This observer never reports anything. The rows appear all the same, because the first block of
  // a list is drawn without waiting to be seen.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe() {}
      unobserve() {}
      disconnect() {}
    },
  );
  const nav = { exit: () => null, loads: new Set(), returns: new Set(), element: document.createElement('div') };
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), { provide: Nav, useValue: nav }],
  });
  const fixture = TestBed.createComponent(Page);
  fixture.detectChanges();
  for (const path of ['notice', 'bill']) {
    const http = TestBed.inject(HttpTestingController);
    // `expectOne` throws until the request has been made, so `waitFor` tries it again.
    (await vi.waitFor(() => http.expectOne(`/v1/${path}?page=1`))).flush([{ name: 'Ana' }]);
  }
  const rows = () => [...(fixture.nativeElement as HTMLElement).querySelectorAll('q-list-row')];
  await vi.waitFor(() => expect(rows()).toHaveLength(2));
  // Only the second list has a subscriber to its taps. The icon has no label, so it adds no
  // button.
  expect(rows().map(row => row.querySelectorAll('button, [role=button]').length)).toEqual([0, 1]);
});
