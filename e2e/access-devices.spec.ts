import { answer, choose, expect, test } from './fixtures.ts';

test('a resident asks for a tag and cancels the request', async ({ page, open, platform }) => {
  const { homes } = platform.data.members.find(({ id_user }) => id_user === 1)!;
  homes.push({ ...homes[0]!, id_user_unit: 9999, id_unit: 1206 });
  await open('resident');
  await page.getByRole('button', { name: 'Solicitação de Tags' }).click();
  await expect(page.getByText('Ana Beatriz Souza - Tag chaveiro')).toBeVisible();
  await page.getByRole('button', { name: 'Nova Solicitação' }).click();
  await page.getByRole('radio', { name: 'Morador' }).click();
  await choose(page, 'Apartamento', '32 - Torre Ipê');
  await page.getByRole('button', { name: 'Pessoa' }).click();
  await page.getByRole('button', { name: /^Ana Beatriz Souza/ }).click();
  await choose(page, 'Tipo da chave', 'Tag pulseira');
  await expect(page.getByText('será cobrada a quantia de R$ 32,50 por Tag pulseira')).toBeVisible();
  await page.getByLabel('Horários de utilização').fill('Fins de semana');

  // Another holder begins anew.
  await page.getByRole('radio', { name: 'Pessoa autorizada' }).click();
  await expect(page.getByLabel('Horários de utilização')).toBeHidden();
  await page.getByRole('radio', { name: 'Morador' }).click();
  await choose(page, 'Apartamento', '32 - Torre Ipê');
  await page.getByRole('button', { name: 'Pessoa' }).click();
  await page.getByRole('button', { name: /^Ana Beatriz Souza/ }).click();
  await choose(page, 'Tipo da chave', 'Chave do bicicletário');
  await expect(page.getByText('será cobrada')).toBeHidden();
  await page.getByLabel('Horários de utilização').fill('Fins de semana');
  // What the platform has confirmed is shown, also when the list can't be loaded again.
  const LIST = 'GET access-device/request';
  platform.fail(LIST, { status: 0 });
  await page.getByRole('button', { name: 'Enviar' }).click();
  const notice = page.locator('ion-toast .toast-wrapper', { hasText: 'O pedido da chave foi enviado.' });
  await expect(notice).toBeVisible();
  // The next request need not wait until it has gone.
  const { y, height } = (await notice.boundingBox())!;
  expect(y + height).toBeLessThan((await page.locator('q-fab').boundingBox())!.y);
  expect(platform.sent('POST access-device/request')[0]!.body).toEqual({
    id_user: 1,
    id_visit_prevision: null,
    quantity: 1,
    id_type: 4,
    id_unit: 1106,
    complement: 'Fins de semana',
  });

  // Only what has been sent can still be called off.
  await expect(page.getByText('Ana Beatriz Souza - Chave do bicicletário')).toBeVisible();
  platform.mend(LIST);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await page.getByText('Ana Beatriz Souza - Chave do bicicletário').click();
  await expect(page.getByText('Situação')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Cancelar pedido' })).toHaveCount(0);
  // Who has only read is not asked to try anything again.
  const { length } = platform.sent(LIST);
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  expect(platform.sent(LIST)).toHaveLength(length);
  const sent = page.locator('q-list-row', { hasText: 'Enviada' });
  await sent.click();
  platform.fail('DELETE access-device/request/:id', {
    status: 422,
    body: { code: 422, description: 'Já foi entregue.' },
  });
  await page.getByRole('button', { name: 'Cancelar pedido' }).click();
  await answer(page, 'Você deseja cancelar', 'Sim');
  await answer(page, 'Já foi entregue.');
  platform.mend('DELETE access-device/request/:id');
  platform.fail(LIST, { status: 0 });
  await page.getByRole('button', { name: 'Cancelar pedido' }).click();
  await answer(page, 'Você deseja cancelar', 'Sim');
  await expect(page.locator('q-list-row', { hasText: 'Cancelada' })).toHaveCount(1);
  await expect(sent).toHaveCount(0);

  // Another one is cancelled, but the answer gets lost.
  platform.mend('GET access-device/request');
  platform.data.accessDevices.find(({ id_type }) => id_type === 4)!.status = 'sent';
  await page.reload();
  await sent.click();
  platform.lose('DELETE access-device/request/:id');
  await page.getByRole('button', { name: 'Cancelar pedido' }).click();
  await answer(page, 'Você deseja cancelar', 'Sim');
  await answer(page, 'Ocorreu um erro');
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(page.locator('q-list-row', { hasText: 'Cancelada' })).toHaveCount(2);
});

test('a manager asks for a tag for a resident', async ({ page, open, platform }) => {
  // Nobody needs the prices for that.
  platform.fail('GET access-device/types/portals', { status: 500 });
  const form = await open('manager', 'access-device-request-form', {});
  await page.getByRole('radio', { name: 'Morador' }).click();
  await choose(page, 'Apartamento', '32 - Torre Ipê');
  await page.getByRole('button', { name: 'Pessoa' }).click();
  await page.getByRole('button', { name: /^Ana Beatriz Souza/ }).click();
  await choose(page, 'Tipo da chave', 'Tag chaveiro');
  await page.getByLabel('Horários de utilização').fill('Fins de semana');
  await page.getByRole('button', { name: 'Enviar' }).click();
  expect(await form.result()).toMatchObject({ id_user: 1, id_unit: 1106 });
});

test('a supplier marks which keys have been delivered', async ({ page, open, platform }) => {
  await open('manager', 'access-device-dashboard');
  await expect(page.getByText('27', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: 'Visualização' }).click();
  const keys = page.getByRole('switch');
  await page.locator('.ahead').last().scrollIntoViewIfNeeded();
  await expect(keys).toHaveCount(27);

  const STATUS = 'PUT access-device/request/:id/status';
  platform.fail(STATUS, { status: 500 });
  await keys.first().click();
  await answer(page, 'Ocorreu um erro');
  await expect(keys.first()).not.toBeChecked();
  platform.mend(STATUS);
  await keys.first().click();
  await expect(page.getByText('Usuário foi informado que a chave foi entregue')).toBeVisible();
  await page.getByRole('button', { name: 'Observação da entrega' }).first().click();
  await page.getByPlaceholder('Observação da entrega').fill('Com o porteiro');
  platform.fail(STATUS, { status: 500 });
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Ocorreu um erro');
  platform.mend(STATUS);
  await page.getByRole('button', { name: 'Salvar' }).click();
  await expect(page.getByText('Observação adicionada com sucesso')).toBeVisible();
  expect(platform.sent(STATUS).at(-1)!.body).toEqual({
    status: 'sent',
    delivery_note: 'Com o porteiro',
  });

  // The next one is marked too, but the answer gets lost. Both can still be taken back.
  platform.lose(STATUS);
  await keys.nth(1).click();
  await answer(page, 'Ocorreu um erro');
  await expect(keys.nth(1)).toBeChecked();
  await expect(keys.first()).toBeChecked();

  platform.fail('GET access-device/request/portal', { status: 0 });
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(page.getByText('25', { exact: true })).toBeVisible();

  platform.mend('GET access-device/request/portal');
  await page.getByRole('button', { name: 'Pesquisar' }).click();
  await page.getByRole('searchbox').fill('Bosque');
  await expect(page.getByText('“Bosque”')).toBeVisible();
});
