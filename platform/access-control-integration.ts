// The access-control systems that portals have installed: what each one holds of its condominium, and the links that tie
// this to the platform's records.
import { plain, refusal, type Api } from './api.ts';
import type { Platform } from './platform.ts';
import { unitsOf } from './portals.ts';
import type { InputRequest, RelayAnswer, Target } from './relay.ts';

/** Some systems count their records, others name them. */
type Id = number | string;

interface VendorDivision {
  id_division: Id;
  name: string | null;
  unique_id?: string;
}

interface VendorUnit {
  id_unit: Id;
  id_division: Id | null;
  name: string | null;
  /** The name of its division. */
  division: string | null;
  unique_id?: string;
}

/** Ties one of the platform's records (the "gateway") to one of the system's (the "vendor"). */
export interface Link {
  id: number;
  group: string;
  id_vendor: string;
  id_gateway: number;
  unique_id: string;
}

export interface System {
  divisions: VendorDivision[];
  units: VendorUnit[];
  links: Link[];
  /** Names of the platform's records that the system does not create. */
  refuses: string[];
}

const link = (id: number, group: string, id_gateway: number, id_vendor: Id): Link => ({
  id,
  group,
  id_gateway,
  id_vendor: String(id_vendor),
  unique_id: `${group}_${id_vendor}`,
});

const unitsIn = (id_division: number, division: string, names: (string | null)[]): VendorUnit[] =>
  names.map((name, i) => {
    const id_unit = id_division * 1000 + i + 1;
    return { id_unit, id_division, division, name, unique_id: `unit_${id_unit}` };
  });

/** Its first tower is paired, with a few of the troubles of a real one; the second has an accent too few. */
function zoneSystem(): System {
  const divisions: VendorDivision[] = ['TORRE IPE', 'Torre Jacaranda', 'garagem ', 'Portaria', null].map((name, i) => ({
    id_division: i + 1,
    name,
    unique_id: `division_${i + 1}`,
  }));
  delete divisions[3]!.unique_id;
  const units = [
    ...unitsIn(1, 'TORRE IPE', ['11', '12', '22', '31 ', '51', '52', null]),
    ...unitsIn(2, 'Torre Jacaranda', ['11', '12', '21', '22', '31', '32', '41', '42', '51', '52']),
    ...unitsIn(3, 'garagem ', ['VAGA 1', 'Vaga 2']),
  ];
  delete units[4]!.unique_id;
  return {
    divisions,
    units,
    links: [
      link(1, 'division', 11, 1),
      link(2, 'division', 14, 9), // gone
      link(3, 'unit', 1101, 1001),
      link(4, 'unit', 1102, 1002),
      link(5, 'unit', 1103, 1099), // gone
      link(6, 'unit', 1104, 1098), // gone, but there is a second one
      link(7, 'unit', 1104, 1003),
    ],
    refuses: ['41'],
  };
}

/** By the `id_install` of the integration. */
export const data = (): Record<number, System> => ({ 1: zoneSystem() });

export function routes(_: Api, { data }: Platform) {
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
      default:
        throw refusal(422, `O grupo de compatibilização "${group}" não existe.`);
    }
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
  on('Connector\\Link\\Compatibilize', (found, { body }) => {
    const { links } = found.system;
    return (body as unknown as Link[]).map(({ group, id_gateway, id_vendor, unique_id }) => {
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
    });
  });
  on(
    'Connector\\Link\\Remove',
    ({ system }, { replace_url_params }) => {
      const index = system.links.findIndex(({ id }) => id === Number(replace_url_params['id_link']));
      if (index < 0) throw refusal(404, 'Compatibilização não encontrada.');
      system.links.splice(index, 1);
    },
    { portal: false },
  );
}
