import { answer, expect, test } from './fixtures.ts';

test('a resident confirms that a parcel has been picked up', async ({ page, open, platform }) => {
  await open('resident', 'package');
  await page.getByText('Livraria Horizonte').first().click();
  platform.fail('PATCH package/deliver', { status: 422, body: { code: 422, description: 'Já foi entregue.' } });
  await page.getByRole('button', { name: 'Já recebi' }).click();
  await answer(page, 'Ao confirmar', 'Confirmar');
  await answer(page, 'Já foi entregue.');
  platform.mend('PATCH package/deliver');
  await page.getByRole('button', { name: 'Já recebi' }).click();
  await answer(page, 'Ao confirmar', 'Confirmar');
  await expect(page.getByText('Recebido com sucesso')).toBeVisible();
  await expect(page.getByText('Livraria Horizonte')).toHaveCount(0);
  await page.getByRole('tab', { name: 'Entregue' }).click();
  await expect(page.getByText('Livraria Horizonte').first()).toBeVisible();
});
