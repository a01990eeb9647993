import { HttpErrorResponse } from '@angular/common/http';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { UserError } from '@/app/texts';
import { PageProvider } from '@/providers/page.provider';
import { Pending } from './pending.component';

@Component({ imports: [Pending], template: `<q-pending [of]="bills" refused="Peça outro" />` })
class Page {
  readonly bills = { isLoading: signal(false), error: signal<unknown>(undefined), reload: vi.fn() };
}

const answer = (status: number) => new HttpErrorResponse({ status, error: { description: 'Não' } });

it.each<[string, unknown, string, string]>([
  ['there is nothing', undefined, 'happy', ''],
  ['the connection is gone', new HttpErrorResponse({ status: 0 }), 'cloud-offline', 'common.retry'],
  ['the platform is out of order', answer(503), 'cloud-offline', 'common.retry'],
  ['the platform refuses', answer(403), 'alert-circle', 'Peça outro'],
  ['the app knows better', new UserError('Não'), 'alert-circle', 'Peça outro'],
])('offers to try again unless that is of no use: when %s', (_, error, icon, offered) => {
  TestBed.configureTestingModule({ providers: [{ provide: PageProvider, useValue: {} }] });
  const fixture = TestBed.createComponent(Page);
  fixture.componentInstance.bills.error.set(error);
  fixture.detectChanges();
  const shown = (fixture.nativeElement as HTMLElement).querySelector('q-empty')!;
  expect(shown.querySelector('ion-icon')!.name).toBe(icon);
  shown.querySelector('p')?.remove();
  expect(shown.textContent.trim()).toBe(offered);
});
