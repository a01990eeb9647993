// The links that tie the platform's records to those of its access-control systems.
import { commandsOf, nextId, type Found } from './access-control-integration-commands.ts';
import type { Id, Link } from './access-control-integration-systems.ts';
import { refusal, type Api } from './api.ts';
import { userUnits } from './members.ts';
import type { Data, Platform } from './platform.ts';
import { unitsOf } from './portals.ts';
import type { InputRequest } from './relay.ts';

/** The links of an access profile to a unit, a division or, without either, a common area. */
const profileGroup = /^access_(?:profile_.*_(unit|division)|resource_(?:visit|resident))$/;

/** The ids of what a link of this group may tie together. */
function tied(data: Data, { system, portal }: Found, group: string): { gateway: number[]; vendor: Id[] } {
  // Each list is wrapped in a function, so only the two that the group needs are built.
  const { id_portal } = portal;
  const own: Record<string, () => number[]> = {
    division: () => [...portal.divisions, ...portal.administrative].map(({ id_division }) => id_division),
    unit: () => unitsOf(portal, true).map(({ id_unit }) => id_unit),
    user_unit: () => userUnits(data, id_portal).map(({ id_user_unit }) => id_user_unit),
    user: () => data.members.filter(member => member.id_portal === id_portal).map(({ id_user }) => id_user),
    resource: () =>
      data.bookingResources.filter(found => found.id_portal === id_portal).map(({ id_resource }) => id_resource),
  };
  // Profiles exist on this side alone. A bare "profile" is thus no valid group, and they are
  // reached only through the access groups.
  const theirs: Record<string, () => Id[]> = {
    division: () => system.divisions.map(({ id_division }) => id_division),
    unit: () => system.units.map(({ id_unit }) => id_unit),
    user_unit: () => system.userUnits.map(({ id_user_unit }) => id_user_unit),
    user: () => system.users.map(({ id_user }) => id_user),
    resource: () => system.resources.map(({ id_resource }) => id_resource),
    profile: () => system.profiles.map(({ id_access_profile }) => id_access_profile),
  };
  const profileOf = profileGroup.exec(group);
  // For "access_profile_visitor_unit" the pattern captures "unit". For "access_resource_visit" it
  // captures nothing, and the kind becomes "resource".
  const kind = profileOf ? (profileOf[1] ?? 'resource') : group;
  // Own keys only, so that a group called "constructor" is refused too and does not find an
  // inherited function.
  if (!Object.hasOwn(own, kind)) throw refusal(422, `O grupo de compatibilização "${group}" não existe.`);
  return { gateway: own[kind]!(), vendor: theirs[profileOf ? 'profile' : group]!() };
}

/** Ties two records. Where each of the platform's has one partner, the new one takes the old one's place. */
export function store(data: Data, found: Found, { group, id_gateway, id_vendor, unique_id }: Omit<Link, 'id'>): Link {
  // This is the system's own array, and the push below changes it in place.
  const { links } = found.system;
  // The vendor's id has to come as text even where the system counts its records, since links keep
  // it as text and compare it so.
  if (typeof id_vendor !== 'string' || !unique_id) throw refusal(422, 'A compatibilização está incompleta.');
  const { gateway, vendor } = tied(data, found, group);
  // Both ends must exist at this moment. Whoever creates a record to tie it has to add it to the
  // system first.
  if (!gateway.includes(id_gateway) || !vendor.map(String).includes(id_vendor))
    throw refusal(404, 'Um dos registros da compatibilização não existe.');
  const ofGroup = links.filter(link => link.group === group);
  // Many may share a profile, and each has one: the last that was chosen.
  if (group === 'resource' || profileGroup.test(group)) {
    // The existing link is changed and keeps its id. If unit 1101 has profile 102 and 101 is sent,
    // the same link now names 101.
    const before = ofGroup.find(link => link.id_gateway === id_gateway);
    if (before) return Object.assign(before, { id_vendor, unique_id });
  } else {
    // In the other groups a record of the system has one partner at most. Sending the same pair
    // again returns the stored link unchanged. A record of the platform is not checked here, so a
    // caller that wants to replace its partner removes the old link first.
    const same = ofGroup.find(link => link.id_vendor === id_vendor);
    if (same && same.id_gateway !== id_gateway) throw refusal(422, 'O registro já está compatibilizado com outro.');
    if (same) return same;
  }
  // Counts on from the highest id and not from the length, which would repeat an id after a
  // removal.
  const stored = { id: nextId(links.map(({ id }) => id)), group, id_vendor, id_gateway, unique_id };
  links.push(stored);
  return stored;
}

/** Without links the answer is an empty record, not an empty list. */
const orEmpty = (links: Link[]) => (links.length ? links : {});

/**
 * Looks through the links of all groups, as the id alone identifies one. The handlers below share
 * it.
 */
function remove({ system }: Found, { replace_url_params }: InputRequest) {
  const index = system.links.findIndex(({ id }) => id === Number(replace_url_params['id_link']));
  if (index < 0) throw refusal(404, 'Compatibilização não encontrada.');
  system.links.splice(index, 1);
}

export function routes(_: Api, platform: Platform) {
  const { data } = platform;
  const on = commandsOf(platform);

  on(
    'Connector\\Link\\All',
    (found, { replace_url_params }) => {
      const group = String(replace_url_params['group']);
      // Called for its check alone: an unknown group is refused, while a known one without links
      // gets the empty record.
      tied(data, found, group);
      return orEmpty(found.system.links.filter(link => link.group === group));
    },
    { portal: false },
  );
  on(
    'Connector\\Link\\Get',
    (found, { replace_url_params, body }) => {
      const { group, ids } = body as { group: string; ids: Id[] };
      if (replace_url_params['type'] !== 'vendor' || !Array.isArray(ids)) throw refusal(422, 'Informe os registros.');
      tied(data, found, group);
      // Ids may arrive as numbers or as text, so both sides are compared as text.
      const asked = ids.map(String);
      return orEmpty(
        found.system.links.filter(link => link.group === group && asked.includes(String(link.id_gateway))),
      );
    },
    { portal: false },
  );
  // The links are stored in the order sent. If one unit comes twice in a profile group, the later
  // profile stays.
  on('Connector\\Link\\Compatibilize', (found, { body }) =>
    (body as unknown as Link[]).map(link => store(data, found, link)),
  );
  on('Connector\\Link\\Remove', remove, { portal: false });
  // Those of users also change their access by face.
  on('AccessControl\\Link\\Compatibilize', (found, { body }) => {
    if (typeof body['activeInactive'] !== 'boolean') throw refusal(422, 'Informe se o acesso facial muda.');
    // A list of one, the same form that the general command answers with.
    return [store(data, found, body['toSend'] as Link)];
  });
  on('AccessControl\\Link\\Remove', (found, request) => {
    // The body is only checked for being complete. Which link goes is decided by id_link in the
    // address.
    const { userView, activeInactive } = request.body as { userView?: { link?: Link }; activeInactive?: boolean };
    if (!userView?.link || typeof activeInactive !== 'boolean') throw refusal(422, 'Informe o usuário (userView).');
    remove(found, request);
  });
}
