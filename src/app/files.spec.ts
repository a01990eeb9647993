import { fileName } from './files';

it.each([
  ['Ata de março.pdf', 'Ata de março.pdf'],
  ['../../databases/session.db', 'session.db'],
  ['C:\\boletos\\12/2026.pdf', '2026.pdf'],
  ['.htaccess', 'htaccess'],
  ['Conta: luz?\n.pdf', 'Conta_ luz__.pdf'],
  ['https://files.example.com/..', 'arquivo'],
])('a download named %j becomes the file %j in the app’s own folder', (name, file) => {
  expect(fileName(name)).toBe(file);
});
