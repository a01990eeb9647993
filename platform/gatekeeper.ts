// Visitors and service providers at the gate.
import { day, memberOf, moment, paged, refusal, type Api, type Call } from './api.ts';
import { userUnits, type Member } from './members.ts';
import type { Data, Platform } from './platform.ts';

type Duration = 'Unique' | 'Temporary' | 'Permanent';

interface Visit {
  /**
   * Sample visits number from 9000 by their place in the list, and addVisit continues from the
   * highest number in use.
   */
  id_visit_prevision: number;
  id_portal: number;
  /**
   * Points at one person's link to a unit, not at the unit itself, so two people of the same unit
   * have different values here.
   */
  id_user_unit: number;
  visitor: string;
  visitant_type: 'Visitant' | 'ServiceProvider';
  duration: Duration;
  prevision_start: string;
  /**
   * Hour and minute such as 20:00, kept for a Unique visit only. The two range fields below carry
   * seconds as well and serve the other durations.
   */
  prevision_hour: string | null;
  prevision_end: string | null;
  hour_prevision_range: string | null;
  hour_prevision_range_finish: string | null;
  /** 1 is Sunday. */
  weekdays: number[];
  documents: Partial<Record<'cpf' | 'rg' | 'cnh', string | null>>;
  notify_arrival: number;
  observation: string | null;
  showed: number | null;
  date_canceled: string | null;
  access_type: 'Entry' | 'Exit' | 'Entry/Exit';
  has_access_key: boolean;
  /**
   * Stays out of the top level of an answer: record hands it out only as the key of type Senha.
   */
  exit_password: string | null;
  visits: { entry: string; exit: string | null; vehicle_plate: string | null; visitant_company_name: string | null }[];
}

const week = ['domingo', 'segunda', 'terça', 'quarta', 'quinta', 'sexta', 'sábado'];

/**
 * Defaults under each visit, copied only one level deep. Visits that don't bring their own
 * weekdays, documents or visits share these very objects, so replace such a value on a visit
 * instead of changing it in place. The start day is worked out once, when the module loads.
 */
const blank: Omit<Visit, 'id_visit_prevision' | 'visitor'> = {
  id_portal: 1,
  id_user_unit: 1,
  visitant_type: 'Visitant',
  duration: 'Unique',
  prevision_start: moment(0),
  prevision_hour: null,
  prevision_end: null,
  hour_prevision_range: null,
  hour_prevision_range_finish: null,
  weekdays: [],
  documents: { cpf: null, rg: null },
  notify_arrival: 1,
  observation: null,
  showed: null,
  date_canceled: null,
  access_type: 'Entry',
  has_access_key: false,
  exit_password: null,
  visits: [],
};

/**
 * Builds the sample visits anew on each call. Their order matters, since the number of a visit is
 * 9000 plus its index: Otília Souza gets 9000, Rosa Maria Alves 9005, and the eight neighbours
 * 9006 to 9013. A visit put in the middle shifts the numbers of those after it.
 */
export function data(): Visit[] {
  const visits: (Partial<Visit> & { visitor: string })[] = [
    { visitor: 'Otília Souza', duration: 'Permanent', prevision_start: moment(-400), has_access_key: true },
    { visitor: 'Caio Ribeiro', prevision_hour: '20:00', has_access_key: true, observation: 'Vem de bicicleta' },
    {
      visitor: 'Família <b>Nakamura</b> & filhos',
      duration: 'Temporary',
      prevision_start: moment(-1),
      prevision_end: moment(6),
      access_type: 'Entry/Exit',
      exit_password: '4821',
      has_access_key: true,
    },
    {
      visitor: 'Júlia Prado',
      prevision_start: moment(-9),
      prevision_hour: '15:00',
      showed: 1,
      visits: [
        {
          entry: moment(-9, '15:12:08'),
          exit: moment(-9, '18:40:31'),
          vehicle_plate: 'QRX2B47',
          visitant_company_name: null,
        },
      ],
    },
    {
      visitor: 'Renato Lopes',
      prevision_start: moment(-3),
      prevision_hour: '19:30',
      date_canceled: moment(-4, '10:00:00'),
    },
    {
      visitor: 'Rosa Maria Alves',
      visitant_type: 'ServiceProvider',
      duration: 'Permanent',
      prevision_start: moment(-700),
      weekdays: [2, 5],
      hour_prevision_range: '08:00:00',
      hour_prevision_range_finish: '17:00:00',
      documents: { cpf: '123.456.789-09', rg: '12.345.678-9', cnh: null },
      visits: [
        { entry: moment(-2, '08:04:10'), exit: null, vehicle_plate: null, visitant_company_name: null },
        {
          entry: moment(-5, '08:11:52'),
          exit: moment(-5, '16:58:03'),
          vehicle_plate: null,
          visitant_company_name: 'Limpeza Clara',
        },
      ],
    },
  ];
  const neighbours = [
    'Beto Farias',
    'Clara Dias',
    'Edu Matos',
    'Fábio Reis',
    'Gina Torres',
    'Hugo Viana',
    'Íris Cunha',
    'João Neto',
  ];
  // Each neighbour invites from a unit link of its own, 6 to 13, at hours from 12:30 to 19:30. The
  // blank goes first in the merge so that a visit's own fields win, and the number last.
  return [
    ...visits,
    ...neighbours.map((visitor, i) => ({ visitor, id_user_unit: 6 + i, prevision_hour: `${12 + i}:30` })),
  ].map((visit, i) => ({ ...blank, ...visit, id_visit_prevision: 9000 + i }));
}

/** Whether nobody is expected any more. */
export function isOver({ date_canceled, showed, duration, prevision_start, prevision_end }: Visit) {
  // A Unique visit has no end of its own, so its start day counts as the last one. A Permanent
  // visit normally has no end at all, which leaves cancelling as the way to finish it.
  const last = duration === 'Unique' ? prevision_start : prevision_end;
  // Only the day part is compared, as text, and strictly: a visit whose last day is today is still
  // expected. Having shown up ends a Unique visit at once, but not a Temporary or Permanent one,
  // whose visitor may come back.
  return !!date_canceled || (duration === 'Unique' && !!showed) || (!!last && last.slice(0, 10) < day(0));
}

/** Before the link of an invitation. */
const INVITATIONS = 'https://convites.example.com/#/guest/access-keys/';

/**
 * Visit 9001 becomes convite-9001. The number is the only part that varies, so it must stay the
 * same for as long as the link is in use.
 */
export const linkOf = ({ id_visit_prevision }: Visit) => `convite-${id_visit_prevision}`;
export const addressOf = (visit: Visit) => INVITATIONS + linkOf(visit);

/** Has the gate expect somebody. */
export function addVisit({ gatekeeper }: Pick<Data, 'gatekeeper'>, fields: Partial<Visit>): Visit {
  // Needs at least one visit in the list, because Math.max of nothing is -Infinity. Cancelled
  // visits stay in the list, so their numbers aren't given out again.
  const id_visit_prevision = Math.max(...gatekeeper.map(visit => visit.id_visit_prevision)) + 1;
  // The new number comes last so that a number among the fields can't replace it.
  const visit = { ...blank, visitor: '', ...fields, id_visit_prevision };
  // New visits go to the front, which puts them first in the lists that seen returns.
  gatekeeper.unshift(visit);
  return visit;
}

export function routes(api: Api, { data }: Platform) {
  const links = (id_portal: number) => userUnits(data, id_portal);

  // Turns a stored visit into what the routes answer, as seen by one member: can_edit depends on
  // who asks. The visit's unit link and portal must both exist, since their fields are read
  // without a check.
  const record = (visit: Visit, { id_user, role }: Member) => {
    const responsible = links(visit.id_portal).find(({ id_user_unit }) => id_user_unit === visit.id_user_unit)!;
    const portal = data.portals.find(({ id_portal }) => id_portal === visit.id_portal)!;
    const { id_unit, unit: name, division, id_division } = responsible;
    // An access key yields two entries and an exit password one more. With both, visit 9002 gets
    // 90020 for Chave Virtual, 90021 for QR Code and 90022 for Senha. There are never more than
    // three, so ten numbers per visit are enough to avoid clashes. Without an end day the keys run
    // until the end of tomorrow.
    const keys = [
      ...(visit.has_access_key ? ['Chave Virtual', 'QR Code'] : []),
      ...(visit.exit_password ? ['Senha'] : []),
    ].map((type, i) => ({
      id_access_key: visit.id_visit_prevision * 10 + i,
      type,
      key: type === 'Senha' ? visit.exit_password : null,
      link: linkOf(visit),
      url_share: INVITATIONS,
      date_start: visit.prevision_start,
      date_end: visit.prevision_end ?? moment(1, '23:59:59'),
    }));
    // Weekdays leave as recurrence instead, and the exit password is dropped here so that the
    // spread below doesn't repeat it.
    const { weekdays, exit_password: _, ...fields } = visit;
    const from = visit.hour_prevision_range?.slice(0, 5);
    // The entries after the spread replace stored fields of the same name: has_access_key turns
    // from a boolean into 1 or 0, and is 1 even if the only key is an exit password. Weekdays
    // count from 1 and week from 0, so 2 and 5 give the label "segunda, quinta". A range from
    // 08:00:00 to 17:00:00 reads "08:00 às 17:00". Without keys, access_key_text is 0 and not a
    // text.
    return {
      ...fields,
      recurrence: weekdays.map(day => ({ [day]: week[day - 1] })),
      recurrence_label: weekdays.map(day => week[day - 1]).join(', '),
      hour_prevision_range_label: from ? `${from} às ${visit.hour_prevision_range_finish?.slice(0, 5)}` : '',
      id_unit,
      unit: { id_unit, name, division, id_division },
      responsible,
      portal: { id_portal: portal.id_portal, name: portal.name, type: portal.type },
      canceled: visit.date_canceled ? 1 : null,
      can_edit: !isOver(visit) && (role !== 'resident' || responsible.id_user === id_user),
      has_access_key: keys.length ? 1 : 0,
      access_keys: keys,
      access_key_text:
        keys.length &&
        `Olá ${visit.visitor}\n\n${responsible.name} convida você para o ${portal.name}.\n${addressOf(visit)}`,
    };
  };

  /** Residents see the visitors of their own units, the staff everybody's. */
  const seen = (member: Member) => {
    // Homes are compared by unit and visits by unit link. Going through links lets residents also
    // see the visitors invited by others of the same unit, though can_edit in record stays with
    // the one who invited.
    const own = new Set(member.homes.map(({ id_unit }) => id_unit));
    const units = new Set(
      links(member.id_portal)
        .filter(({ id_unit }) => member.role !== 'resident' || own.has(id_unit))
        .map(link => link.id_user_unit),
    );
    return data.gatekeeper.filter(visit => visit.id_portal === member.id_portal && units.has(visit.id_user_unit));
  };
  // Finds the visit named in the path, or refuses. Without a portal given, membership is looked up
  // in the visit's own portal. A visit that doesn't exist and one that the member may not see get
  // the same 404, so the answer doesn't tell them apart. The includes test works by identity, as
  // seen returns the stored objects themselves.
  const find = (c: Call, id_portal?: number) => {
    const id = Number(c.req.param('id'));
    const visit = data.gatekeeper.find(({ id_visit_prevision }) => id_visit_prevision === id);
    if (!visit || !seen(memberOf(c, id_portal ?? visit.id_portal)).includes(visit))
      throw refusal(404, 'Autorização não encontrada.');
    return visit;
  };

  api.get('/gatekeeper', c => {
    const member = memberOf(c);
    const { status, visitant_type } = c.req.query();
    // Only the status "history" gives the visits that are over; any other value, or none, gives
    // those still expected. The type must match exactly, so a request without visitant_type gets
    // an empty list.
    const rows = seen(member)
      .filter(visit => visit.visitant_type === visitant_type && isOver(visit) === (status === 'history'))
      .map(visit => record(visit, member));
    return paged(c, rows, ({ visitor }) => visitor);
  });

  // The form sends the weekdays under the name recorrence, as plain numbers.
  type Body = Omit<Visit, 'weekdays'> & { recorrence: number[] };
  // Checks a sent form and returns just the fields that fit its duration, so that changing a
  // Temporary visit to Unique also clears its end day, weekdays and range. Access key, access
  // type, exit password and entries are left out, and an edit keeps them as they were.
  const fieldsOf = async (c: Call, member: Member): Promise<Partial<Visit>> => {
    const body = await c.req.json<Body>();
    const { visitor, visitant_type, duration, prevision_start, prevision_hour, prevision_end, id_user_unit } = body;
    if (!visitor || !duration || !prevision_start)
      throw refusal(422, 'Informe o nome, a frequência e o dia da visita.');
    const link = links(member.id_portal).find(found => found.id_user_unit === id_user_unit);
    // Staff may pick any unit link of the portal, residents one of a unit where they live.
    if (!link || (member.role === 'resident' && !member.homes.some(({ id_unit }) => id_unit === link.id_unit)))
      throw refusal(422, 'Escolha uma unidade sua.');
    // The days are compared as text. The same first and last day is allowed.
    if (duration === 'Temporary' && (!prevision_end || prevision_end < prevision_start))
      throw refusal(422, 'O último dia não pode ser anterior ao primeiro.');
    // Equal hours, or both missing, mean no range. For 08:00 and 17:00 the seconds are added
    // below, giving 08:00:00 and 17:00:00.
    const hasWindow = duration !== 'Unique' && body.hour_prevision_range !== body.hour_prevision_range_finish;
    return {
      visitor,
      visitant_type,
      duration,
      prevision_start,
      prevision_hour: duration === 'Unique' ? prevision_hour : null,
      prevision_end: duration === 'Temporary' ? prevision_end : null,
      hour_prevision_range: hasWindow ? `${body.hour_prevision_range}:00` : null,
      hour_prevision_range_finish: hasWindow ? `${body.hour_prevision_range_finish}:00` : null,
      weekdays: duration === 'Unique' ? [] : body.recorrence,
      documents: body.documents,
      notify_arrival: Number(body.notify_arrival),
      observation: body.observation,
      id_user_unit,
    };
  };
  const add = (member: Member, fields: Partial<Visit>) =>
    record(addVisit(data, { id_portal: member.id_portal, ...fields }), member);
  // Four digits, from 1000 to 9999, worked out from the number of visits: with 14 in the list, 14
  // * 373 is 5222 and the password 6222.
  const password = () => String(1000 + ((data.gatekeeper.length * 373) % 9000));

  api.post('/gatekeeper', async c => {
    const member = memberOf(c);
    const { has_access_key } = await c.req.json<Body>();
    // An access key is chosen only when the visit is created. fieldsOf doesn't return that choice,
    // so it is added here.
    return c.json(add(member, { ...(await fieldsOf(c, member)), has_access_key }), 201);
  });
  api.put('/gatekeeper/:id/update', async c => {
    const visit = find(c);
    const member = memberOf(c, visit.id_portal);
    // Refuses visits that are over and, for residents, those invited by somebody else of their
    // unit, which find still lets through.
    if (!record(visit, member).can_edit) throw refusal(403, 'Esta autorização não pode mais ser editada.');
    // The form is read and checked before Object.assign touches the visit, so a refused form
    // changes nothing.
    return c.json(record(Object.assign(visit, await fieldsOf(c, member)), member));
  });
  // Lets out somebody whom the gate doesn't expect yet: a new visit with access type Exit and a
  // password, its other fields taken from the blank.
  api.post('/gatekeeper/exit', async c => {
    const member = memberOf(c);
    const { visitor, visitant_type, id_user_unit } = await c.req.json<Body>();
    if (!visitor || !visitant_type || !id_user_unit) throw refusal(422, 'Informe o nome, o tipo e a unidade.');
    return c.json(
      add(member, { visitor, visitant_type, id_user_unit, access_type: 'Exit', exit_password: password() }),
      201,
    );
  });
  api.post('/gatekeeper/:id/exit', c => {
    const member = memberOf(c);
    // Adds the exit to an existing visit, which keeps its entry. A password given earlier is
    // replaced. Passing the member's portal limits the search to visits of that portal.
    const visit = Object.assign(find(c, member.id_portal), { access_type: 'Entry/Exit', exit_password: password() });
    return c.json(record(visit, member));
  });
  api.delete('/gatekeeper/:id', c => {
    // The visit is marked and not removed: isOver then counts it as over, and the list shows it
    // under history.
    find(c, memberOf(c).id_portal).date_canceled = moment(0, '12:00:00');
    return c.body(null, 204);
  });
}
