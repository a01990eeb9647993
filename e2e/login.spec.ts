import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

const signIn = async (page: Page, username: string, password: string) => {
  await page.getByLabel('Usuário (e-mail ou cpf)').fill(username);
  await page.getByRole('textbox', { name: 'Senha' }).fill(password);
  await page.getByRole('button', { name: 'Enviar' }).click();
};

const answer = (page: Page, question: string, button: string) =>
  page.locator('ion-alert', { hasText: question }).getByRole('button', { name: button }).click();

test('a sign-in that fails says why, and can be tried again', async ({ page, platform }) => {
  const lucas = platform.data.users[4]!;
  lucas.password = 'T3mp0ral-de-verão';
  const said: string[] = [];
  page.on('console', message => said.push(message.text()));
  await page.goto('/');
  await page.getByRole('button', { name: 'Já sou cadastrado' }).click();

  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Revise o formulário', 'Ok');
  await expect(page.getByText('Campo obrigatório.')).toHaveCount(2);
  await signIn(page, lucas.user, 'condominio');
  await answer(page, 'Usuário ou senha inválidos.', 'Ok');
  platform.fail('POST auth/login', { status: 0 });
  await signIn(page, lucas.user, lucas.password);
  await answer(page, 'Ocorreu um erro ao se comunicar com o servidor', 'Ok');
  platform.mend('POST auth/login');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText(`Olá ${lucas.name},`)).toBeVisible();

  // The password stays between the form and the platform.
  expect(platform.sent('POST auth/login').at(-1)!.body).toMatchObject({
    username: lucas.user,
    password: lucas.password,
    key: expect.stringMatching(/^\d{38}$/),
    version: '2.1.93',
    device: {},
  });
  const stored = JSON.stringify(await page.context().storageState({ indexedDB: true }));
  expect(stored).toContain(lucas.token);
  expect([stored, ...said].join()).not.toContain(lucas.password);
});

test('a forgotten password can be recovered', async ({ page, platform }) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'Já sou cadastrado' }).click();
  await page.getByRole('button', { name: 'Clique aqui.' }).click();
  const email = page.getByLabel('Informe seu e-mail.');
  await email.fill('lucas@example.co');
  await email.press('Enter');
  await answer(page, 'Nenhum usuário tem este e-mail.', 'Ok');
  await email.fill('lucas@example.com');
  await page.getByRole('button', { name: 'Recuperar senha' }).click();
  await expect(page.getByText('Instruções enviadas para seu e-mail.')).toBeVisible();
  await expect(email).toBeHidden();
  expect(platform.sent('POST auth/recover-password').at(-1)!.body).toEqual({
    email: 'lucas@example.com',
    wl: 'ostrel',
  });
});

test('an owner without a portal reaches the property listings', async ({ page, platform }) => {
  await page.goto('/?page=login-sign-in');
  platform.fail('GET me/portals', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await signIn(page, 'helena@example.com', 'condominio');
  await answer(page, 'Fora do ar', 'Ok');
  platform.mend('GET me/portals');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await page.getByRole('button', { name: 'Locação' }).click();
  await page.locator('q-wall-icons').getByRole('button', { name: 'Locação' }).click();
  await expect(page.locator('real-estate-user-index-page')).toBeVisible();
});

/** What the authentication service's client loads to talk to the service: its frame, as far as a sign-in needs it. */
const serviceFrame = `
  const frame = {
    restyle() {},
    send() {},
    ping: ready => Promise.resolve(ready()),
    register: (_, handler) => (globalThis.tellApp = authEvent => handler({ authEvent })),
  };
  const iframes = { getContext: () => ({ open: (_, opened) => opened(frame) }) };
  globalThis.gapi = { iframes, load: (_, { callback }) => callback() };
  globalThis[new URL(document.currentScript.src).searchParams.get('onload')]();
`;

test('an account of the social network opens the app', async ({ page, platform, context }) => {
  await context.route('https://apis.google.com/**', route =>
    route.fulfill({ contentType: 'text/javascript', body: serviceFrame }),
  );
  await context.route('https://localhost/**', route => route.fulfill({ contentType: 'text/html', body: '' }));
  const user = { localId: '1', providerUserInfo: [] };
  const answers: Record<string, object> = {
    'projects': { authorizedDomains: ['127.0.0.1'] },
    'accounts:signInWithIdp': {
      ...user,
      idToken: 'a.e30.c',
      refreshToken: 'r',
      expiresIn: '3600',
      providerId: 'facebook.com',
      oauthAccessToken: 'token of the network',
    },
    'accounts:lookup': { users: [user] },
  };
  await context.route('https://identitytoolkit.googleapis.com/v1/**', route =>
    route.fulfill({ json: answers[new URL(route.request().url()).pathname.split('/').at(-1)!] }),
  );
  await page.goto('/?page=login-sign-in-options');
  const [popup] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('button', { name: 'Entrar com o Facebook' }).click(),
  ]);
  await popup.waitForURL(/eventId/);
  const eventId = new URL(popup.url()).searchParams.get('eventId');
  await page.evaluate(event => (globalThis as unknown as { tellApp: (event: object) => void }).tellApp(event), {
    type: 'signInViaPopup',
    eventId,
    urlResponse: 'https://localhost/',
    sessionId: 's',
  });
  await expect(page.getByText('Olá Ana Beatriz Souza,')).toBeVisible();
  expect(platform.sent('POST auth/facebook').map(({ body }) => body)).toMatchObject([
    { access_token: 'token of the network', key: expect.stringMatching(/^\d{38}$/), version: '2.1.93', device: {} },
  ]);
});
