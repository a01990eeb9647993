import { answer, expect, test } from './fixtures.ts';

test('a resident confirms that a parcel has been picked up', async ({ page, open, platform }) => {
  await open('resident', 'package');
  await page.getByText('Livraria Horizonte').first().click();
  platform.fail('PATCH package/deliver', { status: 422, body: { code: 422, description: 'Já foi entregue.' } });
  await page.getByRole('button', { name: 'Já recebi' }).click();
  await answer(page, 'Ao confirmar', 'Confirmar');
  await answer(page, 'Já foi entregue.');
  platform.mend('PATCH package/deliver');
  // What the platform has confirmed stays so when the connection is lost right after it.
  platform.fail('GET package/todeliver', { status: 0 });
  await page.getByRole('button', { name: 'Já recebi' }).click();
  await answer(page, 'Ao confirmar', 'Confirmar');
  await expect(page.getByText('Recebido com sucesso')).toBeVisible();
  await expect(page.getByText('Livraria Horizonte')).toHaveCount(0);
  const retry = page.getByRole('button', { name: 'Tentar novamente' });
  await expect(retry).toBeVisible();
  platform.mend('GET package/todeliver');
  const rows = page.waitForResponse(/package\/todeliver/);
  await retry.click();
  await rows;

  platform.data.packages.find(({ sender }) => sender === 'Correios')!.delivered_at = '2026-01-31 10:00:00';
  // That the user may say so is known from the last parcel.
  const release = platform.hold('POST config');
  await page.getByText('Correios').first().click();
  await page.getByRole('button', { name: 'Já recebi' }).click();
  release();
  await answer(page, 'Ao confirmar', 'Confirmar');
  await answer(page, 'já foi entregue');
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(page.getByText('Correios')).toHaveCount(0);

  await page.getByRole('tab', { name: 'Entregue' }).click();
  await expect(page.getByText('Livraria Horizonte').first()).toBeVisible();
});

test('the gate reads whom a parcel is for, and can copy its code', async ({ page, open }) => {
  await open('gatekeeper', 'package');
  const row = page.locator('q-list-row', { hasText: 'Mercado Central' });
  await expect(row).toContainText('Ana Beatriz Souza (32 - Torre Ipê)');
  await row.click();
  await page.getByText('730518').dblclick();
  expect(await page.evaluate(() => getSelection()?.toString())).toBe('730518');
});
