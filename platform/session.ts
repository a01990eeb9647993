// Signing in, and the signed-in user's own record.
import { failure, memberOf, signedIn, type Api } from './api.ts';
import type { Platform } from './platform.ts';
import { portalRecord } from './portals.ts';
import { accounts, ownRecord } from './users.ts';

/**
 * A missing text counts as empty, so a user without a CPF can be compared too.
 */
const digits = (text = '') => text.replace(/\D/g, '');

export function publicRoutes(api: Api, { data }: Platform) {
  api.post('/auth/login', async c => {
    const { username, password } = await c.req.json<{ username: string; password: string }>();
    const login = username.trim().toLowerCase();
    // The login is either the user's name or a CPF, whose dots and dash don't matter on either
    // side. The test for eleven digits is needed: without it, a name with no digits would equal
    // the empty CPF of a user who has none.
    const user = data.users.find(
      found => found.user === login || (digits(login).length === 11 && digits(found.documents.cpf) === digits(login)),
    );
    if (user?.password !== password) return failure(c, 422, 'Usuário ou senha inválidos.');
    return c.json(ownRecord(user));
  });
  // Whoever comes from the social network is the resident.
  api.post('/auth/facebook', async c => {
    const { access_token } = await c.req.json<{ access_token: string }>();
    if (!access_token) return failure(c, 422, 'Não foi possível entrar com esta conta.');
    return c.json(ownRecord(data.users.find(({ id_user }) => id_user === accounts.resident)!));
  });
  api.post('/auth/recover-password', async c => {
    const { email } = await c.req.json<{ email: string }>();
    // Here the name in `user` alone counts, trimmed and in lower case as in the login; a CPF finds
    // nobody.
    if (!data.users.some(({ user }) => user === email.trim().toLowerCase()))
      return failure(c, 422, 'Nenhum usuário tem este e-mail.');
    return c.json({});
  });
}

export function routes(api: Api, platform: Platform) {
  const { data } = platform;

  api.post('/auth/logout', c => c.body(null, 204));
  // Without `id_portal` in the query the spread adds nothing: `memberOf` isn't called and the
  // answer has no `portal` key.
  api.put('/me/refresh', c =>
    c.json({
      user: ownRecord(signedIn(c)),
      ...(c.req.query('id_portal') && { portal: portalRecord(data, memberOf(c)) }),
    }),
  );
  api.put('/me/device/token', c => c.body(null, 204));
}
