import type { Page } from '@playwright/test';
import { refusal } from '../platform/api.ts';
import { rowOf } from './access-control-integration.ts';
import { answer, expect, test } from './fixtures.ts';

const integrationPage = (name: string) => `access-control-integration-${name}`;

/** Taps a row and picks something of the other side for it. */
async function pick(page: Page, row: string, choice: string) {
  const modals = page.locator('ion-modal');
  const line = rowOf(page, row).locator('.row');
  await expect(line).toBeVisible();
  const open = await modals.count();
  await line.click();
  await modals.nth(open).getByRole('button', { name: choice }).first().click();
  await expect(modals).toHaveCount(open);
}

async function save(page: Page, result: string) {
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Persistir compatibilização?', 'Confirmar');
  await answer(page, result);
}

test('the people of the platform get theirs in the SIAM, as proposed or as chosen', async ({
  page,
  open,
  platform,
}) => {
  const system = platform.data.accessControlIntegration[8]!;
  const { relay } = platform.data;
  await open('manager', integrationPage('index'), undefined, 5);
  await page.getByRole('button', { name: 'Moradores' }).first().click();
  await page.getByRole('button', { name: 'Quorvi para Siam' }).click();
  await expect(page.getByText('A conexão com a SIAM está funcionando.')).toBeVisible();
  await expect(page.getByText('8 usuários estão em Quorvi e não estão em SIAM')).toBeVisible();

  // A record of the SIAM belongs to the last one for whom it was chosen.
  await pick(page, 'Antônio Carvalho - Bloco B - 102', 'ANTÔNIO CARVALHO');
  await pick(page, 'Felipe Andrade Lopes - Bloco C - 201', 'Olívia Sartori');
  await pick(page, 'Marina Correia - Bloco A - 202', 'Olívia Sartori');
  await rowOf(page, 'Regina Cavalcanti - Bloco B - 201').locator('.row').click();
  const create = page.locator('ion-modal').getByRole('button', { name: 'Cadastrar novo' });
  for (const button of ['Cancelar', 'Confirmar']) {
    await create.click();
    await answer(page, 'Cadastrar um novo usuário?', button);
  }
  await expect(rowOf(page, 'Marina Correia - Bloco A - 202')).toContainText('Compatibilizado');
  await expect(rowOf(page, 'Felipe Andrade Lopes - Bloco C - 201')).toContainText('Não atribuído');
  await page.getByRole('tab', { name: 'Sugeridos' }).click();
  await expect(page.locator('q-list-row')).toHaveCount(4);
  await rowOf(page, 'Gustavo Monteiro - Bloco A - 201').getByRole('button', { name: 'Cancelar' }).click();

  const pair = relay['Portal\\UserUnit\\Compatibilize']!;
  relay['Portal\\UserUnit\\Compatibilize'] = () => {
    throw refusal(503, 'Tente mais tarde');
  };
  await save(page, 'Tente mais tarde');
  // It works, but the answer is lost. The next save finds that out, and creates nobody twice.
  relay['Portal\\UserUnit\\Compatibilize'] = async (...command) => {
    await pair(...command);
    throw refusal(504, 'A SIAM não respondeu');
  };
  await save(page, 'A SIAM não respondeu');
  relay['Portal\\UserUnit\\Compatibilize'] = pair;
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Usuários compatibilizados com sucesso!');
  const pairs = system.links.filter(({ group }) => group === 'user_unit');
  expect(pairs).toHaveLength(8);
  const created = system.userUnits.filter(({ name }) => name === 'Regina Cavalcanti');
  expect(created).toHaveLength(1);
  const ids = ['901', String(created[0]!.id_user_unit)];
  expect(pairs.map(({ id_vendor }) => id_vendor)).toEqual(expect.arrayContaining(ids));

  // What the user did not want is not proposed again.
  await expect(page.getByRole('button', { name: 'Salvar' })).toBeDisabled();
  await page.getByRole('button', { name: 'Pesquisar' }).click();
  await page.getByRole('searchbox').fill('gustavo monteiro bloco');
  await expect(page.locator('q-list-row')).toHaveText([/Gustavo.*Não atribuído/]);
});

test('people whom only the SIAM knows come into units of the platform', async ({ page, open, platform }) => {
  const { applications, accessControlIntegration, users } = platform.data;
  const system = accessControlIntegration[8]!;
  const isPaired = (id: number | string) => system.links.some(({ id_vendor }) => id_vendor === String(id));
  system.userUnits = system.userUnits.filter(({ id_user_unit: id }) => isPaired(id) || Number(id) < 1000);
  const install = applications.find(({ id_install }) => id_install === 8);
  await open('manager', integrationPage('user-unit'), { install, is_vendor: true }, 5);
  await answer(page, 'já realizou a compatibilização dos usuários Quorvi para SIAM');
  await expect(page.locator('q-list-row')).toHaveText([/Olívia.*202 - Bloco C/, /Ênio.*202 - Bloco B/, /Zulmira/]);

  await pick(page, 'Ênio Fontana - BLOCO B - 202', '101 - Bloco A');
  await pick(page, 'Zulmira - Bloco D - 101', '101 - Bloco A');
  await save(page, 'Falta o e-mail de Zulmira na SIAM.');
  await rowOf(page, 'Zulmira - Bloco D - 101').getByRole('button', { name: 'Cancelar' }).click();
  await save(page, 'Usuários compatibilizados com sucesso!');
  await expect(page.locator('q-list-row')).toHaveText([/Zulmira/]);
  const newcomers = users.slice(-2).map(({ name, id_user }) => {
    const { homes } = platform.data.members.find(member => member.id_user === id_user)!;
    return [name, homes[0]!.id_unit];
  });
  expect(newcomers).toEqual([
    ['Olívia Sartori', 5304],
    ['Ênio Fontana', 5101],
  ]);
});

test('units get the access profiles of their people, one by one or by block', async ({ page, open, platform }) => {
  const { applications, accessControlIntegration } = platform.data;
  const profilesOf = (group: string) =>
    accessControlIntegration[8]!.links
      .filter(link => link.group === group)
      .map(({ id_gateway, id_vendor }) => [id_gateway, id_vendor]);
  const install = applications.find(({ id_install }) => id_install === 8);
  await open('manager', integrationPage('compatibilization-access-profiles'), { install }, 5);
  await expect(page.getByRole('button', { name: 'Salvar' })).toBeDisabled();
  await page.getByText('Compatibilizar por divisão').click();
  await expect(rowOf(page, 'Bloco A')).toContainText('Selecione o perfil');
  await pick(page, 'Bloco A', 'Visitante');
  await page.getByText('Compatibilizar por divisão').click();
  await page.getByRole('tab', { name: 'Todos' }).click();
  await pick(page, '101 - Bloco A', 'Morador <garagem>');
  await pick(page, '201 - Bloco A', 'Morador <garagem>');
  await save(page, 'Perfis de acesso compatibilizados com sucesso!');
  expect(profilesOf('access_profile_resident_unit')).toEqual([
    [5101, '402'],
    [5102, '403'],
    [5103, '402'],
    [5104, '403'],
  ]);
  await page.getByText('Compatibilizar por divisão').click();
  await expect(rowOf(page, 'Bloco A')).toContainText('Morador <garagem>, Visitante');

  await open('manager', integrationPage('compatibilization-visitor-access-profiles'), { install }, 5);
  await pick(page, '101 - Bloco C', 'Visitante');
  await save(page, 'Perfis de acesso compatibilizados com sucesso!');
  expect(profilesOf('access_profile_visitor_unit')).toEqual([
    [5201, '403'],
    [5301, '403'],
  ]);
});

test('a SIAM in trouble says so, and is checked again', async ({ page, open, platform }) => {
  const { applications, accessControlIntegration } = platform.data;
  const system = accessControlIntegration[9]!;
  const install = applications.find(({ id_install }) => id_install === 9);
  await open('manager', integrationPage('user-unit'), { install }, 5);
  const advice = page.getByRole('alert');
  await expect(advice).toContainText('Recomendamos não prosseguir com a compatibilização.');
  await expect(advice).toContainText('O sistema de controle de acesso não respondeu.');
  await expect(advice).not.toContainText('Listar');

  system.silent = false;
  Object.assign(system.ping!, { has_error: true, message: 'Faltam dispositivos.' });
  system.ping!.checkup.list_devices = false;
  await page.getByRole('button', { name: 'Verificar novamente' }).click();
  await expect(advice).toContainText('Listar os moradores na SIAM: Ok');
  await expect(advice).toContainText('Listar os dispositivos: Sem acesso ou não existem dispositivos cadastrados.');
  // That is advice only.
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.locator('q-list-row')).toHaveCount(4);
});

test('residents whom only a Situator knows get accounts', async ({ page, open, platform }) => {
  const { data } = platform;
  const { relay } = data;
  const system = data.accessControlIntegration[7]!;
  const resident = (name: string) => page.locator('q-list-row', { hasText: name });
  await open('manager', integrationPage('compatibilization-user-situator'), undefined, 3);
  await answer(page, 'Observe se a estrutura do portal já está compatibilizada');
  // Those whose unit is not paired are left out, and who lacks something can't be chosen.
  await expect(page.locator('q-list-row .title')).toHaveText([
    'Breno Vasques',
    'Carlos E. Ferreira',
    'Jurandir (Sem sobrenome)',
    'Lucas Martins Almeida',
    'Nádia Queiroz',
    'Otto (Sem e-mail) (Sem sobrenome)',
    'Rosana Pimentel (Sem e-mail)',
    'Ângelo de Sant’Anna',
    "Érica D'Ávila Sá-Nunes",
  ]);
  await expect(page.getByRole('checkbox')).toHaveCount(4);
  await resident('Breno').getByRole('checkbox').click();

  const before = data.users.length;
  // For one of them the answer is lost.
  const create = relay['Portal\\User\\CreateUserQuorvi']!;
  relay['Portal\\User\\CreateUserQuorvi'] = async (request, target) => {
    await create(request, target);
    if (JSON.stringify(request.body).includes('Ângelo')) throw refusal(504, 'Sem resposta');
  };
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Nádia Queiroz: O CPF de Nádia Queiroz não é válido.');
  await expect(resident('Ângelo')).toContainText('→ Ângelo de Sant’Anna');
  await expect(resident('Érica')).toContainText('Criado');
  await expect(resident('Nádia').getByRole('checkbox')).toBeChecked();
  system.refuses = [];
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Usuário(s) inserido(s) na Quorvi com sucesso.');
  await expect(page.getByRole('button', { name: 'Salvar' })).toBeDisabled();
  const names = data.users.slice(before).map(({ name }) => name);
  expect(names.sort()).toEqual(['Nádia Queiroz', 'Ângelo de Sant’Anna', "Érica D'Ávila Sá-Nunes"]);
});
