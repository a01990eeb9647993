// Opening doors with the phone and the face.
import { memberOf, type Api } from './api.ts';
import type { Platform } from './platform.ts';

export function routes(api: Api, { data }: Platform) {
  api.get('/access-control/user/get-facial-access', c => {
    memberOf(c);
    const user = data.users.find(({ id_user }) => id_user === Number(c.req.query('id_user')));
    return user?.facial_entry_image ? c.json({ image: user.facial_entry_image }) : c.body(null, 204);
  });
}
