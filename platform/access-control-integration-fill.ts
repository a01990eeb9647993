// A large condominium, for lists that have to stay fast.
import { nextId } from './access-control-integration-commands.ts';
import { link, peopleOf, type Id } from './access-control-integration-systems.ts';
import { addResident } from './members.ts';
import type { Data } from './platform.ts';
import { division } from './portals.ts';

/**
 * Enlarges one portal of the sample data and teaches its access-control system about most of the
 * additions. Units come first, then the people who live in them, then the common areas, and last
 * the system's copies and links, which are derived from the records just made. The names here
 * serve each block: four units to a floor, so index 0 gives "101", index 4 gives "201" and index
 * 49 gives "1302".
 */
const floors = Array.from({ length: 50 }, (_, i) => `${Math.floor(i / 4) + 1}0${(i % 4) + 1}`);

/**
 * Gives a portal 500 more units, 1,500 more people and 40 more common areas. Its access-control system knows most of them:
 * of ten, six are paired, one has a broken link, one is missing there, and the others match.
 */
export function fill(data: Data, id_portal: number) {
  const portal = data.portals.find(found => found.id_portal === id_portal)!;
  const { id_install } = data.applications.find(
    install => install.id_portal === id_portal && install.application.category === 'access_control',
  )!;
  const system = data.accessControlIntegration[id_install]!;

  // Ten blocks with 50 units each make the 500 units. For portal 5 the numbers of the blocks run
  // from 500 to 509.
  const blocks = Array.from({ length: 10 }, (_, i) => division(id_portal * 100 + i, `Bloco ${i + 1}`, floors));
  const units = blocks.flatMap(({ units }) => units);
  portal.divisions.push(...blocks);
  const known = data.users.slice(0, 28);
  // Marks where the newcomers begin, so that the people from before are not handed to the system a
  // second time.
  const before = data.members.length;
  for (let i = 0; i < 1500; i++) {
    // Combines 28 known users into names by three places that move at different speeds. For i = 30
    // they are 2, 1 and 6. After 784 steps the first two repeat, and the extra i / 784 moves the
    // third: i = 0 gives 0, 0, 0 and i = 784 gives 0, 0, 1.
    const [first, middle, last] = [i, Math.floor(i / 28), i * 3 + Math.floor(i / 784)].map(place => known[place % 28]!);
    addResident(
      data,
      id_portal,
      {
        first_name: first!.first_name,
        last_name: `${middle!.last_name} ${last!.last_name}`,
        email: `morador.${i + 1}@example.com`,
      },
      {
        id_unit: units[i % 500]!.id_unit,
        responsibility: ['Proprietário', 'Cônjuge', 'Filho(a)'][Math.floor(i / 500)]!,
      },
    );
  }
  const area = { ...data.bookingResources[3]!, id_portal, access_control: true };
  // The copies differ from their model in portal, id and name. In portal 5 the ids are 5001 to
  // 5040.
  for (let i = 1; i <= 40; i++)
    data.bookingResources.push({
      ...area,
      id_portal,
      id_resource: id_portal * 1000 + i,
      name: `Vaga de visitantes ${i}`,
    });

  // One counter runs through all the groups below, because the id of a link has to be unique in
  // the whole system.
  let id = nextId(system.links.map(({ id }) => id));
  /** Takes records of the platform over, each with its own. */
  function know<T>(group: string, rows: T[], known: T[], ids: (row: T) => [id_gateway: number, id_vendor: Id]) {
    rows.forEach((row, i) => {
      // Places 0 to 5 of each ten get a link and a record, 6 a link whose record is missing, 7
      // neither, and 8 and 9 a record without a link.
      if (i % 10 < 7) system.links.push({ id: id++, ...link(group, ...ids(row)) });
      if (i % 10 !== 6 && i % 10 !== 7) known.push(row);
    });
  }
  for (const { id_division, name } of blocks) {
    system.divisions.push({ id_division, name, unique_id: `division_${id_division}` });
    system.links.push({ id: id++, ...link('division', id_division, id_division) });
  }
  const theirs = blocks.flatMap(({ id_division, name: division, units }) =>
    units.map(({ id_unit, name }) => ({ id_unit, id_division, division, name, unique_id: `unit_${id_unit}` })),
  );
  know('unit', theirs, system.units, ({ id_unit }) => [+id_unit, id_unit]);
  // Only the new members are passed on. Their ids come back raised by 3000, which is why the two
  // calls below subtract it again for the platform's side.
  const newcomers = peopleOf({ ...data, members: data.members.slice(before) }, id_portal, system.profiles[0]!);
  know('user_unit', newcomers.userUnits, system.userUnits, ({ id_user_unit }) => [+id_user_unit - 3000, id_user_unit]);
  know('user', newcomers.users, system.users, ({ id_user }) => [+id_user - 3000, id_user]);
}
