import { readFileSync } from 'node:fs';
import type { Page, Route } from '@playwright/test';
import { drawCode, hold, holdFace, slide, withCamera } from './camera.ts';
import { answer, expect, hide, test } from './fixtures.ts';

test.use(withCamera);

const INVITATION = 'GET access-control/guest/:link';
const DOORS = 'GET access-control/guest/:link/devices/:token';
const ENDED = 'O período de validade do seu convite expirou.';
const OTHER = 'Peça um novo convite a quem convidou você.';
const EARLY = 'Sua chave para acesso estará disponível a partir de 30 minutos antes da sua visita.';

const inModal = (page: Page, button: string) => page.locator('ion-modal').last().getByRole('button', { name: button });

test('a guest names the missing document and opens a door, with the token that ties the link to the browser', async ({
  page,
  platform,
}) => {
  // The platform hands the token out once, also when what follows fails.
  const FIELDS = 'GET access-control/authorized-visitor/guest/get-visitor-form-fields/1';
  platform.fail(FIELDS, { status: 500, body: { code: 500, description: 'Tente mais tarde' } });
  await page.goto('/#/guest/access-keys/sem-documentos');
  await expect(page.getByText('Tente mais tarde')).toBeVisible();
  await expect(page.getByText(ENDED)).toHaveCount(0);
  platform.mend(FIELDS);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();

  await expect(page.getByLabel('CPF *')).toHaveValue('390.533.447-05');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Revise o formulário');
  await page.getByLabel('RG *').pressSequentially('30.521-44');
  await page.getByRole('button', { name: 'Enviar' }).click();
  // The page is complete, and the connection gone.
  await expect(page.locator('ion-refresher')).toBeAttached();
  await page.context().setOffline(true);
  await page.getByText('Portão de pedestres').click();
  await expect(page.locator('ion-modal ion-icon[name=close] svg')).toBeVisible();
  await page.context().setOffline(false);
  await slide(page, 1);
  await expect(page.getByText('Porta aberta')).toBeVisible();
  await inModal(page, 'Voltar').click();
  await expect(page.locator('ion-item', { hasText: 'Portão de pedestres' }).getByLabel('Aberta')).toBeVisible();

  const { token } = platform.data.accessKeyGuest.links.find(({ link }) => link === 'sem-documentos')!;
  const [first, ...others] = platform.sent(INVITATION).map(({ path }) => path.split('=')[1]);
  expect([first, ...new Set(others)]).toEqual(['', token]);
  const [documents] = platform.sent(
    'POST access-control/authorized-visitor/guest/gatekeeper/:id/token/sem-documentos/update-visitor-documents',
  );
  expect(documents!.body).toEqual({ visitor_cpf: '390.533.447-05', visitor_rg: '3052144', visitor_cnh: '' });
  const [opened] = platform.sent('POST access-control/guest/sem-documentos/open/12');
  expect(opened!.body).toMatchObject({ token, unique_id: '1_1_12' });
  expect(platform.requests.filter(({ path, headers }) => path.includes('guest') && headers['authorization'])).toEqual(
    [],
  );

  // Where the browser has emptied its storage the cookie still holds the token.
  await page.evaluate(() => localStorage.clear());
  await page.reload();
  await expect(page.getByText('Portão de pedestres')).toBeVisible();
  await page.context().clearCookies();
  await page.evaluate(() => localStorage.clear());
  await page.reload();
  await expect(page.getByText('Este convite já foi aberto em outro aparelho.')).toBeVisible();
  await expect(page.getByText(OTHER)).toBeVisible();
  await expect(page.getByRole('button', { name: 'Tentar novamente' })).toHaveCount(0);
});

for (const [way, link, shown, hidden] of [
  ['access-keys', 'visita-de-amanha', [EARLY, 'Gerar QR Code', 'Acesso facial cadastrado'], ['Escanear QR Code']],
  ['access-keys', 'toda-semana', [EARLY, 'Gerar QR Code'], ['Portão de pedestres', 'Aproxime para abrir']],
  ['access-keys', 'visita-de-ontem', [ENDED, OTHER], [EARLY, 'Gerar QR Code', 'Acesso facial cadastrado']],
  ['access-key', 'toda-semana', ['Portão de pedestres', 'Acesso facial cadastrado'], [EARLY, 'Gerar QR Code']],
  ['facial-recognition', 'visita-de-amanha', ['Acesso facial cadastrado'], [EARLY, 'Gerar QR Code']],
] as const) {
  test(`${way} of ${link} offers what opens doors now`, async ({ page, platform }) => {
    await page.goto(`/#/guest/${way}/${link}`);
    for (const text of shown) await expect(page.getByText(text)).toBeVisible();
    for (const text of hidden) await expect(page.getByText(text)).toHaveCount(0);
    expect(platform.sent(DOORS)).toHaveLength(shown.some(text => text.startsWith('Portão')) ? 1 : 0);
  });
}

test('another link opens in the tab of the first', async ({ page }) => {
  await page.goto('/#/guest/access-keys/visita-de-hoje');
  await expect(page.getByText('Olá Helena Duarte,')).toBeVisible();
  await page.goto('/#guest/access-keys/visita-de-amanha');
  await expect(page.getByText('Olá Lívia Sampaio,')).toBeVisible();
  await page.goBack();
  await expect(page.getByText('Olá Helena Duarte,')).toBeVisible();
});

test('a page that is left open follows the time', async ({ page }) => {
  await page.clock.install();
  await page.goto('/#/guest/access-keys/visita-de-amanha');
  await expect(page.getByText(EARLY)).toBeVisible();
  await page.clock.fastForward('24:00:00');
  await expect(page.getByText('Portão de pedestres')).toBeVisible();
  await expect(page.getByRole('img', { name: 'QR Code' })).toBeVisible();
  await page.clock.fastForward('12:00:00');
  await expect(page.getByText(ENDED)).toBeVisible();
  await expect(page.getByRole('img', { name: 'QR Code' })).toHaveCount(0);
});

test('who calls because of the hour finds the doors when coming back to the page', async ({ page, platform }) => {
  await page.goto('/#/guest/access-keys/visita-de-amanha');
  await expect(page.getByText(EARLY)).toBeVisible();
  await hide(page, true);
  const [today, tomorrow] = ['visita-de-hoje', 'visita-de-amanha'].map(wanted =>
    platform.data.accessKeyGuest.links.find(({ link }) => link === wanted)!,
  );
  tomorrow!.start = today!.start;
  await hide(page, false);
  await expect(page.getByText('Portão de pedestres')).toBeVisible();
});

test('doors and the scanner show near the entrance only, and doors that fail can be asked for again', async ({
  page,
  platform,
  context,
}) => {
  const [{ lat: latitude, lng: longitude } = { lat: 0, lng: 0 }] = platform.data.portals[0]!.access_control.coordinates;
  await context.setGeolocation({ latitude: latitude + 0.01, longitude });
  await context.grantPermissions(['geolocation']);
  await page.goto('/#/guest/access-keys/longe-da-portaria');
  await expect(page.getByText('Você precisa estar mais próximo à entrada.')).toBeVisible();
  await expect(page.getByText('Escanear QR Code')).toHaveCount(0);
  expect(platform.sent(DOORS)).toHaveLength(0);

  platform.fail(DOORS, { status: 0 });
  await context.setGeolocation({ latitude, longitude });
  await expect(page.getByText('Não foi possível listar os dispositivos disponíveis')).toBeVisible();
  platform.mend(DOORS);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByText('Portão de pedestres')).toBeVisible();
  // Who takes a step back is not kept waiting again.
  const release = platform.hold(DOORS);
  await context.setGeolocation({ latitude: latitude + 0.01, longitude });
  await expect(page.getByText('Portão de pedestres')).toHaveCount(0);
  await context.setGeolocation({ latitude, longitude });
  await expect(page.getByText('Portão de pedestres')).toBeVisible();
  release();

  await hold(page, drawCode('acacias-pedestres'), [0, 0, 640, 480]);
  await page.getByText('Escanear QR Code').click();
  await answer(page, 'Porta Portão de pedestres aberta', 'Fechar');
});

test('a guest registers a face for the invitation', async ({ page, platform }) => {
  await page.goto('/#/guest/facial-recognition/visita-de-hoje');
  await holdFace(page);
  await page.getByText('Cadastrar acesso facial').click();
  await inModal(page, 'Continuar').click();
  const { uuid } = platform.data.accessKeyGuest.links[0]!;
  const UPLOAD = `PUT access-control/authorized-visitor/guest/${uuid}/upload-image`;
  platform.fail(UPLOAD, { status: 401, body: { code: 401, description: 'Convite recusado' } });
  await inModal(page, 'Enviar').click();
  await answer(page, 'Convite recusado');
  platform.mend(UPLOAD);
  await inModal(page, 'Enviar').click();
  await expect(page.getByText('Acesso facial adicionado com sucesso!')).toBeVisible();
  await page.getByText('Acesso facial cadastrado').click();
  await answer(page, 'Acesso facial já cadastrado. Deseja alterar?', 'Sair');
});

test('at a gate without signal the scanner and the face page open all the same', async ({ page, context }) => {
  test.slow();
  const models = page.waitForEvent('requestfinished', request => request.url().endsWith('_model.bin'));
  await page.goto('/#/guest/access-keys/visita-de-hoje');
  await models;
  await page.waitForLoadState('networkidle');
  await context.setOffline(true);
  await hold(page, drawCode('acacias-pedestres'), [0, 0, 640, 480]);
  await page.getByText('Escanear QR Code').click();
  await answer(page, 'Ocorreu um erro ao se comunicar com o servidor');
  await inModal(page, 'Fechar').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await holdFace(page);
  await page.getByText('Cadastrar acesso facial').click();
  await inModal(page, 'Continuar').click();
  // A busy machine takes its time to find the face.
  await expect(inModal(page, 'Enviar')).toBeVisible({ timeout: 60_000 });
});

test('people without an invitation announce themselves', async ({ page, platform }) => {
  await page.goto('/#/guest/register/cadastro-1');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Revise o formulário');
  await expect(page.getByText('Campo obrigatório.')).toHaveCount(6);
  await page.getByLabel('Nome Completo').fill('Dalva Nogueira');
  await page.getByLabel('Telefone').pressSequentially('11987654321');
  await page.getByLabel('CPF').pressSequentially('39053344705');
  await page.getByLabel('RG').pressSequentially('305214487');
  await page.getByRole('button', { name: 'Data de Nascimento' }).click();
  for (const wheel of ['Dia', 'Mês', 'Ano'])
    await expect(page.getByRole('slider', { name: wheel, exact: true })).toBeVisible();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  await holdFace(page);
  await page.getByRole('button', { name: 'Tirar foto' }).click();
  await inModal(page, 'Enviar').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // Who looks at the camera again and thinks better of it keeps the photo.
  await page.getByRole('button', { name: 'Tirar foto' }).click();
  await inModal(page, 'Fechar').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText('Cadastrado com sucesso!')).toBeVisible();
  expect(platform.data.accessKeyGuest.registrations).toMatchObject([
    {
      full_name: 'Dalva Nogueira',
      phone: '(11) 98765-4321',
      cpf: '390.533.447-05',
      rg: '305214487',
      birth_date: expect.stringMatching(/^\d{4}-\d\d-\d\d$/) as unknown as string,
      photo: expect.stringMatching(/^data:image\/jpeg;base64,/) as unknown as string,
    },
  ]);
});

test('an impatient guest who asks anew before the first answer keeps the invitation', async ({ page, platform }) => {
  const release = platform.hold(INVITATION);
  await page.goto('/#/guest/access-keys/sem-documentos');
  await expect.poll(() => platform.sent(INVITATION)).toHaveLength(1);
  // What a pull to refresh does.
  await page.locator('ion-refresher').dispatchEvent('ionRefresh');
  release();
  await expect(page.getByLabel('CPF *')).toBeVisible();
  await page.reload();
  await expect(page.getByLabel('CPF *')).toBeVisible();
});

for (const late of ['first', 'second'])
  test(`a link tapped twice opens in both tabs, the ${late} answer last`, async ({ page, context }) => {
    const other = await context.newPage();
    const answers: (() => void)[] = [];
    for (const tab of [page, other]) {
      const hold = async (route: Route) => {
        const response = await route.fetch();
        await new Promise<void>(answer => answers.push(answer));
        await route.fulfill({ response });
      };
      await tab.route(/access-control\/guest\/sem-documentos/, hold, { times: 1 });
      await tab.goto('/#/guest/access-keys/sem-documentos');
      await expect.poll(() => answers.length).toBe(tab === page ? 1 : 2);
    }
    const [toFirst, toSecond] = answers;
    if (late === 'first') {
      toSecond!();
      await expect(other.getByText('Este convite já foi aberto em outro aparelho.')).toBeVisible();
      toFirst!();
    } else {
      toFirst!();
      await expect(page.getByLabel('CPF *')).toBeVisible();
      toSecond!();
    }
    for (const tab of [page, other]) await expect(tab.getByLabel('CPF *')).toBeVisible();
  });

test('an invitation keeps its address where a part of its page could not be loaded', async ({ page, context, app }) => {
  const isCode = ({ pathname }: URL) =>
    pathname.endsWith('.js') && readFileSync(app + pathname, 'utf8').includes('access-key-guest-token');
  for (const part of [isCode, '**/pt.json']) {
    await page.route(part, route => route.abort(), { times: 1 });
    await page.goto('about:blank');
    await page.goto('/#/guest/access-keys/sem-documentos');
    const reload = page.getByRole('button', { name: 'Recarregar' });
    await expect(reload).toBeVisible();
    await context.setOffline(true);
    await reload.dblclick();
    // No other page takes its place, and nobody closes it to look at nothing.
    await page.waitForTimeout(1000);
    await expect(page.getByRole('button')).toHaveCount(1);
    await context.setOffline(false);
    await reload.click();
    await expect(page.getByLabel('CPF *')).toBeVisible();
  }
});
