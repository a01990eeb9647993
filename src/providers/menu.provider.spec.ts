import { TestBed } from '@angular/core/testing';
import { findPage } from '@/app/pages';
import type { Portal, ServiceModule, User } from '@/app/records';
import { MenuProvider } from './menu.provider';
import { SessionProvider } from './session.provider';

const on = { show: true };
const service = (name: string, position: 'top' | 'bottom') => ({ name, position, type: 'api' }) as ServiceModule;

async function pagesOf(portal?: Partial<Portal>, user: Partial<User> = {}) {
  const session = TestBed.inject(SessionProvider);
  await session.registerUser(user as User, true);
  if (portal) await session.registerPortal({ nomenclatures: { user_plural: 'Moradores' }, ...portal } as Portal);
  return TestBed.inject(MenuProvider).pages();
}

test('the menu follows the portal: its modules, its order, its own words and services', async () => {
  const pages = await pagesOf(
    {
      modules: {
        users: on,
        message: on,
        booking: on,
        camera: on,
        billing: { show: false },
        service_modules: [service('A', 'top'), service('B', 'top'), service('C', 'bottom')],
      } as Portal['modules'],
      app_config: {
        module_order: [
          { code: 'camera', order: 2 },
          { code: 'booking', order: 1 },
          { code: 'message', order: 0 },
        ],
      },
    },
    { has_real_estate: true },
  );
  // The order names pages, and the page of the messages has another name than their module.
  expect(pages.map(({ page, title }) => page || title)).toEqual([
    'B',
    'A',
    'booking',
    'camera',
    'real-estate-user',
    'user-unit',
    'messages',
    'C',
  ]);
  expect(pages.find(({ page }) => page === 'user-unit')?.title).toBe('Moradores');
});

test.each([
  [undefined, []],
  ['package', ['package']],
  ['smart_locker', ['smart_locker']],
  ['split_modules', ['package', 'smart_locker']],
] as const)('correspondence with the view mode %s', async (view_mode, types) => {
  const pages = await pagesOf({ modules: { package: { show: true, view_mode } } });
  expect(pages.map(({ params }) => params)).toEqual(types.map(type => ({ type, view_mode })));
});

test('a notification may open each page of the menu', () => {
  const offered = { show: true, view_mode: 'package' };
  const offerAll = { get: (_: object, code: string) => (code === 'service_modules' ? [] : offered) };
  const portal = { nomenclatures: {}, modules: new Proxy({}, offerAll) };
  const session = { current: () => ({ user: { has_real_estate: true }, portal }) };
  TestBed.configureTestingModule({ providers: [{ provide: SessionProvider, useValue: session }] });
  const pages = TestBed.inject(MenuProvider).pages();
  expect(pages.length).toBeGreaterThan(20);
  expect(pages.filter(({ page }) => !findPage(page as string)?.notification)).toEqual([]);
});
