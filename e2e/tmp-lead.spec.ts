/*
 * Takes a manager through the messages list, into one message and back, then into the first row,
 * and saves a screenshot at each stop without asserting anything.
 */
import { test } from './fixtures.ts';
test('shots', async ({ page, open }) => {
  const s = async (n: string) => { await page.waitForTimeout(1200); await page.screenshot({ path: `/tmp/lead/${n}.png` }); };
  await open('manager', 'messages'); await s('inbox');
  await page.getByText('Vazamento').first().click(); await s('message');
  await page.getByRole('button', { name: 'Voltar' }).last().click(); await page.waitForTimeout(600);
  const rows = page.locator('messages-page q-list-row, q-list-row');
  await rows.nth(0).click(); await s('first');
});
