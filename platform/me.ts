// People's records: what users save about themselves, and managers about the people of their portal.
import { memberOf, refusal, signedIn, type Api, type Call } from './api.ts';
import { portrait, store } from './files.ts';
import { addResident } from './members.ts';
import type { Platform } from './platform.ts';
import { ownRecord, type User } from './users.ts';

type PersonForm = Pick<
  User,
  | 'first_name'
  | 'last_name'
  | 'social_name'
  | 'email'
  | 'occupation'
  | 'date_of_birth'
  | 'gender'
  | 'documents'
  | 'phones'
  | 'email_preferences'
  | 'notification_push'
> & {
  /**
   * May be an empty text instead of a number; creating a person doesn't read it.
   */
  id_user: number | '';
  isPerson: boolean;
  id_unit?: number;
  responsibility?: string;
  /**
   * The end of a temporary stay in two parts, which may both be empty. Creating a person joins
   * them into one text.
   */
  temporaryFields: { temporaryEndDate: string; temporaryEndTime: string };
};

const emailOperations = [
  { code: 'message', label: 'Mensagens e comunicados' },
  { code: 'billing', label: 'Boletos' },
  { code: 'booking', label: 'Reservas' },
  { code: 'meeting', label: 'Assembleias' },
  { code: 'package', label: 'Correspondências' },
];
/**
 * Push messages cover the e-mail subjects and visitors at the gate, which have no e-mail
 * counterpart.
 */
const pushOperations = [...emailOperations, { code: 'gatekeeper', label: 'Visitantes na portaria' }];

export function routes(api: Api, platform: Platform) {
  const { data } = platform;

  /** The person whose record the signed-in user may read and change. */
  function personOf(c: Call, id: number) {
    // One's own record comes before any look at a portal, so it doesn't depend on a membership.
    const own = signedIn(c);
    if (id === own.id_user) return own;
    const { role, id_portal } = memberOf(c);
    const found = data.users.find(({ id_user }) => id_user === id);
    const isMember = data.members.some(member => member.id_user === id && member.id_portal === id_portal);
    // Others are open only to a manager, and only if they belong to the portal of that manager's
    // membership. An unknown person, one of another portal and a missing role all get the same
    // refusal.
    if (!found || !isMember || role !== 'manager') throw refusal(400, 'Access denied');
    return found;
  }

  function recordFor(c: Call, user: User) {
    // Token and session are taken out first and go back in only when users ask for their own
    // record, so a manager doesn't receive those of somebody else.
    const { token, session, ...record } = ownRecord(user);
    return c.json(user === signedIn(c) ? { ...record, token, session } : record);
  }

  /** The person's fields of a sent form. */
  async function readForm(c: Call) {
    // Takes out what isn't part of a user. Keeping id_user apart also matters for the update,
    // where the person is assigned onto a stored user whose number must not change.
    const { isPerson, id_unit, responsibility, temporaryFields, id_user, ...fields } = await c.req.json<PersonForm>();
    if (!fields.first_name) throw refusal(422, 'Informe o nome.');
    // Asks for text on both sides of the @ and a dot in the last part, without spaces; nothing
    // more is verified.
    if (!/^\S+@\S+\.\S+$/.test(fields.email)) throw refusal(422, 'Informe um e-mail válido.');
    // A legal entity has its whole name in first_name, so a last name is ignored there. For
    // people, trim removes the space left by an empty last name.
    const name = isPerson ? `${fields.first_name} ${fields.last_name}`.trim() : fields.first_name;
    // Rows of the form left without a number are dropped.
    const phones = fields.phones.filter(({ number }) => number);
    const type = isPerson ? ('individual' as const) : ('legal_entity' as const);
    return { person: { ...fields, name, phones, type }, id_user, id_unit, responsibility, temporaryFields };
  }

  api.get('/me', c => recordFor(c, personOf(c, Number(c.req.query('id_user') ?? signedIn(c).id_user))));
  api.put('/me', async c => {
    const { person, id_user } = await readForm(c);
    // The form has been checked by now, so an invalid one gets its 422 before personOf decides
    // about access. The stored user is changed in place and then returned.
    return recordFor(c, Object.assign(personOf(c, Number(id_user)), person));
  });
  api.post('/me', async c => {
    const { id_portal, role } = memberOf(c);
    const { person, id_unit, responsibility, temporaryFields } = await readForm(c);
    if (role === 'employee') throw refusal(403, 'Você não pode cadastrar pessoas.');
    if (!id_unit || !responsibility) throw refusal(422, 'Informe a unidade e a descrição do morador.');
    // Compares the e-mail with the sign-in names of all users, not just those of this portal.
    if (data.users.some(({ user }) => user === person.email)) throw refusal(422, 'Este e-mail já está cadastrado.');
    // Joins date and time with a T and skips empty parts: both empty give an empty text, a date
    // alone stays as it is. Object.values keeps the order of the sent form, so the date must come
    // before the time there.
    const end = Object.values(temporaryFields).filter(Boolean).join('T');
    const user = addResident(data, id_portal, person, { id_unit, responsibility, end });
    return recordFor(c, user);
  });

  api.put('/me/photo', async c => {
    const { base64 } = await c.req.json<{ base64: string }>();
    const user = signedIn(c);
    // The user keeps only the address of the stored picture, which gets the same file name for
    // each upload.
    user.photo = store(platform, 'foto.png', base64).url;
    return c.json({ file: user.photo });
  });
  // Falls back to a portrait made from the name instead of leaving the photo empty. The value of
  // the assignment is itself the answer.
  api.delete('/me/photo', c => c.json((signedIn(c).photo = portrait(signedIn(c).name))));
  api.post('/me/password', async c => {
    const { password, password_2 } = await c.req.json<{ password: string; password_2: string }>();
    if (password !== password_2) throw refusal(422, 'As senhas não são iguais.');
    // Exactly six characters pass. Both checks come before the assignment, so a refused password
    // leaves the old one in place.
    if (password.length < 6) throw refusal(422, 'A senha deve ter pelo menos 6 caracteres.');
    signedIn(c).password = password;
    return c.json({});
  });
  api.get('/me/email-operations', c => c.json(emailOperations));
  api.get('/me/notification-push-operations', c => c.json(pushOperations));

  api.get('/me/lgpd_remove_data_message', c =>
    c.json({
      remove_data_message:
        'Seus dados são tratados de acordo com a <b>LGPD</b>. Saiba mais na <a href="https://example.com/privacidade">política de privacidade</a>.',
    }),
  );
  api.post('/me/remove_data', c => c.json({}));
  api.get('/portal/:id/leave', c => {
    memberOf(c, Number(c.req.param('id')));
    return c.json({ url: `https://example.com/mudanca/${c.req.param('id')}` });
  });
}
