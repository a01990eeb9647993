// A SIAM is paired in bulk: it hands over both sides at once, with proposals, and takes all pairs together.
import { commandsOf, nextId, type Found } from './access-control-integration-commands.ts';
import { store } from './access-control-integration-links.ts';
import type { Id } from './access-control-integration-systems.ts';
import { plain, refusal, type Api } from './api.ts';
import { addResident, userUnits } from './members.ts';
import type { Data, Platform } from './platform.ts';
import { unitsOf } from './portals.ts';
import type { InputRequest } from './relay.ts';

/**
 * Pairs units with access profiles, and residents with the people that a SIAM knows, in both
 * directions. Each preparing command returns both sides keyed by id, with existing links and
 * proposals. Each saving command reads its pairs through pairsOf, checks them, writes the links
 * with store and then answers with the freshly computed state of the preparing one. Where a record
 * is missing on one side, it is created before its link, because store refuses ids that do not
 * exist.
 */
interface Pair {
  /** "-1" asks the SIAM to create the record. */
  id_vendor: string;
  /**
   * A unit or a resident's place in a unit, depending on the command.
   */
  id_gateway: number;
}

/** The sent pairs. On the sides named, each record may have one partner only. */
function pairsOf({ body }: InputRequest, single: (keyof Pair)[]): Pair[] {
  // The pairs come as the values of an object, whose keys are not used.
  const pairs = Object.values(body as Record<string, { id_vendor?: Id; id_gateway?: Id }>);
  if (!pairs.length) throw refusal(422, 'Não há nada para compatibilizar.');
  // Zero and empty text count as missing as well.
  if (pairs.some(({ id_vendor, id_gateway }) => !id_vendor || !id_gateway))
    throw refusal(422, 'Uma das compatibilizações está incompleta.');
  for (const side of single) {
    // Several pairs may ask for a new record, so "-1" is not counted as a repeated partner. The
    // ids "7", "7" and "-1" leave two entries but a set of one, and are refused.
    const ids = pairs.map(pair => String(pair[side])).filter(id => id !== '-1');
    if (new Set(ids).size < ids.length) throw refusal(422, 'Um registro veio com mais de uma compatibilização.');
  }
  // Brings the ids into the form that store compares: text for the vendor, a number for the
  // platform.
  return pairs.map(({ id_vendor, id_gateway }) => ({ id_vendor: String(id_vendor), id_gateway: Number(id_gateway) }));
}

/**
 * If two rows share an id, the later one remains.
 */
const keyed = <T>(rows: T[], id: (row: T) => Id) => Object.fromEntries(rows.map(row => [id(row), row]));

/**
 * Division and unit both have to agree, since the same unit name occurs in several divisions. Both
 * names go through plain before they are compared.
 */
const isSamePlace = (a: { division: string; unit: string }, b: { division_name?: unknown; unit_name?: unknown }) =>
  [a.division, a.unit].every((name, i) => plain(name) === plain(String([b.division_name, b.unit_name][i])));

/** The units with the access profile that their people of a kind have. */
function profilesOf({ system, portal }: Found, group: string) {
  const links = system.links.filter(link => link.group === group);
  const all = unitsOf(portal, true).map(unit => ({
    unit,
    link: links.find(({ id_gateway }) => id_gateway === unit.id_unit),
  }));
  const units = all.map(({ unit, link }) => {
    // A unit without a profile is suggested as soon as another one in its division has a link.
    // Here the suggestion is a flag, while for people it is an id.
    const hasNeighbour = all.some(other => other.link && other.unit.id_division === unit.id_division);
    return { ...unit, is_linked: !!link, ...(link ? { link } : { suggested: hasNeighbour }) };
  });
  return {
    vendor: keyed(system.profiles, ({ id_access_profile }) => id_access_profile),
    gateway: keyed(units, ({ id_unit }) => id_unit),
    count_link: links.length,
  };
}

/**
 * Only the units have to be unique, as many of them may share a profile. For unit 5101 in portal 5
 * the unique_id is "5_5101". A unit that has a profile already gets the new one in its existing
 * link.
 */
export function pairProfiles(data: Data, found: Found, request: InputRequest, group: string) {
  for (const pair of pairsOf(request, ['id_gateway']))
    store(data, found, { ...pair, group, unique_id: `${found.portal.id_portal}_${pair.id_gateway}` });
  return profilesOf(found, group);
}

export function routes(_: Api, platform: Platform) {
  const { data } = platform;
  const on = commandsOf(platform);

  on('AccessControl\\Compatibilize\\Ping', ({ system }) => system.ping);

  on('Portal\\Structure\\All', found => profilesOf(found, 'access_profile_resident_unit'));
  on('AccessControl\\Profile\\Visitor\\Prepare', found => profilesOf(found, 'access_profile_visitor_unit'));
  on('AccessControl\\Profile\\Visitor\\Create', (found, request) =>
    pairProfiles(data, found, request, 'access_profile_visitor_unit'),
  );

  /** Who is paired, and the others of both sides with the ones that they could be. */
  function peopleOf({ system, portal }: Found) {
    const links = system.links.filter(({ group }) => group === 'user_unit');
    const homes = userUnits(data, portal.id_portal);
    // These are the system's people whom no link names. Only they are offered as partners, so
    // nobody is proposed twice after being paired.
    const unpaired = system.userUnits.filter(
      ({ id_user_unit }) => !links.some(({ id_vendor }) => id_vendor === String(id_user_unit)),
    );
    return { links, homes, unpaired, count: { count_link: links.length, count_vendor: unpaired.length } };
  }

  function toSiam(found: Found) {
    const { links, homes, unpaired, count } = peopleOf(found);
    // The e-mail belongs to the user and not to the place in the unit, so it is looked up by
    // id_user. The map spares a search per resident.
    const emails = new Map(data.users.map(({ id_user, email }) => [id_user, plain(email)]));
    const residents = homes.map(home => {
      const { id_user_unit, id_user, name, division: division_name, unit: unit_name } = home;
      const link = links.find(({ id_gateway }) => id_gateway === id_user_unit);
      const same = unpaired.find(({ email }) => plain(email ?? '') === emails.get(id_user));
      // Whoever has the same e-mail or lives in the same unit is offered. Paired residents get no
      // proposals.
      const suggestions = link ? [] : unpaired.filter(other => other === same || isSamePlace(home, other));
      return {
        ...{ id_user_unit, name, division_name, unit_name, is_linked: !!link, suggestions },
        ...(link && { link }),
        ...(!link && same && { suggested: same.id_user_unit }),
      };
    });
    const vendor = keyed(found.system.userUnits, ({ id_user_unit }) => id_user_unit);
    return { vendor, gateway: keyed(residents, ({ id_user_unit }) => id_user_unit), ...count };
  }
  on('AccessControl\\Compatibilize\\UserUnit\\Prepare', toSiam);
  on('Portal\\UserUnit\\Compatibilize', (found, request) => {
    const { system } = found;
    const homes = userUnits(data, found.portal.id_portal);
    // Residents and refused names are checked for all pairs before the loop below creates or links
    // anything.
    const pairs = pairsOf(request, ['id_vendor', 'id_gateway']).map(({ id_vendor, id_gateway }) => {
      const home = homes.find(({ id_user_unit }) => id_user_unit === id_gateway);
      if (!home) throw refusal(404, 'Morador não encontrado.');
      // A refused name matters only where a record would be created. Pairing with an existing one
      // is still possible.
      if (id_vendor === '-1' && system.refuses.includes(home.name))
        throw refusal(422, `A SIAM não aceita o cadastro de ${home.name}.`);
      return { id_vendor, home };
    });
    for (const { id_vendor, home } of pairs) {
      const { id_user_unit: id_gateway, name, division: division_name, unit: unit_name } = home;
      const { email, phones } = data.users.find(({ id_user }) => id_user === home.id_user)!;
      // Computed inside the loop, so that every created record counts for the next id.
      const id_user_unit = nextId(system.userUnits.map(({ id_user_unit }) => id_user_unit));
      // Has to happen before store, which looks for the id among the system's records.
      if (id_vendor === '-1') system.userUnits.push({ id_user_unit, name, email, phones, division_name, unit_name });
      const id = id_vendor === '-1' ? String(id_user_unit) : id_vendor;
      // For this group store adds a link and does not replace one, so the resident's old link is
      // dropped first. The system gets a new array here, which store reads afresh from it.
      system.links = system.links.filter(link => link.group !== 'user_unit' || link.id_gateway !== id_gateway);
      store(data, found, { group: 'user_unit', id_vendor: id, id_gateway, unique_id: `user_unit_${id}` });
    }
    return toSiam(found);
  });

  function fromSiam(found: Found) {
    const { links, homes, unpaired, count } = peopleOf(found);
    const units = unitsOf(found.portal, false).map(({ id_unit, name, division }) => {
      // Proposes for a unit the first unpaired person whose division and unit agree with it.
      const neighbour = unpaired.find(person => isSamePlace({ division, unit: name }, person));
      return { id_unit, name, division_name: division, ...(neighbour && { suggested: neighbour.id_user_unit }) };
    });
    const residents = found.system.userUnits.map(person => {
      const link = links.find(({ id_vendor }) => id_vendor === String(person.id_user_unit));
      // Links lead to a resident's place, but this view is about units. The place is therefore
      // translated into its unit. Without a link it is the unit for which this person was
      // proposed.
      const id_gateway = link
        ? homes.find(({ id_user_unit }) => id_user_unit === link.id_gateway)?.id_unit
        : units.find(({ suggested }) => suggested === person.id_user_unit)?.id_unit;
      // The link is copied with the unit's id in it, so the stored one keeps its own.
      return { ...person, is_linked: !!link, ...(link ? { link: { ...link, id_gateway } } : { id_gateway }) };
    });
    const vendor = keyed(residents, ({ id_user_unit }) => id_user_unit);
    return { vendor, gateway: keyed(units, ({ id_unit }) => id_unit), ...count };
  }
  on('AccessControl\\Compatibilize\\Unit\\Prepare', fromSiam);
  on('AccessControl\\Compatibilize\\UserUnit\\Create', (found, request) => {
    const { system, portal } = found;
    // Only the people have to be unique here, since several may move into one unit. The whole
    // batch is checked before the first resident is added.
    const newcomers = pairsOf(request, ['id_vendor']).map(({ id_vendor, id_gateway: id_unit }) => {
      const person = system.userUnits.find(({ id_user_unit }) => String(id_user_unit) === id_vendor);
      if (!person || !unitsOf(portal, false).some(unit => unit.id_unit === id_unit))
        throw refusal(404, 'Morador ou unidade não encontrados.');
      const { name: first_name, surname: last_name = '', email, phones = [] } = person;
      // A person without an e-mail cannot be taken over. In the sample data this concerns
      // "Zulmira".
      if (!email) throw refusal(422, `Falta o e-mail de ${first_name} na SIAM.`);
      if (data.users.some(user => plain(user.email) === plain(email)))
        throw refusal(422, `O e-mail ${email} já está cadastrado.`);
      return { id_vendor, id_unit, person: { first_name, last_name, email, phones } };
    });
    for (const { id_vendor, id_unit, person } of newcomers) {
      const { id_user } = addResident(data, portal.id_portal, person, { id_unit, responsibility: 'Proprietário' });
      // The link needs the id of the new place in the unit, while adding a resident yields the
      // user. So the place is looked up afterwards.
      const { id_user_unit } = userUnits(data, portal.id_portal).find(home => home.id_user === id_user)!;
      const unique_id = `user_unit_${id_vendor}`;
      store(data, found, { group: 'user_unit', id_vendor, id_gateway: id_user_unit, unique_id });
    }
    return fromSiam(found);
  });
}
