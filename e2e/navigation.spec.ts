// How the app starts, and how its pages lie on one another.
import { readFileSync, readdirSync } from 'node:fs';
import type { Locator, Page } from '@playwright/test';
import { answer, choose, expect, test } from './fixtures.ts';
import { calls, happen, playPhone } from './phone.ts';

/** The app's own, as its local build offers it. */
declare const navigation: {
  push(name: string): unknown;
  setRoot(name: string): Promise<boolean>;
  openModal(name: string): { shown: Promise<boolean>; closed: Promise<unknown>; close(): Promise<void> };
  topPage(): Promise<{ nav: PageNav }>;
};
interface PageNav {
  modal(name: string): { shown: Promise<boolean> };
  close(): Promise<void>;
}

/** By a path that is a variable: its types would bring the whole app among what is checked for Node. */
const table = '../src/app/pages.ts';
const { pages } = (await import(table)) as { pages: Record<string, { segment?: string }> };

const title = (page: Page) => page.locator('ion-title:visible').last();
const greeting = (page: Page) => page.getByText('Olá Ana Beatriz Souza');
const alert = (page: Page) => page.getByRole('alertdialog');
const leave = (page: Page | Locator) => page.getByRole('button', { name: /Voltar|Fechar/ });

for (const [url, first] of [
  ['/', 'Entrar'],
  ['/?page=faq', 'Ajuda'],
  ['/?page=nowhere&x=%E0%A4%A', 'Entrar'],
  ['/#/nowhere', 'Entrar'],
  ['/?id_portal=2', 'Entrar'],
  ['/?page=others-users', 'Entrar'],
] as const)
  test(`without a session ${url} opens "${first}"`, async ({ page, platform }) => {
    platform.fail('GET faq', { status: 204 });
    await page.goto(url);
    await expect(title(page)).toHaveText(first);
    await expect(leave(page)).toHaveCount(0);
    expect([...platform.sent('PUT me/refresh'), ...platform.sent('POST me/change-portal')]).toEqual([]);
  });

test('the page says that it is loading until the first one is there', async ({ page }) => {
  const { promise, resolve } = Promise.withResolvers<void>();
  await page.route('**/*.js', async route => {
    await promise;
    await route.continue();
  });
  await page.goto('/', { waitUntil: 'commit' });
  const loading = page.getByRole('progressbar', { name: 'Carregando' });
  await expect(loading).toBeVisible();
  resolve();
  await expect(title(page)).toHaveText('Entrar');
  await expect(loading).toHaveCount(0);
});

test.describe('without scripts', () => {
  test.use({ javaScriptEnabled: false });

  test('a web view that is too old tells what to do', async ({ page }) => {
    const outdated = page.getByText('Este aparelho precisa de uma atualização');
    await page.goto('/');
    await expect(outdated).toBeHidden();
    await page.route('/', async route => {
      const response = await route.fetch();
      await route.fulfill({ response, body: (await response.text()).replace('width: 1lh', 'width: 1unknown') });
    });
    await page.goto('/');
    await expect(outdated).toBeVisible();
  });
});

test('a stored session leads home, also when the portal of the URL can not be entered', async ({
  page,
  open,
  platform,
}) => {
  await open('resident');
  await expect(greeting(page)).toBeVisible();
  await page.goto('/');
  await expect(greeting(page)).toBeVisible();
  await expect.poll(() => platform.sent('PUT me/refresh')).toMatchObject([{ path: 'me/refresh?id_portal=1' }]);
  await page.goto('/?id_portal=99');
  await expect(alert(page)).toBeVisible();
  await expect(greeting(page)).toBeVisible();
  await page.goto('/?page=user-unit-view');
  await expect(title(page)).toHaveText('Moradores');

  await open('newcomer');
  await expect(title(page)).toHaveText('Completar o cadastro');
});

test('pages and modals are left one by one, with the browser as with the arrow', async ({ page, open }) => {
  await page.goto('about:blank');
  await open('manager');
  await page.getByRole('button', { name: 'Ajuda' }).click();
  await expect(title(page)).toHaveText('Ajuda');
  await expect(page).toHaveURL(/#\/faq$/);

  // The page that the URL names opens again, above the home page.
  await page.reload();
  await expect(title(page)).toHaveText('Ajuda');
  await leave(page).click();
  await expect(page).toHaveURL(/#\/tab-page$/);

  await page.getByRole('button', { name: 'Ajuda' }).click();
  await expect(page).toHaveURL(/#\/faq$/);
  await page.goBack();
  await expect(page.locator('faq-index-page')).toHaveCount(0);
  await page.goForward();
  await expect(title(page)).toHaveText('Ajuda');
  await leave(page).click();
  await page.locator('ion-title').getByRole('button').click();
  await expect(title(page)).toHaveText('Selecione o portal');
  await page.goBack();
  await expect(title(page)).toContainText('Residencial');
  await page.goBack();
  await expect(page).toHaveURL('about:blank');
});

test('forward leaves a form as it is where the browser has closed no more than a list', async ({ page, open }) => {
  await open('resident', 'vehicle-form');
  await choose(page, 'Tipo', 'Automóvel');
  await page.getByLabel('Modelo').fill('Corolla');
  await page.getByRole('button', { name: 'Cor' }).press('Enter');
  await expect(alert(page)).toBeVisible();
  await page.goBack();
  await expect(alert(page)).toHaveCount(0);
  await page.evaluate(() => history.forward());
  await page.waitForTimeout(500);
  await expect(page.getByLabel('Modelo')).toHaveValue('Corolla');
});

test('each press of the phone’s back button leaves one page', async ({ page, open }) => {
  await playPhone(page);
  await open('manager', 'user-form');
  await expect(title(page)).toHaveText('Criar usuário');
  await happen(page, 'backButton', undefined, 2);
  await expect(title(page)).toContainText('Residencial');
  expect(await calls(page)).not.toContain('minimizeApp');
  await page.locator('ion-title').getByRole('button').click();
  await expect(title(page)).toHaveText('Selecione o portal');
  await happen(page, 'backButton', undefined, 2);
  await expect.poll(() => calls(page)).toContain('minimizeApp');
});

test('a notification opens its page above all else and in its portal, and only for its user', async ({
  page,
  open,
}) => {
  const notify = (payload: object) =>
    happen(page, 'pushNotificationActionPerformed', { notification: { data: { payload } } });
  await playPhone(page);
  await open('manager');
  await page.locator('ion-title').getByRole('button').click();
  await expect(title(page)).toHaveText('Selecione o portal');
  await notify({ module: 'faq', page: 'faq' });
  await expect(title(page)).toHaveText('Ajuda');
  await happen(page, 'backButton');
  await expect(title(page)).toHaveText('Selecione o portal');

  // What is open as a modal would be lost in another portal.
  const other = { module: 'faq', page: 'faq', id_portal: 2 };
  await notify(other);
  await answer(page, 'Trocar de portal?', 'Não');
  await expect(title(page)).toHaveText('Selecione o portal');
  await notify(other);
  await answer(page, 'Trocar de portal?', 'Sim');
  await expect(title(page)).toHaveText('Ajuda');
  await happen(page, 'backButton');
  await expect(title(page)).toHaveText('Edifício Solar do Porto');

  await page.getByRole('button', { name: 'Opções' }).click();
  await page.getByRole('button', { name: 'Sair' }).click();
  await expect(title(page)).toHaveText('Entrar');
  expect((await calls(page)).slice(-2)).toEqual(['removeAllDeliveredNotifications', 'unregister']);
  await notify({ module: 'faq', page: 'faq' });
  await expect(title(page)).toHaveText('Entrar');
});

test('the focus goes along to a page, and back to what has opened it', async ({ page, open }) => {
  await open('manager');
  for (const name of ['Portaria', 'Ajuda']) {
    const button = page.locator('home-default-page q-wall-icons').getByRole('button', { name });
    await button.click();
    await expect(title(page)).toHaveText(name);
    await expect(title(page)).toBeFocused();
    await leave(page).click();
    await expect(button).toBeFocused();
    // It can still be reached by keys.
    await page.keyboard.press('Tab');
    await page.keyboard.press('Shift+Tab');
    await expect(button).toBeFocused();
  }
});

/** Taps a button, and once more what has come to lie there after something has happened. */
async function tapAgain(button: Locator, when: string, later: number) {
  const { x, y, width, height } = (await button.boundingBox())!;
  await button.page().evaluate(
    ([when, later, x, y]) => {
      const tap = () => document.elementFromPoint(x, y)!.dispatchEvent(new MouseEvent('click', { bubbles: true }));
      addEventListener(when, () => (later ? setTimeout(tap, later) : tap()), { once: true });
    },
    [when, later, x + width / 2, y + height / 2] as const,
  );
  await button.click();
}

test('a screen reader finds what lies on top, by its name, and the page below once that has gone', async ({
  page,
  open,
}) => {
  const below = page.getByRole('heading', { name: 'Relatório do Controle de Acesso' });
  await open('resident', 'access-control-report-index');
  await expect(below).toBeVisible();
  const modals = await page.evaluateHandle(async () => {
    const modals = [navigation.openModal('faq'), navigation.openModal('vehicle-form')];
    await modals[1]!.shown;
    return modals;
  });
  await expect(page.getByRole('dialog', { name: 'Ajuda' })).toBeVisible();
  await expect(page.getByRole('dialog', { name: 'Veículo' })).toBeVisible();
  await expect(below).toHaveCount(0);
  await modals.evaluate(modals => Promise.all(modals.map(modal => modal.close())));
  await expect(below).toBeVisible();

  // Some go with the page that holds them.
  await page.getByRole('button', { name: 'Data inicial' }).click();
  await expect(page.getByRole('dialog', { name: 'Data inicial' })).toBeVisible();
  await expect(below).toHaveCount(0);
  await page.evaluate(() => navigation.setRoot('faq'));
  await expect(page.getByRole('heading', { name: 'Ajuda' })).toBeVisible();
});

test('the second tap of a double tap reaches nothing else', async ({ page, open, platform }) => {
  await open('manager', 'user-form');
  await expect(title(page)).toHaveText('Criar usuário');
  await leave(page).last().dblclick();
  await expect(title(page)).toHaveText('Moradores');
  await expect(leave(page)).toHaveCount(1);
  await leave(page).dblclick();
  await expect(title(page)).toContainText('Residencial');

  await open('manager', 'user-form', {});
  await expect(title(page)).toHaveText('Criar usuário');
  await tapAgain(leave(page).last(), 'ionModalDidDismiss', 200);
  await expect(title(page)).toContainText('Residencial');
  await page.waitForTimeout(500);
  await expect(page.locator('ion-popover')).toHaveCount(0);
  await page.goto('/?id_portal=99');
  await tapAgain(alert(page).getByRole('button'), 'ionAlertWillDismiss', 0);
  await expect(alert(page)).toHaveCount(0);
  await expect(page).toHaveURL(/#\/tab-page$/);
  await expect(page.locator('ion-modal, home-default-page ~ *')).toHaveCount(0);
  await open('manager', 'category-form', {});
  await tapAgain(page.getByRole('button', { name: 'Enviar' }), 'ionAlertDidPresent', 0);
  await page.waitForTimeout(500);
  await expect(alert(page)).toContainText('Revise o formulário');
  await open('manager', 'access-control-integration-compatibilization-division');
  await tapAgain(page.getByRole('button', { name: 'Salvar' }), 'ionLoadingDidDismiss', 0);
  await expect(alert(page)).toContainText('O processamento não foi completo');
  const creations = platform.requests.filter(({ body }) => JSON.stringify(body)?.includes('Division\\\\Create'));
  expect(creations).toHaveLength(3);
});

for (const [name, action, nth, top, question, request] of [
  ['payment-approval', 'Rejeitar', 1, 545, 'Rejeitar', 'PUT approval_payment'],
  [
    'qrcode-device',
    'Gerar',
    4,
    460,
    'Deseja gerar um novo código?',
    'POST access-control/access-key/qr-code/:uuid/generate',
  ],
] as const)
  test(`the second tap of a slow double tap answers no question: ${action}`, async ({ page, open, platform }) => {
    await open('manager', name);
    const button = page.getByRole('button', { name: action }).nth(nth);
    // To where the question will have its yes.
    const { y } = (await button.boundingBox())!;
    const content = page.locator('ion-content:visible .inner-scroll');
    await content.evaluate((scroller, by) => (scroller.scrollTop += by), y - top);
    expect(Math.round((await button.boundingBox())!.y)).toBe(top);
    await tapAgain(button, 'ionAlertWillPresent', 500);
    await page.waitForTimeout(500);
    await expect(alert(page)).toContainText(question);
    expect(platform.sent(request)).toHaveLength(0);
  });

test('a slow double tap opens one page, but leaves two', async ({ page, open }) => {
  await open('resident');
  await tapAgain(page.getByRole('button', { name: 'Portaria' }), 'click', 450);
  await page.waitForTimeout(1000);
  await page.getByRole('button', { name: 'Convidar visitantes' }).click();
  const list = page.locator('gatekeeper-list-page');
  // Once the page has arrived.
  await leave(list).click({ trial: true });
  const { x, y } = (await leave(list).boundingBox())!;
  await leave(list).click();
  await expect(list).toHaveCount(0);
  await page.waitForTimeout(150);
  await page.mouse.click(x + 20, y + 20);
  await expect(title(page)).toContainText('Residencial');
});

test('on a tablet a tap beside a page leaves it, but no form that has been filled in', async ({ page, open }) => {
  await page.setViewportSize({ width: 1024, height: 768 });
  const form = page.locator('gatekeeper-form-out-page');
  const name = form.getByLabel('Nome');
  const tapBeside = async () => {
    // It has arrived once its buttons can be tapped.
    await leave(page).last().click({ trial: true });
    await page.waitForTimeout(500);
    await page.touchscreen.tap(40, 400);
  };
  await open('resident', 'gatekeeper-form-out', {});
  await name.fill('Tia Nair');
  await tapBeside();
  await page.waitForTimeout(500);
  await expect(name).toHaveValue('Tia Nair');

  await open('resident', 'gatekeeper-form-out', {});
  await expect(name).toBeVisible();
  await tapBeside();
  await expect(form).toHaveCount(0);

  // In a profile most is ticked.
  await open('manager', 'access-control-integration-profile-add', { profile: { name: 'Zelador' } });
  const garage = page.getByRole('checkbox', { name: 'Garagem' });
  await garage.click();
  await tapBeside();
  await page.waitForTimeout(500);
  await expect(garage).toBeChecked();
});

test('a modal that comes after the user has left its page stays away', async ({ page, open }) => {
  await open('resident', 'messages');
  await page.getByRole('button', { name: 'Nova mensagem' }).click();
  await page.getByRole('button', { name: 'Escolha a categoria' }).press('Enter');
  await page.getByRole('radio', { name: 'Sobe & Desce Elevadores' }).click();
  const { promise, resolve } = Promise.withResolvers<void>();
  let held = 0;
  await page.route('**/*.js', async route => {
    held++;
    await promise;
    await route.continue();
  });
  await page.locator('ion-alert').getByRole('button', { name: 'Confirmar' }).click();
  await expect.poll(() => held).toBeGreaterThan(0);
  await leave(page).last().click();
  await expect(page.locator('message-form-page')).toHaveCount(0);
  const loaded = page.waitForEvent('requestfinished', request => request.url().endsWith('.js'));
  resolve();
  await loaded;
  await page.waitForTimeout(300);
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('a page that comes late does not take the user from where they have gone meanwhile', async ({ page, open }) => {
  const tile = (name: string) => page.getByRole('button', { name, exact: true });
  await open('resident');
  await tile('Certidões').click();
  await expect(title(page)).toHaveText('Certidões');
  await leave(page).click();
  await tile('Mensagens').click();
  await expect(title(page)).toHaveText(/^Entrada/);
  // What all pages share is there by now.
  await expect(page.locator('body > ion-toggle')).toBeAttached();
  const { promise, resolve } = Promise.withResolvers<void>();
  let held = 0;
  await page.route('**/*.js', async route => {
    held++;
    await promise;
    await route.continue();
  });
  await page.locator('q-list-row').first().click();
  await expect.poll(() => held).toBe(1);
  await leave(page).click();
  await tile('Ajuda').click();
  await expect.poll(() => held).toBe(2);
  await tile('Certidões').click();
  await expect(title(page)).toHaveText('Certidões');
  resolve();
  await page.waitForLoadState('networkidle');
  await page.waitForTimeout(500);
  await expect(title(page)).toHaveText('Certidões');
});

test('a page that leaves by itself takes along what was opened over it, modals on modals too', async ({
  page,
  open,
}) => {
  await open('resident', 'about');
  await expect(title(page)).toHaveText('Meu portal');
  const about = await page.evaluateHandle(async () => (await navigation.topPage()).nav);
  for (const name of ['faq', 'vehicle-form'])
    await page.evaluate(async name => (await navigation.topPage()).nav.modal(name).shown, name);
  await expect(page.locator('ion-modal')).toHaveCount(2);
  await about.evaluate(nav => nav.close());
  await expect(page.locator('ion-modal, about-index-page')).toHaveCount(0);
  await expect(greeting(page)).toBeVisible();
});

test('a page that lacks its record does not open, and a member’s page only for members', async ({ page, open }) => {
  await page.goto('/#/me');
  await expect(title(page)).toHaveText('Entrar');
  await open('manager');
  await expect(title(page)).toContainText('Residencial');
  for (const how of ['push', 'openModal'] as const) {
    await page.evaluate(how => void navigation[how]('user-transfer'), how);
    await expect(page.getByText('Esta página ainda não está disponível.').last()).toBeVisible();
    await expect(title(page)).toContainText('Residencial');
  }

  // Nor one about the portal for a user who has none.
  await open('owner', 'others-users');
  await expect(title(page)).toHaveText('Principal');
  await page.evaluate(() => void navigation.push('camera'));
  await expect(page.getByText('Esta página ainda não está disponível.').last()).toBeVisible();
  await expect(title(page)).toHaveText('Principal');
});

test('a refused token ends the session for good', async ({ page, open, platform }) => {
  await open('resident', 'faq');
  await expect(page.getByText('Quem é o síndico?')).toBeVisible();
  await leave(page).click();
  // The platform may leave its own code out.
  platform.fail('GET faq', { status: 401, body: { description: 'Sua sessão expirou.' } });
  await page.getByRole('button', { name: 'Ajuda' }).click();
  await expect(alert(page)).toContainText('Sua sessão expirou.');
  await page.getByRole('button', { name: 'Ok' }).click();
  await expect(title(page)).toHaveText('Entrar');
  await expect(leave(page)).toHaveCount(0);
  await expect(page.locator('ion-nav > .ion-page')).toHaveCount(1);

  // The next user sees nothing of the last one's, and asks with a token of their own.
  const release = platform.hold('GET faq');
  platform.mend('GET faq');
  await page.getByRole('button', { name: 'Já sou cadastrado' }).click();
  await page.getByLabel('Usuário').fill('carlos@example.com');
  await page.getByLabel('Senha', { exact: true }).fill('condominio');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await page.getByText('Edifício').first().click();
  await page.getByRole('button', { name: 'Ajuda' }).click();
  await expect.poll(() => platform.sent('GET faq').at(-1)!.headers['authorization']).toBe('demo-token-2');
  await expect(page.getByText('Quem é o síndico?')).toBeHidden();
  release();
});

test('without a connection the app shows what it knows', async ({ page, open, context }) => {
  await page.goto('/', { waitUntil: 'networkidle' });
  // On a busy machine the code of the next pages comes late.
  let files = 0;
  const settled = async () => {
    const before = files;
    files = await page.evaluate(() => performance.getEntriesByType('resource').length);
    return files === before;
  };
  await expect.poll(settled, { intervals: [1500] }).toBe(true);
  await context.setOffline(true);
  await page.getByRole('button', { name: 'Já sou cadastrado' }).click();
  await expect(page.getByLabel('Senha', { exact: true })).toBeVisible();
  await expect(page.locator('ion-icon[name=arrow-back] svg')).toBeVisible();
  await context.setOffline(false);

  await open('resident', 'faq');
  await expect(page.getByText('Quem é o síndico?')).toBeVisible();
  await context.route('**/v1/**', route => route.abort());
  await page.goto('/');
  await page.getByRole('button', { name: 'Ajuda' }).click();
  await expect(page.getByText('Quem é o síndico?')).toBeVisible();
});

test('the notice of a page that opens with older rows leaves its button free', async ({ page, open, platform }) => {
  await open('manager', 'certificate');
  await expect(page.locator('q-list-row').first()).toBeVisible();
  platform.fail('GET certificate', { status: 0 });
  await page.evaluate(() => void navigation.openModal('certificate'));
  const notice = page.locator('ion-toast .toast-wrapper');
  await expect(notice).toContainText('Não foi possível carregar os dados mais recentes.');
  const { bottom } = await notice.evaluate(shown => shown.getBoundingClientRect());
  const button = await page.locator('ion-modal q-fab').boundingBox();
  expect(bottom).toBeLessThanOrEqual(button!.y);
});

test('what could not be loaded comes with the app anew, at the same page', async ({ page, open, context }) => {
  const notice = page.getByText('Uma parte do aplicativo não foi carregada.');
  const reload = page.getByRole('button', { name: 'Recarregar' });
  const [bills, approval] = ['Documentos a pagar', 'Autorização de pagamentos'].map(name =>
    page.getByRole('tab', { name }),
  );
  // By then all is there that many pages share.
  const isAtRest = () => expect(page.locator('ion-refresher').first()).toBeAttached();
  await open('manager', 'payment');
  await isAtRest();
  await context.setOffline(true);
  await approval!.click();
  await expect(notice).toBeVisible();
  await bills!.click();
  await expect(notice).toHaveCount(0);
  await approval!.click();
  await reload.click();
  await expect(notice).toHaveCount(1);
  await expect(title(page)).toHaveText('Pagamentos');
  await context.setOffline(false);
  // The notice before it may still be on its way out.
  await Promise.all([page.waitForEvent('load'), reload.last().click()]);
  await expect(title(page)).toHaveText('Pagamentos');
  await approval!.click();
  await expect(page.getByRole('button', { name: 'Aprovar' }).first()).toBeVisible();

  // A part of a page that waits until it is needed.
  await open('resident', 'messages');
  await page.getByText('Chave com chaveiro azul').click();
  const emojis = page.getByRole('button', { name: 'Emojis' });
  await expect(emojis).toBeVisible();
  await isAtRest();
  await context.setOffline(true);
  await emojis.click();
  await expect(notice).toBeVisible();
});

test('without the code of notices one button offers to load the app anew', async ({ page, open, app }) => {
  const isOfNotices = (name: string) => readFileSync(`${app}/${name}`, 'utf8').includes('ionActionSheetWillPresent');
  const missing = readdirSync(app).filter(name => name.endsWith('.js') && isOfNotices(name));
  await page.route(
    ({ pathname }) => missing.includes(pathname.slice(1)),
    route => route.abort(),
  );
  const reload = page.getByRole('button', { name: 'Uma parte do aplicativo não foi carregada' });
  const openModal = (name: string) => page.evaluate(name => navigation.openModal(name).closed, name);
  await open('resident', 'faq');
  await expect(title(page)).toHaveText('Ajuda');
  await openModal('about');
  await expect(reload).toBeVisible();
  // Now that of the page too.
  missing.push(...readdirSync(app));
  await openModal('contract');
  await expect(reload).toHaveCount(1);
  missing.length = 0;
  await Promise.all([page.waitForEvent('load'), reload.click()]);
  await expect(title(page)).toHaveText('Ajuda');
  await expect(reload).toHaveCount(0);
});

// Whoever adds a page that can't do without a record says so in the page table.
const segments = Object.entries(pages).map(([name, { segment = name }]) => segment.replace(/:\w+/g, '1'));
for (let from = 0; from < segments.length; from += 25)
  test(`a URL opens each page, or the one below it: ${segments[from]} and on`, async ({ page, open }) => {
    test.setTimeout(240_000);
    await open('manager');
    await expect(title(page)).toContainText('Residencial');
    for (const segment of segments.slice(from, from + 25)) {
      await page.goto('about:blank');
      await page.goto(`/#/${segment}`);
      await expect(page.locator('ion-nav > .ion-page:visible').last(), segment).toBeVisible();
    }
  });
