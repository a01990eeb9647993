import { refusal } from '../platform/api.ts';
import { pick, rowOf } from './access-control-integration.ts';
import { answer, expect, test } from './fixtures.ts';

const pairingPage = (name: string) => `access-control-integration-compatibilization-${name}`;

test('a manager opens the access-control system and pairs the blocks with it', async ({ page, open, platform }) => {
  await open('manager', 'access-control-integration-index');
  await page.getByRole('button', { name: 'Estrutura', exact: true }).click();

  // Paired, without a match because of an accent, matched, and paired with a block that is gone.
  await expect(rowOf(page, 'Torre Ipê')).toContainText('Compatibilizado');
  await expect(rowOf(page, 'Torre Jacarandá')).toContainText('Criar nova divisão');
  await expect(rowOf(page, 'Garagem')).toContainText('Compatibilizar');
  await expect(rowOf(page, 'Administração')).toContainText('Compatibilização com falha');

  await pick(page, 'Torre Jacarandá', 'Torre Jacaranda');
  await rowOf(page, 'Administração').getByRole('button', { name: 'Remover compatibilização' }).click();
  await answer(page, 'Deseja realmente remover a compatibilização dessa divisão?');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Processo finalizado!');

  await expect(rowOf(page, 'Torre Jacarandá')).toContainText('Compatibilizado');
  await expect(rowOf(page, 'Lojas')).toContainText('Compatibilizado');
  await expect(rowOf(page, 'Administração')).toContainText('Sem ação');
  const { divisions, links } = platform.data.accessControlIntegration[1]!;
  expect(divisions.filter(({ name }) => name === 'Lojas')).toHaveLength(1);
  const pairs = links.filter(({ group }) => group === 'division').map(link => [link.id_gateway, link.id_vendor]);
  // They are asked for all at once, and come as they may.
  expect(pairs.sort(([a], [b]) => Number(a) - Number(b))).toEqual([
    [11, '1'],
    [12, '2'],
    [13, '3'],
    [15, '6'],
    [16, '7'],
  ]);

  // A save drops an answer that would be older.
  platform.data.relay['Connector\\Link\\All'] = () => new Promise(() => {});
  await page.locator('q-pairing-page ion-refresher').dispatchEvent('ionRefresh');
  await rowOf(page, 'Lojas').getByRole('button', { name: 'Remover compatibilização' }).click();
  await answer(page, 'Deseja realmente remover a compatibilização dessa divisão?');
  const dropped = page.waitForEvent('requestfailed');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await dropped;
  await answer(page, 'Processo finalizado!');
  await expect(rowOf(page, 'Lojas')).toContainText('Sem ação');
});

test('a pairing says what has failed, and creates nothing twice', async ({ page, open, platform }) => {
  platform.fail('POST application/input-request/execute', {
    status: 500,
    body: { code: 500, description: 'Fora do ar' },
  });
  const installed = platform.data.applications.splice(0);
  await open('manager', pairingPage('division'));
  await expect(page.getByText('Instalação de aplicativo não identificada')).toBeVisible();
  platform.data.applications.push(...installed);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByText('Fora do ar')).toBeVisible();
  platform.mend('POST application/input-request/execute');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();

  const { relay } = platform.data;
  const create = relay['Portal\\Division\\Create']!;
  const pair = relay['Connector\\Link\\Compatibilize']!;
  const save = async (outcome: string, button?: string) => {
    await page.getByRole('button', { name: 'Salvar' }).click();
    await answer(page, outcome, button);
  };

  // A block is created, but the answer is lost.
  relay['Portal\\Division\\Create'] = async (...command) => {
    await create(...command);
    throw refusal(504, 'O sistema não respondeu');
  };
  await pick(page, 'Torre Jacarandá', 'Torre Jacaranda');
  await save('O processamento não foi completo, verifique os erros!');
  await expect(rowOf(page, 'Lojas')).toContainText('O sistema não respondeu');
  relay['Portal\\Division\\Create'] = create;

  // The next save finds it. Now the links are refused.
  relay['Connector\\Link\\Compatibilize'] = () => {
    throw refusal(503, 'Tente mais tarde');
  };
  await rowOf(page, 'Lojas').getByRole('button', { name: 'Desfazer' }).click();
  await save('O processamento não foi completo, verifique os erros!');
  await expect(rowOf(page, 'Lojas')).toContainText('Tente mais tarde');

  // Without a word of the user nothing is tried again, and the save has not worked.
  relay['Connector\\Link\\Compatibilize'] = pair;
  await save('O processamento não foi completo, verifique os erros!', 'Tentar novamente');
  await answer(page, 'Processo finalizado!');
  await expect(rowOf(page, 'Torre Jacarandá')).toContainText('Compatibilizado');
  const created = platform.data.accessControlIntegration[1]!.divisions.filter(({ name }) => name === 'Lojas');
  expect(created).toHaveLength(1);

  // A link is removed, but the connection is lost: the next save goes on from there.
  await rowOf(page, 'Lojas').getByRole('button', { name: 'Remover compatibilização' }).click();
  await answer(page, 'Deseja realmente remover a compatibilização dessa divisão?');
  platform.fail('POST application/input-request/execute', { status: 0 });
  await save('Ocorreu um erro ao se comunicar com o servidor');
  // Another first asks what there is by now.
  await save('Ocorreu um erro ao se comunicar com o servidor');
  await expect(rowOf(page, 'Lojas')).toContainText('Remover compatibilização');
  const { links } = platform.data.accessControlIntegration[1]!;
  links.splice(
    links.findIndex(({ group, id_gateway }) => group === 'division' && id_gateway === 15),
    1,
  );
  platform.mend('POST application/input-request/execute');
  await save('Processo finalizado!');
  await expect(rowOf(page, 'Lojas')).toContainText('Sem ação');

  // What has failed before is no fault of a save that works.
  relay['Portal\\Division\\Create'] = () => {
    throw refusal(422, 'Limite atingido');
  };
  await pick(page, 'Lojas', 'Criar nova divisão', 'Deseja realmente criar a divisão?');
  await save('Limite atingido');
  await rowOf(page, 'Garagem').getByRole('button', { name: 'Remover compatibilização' }).click();
  await answer(page, 'Deseja realmente remover a compatibilização dessa divisão?');
  await save('Processo finalizado!');
  await expect(rowOf(page, 'Lojas')).toContainText('Limite atingido');
});

test('a choice that is sent at once creates nothing of which nobody has read', async ({ page, open, platform }) => {
  await open('manager', pairingPage('division'));
  await rowOf(page, 'Torre Jacarandá').getByRole('button', { name: 'Cancelar' }).click();
  await page.getByText('Envio automático').click();
  // It was proposed for another row.
  await pick(page, 'Lojas', 'garagem');
  await answer(page, 'Processo finalizado!');
  await expect(rowOf(page, 'Garagem')).toContainText('Criar nova divisão');
  const { divisions } = platform.data.accessControlIntegration[1]!;
  expect(divisions.map(({ name }) => name)).not.toContain('Garagem');

  // It goes with the next tap. What is refused is tried again once that is undone.
  await pick(page, 'Torre Jacarandá', 'Torre Jacaranda');
  await answer(page, 'Garagem: Já existe');
  await rowOf(page, 'Garagem').getByRole('button', { name: 'Desfazer' }).click();
  await answer(page, 'Garagem: Já existe');
});

test('the units follow their blocks, those of another system stand in one list', async ({ page, open, platform }) => {
  const { links } = platform.data.accessControlIntegration[1]!;
  const unitLinks = () => links.filter(({ group }) => group === 'unit').length;
  // The same number in the other block is somebody else's.
  await open('manager', pairingPage('unit-without-division'));
  await expect(rowOf(page, 'torre ipê - 41')).toContainText('Criar nova unidade');

  // Elsewhere another block has been paired with the same one.
  links.push({ ...links.find(({ group, id_gateway }) => group === 'division' && id_gateway === 11)!, id_gateway: 13 });
  await open('manager', pairingPage('structure'));
  await page.getByRole('tab', { name: 'Unidade' }).click();
  await expect(rowOf(page, '22')).toContainText('Compatibilizado');
  await expect(rowOf(page, '21')).toContainText('Compatibilização com falha');
  for (const block of ['14 - Administração', '12 - Torre Jacarandá']) {
    await page.getByRole('button', { name: 'Selecione a Divisão,' }).press('Enter');
    await page.locator('ion-action-sheet').getByText(block).click();
    await expect(page.locator('ion-action-sheet')).toHaveCount(0);
    await expect(page.getByText('Divisão não compatibilizada')).toBeVisible();
  }

  // The other tab has paired the block by now.
  await page.getByRole('tab', { name: 'Divisão' }).click();
  await pick(page, 'Torre Jacarandá', 'Torre Jacaranda');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Processo finalizado!');
  await page.getByRole('tab', { name: 'Unidade' }).click();
  await expect(rowOf(page, '41')).toContainText('Compatibilizar');
  await page.getByRole('tabpanel', { name: 'Unidade' }).getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Processo finalizado!');
  expect(unitLinks()).toBe(15);

  await open('manager', pairingPage('unit-without-division'));
  await expect(rowOf(page, 'torre jacarandá - 41')).toContainText('→ torre jacaranda - 41');
  await page.getByText('Descompatibilizar todos').click();
  await answer(page, 'Deseja remover a compatibilização de todas as unidades?');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await answer(page, 'Processo finalizado!');
  expect(unitLinks()).toBe(0);
  await expect(rowOf(page, 'torre jacarandá - 41')).toContainText('Sem ação');

  // Every choice is saved at once now, with what the switch has marked.
  await page.getByText('Envio automático').click();
  await expect(rowOf(page, 'torre jacarandá - 41')).toContainText('Criar');
});
