import { HttpErrorResponse, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FormBuilder, type FormGroup, Validators } from '@angular/forms';
import { Navigation } from '@/app/navigation';
import { alertController } from '@/app/overlays';
import { UserError } from '@/app/texts';
import { type FileItem, FormLeft, PageProvider } from './page.provider';

const upload = (name: string, ...uuids: string[]): FileItem => ({ name, uploadAll: () => Promise.resolve(uuids) });
const form = (value: object): FormGroup => new FormBuilder().group(value);

describe('a form that is sent', () => {
  let pageProvider: PageProvider;
  let http: HttpTestingController;
  const setRoot = vi.fn();

  beforeEach(() => {
    setRoot.mockClear();
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), { provide: Navigation, useValue: { setRoot } }],
    });
    pageProvider = TestBed.inject(PageProvider);
    http = TestBed.inject(HttpTestingController);
  });

  afterEach(() => http.verify());

  const sent = () => vi.waitFor(() => http.expectOne('/v1/message?id_portal=1'));

  it('carries the uploaded files in their places and keeps its own values', async () => {
    const values = { photo: upload('custom_form.values.photo', 'a'), note: 'x', none: null };
    const message = form({ file: upload('file', 'b', 'c'), custom_form: { id: 7, values } });
    const done = pageProvider.create('message?id_portal=1', message, () => undefined);
    const request = await sent();
    expect(request.request.body).toEqual({
      file: ['b', 'c'],
      custom_form: { id: 7, values: { photo: [{ type: 'file', value: 'a' }], note: 'x' } },
    });
    expect(message.value.custom_form).toEqual({ id: 7, values });
    request.flush({});
    expect(await done).toBe(true);
  });

  describe('while its files are on their way', () => {
    const refused = (status: number) => new HttpErrorResponse({ status });
    it.each<[string, Parameters<typeof answer>[0], string[][]]>([
      ['is not sent without one', { reason: refused(500) }, [['common.send_file_error', 'common.form_review']]],
      [
        'signs out with a refused token',
        { reason: refused(401) },
        [['common.send_error', 'common.send_error_message']],
      ],
      ['signs no guest out', { reason: refused(401), guest: true }, [['common.send_file_error', 'common.form_review']]],
      ['is not sent once the user has left', { reason: new FormLeft() }, []],
      ['is not sent with what is invalid by then', { note: '' }, [['common.send_error', 'common.form_review']]],
    ])('%s', async (_, happens, told) => {
      const showAlert = vi.spyOn(pageProvider, 'showAlert').mockResolvedValue();
      expect(await answer(happens)).toBe(false);
      await vi.waitFor(() => expect(showAlert.mock.calls.map(([text, title]) => [title, text])).toEqual(told));
      expect(setRoot).toHaveBeenCalledTimes(told[0]?.[1] === 'common.send_error_message' ? 1 : 0);
    });

    /** Sends a form, and changes it before its file has arrived, or lets that fail. */
    function answer({ reason, guest, note = 'x' }: { reason?: Error; guest?: boolean; note?: string }) {
      const uploadAll = () => (message.patchValue({ note }), reason ? Promise.reject(reason) : Promise.resolve(['a']));
      const message = form({ file: { name: 'file', uploadAll }, note: ['x', Validators.required] });
      return pageProvider.create('message', message, () => undefined, { guest });
    }

    it('is sent once, as it is at the end', async () => {
      const message = form({ file: upload('file', 'a'), note: 'x' });
      const [first, second] = [1, 2].map(() => pageProvider.create('message?id_portal=1', message, () => undefined));
      message.patchValue({ file: upload('file', 'b'), note: 'y' });
      const request = await sent();
      expect(request.request.body).toEqual({ file: ['b'], note: 'y' });
      request.flush({});
      expect([await first, await second]).toEqual([true, true]);
    });
  });

  it('locks the button that sent it until the end, and no later request does', async () => {
    const button = { lock: vi.fn(), unlock: vi.fn() };
    pageProvider.currentSendButton = button;
    const done = pageProvider.create('message?id_portal=1', form({ file: upload('file', 'a') }), () => undefined);
    (await sent()).flush({});
    await done;
    expect(button.lock.mock.calls).toEqual([['common.sending_file...'], ['common.wait...']]);
    expect(button.unlock).toHaveBeenCalledTimes(2);
    const later = pageProvider.delete('message?id_portal=1', () => undefined);
    (await sent()).flush({});
    await later;
    expect(button.lock).toHaveBeenCalledTimes(2);
  });

  it.each<[string, 'post' | 'put', number, { guest?: boolean; online?: boolean }, boolean]>([
    ['that creates something and gets no answer', 'post', 0, {}, true],
    ['whose answer gets lost behind the platform’s door', 'post', 504, {}, true],
    ['that is refused', 'post', 500, {}, false],
    ['that changes something', 'put', 0, {}, false],
    ['of a guest, who has no list', 'post', 0, { guest: true }, false],
    ['that never left the phone', 'post', 0, { online: false }, false],
  ])('tells when to look before another try: one %s', async (_, verb, status, { guest, online = true }, isToLook) => {
    vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(online);
    const showAlert = vi.spyOn(pageProvider, 'showAlert').mockResolvedValue();
    const onDoubt = vi.fn();
    const done = pageProvider.send(verb, 'message?id_portal=1', form({}), () => undefined, { guest, onDoubt });
    (await sent()).flush(null, { status, statusText: 'No answer' });
    expect(await done).toBe(false);
    const message = `common.send_error_message${isToLook ? '\n\ncomponents.forms.look_first' : ''}`;
    expect(showAlert.mock.lastCall![0]).toBe(message);
    expect(onDoubt).toHaveBeenCalledTimes(isToLook ? 1 : 0);
  });

  it('is no failed request when the app fails over the answer to it', async () => {
    const showAlert = vi.spyOn(pageProvider, 'showAlert');
    const log = vi.spyOn(console, 'error').mockReturnValue();
    const done = pageProvider.create<{ id: number }>('message?id_portal=1', form({}), ({ id }) => id);
    (await sent()).flush(null);
    expect(await done).toBe(true);
    expect(log).toHaveBeenCalledWith(expect.any(TypeError));
    expect(showAlert).not.toHaveBeenCalled();
  });

  it('counts as accepted also when what follows fails, and of several failures alike the user hears once', async () => {
    const alert = { present: vi.fn(), onWillDismiss: () => new Promise(() => {}) } as unknown as HTMLIonAlertElement;
    const create = vi.spyOn(alertController, 'create').mockResolvedValue(alert);
    const done = pageProvider.create('message?id_portal=1', form({}), () =>
      Promise.reject(new UserError('Fora do ar')),
    );
    (await sent()).flush({});
    expect(await done).toBe(true);
    await pageProvider.showError('Fora do ar');
    await vi.waitFor(() => expect(alert.present).toHaveBeenCalled());
    expect(create).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ message: 'Fora do ar' }));
  });
});
