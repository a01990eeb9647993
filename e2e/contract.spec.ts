/*
 * Searches the contracts of a portal and opens their attachments as a resident. The queries sent
 * are compared as a whole, so a superfluous request fails the test as much as a missing one.
 * Attachments with personal data first ask for consent, and the count of file requests shows when
 * a download really began.
 */
import { answer, expect, test } from './fixtures.ts';

test('a search goes on among the archived contracts', async ({ page, open, platform }) => {
  await open('resident', 'contract');
  await expect(page.getByText('Manutenção dos elevadores')).toBeVisible();
  await page.getByRole('button', { name: 'Pesquisar' }).click();
  await page.getByRole('searchbox').fill('portaria');
  await expect(page.getByText('Manutenção dos elevadores')).toHaveCount(0);
  await expect(page.getByText('Portaria 24 horas')).toBeVisible();
  await page.getByRole('tab', { name: 'Arquivados' }).click();
  await expect(page.getByText('Portaria noturna')).toBeVisible();
  // `fill` sets the whole word at once, so one request is expected for it. The word then stays
  // when the tab changes, and only the archived list adds `status=closed`.
  expect(platform.sent('GET provider-contract').map(({ path }) => path.split('?')[1])).toEqual([
    'name=&page=1&id_portal=1',
    'name=portaria&page=1&id_portal=1',
    'name=portaria&status=closed&page=1&id_portal=1',
  ]);
});

test('an attachment with personal data opens once its reader agrees', async ({ page, open, platform }) => {
  await open('resident', 'contract');
  await page.getByText('Portaria 24 horas').click();
  await expect(page.getByText('R$ 31.450,50')).toBeVisible();
  const file = 'GET provider-contract/:id/file';
  await page.getByRole('button', { name: 'Baixar anexo' }).click();
  // Declining the notice must not send any request for the file.
  await answer(page, 'dados pessoais protegidos por lei', 'Cancelar');
  expect(platform.sent(file)).toEqual([]);
  await page.getByRole('button', { name: 'Baixar anexo' }).click();
  await answer(page, 'dados pessoais protegidos por lei', 'Confirmar');
  await answer(page, 'Arquivo gerado com sucesso', 'Cancelar');
  await page.getByRole('button', { name: 'Fechar' }).click();

  // Without personal data it opens at once; without an end or an attachment there is none to see.
  await page.getByText('Manutenção dos elevadores').click();
  await expect(page.getByText('Término da vigência')).toHaveCount(0);
  await page.getByRole('button', { name: 'Baixar anexo' }).click();
  await answer(page, 'Arquivo gerado com sucesso', 'Cancelar');
  // The count runs over the whole test: one request after the consent above and one for this
  // contract, none for the refusal.
  expect(platform.sent(file)).toHaveLength(2);
  await page.getByRole('button', { name: 'Fechar' }).click();
  await page.getByText('Jardinagem e poda').click();
  // Waits for the details first, since a count of 0 for the download button would also be met
  // before they had opened.
  await expect(page.getByText('Verde Perto Paisagismo').last()).toBeVisible();
  await expect(page.getByRole('button', { name: 'Baixar anexo' })).toHaveCount(0);
});
