/*
 * Follows overdue amounts from the report of the whole condominium to a unit, to one of its bills
 * and to the accounts within that bill. The list of a unit's bills and a single bill come through
 * the same route, so failing or holding `bills` affects whichever is asked for next. Each test
 * therefore sets the route just before the step it is meant for. The later tests cover answers
 * that come late and records with missing fields.
 */
import type { Page } from '@playwright/test';
import { answer, expect, test } from './fixtures.ts';

const bills = 'GET portal/:id/report/overdue/:key';
const row = (page: Page, text: string) => page.locator('q-list-row', { hasText: text });

test('a manager goes from what the condominium is owed down to one account of a bill', async ({
  page,
  open,
  platform,
}) => {
  await open('manager', 'financial-summary-overdue');
  // The chart is read through its text alternative. Names match in part, so the ranges after these
  // two are not compared.
  await expect(page.getByRole('img', { name: '1-5 dias: 5, 6-15 dias: 1,' })).toBeVisible();
  await expect(page.locator('dd')).toHaveText(['8', '17', 'R$ 16.102,34', 'R$ 16.690,37']);
  await expect(row(page, '52 - Torre Ipê')).toContainText('Original R$ 5.373,62');

  platform.fail(bills, { status: 0 });
  await row(page, '52 - Torre Ipê').getByRole('button').click();
  const unit = page.locator('financial-summary-overdue-unit-page');
  // The unit's sums appear although its bills could not be loaded, since they don't depend on that
  // request.
  await expect(unit.locator('dd')).toHaveText(['R$ 5.373,62', 'R$ 5.373,62', 'R$ 107,47', 'R$ 51,63', 'R$ 129,09']);
  await expect(unit.getByText('Ocorreu um erro ao se comunicar com o servidor')).toBeVisible();
  platform.mend(bills);
  await unit.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(unit.locator('q-list-row')).toHaveCount(6);

  platform.fail(bills, { status: 0 });
  await row(page, 'Cobrança: 111001').getByRole('button').click();
  await answer(page, 'Ocorreu um erro ao se comunicar com o servidor');
  platform.mend(bills);
  const bill = page.locator('financial-summary-overdue-collection-page');
  // Counted after the failed attempts, so that only the openings in the loop below add to it.
  const asked = platform.sent(bills).length;
  const { billing_serie } = platform.data.financialSummaryOverdue.find(({ billing }) => billing === 111001)!;
  for (let i = 0; i < 2; i++) {
    // A double click must open one page, and the second round must do without a request. Four
    // clicks thus add just one to the count.
    await row(page, 'Cobrança: 111001').getByRole('button').dblclick();
    await expect(bill).toHaveCount(1);
    await expect(bill.getByText(billing_serie!)).toBeVisible();
    const lines = bill.locator('ion-accordion');
    await expect(lines.nth(0).locator('dl')).toBeHidden();
    await lines.nth(0).getByText('Taxa condominial').click();
    await expect(lines.nth(0).locator('dl')).toBeVisible();
    await lines.nth(1).getByText('Fundo de reserva').click();
    // Opening the second line closes the first: one account is unfolded at a time.
    await expect(lines.nth(0).locator('dl')).toBeHidden();
    await expect(lines.nth(1).locator('dl')).toBeVisible();
    await expect(lines.nth(1).locator('dd')).toHaveText(['R$ 68,00', 'R$ 68,00', 'R$ 1,36']);
    await bill.getByRole('button', { name: 'Fechar' }).click();
    await expect(bill).toHaveCount(0);
  }
  expect(platform.sent(bills)).toHaveLength(asked + 1);
});

test('a bill that comes late does not open over another page', async ({ page, open, platform }) => {
  await open('manager', 'financial-summary-overdue');
  await row(page, '52 - Torre Ipê').getByRole('button').click();
  await expect(row(page, 'Cobrança: 111001')).toBeVisible();
  // Held only after the unit's bills are in sight, as the same route delivers them.
  const release = platform.hold(bills);
  await row(page, 'Cobrança: 111001').getByRole('button').click();
  await expect(page.getByText('Aguarde')).toBeVisible();
  // As a tapped notification does.
  await page.evaluate("navigation.setRoot('about')");
  // The unit's page has to be gone before the release, or the answer would not count as late.
  await expect(page.locator('financial-summary-overdue-unit-page')).toHaveCount(0);
  release();
  await expect(page.getByText('Aguarde')).toHaveCount(0);
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('units and bills with gaps in their records show what there is', async ({ page, open, platform }) => {
  const report = 'GET portal/:id/report/overdue';
  // The slash in the id tests the encoding of the address, and the amounts are zero as text and
  // null, neither of which gives the row a line.
  const unit = { unique_id: 'a/b', division: 'Bloco A', unit: '1', amount: '0.00', amount_principal: null };
  platform.fail(report, { status: 200, body: { amounts: {}, units: [unit, {}] } });
  platform.fail(bills, { status: 200, body: { billing_series: [{ billing: 7, due_date: '2021-03-05', amount: 0 }] } });
  await open('manager', 'financial-summary-overdue');
  await expect(page.getByRole('img', { name: '90+ dias: 0' })).toBeVisible();
  await expect(page.locator('dd')).toHaveCount(0);
  await expect(row(page, '1 - Bloco A').locator('p')).toHaveText(['1 - Bloco A', 'Cobranças']);
  // The empty record in the report gets no row.
  await expect(page.locator('q-list-row')).toHaveCount(1);
  await row(page, '1 - Bloco A').getByRole('button').click();
  // Unlike the unit's "0.00", the bill's numeric 0 is shown, as R$ 0,00. The date 2021-03-05 turns
  // into 05/03/2021.
  await expect(row(page, 'Cobrança: 7').locator('p')).toHaveText([
    'Vencimento: 05/03/2021',
    'Cobrança: 7',
    'Original: R$ 0,00',
  ]);
  await expect(page.locator('overdue-charges dd')).toHaveCount(0);
  // An answer without a body must still open the bill, with its heading for the accounts.
  platform.fail(bills, { status: 204 });
  await row(page, 'Cobrança: 7').getByRole('button').click();
  await expect(page.getByText('Contas')).toBeVisible();
  // The key joins the unit's id and the bill's number, `a/b` and 7, with an underscore. The slash
  // is sent as `%2F`, so the key remains one part of the path.
  expect(platform.sent(bills).at(-1)!.path).toBe('portal/1/report/overdue/a%2Fb_7');
});
