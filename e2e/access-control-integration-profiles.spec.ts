import type { Page } from '@playwright/test';
import { answer, expect, test } from './fixtures.ts';

const entry = (page: Page, name: string) => page.getByRole('checkbox', { name });

test('an access profile opens zones at their times, and stays as it was entered when it is refused', async ({
  page,
  open,
  platform,
}) => {
  const { accessControlIntegration, applications } = platform.data;
  const { profiles } = accessControlIntegration[1]!;
  applications.splice(4, 1);
  const editor = await open('manager', 'access-control-integration-profile-add', { profile: profiles[0] });
  // One is gone in the system, two have come since.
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
  const saved = {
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
  };
  expect(profiles[0]).toEqual(saved);
  expect(await editor.result()).toEqual({ profile: saved });
});

test('a new profile opens doors, also when the system answers at the second try only', async ({
  page,
  open,
  platform,
}) => {
  const relay = 'POST application/input-request/execute/:uuid';
  platform.fail(relay, { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await open('manager', 'access-control-integration-access-profile-add', { profile: { active: true } }, 2);
  await expect(page.getByText('Fora do ar')).toBeVisible();
  await page.getByLabel('Nome').fill('Zelador');
  platform.mend(relay);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await entry(page, 'Todos').click();
  await entry(page, 'Porta social').click();
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Perfil criado!');
  expect(platform.data.accessControlIntegration[6]!.profiles.at(-1)).toMatchObject({
    name: 'Zelador',
    active: true,
    devices: [
      { id_device: 1, selected: true },
      { id_device: 2, selected: false },
      { id_device: 3, selected: true },
    ],
  });
});
