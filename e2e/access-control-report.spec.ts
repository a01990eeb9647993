// Who went through which door: the reports of the platform and of the systems that the portals have installed.
import type { Page } from '@playwright/test';
import type { InputRequest } from '../platform/relay.ts';
import { expect, test } from './fixtures.ts';

const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const rows = (page: Page) => page.locator('access-report-results q-list-row');
const today = () => new Date().toLocaleDateString('sv');

/** Chooses the day that the sheet offers, or empties the field. */
async function choose(page: Page, field: string, button = 'Confirmar') {
  await page.getByRole('button', { name: field }).click();
  await tap(page, button);
  await expect(page.locator('.q-sheet')).toHaveCount(0);
}

test('a manager finds an access among thousands', async ({ page, open, platform }) => {
  platform.fail('POST application/input-request/execute', { status: 500, body: { description: 'Sistema fora do ar' } });
  await open('manager', 'access-control-integration-report-access');
  await tap(page, 'Facial');
  await tap(page, 'Cartão');
  await page.getByRole('tab', { name: 'Avançado' }).click();
  await expect(page.getByText('Sistema fora do ar')).toBeVisible();
  platform.mend('POST application/input-request/execute');
  await tap(page, 'Tentar novamente');
  for (const name of ['Garagem', 'Entrada coagida', 'Saída autorizada', 'Entrada autorizada', 'Saída autorizada'])
    await tap(page, name);
  await page.getByRole('button', { name: 'Unidades' }).press('Enter');
  await page.getByRole('checkbox', { name: '32 - Torre Ipê' }).click();
  await tap(page, 'Confirmar');

  platform.fail('POST access-control/access-report', { status: 0 });
  await tap(page, 'Buscar');
  await expect(page.getByText('Ocorreu um erro ao se comunicar')).toBeVisible();
  platform.mend('POST access-control/access-report');
  await tap(page, 'Tentar novamente');
  const { body } = platform.sent('POST access-control/access-report').at(-1)!.body as InputRequest;
  expect(body).toMatchObject({
    date_start: today(),
    date_end: today(),
    time_start: null,
    zones: [2],
    units: [1106],
    situations: [0, 4],
    opening_types: [2, 9],
    users: [],
  });

  const entry = { person_name: 'Ana <b>', units_names: null, situation: '0', time: '2026-02-01T23:10:05-0300' };
  const answer = [entry, { person_name: '', situation: null, time: null, opening_type: 'Tag' }];
  platform.fail('POST access-control/access-report', { status: 200, body: answer });
  await tap(page, 'Fechar');
  await tap(page, 'Buscar');
  await expect(rows(page)).toHaveText([
    /Ana <b> - \(Não identificado\)\s*Não identificado\s*Entrada autorizada: 01\/02\/2026 23:10:05\s*Não identificado/,
    / - \(Não identificado\)\s*Não identificado\s*:\s*Tag/,
  ]);
  await tap(page, 'Fechar');

  await page.getByRole('tab', { name: 'Filtros' }).click();
  await choose(page, 'Data final', 'Limpar');
  await page.getByRole('tab', { name: 'Avançado' }).click();
  await tap(page, 'Buscar');
  await expect(page.getByText('Campo obrigatório.')).toHaveCount(1);
  await expect(page.getByRole('tab', { name: 'Filtros', selected: true })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Facial', pressed: true })).toBeVisible();
});

test('a monitoring provider reports its events, whatever they lack', async ({ page, open, platform }) => {
  platform.data.members = platform.data.members.filter(({ id_portal }) => id_portal === 2);
  await open('manager', 'access-control-integration-report-access-moni');
  await tap(page, 'Acesso Remoto');
  await page.getByRole('tab', { name: 'Avançado' }).click();
  await tap(page, 'Porta social');
  await tap(page, 'Buscar');
  await expect(rows(page).filter({ hasText: 'Porta social' }).first()).toBeVisible();
  const { body } = platform.sent('POST access-control/access-report')[0]!.body as InputRequest;
  expect(body).toMatchObject({ devices: [2], occurrences: [1], units: [], users: [] });

  const Imovel = { Morador: null, Id2: 101, Acionamento: 'Portão' };
  const events = [{ Evento: { Imovel, DataHora: '01/02 23:10', Ocorrencia: 'Arme' } }, { Evento: {} }, {}];
  platform.fail('POST access-control/access-report', { status: 200, body: events });
  await tap(page, 'Fechar');
  await tap(page, 'Buscar');
  const nothing = /^\s*\?\s*Não identificado - \(Não identificado\)\s*Não identificado\s*Não identificado\s*$/;
  await expect(rows(page)).toHaveText([
    /Não identificado - \(101\)\s*Portão\s*Data da ocorrência: 01\/02 23:10\s*Arme/,
    nothing,
    nothing,
  ]);
  platform.fail('POST access-control/access-report', { status: 200, body: null });
  await tap(page, 'Fechar');
  await tap(page, 'Buscar');
  await expect(page.getByText('Nenhum registro encontrado')).toBeVisible();

  // A system without devices need not answer with a list.
  platform.data.relay['AccessControl\\Device\\All'] = () => '';
  await open('manager', 'access-control-integration-report-access-moni', undefined, 2);
  await tap(page, 'Acesso Remoto');
  await expect(page.getByRole('button', { name: 'Acesso Remoto', pressed: true })).toBeVisible();
});

test('the platform reports the accesses of chosen people', async ({ page, open, platform }) => {
  const sent = () => new URLSearchParams(platform.sent('GET access-control/report/:id').at(-1)?.path.split('?')[1]);
  await open('resident', 'access-control-report-index');
  await tap(page, 'Buscar');
  await expect(page.getByText('Campo obrigatório.')).toHaveCount(3);
  for (const field of ['Data inicial', 'Data final']) await choose(page, field);
  const person = page.locator('message-residents-page').getByRole('checkbox', { name: 'Ana Beatriz Souza' });
  const people = page.getByRole('button', { name: 'Usuários' });
  await people.click();
  await person.click();
  await page.goBack();
  await expect(people).toContainText('Ana Beatriz Souza');
  await people.click();
  await expect(person).toBeChecked();
  await tap(page, 'Confirmar');
  await expect(person).toHaveCount(0);

  await tap(page, 'Buscar');
  await expect(rows(page).first()).toContainText('Ana Beatriz Souza');
  expect(Object.fromEntries(sent())).toMatchObject({
    users: '1',
    user_units: '1',
    time_start: 'null',
    devices: 'null',
  });
  platform.fail('GET access-control/report/:id', {
    status: 200,
    body: [
      { situation: '1', openingType: 9, direction: 2, date: '2026-02-01T23:10:05', zoneName: 'Garagem' },
      { situation: null, openingType: 0, direction: null, userName: 'Ana', observation: 'Cartão vencido' },
    ],
  });
  await tap(page, 'Fechar');
  await tap(page, 'Buscar');
  await expect(rows(page)).toHaveText([
    /^\s*Garagem - Facial\s*Saída autorizada - 01\/02\/2026 23:10\s*$/,
    /^\s*Ana\s*Cartão vencido\s*$/,
  ]);
  await expect(rows(page).locator('ion-icon')).toHaveCount(1);
});

test('doors that arrive again leave the choice as it is', async ({ page, open, platform }) => {
  await open('manager', 'access-control-report-index');
  await expect(page.getByRole('button', { name: 'Academia' })).toBeVisible();
  await tap(page, 'Voltar');
  const release = platform.hold('GET access-control/user/devices');
  await page.getByRole('button', { name: 'Relatório do Controle de Acesso' }).first().click();
  await tap(page, 'Academia');
  platform.data.accessKey[0]!.name_device = 'Portão novo';
  release();
  await expect(page.getByRole('button', { name: 'Portão novo' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Academia', pressed: true })).toBeVisible();
});
