// The access-control systems that portals have installed, and the links that tie their records to the platform's.
import { systems, type Id, type Link, type System } from './access-control-integration-systems.ts';
import { memberOf, plain, portalOf, refusal, type Api, type Call } from './api.ts';
import { userUnits } from './members.ts';
import type { Platform } from './platform.ts';
import { unitsOf, type Portal } from './portals.ts';
import type { InputRequest, RelayAnswer, Target } from './relay.ts';
import { resources } from './booking.ts';

export const data = systems;

/** The links of an access profile to a unit, a division or, without either, a common area. */
const profileGroup = /^access_(?:profile_.*_(unit|division)|resource_(?:visit|resident))$/;

/** Systems answer nothing at all where they have no records. */
export const list = <T>(rows: T[]) => (rows.length ? rows : null);

export const nextId = (ids: Id[]) => Math.max(0, ...ids.map(id => Number(id) || 0)) + 1;

export interface Found {
  system: System;
  portal: Portal;
}

/** Gives the function that answers a command. The command has to name its portal, where it is part of the address. */
export function commandsOf({ data }: Platform) {
  function find({ install, category }: Target): Found {
    if (!install && !category) throw refusal(400, 'Informe a categoria da integração (has-category).');
    const system = install && data.accessControlIntegration[install.id_install];
    if (!system) throw refusal(404, 'O portal não tem esta integração.');
    return { system, portal: data.portals.find(({ id_portal }) => id_portal === install.id_portal)! };
  }
  return (command: string, answer: (found: Found, request: InputRequest) => unknown, { portal = true } = {}) => {
    data.relay[command] = ((request, target) => {
      const found = find(target);
      if (portal && Number(request.replace_url_params['id_portal']) !== found.portal.id_portal)
        throw refusal(404, 'Portal não encontrado na integração (id_portal).');
      return answer(found, request);
    }) satisfies RelayAnswer;
  };
}

function checkName({ refuses }: System, name: string, taken: (string | null)[]) {
  if (taken.some(other => plain(other ?? '') === plain(name))) throw refusal(422, `Já existe um registro "${name}".`);
  if (refuses.includes(name)) throw refusal(422, `"${name}" foi excluído e não pode ser criado de novo.`);
}

export function routes(api: Api, platform: Platform) {
  const { data } = platform;
  const on = commandsOf(platform);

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
      access_profile: [],
      unique_id: `user_${id_user}`,
    };
    system.users.push(created);
    return created;
  });

  /** The ids of what a link of this group may tie together. */
  function tied({ system, portal }: Found, group: string): { gateway: number[]; vendor: Id[] } {
    const { id_portal } = portal;
    const own: Record<string, () => number[]> = {
      division: () => [...portal.divisions, ...portal.administrative].map(({ id_division }) => id_division),
      unit: () => unitsOf(portal, true).map(({ id_unit }) => id_unit),
      user_unit: () => userUnits(data, id_portal).map(({ id_user_unit }) => id_user_unit),
      user: () => data.members.filter(member => member.id_portal === id_portal).map(({ id_user }) => id_user),
      resource: () => resources.filter(found => found.id_portal === id_portal).map(({ id_resource }) => id_resource),
    };
    const theirs: Record<string, () => Id[]> = {
      division: () => system.divisions.map(({ id_division }) => id_division),
      unit: () => system.units.map(({ id_unit }) => id_unit),
      user_unit: () => system.userUnits.map(({ id_user_unit }) => id_user_unit),
      user: () => system.users.map(({ id_user }) => id_user),
      resource: () => system.resources.map(({ id_resource }) => id_resource),
      profile: () => system.profiles.map(({ id_access_profile }) => id_access_profile),
    };
    const profileOf = profileGroup.exec(group);
    const kind = profileOf ? (profileOf[1] ?? 'resource') : group;
    if (!Object.hasOwn(own, kind)) throw refusal(422, `O grupo de compatibilização "${group}" não existe.`);
    return { gateway: own[kind]!(), vendor: theirs[profileOf ? 'profile' : group]!() };
  }
  function store(found: Found, { group, id_gateway, id_vendor, unique_id }: Link): Link {
    const { links } = found.system;
    if (typeof id_vendor !== 'string' || !unique_id) throw refusal(422, 'A compatibilização está incompleta.');
    const { gateway, vendor } = tied(found, group);
    if (!gateway.includes(id_gateway) || !vendor.map(String).includes(id_vendor))
      throw refusal(404, 'Um dos registros da compatibilização não existe.');
    const stored_links = links.filter(link => link.group === group);
    // Many may share a profile, and each has one: the last that was chosen.
    if (group === 'resource' || profileGroup.test(group)) {
      const before = stored_links.find(link => link.id_gateway === id_gateway);
      if (before) return Object.assign(before, { id_vendor, unique_id });
    } else {
      const same = stored_links.find(link => link.id_vendor === id_vendor);
      if (same && same.id_gateway !== id_gateway) throw refusal(422, 'O registro já está compatibilizado com outro.');
      if (same) return same;
    }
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
  on(
    'Connector\\Link\\Get',
    (found, { replace_url_params, body }) => {
      const { group, ids } = body as { group: string; ids: Id[] };
      if (replace_url_params['type'] !== 'vendor' || !Array.isArray(ids)) throw refusal(422, 'Informe os registros.');
      tied(found, group);
      const asked = ids.map(String);
      return list(found.system.links.filter(link => link.group === group && asked.includes(String(link.id_gateway))));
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
