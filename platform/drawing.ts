// Prize draws among the units of a portal.
import { failure, memberOf, moment, paged, portalOf, refusal, type Api, type Call } from './api.ts';
import { userUnits } from './members.ts';
import type { Platform } from './platform.ts';
import { unitsOf } from './portals.ts';

/**
 * The stored draw, which the handlers below change in place. A draw is undrawn while `draw_at` is
 * null. Its entrants are people and its winners are units, so the two lists must never be compared
 * with each other.
 */
interface Draw {
  uuid: string;
  id_portal: number;
  title: string;
  /**
   * Decides which list counts: `division` reads `divisions`, `unit` reads `units`, and `all` reads
   * neither.
   */
  group: 'all' | 'division' | 'unit';
  /** Empty texts where the form chooses none. */
  divisions: number[] | '';
  units: number[] | '';
  /**
   * The planned time. Reaching it triggers nothing here; `perform` fills in `draw_at` and
   * `draw_by`.
   */
  draw_in: string | null;
  draw_at: string | null;
  draw_by: string;
  participants: number[];
  winners: number[];
  /** A colleague draws it once it has been opened. */
  awaited?: boolean;
}

interface Form {
  title: string;
  participants_group: Draw['group'];
  draw_in: string;
  draw_in_hour: string;
  divisions: Draw['divisions'];
  units: Draw['units'];
}

const labels = { all: 'Todos', division: 'Por divisão', unit: 'Unidade' };

/**
 * `fields` is spread last, so whatever a caller passes replaces the defaults of an open draw for
 * everyone.
 */
const draw = (id: number, title: string, fields: Partial<Draw> = {}): Draw => ({
  uuid: `sorteio-${id}`,
  id_portal: 1,
  title,
  group: 'all',
  divisions: '',
  units: '',
  draw_in: null,
  draw_at: null,
  draw_by: '',
  participants: [],
  winners: [],
  ...fields,
});

export const data = (): Draw[] => [
  draw(1, 'Vagas de garagem cobertas', { draw_in: moment(6, '19:30:00') }),
  draw(2, 'Cesta de Natal', { draw_in: moment(2, '18:00:00'), awaited: true }),
  draw(3, 'Ordem das pinturas da Torre Ipê', { group: 'division', divisions: [11] }),
  draw(4, 'Churrasqueira no Ano-Novo', {
    draw_in: moment(-4, '20:00:00'),
    draw_at: moment(-4, '20:05:00'),
    draw_by: 'Carlos Eduardo Ferreira',
    participants: [1],
    winners: [1106],
  }),
  draw(5, 'Bicicletário: vagas novas', {
    group: 'unit',
    units: [1101, 1102, 1201],
    draw_at: moment(-40, '10:15:00'),
    draw_by: 'Carlos Eduardo Ferreira',
    winners: [1201, 1102],
  }),
];

export function routes(api: Api, { data }: Platform) {
  // Matches the portal as well as the uuid, so a draw of another portal gives a 404. It returns
  // the stored object itself, so writing to the result changes the data.
  const find = (c: Call) => {
    const { id_portal } = portalOf(c);
    const found = data.drawing.find(one => one.id_portal === id_portal && one.uuid === c.req.param('uuid'));
    if (!found) throw refusal(404, 'Este sorteio não existe mais.');
    return found;
  };
  const toManage = (c: Call) => {
    if (memberOf(c).role !== 'manager') throw refusal(403, 'Só a administração pode fazer isso.');
  };
  /** The units that take part. */
  const unitsFor = ({ id_portal, group, divisions, units }: Draw) => {
    const portal = data.portals.find(found => found.id_portal === id_portal)!;
    return unitsOf(portal, true).filter(
      ({ id_unit, id_division }) =>
        group === 'all' ||
        (group === 'division' ? divisions || [] : units || []).includes(group === 'division' ? id_division : id_unit),
    );
  };
  // The draw as the signed-in member sees it. The raw `participants` and `winners` are taken out,
  // and flags about the caller replace them: entering is judged by user id, winning by the units
  // the caller holds in this portal.
  const toRow = (c: Call, { group, participants, winners, ...one }: Draw) => {
    const { id_user, id_portal, role } = memberOf(c);
    const own = userUnits(data, id_portal)
      .filter(home => home.id_user === id_user)
      .map(({ id_unit }) => id_unit);
    const all = unitsFor({ group, participants, winners, ...one });
    return {
      ...one,
      participants_group: { code: group, label: labels[group] },
      can_edit: role === 'manager',
      can_participate: !one.draw_at && all.some(({ id_unit }) => own.includes(id_unit)),
      is_participating: participants.includes(id_user),
      is_the_winner: winners.some(id => own.includes(id)),
      units_winning: all
        .filter(({ id_unit }) => winners.includes(id_unit))
        .map(({ name: unit, division }) => ({ unit, division })),
    };
  };
  // Units that won the previous draw are left out, so drawing again moves the prize on: after
  // [1106], unit 1106 cannot come up. The new winner replaces the old list. If no unit remains,
  // the index is 0, `winner` is undefined and the list becomes empty, which lets the earlier
  // winner back in next time.
  const perform = (one: Draw, draw_by: string) => {
    const all = unitsFor(one).filter(({ id_unit }) => !one.winners.includes(id_unit));
    const winner = all[Math.floor(Math.random() * all.length)];
    Object.assign(one, { draw_at: moment(0, now()), draw_by, winners: winner ? [winner.id_unit] : [] });
  };

  api.get('/drawing', c => {
    const { id_portal } = portalOf(c);
    const rows = data.drawing.filter(one => one.id_portal === id_portal);
    return paged(
      c,
      rows.map(one => toRow(c, one)),
      ({ title }) => title,
    );
  });
  api.get('/drawing/:uuid', c => {
    const one = find(c);
    // The row is built before `perform` runs, so this reply still shows the draw as open and the
    // next request shows the result. Clearing `awaited` makes that happen once.
    const row = toRow(c, one);
    if (one.awaited) perform(one, 'Marina Duarte');
    one.awaited = false;
    return c.json(row);
  });
  api.get('/drawing/:uuid/participate', c => {
    const one = find(c);
    // `can_participate` is also false after the draw, so this check comes first to give that case
    // its own message.
    if (one.draw_at) return failure(c, 422, 'Este sorteio já foi realizado.');
    if (!toRow(c, one).can_participate) return failure(c, 403, 'A sua unidade não participa deste sorteio.');
    one.participants.push(memberOf(c).id_user);
    return c.body(null, 204);
  });
  api.get('/drawing/:uuid/draw', c => {
    toManage(c);
    perform(find(c), `${c.var.user!.first_name} ${c.var.user!.last_name}`);
    return c.body(null, 204);
  });
  api.delete('/drawing/:uuid', c => {
    toManage(c);
    // `find` throws for an unknown uuid, so `indexOf` always gets a stored draw and never yields
    // -1.
    data.drawing.splice(data.drawing.indexOf(find(c)), 1);
    return c.body(null, 204);
  });

  const read = async (c: Call) => {
    toManage(c);
    const { title, participants_group: group, draw_in, draw_in_hour, divisions, units } = await c.req.json<Form>();
    if (!title || !(group in labels) || !draw_in || !draw_in_hour) throw refusal(422, 'Preencha todos os campos.');
    if (group === 'division' && !divisions) throw refusal(422, 'Escolha quem participa.');
    if (group === 'unit' && !units) throw refusal(422, 'Escolha quem participa.');
    // Accepts hours with or without seconds: "19:30" becomes "19:30:00", and "19:30:00" becomes
    // "19:30:00:00", cut back to eight characters.
    const time = `${draw_in_hour}:00`.slice(0, 8);
    return { title, group, divisions, units, draw_in: `${draw_in.slice(0, 10)}T${time}-0300` };
  };
  api.post('/drawing', async c => {
    const fields = await read(c);
    const { id_portal } = portalOf(c);
    // Put at the front, so the newest draw leads the list.
    data.drawing.unshift(draw(data.drawing.length + 100, fields.title, { ...fields, id_portal }));
    return c.body(null, 204);
  });
  api.put('/drawing/:uuid', async c => {
    // `read` returns form fields only, so the uuid, entrants and any result survive an edit.
    // `find` runs first, so a missing draw answers 404 before the role or the form is checked.
    Object.assign(find(c), await read(c));
    return c.body(null, 204);
  });
}

/**
 * The time of day at UTC-3, matching the -0300 that `read` writes. The clock is shifted before it
 * is printed as UTC: 01:30 UTC gives "22:30:00". The date part is dropped.
 */
const now = () => new Date(Date.now() - 3 * 60 * 60 * 1000).toISOString().slice(11, 19);
