// The people whom residents register for their own units.
import { memberOf, refusal, type Api } from './api.ts';
import { addResident, userUnits } from './members.ts';
import type { Platform } from './platform.ts';
import type { User } from './users.ts';

interface OtherUser extends Pick<User, 'first_name' | 'last_name' | 'email' | 'date_of_birth' | 'phones'> {
  profile: string;
  id_unit: number;
  /** The CPF. */
  identifier: string;
  rg: string;
  /**
   * Both are needed in the form, but can be empty for residents who are not temporary.
   */
  temporaryFields: { temporaryEndDate: string; temporaryEndTime: string };
}

export function routes(api: Api, { data }: Platform) {
  api.post('/users/other', async c => {
    const form = await c.req.json<OtherUser>();
    const { first_name, last_name, email, date_of_birth, profile, id_unit, identifier: cpf, rg } = form;
    // The form names no portal, so it is found through the division that holds the unit.
    const portal = data.portals.find(({ divisions }) =>
      divisions.some(({ units }) => units.some(unit => unit.id_unit === id_unit)),
    );
    if (!portal) throw refusal(422, 'Informe a unidade.');
    const { id_user, id_portal } = memberOf(c, portal.id_portal);
    // Being a member of the portal is not enough: the user must have this very unit. The entry
    // found here is also handed to addResident, as the one the new resident comes from.
    const own = userUnits(data, id_portal).find(home => home.id_user === id_user && home.id_unit === id_unit);
    if (!own) throw refusal(403, 'Esta unidade não é sua.');
    if (!profile || !first_name || !last_name) throw refusal(422, 'Informe a descrição, o nome e o sobrenome.');
    if (!email.includes('@')) throw refusal(422, 'Informe um e-mail válido.');
    // Compared with the login names of users in all portals, not just this one.
    if (data.users.some(({ user }) => user === email)) throw refusal(422, 'Este e-mail já está cadastrado.');
    // '2030-01-31' and '10:00' give '2030-01-31T10:00', and a date alone stays as it is. The parts
    // join in the order they were sent, so the date has to come first.
    const end = Object.values(form.temporaryFields).filter(Boolean).join('T');
    if (profile === 'Inquilino: Temporário' && !end) throw refusal(422, 'Informe a data de inativação.');

    const person = { first_name, last_name, email, date_of_birth, documents: { cpf, rg }, phones: form.phones };
    // An end sent with another profile is dropped.
    const home = { id_unit, responsibility: profile, end: profile === 'Inquilino: Temporário' ? end : undefined };
    const user = addResident(data, id_portal, person, home, own.id_user_unit);
    // Where new residents have to complete their profile, the management looks at them first.
    const moderated = !portal.required_profile.length;
    return c.json({ user: { id_user: user.id_user, name: user.name, ...(moderated && { units: [{ id_unit }] }) } });
  });
}
