// The local platform itself, asked as the app asks it, without a browser.
import { once } from 'node:events';
import { WebSocket } from 'ws';
import type { Platform } from '../platform/platform.ts';
import { accounts, type Account } from '../platform/users.ts';
import { expect, test } from './fixtures.ts';

/** A request to the API in the name of an account, of any other token, or of nobody. */
async function ask(
  platform: Platform,
  as: Account | (string & {}) | null,
  route: string,
  body?: unknown,
  headers?: Record<string, string>,
) {
  // A route is the method, one space and the path, so a search text must carry its spaces as "+":
  // 'GET faq?name=nada+disso&id_portal=1' splits into GET and the rest, while a real space would
  // cut the path short.
  const [method, path] = route.split(' ');
  // The name of an account becomes that user's token, looked up at the time of the request.
  // Another string, such as 'someone', is sent as the token itself, and null leaves the
  // Authorization header out.
  const token =
    as && as in accounts ? platform.data.users.find(({ id_user }) => id_user === accounts[as as Account])!.token : as;
  // A form gets no Content-Type here, because fetch has to write that header itself with the
  // boundary between the parts. The caller's headers are spread last and win over both defaults.
  // Without a body, JSON.stringify(undefined) is undefined, so a GET stays free of one.
  const response = await fetch(`${platform.url}/v1/${path}`, {
    method,
    headers: {
      ...(token && { Authorization: token }),
      ...(!(body instanceof FormData) && { 'Content-Type': 'application/json' }),
      ...headers,
    },
    body: body instanceof FormData ? body : JSON.stringify(body),
  });
  // The answer is read as text first, since a 204 has no body and response.json() would throw on
  // it. The body is then the empty text instead of an object, and pages is null when the header is
  // absent.
  const text = await response.text();
  return {
    status: response.status,
    pages: response.headers.get('pagination-total-pages'),
    body: text && JSON.parse(text),
  };
}

test('a sign-in gives the token that opens the rest', async ({ platform }) => {
  // The same user signs in by e-mail address and by CPF, so both rounds must end at the same name.
  // The token is taken from the answer to the login, not from the platform's data, which proves
  // that it works as handed out.
  for (const username of ['ana@example.com', platform.data.users[0]!.documents.cpf]) {
    const { body: user } = await ask(platform, null, 'POST auth/login', { username, password: 'condominio' });
    expect(await ask(platform, user.token, 'GET me')).toMatchObject({
      status: 200,
      body: { name: 'Ana Beatriz Souza' },
    });
    expect(user).not.toHaveProperty('password');
  }
  expect(await ask(platform, null, 'POST auth/login', { username: 'ana@example.com', password: 'x' })).toMatchObject({
    status: 422,
    body: { code: 422 },
  });
  // No token and an unknown token are both 401. That differs from the two cases below, where the
  // token is known but the user may not enter the portal (403) or asks for somebody else (400).
  for (const token of [null, 'someone'])
    expect(await ask(platform, token, 'GET me')).toMatchObject({
      status: 401,
      body: { code: 401, description: expect.any(String) },
    });
  expect(await ask(platform, 'newcomer', 'GET faq?id_portal=1')).toMatchObject({ status: 403 });
  expect(await ask(platform, 'resident', 'GET me?id_user=2&id_portal=1')).toMatchObject({
    status: 400,
    body: { code: 400, description: 'Access denied' },
  });
});

test('lists come in pages, are searched without accents, and answer 204 for none', async ({ platform }) => {
  const first = await ask(platform, 'resident', 'GET faq?name=&page=1&id_portal=1');
  const second = await ask(platform, 'resident', 'GET faq?name=&page=2&id_portal=1');
  // There are 22 questions at 20 to a page: the first page holds 20, the second 2, and 22 / 20
  // rounds up to 2 pages. The count is compared as '2' because headers are text.
  expect([first.pages, first.body.length, second.body.length]).toEqual(['2', 20, 2]);
  // The upper-case word without its accent must still find "síndico", and the number of pages must
  // follow the filtered list, not the whole one.
  expect(await ask(platform, 'resident', 'GET faq?name=SINDICO&page=1&id_portal=1')).toMatchObject({
    pages: '1',
    body: [{ question: 'Quem é o síndico?' }],
  });
  for (const [account, path] of [
    ['resident', 'faq?name=nada+disso&id_portal=1'],
    ['resident', 'faq?id_portal=4'],
    ['owner', 'me/portals?name=&page=1'],
  ] as const) {
    // toEqual is strict here on purpose: an empty list has neither a page count nor a body,
    // whether the search finds nothing or the portal or user has no entries.
    expect(await ask(platform, account, `GET ${path}`)).toEqual({ status: 204, pages: null, body: '' });
  }
});

test('a portal looks different to each of its members', async ({ platform }) => {
  // Entering a portal returns it as this account sees it. The three calls can run at once because
  // each goes out under its own token.
  const enter = async (account: Account, id_portal: number) =>
    (await ask(platform, account, 'POST me/change-portal', { id_portal })).body.portal;
  const [resident, manager, gatekeeper] = await Promise.all([
    enter('resident', 1),
    enter('manager', 1),
    enter('gatekeeper', 1),
  ]);
  // All three are in portal 1, so the differences come from the member alone. The values stand in
  // the order resident, manager, gatekeeper.
  expect([resident, manager, gatekeeper].map(portal => portal.modules.payment.show)).toEqual([false, true, false]);
  expect([resident, manager, gatekeeper].map(portal => portal.modules.billing.show)).toEqual([true, true, false]);
  expect(resident.units).toMatchObject([{ name: '32', division: 'Torre Ipê' }]);
  expect(manager.units_with_user_responsible.length).toBeGreaterThan(resident.units_with_user_responsible.length);
  // The request lists the names of flags by group, and the answer has the same groups with a
  // boolean for each name. The resident of portal 1 gets false for both, the manager of portal 2
  // gets true for both.
  const flags = { billing: ['has_manager_access'], document: ['resident_hide_document_date'] };
  expect((await ask(platform, 'resident', 'POST config?id_portal=1', flags)).body).toEqual({
    billing: { has_manager_access: false },
    document: { resident_hide_document_date: false },
  });
  expect((await ask(platform, 'manager', 'POST config?id_portal=2', flags)).body).toEqual({
    billing: { has_manager_access: true },
    document: { resident_hide_document_date: true },
  });
});

test('the new resident is let in once everything the portal asks for is there', async ({ platform }) => {
  const moderation = async () => (await ask(platform, 'newcomer', 'GET me/moderation?id_portal=3')).body;
  // The state before any upload is kept, because the upload needs an entry of files_responsible to
  // say which of the required documents the file is for.
  const { files_responsible, profile_issues } = await moderation();
  expect(profile_issues).toContainEqual({ key: 'supporting_documents', label: 'Documentos comprobatórios' });
  // The content travels as base64 inside the JSON. No type is sent with it, yet the stored file
  // must come back as application/pdf under its own name.
  const { body } = await ask(platform, 'newcomer', 'POST user_unit/file?id_portal=3', {
    id_message: null,
    file_user_unit_moderation: files_responsible[0],
    file: [{ name: 'contrato.pdf', content: btoa('%PDF') }],
  });
  expect(
    await ask(platform, 'newcomer', `GET user_unit/file/${body.data[0].id_file_user_unit_moderation}?id_portal=3`),
  ).toMatchObject({ body: { type: 'application/pdf', original_name: 'contrato.pdf' } });
  await ask(platform, 'newcomer', 'PUT me/photo', { base64: `data:image/png;base64,${btoa('png')}` });
  // What the resident doesn't have is declared by ignoring it, one request per kind. These, the
  // photo and the document together take their issues off the list.
  for (const what of ['other-users', 'pet', 'vehicle', 'request-access-device'])
    await ask(platform, 'newcomer', `PUT me/${what}/ignore/1?id_portal=3`);
  // Exactly these three may remain, in this order, since toEqual compares the whole list.
  expect((await moderation()).profile_issues.map(({ key }: { key: string }) => key)).toEqual([
    'cpf',
    'phones',
    'occupation',
  ]);
  // The last three issues are settled directly in the platform's data, which it reads again on the
  // next request. The refresh must then hand out a portal with profile_issues null, not an empty
  // list.
  Object.assign(platform.data.users[4]!, { documents: { cpf: '1' }, phones: [{}], occupation: 'Chef' });
  expect((await ask(platform, 'newcomer', 'PUT me/refresh?id_portal=3', { version: '1' })).body.portal).toMatchObject({
    need_to_complete_profile: false,
    profile_issues: null,
  });
});

test('uploads are stored and served back', async ({ platform }) => {
  // 137 and 255 can't stand alone in UTF-8 and 0 is a null byte, so any step that treated the file
  // as text would change the bytes and fail the comparison below.
  const bytes = new Uint8Array([137, 80, 0, 255]);
  const form = new FormData();
  form.append('file', new File([bytes], 'São João.png', { type: 'image/png' }));
  const multipart = await ask(platform, 'resident', 'POST upload/multipart', form);
  // The same route takes JSON too. The first file has bare base64, so its type can come from the
  // name; the second has no extension, so its type must come from the data URL.
  const json = await ask(platform, 'resident', 'POST upload/multipart', [
    { name: 'a.png', content: Buffer.from(bytes).toString('base64') },
    { name: 'foto', content: `data:image/png;base64,${Buffer.from(bytes).toString('base64')}` },
  ]);
  expect(multipart.body).toMatchObject({ uuid: expect.any(String), original_name: 'São João.png' });
  // The form answers with one object and the JSON with a list, hence the spread of the second
  // alone. The url in an answer is relative to the platform.
  for (const { url } of [multipart.body, ...json.body]) {
    const served = await fetch(platform.url + url);
    expect([served.headers.get('Content-Type'), new Uint8Array(await served.arrayBuffer())]).toEqual([
      'image/png',
      bytes,
    ]);
  }
  expect((await fetch(platform.url + platform.data.users[0]!.photo)).headers.get('Content-Type')).toBe('image/svg+xml');
});

test('the gate expects the guests of a booking once, and no longer than there is a booking', async ({ platform }) => {
  // Saves a list of one guest and returns that guest as stored, with its id_guest. The given
  // fields are spread last, so they override the defaults.
  const save = async (guest: object) => {
    const guests = [{ number_companions: 0, has_access_key: true, ...guest }];
    return (await ask(platform, 'resident', 'POST booking/300/saveGuestList?id_portal=1', { guests })).body.guests[0];
  };
  const expected = async () => {
    // The gate's list may hold other visitors, so only names beginning with Rui are kept.
    const list = 'GET gatekeeper?visitant_type=Visitant&status=active&id_portal=1';
    const { body } = await ask(platform, 'resident', list);
    return body.map(({ visitor }: { visitor: string }) => visitor).filter((name: string) => name.startsWith('Rui'));
  };
  const { id_guest } = await save({ name: 'Rui' });
  // Sending the id_guest back renames the expected guest. Without it the gate would have to expect
  // a second one, and the exact comparison below would show both.
  await save({ id_guest, name: 'Rui Sales' });
  expect(await expected()).toEqual(['Rui Sales']);
  await ask(platform, 'resident', 'DELETE booking/300/cancel?id_portal=1');
  expect(await expected()).toEqual([]);
});

test('integrations answer by the name of the command', async ({ platform }) => {
  // The key is the event without its leading 'Quorvi\\Vendor\\Api\\'. What this handler returns
  // becomes the body of the answer, so echoing the target shows which portal and category the
  // platform worked out.
  platform.data.relay['Portal\\Division\\All'] = ({ body }, { id_portal, category }) => ({ id_portal, category, body });
  const request = {
    event: 'Quorvi\\Vendor\\Api\\Portal\\Division\\All',
    replace_url_params: {},
    query_params: {},
    replace_header_params: {},
    body: { a: 1 },
  };
  // The end of the address varies: either a query with the portal, or a path with the uuid of an
  // application, from which the platform must find the portal by itself.
  const run = (to: string, event = request.event) =>
    ask(
      platform,
      'manager',
      `POST application/input-request/execute${to}`,
      { ...request, event },
      { 'has-category': 'access_control' },
    );
  // The portal arrives as text in the query but reaches the handler as the number 2.
  expect((await run('?id_portal=2')).body).toEqual({ id_portal: 2, category: 'access_control', body: { a: 1 } });
  expect((await run(`/${platform.data.applications[3]!.uuid}`)).body).toMatchObject({ id_portal: 3 });
  expect(await run('?id_portal=2', 'Quorvi\\Vendor\\Api\\Nothing')).toMatchObject({ status: 400, body: { code: 400 } });
  // The token here belongs to an installation, not to a user. It fits no account name, so ask
  // sends it as it is, and the answer is the installation that owns it.
  expect(await ask(platform, 'demo-app-token-2', 'GET application/installed?with-app=true&with-token')).toMatchObject({
    body: { id_install: 2 },
  });
});

test('an access-control system keeps what is created and paired, and refuses the rest', async ({ platform }) => {
  const run = async (event: string, replace_url_params: object, body: unknown = {}, category = 'access_control') => {
    const request = { event: `Quorvi\\Vendor\\Api\\${event}`, replace_url_params, query_params: {}, body };
    const to = 'POST application/input-request/execute?id_portal=1';
    return ask(platform, 'manager', to, request, { 'has-category': category });
  };
  const id_portal = 1;
  const links = async () => (await run('Connector\\Link\\All', { group: 'unit' })).body as { id_gateway: number }[];
  const unit = { id_unit: 1106, name: '32', id_division: 11 };
  const created = (await run('Portal\\Unit\\Create', { id_portal }, unit)).body;
  // The unit was sent with division 11 and is kept with division 1: the system answers with its
  // own number for the division, not with the platform's.
  expect(created).toMatchObject({ id_division: 1, name: '32' });
  // A link ties the system's unit (id_vendor, as text) to the platform's unit 1106 (id_gateway).
  // The unit has to be created first, because its id_unit and unique_id are part of the link.
  const link = { group: 'unit', id_vendor: `${created.id_unit}`, id_gateway: 1106, unique_id: created.unique_id };
  const [stored] = (await run('Connector\\Link\\Compatibilize', { id_portal }, [link])).body;
  expect(await links()).toContainEqual({ ...link, id: stored.id });
  expect((await run('Connector\\Link\\Remove', { id_link: stored.id })).status).toBe(200);
  expect((await links()).some(({ id_gateway }) => id_gateway === 1106)).toBe(false);

  // These rows need the state left above: the unit exists, so creating it again is 422, and the
  // link is gone, so removing it again is 404. An id_vendor given as a number is 422 for its form,
  // while the text '1' has the right form but fits no unit and is 404. The event is passed to
  // expect as a message, so a failure names its row.
  for (const [event, params, body, status] of [
    ['Portal\\Unit\\Create', { id_portal }, unit, 422],
    ['Portal\\Unit\\Create', { id_portal }, { id_unit: 1 }, 404],
    ['Portal\\Unit\\All', { id_portal: 2 }, {}, 404],
    ['Connector\\Link\\Remove', { id_link: stored.id }, {}, 404],
    ['Connector\\Link\\Compatibilize', { id_portal }, [{ ...link, id_vendor: created.id_unit }], 422],
    ['Connector\\Link\\Compatibilize', { id_portal }, [{ ...link, id_vendor: '1' }], 404],
  ] as const)
    expect(await run(event, params, body), event).toMatchObject({ status, body: { description: expect.any(String) } });
  expect((await run('Portal\\Unit\\All', { id_portal }, {}, '')).status).toBe(400);
});

test('the realtime gateway authorises, subscribes and tells who is there', async ({ platform }) => {
  const frames: string[] = [];
  const socket = new WebSocket(`${platform.url.replace('http', 'ws')}/realtime`);
  socket.on('message', (frame: Buffer) => frames.push(frame.toString()));
  const send = (action: string, data: unknown) => socket.send(JSON.stringify({ action, data }));
  await once(socket, 'open');
  send('auth', 'someone');
  // This subscription comes before a valid token and gets no answer, so the five messages sent
  // here bring four frames.
  send('subscribe', ['meeting:1']);
  send('auth', 'demo-token-1');
  send('subscribe', ['meeting:1']);
  send('get_channel_connections', 'meeting:1');
  // Waiting for all four makes sure that the subscription stands before anything is published.
  await expect.poll(() => frames.length).toBe(4);
  // Nobody subscribed to meeting:2, so this must not arrive. It is published first: if it did
  // leak, it would come before the comment and spoil the exact list below.
  platform.publish('meeting:2', 'vote_saved', {});
  platform.publish('meeting:1', 'comment_created', { comment: 'Olá' });
  await expect.poll(() => frames.length).toBe(5);
  const ana = expect.objectContaining({ id_user: 1, name: 'Ana Beatriz Souza' });
  // The answers to auth are plain words, not JSON, so they are compared before the other frames
  // are parsed.
  expect(frames.slice(0, 2)).toEqual(['user-unauthorized', 'user-authorized']);
  expect(frames.slice(2).map(frame => JSON.parse(frame))).toEqual([
    { event: 'user-subscribed', data: ana },
    { event: 'connections-on-channel', data: [ana] },
    { event: 'comment_created', data: { comment: 'Olá' } },
  ]);
  platform.disconnect();
  // 1006 is the code a socket reports when the connection ends without a closing handshake.
  // Listening after disconnect() is early enough, because the event can't fire before this code
  // yields.
  expect((await once(socket, 'close'))[0]).toBe(1006);
});

test('a test can make a route fail, hold it back, and see what was sent', async ({ platform }) => {
  // The route is named by its pattern, so it covers the request for unit 1106, and a query doesn't
  // prevent the match.
  platform.fail('GET me/unit/:id/user', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  expect(await ask(platform, 'resident', 'GET me/unit/1106/user?x=1')).toMatchObject({
    status: 500,
    body: { description: 'Fora do ar' },
  });
  platform.mend('GET me/unit/:id/user');
  expect((await ask(platform, 'resident', 'GET me/unit/1106/user')).body).toHaveLength(2);
  // Status 0 stands for a lost connection: no answer comes at all and fetch rejects.
  platform.fail('GET me', { status: 0 });
  await expect(ask(platform, 'resident', 'GET me')).rejects.toThrow();
  platform.mend('GET me');

  // hold keeps answers to this route back until the returned function is called.
  const release = platform.hold('PUT me/refresh');
  let answered = false;
  const refresh = ask(platform, 'resident', 'PUT me/refresh', { version: '1' }).then(() => (answered = true));
  // The request must have arrived before the test can claim that it is being held; otherwise "not
  // answered" would merely mean "not sent yet".
  await expect
    .poll(() => platform.sent('PUT me/refresh'))
    .toMatchObject([{ path: 'me/refresh', headers: { authorization: 'demo-token-1' }, body: { version: '1' } }]);
  // A whole round trip on another route shows that the platform still answers, and gives a wrongly
  // released answer time to come in.
  await ask(platform, 'resident', 'GET me');
  expect(answered).toBe(false);
  release();
  await refresh;
});
