/*
 * Drives the billing page in a browser and checks what it shows, what it copies or opens, and
 * which requests reach the platform. A test first changes platform.data, then calls open, since
 * the page shows only what it loads from there. nameSlips gives slips distinct series, by which
 * row and tap find them again. Failures and delays are set with fail or hold before the step that
 * sends the request, and end with mend or with the function that hold returns.
 */
import type { Page } from '@playwright/test';
import dayjs from 'dayjs';
import type { Platform } from '../platform/platform.ts';
import { answer, answerElsewhere, choose, expect, hide, opened, test } from './fixtures.ts';

/** Makes the resident's slips known by their series, and gives them in the order of the page. */
function nameSlips({ data }: Platform, ...series: string[]) {
  // filter makes a new array of the same objects, so the renaming here, and what a test changes in
  // a slip later, reaches the platform's data.
  const slips = data.billing.filter(({ id_unit }) => id_unit === 1106);
  // With more names than slips the assignment throws and the test stops here; with fewer, the
  // remaining slips keep their series.
  series.forEach((name, i) => (slips[i]!.billing_serie = name));
  return slips;
}

/**
 * hasText finds parts of a text and ignores case: 'Pago' would fit both 'Pago 1' and 'Pago 2'. A
 * text must fit one row only.
 */
const row = (page: Page, text: string) => page.locator('q-list-row', { hasText: text });
/**
 * Without a button name the first button of the row is tapped. A name may be a part, so 'Enviar
 * boleto' finds 'Enviar boleto por e-mail'.
 */
const tap = (page: Page, text: string, button?: string) =>
  row(page, text)
    .getByRole('button', button ? { name: button } : undefined)
    .first()
    .click();

test('a resident copies the line of a slip right after opening the app', async ({ page, open, platform }) => {
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  const [slip] = nameSlips(platform, 'Dezembro');
  await open('resident');
  await page.getByRole('tab', { name: 'Boletos' }).click();
  await tap(page, 'Dezembro', 'Copiar');
  await expect(page.getByText('Copiado com sucesso!')).toBeVisible();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(slip!.digitable_line);

  // Where the phone does not let it, the line can be marked, and copied by hand.
  await page.evaluate(() => void (navigator.clipboard.writeText = () => Promise.reject(new Error('Not allowed'))));
  await tap(page, 'Dezembro', 'Copiar');
  // Three clicks mark the whole paragraph. Without a position Playwright would click the middle of
  // the element, which need not lie on the text.
  await page.locator('ion-alert .alert-message').click({ clickCount: 3, position: { x: 40, y: 10 } });
  expect(await page.evaluate(() => getSelection()!.toString().trim())).toBe(slip!.digitable_line);
  await answer(page, slip!.digitable_line!, 'Fechar');

  // The app has lain in the background for a night.
  slip!.billing_serie = 'Janeiro';
  // The clock moves on while the page is hidden, so it wakes up on another day. The new series is
  // only in the platform's data, so seeing it proves a fresh load.
  await hide(page, true);
  // setFixedTime changes only what Date tells; timers run on, so the page can go on loading.
  await page.clock.setFixedTime(dayjs().add(1, 'day').toDate());
  await hide(page, false);
  await expect(row(page, 'Janeiro')).toBeVisible();
});

test('a slip offers what can be done with it, and says first what speaks against paying it', async ({
  page,
  open,
  platform,
  context,
}) => {
  await answerElsewhere(context);
  // Each name goes to the slip at the same place, so the third, 'Anotado', is the slips[2] that
  // gets the annotation.
  const slips = nameSlips(
    platform,
    'Aberto',
    'Acordo',
    'Anotado',
    'Vencido',
    'Sem banco',
    'Pago 1',
    'Pago 2',
    'Cancelado',
  );
  // Its buttons stay within reach.
  slips[2]!.annotation = 'O valor deste boleto será revisto. '.repeat(40);
  await open('resident', 'billing');
  for (const [text, buttons] of [
    ['Aberto', ['Enviar boleto por e-mail', 'Copiar']],
    ['Acordo', ['Copiar']],
    ['Vencido', ['Copiar']],
    ['Pago 1', []],
    ['Cancelado', []],
  ] as const) {
    // This counts button elements only. What tap finds by its role in the row of 'Cancelado' is
    // not such an element, hence the count of 0 there.
    const labels = row(page, text).locator('button');
    // The exact count rules out further buttons, and is the whole check where the list of names is
    // empty.
    await expect(labels).toHaveCount(buttons.length);
    for (const name of buttons) await expect(row(page, text).getByRole('button', { name })).toBeVisible();
  }

  await tap(page, 'Anotado', 'Copiar');
  // The annotation is 35 characters repeated 40 times, so 1400 in all, and the alert must still be
  // answerable.
  await answer(page, 'O valor deste boleto será revisto.');
  await tap(page, 'Pago 2');
  await answer(page, 'Data de pagamento: ');
  await tap(page, 'Cancelado');
  const sheet = page.locator('ion-action-sheet');
  await expect(sheet).toContainText('Este boleto está cancelado');
  await expect(sheet.getByRole('button')).toHaveCount(0);
  // The sheet has no button, so a click beside it closes it. Click and check are repeated
  // together, and the short timeout lets a click without effect give way to the next one.
  await expect(async () => {
    await page.mouse.click(200, 20);
    await expect(sheet).toHaveCount(0, { timeout: 1000 });
  }).toPass();
  await tap(page, 'Sem banco');
  await expect(sheet.getByRole('button')).toHaveText(['Baixar boleto original']);
  await sheet.getByRole('button').click();
  expect(await opened(page, () => answer(page, 'Arquivo gerado com sucesso', 'Abrir'))).toContain('.pdf');

  await tap(page, 'Vencido');
  await page.getByRole('button', { name: 'Recalcular o boleto' }).click();
  const goOn = () => answer(page, 'Você será redirecionado para a página do banco cedente.', 'Continuar');
  // Any number will do for the slip, but id_portal=1 must end the address.
  expect(await opened(page, goOn)).toMatch(/\?boleto=\d+&id_portal=1$/);

  await page.getByRole('button', { name: 'Pesquisar' }).click();
  await page.getByPlaceholder('Pesquisar').fill('cancel');
  // 'Cancelado' was visible before the search too, so only the absence of 'Aberto' shows that the
  // list was filtered.
  await expect(row(page, 'Aberto')).toHaveCount(0);
  await expect(row(page, 'Cancelado')).toBeVisible();
});

test('a slip goes to any e-mail address, and what was typed stays until it has', async ({ page, open, platform }) => {
  const [slip] = nameSlips(platform, 'Aberto');
  await open('resident', 'billing');
  await tap(page, 'Aberto', 'Enviar boleto');
  const address = page.getByPlaceholder('E-mail');
  await expect(address).toHaveValue('ana@example.com');
  const send = async (email: string, reply: string, button?: string) => {
    await address.fill(email);
    // Without exact, 'Enviar' would also fit the list's button 'Enviar boleto por e-mail'.
    await page.getByRole('button', { name: 'Enviar', exact: true }).click();
    await answer(page, reply, button);
  };
  // The order matters: only a success closes the form, and the next address needs the field to be
  // there still.
  await send('marcelo@example', 'E-mail inválido');
  await expect(address).toHaveValue('marcelo@example');
  await send('cheia@example.com', 'Ocorreu um erro ao tentar enviar o e-mail.');
  await expect(address).toHaveValue('cheia@example.com');
  await send('marcelo+casa@example.com', 'E-mail enviado com sucesso', 'Fechar');
  await expect(address).toHaveCount(0);
  const sent = platform.sent('POST portal/:id/billing_unit/communicate').at(-1)!;
  // The path needs a base to be parsed. searchParams reads a bare plus sign as a space, so the
  // address below matches only if its plus was sent encoded.
  const { searchParams } = new URL(sent.path, platform.url);
  expect(Object.fromEntries(searchParams)).toEqual({
    id_portal: '1',
    idBillingUnit: String(slip!.id_billing_unit),
    email: 'marcelo+casa@example.com',
  });
});

test('a manager sees the slips of the chosen unit, and of no other', async ({ page, open, platform }) => {
  // A tower without units, needed for the last choice of this test; it has to exist before the
  // towers are loaded.
  platform.data.portals[0]!.divisions.push({ id_division: 19, name: 'Torre Nova', units: [] });
  platform.fail('GET portal/:id/division', { status: 500 });
  await open('manager', 'billing');
  // A trial click waits until the button could be clicked but doesn't click it, so the failure is
  // known to have shown before it is mended.
  await page.getByRole('button', { name: 'Tentar novamente' }).click({ trial: true });
  platform.mend('GET portal/:id/division');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await choose(page, 'Torre', 'Torre Ipê');
  const releaseFirst = platform.hold('GET billing_unit');
  await choose(page, 'Apartamento', '11');
  // The request for unit 11 must have left before the second hold is set, so that each hold has
  // its own request.
  await expect.poll(() => platform.sent('GET billing_unit')).toHaveLength(1);
  const releaseSecond = platform.hold('GET billing_unit');
  await choose(page, 'Apartamento', '32');
  // The answers come in reverse: first that for 32, then the outdated one for 11, which must not
  // take its place.
  releaseSecond();
  await expect(page.getByText('32 - Torre Ipê')).toBeVisible();
  releaseFirst();
  await page.getByRole('tab', { name: 'Histórico' }).click();
  await expect(page.getByRole('button', { name: 'Apartamento, 32 - Torre Ipê' })).toBeVisible();
  await expect(page.locator('q-list-row').first()).toBeVisible();
  await page.getByRole('tab', { name: 'Boletos' }).click();

  await choose(page, 'Torre', 'Torre Jacarandá');
  // Another tower drops the chosen unit and its slips, even though this tower has a unit 32 as
  // well.
  await expect(page.locator('q-list-row')).toHaveCount(0);
  platform.fail('GET billing_unit', { status: 0 });
  await choose(page, 'Apartamento', '32');
  await expect(page.getByText('Ocorreu um erro ao se comunicar com o servidor.')).toBeVisible();
  platform.mend('GET billing_unit');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByText('32 - Torre Jacarandá')).toBeVisible();
  await choose(page, 'Torre', 'Torre Nova');
  await answer(page, 'Torre não possui Apartamento', 'Cancelar');
  await expect(page.locator('q-list-row')).toHaveCount(0);
});

test('the history goes back to the first day of a month, and shows what a slip is made of', async ({
  page,
  open,
  platform,
}) => {
  // Elsewhere it is January already.
  await page.clock.setFixedTime(new Date('2026-12-31T22:00:00-03:00'));
  const slips = nameSlips(platform, 'Aberto', 'Acordo', 'Pago');
  Object.assign(slips[2]!, { due_date: '2026-12-10', payment_date: '2026-12-09', amount: 1234.5 });
  await open('resident', 'billing');
  await page.getByRole('tab', { name: 'Histórico' }).click();
  await expect(row(page, 'Aberto')).toContainText('A vencer');
  const starts = () =>
    platform.sent('GET billing_unit').map(({ path }) => new URL(path, platform.url).searchParams.get('start_date'));
  // The slips are asked for without a start, the history from July, five months before December.
  // Counted from January, the same span would start in August.
  expect(starts()).toEqual([null, '2026-07-01']);
  await tap(page, 'Pago');
  const view = page.locator('billing-view-page');
  // The date has no time of day. Read as midnight UTC, it would turn into 08/12/2026 in a zone
  // behind UTC.
  await expect(view.getByText('09/12/2026')).toBeVisible();
  await expect(view.getByText('R$ 1.234,50')).toBeVisible();
  await expect(view.getByText('R$ -15,50')).toBeVisible();

  // Who may look at all units has maybe just come from another one.
  platform.fail('POST config', { status: 200, body: { billing: { has_history: true, has_manager_access: true } } });
  await open('resident', 'billing');
  await page.getByRole('tab', { name: 'Histórico' }).click();
  // The replaced config gives the resident the choice of a unit, and it must start with the
  // resident's own.
  await expect(page.getByRole('button', { name: 'Apartamento, 32 - Torre Ipê' })).toBeVisible();
});

test('who lives in several units chooses among these only', async ({ page, open, platform }) => {
  const { homes } = platform.data.members.find(({ id_user, id_portal }) => id_user === 1 && id_portal === 1)!;
  // The copy differs from the first home only in its two ids, and must be there before the page is
  // opened.
  homes.push({ ...homes[0]!, id_user_unit: 900, id_unit: 1203 });
  await open('resident', 'billing');
  await choose(page, 'Torre', 'Torre Jacarandá');
  await page.getByRole('button', { name: 'Apartamento' }).press('Enter');
  // This tower also has a unit 32, as the manager's test shows, so a lone 21 means that foreign
  // units are left out.
  await expect(page.getByRole('radio')).toHaveText(['21']);
  await page.getByRole('radio').click();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  await expect(page.getByText('21 - Torre Jacarandá')).toBeVisible();
});

test('a portal that has set up nothing has slips, and offers no other module by mistake', async ({
  page,
  open,
  platform,
}) => {
  // Here fail doesn't break the request but answers it with an empty list, where other tests give
  // an object with a key per module.
  platform.fail('POST config', { status: 200, body: [] });
  await open('resident', 'billing');
  await expect(page.getByText('32 - Torre Ipê')).toBeVisible();
  await expect(page.locator('q-list-row')).not.toHaveCount(0);
  for (const name of ['personnel-department', 'consumption-history']) {
    await open('resident', name);
    await expect(page.getByText('Você não possui acesso')).toBeVisible();
  }
});
