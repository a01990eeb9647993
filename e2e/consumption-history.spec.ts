/*
 * Walks through the consumption history year by year and checks the titles, charts, readings and
 * requests on the way. Years are reckoned from the current date, so the expectations move along
 * with the calendar. The `platform` fixture can hold back or refuse the answer for one year, which
 * shows the page between two states. The last test covers those who have no access or no unit.
 */
import { expect, test } from './fixtures.ts';

const data = 'GET portal/:id/consumption';
const year = new Date().getFullYear();

test('a resident follows the own meters through the years', async ({ page, open, platform }) => {
  await open('resident', 'consumption-history');
  // Both buttons come from one `map` over their names; the type of an element may include
  // undefined, hence the `!` at each use.
  const [previous, next] = ['Ano anterior', 'Próximo ano'].map(name => page.getByRole('button', { name }));
  const title = (text: string) => expect(page.getByText(text, { exact: true }).first()).toBeVisible();
  await title(`${year - 1} / ${year}`);
  await expect(next!).toBeDisabled();
  await expect(page.locator('canvas')).toHaveCount(2);

  // Until `release` is called the next answer is held back. In 2026 the title goes from '2025 /
  // 2026' to '2025' while waiting, with no chart and no further step back, and then to '2024 /
  // 2025'.
  const release = platform.hold(data);
  await previous!.click();
  await title(`${year - 1}`);
  await expect(page.locator('canvas')).toHaveCount(0);
  await expect(previous!).toBeDisabled();
  release();
  await title(`${year - 2} / ${year - 1}`);
  platform.fail(data, { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await previous!.click();
  await expect(page.getByText('Fora do ar')).toBeVisible();
  platform.mend(data);
  // The retry has to load the year that failed, not the one shown before it: in 2026 it ends at
  // '2023 / 2024'.
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await title(`${year - 3} / ${year - 2}`);
  await previous!.click();
  await title(`${year - 4} / ${year - 3}`);
  await previous!.click();
  // The oldest year stands alone in the title, and the way back ends there: in 2026 that is
  // '2022'.
  await title(`${year - 4}`);
  await expect(page.getByText('Água')).toBeVisible();
  await expect(previous!).toBeDisabled();
  await expect(next!).toBeEnabled();
  expect(platform.sent(data).at(-1)!.path).toBe(`portal/1/consumption?year=${year - 4}&id_unit=1106`);

  await page.getByRole('button', { name: 'Voltar' }).click();
  await expect(page.getByRole('button', { name: 'Histórico de consumo' })).toBeVisible();
});

test('a year without data leads to the one before, with its readings and photos', async ({ page, open }) => {
  await open('manager', 'consumption-history');
  await page.getByText('22 - Torre Ipê').click();
  await expect(page.getByText('Nenhum dado encontrado')).toBeVisible();
  await page.getByRole('button', { name: 'Ano anterior' }).click();
  await page.getByRole('tab', { name: 'Lista' }).click();
  await page.getByRole('button', { name: 'Gás' }).click();
  // Goes one year back and forth again. The row below is looked up without choosing the list anew,
  // so that choice has to survive the change of year.
  await page.getByRole('button', { name: 'Ano anterior' }).click();
  await page.getByRole('button', { name: 'Próximo ano' }).click();
  const row = page.getByRole('row', { name: 'Jan' });
  // Expects Brazilian notation, such as '1.234,567' for the reading, '8,90' for an amount and
  // 01/02 for the date in the row of January.
  await expect(row).toHaveText(/\d\.\d{3},\d{3}.*\d,\d{2}.*01\/02\/\d{4}/);
  await row.getByRole('button').click();
  await expect(page.getByAltText(`${year - 1}-Jan`)).toBeVisible();
});

test('who has no access, or no unit, is told so', async ({ page, open, platform }) => {
  await open('gatekeeper', 'consumption-history');
  await expect(page.getByText('Você não possui acesso a este módulo')).toBeVisible();
  // Has to be set before the next `open`, so that the page already loads with access but without
  // units.
  platform.data.config[1]!['consumption_history'] = { has_access: true, units: [] };
  await open('resident', 'consumption-history');
  await expect(page.getByText('Para isso é preciso ter uma unidade neste condomínio.')).toBeVisible();
  // Neither of the two visits may ask for consumption data.
  expect(platform.sent(data)).toHaveLength(0);
});
