import type { Locator, Page } from '@playwright/test';
import { drawCode, hold, holdFace, slide, withCamera } from './camera.ts';
import { answer, choose, expect, hide, test } from './fixtures.ts';
import { asked, failCall, happen, playPhone, reply } from './phone.ts';

test.use(withCamera);

/** The page on top. */
const inModal = (page: Page, button: string): Locator =>
  page.locator('ion-modal').last().getByRole('button', { name: button });
const door = (page: Page, name: string): Locator => page.locator('ion-item', { hasText: name });
/** Closes the page on top, and waits until it has left the screen. */
async function back(page: Page): Promise<void> {
  await inModal(page, 'Voltar').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
}
const OPEN = 'POST access-control/user/device/open';

test('a door opens when the thumb reaches the end, and only if the platform says so', async ({
  page,
  open,
  platform,
}) => {
  const LIST = 'GET access-control/user/devices';
  // The platform also writes 0 for no, as a text.
  Object.assign(platform.data.accessKey[0]!, { invisible: '0' });
  await open('resident', 'access-key');
  await expect(door(page, 'Portão de pedestres')).toBeVisible();
  // They are on screen before the phone has stored them.
  const stored = async () => JSON.stringify(await page.context().storageState({ indexedDB: true }));
  await expect.poll(stored).toContain('access-control/user/devices');
  // The doors of last time are there at once. The fresh ones come while one of them is being opened.
  const release = platform.hold(LIST);
  await page.reload();
  await door(page, 'Portão de pedestres').click();
  await slide(page, 0.9);
  release();
  await expect(page.getByRole('slider')).toHaveValue('0');
  expect(platform.sent(OPEN)).toHaveLength(0);

  platform.fail(OPEN, { status: 500, body: { code: 500, description: 'Controladora fora do ar' } });
  await slide(page, 1.2);
  await answer(page, 'Controladora fora do ar');
  platform.mend(OPEN);
  await slide(page, 1);
  await expect(page.getByText('Porta aberta')).toBeVisible();
  expect(platform.sent(OPEN)[1]!.body).toMatchObject({ id_portal: 1, device: { unique_id: '1_1_12', id_device: 12 } });
  // It is shown open though the list can't be loaded again, and nothing says that anything has failed.
  platform.fail(LIST, { status: 0 });
  const asked = platform.sent(LIST).length;
  await back(page);
  await expect.poll(() => platform.sent(LIST).length).toBeGreaterThan(asked);
  // The door of the other access server has the same number.
  await expect(door(page, 'Portão de pedestres').getByLabel('Aberta')).toBeVisible();
  await expect(door(page, 'Hall da Torre Ipê').getByLabel('Aberta')).toHaveCount(0);
  platform.mend(LIST);

  for (const [name, why] of [
    ['Hall da Torre Jacarandá', 'Erro ao abrir o dispositivo.'],
    ['Academia', 'Entrada não autorizada.'],
  ] as const) {
    await door(page, name).click();
    await slide(page, 1);
    await answer(page, why, 'Fechar');
    await expect(page.getByRole('slider')).toHaveValue('0');
    await back(page);
  }
});

test('the second tap of a slow double tap on a door does not leave its page', async ({ page, open }) => {
  await open('resident', 'access-key');
  const row = door(page, 'Garagem - entrada');
  // The first time takes longer.
  await row.click();
  await back(page);
  const tappedAgain = page.evaluate(async () => {
    const { clientX, clientY } = await new Promise<MouseEvent>(tap => addEventListener('click', tap, { once: true }));
    await new Promise(later => setTimeout(later, 550));
    document.elementFromPoint(clientX, clientY)!.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  });
  await row.click();
  await tappedAgain;
  await slide(page, 1);
  await expect(page.getByText('Porta aberta')).toBeVisible();
});

test('a swiped row opens its door at once, and once', async ({ page, open, platform }) => {
  await open('resident', 'access-key');
  const { x, y, width } = (await door(page, 'Garagem - entrada').boundingBox())!;
  await page.mouse.move(x + width - 20, y + 20);
  await page.mouse.down();
  await page.mouse.move(x + 10, y + 20, { steps: 10 });
  await page.mouse.up();
  await expect(page.getByText('Porta aberta')).toBeVisible();
  expect(platform.sent(OPEN)).toHaveLength(1);
  await back(page);
  await expect(door(page, 'Garagem - entrada')).toHaveCSS('transform', 'none');

  for (const door of platform.data.accessKey) Object.assign(door, { invisible: 1 });
  await page.reload();
  await expect(page.getByText('Não há nenhum dispositivo disponível')).toBeVisible();
});

test('the last of 300 doors is at hand without those before it, and stays in its place once it is open', async ({
  page,
  open,
  platform,
}) => {
  const [gate] = platform.data.accessKey;
  for (let i = 1; i <= 300; i++)
    platform.data.accessKey.push({ ...gate!, id_device: 1000 + i, name_device: `Depósito ${i}` });
  await open('resident', 'access-key');
  await expect(door(page, 'Portão de pedestres')).toBeVisible();
  await page.locator('q-doors ion-list').evaluate(list => list.scrollIntoView({ block: 'end' }));
  const last = door(page, 'Depósito 300');
  await expect(last).toBeInViewport();
  await expect(door(page, 'Depósito 150')).toHaveCount(0);
  await last.click();
  await slide(page, 1);
  await expect(page.getByText('Porta aberta')).toBeVisible();
  await back(page);
  await expect(last.getByLabel('Aberta')).toBeInViewport();
});

test('where the portal wants it, doors show near an entrance only', async ({ page, open, platform, context }) => {
  const { access_control } = platform.data.portals[0]!;
  access_control.has_geolocalization_resident = true;
  const [entrance] = access_control.coordinates;
  const at = (north: number) =>
    context.setGeolocation({ latitude: entrance!.lat + north / 111_195, longitude: entrance!.lng, accuracy: 14.6 });
  await context.grantPermissions(['geolocation']);
  await at(270);
  await open('resident', 'access-key');
  await expect(page.getByText('Distância detectada: 120m. (Precisão 15m)')).toBeVisible();
  await expect(page.getByText('Gerar QR Code')).toBeVisible();
  await expect(page.getByText('Escanear QR Code')).toHaveCount(0);
  await at(140);
  await expect(door(page, 'Academia')).toBeVisible();
  await expect(page.getByText('Escanear QR Code')).toBeVisible();
  await at(270);
  await expect(door(page, 'Academia')).toHaveCount(0);
  // Where the phone was before it slept says nothing.
  await at(140);
  await expect(door(page, 'Academia')).toBeVisible();
  await hide(page, true);
  await expect(door(page, 'Academia')).toHaveCount(0);
  await hide(page, false);
  await expect(door(page, 'Academia')).toBeVisible();

  await context.clearPermissions();
  await page.reload();
  await expect(page.getByText('é necessário ter acesso a sua localização')).toBeVisible();
  await context.grantPermissions(['geolocation']);
  await at(0);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(door(page, 'Academia')).toBeVisible();
});

test('a scanned code opens its door, and an unknown one can be scanned again', async ({ page, open, platform }) => {
  await open('resident', 'access-key');
  await hold(page, drawCode('https://example.com/?a=1&b=2'), [0, 0, 640, 480]);
  await page.getByText('Escanear QR Code').click();
  await answer(page, 'Este QR Code não pertence a nenhuma porta');
  expect(platform.sent('GET access-control/access-key/1/qr-code/device')[0]!.path).toContain(
    `?token=${encodeURIComponent('https://example.com/?a=1&b=2')}`,
  );
  await expect(page.getByText('https://example.com/?a=1&b=2')).toBeVisible();
  await hold(page, drawCode('acacias-pedestres'), [0, 0, 640, 480]);
  await inModal(page, 'Escanear QR Code').click();
  await answer(page, 'Porta Portão de pedestres aberta', 'Fechar');
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('without a camera there is no scan to stop, only another try', async ({ page, open }) => {
  await page.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new Error('refused'));
  });
  await open('resident', 'qr-code-scan', {});
  const stop = page.getByRole('button', { name: 'Parar de escanear' });
  await expect(page.getByRole('button', { name: 'Tentar novamente' })).toBeVisible();
  await expect(stop).toBeHidden();
  await page.evaluate(() => Reflect.deleteProperty(navigator.mediaDevices, 'getUserMedia'));
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(stop).toBeVisible();
});

test("a code that the phone's own scanner has read opens its door", async ({ page, open, platform }) => {
  await playPhone(page, { CapacitorBarcodeScanner: ['scanBarcode'] });
  await open('resident', 'access-key');
  await reply(page, 'scanBarcode', { ScanResult: 'acacias-pedestres' });
  await page.getByText('Escanear QR Code').click();
  await answer(page, 'Porta Portão de pedestres aberta', 'Fechar');
  expect(platform.sent(OPEN)).toHaveLength(1);
  await failCall(page, 'scanBarcode');
  await page.getByText('Escanear QR Code').click();
  await answer(page, 'Não foi possível usar a câmera');
});

test('a code for the readers is never shown longer than it holds', async ({ page, open, platform }) => {
  await page.clock.install();
  const CODE = 'POST access-control/user/qr-code';
  await open('resident', 'dynamic-qr-code', {});
  const code = page.getByRole('img', { name: 'QR Code' });
  await expect(page.getByText(/0:(30|2\d)/)).toBeVisible();
  await page.clock.runFor(21_000);
  await expect(page.getByText(/0:0\d/)).toBeVisible();
  await expect(page.locator('circle').last()).toHaveCSS('stroke', 'rgb(255, 0, 0)');
  // Nobody looks.
  await hide(page, true);
  await page.clock.runFor(120_000);
  expect(platform.sent(CODE)).toHaveLength(1);
  await hide(page, false);
  await expect(page.getByText(/0:(30|2\d)/)).toBeVisible();
  // The phone sleeps, and has no connection when it wakes up.
  platform.fail(CODE, { status: 0 });
  await page.clock.fastForward('10:00');
  await expect(page.getByText('Ocorreu um erro ao se comunicar com o servidor')).toBeVisible();
  await expect(code).toHaveCount(0);
  platform.mend(CODE);
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(code).toBeVisible();
  await expect(page.getByText(/0:(30|2\d)/)).toBeVisible();
  // Once the connection is back, so is the code.
  platform.fail(CODE, { status: 0 });
  await page.clock.fastForward('10:00');
  await expect(page.getByRole('button', { name: 'Tentar novamente' })).toBeVisible();
  platform.mend(CODE);
  await page.evaluate(() => dispatchEvent(new Event('online')));
  await expect(code).toBeVisible();
});

test('a face is taken by itself, and the same picture is sent until it arrives', async ({ page, open, platform }) => {
  platform.data.users[0]!.facial_entry_image = '';
  await open('resident', 'access-key');
  await holdFace(page);
  await page.getByText('Cadastrar acesso facial').click();
  await page.getByRole('button', { name: 'Continuar' }).click();

  const PHOTO = 'PUT me/photo-facial';
  platform.fail(PHOTO, { status: 500, body: { code: 500, description: 'Tente mais tarde' } });
  const send = page.getByRole('button', { name: 'Enviar' });
  await send.click();
  await answer(page, 'Tente mais tarde');
  platform.mend(PHOTO);
  await send.click();
  await expect(page.getByText('Acesso facial adicionado com sucesso!')).toBeVisible();
  const [failed, sent] = platform.sent(PHOTO);
  expect(sent!.path).toBe('me/photo-facial?id_portal=1');
  expect((sent!.body as { base64: string }).base64).toMatch(/^\/9j\//);
  expect(sent!.body).toEqual(failed!.body);
  await page.getByText('Acesso facial adicionado com sucesso!').click();
  await expect(page.getByText('Acesso facial cadastrado')).toBeVisible();
});

test('a manager enrols residents at a reader', async ({ page, open, platform }) => {
  await open('manager', 'access-key');
  await page.getByText('Capturar biometria').click();
  await inModal(page, 'Continuar').click();
  await inModal(page, 'Portão de pedestres').click();
  await inModal(page, 'Enviar').click();
  await expect(page.getByText('Campo obrigatório.').filter({ visible: true })).toHaveCount(2);
  await choose(page, 'Selecione dedo para captura', 'Dedo mindinho esquerdo');
  await inModal(page, 'Morador').click();
  await page.getByText('Ana Beatriz Souza').click();
  // The reader answers, but has taken no finger.
  const CAPTURE = 'POST access-control/user/device/fingerprint';
  platform.fail(CAPTURE, { status: 200, body: {} });
  await inModal(page, 'Enviar').click();
  await answer(page, 'Não foi possível realizar captura');
  platform.mend(CAPTURE);
  await inModal(page, 'Enviar').click();
  await expect(page.getByText('Captura realizada com sucesso', { exact: true })).toBeVisible();
  const { id_user_unit } = platform.data.members[0]!.homes[0]!;
  const asked = { finger: 0, time: '15000', id_portal: 1, id_user_unit, device: { unique_id: '1_1_12' } };
  expect(platform.sent(CAPTURE)[0]!.body).toMatchObject(asked);
  expect(platform.sent('POST access-control/user/device/send-fingerprint')[0]!.body).toMatchObject({
    ...asked,
    template: 'demo-template-0',
    type: 'demo',
  });
});

test('a resident registers a tag, once it is held to the reader', async ({ page, open, platform }) => {
  await open('resident', 'access-key');
  await page.getByText('Cadastrar tag').click();
  await inModal(page, 'Continuar').click();
  await inModal(page, 'Academia').click();
  await page.clock.install();
  const waitFor = (text: string) =>
    expect(async () => {
      await page.clock.runFor(1000);
      await expect(page.getByText(text)).toBeVisible({ timeout: 100 });
    }).toPass({ intervals: [0] });
  const REPORT = 'POST access-control/access-tag-report';
  platform.fail(REPORT, { status: 200, body: [] });
  await inModal(page, 'Iniciar captura').click();
  await expect(page.getByText('Aproxime a tag no leitor')).toBeVisible();
  await waitFor('Nenhuma credencial encontrada ou a tag já foi cadastrada.');
  expect(platform.sent(REPORT)).toHaveLength(5);
  await answer(page, 'Nenhuma credencial encontrada');
  platform.mend(REPORT);
  await inModal(page, 'Iniciar captura').click();
  await waitFor('Confirma o cadastro?');
  const REGISTER = 'POST access-control/user/tag';
  platform.fail(REGISTER, { status: 422, body: { code: 422, description: 'Esta tag já foi cadastrada.' } });
  await answer(page, 'Número de credencial: 0004513002 encontrado', 'Confirmar');
  await answer(page, 'Não foi possível realizar capturaEsta tag já foi cadastrada.');
  platform.mend(REGISTER);
  await inModal(page, 'Iniciar captura').click();
  await waitFor('Confirma o cadastro?');
  await answer(page, 'Número de credencial: 0004513004 encontrado', 'Confirmar');
  await expect(page.getByText('Captura realizada com sucesso', { exact: true })).toBeVisible();
  expect(platform.sent(REGISTER)[1]!.body).toEqual({
    id_portal: 1,
    credential: '0004513004',
    device: expect.objectContaining({ unique_id: '1_2_16' }) as object,
  });
});

test('a credential that was removed stays away, and can be given again', async ({ page, open, platform }) => {
  const all = platform.data.accessKeyCredentials.credentials;
  const credentials = all.filter(({ id_user }) => !id_user);
  Object.assign(credentials[0]!, { code: null });
  await open('manager', 'associate-credentials', { id_user: 1, credentials, user_credentials: all.slice(0, 2) });
  const LIST = 'GET access-control/user/list-tag';
  platform.fail(LIST, { status: 500 });
  await page.getByText('0004512011 - Tag Passivo').click();
  await page.getByRole('button', { name: 'Remover credencial' }).click();
  await answer(page, 'Deseja remover a credencial?', 'Confirmar');
  await expect(page.getByText('0004512011 - Tag Passivo')).toHaveCount(0);
  await expect(page.getByText('0004512012 - Controle Nice')).toBeVisible();

  await inModal(page, 'Adicionar').click();
  await page.getByText('Tag', { exact: true }).click();
  await page.getByText('0004512011 - Tag Passivo').click();
  await inModal(page, 'Associar tipo').click();
  await answer(page, 'Deseja associar a credencial', 'Confirmar');
  await expect(page.locator('ion-modal')).toHaveCount(1);
  await expect(page.getByText('0004512011 - Tag Passivo')).toBeVisible();
});

test("an iPhone's quick actions open doors of their own portal, near an entrance", async ({
  page,
  open,
  platform,
  context,
}) => {
  await playPhone(page, { AppShortcuts: ['set'] }, { system: 'ios' });
  const offered = async () => {
    const [, options] = (await asked(page, 'AppShortcuts')).at(-1) ?? [];
    return (options as { shortcuts: object[] } | undefined)?.shortcuts;
  };
  const pick = (shortcutId: string) => happen(page, 'click', { shortcutId });
  const { access_control } = platform.data.portals[0]!;
  access_control.has_geolocalization_resident = true;
  const [{ lat: latitude, lng: longitude } = { lat: 0, lng: 0 }] = access_control.coordinates;
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 0, longitude });
  await open('manager', 'access-key');
  await expect.poll(offered).toHaveLength(6);
  expect((await offered())![0]).toMatchObject({ id: 'key-1_1_12', title: 'Abrir Portão de pedestres' });

  await pick('key-1_2_12');
  await expect(page.getByRole('heading', { name: 'Hall da Torre Ipê' })).toBeVisible();
  await expect(page.getByText('Você precisa estar mais próximo à entrada.').last()).toBeVisible();
  expect(platform.sent(OPEN)).toHaveLength(0);
  await context.setGeolocation({ latitude, longitude });
  await expect(page.getByText('Porta aberta')).toBeVisible();
  expect(platform.sent(OPEN).map(({ body }) => body)).toMatchObject([
    { device: { unique_id: '1_2_12', id_server: 2 } },
  ]);

  // Who comes near only after using the phone for something else slides.
  await context.setGeolocation({ latitude: 0, longitude });
  await pick('key-1_1_13');
  await expect(page.getByRole('heading', { name: 'Garagem - entrada' })).toBeVisible();
  await expect(page.getByText('Você precisa estar mais próximo à entrada.').last()).toBeVisible();
  await hide(page, true);
  await hide(page, false);
  await context.setGeolocation({ latitude, longitude });
  await expect(page.getByRole('slider')).toBeVisible();
  expect(platform.sent(OPEN)).toHaveLength(1);

  await page.goto(`/?token=${platform.data.users[1]!.token}&id_portal=2`);
  await expect(page.getByText('Edifício Solar do Porto')).toBeVisible();
  await expect.poll(offered).toHaveLength(0);
  await pick('key-1_2_12');
  await expect(page.getByText('Porta aberta')).toHaveCount(0);
  expect(platform.sent(OPEN)).toHaveLength(1);
});
