/*
 * Checks whoCanAccess against a table in which each row gives a level, the expected text and,
 * where needed, fields that replace the shared lists.
 */
import type { PortalDocument } from './records';
import { whoCanAccess } from './who-can-access';

const lists = {
  profiles: ['Proprietário', 'Inquilino'],
  groups: [{ id_group: 1, name: 'Conselho' }],
  users: [
    { id_user: 1, name: 'Ana' },
    { id_user: 2, name: 'Bia' },
  ],
  divisions: [{ id_division: 1, name: 'Torre Ipê' }],
  who_can_access: ['Síndico', 'Administradora'],
};

it.each<[string, string, Partial<PortalDocument>?]>([
  ['profile', 'Proprietário, Inquilino'],
  ['profile', 'Proprietário, Inquilino', { groups: '', users: '', divisions: '' }],
  ['administration', 'Conselho'],
  ['user', 'Ana, Bia'],
  ['division', 'Torre Ipê'],
  ['manager', 'Síndico'],
  ['manager', '', { who_can_access: [] }],
  ['user', '', { users: null }],
  ['other', ''],
  ['user', '', { access_level: null }],
])('names who can access a document of level "%s": "%s"', (code, names, fields) => {
  // The row's fields are spread last, so the access_level of null in the last row wins over the
  // level built here from its code.
  const document = { id_document: 1, name: 'Ata', access_level: { code, label: '' }, ...lists };
  expect(whoCanAccess({ ...document, ...fields })).toBe(names);
});
