// The access-control systems that portals have installed, and the links that tie their records to the platform's.
import { systems, type Id, type Link, type System } from './access-control-integration-systems.ts';
import { memberOf, plain, portalOf, refusal, type Api, type Call } from './api.ts';
import { userUnits } from './members.ts';
import type { Platform } from './platform.ts';
import { unitsOf } from './portals.ts';
import type { InputRequest, RelayAnswer, Target } from './relay.ts';

export const data = systems;

export function routes(api: Api, { data }: Platform) {
  function systemOf({ install, category }: Target) {
    if (!install && !category) throw refusal(400, 'Informe a categoria da integração (has-category).');
    const system = install && data.accessControlIntegration[install.id_install];
    if (!system) throw refusal(404, 'O portal não tem esta integração.');
    return { system, portal: data.portals.find(({ id_portal }) => id_portal === install.id_portal)! };
  }
  type Found = ReturnType<typeof systemOf>;

  /** Answers a command, in which the portal has to be named where its address holds it. */
  function on(command: string, answer: (found: Found, request: InputRequest) => unknown, { portal = true } = {}) {
    data.relay[command] = ((request, target) => {
      const found = systemOf(target);
      if (portal && Number(request.replace_url_params['id_portal']) !== found.portal.id_portal)
        throw refusal(404, 'Portal não encontrado na integração (id_portal).');
      return answer(found, request);
    }) satisfies RelayAnswer;
  }
  /** Systems answer nothing at all where they have no records. */
  const list = <T>(rows: T[]) => (rows.length ? rows : null);

  const nextId = (ids: Id[]) => Math.max(0, ...ids.map(id => Number(id) || 0)) + 1;
  function checkName(system: System, name: string, taken: (string | null)[]) {
    if (taken.some(other => plain(other ?? '') === plain(name))) throw refusal(422, `Já existe um registro "${name}".`);
    if (system.refuses.includes(name)) throw refusal(422, `"${name}" foi excluído e não pode ser criado de novo.`);
  }

  on('Portal\\Division\\All', ({ system }) => list(system.divisions));
  on('Portal\\Division\\Create', ({ system, portal }, { body }) => {
    const own = [...portal.divisions, ...portal.administrative].find(
      ({ id_division }) => id_division === body['id_division'],
    );
    if (!own) throw refusal(404, 'Divisão não encontrada.');
    const { divisions } = system;
    checkName(
      system,
      own.name,
      divisions.map(({ name }) => name),
    );
    const id_division = nextId(divisions.map(({ id_division }) => id_division));
    const division = { id_division, name: own.name, unique_id: `division_${id_division}` };
    divisions.push(division);
    return division;
  });

  on('Portal\\Unit\\All', ({ system }) => list(system.units));
  on('Portal\\Unit\\Create', ({ system, portal }, { body }) => {
    const own = unitsOf(portal, true).find(({ id_unit }) => id_unit === body['id_unit']);
    if (!own) throw refusal(404, 'Unidade não encontrada.');
    const { divisions, units, links } = system;
    const paired = links.filter(({ group, id_gateway }) => group === 'division' && id_gateway === own.id_division);
    const division =
      divisions.find(({ id_division }) => paired.some(({ id_vendor }) => id_vendor === String(id_division))) ??
      divisions.find(({ name }) => plain(name ?? '') === plain(own.division));
    const id_division = division?.id_division ?? null;
    checkName(
      system,
      own.name,
      units.filter(unit => unit.id_division === id_division).map(({ name }) => name),
    );
    const id_unit = nextId(units.map(({ id_unit }) => id_unit));
    const unit = {
      id_unit,
      id_division,
      division: division?.name ?? null,
      name: own.name,
      unique_id: `unit_${id_unit}`,
    };
    units.push(unit);
    return unit;
  });

  on('Portal\\UserUnit\\All', ({ system }) => list(system.userUnits));
  on('Portal\\UserUnit\\Create', ({ system, portal }, { body }) => {
    const own = userUnits(data, portal.id_portal).find(({ id_user_unit }) => id_user_unit === body['id_user_unit']);
    if (!own) throw refusal(404, 'Morador não encontrado.');
    const { email } = data.users.find(({ id_user }) => id_user === own.id_user)!;
    const there = system.userUnits.filter(found => found.email === email && found.unit_name === own.unit);
    checkName(
      system,
      own.name,
      there.map(({ name }) => name),
    );
    const id_user_unit = nextId(system.userUnits.map(({ id_user_unit }) => id_user_unit));
    const created = {
      id_user_unit,
      name: own.name,
      email,
      division_name: own.division,
      unit_name: own.unit,
      unique_id: `user_unit_${id_user_unit}`,
    };
    system.userUnits.push(created);
    return created;
  });

  on('Portal\\User\\All', ({ system }) => list(system.users));
  on('Portal\\User\\Create', ({ system, portal }, { body }) => {
    const own = data.users.find(({ id_user }) => id_user === body['id_user']);
    if (!own || !data.members.some(found => found.id_user === own.id_user && found.id_portal === portal.id_portal))
      throw refusal(404, 'Usuário não encontrado.');
    const { name, email, documents } = own;
    const taken = system.users.filter(user => user.documents?.cpf === documents.cpf);
    checkName(
      system,
      name,
      taken.map(() => name),
    );
    const id_user = nextId(system.users.map(({ id_user }) => id_user));
    const homes = userUnits(data, portal.id_portal).filter(home => home.id_user === own.id_user);
    const created = {
      id_user,
      name,
      email,
      documents: { cpf: documents.cpf, rg: documents.rg },
      division_name: homes[0]?.division ?? null,
      units: homes.map(({ id_unit, unit }) => ({ id_unit, name: unit })),
      photo: null,
      unique_id: `user_${id_user}`,
    };
    system.users.push(created);
    return created;
  });

  /** The ids of what a link of this group may tie together. */
  function tied({ system, portal }: Found, group: string): { gateway: number[]; vendor: Id[] } {
    switch (group) {
      case 'division':
        return {
          gateway: [...portal.divisions, ...portal.administrative].map(({ id_division }) => id_division),
          vendor: system.divisions.map(({ id_division }) => id_division),
        };
      case 'unit':
        return {
          gateway: unitsOf(portal, true).map(({ id_unit }) => id_unit),
          vendor: system.units.map(({ id_unit }) => id_unit),
        };
      case 'user_unit':
        return {
          gateway: userUnits(data, portal.id_portal).map(({ id_user_unit }) => id_user_unit),
          vendor: system.userUnits.map(({ id_user_unit }) => id_user_unit),
        };
      case 'user':
        return {
          gateway: data.members.filter(({ id_portal }) => id_portal === portal.id_portal).map(({ id_user }) => id_user),
          vendor: system.users.map(({ id_user }) => id_user),
        };
      default:
        throw refusal(422, `O grupo de compatibilização "${group}" não existe.`);
    }
  }
  function store(found: Found, { group, id_gateway, id_vendor, unique_id }: Link): Link {
    const { links } = found.system;
    if (typeof id_vendor !== 'string' || !unique_id) throw refusal(422, 'A compatibilização está incompleta.');
    const { gateway, vendor } = tied(found, group);
    if (!gateway.includes(id_gateway) || !vendor.map(String).includes(id_vendor))
      throw refusal(404, 'Um dos registros da compatibilização não existe.');
    const same = links.find(link => link.group === group && link.id_vendor === id_vendor);
    if (same && same.id_gateway !== id_gateway) throw refusal(422, 'O registro já está compatibilizado com outro.');
    if (same) return same;
    const stored = { id: nextId(links.map(({ id }) => id)), group, id_vendor, id_gateway, unique_id };
    links.push(stored);
    return stored;
  }
  function remove({ system }: Found, { replace_url_params }: InputRequest) {
    const index = system.links.findIndex(({ id }) => id === Number(replace_url_params['id_link']));
    if (index < 0) throw refusal(404, 'Compatibilização não encontrada.');
    system.links.splice(index, 1);
  }

  on(
    'Connector\\Link\\All',
    (found, { replace_url_params }) => {
      const group = String(replace_url_params['group']);
      tied(found, group);
      return list(found.system.links.filter(link => link.group === group));
    },
    { portal: false },
  );
  on('Connector\\Link\\Compatibilize', (found, { body }) =>
    (body as unknown as Link[]).map(link => store(found, link)),
  );
  on('Connector\\Link\\Remove', remove, { portal: false });
  // Those of users also change their access by face.
  on('AccessControl\\Link\\Compatibilize', (found, { body }) => {
    if (typeof body['activeInactive'] !== 'boolean') throw refusal(422, 'Informe se o acesso facial muda.');
    return [store(found, body['toSend'] as Link)];
  });
  on('AccessControl\\Link\\Remove', (found, request) => {
    const { userView, activeInactive } = request.body as { userView?: { link?: Link }; activeInactive?: boolean };
    if (!userView?.link || typeof activeInactive !== 'boolean') throw refusal(422, 'Informe o usuário (userView).');
    remove(found, request);
  });

  const manager = (c: Call, id_portal?: number) => {
    if (memberOf(c, id_portal).role !== 'manager') throw refusal(403, 'Você não gerencia o controle de acesso.');
  };
  const installOf = (c: Call) => {
    const install = data.applications.find(({ uuid }) => uuid === c.req.param('uuid'));
    const system = install && data.accessControlIntegration[install.id_install];
    if (!system) throw refusal(404, 'Integração não encontrada.');
    manager(c, install.id_portal);
    return system;
  };
  api.get('/access-control/:uuid/config', c => c.json(installOf(c).config));
  api.post('/access-control/:uuid/config', async c => {
    installOf(c).config = await c.req.json<System['config']>();
    return c.body(null, 204);
  });
  api.get('/access-control/user/send-facial-access', c => {
    manager(c);
    const faces = data.members.filter(
      ({ id_portal, id_user }) =>
        id_portal === portalOf(c).id_portal &&
        data.users.some(user => user.id_user === id_user && user.facial_entry_image),
    );
    return c.json(`${faces.length} acessos faciais enviados.`);
  });
  api.get('/access-control/user/send-vehicles', c => {
    manager(c);
    return c.json('Os veículos serão enviados nos próximos minutos.');
  });
}
