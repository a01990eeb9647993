import { HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { User } from '@/app/records';
import { apiInterceptor } from './api.interceptor';
import { ApiProvider, SessionEnded, mergeUrlAndParams, path } from './api.provider';
import type { Answer } from './cache.provider';
import { SessionProvider } from './session.provider';

const user = { id_user: 7, name: 'Ana', user: 'ana@example.com', token: 'ana', app_token: 'porta' } as User;

describe('mergeUrlAndParams', () => {
  it.each([
    ['portal', undefined, 'portal'],
    ['portal', {}, 'portal?'],
    ['portal', { id_portal: 7, name: 'a b' }, 'portal?id_portal=7&name=a%20b'],
    ['portal?all=1', { name: 'x&y' }, 'portal?all=1&name=x%26y'],
    ['portal?all=1', {}, 'portal?all=1'],
    [
      'portal',
      { list: ['a', 'b'], none: null, absent: undefined, empty: '', no: false },
      'portal?list=a%2Cb&none=null&empty=&no=false',
    ],
  ])('%s with %j', (path, params, url) => {
    expect(mergeUrlAndParams(path, params)).toBe(url);
  });
});

it('keeps each value of a path in its place', () => {
  expect(path`a/${7}/b/${'../c?d#e'}/${'..'}?f=${'x&y'}`).toBe('a/7/b/..%2Fc%3Fd%23e/%252E%252E?f=x%26y');
});

describe('ApiProvider', () => {
  let api: ApiProvider;
  let http: HttpTestingController;

  /** The one request that has been sent; it is sent after a look into the session. */
  const sent = (url: string) => vi.waitFor(() => http.expectOne(`/v1/${url}`));

  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(withInterceptors([apiInterceptor])), provideHttpClientTesting()],
    });
    api = TestBed.inject(ApiProvider);
    http = TestBed.inject(HttpTestingController);
    await TestBed.inject(SessionProvider).clearSession();
    await TestBed.inject(SessionProvider).registerUser(user);
  });

  afterEach(() => {
    history.replaceState(null, '', '/');
    sessionStorage.clear();
    http.verify();
  });

  it('gives no answer on that would freeze its readers', async () => {
    const answers: unknown[] = [];
    api.get('faq').subscribe(answer => answers.push(answer));
    const rows = (accents: number, tones: number, blank: string) => [
      { title: `a${'\u0301'.repeat(accents)} 👍${'🏽'.repeat(tones)}`, ids: [1, null], text: 'Pão à moda, नमस्ते' },
      { title: `a${'\u0301\u200d'.repeat(accents / 2)}`, text: '👩‍👩‍👧‍👦🏴󠁧󠁢󠁥󠁮󠁧󠁿👍🏽🧑🏽‍❤️‍💋‍🧑🏽' },
      { title: `${'ก'.repeat(500)}${blank}`.repeat(3), text: 'A'.repeat(2000) },
    ];
    (await sent('faq')).flush(rows(60_000, 30_000, ''));
    expect(answers).toEqual([rows(8, 8, ' ')]);
  });

  it('sends its own headers, and of the caller only those that the platform reads', async () => {
    api
      .get('me', null, {
        headers: { 'Authorization': 'x', 'Accept': 'application/pdf', 'has-category': 'smart_locker' },
      })
      .subscribe();
    const { headers } = (await sent('me')).request;
    expect(Object.fromEntries(headers.keys().map(name => [name.toLowerCase(), headers.get(name)]))).toEqual({
      'accept': 'application/pdf',
      'content-type': 'application/json',
      'has-category': 'smart_locker',
      'app-version': '2.1.93',
      'authorization': 'ana',
      'device': '{}',
    });
  });

  it.each([
    ['the URL’s token before the stored one', '?token=web', 'me', {}, 'web'],
    [
      'an application’s token where it is asked for',
      '?token=web',
      'application/installed?with-app=true&with-token',
      {},
      'porta',
    ],
    [
      'the application’s token that the caller gives',
      '',
      'application/installed?with-app=true',
      { headers: { Authorization: 'muro' } },
      'muro',
    ],
    ['the user’s token when the words are only searched for', '', 'portal?name=with-app', {}, 'ana'],
    ['the user’s token whatever a link calls its record', '', 'meeting/without-interceptor/with-app', {}, 'ana'],
    ['no token for guests', '?token=web', 'guest/key', { guest: true }, null],
  ])('authorises with %s', async (_, query, path, options, token) => {
    history.replaceState(null, '', `/${query}`);
    api.get(path, null, options).subscribe();
    expect((await sent(path)).request.headers.get('Authorization')).toBe(token);
  });

  it('waits for an answer for a minute, and with files for five', async () => {
    api.put('meeting/7/sign', { id_user: 7 }).subscribe();
    api.post('me/photo', { photo: 'A'.repeat(200_000) }).subscribe();
    expect((await sent('meeting/7/sign')).request.timeout).toBe(60_000);
    expect((await sent('me/photo')).request.timeout).toBe(300_000);
  });

  it('delivers the stored answer and then the fresh one, whole responses included', async () => {
    const read = () => {
      const answers: Answer<HttpResponse<unknown>>[] = [];
      const errors: unknown[] = [];
      api.getWithCache('message', { page: 1 }, { observe: 'response' }).subscribe({
        next: answer => answers.push(answer),
        error: error => errors.push(error),
      });
      return { answers, errors };
    };
    const first = read();
    (await sent('message?page=1')).flush(null, {
      status: 204,
      statusText: 'No Content',
      headers: { 'pagination-total-pages': '3' },
    });
    await vi.waitFor(() => expect(first.answers.map(({ stored }) => stored)).toEqual([false]));

    const second = read();
    const request = await sent('message?page=1');
    await vi.waitFor(() => expect(second.answers).toHaveLength(1));
    expect(second.answers[0]!.stored).toBe(true);
    expect(second.answers[0]!.value.status).toBe(204);
    expect(second.answers[0]!.value.headers.get('Pagination-Total-Pages')).toBe('3');
    request.flush({}, { status: 500, statusText: 'Error' });
    expect(second.errors).toHaveLength(1);

    await api.clearCacheGroup('message');
    const third = read();
    (await sent('message?page=1')).flush([]);
    await vi.waitFor(() => expect(third.answers.map(({ stored }) => stored)).toEqual([false]));
  });

  it('keeps an answer from whoever comes after the user who asked', async () => {
    const outcomes: unknown[] = [];
    const outcome = (value: unknown) => outcomes.push(value);
    for (const path of ['late', 'refused']) api.get(path).subscribe({ next: outcome, error: outcome });
    api.get('guest/key', null, { guest: true }).subscribe({ next: outcome, error: outcome });
    const [late, refused, ofGuest] = [await sent('late'), await sent('refused'), await sent('guest/key')];
    await TestBed.inject(SessionProvider).clearSession();
    late.flush({ token: 'ana' });
    refused.flush(null, { status: 401, statusText: 'Unauthorized' });
    ofGuest.flush('open');
    expect(outcomes).toEqual([expect.any(SessionEnded), expect.any(SessionEnded), 'open']);
  });
});
