/*
 * Checks how the menu of an installed integration becomes entries for the portal: the token in the
 * addresses, the wording of titles, the parameters, and which entries are dropped.
 */
import type { Install, InstallEntry, Portal } from '@/app/records';
import { menuOf } from './install-menu';

const portal = { nomenclatures: { user_plural: 'Moradores' } } as Portal;

/**
 * Runs a menu with a single entry through `menuOf`. `found` is undefined when that entry was
 * dropped.
 */
function entry(menu: InstallEntry, address?: string, token = 'a/b') {
  const install: Install = { uuid: '1', id_portal: 7, token, application: { configuration: { menu: [menu] } } };
  if (address) install.application!.pages = { logs: address };
  const [found] = menuOf(install, portal)!;
  return { found, install };
}

// The slash in the token must come out as %2F, the parameter must stand before the anchor, and an
// address that already has one stays as it is.
it.each([
  ['https://door.example/logs', 'https://door.example/logs?__apptoken=a%2Fb'],
  ['https://door.example/logs?day=1', 'https://door.example/logs?day=1&__apptoken=a%2Fb'],
  ['https://door.example/?day=1#/logs', 'https://door.example/?day=1&__apptoken=a%2Fb#/logs'],
  ['https://door.example/?__apptoken=x', 'https://door.example/?__apptoken=x'],
])('the page %s knows the installation', (address, expected) => {
  expect(entry({ title: 'Registros', external: { page: 'logs' } }, address).found?.external).toBe(expected);
});

it('makes ready what the installed application declares', () => {
  const page = entry({ page: 'users', title: '[nomenclature] e [nomenclature]', params: { id: 1 } });
  expect(page.found).toMatchObject({ title: 'Moradores e Moradores', params: { install: page.install, id_portal: 7 } });
  // The entry's own `id` is gone: the parameters are replaced, not merged.
  expect(Object.keys(page.found!.params!)).toEqual(['install', 'id_portal']);
  expect(entry({ title: 'Site', external: 'https://door.example' }).found?.external).toBe('https://door.example');
  // Dropped, as no address is known for the page; the next one lacks a title.
  expect(entry({ title: 'Registros', external: { page: 'logs' } }).found).toBeUndefined();
  expect(entry({ page: 'users' }).found).toBeUndefined();
  // Without a menu the result is undefined, not an empty list.
  expect(menuOf({ uuid: '1', application: { configuration: null } }, portal)).toBeUndefined();
});
