import { Component, type WritableSignal, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { type FileItem, PageProvider } from '@/providers/page.provider';
import { ItemFile } from './item-file.component';

/** Requests that end when the test says so. */
class FakeRequest {
  static sent: FakeRequest[] = [];
  upload = {};
  status = 0;
  response: unknown;
  name = '';
  onload!: () => void;
  onerror!: () => void;
  onabort!: () => void;
  open() {}
  setRequestHeader() {}
  send(body: FormData) {
    this.name = (body.get('file') as File).name;
    FakeRequest.sent.push(this);
  }
  abort() {
    this.onabort();
  }
  answer(status: number, response: unknown) {
    Object.assign(this, { status, response });
    this.onload();
  }
}

@Component({
  imports: [ItemFile, ReactiveFormsModule],
  template: `
    <form [formGroup]="form">
      @if (shown()) {
        <q-item-file name="file" multiple [max]="3" [maxFileSize]="1" [allowedFileType]="['image', 'pdf', 'video']" />
      }
    </form>
  `,
})
class Page {
  readonly shown = signal(true);
  readonly form = new FormGroup({ file: new FormControl<FileItem | null>(null, Validators.required) });
}

describe('a file field', () => {
  let page: HTMLElement;
  let form: Page['form'];
  let shown: WritableSignal<boolean>;
  let stable: () => Promise<unknown>;
  let alert: ReturnType<typeof vi.spyOn>;

  beforeEach(async () => {
    FakeRequest.sent = [];
    vi.stubGlobal('XMLHttpRequest', FakeRequest);
    const fixture = TestBed.createComponent(Page);
    page = fixture.nativeElement as HTMLElement;
    ({ form, shown } = fixture.componentInstance);
    stable = () => fixture.whenStable();
    alert = vi.spyOn(TestBed.inject(PageProvider), 'showAlert').mockResolvedValue();
    await stable();
  });
  afterEach(() => vi.unstubAllGlobals());

  const file = (name: string, type = 'image/png', size = 10) => new File(['x'.repeat(size)], name, { type });

  async function pick(...files: File[]) {
    page.querySelector<HTMLElement>('.select')!.click();
    const chooser = document.querySelector<HTMLInputElement>('input[type=file]')!;
    Object.defineProperty(chooser, 'files', { value: files });
    chooser.dispatchEvent(new Event('change'));
    await stable();
    return listed();
  }
  const listed = () => [...page.querySelectorAll('ion-item strong')].map(name => name.textContent);

  /** Starts to send the files and gives the requests that this takes. */
  async function send() {
    const before = FakeRequest.sent.length;
    const uuids = form.value.file!.uploadAll().catch(() => 'failed');
    await vi.waitUntil(() => FakeRequest.sent.length > before);
    return { uuids, requests: FakeRequest.sent.slice(before) };
  }

  it('tells the user of every file that it does not take', async () => {
    expect(form.valid).toBe(false);
    expect(
      await pick(file('a.gif', 'image/gif'), file('b.PDF', ''), file('c.png', 'image/png', 1024 * 1024 + 1)),
    ).toEqual(['b.PDF']);
    expect(alert.mock.lastCall![0]).toMatch(/a\.gif\n.*error_type\n\nc\.png\n.*error_size$/);
    expect(form.valid).toBe(true);
    const film = file('d.MOV', 'video/quicktime');
    expect(await pick(film, file('e.png'), file('f.png'))).toEqual(['b.PDF', 'd.MOV', 'e.png']);
    expect(alert.mock.lastCall![0]).toMatch('too_many');
    expect(page.querySelector('.select')).toBeNull();
  });

  it('sends what is missing once more after a failure, also two files of one name', async () => {
    await pick(file('a.png'), file('a.png'), file('b.png'));
    const first = await send();
    expect(first.requests.map(({ name }) => name)).toEqual(['a.png', 'a.png', 'b.png']);
    first.requests[2]!.answer(413, { message: 'Sem espaço.' });
    first.requests[1]!.answer(200, { uuid: 'two' });
    first.requests[0]!.answer(200, { uuid: 'one' });
    expect(await first.uuids).toBe('failed');
    await stable();
    expect(page.querySelector('ion-item-sliding:last-of-type')!.textContent).toContain('Sem espaço.');

    const second = await send();
    expect(second.requests.map(({ name }) => name)).toEqual(['b.png']);
    second.requests[0]!.answer(200, { uuid: 'three' });
    expect(await second.uuids).toEqual(['one', 'two', 'three']);
    expect(await form.value.file!.uploadAll()).toEqual(['one', 'two', 'three']);
  });

  it('keeps its files while the page does not show it', async () => {
    await pick(file('a.png'));
    shown.set(false);
    await stable();
    shown.set(true);
    await stable();
    expect(listed()).toEqual(['a.png']);
    const { uuids, requests } = await send();
    requests[0]!.answer(200, { uuid: 'one' });
    expect(await uuids).toEqual(['one']);
  });

  it('leaves a cancelled file out, but does not send an empty field that needs a file', async () => {
    await pick(file('a.png'), file('b.png'));
    const both = await send();
    both.requests[0]!.abort();
    both.requests[1]!.answer(200, { uuid: 'two' });
    expect(await both.uuids).toEqual(['two']);

    form.reset();
    await stable();
    expect(listed()).toEqual([]);
    await pick(file('c.png'));
    const one = await send();
    one.requests[0]!.abort();
    expect(await one.uuids).toBe('failed');
  });
});
