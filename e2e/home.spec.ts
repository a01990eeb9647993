import { createHash } from 'node:crypto';
import type { Page } from '@playwright/test';
import { answer, answerElsewhere, expect, hide, opened, test } from './fixtures.ts';
import { playPhone } from './phone.ts';

const tabs = (page: Page) => page.locator('ion-tab-button');
const cards = (page: Page) => page.locator('q-wall-icons button');

/** Opens the menu in the home page's corner and chooses an entry. */
async function choose(page: Page, entry: string) {
  await page.getByRole('button', { name: 'Opções' }).click();
  await page.locator('ion-popover').getByText(entry).click();
}

test('everybody sees what the platform offers them, where they left it', async ({ page, open, platform }) => {
  await open('resident');
  await expect(page.getByText('Olá Ana Beatriz Souza,')).toBeVisible();
  await expect(tabs(page)).toHaveText(['Início', 'Reserva', 'Mensagem', 'Portaria', 'Boletos']);
  await expect(cards(page).first()).toHaveText('Clube de vantagens');
  await expect(cards(page).nth(1)).toHaveText('Portaria');

  // The stored session is enough to start with.
  platform.fail('PUT me/refresh', { status: 0 });
  await page.reload();
  await expect(cards(page).first()).toHaveText('Clube de vantagens');
});

test('an Android phone also offers the water and gas application, in its place', async ({ page, open, platform }) => {
  await playPhone(page);
  platform.data.portals[0]!.module_order.unshift('water_gas');
  await open('resident');
  await expect(cards(page).nth(1)).toHaveText('Água e Gás');
});

test('each tab stays where the user left it, and back leads to the first one', async ({ page, open }) => {
  await open('manager');
  const people = page.locator('others-users-index-page');
  await tabs(page).getByText('Cadastros').click();
  await page.locator('users-registrations-page').getByRole('button', { name: 'Outros moradores' }).click();
  await expect(people).toBeVisible();
  await tabs(page).getByText('Início').click();
  await expect(people).toBeHidden();
  await tabs(page).getByText('Cadastros').click();
  await expect(people).toBeVisible();

  // Another tap on the tab, or the phone's back button, leads to its first page.
  await tabs(page).getByText('Cadastros').click();
  await expect(people).toHaveCount(0);
  await page.goBack();
  await expect(cards(page).getByText('Reservas')).toBeVisible();
  await expect(page.locator('home-default-page ion-title')).toBeFocused();
  await cards(page).getByText('Ajuda').click();
  await expect(page.locator('faq-index-page')).toBeVisible();
  await tabs(page).getByText('Cadastros').click();
  await expect(page.locator('users-registrations-page')).toBeVisible();
  await page.goBack();
  await expect(page.locator('faq-index-page ion-title')).toBeFocused();
});

test('lists show what has changed once the user comes back to them', async ({ page, open, platform }) => {
  const visit = platform.data.gatekeeper.find(({ visitor }) => visitor === 'Caio Ribeiro')!;
  const rows = page.locator('gatekeeper-list-page q-list-row');
  await open('gatekeeper');
  await tabs(page).getByText('Portaria').click();
  await page.getByRole('button', { name: 'Convidar visitantes' }).click();
  await expect(rows.getByText(visit.visitor, { exact: true })).toBeVisible();

  await tabs(page).getByText('Início').click();
  await expect(rows.first()).toBeHidden();
  visit.visitor = 'Caio, com a Bia';
  await tabs(page).getByText('Portaria').click();
  await expect(rows.getByText(visit.visitor, { exact: true })).toBeVisible();

  await hide(page, true);
  visit.visitor = 'Só a Bia';
  await hide(page, false);
  await expect(rows.getByText(visit.visitor, { exact: true })).toBeVisible();

  // In the lift the rows stay as they are, and nothing lies over them.
  platform.fail('GET gatekeeper', { status: 0 });
  await Promise.all([page.waitForEvent('requestfailed'), hide(page, false)]);
  await expect(page.getByRole('button', { name: 'Tentar novamente' })).toHaveCount(0);
  visit.visitor = 'Só o Caio';
  platform.mend('GET gatekeeper');
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await expect(rows.getByText(visit.visitor, { exact: true })).toBeVisible();
});

test('a portal has its own notices, and shows what it could do', async ({ page, open, platform }) => {
  Object.assign(platform.data.portals[1]!, { has_plans: false, without_access_to_modules: true });
  await open('resident');
  await page.getByRole('button', { name: 'Residencial Jardim das Acácias' }).click();
  await page.getByRole('button', { name: 'Edifício Solar do Porto' }).click();
  await expect(page.getByText('Condomínio sem plano habilitado.')).toBeVisible();
  await page.getByRole('button', { name: 'Fechar' }).last().click();
  await expect(page.getByText('Você não possui acesso a nenhum módulo deste portal.')).toBeVisible();
  await page.getByRole('button', { name: 'Fechar' }).last().click();
  await expect(page.getByText('Você já utilizou o Controle de Acesso?')).toBeVisible();
  const steps = () => platform.sent('POST worker/event');
  await expect.poll(steps).toMatchObject([{ body: { data: { uuid: 'cp1_ac_first_access' } } }]);
  await expect(tabs(page)).toHaveText(['Início', 'Reserva', 'Mensagem', 'Câmera']);

  // A module that is off shows what it could do above the tabs.
  await tabs(page).getByText('Câmera').click();
  await expect(page.locator('ion-modal')).toBeVisible();
  await expect(tabs(page).first()).toHaveClass(/tab-selected/);
  await page.reload();
  await expect(page.getByText('Condomínio sem plano habilitado.')).toBeVisible();
  await expect(page.getByText('Você já utilizou o Controle de Acesso?')).toBeHidden();
});

test('the portal reminds of a missing photo', async ({ page, open, platform }) => {
  await open('manager');
  await expect(page.getByRole('button', { name: 'Foto do acesso facial pendente.' })).toBeVisible();
  platform.data.users[1]!.facial_entry_image = 'rosto.png';
  await cards(page).getByText('Ajuda').click();
  await page.getByRole('button', { name: 'Voltar' }).click();
  await expect(page.getByRole('button', { name: 'Foto do acesso facial pendente.' })).toBeHidden();
});

test('without a portal the home page shows what there is, or how to join one', async ({ page, open, platform }) => {
  await open('owner');
  await expect(cards(page)).toHaveText(['Locação']);
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await page.locator('ion-title').getByRole('button').click();
  await expect(page.getByText('Selecione o portal')).toBeVisible();

  platform.data.users[3]!.has_real_estate = false;
  await open('owner');
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  expect(await opened(page, () => page.getByRole('button', { name: 'Quero me associar' }).click())).toContain(
    '&email=helena%40example.com',
  );

  await page.locator('ion-title').getByRole('button').click();
  await expect(page.locator('login-portal-selection-page q-no-portal')).toBeVisible();
  await hide(page, true);
  platform.data.members.push({ ...platform.data.members[0]!, id_user: 4 });
  await hide(page, false);
  await expect(page.getByRole('button', { name: 'Residencial Jardim das Acácias' })).toBeVisible();
});

test('a portal without words and a user without colours have their menu all the same', async ({
  page,
  open,
  platform,
}) => {
  Object.assign(platform.data.portals[0]!, { nomenclatures: null });
  Object.assign(platform.data.users[0]!, { app_settings: { colors: null } });
  await open('resident', 'users-registrations');
  await expect(page.getByRole('button', { name: 'usuários' })).toBeVisible();
  await open('resident', 'me');
  await expect(page.getByLabel('Profissão')).toHaveValue('Arquiteta');
  await open('resident');
  await page.getByRole('button', { name: 'Opções' }).click();
  await expect(page.locator('ion-popover').getByText('Sair')).toBeVisible();
});

test('what a client wants in white can be told from the cards', async ({ page, open, platform }) => {
  Object.assign(platform.data.users[0]!, { app_settings: { colors: { secondary: 'white' } } });
  await open('resident', 'messages');
  const button = page.locator('q-fab button');
  await expect(button).toHaveCSS('color', 'rgb(0, 0, 0)');
  await expect(button).toHaveCSS('background-color', /^oklab\(0\.8/);
});

test('the menu offers what concerns the account', async ({ page, open, platform, context }) => {
  await answerElsewhere(context);
  await open('resident');
  await page.getByRole('button', { name: 'Opções' }).click();
  await expect(page.locator('ion-popover ion-item').getByText(/./)).toHaveText([
    'Ana Beatriz Souza',
    'Residencial Jardim das Acácias',
    'Trocar de portal',
    'Meus dados',
    'Outros moradores',
    'Novo cadastro',
    'Me mudei',
    'Política de privacidade',
    'Sair',
  ]);
  // It takes the key once it is quite open.
  await expect(async () => {
    await page.keyboard.press('Escape');
    await expect(page.locator('ion-popover')).toHaveCount(0, { timeout: 1000 });
  }).toPass();
  platform.fail('GET portal/:id/leave', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await choose(page, 'Me mudei');
  await expect(page.getByText('Fora do ar')).toBeVisible();
  await page.getByRole('button', { name: 'Ok' }).click();
  platform.fail('GET portal/:id/leave', { status: 204 });
  await choose(page, 'Me mudei');
  await answer(page, 'Nenhum registro encontrado', 'Fechar');
  platform.mend('GET portal/:id/leave');
  expect(await opened(page, () => choose(page, 'Me mudei'))).toBe('https://example.com/mudanca/1');

  // The session on the phone ends even when the platform can't be told.
  platform.fail('POST auth/logout', { status: 500 });
  await choose(page, 'Sair');
  await expect(page.getByRole('button', { name: 'Já sou cadastrado' })).toBeVisible();
  await page.reload();
  await expect(page.getByRole('button', { name: 'Já sou cadastrado' })).toBeVisible();
  expect(platform.sent('POST auth/logout')).toMatchObject([{ headers: { authorization: 'demo-token-1' } }]);
});

test('services say how they went', async ({ page, open, platform }) => {
  await open('resident');
  await cards(page).getByText('Serviços do prédio').click();
  const wash = cards(page).getByText('Pedir a lavagem do carro');
  await wash.click();
  await page.getByRole('button', { name: 'Não' }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  expect(platform.sent('POST service_module/request/item/:id')).toEqual([]);

  const route = 'POST service_module/request/item/:id';
  for (const [answer, title, message] of [
    [{ status: 200, body: { http_code: 200 } }, 'Lavagem pedida. O Zé passa até as 17h.', ''],
    [{ status: 204 }, 'Lavagem pedida. O Zé passa até as 17h.', ''],
    [{ status: 200, body: {} }, 'Ação efetuada com sucesso.', ''],
    [{ status: 200, body: { http_code: 409 } }, 'Ocorreu um erro ao efetuar a ação.', 'Status 409'],
    [{ status: 0 }, 'Ocorreu um erro ao efetuar a ação.', 'Status 0'],
  ] as const) {
    platform.fail(route, answer);
    await wash.click();
    await page.getByRole('button', { name: 'Sim' }).click();
    await expect(page.locator('ion-alert .alert-title')).toHaveText(title);
    await expect(page.locator('ion-alert .alert-message')).toHaveText(message);
    await page.getByRole('button', { name: 'Ok' }).click();
    await expect(page.locator('ion-alert')).toHaveCount(0);
  }
  expect(platform.sent(route).at(-1)!.path).toBe('service_module/request/item/21?id_portal=1');

  const digest = (text: string) => createHash('sha256').update(text).digest('hex');
  expect(await opened(page, () => cards(page).getByText('Lavanderia').click())).toBe(
    platform.url +
      '/web/intra/meuCondominio/moduloServico/view/hash/lavanderia?id_user=1&id_portal=1' +
      `&utm_source=quorvi&utm_medium=app&utm_action=clicked&s=${digest('demo-session-1')}&i=${digest('1')}`,
  );

  platform.fail(route, { status: 401, body: { code: 401, description: 'Sua sessão expirou.' } });
  await wash.click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await answer(page, 'Sua sessão expirou.');
  await expect(page.getByRole('button', { name: 'Já sou cadastrado' })).toBeVisible();
});

test('a directory opened from the web portal stands alone, and says when it can not be loaded', async ({
  page,
  platform,
}) => {
  platform.fail('GET service_module/:id', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await page.goto('/?token=demo-token-1&id_portal=2&page=service-module-directory&id_service_module=3');
  await expect(page.getByText('Fora do ar')).toBeVisible();
  platform.mend('GET service_module/:id');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByRole('button', { name: 'Zeladoria' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Voltar' })).toHaveCount(0);
});

for (const [primary, text] of [
  ['#ffe600', 'rgb(0, 0, 0)'],
  ['navy', 'rgb(255, 255, 255)'],
  ['#0c91d4', 'rgb(255, 255, 255)'],
] as const)
  test(`texts can be read on cards and buttons in ${primary}`, async ({ page, open, platform }) => {
    platform.data.users[1]!.app_settings = { colors: { primary, secondary: primary } };
    await open('manager', 'access-key');
    await expect(page.locator('q-wall-icons[compact] button').first()).toHaveCSS('color', text);
    await open('manager', 'users');
    const add = page.locator('q-fab button');
    await expect(add).toHaveCSS('color', text);
    expect(await add.evaluate(contrastOf)).toBeGreaterThan(4.5);
  });

/** How far an element's text stands out from its background, from 1 for not at all to 21 for black on white. */
function contrastOf(element: Element) {
  const context = document.createElement('canvas').getContext('2d')!;
  const { color, backgroundColor } = getComputedStyle(element);
  const [light, dark] = [color, backgroundColor]
    .map(style => {
      context.fillStyle = style;
      context.fillRect(0, 0, 1, 1);
      const [red, green, blue] = [...context.getImageData(0, 0, 1, 1).data].map(channel =>
        channel > 10 ? ((channel / 255 + 0.055) / 1.055) ** 2.4 : channel / 255 / 12.92,
      );
      return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue! + 0.05;
    })
    .sort((one, other) => other - one);
  return light! / dark!;
}
