// Who is signed in, and that nobody else is.
import type { Page } from '@playwright/test';
import { answer, expect, test } from './fixtures.ts';
import { calls, happen, playPhone } from './phone.ts';

const greeting = (page: Page, name = 'Ana Beatriz Souza') => page.getByText(`Olá ${name},`);
const signIn = (page: Page) => page.getByRole('button', { name: 'Já sou cadastrado' });

async function signOut(page: Page) {
  await page.getByRole('button', { name: 'Opções' }).click();
  await page.getByRole('button', { name: 'Sair' }).click();
  await expect(signIn(page)).toBeVisible();
}

test('a token of the URL lasts as long as the session, and is in no entry of the history', async ({
  page,
  platform,
}) => {
  await page.goto('about:blank');
  await page.goto('/?token=demo-token-1&id_portal=1&page=faq');
  await expect(page.getByText('Quem é o síndico?')).toBeVisible();
  await page.reload();
  await expect(page.getByText('Quem é o síndico?')).toBeVisible();
  expect(page.url()).toContain('id_portal=1&page=faq#');
  expect(platform.sent('GET faq').at(-1)!.headers['authorization']).toBe('demo-token-1');

  await page.goto('/');
  await expect(greeting(page)).toBeVisible();
  await signOut(page);
  const browser = await page.context().newCDPSession(page);
  const { entries } = await browser.send('Page.getNavigationHistory');
  expect(entries.filter(({ url }) => url.includes('token'))).toEqual([]);
  await browser.send('Page.navigateToHistoryEntry', { entryId: entries[1]!.id });
  await answer(page, 'Sua sessão expirou');
  await expect(signIn(page)).toBeVisible();
});

test('the URL keeps its query for who signs in there, and for who is signed in already', async ({
  page,
  context,
  platform,
}) => {
  await page.goto('/?page=others-users&uuid=abc&id_survey=3');
  await signIn(page).click();
  await page.getByLabel('Usuário').fill('carlos@example.com');
  await page.getByLabel('Senha', { exact: true }).fill('condominio');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await page.getByText('Edifício').first().click();
  for (let time = 0; time < 2; time++) {
    await expect(greeting(page, 'Carlos Eduardo Ferreira')).toBeVisible();
    await expect(page).toHaveURL(/\?uuid=abc&id_survey=3#\/tab-page$/);
    await page.reload();
  }

  const tab = await context.newPage();
  await tab.goto('/?page=faq');
  await expect(tab.getByText('Quem é o síndico?')).toBeVisible();
  const { length } = platform.sent('POST me/change-portal');
  await tab.goto('/?id_portal=1');
  await expect(greeting(tab, 'Carlos Eduardo Ferreira')).toBeVisible();
  expect(platform.sent('POST me/change-portal')).toHaveLength(length + 1);
});

test('somebody else’s link asks first, and other tabs follow', async ({ page, open, platform, context }) => {
  await open('resident');
  await expect(greeting(page)).toBeVisible();
  const other = await context.newPage();
  await other.goto('/#/faq');
  await expect(other.getByText('Quem é o síndico?')).toBeVisible();
  // The browser draws a tab in the background slowly.
  await page.bringToFront();

  await page.goto('/?token=wrong');
  await answer(page, 'Sua sessão continua como estava.', 'Fechar');
  await expect(greeting(page)).toBeVisible();
  await page.goto('/?token=demo-token-2&id_portal=2');
  await answer(page, 'O link que você abriu é de Carlos', 'Não');
  await expect(greeting(page)).toBeVisible();
  expect(platform.sent('POST me/change-portal')).toHaveLength(1);
  await expect(other.getByText('Quem é o síndico?')).toBeVisible();

  const release = platform.hold('GET me');
  await page.goto('/?token=demo-token-2&id_portal=2#/faq');
  await expect(page.getByText('Aguarde')).toBeVisible();
  release();
  await answer(page, 'O link que você abriu é de Carlos', 'Sim');
  await expect(page.getByText('Quem é o síndico?')).toBeVisible();
  await page.getByRole('button', { name: 'Voltar' }).click();
  for (const tab of [page, other]) await expect(greeting(tab, 'Carlos Eduardo Ferreira')).toBeVisible();
  await signOut(page);
  await expect(signIn(other)).toBeVisible();
});

test('a page that the browser has kept for the way back is closed to the next one, and keeps its fields', async ({
  page,
  open,
  context,
}) => {
  await open('resident');
  await expect(greeting(page)).toBeVisible();
  const kept = await context.newPage();
  // Meanwhile it hears nothing.
  await kept.addInitScript(() => addEventListener('storage', event => event.stopImmediatePropagation()));
  await kept.goto('/');
  await expect(greeting(kept)).toBeVisible();
  await page.bringToFront();
  await signOut(page);
  await expect(greeting(kept)).toBeVisible();
  const comeBack = (tab: Page) =>
    tab.evaluate(() => dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true })));
  await comeBack(kept);
  await expect(signIn(kept)).toBeVisible();

  await signIn(page).click();
  const name = page.getByLabel('Usuário');
  await name.fill('ana@example.com');
  await expect(page.locator('ion-input.has-value')).toBeVisible();
  // Meanwhile Safari empties the fields.
  await name.evaluate((field: HTMLInputElement) => (field.value = ''));
  await comeBack(page);
  await expect(name).toHaveValue('ana@example.com');
});

test('who has looked at the slips signs out in silence', async ({ page, open }) => {
  await open('resident');
  await page.getByRole('tab', { name: 'Boletos' }).click();
  await expect(page.getByRole('button', { name: 'Copiar' }).first()).toBeVisible();
  await page.getByRole('tab', { name: 'Início' }).click();
  await signOut(page);
  await page.waitForTimeout(500);
  await expect(page.locator('ion-alert, ion-toast')).toHaveCount(0);
});

test('a late answer for who has left the gate moves nobody else', async ({ page, open, platform }) => {
  const release = platform.hold('PUT me/refresh');
  platform.fail('GET me/moderation', { status: 200, body: { moderated: true } });
  await open('newcomer');
  await expect.poll(() => platform.sent('PUT me/refresh')).toHaveLength(1);
  await page.getByRole('button', { name: 'Sair' }).click();
  await answer(page, 'Deseja sair?', 'Sair');

  await signIn(page).click();
  await page.getByLabel('Usuário').fill('carlos@example.com');
  await page.getByLabel('Senha', { exact: true }).fill('condominio');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await page.getByRole('button', { name: 'Bosque dos Manacás' }).click();
  await page.getByRole('button', { name: 'Ajuda' }).click();
  await expect(page.getByText('Quem é o síndico?')).toBeVisible();
  release();
  await page.waitForTimeout(500);
  await expect(page.getByText('Quem é o síndico?')).toBeVisible();
});

test('who has signed out before allowing notifications gets none', async ({ page, open, platform }) => {
  platform.data.users[0]!.voip_token = 'voice-token';
  await playPhone(page, { Twilio: ['initialize', 'unregister'] });
  // The user takes time to decide.
  await page.addInitScript(() => {
    const { Capacitor } = window as unknown as {
      Capacitor: { nativePromise: (...call: string[]) => Promise<unknown> };
    };
    const call = Capacitor.nativePromise;
    Capacitor.nativePromise = async (plugin, method, ...rest) => {
      if (method === 'requestPermissions') await new Promise(allow => Object.assign(window, { allow }));
      return call(plugin!, method!, ...rest);
    };
  });
  await open('resident');
  await page.waitForFunction(() => 'allow' in window);
  await signOut(page);
  await page.evaluate(() => (window as unknown as { allow: () => void }).allow());
  await page.waitForTimeout(500);
  expect((await calls(page)).filter(name => ['register', 'initialize'].includes(name))).toEqual([]);
});

test('a phone on which the user refuses notifications still hears the gate call', async ({ page, open, platform }) => {
  await playPhone(page, {}, { answers: { requestPermissions: { receive: 'denied' } } });
  await open('resident');
  await expect.poll(() => calls(page)).toContain('register');
  await happen(page, 'registration', { value: 'push-token' });
  await expect.poll(() => platform.sent('PUT me/device/token').length).toBe(1);
  // Those that wait on an Android phone stay there.
  expect(await calls(page)).not.toContain('removeAllDeliveredNotifications');
});

test('whoever signs out without a connection gets no more notifications from the next one on', async ({
  page,
  open,
}) => {
  await playPhone(page, { Network: ['getStatus'] });
  await open('resident');
  await expect(greeting(page)).toBeVisible();
  const ended = async () => (await calls(page)).filter(name => name === 'unregister').length;
  const before = await ended();
  await happen(page, 'networkStatusChange', { connected: true });
  await happen(page, 'networkStatusChange', { connected: false });
  await signOut(page);
  await expect.poll(ended).toBe(before + 1);
  await happen(page, 'networkStatusChange', { connected: true });
  await expect.poll(ended).toBe(before + 2);
});

test('a phone that does not tell its id at first is asked again', async ({ page, open }) => {
  await playPhone(page);
  await open('resident');
  await expect(greeting(page)).toBeVisible();
  const failing = (methods: string[]) =>
    Object.assign((window as unknown as { phone: object }).phone, { failing: methods });
  await page.addInitScript(failing, ['getId']);
  await page.reload();
  await page.getByRole('button', { name: 'Ajuda' }).click();
  await expect(page.getByText('Ocorreu um erro')).toBeVisible();
  await page.evaluate(failing, []);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByText('Quem é o síndico?')).toBeVisible();
});
