import type { Page } from '@playwright/test';
import { answer, choose, expect, hide, pickFiles, test } from './fixtures.ts';

const signIn = async (page: Page, username: string, password: string) => {
  await page.getByLabel('Usuário (e-mail ou CPF)').fill(username);
  await page.getByRole('textbox', { name: 'Senha' }).fill(password);
  // Some users tap twice.
  await page.getByRole('button', { name: 'Enviar' }).dblclick();
};

const paper = (name: string) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from(name) });
const photo = {
  name: 'eu.svg',
  mimeType: 'image/svg+xml',
  buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="300" height="200" />'),
};

test('a new resident gets from the first screen to the home page', async ({ page, platform }) => {
  test.slow();
  await page.goto('/');
  await page.getByRole('button', { name: 'Já sou cadastrado' }).click();
  await signIn(page, 'lucas@example.com', 'condominio');
  await page.getByRole('button', { name: 'Bosque dos Manacás' }).dblclick();

  await pickFiles(page.getByRole('button', { name: 'Clique aqui para atualizar a sua foto' }), photo);
  await page.getByRole('button', { name: 'Concluir' }).click();
  for (const [declared, confirmed] of [
    ['Declaro que moro sozinho', 'Confirmo que moro sozinho'],
    ['Declaro que não tenho animal de estimação', 'Confirmo que não possuo nenhum pet'],
    ['Declaro que não desejo solicitar', 'Confirmo que não necessito de nenhum dispositivo de acesso'],
  ] as const) {
    await page.getByRole('radio', { name: declared }).click();
    await answer(page, confirmed, 'Confirmar');
  }
  await page.getByRole('radio', { name: 'Tenho veículo', exact: true }).click();
  await choose(page, 'Tipo', 'Bicicleta');
  await page.getByLabel('Modelo').fill('Caloi');
  await page.getByRole('button', { name: 'Enviar' }).click();

  const openProfile = page.getByRole('button', { name: 'Clique aqui para preencher' });
  await openProfile.click();
  await page.getByLabel('Profissão').fill('Músico');
  await page.getByLabel('CPF').fill('000.001.050-40');
  await choose(page, 'Tipo', 'Celular');
  await page.getByLabel('Número').fill('11900001005');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await expect(openProfile).toBeHidden();
  // Whoever is inside does not have to pass again, even if the platform can't be asked.
  platform.fail('PUT me/refresh', { status: 0 });
  await pickFiles(page.getByRole('button', { name: 'Anexar' }).first(), paper('contrato.pdf'));

  const home = page.locator('ion-tab-button').first();
  await expect(home).toBeVisible();
  expect(platform.sent('POST me/change-portal')).toHaveLength(1);
  platform.fail('GET me/moderation', { status: 0 });
  await page.reload();
  await expect(home).toBeVisible();
});

test('a sign-in that fails says why, and can be tried again', async ({ page, platform }) => {
  const lucas = platform.data.users[4]!;
  lucas.password = 'T3mp0ral-de-verão';
  const said: string[] = [];
  page.on('console', message => said.push(message.text()));
  await page.goto('/');
  await page.getByRole('button', { name: 'Já sou cadastrado' }).click();

  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Revise o formulário');
  await expect(page.getByText('Campo obrigatório.')).toHaveCount(2);
  await signIn(page, lucas.user, 'condominio');
  await answer(page, 'Usuário ou senha inválidos.');
  expect(platform.sent('POST auth/login')).toHaveLength(1);
  platform.fail('POST auth/login', { status: 401, body: { code: 401, description: 'Acesso recusado.' } });
  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Acesso recusado.');
  platform.fail('POST auth/login', { status: 0 });
  await signIn(page, lucas.user, lucas.password);
  await answer(page, 'Ocorreu um erro ao se comunicar com o servidor');
  platform.mend('POST auth/login');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText(`Olá ${lucas.name},`)).toBeVisible();
  platform.fail('POST me/change-portal', { status: 200, body: { portal: null } });
  await page.getByRole('button', { name: 'Bosque dos Manacás' }).click();
  await answer(page, 'Erro ao buscar Portal(is)');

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
  await answer(page, 'Nenhum usuário tem este e-mail.');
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
  await expect(page.getByText('Fora do ar')).toHaveCount(1);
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

/** Signs in at the social network, whose service then takes its time. */
async function signInAtNetwork(page: Page, answered = Promise.resolve()) {
  const context = page.context();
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
      refreshToken: 'kept-account',
      expiresIn: '3600',
      providerId: 'facebook.com',
      oauthAccessToken: 'token of the network',
    },
    'accounts:lookup': { users: [user] },
  };
  await context.route('https://identitytoolkit.googleapis.com/v1/**', async route => {
    const name = new URL(route.request().url()).pathname.split('/').at(-1)!;
    if (name === 'accounts:signInWithIdp') await answered;
    await route.fulfill({ json: answers[name] });
  });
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
}

test('an account of the social network opens the app', async ({ page, platform, context }) => {
  await signInAtNetwork(page);
  await expect(page.getByText('Olá Ana Beatriz Souza,')).toBeVisible();
  expect(platform.sent('POST auth/facebook').map(({ body }) => body)).toMatchObject([
    { access_token: 'token of the network', key: expect.stringMatching(/^\d{38}$/), version: '2.1.93', device: {} },
  ]);
  expect(JSON.stringify(await context.storageState({ indexedDB: true }))).not.toContain('kept-account');
});

test('who takes the password meanwhile is not replaced by an account of the social network', async ({ page }) => {
  const { promise, resolve } = Promise.withResolvers<void>();
  await signInAtNetwork(page, promise);
  await expect(page.getByLabel('Carregando')).toBeVisible();
  await page.getByRole('button', { name: /^entrar$/i }).click();
  await signIn(page, 'carlos@example.com', 'condominio');
  await page.getByText('Edifício').first().click();
  const home = page.locator('home-default-page');
  await expect(home).toContainText('Olá Carlos');
  const answered = page.waitForResponse(/signInWithIdp/);
  resolve();
  await answered;
  await page.waitForTimeout(500);
  await expect(home).toContainText('Olá Carlos');
});

test('a photo can be sent after a change that failed or was given up', async ({ page, open, platform }) => {
  await open('newcomer');
  const change = page.getByRole('button', { name: 'Clique aqui para atualizar a sua foto' });
  await pickFiles(change, photo);
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.getByRole('button', { name: 'Concluir' })).toBeHidden();

  platform.fail('PUT me/photo', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await pickFiles(change, photo);
  await page.getByRole('button', { name: 'Concluir' }).click();
  await answer(page, 'Fora do ar');
  platform.mend('PUT me/photo');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();

  await expect(change).toBeHidden();
  expect(platform.data.users[4]!.photo).toContain('/files/stored/');
  await expect(page.locator(`img[src="${platform.data.users[4]!.photo}"]`)).toBeVisible();
});

test('declarations and documents go to the platform at once', async ({ page, open, platform }) => {
  const lucas = platform.data.users[4]!;
  await open('newcomer');
  const alone = page.getByRole('radio', { name: 'Declaro que moro sozinho' });
  await alone.click();
  await answer(page, 'Confirmo que moro sozinho', 'Cancelar');
  await expect(alone).not.toBeChecked();
  // What is shown stays, even when its fresh state can't be loaded.
  platform.fail('GET me/moderation', { status: 0 });
  platform.fail('PUT me/other-users/ignore/1', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await alone.click();
  await answer(page, 'Confirmo que moro sozinho', 'Confirmar');
  await expect(page.getByText('Não foi possível carregar os dados mais recentes.')).toBeVisible();
  await answer(page, 'Fora do ar');
  await expect(alone).not.toBeChecked();
  platform.mend('GET me/moderation');
  platform.mend('PUT me/other-users/ignore/1');
  await alone.click();
  await answer(page, 'Confirmo que moro sozinho', 'Confirmar');
  await expect(page.getByText('Dados atualizados com sucesso')).toBeVisible();
  await expect(alone).toBeHidden();
  expect(lucas.other_users_ignore).toBe(true);

  const pet = page.getByRole('radio', { name: 'Tenho animal de estimação', exact: true });
  await pet.click();
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(pet).not.toBeChecked();

  platform.fail('POST user_unit/file', { status: 500 });
  const attach = page.getByRole('button', { name: 'Anexar' }).last();
  await pickFiles(attach, paper('contrato.pdf'), paper('aditivo.pdf'));
  await answer(page, 'Ocorreu um erro');
  platform.mend('POST user_unit/file');
  await attach.click();
  await page.getByRole('button', { name: 'Tentar novamente: contrato.pdf, aditivo.pdf' }).click();
  await expect(page.getByText('Anexo adicionado com sucesso')).toBeVisible();
  expect(platform.sent('POST user_unit/file').map(({ body }) => body)).toMatchObject([
    {},
    {
      id_message: null,
      id_responsible_moderation: platform.data.members.find(({ id_user }) => id_user === 5)!.homes[0]!.id_user_unit,
      file_user_unit_moderation: { id_configuration: null, files: [] },
      file: [
        { name: 'contrato.pdf', content: btoa('contrato.pdf') },
        { name: 'aditivo.pdf', content: btoa('aditivo.pdf') },
      ],
    },
  ]);
  const addition = page.getByRole('button', { name: 'aditivo.pdf', exact: true });
  await addition.click();
  await page.getByRole('button', { name: 'Remover' }).click();
  await answer(page, 'Tem certeza que deseja remover esse documento?', 'Sim');
  await expect(page.getByText('Anexo removido com sucesso')).toBeVisible();
  await expect(addition).toBeHidden();

  // What the platform has done shows, also when its answer got lost.
  platform.lose('DELETE user_unit/file/:id/remove');
  const contract = page.getByRole('button', { name: 'contrato.pdf' });
  await contract.click();
  await page.getByRole('button', { name: 'Remover' }).click();
  await answer(page, 'Tem certeza que deseja remover esse documento?', 'Sim');
  await answer(page, 'Ocorreu um erro');
  await expect(contract).toBeHidden();
  platform.lose('POST me/pet');
  await pet.click();
  await choose(page, 'Animal', 'Gato');
  await page.getByRole('textbox', { name: 'Nome' }).fill('Mingau');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Ocorreu um erro');
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(pet).toBeHidden();
});

test('who waits for the management sees why, and can leave', async ({ page, open, platform }) => {
  const member = platform.data.members.find(({ id_user }) => id_user === 5)!;
  platform.fail('GET me/moderation', { status: 0 });
  await open('newcomer');
  await expect(page.getByText('Ocorreu um erro ao se comunicar com o servidor')).toBeVisible();
  platform.mend('GET me/moderation');
  member.supporting_document_status = 'waiting';
  member.id_message = 77;
  // Not even a name is needed to read what the management has written.
  Object.assign(platform.data.users[4]!, { name: '' });
  platform.fail('GET message/:id', { status: 200, body: { id_message: 77 } });
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByText('A administração está analisando estes documentos.')).toBeVisible();
  await expect(page.getByText('Falta pouco para liberar o seu acesso.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Fale com a administração' })).toBeVisible();

  await page.getByRole('button', { name: 'Sair' }).click();
  await answer(page, 'Deseja sair?', 'Sair');
  await expect(page.getByRole('button', { name: 'Já sou cadastrado' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Voltar' })).toHaveCount(0);
});

test('who comes back to the app once the management has agreed gets in', async ({ page, open, platform }) => {
  platform.data.portals[2]!.required_profile = [];
  const member = platform.data.members.find(({ id_user }) => id_user === 5)!;
  member.moderated = false;
  await open('newcomer');
  await expect(page.getByText('A administração ainda vai aprovar o seu cadastro.')).toBeVisible();
  await hide(page, true);
  member.moderated = true;
  await hide(page, false);
  await expect(page.locator('q-wall-icons')).toBeVisible();
});

test('who closes the choice of a portal without a choice can open it again', async ({ page, platform }) => {
  await page.goto(`/?token=${platform.data.users[4]!.token}&page=login-complete-profile`);
  await page.getByRole('button', { name: 'Fechar' }).click();
  await page.locator('ion-content').getByRole('button', { name: 'Selecione o portal' }).click();
  await page.getByText('Bosque dos Manacás').click();
  const gate = page.locator('login-complete-profile-page');
  await gate.getByRole('button', { name: 'Bosque dos Manacás' }).click();
  await expect(page.locator('login-portal-selection-page')).toBeVisible();
});

test('who goes back from the choice of a portal after signing in is not signed in', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('button', { name: 'Já sou cadastrado' }).click();
  await signIn(page, 'carlos@example.com', 'condominio');
  await expect(page.getByText('Residencial Jardim das Acácias')).toBeVisible();
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(page.getByText('Residencial Jardim das Acácias')).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Enviar' })).toBeVisible();
  await page.reload();
  await expect(page.getByRole('button', { name: 'Já sou cadastrado' })).toBeVisible();
});

test('the gate opens only once the user has finished what lies above it', async ({ page, open, platform }) => {
  platform.data.portals[2]!.required_profile = ['occupation'];
  platform.data.members.find(({ id_user }) => id_user === 5)!.moderated = true;
  // What is missing may have no name, or no card.
  const profile_issues = [
    { key: 'occupation', label: null },
    { key: 'blood_type', label: 'Tipo sanguíneo' },
    { key: 'moving_date', label: null },
  ];
  platform.fail('GET me/moderation', { status: 200, body: { moderated: true, profile_issues } });
  await open('newcomer');
  await expect(page.getByText('completar os dados cadastrais: Tipo sanguíneo.')).toBeVisible();
  const fill = page.getByRole('button', { name: 'Clique aqui para preencher' });
  await fill.click();
  platform.mend('GET me/moderation');
  await page.getByLabel('Profissão').fill('Músico');
  const release = platform.hold('GET me/moderation');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await expect(page.locator('me-index-page')).toHaveCount(0);
  await fill.click();
  await page.getByLabel('Profissão').fill('Músico e professor');
  const refreshed = page.waitForResponse(/me\/refresh/);
  release();
  await refreshed;
  await expect(page.getByLabel('Profissão')).toHaveValue('Músico e professor');
  await page.getByRole('button', { name: 'Fechar' }).click();
  await answer(page, 'Seu perfil está completo!', 'Fechar');
  await expect(page.locator('q-wall-icons')).toBeVisible();
});

test('the first page comes without the texts of the others, which are asked for until they come', async ({ page }) => {
  await page.route('**/pt.json', route => route.abort());
  await page.goto('/');
  const signIn = page.getByRole('button', { name: 'Já sou cadastrado' });
  await signIn.click();
  await expect(page.locator('ion-toast')).toContainText('Por favor tente novamente');
  await page.unroute('**/pt.json');
  // While the toast is on its way in, a tap is still the second one of a double tap.
  await expect(async () => {
    await signIn.click();
    await expect(page.getByRole('textbox', { name: 'Senha' })).toBeVisible({ timeout: 1000 });
  }).toPass();
});
