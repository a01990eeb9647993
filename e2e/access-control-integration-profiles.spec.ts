import type { Page } from '@playwright/test';
import { answer, expect, test } from './fixtures.ts';

const relay = 'POST application/input-request/execute/:uuid';
const entry = (page: Page, name: string) => page.getByRole('checkbox', { name });
const names = (rows: { name: string }[]) => rows.map(({ name }) => name);

/** Chooses what is to be done with an access profile. */
async function act(page: Page, profile: string, action: string) {
  await page.getByRole('button', { name: profile, exact: true }).click();
  await page.locator('ion-action-sheet').getByRole('button', { name: action }).click();
}

test('profiles open zones at their times, and stay as they were entered when they are refused', async ({
  page,
  open,
  platform,
}) => {
  const { profiles } = platform.data.accessControlIntegration[1]!;
  await open('manager', 'access-control-integration-index');
  await page.getByRole('button', { name: 'Perfis de acesso' }).first().click();

  // One of its zones is gone in the system, two have come since.
  await act(page, 'Morador', 'Editar');
  await expect(page.getByRole('checkbox')).toHaveCount(6);
  await entry(page, 'Garagem').click();
  await entry(page, 'Cobertura').click();
  await page.locator('q-list-row', { hasText: 'Cobertura' }).getByRole('button', { name: 'Horário' }).click();
  await page.getByRole('button', { name: 'Fim de semana' }).click();
  await expect(entry(page, 'Cobertura')).toContainText('Com acesso - Fim de semana');

  await page.getByLabel('Nome').fill('Visitante');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Já existe um perfil "Visitante".');
  await page.getByLabel('Nome').fill('Cobertura');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Perfil salvo!');
  const always = { id_schedule: 1, name: 'Sempre' };
  expect(profiles[0]).toEqual({
    id_access_profile: '101',
    unique_id: 'profile_101',
    name: 'Cobertura',
    active: true,
    zones: [
      { id_zone: '1', name: 'Hall social', selected: true, time_schedule: always },
      { id_zone: 2, name: 'Garagem', selected: false, time_schedule: always },
      { id_zone: 9, name: 'Portão antigo', selected: true, time_schedule: always },
      { id_zone: 3, name: 'Área da piscina', time_schedule: always },
      { id_zone: 4, name: 'Cobertura', selected: true, time_schedule: { id_schedule: 3, name: 'Fim de semana' } },
    ],
  });

  // What is changed in a copy, or not saved, leaves the profile alone.
  await act(page, 'Cobertura', 'Duplicar');
  await entry(page, 'Hall social').click();
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Perfil criado!');
  await act(page, 'Cobertura', 'Editar');
  await expect(entry(page, 'Hall social')).toBeChecked();
  await page.getByLabel('Nome').fill('Ninguém');
  await page.getByRole('button', { name: 'Fechar' }).click();
  await act(page, 'Cobertura', 'Remover');
  await answer(page, 'Deseja realmente remover?');
  await answer(page, 'O perfil "Cobertura" está em uso na estrutura do condomínio.');
  await act(page, '[Duplicado] Cobertura', 'Remover');
  await answer(page, 'Deseja realmente remover?');
  await answer(page, 'Perfil removido!');
  await expect(page.locator('q-list-row')).toHaveText(['Cobertura', 'Visitante', 'Prestador de serviço']);
});

test('a new profile opens doors, also when the system answers at the second try only', async ({
  page,
  open,
  platform,
}) => {
  const system = platform.data.accessControlIntegration[6]!;
  system.profiles = [];
  await open('manager', 'access-control-integration-access-profile', undefined, 2);
  await expect(page.getByText('Nenhum perfil encontrado')).toBeVisible();
  platform.fail(relay, { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await page.getByRole('button', { name: 'Adicionar' }).click();
  await expect(page.getByText('Fora do ar')).toBeVisible();
  await page.getByLabel('Nome').fill('Zelador');
  platform.mend(relay);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await entry(page, 'Todos').click();
  await entry(page, 'Porta social').click();
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Perfil criado!');
  await expect(page.getByRole('button', { name: 'Zelador' })).toBeVisible();
  expect(system.profiles).toMatchObject([
    {
      name: 'Zelador',
      active: true,
      devices: [
        { id_device: 1, selected: true },
        { id_device: 2, selected: false },
        { id_device: 3, selected: true },
      ],
    },
  ]);
});

test("profiles that are made in the system itself are imported, and then become people's", async ({
  page,
  open,
  platform,
}) => {
  await open('manager', 'access-control-integration-profiles');
  await page.getByText('Redefinir acessos', { exact: true }).click();
  await answer(page, 'é necessário que os perfis sejam importados');
  await answer(page, 'Importe os perfis antes de redefinir os acessos.');
  await page.getByText('Importar perfis', { exact: true }).click();
  await answer(page, 'serão perdidos', 'Cancelar');
  await page.getByText('Importar perfis', { exact: true }).click();
  await answer(page, 'serão perdidos');
  const { profiles, ownProfiles } = platform.data.accessControlIntegration[5]!;
  await expect(page.locator('q-list-row')).toHaveText(names(ownProfiles));
  expect(names(profiles)).toEqual(names(ownProfiles));
  await page.getByText('Redefinir acessos', { exact: true }).click();
  await answer(page, 'é necessário que os perfis sejam importados');
  await answer(page, 'Perfis redefinidos com sucesso!');

  await page.getByRole('button', { name: 'Madrugada' }).click();
  await expect(page.getByRole('button', { name: 'Duplicar' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Editar' })).toHaveCount(0);
});
