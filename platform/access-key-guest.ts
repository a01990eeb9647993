// What guests can do with the link of an invitation, and how they announce themselves without one.
import { randomUUID } from 'node:crypto';
import { refusal, type Api } from './api.ts';
import { deviceRecord, dynamicCode, findDoor, findDoorByCode, openDoor } from './access-key.ts';
import { linkOf } from './gatekeeper.ts';
import { userUnits } from './members.ts';
import type { Data, Platform } from './platform.ts';

/**
 * A document may be absent or `null`; both mean that the guest has not given it.
 */
type Documents = Partial<Record<'cpf' | 'rg' | 'cnh', string | null>>;

/**
 * `link` finds the invitation for its holder, `uuid` serves the visitor routes and the QR code.
 * `token` stays unset until the link is first opened.
 */
interface Invitation {
  link: string;
  uuid: string;
  id_visit_prevision: number;
  id_portal: number;
  id_user_unit: number;
  visitor: string;
  duration: string;
  /** When the visit begins and ends. The keys work half an hour earlier. */
  start: string;
  end: string;
  /** 1 is Sunday. None means every day. */
  weekdays: number[];
  documents: Documents;
  /** Doors open only this near to the entrance, in metres. */
  radius?: number;
  /** The browser that the link belongs to holds this. */
  token?: string;
  photo: string;
}

const HOUR = 60 * 60 * 1000;

/** A moment some hours from now, as the platform writes it. */
const moment = (hours: number) => `${new Date(Date.now() + (hours - 3) * HOUR).toISOString().slice(0, 19)}-0300`;

const complete = { cpf: '390.533.447-05', rg: '3052144871' };
/** Two days ahead, as tomorrow begins while a test runs at midnight. */
const inTwoDays = () => ((new Date(Date.now() - 3 * HOUR).getUTCDay() + 2) % 7) + 1;

/**
 * The moments are reckoned when this runs, so today's visit covers the twelve hours from then on.
 */
export function data() {
  const usual = {
    id_portal: 1,
    id_user_unit: 1,
    duration: 'Unique',
    start: moment(0),
    end: moment(12),
    weekdays: [],
    documents: complete,
    photo: '/files/portrait/visita.svg',
  };
  // Each entry names only what differs from `usual`. The radius of 25,000 km exceeds half the
  // earth's circumference, so every place counts as near, while 150 metres excludes nearly all.
  // The weekly visit falls two days ahead: on a Saturday, `getUTCDay` gives 6, and (6 + 2) % 7 + 1
  // is 2, Monday.
  const invitations: (Partial<Invitation> & Pick<Invitation, 'link' | 'visitor'>)[] = [
    { link: 'visita-de-hoje', visitor: 'Helena Duarte', photo: '' },
    { link: 'sem-documentos', visitor: 'Otávio Brandão', documents: { ...complete, rg: null } },
    { link: 'visita-de-amanha', visitor: 'Lívia Sampaio', start: moment(24), end: moment(36) },
    { link: 'visita-de-ontem', visitor: 'Sérgio Pacheco', start: moment(-36), end: moment(-24) },
    {
      link: 'toda-semana',
      visitor: 'Neide Fonseca',
      duration: 'Permanent',
      start: moment(-900),
      end: moment(900),
      weekdays: [inTwoDays()],
    },
    {
      link: 'perto-da-portaria',
      visitor: 'Família Tavares',
      duration: 'Temporary',
      start: moment(-24),
      end: moment(72),
      radius: 25_000_000,
    },
    { link: 'longe-da-portaria', visitor: 'Breno Caldas', radius: 150 },
  ];
  // The spread of `invitation` comes last so that its fields win over the usual ones.
  return {
    links: invitations.map((invitation, i): Invitation => ({
      ...usual,
      uuid: randomUUID(),
      id_visit_prevision: 7000 + i,
      ...invitation,
    })),
    /** Who has announced a visit without an invitation. */
    registrations: [] as object[],
  };
}

/** The documents that a portal asks of its guests. */
const asked: Record<number, string[]> = { 1: ['CPF', 'RG'] };

/** The invitation of a link. Those of the residents' own authorisations come into being when they are opened. */
function find(data: Data, link: string): Invitation {
  const { links } = data.accessKeyGuest;
  const known = links.find(invitation => invitation.link === link);
  const visit = data.gatekeeper.find(found => link === linkOf(found));
  // Prepared invitations have no visit in `gatekeeper` and pass. One made from a visit is looked
  // up again each time, so cancelling the visit also ends a link that was already opened.
  if (known && !visit?.date_canceled) return known;
  if (!visit?.has_access_key || visit.date_canceled) throw refusal(404, 'Este convite não existe ou foi cancelado.');
  // Eleven characters keep the date and the 'T', so '2027-03-09T' and the hour '14:30' give
  // '2027-03-09T14:30:00-0300'.
  const day = visit.prevision_start.slice(0, 11);
  // The fields after the spread replace those of the visit. The last day counts to its final
  // second, and a visit without an end lasts until the end of tomorrow, reckoned from the first
  // opening.
  const made: Invitation = {
    ...visit,
    link,
    uuid: randomUUID(),
    start: visit.prevision_hour ? `${day}${visit.prevision_hour}:00-0300` : visit.prevision_start,
    end: `${(visit.prevision_end ?? moment(24)).slice(0, 11)}23:59:59-0300`,
    photo: '',
  };
  // Later requests must meet this same object, since token, documents and photo are written onto
  // it and its `uuid` has to stay the same.
  links.push(made);
  return made;
}

/**
 * Returns the invitation so that callers can wrap it around `find`. The comparison is strict: the
 * `null` that a device may send matches no token.
 */
function check(invitation: Invitation, token?: string | null) {
  if (invitation.token !== token) throw refusal(403, 'Este convite já foi aberto em outro aparelho.');
  return invitation;
}

function record(data: Data, invitation: Invitation) {
  // `token` is taken out here so that it doesn't leave with `...visit`; the route adds it as
  // `owner_token` on the first opening only.
  const { link, id_portal, id_user_unit, start, end, weekdays, radius, photo, token: _, ...visit } = invitation;
  const portal = data.portals.find(found => found.id_portal === id_portal)!;
  const responsible = userUnits(data, id_portal).find(found => found.id_user_unit === id_user_unit)!;
  const { access_control: access } = portal;
  // The offset gets its colon because the ISO form that `Date.parse` expects has one. Subtracting
  // 3.5 hours combines the shift to Brazilian time with the half hour of lead: 14:30 is 17:30 UTC
  // and becomes 14:00, to which '-0300' is added below.
  const opens = new Date(Date.parse(start.replace('-0300', '-03:00')) - 3.5 * HOUR).toISOString().slice(0, 19);
  // The position in this list becomes the last digit of `id_access_key`: visit 7000 has the keys
  // 70000 to 70004. Reordering the types would change their ids.
  const types = ['Chave Virtual', 'QR Code', 'QR Code Dinâmico', 'QR Code Inverso', 'Acesso Facial'];
  // `prevision_end` is filled for temporary visits only, but each key carries the end in
  // `date_end`. Without a radius the coordinates stay empty, so no distance applies. Weekday 3 is
  // written as { 3: '3' }.
  return {
    ...visit,
    prevision_start: start,
    prevision_end: visit.duration === 'Temporary' ? end : null,
    recurrence: weekdays.map(day => ({ [day]: String(day) })),
    responsible,
    unit: { id_unit: responsible.id_unit, name: responsible.unit, division: responsible.division },
    facial_entry: true,
    visitant_image: photo,
    portal: {
      id_portal,
      name: portal.name,
      type: portal.type,
      full_address: `${portal.address}, ${portal.address_number} - ${portal.address_neighborhood}, ${portal.address_city} - ${portal.address_state}`,
      coordinates: radius ? access.coordinates.map(point => ({ ...point, radius })) : [],
      virtual_key: !!access.has_virtual_key,
      qr_code: true,
      dynamic_qr_code: !!access.has_qr_code_dinamic,
      inverse_qr_code: !!access.has_qr_code_inverse,
      facial: !!access.has_facial_entry,
      allow_face_registration: true,
    },
    access_keys: types.map((type, i) => ({
      id_access_key: visit.id_visit_prevision * 10 + i,
      type,
      key: type === 'QR Code' ? `convite:${visit.uuid}` : null,
      link,
      date_start: `${opens}-0300`,
      date_end: end,
      look_and_feel: {
        name: portal.name,
        app_name: portal.name,
        logo: 'assets/icon.svg',
        logo_app: '',
        primary_color: '#1f6f54',
        secondary_color: '#ffffff',
      },
    })),
  };
}

export function publicRoutes(api: Api, { data }: Platform) {
  api.get('/access-control/guest/:link', c => {
    const invitation = find(data, c.req.param('link'));
    // Once a token exists, the request has to bring it along. The first request finds none, sets
    // it and so claims the link for its browser.
    if (invitation.token) return c.json(record(data, check(invitation, c.req.query('token'))));
    invitation.token = randomUUID();
    return c.json({ ...record(data, invitation), owner_token: invitation.token });
  });
  api.get('/access-control/guest/:link/devices/:token', c => {
    const { id_portal } = check(find(data, c.req.param('link')), c.req.param('token'));
    // Doors hidden from residents are in the list too, with their `invisible` flag.
    return c.json(data.accessKey.filter(door => door.id_portal === id_portal).map(deviceRecord));
  });
  api.get('/access-control/guest/:link/qr-code/device', c => {
    const { id_portal } = find(data, c.req.param('link'));
    // This `token` is the code that hangs at the door, not the one that the browser holds.
    return c.json(deviceRecord(findDoorByCode(data, id_portal, c.req.query('token'))));
  });
  api.post('/access-control/guest/:link/open/:id', async c => {
    const device = await c.req.json<{ id_server: number; id_device: number; token: string | null }>();
    const { id_portal } = check(find(data, c.req.param('link')), device.token);
    // The door is found by the body's server and device together, as device numbers repeat between
    // servers; the `:id` of the path is not read. Guests don't count as staff, so a staff-only
    // door answers with the event 'unauthorized_entry' instead of a failed request.
    return c.json(openDoor(findDoor(data, id_portal, device)));
  });

  const visitor = '/access-control/authorized-visitor/guest';
  // Finds only what is already in `links`, so an invitation made from a visit must have been
  // opened by its link before its `uuid` works.
  const findById = (uuid: string) => {
    const found = data.accessKeyGuest.links.find(invitation => invitation.uuid === uuid);
    if (!found) throw refusal(404, 'Convite não encontrado.');
    return found;
  };
  api.get(`${visitor}/get-visitor-form-fields/:id`, c => {
    const labels = asked[Number(c.req.param('id'))];
    // 'CPF' becomes the field 'visitor_cpf'. A portal that asks for nothing gets `null`.
    return c.json(labels?.map(label => ({ label, name: `visitor_${label.toLowerCase()}` })) ?? null);
  });
  api.post(`${visitor}/gatekeeper/:id/token/:link/update-visitor-documents`, async c => {
    const invitation = find(data, c.req.param('link'));
    const body = await c.req.json<Record<string, string>>();
    // Builds the field names just as the form route does, so the two must change together. An
    // empty text counts as missing, and only the first gap is reported.
    const missing = asked[invitation.id_portal]?.find(label => !body[`visitor_${label.toLowerCase()}`]);
    if (missing) throw refusal(422, `Informe o ${missing}.`);
    const { visitor_cpf: cpf, visitor_rg: rg, visitor_cnh: cnh } = body;
    // Replaces the whole set, so a document left out of this request is gone afterwards.
    invitation.documents = { cpf, rg, cnh };
    return c.body(null, 204);
  });
  api.post(`${visitor}/:uuid/qr-code`, c => {
    // Only the refusal of an unknown `uuid` matters here; the code itself is not tied to the
    // invitation.
    findById(c.req.param('uuid'));
    return c.json(dynamicCode());
  });
  api.put(`${visitor}/:uuid/upload-image`, async c => {
    const invitation = findById(c.req.param('uuid'));
    const { image } = await c.req.json<{ image?: string }>();
    if (!image?.startsWith('data:image/jpeg;base64,')) throw refusal(422, 'Envie uma foto.');
    // Only the path is noted, not the picture's bytes. It derives from the `uuid`, so another
    // photo gets the same path.
    invitation.photo = `visitantes/${invitation.uuid}.jpg`;
    return c.json({ return: { file: invitation.photo } });
  });

  // The token for portal 1 is 'cadastro-1'.
  const portalOfToken = (token: string) => {
    const portal = data.portals.find(({ id_portal }) => token === `cadastro-${id_portal}`);
    if (!portal) throw refusal(404, 'Este link de cadastro não é mais válido.');
    return portal;
  };
  api.get('/portal/info/token/:token', c => {
    const { id_portal, name, nomenclatures } = portalOfToken(c.req.param('token'));
    return c.json({ portal: { id_portal, name, nomenclatures } });
  });
  api.post(`${visitor}/:token`, async c => {
    const { id_portal } = portalOfToken(c.req.param('token'));
    const guest = await c.req.json<Record<string, string>>();
    const needed = ['full_name', 'cpf', 'rg', 'birth_date', 'phone', 'photo'];
    if (needed.some(field => !guest[field])) throw refusal(422, 'Preencha todos os campos.');
    // `id_portal` follows the spread so that the portal of the link wins over one in the body.
    data.accessKeyGuest.registrations.push({ ...guest, id_portal });
    return c.body(null, 201);
  });
}
