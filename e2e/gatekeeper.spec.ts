import { answer, expect, test } from './fixtures.ts';

test('a resident authorises a visitor for a period, and sends the keys', async ({ page, open, platform }) => {
  await open('resident', 'gatekeeper');
  await page.getByRole('button', { name: 'Convidar visitantes' }).click();
  const rows = page.locator('q-list-row');
  await expect(rows.filter({ hasText: 'Família <b>Nakamura</b> & filhos' })).toContainText('Senha: 4821');
  await page.getByRole('button', { name: 'Adicionar visitante' }).click();
  await page.locator('ion-action-sheet').getByRole('button', { name: 'Adicionar visitante' }).click();

  await page.getByRole('radio', { name: 'Temporária' }).click();
  await page.getByLabel('Nome').fill('Tio Zé');
  await page.getByRole('tab', { name: 'Mais informações' }).click();
  await page.getByRole('checkbox', { name: 'Sexta' }).click();
  await page.getByRole('checkbox', { name: 'Segunda' }).click();
  await page.getByLabel('CPF').fill('12345678909');
  platform.fail('POST gatekeeper', { status: 500 });
  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Ocorreu um erro');
  platform.mend('POST gatekeeper');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText('Pessoa autorizada foi cadastrada com sucesso.')).toBeVisible();
  const bodies = platform.sent('POST gatekeeper').map(({ body }) => body);
  expect(bodies[1]).toEqual(bodies[0]);
  expect(bodies[0]).toMatchObject({
    visitor: 'Tio Zé',
    duration: 'Temporary',
    visitant_type: 'Visitant',
    recorrence: [2, 6],
    documents: { cpf: '123.456.789-09', rg: '', cnh: '' },
    id_user_unit: 1,
    has_access_key: true,
    type_mandatory_creditor: { cpf: 1 },
  });
  // Without a way to share, the invitation can be copied. The form has gone, the list stays.
  await page.getByRole('button', { name: 'Copiar' }).click();
  await expect(rows.first()).toContainText('Tio Zé');

  await rows.first().click();
  await page.getByRole('button', { name: 'Cancelar visitante' }).click();
  await answer(page, 'Você deseja cancelar essa visita?', 'Sim');
  await expect(rows.filter({ hasText: 'Tio Zé' })).toHaveCount(0);
  await page.getByRole('tab', { name: 'Histórico' }).click();
  await expect(rows.filter({ hasText: 'Tio Zé' })).toContainText('Cancelado');
});

test('an authorisation keeps what was not changed, and late answers wipe nothing', async ({ page, open, platform }) => {
  const release = platform.hold('POST config');
  await open('manager', 'gatekeeper-list');
  release();
  await page.getByText('Otília Souza').click();
  const releaseForm = platform.hold('POST config');
  await page.getByRole('button', { name: 'Editar' }).click();
  releaseForm();
  await expect(page.getByRole('button', { name: /^Morador\b/ })).toContainText('Ana Beatriz Souza');
  await page.getByLabel('Nome').fill('Otília S. Souza');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText('editada com sucesso')).toBeVisible();
  expect(platform.sent('PUT gatekeeper/:id/update')[0]!.body).toMatchObject({
    visitor: 'Otília S. Souza',
    duration: 'Permanent',
    prevision_hour: null,
    id_user_unit: 1,
    has_access_key: true,
  });
});

test('once the connection is back, visitors are shown and can be added again', async ({ page, open, platform }) => {
  const requests = ['POST config', 'GET gatekeeper'];
  for (const request of requests) platform.fail(request, { status: 0 });
  await open('resident', 'gatekeeper-list');
  await answer(page, 'Ocorreu um erro');
  for (const request of requests) platform.mend(request);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByText('Otília Souza')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Adicionar visitante' })).toBeVisible();
});

test('a visitor gets a password to leave', async ({ page, open, platform }) => {
  platform.fail('POST config', { status: 500 });
  const form = await open('gatekeeper', 'gatekeeper-form-out', {});
  await page.getByRole('button', { name: 'Tentar novamente' }).waitFor();
  platform.mend('POST config');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await page.getByLabel('Nome').fill('Caio');
  await page.getByRole('radio', { name: 'Visitante' }).click();
  await page.getByRole('button', { name: /^Morador\b/ }).click();
  await page.getByRole('button', { name: /^Ana Beatriz Souza/ }).click();
  await page.getByRole('button', { name: 'Enviar' }).click();
  await form.result();
  expect(platform.sent('POST gatekeeper/exit')[0]!.body).toEqual({
    visitor: 'Caio',
    visitant_type: 'Visitant',
    id_user_unit: 1,
  });
  await expect(page.getByRole('button', { name: 'Enviar via WhatsApp' })).toBeVisible();
});
