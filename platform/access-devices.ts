// Requests for new tags and keys.
import { memberOf, paged, plain, portalOf, refusal, type Api, type Call } from './api.ts';
import { userUnits } from './members.ts';
import type { Platform } from './platform.ts';

type Status = 'requested' | 'sent' | 'denied' | 'canceled';

/**
 * A key is either for a resident or for an expected visitor: one of id_user and id_visit_prevision
 * is set and the other is null. The POST route below enforces this.
 */
interface KeyRequest {
  id_request: number;
  id_portal: number;
  /** Who has asked. */
  id_owner: number;
  id_user: number | null;
  id_visit_prevision: number | null;
  id_unit: number;
  id_type: number;
  complement: string;
  status: Status;
  /**
   * A date as YYYY-MM-DD, so that sorting the text sorts by time.
   */
  deadline: string;
  denial_reason: string | null;
  delivery_note: string | null;
}

/**
 * Stored requests refer to these by id_type, and record relies on finding the type. Removing one
 * that is still in use would break the lists.
 */
const types = [
  { id_type: 1, name: 'Tag chaveiro', replacement_value: 25 },
  { id_type: 2, name: 'Tag pulseira', replacement_value: 32.5 },
  { id_type: 3, name: 'Controle do portão', replacement_value: 120 },
  { id_type: 4, name: 'Chave do bicicletário', replacement_value: null },
];

/**
 * The Record type demands a label for each status, so a new status does not compile until it has
 * one.
 */
const labels: Record<Status, string> = {
  requested: 'Solicitada',
  sent: 'Enviada',
  denied: 'Negada',
  canceled: 'Cancelada',
};

/**
 * The date in UTC that lies this many days ahead; negative numbers give past dates.
 */
const inDays = (days: number) => new Date(Date.now() + days * 24 * 60 * 60 * 1000).toISOString().slice(0, 10);

/**
 * Deadlines are counted from the moment of the call, so the examples keep their distance from
 * today whenever the data is built.
 */
export function data(): KeyRequest[] {
  // The given fields are spread last and so override these defaults.
  const request = (id_request: number, fields: Partial<KeyRequest>): KeyRequest => ({
    id_request,
    id_portal: 1,
    id_owner: 1,
    id_user: null,
    id_visit_prevision: null,
    id_unit: 1106,
    id_type: 1,
    complement: 'Todos os dias, a qualquer hora',
    status: 'requested',
    deadline: inDays(3),
    denial_reason: null,
    delivery_note: null,
    ...fields,
  });
  // The generated requests get the ids 4 to 29. For i = 9 that is request 13, by and for user 9,
  // unit 1103, type 1, due in 11 days. As 8 is a multiple of 4, a user always comes with the same
  // unit: users 8 and 12 with 1102, users 9 and 13 with 1103.
  return [
    request(1, { id_user: 1 }),
    request(2, {
      id_visit_prevision: 9005,
      complement: 'Segundas e quintas, das 8h às 17h',
      status: 'sent',
      deadline: inDays(-1),
      delivery_note: 'Entregue na portaria',
    }),
    request(3, {
      id_user: 1,
      id_type: 3,
      status: 'denied',
      deadline: inDays(-20),
      denial_reason: 'A unidade já tem dois controles.',
    }),
    ...Array.from({ length: 26 }, (_, i) =>
      request(4 + i, {
        id_owner: 8 + (i % 8),
        id_user: 8 + (i % 8),
        id_unit: 1102 + (i % 4),
        id_type: 1 + (i % 3),
        deadline: inDays(2 + i),
      }),
    ),
  ];
}

export function routes(api: Api, { data }: Platform) {
  // Turns a stored request into what the client shows, looking up names at each call. Portal, unit
  // and type must exist, as the lookups are asserted and would throw otherwise.
  const record = (request: KeyRequest) => {
    const portal = data.portals.find(({ id_portal }) => id_portal === request.id_portal)!;
    const division = portal.divisions.find(({ units }) => units.some(({ id_unit }) => id_unit === request.id_unit))!;
    const { name } = division.units.find(({ id_unit }) => id_unit === request.id_unit)!;
    const type = types.find(({ id_type }) => id_type === request.id_type)!;
    // Only one of these two can be found, as the other id is null. The missing one stays undefined
    // and is left out of the JSON, and tipo_usuario follows from whether there is a user.
    const user = data.users.find(({ id_user }) => id_user === request.id_user);
    const visit = data.gatekeeper.find(({ id_visit_prevision: id }) => id === request.id_visit_prevision);
    // The later keys add to the stored fields. The raw status stays next to status_label, so that
    // clients can still compare it.
    return {
      ...request,
      request: `Pedido nº ${request.id_request}`,
      user: user && { name: user.name },
      visit_prevision: visit && { visitor: visit.visitor },
      tipo_usuario: user ? 'para morador' : 'para pessoa autorizada',
      unit: { name, division: division.name },
      type: { id_type: type.id_type, name: type.name },
      status_label: labels[request.status],
    };
  };
  /** Suppliers see the requests of all condominiums that work with them. */
  const supplied = (c: Call, id_portal: number) => {
    // The role of manager in the portal stands for being its supplier. Each route that hands out
    // or changes other people's requests passes through this check.
    if (memberOf(c, id_portal).role !== 'manager') throw refusal(403, 'Você não é fornecedor deste portal.');
    return data.accessDevices.filter(request => request.id_portal === id_portal);
  };

  api.get('/access-device/type', c => {
    portalOf(c);
    return c.json(types.map(({ id_type, name }) => ({ id_type, name })));
  });
  api.get('/access-device/types/portals', c => {
    portalOf(c);
    // The same ids as in the route above, with the price instead of the name. It is null for a
    // type that has none.
    return c.json(types.map(({ id_type, replacement_value }) => ({ id_type, replacement_value })));
  });

  api.get('/access-device/request', c => {
    const { id_user, id_portal } = memberOf(c);
    // What counts is who has asked, not who receives the key: a request for a visitor is in the
    // list, one that somebody else made for the caller is not.
    const own = data.accessDevices.filter(request => request.id_owner === id_user && request.id_portal === id_portal);
    return paged(c, own.map(record));
  });
  api.post('/access-device/request', async c => {
    const body =
      await c.req.json<Pick<KeyRequest, 'id_user' | 'id_visit_prevision' | 'id_unit' | 'id_type' | 'complement'>>();
    const { id_user, id_visit_prevision, id_unit, id_type, complement } = body;
    // The portal is derived from the unit rather than taken from the request, so the two cannot
    // contradict each other.
    const portal = data.portals.find(({ divisions }) =>
      divisions.some(({ units }) => units.some(unit => unit.id_unit === id_unit)),
    );
    if (!portal) throw refusal(422, 'Informe a unidade.');
    const owner = memberOf(c, portal.id_portal);
    const people = userUnits(data, portal.id_portal).filter(home => home.id_unit === id_unit);
    // Managers may ask for any unit of the portal, everybody else only for one that they live in.
    if (owner.role !== 'manager' && !people.some(home => home.id_user === owner.id_user))
      throw refusal(403, 'Esta unidade não é sua.');
    // Both sides are equal if both ids are given or if neither is, and both cases are refused.
    // With id_user 8 and no visit, false meets true and the request goes on.
    if (!id_user === !id_visit_prevision) throw refusal(422, 'Informe para quem é a chave.');
    // This holds for managers too: the key's user must live in the very unit that the request
    // names.
    if (id_user && !people.some(home => home.id_user === id_user))
      throw refusal(422, 'Esta pessoa não mora na unidade.');
    if (!types.some(type => type.id_type === id_type)) throw refusal(422, 'Informe o tipo da chave.');
    if (!complement.trim()) throw refusal(422, 'Descreva quando a chave será utilizada.');
    // The id is one above the highest so far. Canceling keeps the entry, so no number is given out
    // twice. The list must not be empty, as Math.max of nothing is -Infinity; the examples from
    // data see to that.
    const request: KeyRequest = {
      id_request: Math.max(...data.accessDevices.map(({ id_request }) => id_request)) + 1,
      id_portal: portal.id_portal,
      id_owner: owner.id_user,
      id_user,
      id_visit_prevision,
      id_unit,
      id_type,
      complement,
      status: 'requested',
      deadline: inDays(3),
      denial_reason: null,
      delivery_note: null,
    };
    // New requests go to the front, so the lists, which keep this order, show them first.
    data.accessDevices.unshift(request);
    return c.json(record(request), 201);
  });
  api.delete('/access-device/request/:id', c => {
    const request = data.accessDevices.find(({ id_request }) => id_request === Number(c.req.param('id')));
    // Somebody else's request gets the same answer as one that does not exist, so the reply does
    // not reveal which ids are in use.
    if (!request || request.id_owner !== c.var.user?.id_user) throw refusal(404, 'Pedido não encontrado.');
    if (request.status !== 'sent') throw refusal(422, 'Este pedido não pode mais ser cancelado.');
    // The entry stays in the list with its new status, so the owner still sees it among the own
    // requests.
    request.status = 'canceled';
    return c.body(null, 204);
  });

  api.get('/access-device/request/portal', c => {
    // Without portal_name every portal matches, as each text includes the empty one. Without a
    // status no request matches, and the answer is 204.
    const { portal_name = '', status } = c.req.query();
    const { id_user } = c.var.user!;
    // Portals that the caller does not manage must go before supplied is called below: it throws
    // for them, and one such portal would turn the whole answer into a 403.
    const portals = data.portals
      .filter(({ name }) => plain(name).includes(plain(portal_name)))
      .filter(({ id_portal }) =>
        data.members.some(
          member => member.id_user === id_user && member.id_portal === id_portal && member.role === 'manager',
        ),
      )
      .map(({ id_portal, name }) => {
        const waiting = supplied(c, id_portal).filter(request => request.status === status);
        // The earliest deadline among those requests. It is undefined if there are none, but then
        // the quantity is 0 and the portal is dropped.
        const deadline = waiting.map(({ deadline }) => deadline).sort((a, b) => a.localeCompare(b))[0];
        return { id_portal, portal_name: name, quantity: waiting.length, deadline };
      })
      .filter(({ quantity }) => quantity);
    return portals.length ? c.json(portals) : c.body(null, 204);
  });
  api.get('/access-device/request/portal/:id_portal/:status', c => {
    const requests = supplied(c, Number(c.req.param('id_portal')));
    return paged(c, requests.filter(({ status }) => status === c.req.param('status')).map(record));
  });
  api.put('/access-device/request/:id/status', async c => {
    const request = data.accessDevices.find(({ id_request }) => id_request === Number(c.req.param('id')));
    if (!request) throw refusal(404, 'Pedido não encontrado.');
    // Called for its check alone; the list it returns is not needed. It has to come after the
    // lookup, which tells the portal, and before anything is changed.
    supplied(c, request.id_portal);
    const { status, delivery_note } = await c.req.json<Pick<KeyRequest, 'status' | 'delivery_note'>>();
    // Other statuses cannot be set here, not even the known ones "denied" and "canceled"; the
    // latter is reached through the DELETE route.
    if (!['requested', 'sent'].includes(status)) throw refusal(422, 'Situação desconhecida.');
    // Both fields are overwritten together, so a body without delivery_note clears an earlier
    // note.
    Object.assign(request, { status, delivery_note });
    return c.json(record(request));
  });
}
