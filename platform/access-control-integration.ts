// The access-control systems and parcel lockers that portals have installed, and what they hold of divisions, units and
// people.
import { admit, commandsOf, list } from './access-control-integration-commands.ts';
import { systems, type Link, type System } from './access-control-integration-systems.ts';
import { requireManager } from './access-key.ts';
import { plain, portalOf, refusal, type Api, type Call } from './api.ts';
import { installOf } from './applications.ts';
import { addResident, userUnits } from './members.ts';
import type { Platform } from './platform.ts';
import { unitsOf } from './portals.ts';
import { lockers } from './smartlocker-integration-systems.ts';

/**
 * Both records are merged into one object. Should the two ever share a key, the lockers' entry
 * replaces the other.
 */
export const data = () => ({ ...systems(), ...lockers() });

export function routes(api: Api, platform: Platform) {
  const { data } = platform;
  const on = commandsOf(platform);

  on('Portal\\Division\\All', ({ system }) => list(system.divisions));
  on('Portal\\Division\\Create', ({ system, portal }, { body }) => {
    // Administrative divisions count as well, so those can be created in the system too. The
    // system gets its own id, and only the name is taken over from the portal.
    const own = [...portal.divisions, ...portal.administrative].find(
      ({ id_division }) => id_division === body['id_division'],
    );
    if (!own) throw refusal(404, 'Divisão não encontrada.');
    const { divisions } = system;
    const ids = divisions.map(({ id_division }) => id_division);
    const id_division = admit(system, own.name, divisions, ids);
    const division = { id_division, name: own.name, unique_id: `division_${id_division}` };
    divisions.push(division);
    return division;
  });

  on('Portal\\Unit\\All', ({ system }) => list(system.units));
  on('Portal\\Unit\\Create', ({ system, portal }, { body }) => {
    const own = unitsOf(portal, true).find(({ id_unit }) => id_unit === body['id_unit']);
    if (!own) throw refusal(404, 'Unidade não encontrada.');
    const { divisions, units, links } = system;
    // A link pairs an id of the platform, id_gateway, with an id of the system, id_vendor. The
    // latter is a string, hence the String() around id_division below.
    const paired = links.filter(({ group, id_gateway }) => group === 'division' && id_gateway === own.id_division);
    // A link decides first and equal names only second, so a division that bears another name in
    // the system is still found once it is linked.
    const division =
      divisions.find(({ id_division }) => paired.some(({ id_vendor }) => id_vendor === String(id_division))) ??
      divisions.find(({ name }) => plain(name ?? '') === plain(own.division));
    const id_division = division?.id_division ?? null;
    // Names are compared within one division only, as the same unit number may occur in several,
    // while ids come from all units. Without a matching division id_division is null, and the unit
    // is held against those that have none either.
    const there = units.filter(unit => unit.id_division === id_division);
    const ids = units.map(({ id_unit }) => id_unit);
    // A system without divisions has to tell equal unit numbers apart by name: unit 101 of Bloco A
    // becomes "Bloco A - 101" there, but stays "101" as soon as the system has a division.
    const name = divisions.length ? own.name : `${own.division} - ${own.name}`;
    const id_unit = admit(system, name, there, ids);
    const unit = {
      id_unit,
      id_division,
      division: division?.name ?? null,
      name,
      unique_id: `unit_${id_unit}`,
    };
    units.push(unit);
    return unit;
  });

  on('Portal\\UserUnit\\All', ({ system }) => list(system.userUnits));
  on('Portal\\UserUnit\\Create', ({ system, portal }, { body }) => {
    // The search covers the homes of this portal only, so an id from another portal ends in the
    // 404.
    const own = userUnits(data, portal.id_portal).find(({ id_user_unit }) => id_user_unit === body['id_user_unit']);
    if (!own) throw refusal(404, 'Morador não encontrado.');
    const { email } = data.users.find(({ id_user }) => id_user === own.id_user)!;
    // Somebody with two homes needs one entry for each, so the e-mail alone does not make a
    // duplicate: the unit name has to match as well.
    const there = system.userUnits.filter(found => found.email === email && found.unit_name === own.unit);
    const ids = system.userUnits.map(({ id_user_unit }) => id_user_unit);
    const id_user_unit = admit(system, own.name, there, ids);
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

  // The image goes onto a copy of each user, and only if the request asks for it. The stored users
  // stay as they are.
  on('Portal\\User\\All', ({ system }, { body }) =>
    list(system.users.map(user => ({ ...user, ...(body['with_base64image'] ? { image: btoa('demo') } : {}) }))),
  );
  // The other way round: a resident of the system gets an account of the platform.
  on('Portal\\User\\CreateUserQuorvi', ({ system, portal }, { body }) => {
    // The cast checks nothing at run time. Either part may be absent, in which case the lookups
    // below find nothing and the answer is 404.
    const { userVendor, unitLink } = body as { userVendor?: System['users'][number]; unitLink?: Link };
    const resident = system.users.find(({ id_user }) => id_user === userVendor?.id_user);
    const home = system.links.find(({ id, group }) => group === 'unit' && id === unitLink?.id);
    if (!resident || !home) throw refusal(404, 'Morador ou unidade não encontrados.');
    // The name comes from the request, the e-mail below from the system's record. "Ana Maria
    // Souza" gives first_name "Ana" and last_name "Maria Souza"; a single word or a blank name
    // leaves others empty and is refused.
    const [first_name = '', ...others] = userVendor!.name.trim().split(/\s+/);
    if (!others.length) throw refusal(422, 'Informe o sobrenome.');
    const { email } = resident;
    if (!email) throw refusal(422, 'Informe o e-mail.');
    if (data.users.some(user => plain(user.email) === plain(email)))
      throw refusal(422, `O e-mail ${email} já está cadastrado.`);
    if (system.refuses.includes(resident.name)) throw refusal(422, `O CPF de ${resident.name} não é válido.`);
    // Every refusal stands before this call, so a refused request changes nothing. The link's
    // id_gateway is the unit's id on the platform, which is the one that addResident needs here.
    addResident(
      data,
      portal.id_portal,
      { first_name, last_name: others.join(' '), email },
      { id_unit: home.id_gateway, responsibility: 'Proprietário' },
    );
  });
  on('Portal\\User\\Create', ({ system, portal }, { body }) => {
    const own = data.users.find(({ id_user }) => id_user === body['id_user']);
    // An account alone is not enough: the user must also be a member of this portal.
    if (!own || !data.members.some(found => found.id_user === own.id_user && found.id_portal === portal.id_portal))
      throw refusal(404, 'Usuário não encontrado.');
    const { name, email, documents } = own;
    // People are matched by CPF and not by name, since two residents may share a name.
    const same = system.users.filter(user => user.documents?.cpf === documents.cpf);
    const ids = system.users.map(({ id_user }) => id_user);
    const id_user = admit(system, name, same, ids);
    // A user may have several homes or none. All of them go into units, but division_name takes
    // the first one's, or null.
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

  // Both config routes get their system through here, so that neither reads nor writes anything
  // before the manager check for the portal of that installation.
  const systemOf = (c: Call) => {
    const { id_install, id_portal } = installOf(c);
    requireManager(c, id_portal);
    return data.accessControlIntegration[id_install]!;
  };
  api.get('/access-control/:uuid/config', c => c.json(systemOf(c).config));
  api.post('/access-control/:uuid/config', async c => {
    // The left side is evaluated before the await, so the manager check runs before the body is
    // read. The new config replaces the old one as a whole; nothing is merged.
    systemOf(c).config = await c.req.json<System['config']>();
    return c.body(null, 204);
  });
  api.get('/access-control/user/send-facial-access', c => {
    requireManager(c);
    // Members are counted, not accounts at large: a user with a facial_entry_image who belongs
    // only to another portal is left out.
    const faces = data.members.filter(
      ({ id_portal, id_user }) =>
        id_portal === portalOf(c).id_portal &&
        data.users.some(user => user.id_user === id_user && user.facial_entry_image),
    );
    return c.json(`${faces.length} acessos faciais enviados.`);
  });
  api.get('/access-control/user/send-vehicles', c => {
    requireManager(c);
    return c.json('Os veículos serão enviados nos próximos minutos.');
  });
}
