// Who went through which door, thousands of times a day: as the platform has recorded it, and as the access-control systems
// have that the portals installed.
import { memberOf, portalOf, refusal, signedIn, type Api } from './api.ts';
import { userUnits } from './members.ts';
import type { Platform } from './platform.ts';
import { portalRecord } from './portals.ts';
import type { InputRequest } from './relay.ts';

/**
 * Candidates for each day, before the period and the filters drop some. The moduli below work on
 * their numbers, 0 to 2999.
 */
const PER_DAY = 3000;
const HOUR = 60 * 60 * 1000;
const DAY = 24 * HOUR;

/** The systems' own words, by the code that the platform has for each. */
const openings: Record<number, string> = {
  1: 'Biometria',
  2: 'Cartão de proximidade',
  4: 'Controle remoto',
  5: 'QR Code',
  6: 'Chave virtual',
  9: 'Reconhecimento facial',
};

/**
 * The dates have to be written as YYYY-MM-DD and the times as HH:MM, with leading zeros, because
 * they are compared as text.
 */
interface Period {
  date_start: string;
  date_end: string;
  time_start?: string | null;
  time_end?: string | null;
}

/**
 * Only users is required. Any other list may be missing, which has the same effect as an empty
 * one: no restriction.
 */
type Filter = Period & { users: number[] } & Partial<
    Record<'zones' | 'devices' | 'units' | 'situations' | 'opening_types' | 'occurrences', unknown[]>
  >;

export function routes(api: Api, { data }: Platform) {
  /** What happened at these places of the portal, the latest first. It is the same whenever somebody asks. */
  function accessesAt<T>(places: T[], id_portal: number, { date_start, date_end, time_start, time_end }: Period) {
    // Plain dates parse as midnight UTC. The local time of day is added to that and printed with
    // toISOString, so no time zone ever shifts the result.
    const [first, last] = [Date.parse(date_start), Date.parse(date_end)];
    // One unreadable date is enough to make the sum NaN, so a single test covers both.
    if (Number.isNaN(first + last)) throw refusal(422, 'Informe o período.');
    if (last - first > 31 * DAY) throw refusal(422, 'Escolha um período de até 31 dias.');
    // Without a start time the text ends in "T", which sorts before every time of that day.
    const from = `${date_start}T${time_start ?? ''}`;
    // The present moment in local time, three hours behind UTC, in the same format as the dates
    // below so that the two can be compared.
    const now = new Date(Date.now() - 3 * HOUR).toISOString().slice(0, 19);
    // Hour 24 sorts after 23:59:59 and so takes in the whole last day. The smaller of the two
    // texts wins, which keeps accesses from lying in the future when the period reaches beyond
    // now.
    const to = [`${date_end}T${time_end ?? '24'}`, now].sort()[0]!;
    // One entry for each person, holding all homes of that person, so that somebody with two units
    // is not drawn as two people.
    const people = Object.values(Object.groupBy(userUnits(data, id_portal), ({ id_user }) => id_user));

    const found = [];
    // Days and numbers both run backwards, which puts the latest first without sorting. That holds
    // only as long as the time below grows with i.
    for (let day = last; day >= first; day -= DAY) {
      for (let i = PER_DAY - 1; i >= 0; i--) {
        // Few come and go at night.
        const part = i / PER_DAY;
        // The sine thins out the night and crowds the middle of the day. Number 750 is a quarter
        // of the way, yet falls on 0.25 + 0.12 = 0.37 of the day, 08:52:48; number 2250 falls on
        // 0.63, 15:07:12. So half of all accesses lie between these two. A factor of 1 / 2π or
        // more, about 0.159, would make the time run backwards around noon and break the order.
        const time = (part + 0.12 * Math.sin(2 * Math.PI * part)) * DAY;
        const date = `${new Date(day + time).toISOString().slice(0, 19)}-0300`;
        if (date < from || date > to) continue;
        // Visitors are nobody that the portal knows, and not every code has a meaning.
        const homes = (i % 17 && people[(i * i + i) % people.length]) || [];
        const isOut = i % 5 < 2;
        // Integer keys are listed in ascending order, here 1, 2, 4, 5, 6, 9. Number 2997 leaves 3
        // when divided by 6 and so gets type 5.
        const type = Number(Object.keys(openings)[i % 6]);
        // Everything derives from i, with no random numbers, so repeated reports agree. The
        // situation is 0 or 2, plus 1 on the way out, or 9 for every 211th: number 37 gives 2,
        // number 111 gives 3. The direction follows the type drawn above even where 99 is reported
        // instead.
        found.push({
          date,
          homes,
          person: homes[0],
          photo: i % 6 ? homes[0]?.photo : null,
          place: places[(i * 5 + (i >> 3)) % places.length]!,
          situation: i % 211 ? (i % 37 ? 0 : 2) + Number(isOut) : 9,
          type: i % 173 ? type : 99,
          direction: type === 5 ? 0 : isOut ? 2 : 1,
          occurrence: i % 8 ? 0 : 1,
        });
      }
    }
    return found;
  }

  api.post('/access-control/access-report', async c => {
    const member = memberOf(c);
    const { id_portal } = member;
    const { replace_url_params, body } = await c.req.json<InputRequest>();
    const category = c.req.header('has-category');
    const install = data.applications.find(
      found => found.id_portal === id_portal && found.application.category === category,
    );
    const system = install && data.accessControlIntegration[install.id_install];
    // The portal named in the request must be the one that the member belongs to, or else the
    // answer is the same as for a missing integration.
    if (!system || replace_url_params['id_portal'] !== id_portal)
      throw refusal(404, 'O portal não tem esta integração.');

    const filter = body as unknown as Filter;
    const { id_user, units } = signedIn(c);
    // An empty list of units restricts nothing, so it must not count as the caller's own; hence
    // the test of the length before every().
    const isOwn = filter.units?.length && filter.units.every(id => units?.includes(id as number));
    const isSelf = filter.users.length === 1 && filter.users[0] === id_user;
    if (!portalRecord(data, member).permissions['portal_access_control_report_all'] && !isOwn && !isSelf)
      throw refusal(403, 'Você só pode ver os acessos da sua unidade.');

    // An empty or missing list lets everything pass; otherwise one match is enough. With [3, 4]
    // asked, the values 4 and 7 pass, and no values at all fail.
    const asked = (list: unknown[] = [], ...values: unknown[]) =>
      !list.length || values.some(value => list.includes(value));
    // All conditions must hold together. A visitor has neither person nor homes, and so drops out
    // as soon as users or units are asked for.
    const isAsked = ({ homes, person, situation, type, occurrence }: ReturnType<typeof accessesAt>[number]) =>
      asked(filter.users, person?.id_user) &&
      asked(filter.units, ...homes.map(({ id_unit }) => id_unit)) &&
      asked(filter.situations, situation) &&
      asked(filter.opening_types, type) &&
      asked(filter.occurrences, occurrence);

    // Whoever monitors a portal from afar tells of events at its doors, the others of people in its zones.
    const rows = system.zones.length
      ? accessesAt(system.zones, id_portal, filter)
          .filter(access => isAsked(access) && asked(filter.zones, access.place.id_zone))
          .map(({ date, homes, person, photo, place, situation, type, direction }) => ({
            person_name: person?.name ?? null,
            units_names: homes.map(({ unit, division }) => `${unit} - ${division}`).join(', ') || null,
            zone_name: place.name,
            situation,
            time: date,
            opening_type: openings[type] ?? null,
            openingType: type,
            direction,
            photo,
          }))
      : accessesAt(system.devices, id_portal, filter)
          .filter(access => isAsked(access) && asked(filter.devices, access.place.id_device))
          .map(({ date, person, photo, place, occurrence }) => ({
            Evento: {
              ...(person && {
                Imovel: { Morador: person.name, Id2: person.unit, Acionamento: place.name_device || place.name },
              }),
              DataHora: date.replace(/(\d+)-(\d+)-(\d+)T(.{8}).*/, '$3/$2/$1 $4'),
              Ocorrencia: occurrence ? 'Acesso Remoto' : 'Abertura de porta',
            },
            photo,
          }));
    return c.json(rows.length ? rows : null);
  });

  api.get('/access-control/report/:id', c => {
    const { id_portal } = portalOf(c, Number(c.req.param('id')));
    // A missing parameter and the literal text "null" both count as empty.
    const text = (name: string) => (c.req.query(name) === 'null' ? '' : (c.req.query(name) ?? ''));
    // Splitting an empty text yields one empty part, which Number would turn into the id 0. The
    // filter removes such parts: "12,,15" gives 12 and 15.
    const ids = (name: string) => text(name).split(',').filter(Boolean).map(Number);
    const [users, devices] = [ids('users'), ids('devices')];

    const member = memberOf(c, id_portal);
    const known = portalRecord(data, member).units_with_user_responsible.map(({ id_user }) => id_user);
    // An empty choice of users would mean everybody, so only managers may leave it out. The others
    // must name people, and each of them has to be among those known from their own units.
    if (member.role !== 'manager' && !(users.length && users.every(id => known.includes(id))))
      throw refusal(403, 'Escolha pessoas da sua unidade.');

    const doors = data.accessKey.filter(door => door.id_portal === id_portal);
    // The empty text has to become null here: accessesAt falls back with ??, which would keep ""
    // and so end the period at the start of its last day.
    const rows = accessesAt(doors, id_portal, {
      date_start: text('date_start'),
      date_end: text('date_end'),
      time_start: text('time_start') || null,
      time_end: text('time_end') || null,
    }).filter(
      ({ person, place }) =>
        (!users.length || (person && users.includes(person.id_user))) &&
        (!devices.length || devices.includes(place.id_device)),
    );
    if (!rows.length) return c.body(null, 204);
    // Undefined fields vanish from the JSON, so visitors come without userName, and only situation
    // 2 carries an observation.
    return c.json(
      rows.map(({ date, person, place, situation, type, direction }) => ({
        situation,
        openingType: type,
        direction,
        date,
        userName: person?.name,
        zoneName: place.name_zone,
        observation: situation === 2 ? 'Credencial vencida' : undefined,
      })),
    );
  });
}
