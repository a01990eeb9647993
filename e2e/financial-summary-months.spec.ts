/*
 * Checks the list of months: which year and divisions it asks for, how a month opens, and how the
 * books are brought up to date. The tests choose in the page as a user would, then compare the
 * queries that the simulated platform received, since a wrong year or division would show there
 * first. Some answers are replaced through `fail` with status 200, which makes it a way to hand
 * out any body, not just errors.
 */
import { years } from '../platform/financial-summary-ledger.ts';
import { answer, choose, expect, test } from './fixtures.ts';

/** The app's own, as its local build offers it. */
declare const navigation: { setRoot(name: string): Promise<unknown> };

/**
 * The ledger lists its three years from newest to oldest.
 */
const [newest, last, first] = years as [number, number, number];
const books = 'portal/:id/general_ledger_transaction';
test('the months follow the year and the divisions that the user chooses', async ({ page, open, platform }) => {
  const months = `GET ${books}/realize_by_month`;
  // Only the query is kept, in the order of the requests, so repeated and superfluous ones show
  // too.
  const asked = () => platform.sent(months).map(({ path }) => path.split('?')[1]);
  await open('resident', 'financial-summary-revenue-expenses');
  await expect(page.getByRole('button', { name: /^JAN Receita R\$ [\d.,]+ Despesa R\$ [\d.,]+$/ })).toBeVisible();
  await page.getByRole('button', { name: 'Divisões Todas' }).click();
  const all = page.getByRole('checkbox', { name: 'Marcar/desmarcar todos' });
  // All divisions are marked at first, so one click clears them, and confirming an empty choice is
  // refused.
  await all.click();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  await answer(page, 'Selecione uma opção');
  await page.getByRole('checkbox', { name: 'Garagem' }).click();
  await page.getByRole('checkbox', { name: 'Torre Ipê' }).click();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  // Garagem was marked first, yet the label keeps the order of the list, as does the query with
  // `11,13`.
  const divisions = page.getByRole('button', { name: 'Divisões Torre Ipê, Garagem' });
  await divisions.click();
  await expect(all).not.toBeChecked();
  await expect(page.getByRole('checkbox', { checked: true })).toHaveText(['Torre Ipê', 'Garagem']);
  // Going back closes the choice without confirming it, and the divisions stay as they were.
  await page.goBack();
  await expect(all).toHaveCount(0);
  await expect(divisions).toBeVisible();

  // The books begin in March, when there was one division.
  await choose(page, 'Ano', String(first));
  await expect(page.getByRole('button', { name: /^(JAN|FEV) |^Divisões/ })).toHaveCount(0);
  await expect(page.getByRole('button', { name: /^MAR / })).toBeVisible();
  // The refused empty choice asked for nothing. For the first year the two chosen divisions are
  // dropped, so its query has an empty `idDivision`.
  expect(asked()).toEqual([
    `idDivision=&year=${newest}`,
    `idDivision=11%2C13&year=${newest}`,
    `idDivision=11%2C13&year=${newest}`,
    `idDivision=&year=${first}`,
  ]);
  await page.getByRole('button', { name: /^MAR / }).click();
  await page.getByRole('button', { name: /^Pequenas compras/ }).click();
  // With a single division in that year, the postings are asked for by its number, although the
  // query for the months left it empty.
  await expect.poll(() => platform.sent(`GET ${books}/list_transactions`)[0]?.path).toContain('&id_divisions=11&');
});

test('the books open at their newest year, also when it has begun since the last visit', async ({
  page,
  open,
  platform,
}) => {
  await open('resident', 'financial-summary-revenue-expenses');
  await expect(page.getByRole('button', { name: `Ano, ${newest}` })).toBeVisible();
  platform.fail(`GET ${books}/list_postings_years`, {
    status: 200,
    body: [newest + 1, newest].map(text => ({ text: String(text) })),
  });
  // The page is built anew without reloading the app, so anything kept in memory since the first
  // visit is still there and must not hide the new year.
  await page.evaluate(() => navigation.setRoot('financial-summary-revenue-expenses'));
  await expect(page.getByRole('button', { name: `Ano, ${newest + 1}` })).toBeVisible();
});

test('a month without groups asks for them, and opens once for a user who still waits', async ({
  page,
  open,
  platform,
}) => {
  const groups = `GET ${books}/groups_realize_by_month`;
  const march = page.getByRole('button', { name: /^MAR / });
  const opened = page.getByRole('heading', { name: `março ${last}` });
  await open('resident', 'financial-summary-revenue-expenses', undefined, 2);
  await page.getByRole('button', { name: 'Continuar' }).click();
  await choose(page, 'Ano', String(last));

  // The status says success and only the body says otherwise, so the app has to look at the body.
  platform.fail(groups, { status: 200, body: { success: false } });
  await march.click();
  await answer(page, 'Ocorreu um erro ao tentar buscar os dados disponíveis.', 'Fechar');
  platform.mend(groups);
  let release = platform.hold(groups);
  // Both clicks fall while the answer is held. Going back once must then leave no month open,
  // which proves that only one was opened.
  await march.dblclick();
  release();
  await expect(opened).toBeVisible();
  await page.goBack();
  await expect(opened).toHaveCount(0);
  await march.click();
  await expect(opened).toBeVisible();
  await page.goBack();
  // The failed request and the held one: opening March again uses the groups already received.
  expect(platform.sent(groups)).toHaveLength(2);

  release = platform.hold(groups);
  await page.getByRole('button', { name: /^ABR / }).click();
  await expect(page.getByText('Aguarde...')).toBeVisible();
  // The user leaves while April is awaited. The late answer must clear the waiting notice and open
  // nothing over the new page.
  await page.evaluate(() => navigation.setRoot('faq'));
  release();
  await expect(page.getByText('Aguarde...')).toHaveCount(0);
  await expect(page.getByRole('heading', { name: 'Ajuda' })).toBeVisible();
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('groups that are asked for are those of all divisions, and so are their total and postings', async ({
  page,
  open,
  platform,
}) => {
  // Set before the page opens, so that it is in force from the first request.
  platform.data.config[1]!['budget']!['has_real_time_revenue_expense'] = true;
  await open('resident', 'financial-summary-revenue-expenses');
  await page.getByRole('button', { name: 'Divisões Todas' }).click();
  await page.getByRole('checkbox', { name: 'Garagem' }).click();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  await page.getByRole('button', { name: /^JAN / }).click();
  const month = page.locator('financial-summary-group-view-page').last();
  await expect(month.getByText('Todas as divisões')).toBeVisible();
  const shares = month.locator('q-ledger-groups strong');
  await expect(shares).toHaveCount(6);
  // "12,5%" becomes "12.5%", and `parseFloat` stops at the sign and gives 12.5.
  const parts = (await shares.allTextContents()).map(share => parseFloat(share.replace(',', '.')));
  // The sum may be off by less than 0.05. Groups of all divisions measured against the total of
  // Garagem alone would miss 100.
  expect(parts.reduce((sum, part) => sum + part)).toBeCloseTo(100, 1);

  await page.getByRole('button', { name: /^Pequenas compras/ }).click();
  await expect(month.getByText('Todas as divisões')).toBeVisible();
  await expect.poll(() => platform.sent(`GET ${books}/list_transactions`)[0]?.path).toContain('&id_divisions=&');
});

test('the management has the books brought up to date', async ({ page, open, platform }) => {
  const update = `POST ${books}/update_integration`;
  const date = page.getByText('Atualizado em: ');
  await open('manager', 'financial-summary-revenue-expenses');
  await expect(date).toBeVisible();
  const before = await date.textContent();
  // The first error has a message of its own, any other such as "Busy" gets the general one, and
  // `undefined` stands for the platform's regular answer.
  for (const [body, message] of [
    [{ success: false, error: 'Update not available!' }, 'Esta funcionalidade ainda não está liberada'],
    [{ success: false, error: 'Busy' }, 'Não foi possível atualizar!'],
    [undefined, 'Aguarde alguns minutos'],
  ] as const) {
    if (body) platform.fail(update, { status: 200, body });
    else platform.mend(update);
    await page.getByRole('button', { name: 'Atualizar' }).click();
    await answer(page, 'Tem certeza que deseja atualizar a integração?', 'Confirmar');
    // Checked while the message is still open: a refused update must leave the date alone.
    if (body) await expect(date).toHaveText(before!);
    await answer(page, message, 'Confirmar');
  }
  await expect(date).not.toHaveText(before!);
});
