import { accounts } from '../platform/users.ts';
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
  await page.getByLabel('Nome').press('Enter');
  await page.getByRole('tab', { name: 'Mais informações' }).click();
  await page.getByRole('checkbox', { name: 'Sexta' }).click();
  await page.getByRole('checkbox', { name: 'Segunda' }).click();
  await page.getByLabel('CPF').fill('12345678909');
  platform.fail('POST gatekeeper', { status: 500 });
  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Ocorreu um erro');
  platform.mend('POST gatekeeper');
  platform.fail('GET gatekeeper', { status: 0 });
  await page.getByRole('button', { name: 'Enviar' }).click();
  // Without a way to share, the invitation can be copied. The form has gone, the list stays.
  await page.getByRole('button', { name: 'Copiar' }).click();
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
  await expect(rows.first()).toContainText('Tio Zé');
  platform.mend('GET gatekeeper');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();

  await rows.first().click();
  await page.getByRole('button', { name: 'Cancelar visitante' }).click();
  await answer(page, 'Você deseja cancelar essa visita?', 'Sim');
  // The notice leaves the round button free.
  await expect(async () => {
    const notice = (await page.locator('ion-toast .toast-wrapper', { hasText: 'cancelada' }).boundingBox())!;
    const { y } = (await page.locator('q-fab').boundingBox())!;
    expect(notice.y + notice.height).toBeLessThan(y);
  }).toPass({ timeout: 4000 });
  await expect(rows.filter({ hasText: 'Tio Zé' })).toHaveCount(0);
  await page.getByRole('tab', { name: 'Histórico' }).click();
  await expect(rows.filter({ hasText: 'Tio Zé' })).toContainText('Cancelado');
});

test('an authorisation is changed as it is now, and shows the change at once', async ({ page, open, platform }) => {
  const release = platform.hold('POST config');
  await open('manager', 'gatekeeper-list');
  release();
  const row = page.locator('q-list-row', { hasText: 'Otília' });
  await expect(row).toContainText('Ana Beatriz Souza (32 - Torre Ipê)');
  await row.click();
  const visit = platform.data.gatekeeper.find(({ visitor }) => visitor === 'Otília Souza')!;
  visit.observation = 'Tem a chave';
  const releaseForm = platform.hold('POST config');
  await page.getByRole('button', { name: 'Editar' }).click();
  releaseForm();
  const resident = page.getByRole('button', { name: /^Morador\b/ });
  await expect(resident).toContainText('Ana Beatriz Souza');
  await resident.click();
  await page.getByRole('button', { name: /^Marcelo Souza/ }).click();
  await page.getByRole('tab', { name: 'Mais informações' }).click();
  await expect(resident).toBeHidden();
  await page.getByRole('tab', { name: 'Dados do visitante' }).click();
  await expect(resident).toContainText('Marcelo Souza');
  await page.getByLabel('Nome').fill('Otília S. Souza');
  platform.fail('GET gatekeeper', { status: 0 });
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText('editada com sucesso')).toBeVisible();
  await expect(row).toContainText('Otília S. Souza');
  expect(platform.sent('PUT gatekeeper/:id/update')[0]!.body).toMatchObject({
    visitor: 'Otília S. Souza',
    duration: 'Permanent',
    prevision_hour: null,
    id_user_unit: 2,
    has_access_key: true,
    observation: 'Tem a chave',
  });

  platform.mend('GET gatekeeper');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await row.click();
  visit.date_canceled = '2026-01-31 10:00:00';
  await page.getByRole('button', { name: 'Editar' }).click();
  await answer(page, 'foi alterada ou encerrada', 'Fechar');
  await expect(row).toHaveCount(0);
});

test('who may not authorise visitors can still have them leave', async ({ page, open, platform }) => {
  platform.data.config[1]!['gatekeeper']!['has_access'] = false;
  await open('resident', 'gatekeeper-list');
  const row = page.locator('q-list-row', { hasText: 'Otília Souza' });
  await row.click();
  await page.getByRole('button', { name: 'Autorizar saída' }).click();
  platform.fail('GET gatekeeper', { status: 0 });
  await answer(page, 'Deseja confirmar saída', 'Confirmar');
  await page.getByRole('button', { name: 'Copiar' }).click();
  await expect(row).toContainText('Senha: ');
  await expect(page.getByRole('button', { name: 'Adicionar visitante' })).toHaveCount(0);

  platform.mend('GET gatekeeper');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  platform.lose('DELETE gatekeeper/:id');
  await row.click();
  await page.getByRole('button', { name: 'Cancelar visitante' }).click();
  await answer(page, 'Você deseja cancelar essa visita?', 'Sim');
  await answer(page, 'Ocorreu um erro');
  await expect(row).toHaveCount(0);
});

for (const shown of ['Otília Souza', 'Você não possui nenhuma pessoa autorizada'])
  test(`once the connection is back visitors can be added again: ${shown}`, async ({ page, open, platform }) => {
    if (!shown.startsWith('Otília')) platform.data.gatekeeper.length = 0;
    const requests = ['POST config', 'GET gatekeeper'];
    for (const request of requests) platform.fail(request, { status: 0 });
    await open('resident', 'gatekeeper-list');
    await expect(page.getByText('Ocorreu um erro')).toBeVisible();
    for (const request of requests) platform.mend(request);
    await page.getByRole('button', { name: 'Tentar novamente' }).click();
    await expect(page.getByText(shown)).toBeVisible();
    const add = page.getByRole('button', { name: 'Adicionar visitante' });
    await expect(add).toBeVisible();
    // Next time it is known from the start.
    const release = platform.hold('POST config');
    await page.reload();
    await expect(add).toBeVisible();
    release();
  });

test('a visitor gets a password to leave', async ({ page, open, platform }) => {
  // The gatekeeper lives in the building, too.
  const { members } = platform.data;
  const member = members.find(({ id_user, id_portal }) => id_user === accounts.gatekeeper && id_portal === 1)!;
  member.homes.push({ ...members[0]!.homes[0]!, id_user_unit: 99, id_unit: 1108 });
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
  await page.getByRole('button', { name: 'Copiar' }).click();
  await expect(page.getByText('Pessoa autorizada foi cadastrada com sucesso.')).toBeVisible();
  expect(platform.sent('POST gatekeeper/exit')[0]!.body).toEqual({
    visitor: 'Caio',
    visitant_type: 'Visitant',
    id_user_unit: 1,
  });
});
