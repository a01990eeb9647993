// Faces, fingerprints and tags that open doors.
import { memberOf, portalOf, refusal, signedIn, type Api, type Call } from './api.ts';
import { findDoor, requireManager } from './access-key.ts';
import { store } from './files.ts';
import type { Platform } from './platform.ts';

/**
 * A `null` owner marks a free tag, which is how `give` and the `list-tag` route tell free tags
 * from held ones. `id` is what managers' requests name, `code` is what must be unique when a tag
 * is enrolled.
 */
interface Credential {
  id: number;
  code: string;
  cardType: number;
  id_portal: number;
  /** Null while it is nobody's. */
  id_user: number | null;
}

const tags: [id_user: number | null, code: string, cardType: number][] = [
  [1, '0004512011', 3],
  [1, '0004512012', 5],
  [2, '0004512013', 3],
  [6, '0004512016', 1],
  [null, '0004512900', 3],
  [null, '0004512901', 3],
  [null, '0004512950', 5],
  [null, '77AF03C2', 10],
];

/**
 * Ids follow the order of `tags` from 1, so the first free tag, '0004512900', gets id 5. Enrolment
 * continues the count with the length of the list plus one, which stays unique as long as
 * credentials are released and not removed.
 */
export function data(): { credentials: Credential[]; fingerprints: object[] } {
  return {
    credentials: tags.map(([id_user, code, cardType], i) => ({ id: i + 1, code, cardType, id_portal: 1, id_user })),
    fingerprints: [],
  };
}

/**
 * The handlers work directly on the arrays in `platform.data`, so a tag enrolled by one is at once
 * visible to the others.
 */
export function routes(api: Api, platform: Platform) {
  const { data } = platform;

  /** For whom something is enrolled: managers name a resident. */
  function personOf(c: Call, id_portal: number, id_user_unit?: number) {
    // Residents and other roles enrol for themselves, whatever unit the request names.
    if (memberOf(c, id_portal).role !== 'manager') return signedIn(c).id_user;
    const member = data.members.find(({ homes }) => homes.some(home => home.id_user_unit === id_user_unit));
    // Covers both an unknown unit, where `member` is undefined, and a unit whose resident belongs
    // to another portal.
    if (member?.id_portal !== id_portal) throw refusal(422, 'Escolha o morador.');
    return member.id_user;
  }

  api.get('/access-control/user/get-facial-access', c => {
    memberOf(c);
    // A missing `id_user` becomes NaN, which equals no id, so the answer is 204 as for a user
    // without a picture.
    const user = data.users.find(({ id_user }) => id_user === Number(c.req.query('id_user')));
    return user?.facial_entry_image ? c.json({ image: user.facial_entry_image }) : c.body(null, 204);
  });
  api.put('/me/photo-facial', async c => {
    portalOf(c);
    const { base64 } = await c.req.json<{ base64: string }>();
    const photo = store(platform, 'rosto.jpg', base64, 'image/jpeg');
    // A JPEG begins with the byte 0xff. The check reads the last entry of `data.files`, so it has
    // to follow `store` directly, and the user's picture is replaced only after it has passed.
    if (data.files.at(-1)!.content[0] !== 0xff) throw refusal(422, 'A foto não pôde ser lida.');
    signedIn(c).facial_entry_image = photo.url;
    return c.body(null, 204);
  });

  api.post('/access-control/user/device/fingerprint', async c => {
    const { id_portal, device, finger, time, id_user_unit } = await c.req.json<{
      id_portal: number;
      device: object;
      finger: unknown;
      time: unknown;
      id_user_unit?: number;
    }>();
    // Called for its refusals alone. The person is worked out again when the template is sent.
    personOf(c, id_portal, id_user_unit);
    if (!findDoor(data, id_portal, device).fingerprints) throw refusal(422, 'Este equipamento não lê biometria.');
    if (typeof finger !== 'number' || typeof time !== 'string') throw refusal(422, 'Escolha o dedo e o tempo.');
    // Nothing is saved here: the caller gets a template, 'demo-template-3' for finger 3, and hands
    // it to `send-fingerprint`.
    return c.json({ template: `demo-template-${finger}`, type: 'demo' });
  });
  api.post('/access-control/user/device/send-fingerprint', async c => {
    const body = await c.req.json<{ id_portal: number; template?: string; type?: string; id_user_unit?: number }>();
    if (!body.template || !body.type) throw refusal(422, 'A captura não foi concluída.');
    // `id_user` comes after the spread, so an `id_user` in the body cannot replace the one that
    // `personOf` finds. If that refuses, nothing is pushed.
    data.accessKeyCredentials.fingerprints.push({ ...body, id_user: personOf(c, body.id_portal, body.id_user_unit) });
    return c.body(null, 204);
  });

  // On the second question somebody has held a new tag to the reader.
  let asked = 0;
  api.post('/access-control/access-tag-report', async c => {
    const { id_portal } = portalOf(c);
    const { devices } = await c.req.json<{ devices: object[] }>();
    const { id_server, id_device } = findDoor(data, id_portal, devices[0]);
    // The counter is shared by everybody who asks. The first question makes it 1 and gets 204, the
    // second makes it 2 and gets '0004513002', so the codes handed out have even endings. An
    // unknown door is refused earlier and doesn't count.
    const code = `00045130${String(++asked).padStart(2, '0')}`;
    return asked % 2 ? c.body(null, 204) : c.json([{ id_server, id_device, credential: { code } }]);
  });
  api.post('/access-control/user/tag', async c => {
    const { id_portal, device, credential, id_user_unit } = await c.req.json<{
      id_portal: number;
      device: object;
      credential: string;
      id_user_unit?: number;
    }>();
    const id_user = personOf(c, id_portal, id_user_unit);
    findDoor(data, id_portal, device);
    const { credentials } = data.accessKeyCredentials;
    // Codes are compared across all portals and owners, so a free tag with the same code also
    // blocks enrolment.
    if (credentials.some(({ code }) => code === credential)) throw refusal(422, 'Esta tag já foi cadastrada.');
    const tag = { id: credentials.length + 1, code: credential, cardType: 3, id_portal, id_user };
    credentials.push(tag);
    return c.json(tag);
  });

  api.get('/access-control/user/list-tag', c => {
    const { id_portal } = portalOf(c);
    requireManager(c);
    const id_user = Number(c.req.query('id_user'));
    // The access-control system does not know everybody.
    if (id_user > 10) throw refusal(422, 'Usuário não compatibilizado.');
    // `null` lists the free tags of the portal, a number those of that user.
    const of = (owner: number | null) =>
      data.accessKeyCredentials.credentials
        .filter(credential => credential.id_portal === id_portal && credential.id_user === owner)
        .map(({ id, code, cardType }) => ({ id, code, cardType }));
    return c.json({ avaliableCredentials: of(null), userCredentials: of(id_user) });
  });
  // Hands a credential over only if `from` still holds it, so one helper serves both giving and
  // taking back. Tag 5 goes from `null` to user 2; a second attempt to give it from `null` finds 2
  // and is refused.
  const give = (id: number, from: number | null, to: number | null) => {
    const credential = data.accessKeyCredentials.credentials.find(found => found.id === id);
    // An unknown id yields undefined, which differs from `null` as well as from any user id, and
    // is refused too.
    if (credential?.id_user !== from) throw refusal(422, 'Esta credencial não está disponível.');
    credential.id_user = to;
  };
  api.post('/access-control/user/add-user-tag', async c => {
    // `credential` is the numeric id of the tag here, not its code as in the `tag` route.
    const { id_portal, id_user, credential } = await c.req.json<Record<string, number>>();
    requireManager(c, id_portal);
    give(credential!, null, id_user!);
    return c.body(null, 204);
  });
  api.delete('/access-control/user/delete-tag/:id_portal/:id_user/:id', c => {
    requireManager(c, Number(c.req.param('id_portal')));
    give(Number(c.req.param('id')), Number(c.req.param('id_user')), null);
    return c.body(null, 204);
  });
}
