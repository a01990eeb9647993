import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FormBuilder, type FormGroup } from '@angular/forms';
import { Navigation } from '@/app/navigation';
import { UserError } from '@/app/texts';
import { type FileItem, PageProvider } from './page.provider';

const upload = (name: string, ...uuids: string[]): FileItem => ({ name, uploadAll: () => Promise.resolve(uuids) });
const form = (value: object): FormGroup => new FormBuilder().group(value);

describe('a form that is sent', () => {
  let pageProvider: PageProvider;
  let http: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: Navigation, useValue: { setRoot: vi.fn() } },
      ],
    });
    pageProvider = TestBed.inject(PageProvider);
    http = TestBed.inject(HttpTestingController);
  });

  afterEach(() => {
    http.verify();
    for (const alert of document.querySelectorAll('ion-alert')) alert.remove();
  });

  const sent = () => vi.waitFor(() => http.expectOne('/v1/message?id_portal=1'));
  const alerts = () => [...document.querySelectorAll('ion-alert')].map(({ header, message }) => [header, message]);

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

  it('stays here when a file can’t be uploaded', async () => {
    const failing = { name: 'other', uploadAll: () => Promise.reject(new Error()) };
    void pageProvider.create(
      'message?id_portal=1',
      form({ file: upload('file', 'a'), other: failing }),
      () => undefined,
    );
    await vi.waitFor(() => expect(alerts()).toEqual([['common.send_file_error', 'common.form_review']]));
  });

  it('counts as accepted also when what follows fails, and of several failures alike the user hears once', async () => {
    const done = pageProvider.create('message?id_portal=1', form({}), () =>
      Promise.reject(new UserError('Fora do ar')),
    );
    (await sent()).flush({});
    expect(await done).toBe(true);
    await pageProvider.showError('Fora do ar');
    await vi.waitFor(() => expect(alerts()).toEqual([['common.send_error', 'Fora do ar']]));
  });
});
