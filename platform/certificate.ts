// What the condominium certifies of its units.
import { memberOf, moment, paged, refusal, signedIn, type Api, type Call } from './api.ts';
import { paper } from './files.ts';
import type { Platform } from './platform.ts';
import { unitsOf } from './portals.ts';

/**
 * Lists the certificates of units, issues new ones and hands out their papers. All routes work on
 * one list in the platform's data, which `seen` narrows to what the asker may see and `record`
 * dresses with the names of unit and user. Issuing puts the new certificate at the front, so the
 * newest stay first.
 */
interface Certificate {
  id_certificate: number;
  id_portal: number;
  /** None when the unit has been joined to another one since. */
  id_unit: number | null;
  type: string;
  id_user: number;
  emission_date: string;
}

const debts = 'Certidão negativa de débitos condominiais';

/**
 * Ids fall as the dates go back: the first row is 410 with an offset of -20, the last 404 with
 * -302. The rows at index 1 and 4 are declarations of residence.
 */
export const data = (): Certificate[] =>
  [1106, 1106, null, 1110, 1103, 1204, 1201].map((id_unit, i) => ({
    id_certificate: 410 - i,
    id_portal: 1,
    id_unit,
    type: i % 3 === 1 ? 'Declaração de residência' : debts,
    id_user: i < 3 ? 1 : 2,
    emission_date: moment(-20 - i * 47, '11:32:00'),
  }));

export function routes(api: Api, { data }: Platform) {
  // The ids of unit and user give way to small records. A certificate whose unit is gone gets
  // `unit: null`, but its portal and its user have to exist, or the lookup throws.
  const record = ({ id_unit, id_user, ...certificate }: Certificate) => {
    const portal = data.portals.find(({ id_portal }) => id_portal === certificate.id_portal)!;
    const unit = unitsOf(portal, true).find(found => found.id_unit === id_unit);
    return {
      ...certificate,
      unit: unit ? { id_unit, name: unit.name, nameWithDivision: `${unit.name} - ${unit.division}` } : null,
      user: { id_user, name: data.users.find(found => found.id_user === id_user)!.name },
    };
  };
  /** Managers see all, residents those of their units and those that they have had issued. */
  const seen = (c: Call, id?: number) => {
    const { id_portal, id_user, role, homes } = memberOf(c, id);
    return data.certificate.filter(
      certificate =>
        certificate.id_portal === id_portal &&
        (role === 'manager' ||
          certificate.id_user === id_user ||
          homes.some(({ id_unit }) => id_unit === certificate.id_unit)),
    );
  };

  api.get('/certificate', c =>
    paged(c, seen(c).map(record), ({ unit, type }) => `${unit?.nameWithDivision ?? ''} ${type}`),
  );
  api.post('/certificate', async c => {
    const { id_portal, role, homes } = memberOf(c);
    const id_unit = Number((await c.req.json<{ id_unit: number }>()).id_unit);
    const portal = data.portals.find(found => found.id_portal === id_portal)!;
    // Checked before ownership, so a unit that the portal doesn't have gives 422 and somebody
    // else's gives 403.
    if (!unitsOf(portal, false).some(unit => unit.id_unit === id_unit)) throw refusal(422, 'Escolha a unidade.');
    if (role !== 'manager' && !homes.some(home => home.id_unit === id_unit))
      throw refusal(403, 'Esta unidade não é sua.');
    // The 0 gives an empty list the id 1; without it `Math.max` would return -Infinity. The sample
    // rows lead to 411.
    const certificate = {
      id_certificate: Math.max(0, ...data.certificate.map(({ id_certificate }) => id_certificate)) + 1,
      id_portal,
      id_unit,
      type: debts,
      id_user: signedIn(c).id_user,
      emission_date: moment(0, '12:00:00'),
    };
    data.certificate.unshift(certificate);
    return c.json(record(certificate));
  });
  api.get('/certificate/:id/file', c => {
    const certificate = data.certificate.find(({ id_certificate }) => id_certificate === Number(c.req.param('id')));
    // `includes` compares by identity, which works because `seen` filters the stored records
    // without copying them. A certificate that the member may not see gets the same 404 as one
    // that doesn't exist.
    if (!certificate || !seen(c, certificate.id_portal).includes(certificate))
      throw refusal(404, 'Certidão não encontrada.');
    return c.json(paper(`${certificate.type} ${certificate.id_certificate}`));
  });
}
