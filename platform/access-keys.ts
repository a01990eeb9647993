// Opening doors with the phone and the face.
import { memberOf, refusal, type Api } from './api.ts';
import type { Platform } from './platform.ts';

export function routes(api: Api, { data }: Platform) {
  api.get('/access-control/user/get-facial-access', c => {
    memberOf(c);
    const user = data.users.find(({ id_user }) => id_user === Number(c.req.query('id_user')));
    // Without a matching user or a picture the answer is an empty 204.
    return user?.facial_entry_image ? c.json({ image: user.facial_entry_image }) : c.body(null, 204);
  });
  api.get('/access-control/user/list-tag', c => {
    const { role } = memberOf(c);
    const id_user = Number(c.req.query('id_user'));
    if (role !== 'manager') throw refusal(403, 'Você não gerencia o controle de acesso.');
    // For ids from 1 to 10 the sum below stays between 11 and 20, two digits that complete the
    // code.
    if (id_user > 10) throw refusal(422, 'Usuário não compatibilizado.');
    // The answer is computed, not looked up: user 3 gets '0004512013', and the one free tag is the
    // same for everybody.
    return c.json({
      avaliableCredentials: [{ id: 900, code: '0004512900', type: 'tag' }],
      userCredentials: [{ id: id_user, code: `00045120${10 + id_user}`, type: 'tag' }],
    });
  });
}
