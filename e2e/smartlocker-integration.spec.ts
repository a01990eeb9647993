import { pick, rowOf } from './access-control-integration.ts';
import { answer, expect, test } from './fixtures.ts';

const relay = 'POST application/input-request/execute';

test('a manager pairs blocks and units with one of the portal’s locker systems', async ({ page, open, platform }) => {
  const { applications, accessControlIntegration } = platform.data;
  const [lockers] = applications.filter(({ id_install }) => id_install === 2);
  const other = { ...lockers!, id_install: 20, uuid: '20', application: { ...lockers!.application, name: 'Outro' } };
  const plain = { ...other, application: { ...other.application, name: 'Sem menu', configuration: undefined } };
  applications.push(plain, other);
  await open('manager', 'smartlocker-integration-index');
  await expect(page.locator('q-section h2')).toHaveText(['Armário Pronto', 'Outro']);
  await page.getByRole('button', { name: 'Estrutura' }).first().click();
  await expect(rowOf(page, 'Torre Jacarandá')).toContainText('Compatibilizar');
  // After a no the user goes on choosing.
  await rowOf(page, 'Torre Ipê').locator('.row').click();
  await page.locator('ion-modal').getByRole('button', { name: 'Criar nova divisão' }).click();
  await answer(page, 'Deseja realmente criar a divisão?', 'Cancelar');
  await page.locator('ion-modal').getByRole('button', { name: 'Fechar' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  for (const name of ['Garagem', 'Administração', 'Lojas']) {
    await rowOf(page, name).getByRole('button', { name: 'Cancelar' }).click();
  }
  await page.getByText('Envio automático').click();
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Processo finalizado!');

  await page.getByRole('tab', { name: 'Unidade' }).click();
  await expect(rowOf(page, '12')).toContainText('Compatibilização com falha');
  await page.getByRole('tabpanel', { name: 'Unidade' }).getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Processo finalizado!');
  const links = accessControlIntegration[2]!.links.map(({ group, id_gateway }) => `${group} ${id_gateway}`);
  expect(links).toEqual(expect.arrayContaining(['division 11', 'division 12', 'unit 1101', 'unit 1110']));
  for (const { path, headers } of platform.sent(relay)) {
    expect(path).toContain('?id_portal=1&id_install=2');
    expect(headers['has-category']).toBe('smart_locker');
  }
  // The lockers get the whole record of a new block.
  const block = { id_division: 16, id_portal: 1, name: 'Torre Manacá (em obras)' };
  expect(platform.sent(relay).map(({ body }) => (body as { body: unknown }).body)).toContainEqual(block);
});

test('the units of lockers without blocks match by the names of both', async ({ page, open, platform }) => {
  await open('manager', 'smartlocker-integration-compatibilization-unit-without-division', undefined, 3);
  for (const [unit, status] of [
    ['quadra a - casa 1', 'Compatibilizar'],
    ['quadra a - casa 2', 'Criar'],
    ['quadra a - casa 3', 'Criar'],
    ['quadra a - casa 4', 'Compatibilizar'],
    ['quadra b - casa 5', 'Compatibilizado'],
  ] as const) {
    await expect(rowOf(page, unit).locator('.badge')).toHaveText(status);
  }
  await pick(page, 'quadra a - casa 3', 'quadra a-casa 3');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Processo finalizado!');
  const { units, links } = platform.data.accessControlIntegration[4]!;
  expect(units.slice(6).map(({ name }) => name)).toEqual([
    'Quadra A - Casa 2',
    'Quadra B - Casa 6',
    'Quadra B - Casa 7',
  ]);
  expect(links).toHaveLength(7);

  await page.getByText('Descompatibilizar todos').click();
  await answer(page, 'Deseja remover a compatibilização de todas as unidades?');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Processo finalizado!');
  expect(links).toEqual([]);
  await page.getByText('Criar todos').click();
  await expect(rowOf(page, 'quadra a - casa 1')).toContainText('Criar nova unidade');
  expect(platform.sent(relay).some(({ path }) => path.includes('id_install'))).toBe(false);
});

test('residents are paired with those whom the lockers know, and the others created', async ({
  page,
  open,
  platform,
}) => {
  const marina = rowOf(page, 'marina correia');
  await open('manager', 'smartlocker-integration-index');
  await page.getByRole('button', { name: 'Moradores' }).click();
  await expect(rowOf(page, 'fernanda .*')).toContainText('Compatibilizar');
  await expect(rowOf(page, 'carlos .*')).toContainText('Compatibilização com falha');
  await expect(marina).toContainText('Sem ação');
  await page.getByText('Criar todos').click();
  await expect(marina).toContainText('Criar');
  await rowOf(page, 'carlos .*').locator('.row').click();
  await page
    .getByRole('button', { name: /^CARLOS/ })
    .first()
    .click();
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Processo finalizado!');
  await expect(marina).toContainText('Compatibilizado');
  const { links, userUnits } = platform.data.accessControlIntegration[2]!;
  expect(links.filter(({ group }) => group === 'user_unit')).toHaveLength(userUnits.length);
});
