// The residents as others see them, and what managers do with their links to the units.
import { memberOf, paged, plain, portalOf, refusal, signedIn, type Api, type Call } from './api.ts';
import { isOver } from './gatekeeper.ts';
import { userUnits, type Member } from './members.ts';
import type { Platform } from './platform.ts';
import { unitsOf } from './portals.ts';

const profiles = ['Proprietário', 'Inquilino', 'Inquilino: Temporário', 'Cônjuge', 'Filho(a)', 'Outros'];

export function routes(api: Api, { data }: Platform) {
  const linksOf = (id_portal: number) => [...userUnits(data, id_portal), ...userUnits(data, id_portal, true)];

  /** Gives people with what the asking member may see of them, and with the parts that the query's `filter` names. */
  function profilesFor(c: Call, { role, id_portal }: Member = memberOf(c)) {
    const homes = linksOf(id_portal);
    const members = new Set(data.members.filter(found => found.id_portal === id_portal).map(({ id_user }) => id_user));
    const filter = c.req.query('filter')?.split(',');
    const has = (part: string) => !filter || filter.includes(part);
    return (id_user: number) => {
      const user = data.users.find(found => found.id_user === id_user);
      if (!user || !members.has(id_user)) throw refusal(404, 'Pessoa não encontrada neste portal.');
      const { name, photo, occupation, email, phones, documents, vehicles, pets } = user;
      const links = homes.filter(link => link.id_user === id_user);
      return {
        id_user,
        name,
        photo,
        occupation,
        email,
        additional_emails: id_user === 1 ? [{ email: 'ana.arquitetura@example.com' }] : [],
        phones,
        ...(role !== 'resident' && (filter ? has('documents') && { documents } : documents)),
        units: links.map(({ unit, id_division, division, activation_start, activation_end, responsibility }) => ({
          name: unit,
          id_division,
          division,
          activation_start,
          activation_end,
          profile: responsibility,
          ...(id_user === 1 && { parking_spot: '42' }),
        })),
        ...(has('vehicles') && { vehicles }),
        ...(has('pets') && { pets }),
        visitorsActive: data.gatekeeper.filter(
          visit => !isOver(visit) && links.some(({ id_user_unit }) => id_user_unit === visit.id_user_unit),
        ),
        isTemporaryTenant: links.some(({ responsibility }) => responsibility === 'Inquilino: Temporário'),
      };
    };
  }

  const staffOnly = (c: Call) => {
    if (memberOf(c).role === 'resident') throw refusal(403, 'Você não tem permissão para ver os moradores.');
  };

  const byPlace = (a: { division: string; unit: string }, b: typeof a) =>
    a.division.localeCompare(b.division) || a.unit.localeCompare(b.unit);

  for (const [path, ended] of [
    ['/user_unit/active', false],
    ['/user_unit/inactive', true],
  ] as const) {
    api.get(path, c => {
      staffOnly(c);
      const { all, responsible, onlyResponsible, full_profile, page_size } = c.req.query();
      const text = plain(all ?? responsible ?? '');
      const profile = profilesFor(c);
      const rows = userUnits(data, portalOf(c).id_portal, ended)
        .filter(({ name, unit, division }) => plain(`${name} ${division} ${unit}`).includes(text))
        .filter(({ responsible }) => responsible || !onlyResponsible)
        .sort(byPlace)
        .map(row => ({ ...row, ...(full_profile && { user: profile(row.id_user) }) }));
      return paged(c, rows, undefined, Number(page_size) || undefined);
    });
  }

  api.get('/users/active', c => {
    const { id_division: division, all, with_administrative } = c.req.query();
    const { id_portal } = portalOf(c);
    const homes = userUnits(data, id_portal).filter(({ id_division }) => !division || id_division === Number(division));
    const staff = data.members.filter(member => member.id_portal === id_portal && !member.homes.length);
    const ids = new Set([...homes, ...(with_administrative ? staff : [])].map(({ id_user }) => id_user));
    const rows = [...ids].map(profilesFor(c)).sort((a, b) => a.name.localeCompare(b.name));
    return paged(c, rows, ({ name }) => name, all ? rows.length : undefined);
  });
  api.get('/users/info', c => c.json(profilesFor(c)(Number(c.req.query('id_user')))));

  api.get('/me/unit', c => {
    const { id_portal } = portalOf(c);
    const links = userUnits(data, id_portal);
    const own = links.filter(({ id_user }) => id_user === signedIn(c).id_user);
    return c.json(
      own.map(({ id_unit, unit, division, id_user_unit }) => ({
        id_unit,
        name: unit,
        division,
        id_user_unit,
        ...(c.req.query('responsibles') && { responsibles: links.filter(link => link.id_unit === id_unit) }),
      })),
    );
  });
  api.get('/me/unit/:id/user', c => {
    const id = Number(c.req.param('id'));
    const portal = data.portals.find(({ divisions }) =>
      divisions.some(({ units }) => units.some(({ id_unit }) => id_unit === id)),
    );
    const member = memberOf(c, portal?.id_portal);
    if (member.role === 'resident' && !member.homes.some(({ id_unit }) => id_unit === id))
      throw refusal(403, 'Esta unidade não é sua.');
    const people = userUnits(data, member.id_portal).filter(({ id_unit }) => id_unit === id);
    const profile = profilesFor(c, member);
    const rows = people.map(({ id_user, responsibility }) => ({ ...profile(id_user), profile: responsibility }));
    return paged(c, rows, ({ name }) => name);
  });

  api.get('/division', c => c.json(portalOf(c).divisions));
  api.get('/portal/:id/division', c => {
    const { id_portal, divisions, administrative } = portalOf(c, Number(c.req.param('id')));
    if (c.req.query('withUnits')) {
      const rows = [...divisions, ...administrative].map(({ name: division, ...rest }) => ({ ...rest, division }));
      return paged(c, rows, ({ division }) => division);
    }
    const rows = c.req.query('with_administrative') ? [...divisions, ...administrative] : divisions;
    const mine =
      c.req.query('only_my_divisions') === 'true' && memberOf(c, id_portal).homes.map(({ id_unit }) => id_unit);
    const shown = rows.filter(({ units }) => !mine || units.some(({ id_unit }) => mine.includes(id_unit)));
    return c.json(shown.map(({ id_division, name }) => ({ id_division, id_portal, name })));
  });
  api.get('/portal/:id/unit', c =>
    c.json(unitsOf(portalOf(c, Number(c.req.param('id'))), !!c.req.query('with_administrative'))),
  );
  api.get('/portal/profiles', c => c.json(profiles));

  /** A link that the signed-in user may change: managers every one, residents those that they have made. */
  function ownLink(c: Call, id: number) {
    const member = data.members.find(({ homes }) => homes.some(({ id_user_unit }) => id_user_unit === id));
    const home = member?.homes.find(({ id_user_unit }) => id_user_unit === id);
    const own = data.members.find(
      ({ id_user, id_portal }) => id_user === signedIn(c).id_user && id_portal === member?.id_portal,
    );
    if (!home || !own) throw refusal(404, 'Vínculo não encontrado.');
    if (own.role !== 'manager' && !own.homes.some(({ id_user_unit }) => id_user_unit === home.id_user_unit_link))
      throw refusal(403, 'Você não pode alterar este vínculo.');
    return { home, id_portal: own.id_portal };
  }

  api.post('/users/inactivate', async c => {
    const { id_user_unit } = await c.req.json<{ id_user_unit: number }>();
    ownLink(c, id_user_unit).home.activation_end = new Date().toISOString().slice(0, 10);
    return c.body(null, 204);
  });
  api.post('/users/activate', async c => {
    const { id_user_unit, temporaryEndDate, temporaryEndTime } = await c.req.json<{
      id_user_unit: number;
      temporaryEndDate?: string;
      temporaryEndTime?: string;
    }>();
    const { home } = ownLink(c, id_user_unit);
    if (home.responsibility === 'Inquilino: Temporário' && !temporaryEndDate)
      throw refusal(422, 'Informe quando a locação termina.');
    home.activation_end = temporaryEndDate ? `${temporaryEndDate}T${temporaryEndTime}` : null;
    return c.body(null, 204);
  });
  api.post('/user_unit/transfer', async c => {
    const { id_user_unit, id_division, id_unit } = await c.req.json<Record<string, number>>();
    const { home, id_portal } = ownLink(c, id_user_unit!);
    const { divisions } = data.portals.find(portal => portal.id_portal === id_portal)!;
    const division = divisions.find(found => found.id_division === id_division);
    if (!division?.units.some(unit => unit.id_unit === id_unit)) throw refusal(422, 'Escolha a unidade.');
    if (home.id_unit === id_unit) throw refusal(422, 'A pessoa já está nesta unidade.');
    home.id_unit = id_unit!;
    return c.body(null, 204);
  });
}
