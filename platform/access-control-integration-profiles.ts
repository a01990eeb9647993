// The access profiles of the installed systems, and which of them a person has.
import { commandsOf, list, nextId, type Found } from './access-control-integration-commands.ts';
import { pairProfiles } from './access-control-integration-siam.ts';
import type { AccessProfile } from './access-control-integration-systems.ts';
import { requireManager } from './access-key.ts';
import { refusal, type Api } from './api.ts';
import type { Platform } from './platform.ts';
import type { InputRequest } from './relay.ts';

/**
 * Answers commands about access profiles, the lists they are built from, and the system's records
 * of persons. Most of it runs through commandsOf, which finds the system and checks the portal
 * before a handler starts. The handlers then change the arrays of that system directly, so an
 * import, an update or a deletion shows in the next listing. Redefining access is a plain route
 * instead and has to check the manager and find the system by itself.
 */
export function routes(api: Api, platform: Platform) {
  const { data } = platform;
  const on = commandsOf(platform);

  on('AccessControl\\Account\\Get', ({ system }) => ({ permissionType: system.permissionType }));
  on('AccessControl\\Zone\\All', ({ system }) => list(system.zones));
  on('AccessControl\\Zone\\TimeSchedule\\All', ({ system }) => list(system.timeSchedules));
  on('AccessControl\\Device\\All', ({ system }) => list(system.devices));
  // The address of this command need not name the portal, hence the exception.
  on('Portal\\Resource\\All', ({ system }) => list(system.resources), { portal: false });

  function indexOf({ system }: Found, { replace_url_params }: InputRequest) {
    // Profile ids are text in every system, so the parameter is compared as text.
    const id = String(replace_url_params['id_access_profile']);
    const index = system.profiles.findIndex(({ id_access_profile }) => id_access_profile === id);
    if (index < 0) throw refusal(404, 'Perfil de acesso não encontrado.');
    return index;
  }
  /** The sent profile, whose name no other one may have. */
  function sent({ system }: Found, { body }: InputRequest, own?: AccessProfile) {
    const profile = body as unknown as AccessProfile;
    if (!profile.name?.trim()) throw refusal(422, 'Informe o nome do perfil.');
    // On an update the profile itself is left out of the search, otherwise it could not keep its
    // name. The comparison is exact, so "Morador" and "morador" are two names.
    if (system.profiles.some(other => other !== own && other.name === profile.name))
      throw refusal(422, `Já existe um perfil "${profile.name}".`);
    return profile;
  }

  on('AccessControl\\Profile\\All', ({ system }) => list(system.profiles));
  on('AccessControl\\Profile\\Create', (found, request) => {
    const { profiles, ping } = found.system;
    // Where a system has a ping, this command creates no profile: its body holds pairs of units
    // and profiles, which are stored in bulk.
    if (ping) return pairProfiles(data, found, request, 'access_profile_resident_unit');
    // The ids are text but are counted as numbers: after 101, 102 and 103 comes 104, kept as "104"
    // and "profile_104".
    const id = nextId(profiles.map(({ id_access_profile }) => id_access_profile));
    // The new ids stand after the sent fields, so they win over ids in the body.
    const created = { ...sent(found, request), id_access_profile: String(id), unique_id: `profile_${id}` };
    profiles.push(created);
    return created;
  });
  on('AccessControl\\Profile\\Update', (found, request) => {
    const index = indexOf(found, request);
    const { profiles } = found.system;
    // The sent profile takes the old one's place in the list as a whole. Fields that were not sent
    // are gone.
    return (profiles[index] = sent(found, request, profiles[index]));
  });
  on('AccessControl\\Profile\\Delete', (found, request) => {
    const index = indexOf(found, request);
    const { profiles, links } = found.system;
    const { id_access_profile, name } = profiles[index]!;
    // Links of all access groups count, whether to units, divisions or common areas. A profile
    // that a unit still uses cannot go, or its link would point to nothing.
    if (links.some(({ group, id_vendor }) => group.startsWith('access_') && id_vendor === id_access_profile))
      throw refusal(422, `O perfil "${name}" está em uso na estrutura do condomínio.`);
    profiles.splice(index, 1);
  });
  // Replaces all profiles by those of the system. They are cloned, so later updates leave the
  // originals as they are for the next import.
  on('AccessControl\\Profile\\Import', ({ system }) => list((system.profiles = structuredClone(system.ownProfiles))));
  api.put('/access-control/profile/redefine-access', async c => {
    const { event, replace_url_params } = await c.req.json<InputRequest>();
    const id_portal = Number(replace_url_params['id_portal']);
    if (!event.endsWith('Profile\\Redefine')) throw refusal(400, 'Comando desconhecido.');
    requireManager(c, id_portal);
    // The type may be the number 2 or the text "2". An installation without a system gives NaN
    // here and is passed over.
    const central = data.applications
      .filter(install => install.id_portal === id_portal)
      .map(({ id_install }) => data.accessControlIntegration[id_install])
      .find(system => Number(system?.permissionType) === 2);
    if (!central) throw refusal(404, 'O portal não importa perfis de acesso.');
    // One profile with the name of an own one is enough as proof of an import. With only "Perfil
    // antigo" the request is refused.
    if (!central.profiles.some(({ name }) => central.ownProfiles.some(own => own.name === name)))
      throw refusal(422, 'Importe os perfis antes de redefinir os acessos.');
    return c.body(null, 204);
  });

  /** The system's record of a person of the platform: the paired one, or the one with the same CPF. */
  function personOf({ system }: Found, id_user: unknown) {
    // A link decides alone. If its record has vanished from the system, the person counts as
    // missing, even where the CPF would match another record.
    const link = system.links.find(({ group, id_gateway }) => group === 'user' && id_gateway === Number(id_user));
    const cpf = data.users.find(user => user.id_user === Number(id_user))?.documents.cpf;
    // Without a CPF on the platform nothing may match, or the first record that also lacks one
    // would be taken.
    const index = system.users.findIndex(user =>
      link ? String(user.id_user) === link.id_vendor : !!cpf && user.documents?.cpf === cpf,
    );
    if (index < 0) throw refusal(404, 'A pessoa não está no sistema de controle de acesso.');
    return index;
  }
  on('Portal\\User\\Get', (found, { replace_url_params }) => {
    return found.system.users[personOf(found, replace_url_params['id_user'])];
  });
  on('Portal\\User\\Update', (found, { replace_url_params, body }) => {
    const { users } = found.system;
    const index = personOf(found, replace_url_params['id_user']);
    // The body carries the system's id of the person, not the platform's id from the address.
    if (body['id_user'] !== users[index]!.id_user) throw refusal(422, 'O cadastro enviado é de outra pessoa.');
    return (users[index] = body as unknown as (typeof users)[number]);
  });
  on('Portal\\UserUnit\\Profile', (found, { body }) => {
    // An unknown id finds no member, and the search in personOf then ends in its 404.
    const member = data.members.find(({ homes }) => homes.some(home => home.id_user_unit === body['id_user_unit']));
    // Only the first profile is answered, and nothing if the person has none.
    return found.system.users[personOf(found, member?.id_user)]!.access_profile?.[0];
  });
}
