// What the installed parcel lockers hold of their condominiums.
import { link, nothing, peopleOf, unitsIn, type Id, type System } from './access-control-integration-systems.ts';
import * as members from './members.ts';
import * as portals from './portals.ts';
import * as users from './users.ts';

/** The blocks and units of a condominium as a locker system has taken them over. */
function structureOf({ divisions }: portals.Portal): Pick<System, 'divisions' | 'units'> {
  return {
    divisions: divisions.map(({ name }, i) => ({
      id_division: i + 1,
      name: name.toUpperCase(),
      unique_id: `division_${i + 1}`,
    })),
    units: divisions.flatMap(({ name, units }, i) =>
      unitsIn(
        i + 1,
        name.toUpperCase(),
        units.map(unit => unit.name),
      ),
    ),
  };
}

const numbered = (links: [group: string, id_gateway: number, id_vendor: Id][]) =>
  links.map((ids, i) => ({ id: i + 1, ...link(...ids) }));

/** By the `id_install` of the integration. */
export function lockers(): Record<number, System> {
  const data = { members: members.data(), portals: portals.data(), users: users.data() };
  const people = (id_portal: number) => peopleOf(data, id_portal).userUnits;
  // One has no blocks: the names of its units hold them.
  const houses = ['QUADRA A - Casa 1', 'Casa 2', 'Quadra A-Casa 3', 'quadra a - casa 4 ', 'Quadra B - Casa 5', null];
  return {
    2: {
      ...nothing(),
      ...structureOf(data.portals[0]!),
      userUnits: people(1).slice(0, -1),
      links: numbered([
        ['division', 11, 1],
        ['unit', 1101, 1001],
        ['unit', 1102, 1099], // gone
        ['user_unit', 1, 3001],
        ['user_unit', 3, 3999], // gone
      ]),
      refuses: ['Garagem'],
    },
    4: {
      ...nothing(),
      units: houses.map((name, i) => ({
        id_unit: `C${i + 1}`,
        id_division: null,
        division: null,
        name,
        unique_id: `unit_C${i + 1}`,
      })),
      userUnits: people(3),
      links: numbered([['unit', 3201, 'C5']]),
    },
  };
}
