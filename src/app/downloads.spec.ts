import { Directory, Filesystem } from '@capacitor/filesystem';
import { SessionEnded } from '@/providers/api.provider';
import { deleteDownloads, fileName, openDownload } from './downloads';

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

it('a downloaded file is opened, and gone once the session ends, also when it arrives after that', async () => {
  const fetch = vi.spyOn(window, 'fetch').mockImplementation(() => Promise.resolve(new Response('%PDF')));
  const open = vi.spyOn(window, 'open').mockReturnValue({} as Window);
  const downloads = { path: 'downloads', directory: Directory.Cache };
  await openDownload({ url: 'https://files.example.com/1', original_name: 'Ata.pdf' }, () => true);
  await openDownload({ url: 'https://files.example.com/2', original_name: 'Boleto.pdf' }, () => false);
  expect(open).toHaveBeenCalledOnce();
  expect((await Filesystem.readdir(downloads)).files.map(({ name }) => name)).toEqual(['Ata.pdf']);
  await deleteDownloads();
  await deleteDownloads();
  await expect(Filesystem.readdir(downloads)).rejects.toThrow();
  // Nobody needs to hear any more of one that fails.
  fetch.mockRejectedValue(new TypeError('Failed to fetch'));
  await expect(openDownload({ url: 'https://files.example.com/3' }, () => false)).rejects.toThrow(SessionEnded);
});
