/*
 * Pairs the portal's accounts with those of an access-control system and changes what the system
 * lets a person in by. The tests prepare data, refusals and held answers through the simulated
 * platform, work on rows that are found by name, and then compare the page with what was sent or
 * stored. Choices made in the rows are collected first and go out together on saving. Where a
 * request fails, the tests check that the user's entry or the stored state is shown, whichever
 * still holds.
 */
import type { Page } from '@playwright/test';
import { pick, rowOf } from './access-control-integration.ts';
import { answer, expect, test } from './fixtures.ts';

const save = (page: Page) => page.getByRole('button', { name: 'Salvar' }).click();

/** Opens what the system lets a person in by. */
async function openAccess(page: Page, row: string) {
  await rowOf(page, row).getByRole('button', { name: 'Opções' }).click();
  await page.getByRole('button', { name: 'Controle de acesso', exact: true }).click();
  await page.getByRole('tab', { name: 'Permissões de acesso' }).click();
}

test('accounts are paired by their documents, or by name and e-mail', async ({ page, open, platform }) => {
  // Gives the inner bodies of the commands whose event ends in this name. One route carries them,
  // so the event is what tells them apart; its beginning is left open.
  const commands = (event: string) =>
    platform
      .sent('POST application/input-request/execute')
      .map(({ body }) => body as { event: string; body: object })
      .filter(command => command.event.endsWith(event))
      .map(({ body }) => body);
  await open('manager', 'access-control-integration-index');
  await page.getByRole('button', { name: 'Moradores', exact: true }).click();
  for (const [name, status] of [
    ['ana beatriz souza', 'Compatibilizado'],
    ['paulo henrique nogueira', 'Compatibilizar'], // without documents there
    ['fernanda oliveira ramos', 'Compatibilização com falha'],
  ] as const)
    await expect(rowOf(page, `${name} .*`)).toContainText(status);
  await page.locator('q-list .ahead').last().scrollIntoViewIfNeeded();
  // His name is written otherwise there.
  await expect(rowOf(page, 'thiago .*')).toContainText('Sem ação');

  // This brings out the buttons for removing a pairing that exists already, which the loop below
  // needs.
  await page.getByText('Forçar compatibilização ou descompatibilização').click();
  for (const name of ['ana beatriz', 'fernanda']) {
    await rowOf(page, `${name} .*`).getByRole('button', { name: 'Remover compatibilização' }).click();
    await answer(page, 'Deseja realmente remover a compatibilização desse usuário?');
  }
  // A cancelled row must take no part in saving. The exact lists of commands below would show it
  // if it did.
  await rowOf(page, 'ricardo .*').getByRole('button', { name: 'Cancelar' }).click();
  await pick(page, 'juliana .*', 'Novo usuário', 'Deseja realmente criar o usuário?');
  await save(page);
  await answer(page, 'Processo finalizado!');
  await expect(rowOf(page, 'juliana .*')).toContainText('Compatibilizado');
  await expect(rowOf(page, 'ana beatriz .*')).toContainText('Sem ação');

  const removal = { id_portal: 1, activeInactive: true };
  // Arrays must agree in length here, so a third removal would fail the test, while further
  // properties of the objects are ignored. A broken pairing has no counterpart: its userVendor is
  // false and its status "delete_broken", where a whole one has both users and "delete".
  expect(commands('AccessControl\\Link\\Remove')).toMatchObject([
    {
      ...removal,
      userView: { CREATED: 'created', status: 'delete', userQuorvi: { id_user: 1 }, userVendor: { id_user: 3001 } },
    },
    { ...removal, userView: { userQuorvi: { id_user: 7 }, userVendor: false, status: 'delete_broken' } },
  ]);
  // A new account takes the person's vehicles along, so they are read from the portal's own data
  // for comparison.
  const { vehicles } = platform.data.users.find(({ id_user }) => id_user === 9)!;
  expect(commands('Portal\\User\\Create')).toMatchObject([{ id_user: 9, vehicles }]);
});

test('the platform keeps an access-control system up to date, and sends it faces and vehicles', async ({
  page,
  open,
  platform,
}) => {
  const updates = page.getByRole('switch', { name: 'Habilitar atualização automática' });
  await open('manager', 'access-control-integration-index');
  await page.getByRole('button', { name: 'Moradores', exact: true }).click();
  platform.fail('POST access-control/:uuid/config', { status: 422, body: { code: 422, description: 'Recusado' } });
  await updates.click();
  await answer(page, 'Erro ao salvar configuração!');
  // The switch was on, the tap turned it off, and the refusal has to turn it on again.
  await expect(updates).toBeChecked();
  platform.mend('POST access-control/:uuid/config');

  // An answer that is older than the change arrives after it.
  const config = 'GET access-control/:uuid/config';
  // With status 200 this is no failure but a fixed answer: it goes on saying true after the switch
  // has been turned off.
  platform.fail(config, { status: 200, body: { update_user: true } });
  const release = platform.hold(config);
  const refresher = page.locator('q-pairing-page ion-refresher');
  // The changed name is a marker. Once the row shows it, the refresh is through, and the switch
  // can be checked against the outdated answer.
  platform.data.users[0]!.name = 'Ana Souza Prado';
  await refresher.dispatchEvent('ionRefresh');
  await updates.click();
  await expect(page.getByText('Configuração salva com sucesso!')).toBeVisible();
  release();
  await expect(rowOf(page, 'ana souza prado .*')).toBeVisible();
  await expect(updates).not.toBeChecked();
  platform.mend(config);
  // The platform's own data settle it: the switch is off there too, and not just on the page.
  expect(platform.data.accessControlIntegration[1]!.config).toEqual({ update_user: false });

  await page.getByText('Enviar acessos faciais').click();
  await answer(page, 'Deseja enviar acessos faciais para o sistema de controle de acesso?');
  await answer(page, 'acessos faciais enviados.');
  // Status 0 stands for a request that gets no answer, so a message about the connection follows
  // the question.
  platform.fail('GET access-control/user/send-vehicles', { status: 0 });
  await page.getByText('Enviar veículos').click();
  await answer(page, 'Deseja enviar veículos para o sistema de controle de acesso?');
  await answer(page, 'Ocorreu um erro ao se comunicar com o servidor');
});

test('who is responsible for a unit is paired by e-mail and block', async ({ page, open }) => {
  await open('manager', 'access-control-integration-index');
  await page.getByRole('button', { name: 'Responsáveis' }).click();
  const created = rowOf(page, 'camila rocha');
  await expect(rowOf(page, 'paulo .*')).toContainText('Compatibilizar');
  await expect(created).toContainText('Sem ação');

  // What the switch has marked goes with it.
  const automatic = page.getByText('Envio automático');
  await automatic.click();
  await expect(created).toContainText('Novo usuário');
  await automatic.click();
  await expect(created).toContainText('Sem ação');
  // The counterpart is written in capitals in the system, hence the expression that is anchored at
  // the start. No question follows this choice, unlike that of a new user.
  await pick(page, 'camila rocha', /^CAMILA ROCHA/);
  await rowOf(page, 'ricardo .*').getByRole('button', { name: 'Cancelar' }).click();
  await save(page);
  await answer(page, 'Processo finalizado!');
  await expect(created).toContainText('Compatibilizado');
});

test("a person's own access profile is changed in the system, and nothing else of the person", async ({
  page,
  open,
  platform,
}) => {
  const { users } = platform.data.accessControlIntegration[1]!;
  // The copy keeps the person as she was. A mere reference would change along with the stored
  // record and make the comparison below worthless.
  const ana = structuredClone(users.find(({ id_user }) => id_user === 3001)!);
  await open('manager', 'access-control-integration-index');
  await page.getByRole('button', { name: 'Moradores', exact: true }).click();
  await openAccess(page, 'ana beatriz .*');
  const garage = page.getByRole('checkbox', { name: 'Garagem' });
  await garage.click();
  platform.fail('POST application/input-request/execute/:uuid', {
    status: 500,
    body: { code: 500, description: 'Fora do ar' },
  });
  await save(page);
  await answer(page, 'Fora do ar');
  platform.mend('POST application/input-request/execute/:uuid');
  // The refusal leaves the box as the user set it, so the second save sends the same change
  // without another tap.
  await expect(garage).not.toBeChecked();
  await save(page);
  await expect(page.getByText('Perfil salvo!')).toBeVisible();
  // The record is looked up again, because saving may have put another object in its place.
  const stored = users.find(({ id_user }) => id_user === 3001)!;
  // Spreading the old copy demands that the rest of the person is unchanged; only the profile may
  // differ, and it keeps its number 101.
  expect(stored).toEqual({ ...ana, access_profile: [expect.objectContaining({ id_access_profile: '101' })] });
  expect(stored.access_profile![0]!.zones![1]).toMatchObject({ name: 'Garagem', selected: false });

  await page.getByRole('tab', { name: 'Relatório' }).click();
  await page.getByRole('button', { name: 'Buscar' }).click();
  await expect(page.locator('ion-modal')).toContainText('Ana Beatriz Souza');
  await page.locator('ion-modal').getByRole('button', { name: 'Fechar' }).click();
  await page.getByRole('button', { name: 'Voltar' }).click();
  // An empty profile is none: with it the system would let him in nowhere.
  users.find(({ id_user }) => id_user === 3002)!.access_profile = [{} as never];
  await openAccess(page, 'carlos eduardo .*');
  await expect(page.getByText('Perfil não encontrado')).toBeVisible();

  // Elsewhere the profiles are made of doors.
  await open('manager', 'access-control-integration-compatibilization-user-unit', undefined, 2);
  await openAccess(page, 'carlos .*');
  await page.getByRole('checkbox', { name: 'Elevador de serviço' }).click();
  // Whom the system does not find it would store with nothing but the profile.
  const { relay } = platform.data;
  // The original handler is kept and put back below. In between the system finds nobody, and
  // saving has to stop with a message instead of storing an incomplete person.
  const find = relay['Portal\\User\\Get']!;
  relay['Portal\\User\\Get'] = () => [];
  await save(page);
  await answer(page, 'Perfil não encontrado');
  relay['Portal\\User\\Get'] = find;
  await save(page);
  await expect(page.getByText('Perfil salvo!')).toBeVisible();
  const carlos = platform.data.accessControlIntegration[6]!.users.find(({ id_user }) => id_user === 3002)!;
  // The box that was ticked is the last door of the profile, number 3; this system lists devices
  // where the other one has zones.
  expect(carlos.access_profile![0]!.devices!.at(-1)).toMatchObject({ id_device: 3, selected: true });
  // The system may know him by his documents only.
  const { documents } = platform.data.users.find(({ id_user }) => id_user === 2)!;
  // The commands are filtered by the end of their event, and the first one is taken: the request
  // that looked for his profile.
  const [asked] = platform
    .sent('POST application/input-request/execute')
    .filter(({ body }) => (body as { event: string }).event.endsWith('UserUnit\\Profile'));
  expect(asked!.body).toMatchObject({ body: { id_user: 2, user: { documents } } });
});
