import type { Portal } from '@/app/records';
import { tabsOf } from './tabs';

const on = { show: true };
const off = { show: false };

/** The pages of a portal's tabs; showcases in brackets. */
const tabs = (portal?: Partial<Portal>) =>
  tabsOf(portal && ({ modules: {}, ...portal } as Portal))
    .map(({ page, showcase }) => (showcase ? `(${page.replace('product-led-growth-', '')})` : page))
    .join(' ');

const listing = (...bottom_navigation: string[]) => ({ app_config: { shortcuts: { bottom_navigation } } });

test.each<[string, Partial<Portal> | undefined, string]>([
  ['no portal', undefined, 'home-default'],
  ['no modules', { modules: null }, 'home-default (booking) (send-message) (billing)'],
  ['an empty list', listing(), 'home-default'],
  ['shortcuts without their list', { app_config: { shortcuts: {} }, modules: { message: on } }, 'home-default'],
  [
    'the order of the list',
    { ...listing('billing', 'users_registrations', 'message'), modules: { message: on, billing: on } },
    'home-default messages users-registrations billing',
  ],
  [
    'modules that are off',
    {
      ...listing('message', 'billing', 'gatekeeper', 'camera'),
      modules: { message: off, camera: { show_publicity: true } },
    },
    'home-default (send-message) (camera) (billing)',
  ],
  [
    'a cooperative',
    { ...listing('booking', 'users_registrations'), type: 'Cooperative', modules: { booking: on } },
    'home-default users-registrations',
  ],
  [
    'no shortcuts at all',
    { modules: { booking: on, gatekeeper: { show: true, show_publicity: true } } },
    'home-default (booking) (send-message) (gatekeeper) (billing)',
  ],
])('the tabs with %s', (_, portal, expected) => {
  expect(tabs(portal)).toBe(expected);
});
