import type { Page } from '@playwright/test';
import type { Platform } from '../platform/platform.ts';
import { answer, choose, expect, pickFiles, test } from './fixtures.ts';

const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
);
const photo = { name: 'foto.png', mimeType: 'image/png', buffer: pixel };
const offline = 'Ocorreu um erro ao se comunicar com o servidor.';

const formOf = (page: Page) => page.locator('message-form-page');
const field = (page: Page, name: string) => formOf(page).getByRole('textbox', { name });
const send = (page: Page) => formOf(page).getByRole('button', { name: 'Enviar' });
const sent = (platform: Platform) => platform.sent('POST message').at(-1)!.body as Record<string, unknown>;

async function write(page: Page, type: string) {
  await page.getByRole('button', { name: 'Nova mensagem' }).click();
  await choose(formOf(page), 'Escolha a categoria', type);
}

/** Taps one of the ways to choose recipients. */
async function address(page: Page, way: string) {
  await formOf(page).getByRole('button', { name: 'Para' }).click();
  await page.locator('ion-action-sheet').getByRole('button', { name: way }).click();
}

/** Chooses in a picker, and waits until it has gone. */
async function pick(page: Page, picker: string, ...names: string[]) {
  const modal = page.locator(picker);
  for (const name of names) await modal.getByText(name, { exact: true }).click();
  if (picker !== 'message-provider-category-page') await modal.getByRole('button', { name: 'Confirmar' }).click();
  await expect(modal).toHaveCount(0);
}

test('a resident writes to the management with photos, whatever fails meanwhile', async ({ page, open, platform }) => {
  await open('resident', 'messages');
  await write(page, 'Assuntos administrativos');
  await choose(formOf(page), 'Escolha o tipo', 'Manutenção');
  await address(page, 'Selecione usuários da administração');
  await pick(page, 'message-administration-page', 'Carlos Eduardo Ferreira', 'João Batista Lima');
  await field(page, 'Assunto').fill('Portão da garagem');
  await expect(send(page)).toBeDisabled();
  await field(page, 'Mensagem').fill('Não fecha.\nVejam as fotos.');
  await pickFiles(formOf(page).getByRole('button', { name: 'Selecionar arquivo' }), photo, photo);

  const UPLOAD = 'POST upload/multipart';
  platform.fail(UPLOAD, { status: 413 });
  const release = platform.hold(UPLOAD);
  await send(page).click();
  // Nothing would be sent without the page.
  await formOf(page).getByRole('button', { name: 'Fechar' }).click();
  await answer(page, 'Sair sem enviar?', 'Não');
  release();
  await answer(page, 'Revise o formulário');
  platform.mend(UPLOAD);
  platform.fail('POST message', { status: 0 });
  await send(page).click();
  await answer(page, 'confira antes de enviar de novo');
  platform.mend('POST message');
  await send(page).click();
  await expect(page.locator('message-view-page').getByText('Não fecha.\nVejam as fotos.')).toBeVisible();
  await expect(page.getByText('Ver 2 anexos')).toBeVisible();
  expect(sent(platform)).toMatchObject({
    to: { all_users: false, manager: true, users: [3], providers: [], groups: [], portal_groups: [] },
    id_message_type: 1,
    id_message_administrative_category: 1,
    file: [expect.any(String), expect.any(String)],
  });
});

test('a type of message asks for what belongs to it, and only that is sent', async ({ page, open, platform }) => {
  platform.fail('POST config', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await open('manager', 'messages');
  await write(page, 'Assuntos administrativos');
  await choose(formOf(page), 'Escolha o tipo', 'Barulho');
  await formOf(page).getByRole('button', { name: 'Para' }).click();
  await answer(page, 'Fora do ar');
  platform.mend('POST config');
  await address(page, 'Todos os usuários');
  await formOf(page).getByText('Permitir que moradores respondam a esta mensagem?').click();

  await choose(formOf(page), 'Escolha a categoria', 'Indicações');
  await pick(page, 'message-recommendations-page', 'Diarista', 'Pediatra');
  await expect(formOf(page).getByText('Casa - Diarista, Saúde - Pediatra')).toBeVisible();
  await field(page, 'Assunto').fill('Dona Neide');
  await field(page, 'Mensagem').fill('Muito cuidadosa.');
  await expect(send(page)).toBeEnabled();

  // A service provider that was only looked at gets nothing.
  await choose(formOf(page), 'Escolha a categoria', 'Sobe & Desce Elevadores');
  await page.locator('message-provider-category-page').getByRole('button', { name: 'Fechar' }).click();
  await choose(formOf(page), 'Escolha a categoria', 'Classificados');
  // While it leaves, it still keeps the focus to itself.
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await field(page, 'Valor').click({ position: { x: 2, y: 10 } });
  await page.keyboard.type('1500');
  await send(page).click();
  await expect(page.locator('message-view-page')).toBeVisible();
  expect(sent(platform)).toMatchObject({
    to: { all_users: true, manager: true, providers: [] },
    id_message_type: 3,
    id_message_administrative_category: null,
    category_complement: null,
    category_config: { price: '1.500,00', action: 'sell', situation: 'new' },
    can_reply: false,
  });
});

test('a request to a service provider takes its form, and goes to nobody else', async ({ page, open, platform }) => {
  platform.fail('GET portal/:id/about', { status: 0 });
  await open('manager', 'messages');
  await write(page, 'Assuntos gerais');
  await address(page, 'Todos os usuários');
  await field(page, 'Assunto').fill('Barulho');
  await choose(formOf(page), 'Escolha a categoria', 'Sobe & Desce Elevadores');
  await pick(page, 'message-provider-category-page', 'Elevador parado');
  await expect(field(page, 'O que precisa de conserto?')).toBeVisible();

  await expect(field(page, 'Assunto')).toHaveValue('Chamado técnico');

  // Another provider has other forms.
  await choose(formOf(page), 'Escolha a categoria', 'Administradora Sereno');
  await page.locator('message-provider-category-page').getByRole('button', { name: 'Fechar' }).click();
  await expect(field(page, 'O que precisa de conserto?')).toHaveCount(0);
  await expect(field(page, 'Assunto')).toHaveValue('Barulho');
  await formOf(page).getByRole('button', { name: 'Escolha o tipo' }).click();
  await pick(page, 'message-provider-category-page', 'Mudança');
  // Fixed once the request is sent.
  await formOf(page).getByRole('button', { name: 'Quem acompanha?' }).click();
  await pick(page, 'source-autocomplete-page', 'Ana Beatriz Souza');
  await formOf(page).getByRole('button', { name: 'Escolha o tipo' }).click();
  await pick(page, 'message-provider-category-page', 'Reclamação de barulho');
  await formOf(page).getByRole('radio', { name: 'Torre Ipê' }).click();
  await formOf(page).getByRole('button', { name: 'Que barulho é?' }).press('Enter');
  await page.getByRole('checkbox', { name: 'Obra' }).click();
  await page.locator('ion-alert').getByRole('button', { name: 'Confirmar' }).click();

  // Looking at the categories once more changes nothing.
  await formOf(page).getByRole('button', { name: 'Escolha o tipo' }).click();
  await page.locator('message-provider-category-page').getByRole('button', { name: 'Fechar' }).click();
  await expect(formOf(page).getByRole('radio', { name: 'Torre Ipê' })).toBeChecked();

  await send(page).click();
  await answer(page, offline);
  expect(platform.sent('POST message')).toHaveLength(0);
  platform.mend('GET portal/:id/about');
  await send(page).click();
  await expect(page.locator('message-view-page')).toBeVisible();
  expect(sent(platform)).toMatchObject({
    to: { all_users: false, manager: false, users: [], providers: [11], groups: [], portal_groups: [] },
    subject: 'Reclamação de barulho',
    description: '',
    id_flow: 3,
    custom_form: { id_form: 31, values: { tower: '11', kinds: ['2'] } },
  });
});

test('a message is sent once the platform has taken it, whatever else it says of it', async ({
  page,
  open,
  platform,
}) => {
  await open('resident', 'messages');
  for (const [route, next] of [
    ['POST message', 'Mensagem criada'],
    ['GET message/:id', 'Nenhum registro localizado'],
  ] as const) {
    await write(page, 'Assuntos gerais');
    await address(page, 'Selecione usuários da administração');
    await pick(page, 'message-administration-page', 'Carlos Eduardo Ferreira');
    await field(page, 'Assunto').fill('Oi');
    await field(page, 'Mensagem').fill('Tudo bem?');
    platform.fail(route, { status: 204 });
    await send(page).click();
    await expect(page.getByText(next)).toBeVisible();
    await expect(page.locator('message-form-page, ion-loading, ion-alert')).toHaveCount(0);
    platform.mend(route);
  }
  // Rules for recipients that are an empty list allow as much as none at all.
  platform.fail('POST config', { status: 200, body: { message: { to: [] } } });
  await open('resident', 'messages');
  await write(page, 'Assuntos gerais');
  await address(page, 'Selecione usuários da administração');
  await expect(page.locator('message-administration-page')).toBeVisible();
});

test('a subtask waits for its form, and counts as sent once the platform has it', async ({ page, open, platform }) => {
  const { id_message } = platform.data.message.find(({ subject }) => subject.startsWith('Elevador social'))!;
  platform.fail('GET flow/:id/form', { status: 0 });
  // As from a notification: the inbox was never open.
  await open('manager', 'message-view', { message: { id_message } });
  await page.getByRole('button', { name: 'Pedir peças' }).click();
  await expect(formOf(page).getByText(offline)).toBeVisible();
  platform.mend('GET flow/:id/form');
  await formOf(page).getByRole('button', { name: 'Tentar novamente' }).click();
  await field(page, 'O que precisa de conserto?').fill('Cabo de aço');
  await formOf(page).getByRole('radio', { name: 'Em área comum' }).click();
  platform.fail('GET message/:id', { status: 500 });
  await send(page).click();
  await expect(page.getByText(/Flow iniciado com sucesso #\d+/)).toBeVisible();
  await expect(formOf(page)).toHaveCount(0);
  expect(sent(platform)).toMatchObject({ id_flow: 1, id_task_parent: id_message, to: { providers: [14] } });
});
