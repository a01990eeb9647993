import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Navigation } from '@/app/navigation';
import { FilesProvider } from './files.provider';

const ata = { name: 'Ata.pdf', url: 'https://arquivos.test/ata.pdf' };
const rules = { name: 'Regimento.pdf', url: 'https://arquivos.test/regimento.pdf' };
const lost = { name: 'Sem endereço.pdf' };
const pool = { name: 'Piscina', is_image: true, url: 'https://arquivos.test/piscina.jpg' };
const draft = { name: 'Rascunho', content: 'data:image/png;base64,AA==', url: 'https://arquivos.test/antigo.png' };

describe('opening attachments', () => {
  const modal = vi.fn(() => ({ shown: Promise.resolve(true) }));
  const open = vi.fn<typeof window.open>(() => ({}) as Window);
  let files: FilesProvider;

  beforeEach(() => {
    vi.clearAllMocks();
    vi.stubGlobal('open', open);
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), { provide: Navigation, useValue: { modal } }],
    });
    files = TestBed.inject(FilesProvider);
  });

  it('opens at once what needs no choice', async () => {
    await files.openFiles([]);
    await files.openFiles([lost]);
    expect(modal).not.toHaveBeenCalled();
    expect(open).not.toHaveBeenCalled();

    await files.openFiles([ata]);
    expect(open.mock.calls.map(([url]) => url)).toEqual([ata.url]);
    await files.openFiles([pool, draft]);
    const shown = [
      { name: pool.name, url: pool.url },
      { name: draft.name, src: draft.content },
    ];
    expect(modal.mock.calls).toEqual([['image-gallery', { files: shown, first: 0 }]]);
  });

  it('has the user choose among several', async () => {
    const choose = async (...buttons: string[]) => {
      await vi.waitUntil(() => !document.querySelector('ion-alert'));
      const done = files.openFiles([rules, pool, draft]);
      const alert = await vi.waitUntil(() => document.querySelector('ion-alert:not(.overlay-hidden)'));
      for (const text of buttons)
        [...alert.querySelectorAll('button')].find(({ textContent }) => textContent === text)!.click();
      await done;
    };
    // Without a choice the question stays.
    await choose('common.open', 'common.cancel');
    expect(modal).not.toHaveBeenCalled();
    await choose('Rascunho', 'common.open');
    expect(modal.mock.calls).toMatchObject([['image-gallery', { first: 1 }]]);
    await choose('Regimento.pdf', 'common.open');
    expect(open).toHaveBeenCalledOnce();
  });
});
