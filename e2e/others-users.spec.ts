import { choose, expect, test } from './fixtures.ts';

test('a resident registers another person for the own unit', async ({ page, open, platform }) => {
  await open('newcomer');
  await page.getByRole('radio', { name: 'Outras pessoas moram comigo' }).click();
  const save = page.getByRole('button', { name: 'Salvar' });
  await save.click();
  await expect(page.getByText('Informe a descrição, o nome e o sobrenome.')).toBeVisible();
  await page.getByRole('button', { name: 'Ok' }).click();

  const end = page.getByRole('button', { name: 'Data inativação' });
  await choose(page, 'Descrição do morador', 'Inquilino: Temporário');
  await expect(end).toBeVisible();
  await choose(page, 'Hora inativação', '12:00');
  await choose(page, 'Descrição do morador', 'Cônjuge');
  await expect(end).toBeHidden();
  await page.getByLabel('Nome', { exact: true }).fill('Lia');
  await page.getByLabel('Sobrenome').fill('Almeida');
  await page.getByLabel('CPF').fill('12345678909');
  await page.getByLabel('E-mail').fill('lia@example.com');
  await save.click();
  await expect(page.getByText('O administrador do Portal deverá moderar o cadastro')).toBeVisible();
  await expect(save).toBeHidden();
  expect(platform.sent('POST users/other').at(-1)!.body).toEqual({
    first_name: 'Lia',
    last_name: 'Almeida',
    email: 'lia@example.com',
    profile: 'Cônjuge',
    id_unit: 3103,
    identifier: '123.456.789-09',
    rg: '',
    date_of_birth: '',
    temporaryFields: { temporaryEndDate: '', temporaryEndTime: '' },
    phones: [],
    mandatory: 1,
  });
});

test('the registrations lead to the own people, and to the gate where there is one', async ({
  page,
  open,
  platform,
}) => {
  await open('manager');
  await page.getByRole('tab', { name: 'Cadastros' }).click();
  await expect(page.getByRole('button', { name: 'Prestadores de serviço' })).toBeVisible();
  platform.data.portals[0]!.modules['gatekeeper'] = { show: false };
  await open('manager', 'users-registrations');
  await page.getByRole('button', { name: 'Outros moradores' }).click();
  await expect(page.getByRole('button', { name: 'Visitantes' })).toBeHidden();

  await page.getByRole('button', { name: 'Adicionar usuário' }).click();
  await choose(page, 'Descrição do morador', 'Outros');
  await page.getByLabel('Nome', { exact: true }).fill('Zeca');
  await page.getByLabel('Sobrenome').fill('Ferreira');
  await page.getByLabel('E-mail').fill('zeca@example.com');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await expect(page.getByText('O usuário foi cadastrado com sucesso')).toBeVisible();
  await expect(page.getByText('Zeca Ferreira')).toBeVisible();
});

for (const [name, account, parameter] of [
  ['user-unit', 'resident', 'name'],
  ['select-user-unit', 'manager', 'responsible'],
] as const) {
  test(`the platform searches the residents of ${name}`, async ({ page, open, platform }) => {
    await open(account, name);
    await page.getByText('Ana Beatriz Souza').waitFor();
    await page.getByRole('button', { name: 'Pesquisar' }).click();
    await page.getByPlaceholder('Pesquisar').fill('vinicius');
    await expect(page.getByText('Ana Beatriz Souza')).toBeHidden();
    await expect(page.getByText('Vinícius Rezende')).toBeVisible();
    expect(platform.requests.at(-1)!.path).toContain(`${parameter}=vinicius`);
    await page.getByPlaceholder('Pesquisar').fill('zzz');
    await expect(page.getByText('Nenhum resultado para a pesquisa')).toBeVisible();
  });
}
