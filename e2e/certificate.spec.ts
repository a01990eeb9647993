import { answer, choose, expect, opened, test } from './fixtures.ts';

test('a resident has a certificate issued and opens it', async ({ page, open, platform }) => {
  await open('resident', 'certificate');
  // A unit that is no more leaves the certificate without one.
  await expect(page.getByRole('button', { name: /^Certidão negativa de débitos condominiais/ })).toBeVisible();
  await page.getByRole('button', { name: 'Emitir certidão' }).click();

  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Revise o formulário');
  await expect(page.getByText('Campo obrigatório.').filter({ visible: true })).toBeVisible();
  await choose(page, 'Apartamento', '32 - Torre Ipê');
  platform.fail('POST certificate', { status: 422, body: { code: 422, description: 'Há débitos em aberto.' } });
  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Há débitos em aberto.');
  platform.mend('POST certificate');
  // It is there, whether or not the list can be loaded after it.
  platform.fail('GET certificate', { status: 0 });
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText('Certificado emitido com sucesso.')).toBeVisible();
  expect(platform.sent('POST certificate').at(-1)).toMatchObject({
    path: 'certificate?id_portal=1',
    body: { id_unit: 1106 },
  });

  const today = new Date().toLocaleDateString('pt-BR', { day: '2-digit', month: '2-digit', year: 'numeric' });
  await page.getByText(`Emitido em: ${today}`).click();
  await page.getByRole('button', { name: 'Download' }).click();
  const file = await opened(page, () => answer(page, 'Arquivo gerado com sucesso', 'Abrir'));
  expect(file).toContain('Certidão negativa de débitos condominiais 411.pdf');
});
