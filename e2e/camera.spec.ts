// The cameras of the building, the doors beside them, and the calls from the gate.
import type { Page } from '@playwright/test';
import { gateCall } from '../platform/camera.ts';
import type { Platform } from '../platform/platform.ts';
import { answer, expect, hide, test } from './fixtures.ts';
import { calls, happen, playPhone } from './phone.ts';

const heading = (page: Page) => page.locator('ion-title:visible').last();
/** There are two of them for a moment while a page of cameras gives way to another one. */
const tile = (page: Page, name: string) => page.getByRole('button', { name });
/** The methods of the phone's client for calls. */
const voice = [
  'initialize',
  'requestPermissions',
  'acceptCallInvite',
  'rejectCallInvite',
  'muteCall',
  'unmuteCall',
  'setSpeaker',
  'disconnect',
  'reportConnectedCall',
];

/** The phone that `playPhone` makes of the page, inside `page.evaluate`. */
declare const Capacitor: { nativePromise: (...call: string[]) => Promise<unknown> };
declare const phone: { listeners: Record<string, (call?: object) => void>; isOn?: boolean };

/** Has one of the gates belong to another portal of the user's. */
function moveGate({ data }: Platform) {
  const gate = data.camera.find(({ name }) => name === 'Portaria da Alameda')!;
  Object.assign(gate, { id_portal: 2, doors: [] });
}

/** How many pictures of a camera are asked for within a second and a half. */
async function countPictures(page: Page, platform: Platform, id: number) {
  const count = () => platform.sent(`GET camera/${id}/picture`).length;
  const before = count();
  await page.waitForTimeout(1500);
  return count() - before;
}

test('cameras show moving pictures, one after the other and only while the user looks', async ({
  page,
  open,
  platform,
}) => {
  await open('resident', 'camera');
  for (const name of ['Portão de pedestres', 'Hall da Torre Ipê', 'Bicicletário', 'Piscina']) {
    await expect(tile(page, name)).toBeVisible();
    await expect(tile(page, name).locator('p')).toHaveCount(0);
  }
  expect(platform.sent('GET camera/:id/connector')[0]!.headers).not.toHaveProperty('device');
  // The pool's camera had to be started, and was asked for once a second until it ran.
  expect(platform.sent('GET camera/3/start')).toHaveLength(1);
  expect(platform.sent('GET camera/3').length).toBeLessThan(6);

  for (const hidden of [true, false, true, false, true]) await hide(page, hidden);
  await page.waitForTimeout(500);
  expect(await countPictures(page, platform, 1)).toBe(0);
  await hide(page, false);
  await expect.poll(() => countPictures(page, platform, 1)).toBeGreaterThan(0);
  expect(await countPictures(page, platform, 1)).toBeLessThanOrEqual(5);

  // Two quick taps open one camera, and the others rest below it.
  await tile(page, 'Bicicletário').dblclick();
  await expect(heading(page)).toHaveText('Bicicletário');
  await page.waitForTimeout(500);
  expect(await countPictures(page, platform, 1)).toBe(0);
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);

  await page.getByRole('button', { name: 'Voltar' }).click();
  await expect(page.locator('q-live-picture')).toHaveCount(0);
  expect(await countPictures(page, platform, 1)).toBe(0);
});

test('a camera that fails says so, and comes back', async ({ page, open, platform }) => {
  platform.fail('GET camera', { status: 0 });
  platform.fail('GET camera/:id/connector', { status: 503 });
  await open('resident', 'camera');
  await expect(page.getByText('Ocorreu um erro ao se comunicar com o servidor')).toBeVisible();
  platform.mend('GET camera');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  const hall = tile(page, 'Hall da Torre Ipê');
  await expect(hall).toContainText('Servidor está inacessível');
  platform.mend('GET camera/:id/connector');
  await expect(hall.locator('p')).toHaveCount(0);
  // The key that the platform has given for the connector ends.
  platform.data.camera[1]!.key = 'Bearer another';
  await expect(hall).toContainText('Erro ao carregar câmera');
  await expect(hall.locator('p')).toHaveCount(0);

  // Also after the user has looked elsewhere without a connection.
  platform.fail('GET camera/:id', { status: 0 });
  for (const hidden of [true, false]) await hide(page, hidden);
  const bicycles = tile(page, 'Bicicletário');
  await expect(bicycles).toContainText('Ocorreu um erro');
  platform.mend('GET camera/:id');
  await expect(bicycles.locator('p')).toHaveCount(0);

  // The platform pauses a feed that the user looks at.
  const gate = tile(page, 'Portão de pedestres');
  platform.data.camera[0]!.status = 'paused';
  await expect(gate).toContainText('Erro ao carregar câmera');
  await expect(gate.locator('p')).toHaveCount(0);

  const party = tile(page, 'Salão de festas');
  await expect(party).toContainText('Erro ao carregar câmera');
  platform.data.camera.find(({ name }) => name === 'Salão de festas')!.broken = false;
  await party.click();
  await expect(party.locator('p')).toHaveCount(0);
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('a live stream plays, and opens the doors beside its camera: the user’s own, near an entrance', async ({
  page,
  open,
  platform,
  context,
}) => {
  const { access_control } = platform.data.portals[0]!;
  access_control.has_geolocalization_resident = true;
  const [{ lat: latitude, lng: longitude } = { lat: 0, lng: 0 }] = access_control.coordinates;
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 0, longitude });
  platform.data.camera.find(({ name }) => name === 'Garagem')!.doors.push({ id_server: 2, id_device: 17 });
  await open('resident', 'camera');
  await page.getByText('Garagem').click();
  const plays = await page.evaluate(() => MediaSource.isTypeSupported('video/mp4; codecs="avc1.42c01e"'));
  test.skip(!plays, 'This browser lacks the codec of most cameras.');
  const time = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime);
  await expect.poll(time).toBeGreaterThan(0);
  const start = await time();
  await expect.poll(time).toBeGreaterThan(start + 1);

  await expect(page.getByText('Você precisa estar mais próximo à entrada.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Abrir' })).toHaveCount(0);
  await context.setGeolocation({ latitude, longitude });
  await expect(page.locator('ion-modal ion-label')).toHaveText(['Garagem - entrada', 'Garagem - saída']);
  await page.getByRole('button', { name: 'Abrir' }).first().click();
  await expect(page.getByText('Sucesso ao abrir')).toBeVisible();
  expect(platform.sent('POST access-control/user/device/open').map(({ body }) => body)).toMatchObject([
    { id_portal: 1, device: { unique_id: '1_1_13' } },
  ]);
});

test('a phone that plays nothing by itself shows the doors beside a live stream all the same', async ({
  page,
  open,
}) => {
  await page.addInitScript(() =>
    document.addEventListener('loadstart', ({ target }) => (target as Element).removeAttribute('autoplay'), true),
  );
  await open('resident', 'camera');
  await page.getByText('Garagem').click();
  const plays = await page.evaluate(() => MediaSource.isTypeSupported('video/mp4; codecs="avc1.42c01e"'));
  test.skip(!plays, 'This browser lacks the codec of most cameras.');
  await expect(page.getByRole('button', { name: 'Abrir' }).first()).toBeVisible();
  const video = page.locator('ion-modal video');
  await expect(video).toHaveJSProperty('paused', true);
  await expect(video).toHaveJSProperty('controls', true);
});

test('the gate calls: each call opens its page once, and ends once', async ({ page, open, platform }) => {
  await playPhone(page, { Twilio: voice });
  platform.data.users[0]!.voip_token = 'voice-token';
  platform.fail('GET camera', { status: 500 });
  const said = async (method: string) => (await calls(page)).filter(name => name === method).length;
  const ringing = page.getByText('Interfone chamando...');
  await open('resident');

  await happen(page, 'callInviteReceived', { from: 'Portaria' });
  await page.getByRole('button', { name: 'Recusar' }).click();
  await expect(ringing).toHaveCount(0);
  await expect.poll(() => said('rejectCallInvite')).toBe(1);

  await happen(page, 'pushNotificationReceived', { data: { payload: gateCall() } });
  await page.getByRole('button', { name: 'Atender' }).click();
  await happen(page, 'callDidConnect', { isMuted: false }, 2);
  await expect(heading(page)).toHaveText('Interfone digital');
  await expect(page.locator('camera-index-page')).toHaveCount(1);
  // The cameras have failed to come; the call goes on all the same.
  await expect(page.getByRole('button', { name: 'Tentar novamente' })).toBeVisible();
  await page.getByRole('button', { name: 'mudo' }).click();
  await expect(page.getByRole('button', { name: 'mudo', pressed: true })).toBeVisible();
  await page.getByRole('button', { name: 'desligar' }).click();
  await expect(page.locator('camera-index-page')).toHaveCount(0);
  await happen(page, 'callDidDisconnect');
  await expect(page.getByText('Chamada finalizada.')).toHaveCount(1);
  expect([await said('muteCall'), await said('disconnect')]).toEqual([1, 1]);

  await happen(page, 'callDidConnect', { isMuted: true });
  await expect(page.getByRole('button', { name: 'mudo', pressed: true })).toBeVisible();
  await happen(page, 'callDidDisconnect');
  await expect(heading(page)).toHaveText('Câmeras');
  const leave = async () => {
    await page.getByRole('button', { name: 'Voltar' }).click();
    await expect(page.locator('camera-index-page')).toHaveCount(0);
  };
  await leave();
  // Of a single call the client need not be asked whether it goes on.
  expect([await said('disconnect'), await said('reportConnectedCall')]).toEqual([1, 0]);

  await happen(page, 'callDidConnect', {});
  await expect(heading(page)).toHaveText('Interfone digital');
  await leave();
  await expect.poll(() => said('disconnect')).toBe(2);
});

test('a call that the user leaves, refuses late or answers during another one', async ({ page, open, platform }) => {
  await playPhone(page, { Twilio: voice });
  platform.data.users[0]!.voip_token = 'voice-token';
  platform.data.portals[0]!.access_control.has_geolocalization_resident = false;
  const said = async (method: string) => (await calls(page)).filter(name => name === method).length;
  const ringing = page.getByText('Interfone chamando...');
  const ring = async (from = 'Portaria') => {
    await happen(page, 'callInviteReceived', { from });
    await expect(ringing).toBeVisible();
  };
  await open('resident');

  await ring();
  await happen(page, 'backButton');
  await expect(ringing).toHaveCount(0);
  await expect.poll(() => said('rejectCallInvite')).toBe(1);

  // The client takes its time to answer.
  await page.evaluate(() => {
    const call = Capacitor.nativePromise;
    Capacitor.nativePromise = async (plugin, method, ...rest) => {
      if (method === 'acceptCallInvite') await new Promise(done => setTimeout(done, 1000));
      return call(plugin!, method!, ...rest);
    };
  });
  await ring();
  await page.getByRole('button', { name: 'Atender' }).click();
  await page.getByRole('button', { name: 'Recusar' }).click();
  await expect.poll(() => said('disconnect')).toBe(1);
  await expect(page.locator('camera-index-page')).toHaveCount(0);

  for (const from of ['Portaria', 'Garagem']) {
    await ring(from);
    await page.getByRole('button', { name: 'Atender' }).click();
    await expect(ringing).toHaveCount(0);
    await expect(heading(page)).toHaveText('Interfone digital');
  }
  await expect(page.locator('camera-index-page')).toHaveCount(1);
  expect([await said('rejectCallInvite'), await said('disconnect')]).toEqual([2, 1]);

  // Whoever looks through a camera meanwhile hangs up there.
  await tile(page, 'Portão de pedestres').click();
  await expect(heading(page)).toHaveText('Portão de pedestres');
  await page.getByRole('button', { name: 'Abrir' }).click();
  // What the app says meanwhile leaves the call's buttons free.
  await expect(page.getByText('Sucesso ao abrir')).toBeVisible();
  await page.locator('ion-modal').getByRole('button', { name: 'desligar' }).click({ timeout: 3000 });
  await expect(page.locator('camera-index-page')).toHaveCount(0);
  await expect.poll(() => said('disconnect')).toBe(2);
});

test('a call can be answered and hung up while the app is busy', async ({ page, open, platform }) => {
  await playPhone(page, { Twilio: voice });
  platform.data.users[0]!.voip_token = 'voice-token';
  const ringing = page.getByText('Interfone chamando...');
  const busy = page.getByText('Aguarde...');
  const press = (name: string) => page.getByRole('button', { name }).click();
  await open('resident', 'meeting');
  const release = platform.hold('POST meeting/:id/attendance');
  await page.getByRole('button', { name: 'Participar' }).first().click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(busy).toBeVisible();

  // The phone's button leaves what one sees.
  for (const refuse of [() => press('Recusar'), () => happen(page, 'backButton')]) {
    await happen(page, 'callInviteReceived', { from: 'Portaria' });
    await expect(ringing).toBeVisible();
    await refuse();
    await expect(ringing).toHaveCount(0);
  }
  await happen(page, 'callInviteReceived', { from: 'Portaria' });
  await press('Atender');
  await expect(heading(page)).toHaveText('Interfone digital');
  await press('desligar');
  await expect(page.locator('camera-index-page')).toHaveCount(0);
  await expect(busy).toBeVisible();
  release();
  await expect(busy).toHaveCount(0);
});

test('the gate of another portal can be answered, and its cameras follow', async ({ page, open, platform }) => {
  await playPhone(page, { Twilio: voice });
  platform.data.users[0]!.voip_token = 'voice-token';
  moveGate(platform);
  const said = async () => (await calls(page)).filter(name => /^(accept|reject|disconnect)/.test(name));
  const notify = (id_portal?: number) =>
    happen(page, 'pushNotificationReceived', { data: { payload: { ...gateCall(), id_portal } } });
  const pick = (name: string) => page.getByRole('button', { name }).click();
  await open('resident');
  await expect(heading(page)).toHaveText('Residencial Jardim das Acácias');

  // It may be hung up before the portal has changed, which then stays.
  const release = platform.hold('POST me/change-portal');
  await notify(2);
  await expect(page.locator('voice-incoming-index-page h1')).toHaveText('Interfone digital');
  await pick('Atender');
  // The first was the sign-in's.
  await expect.poll(() => platform.sent('POST me/change-portal').length).toBe(2);
  await expect(tile(page, 'Portão de pedestres')).toHaveCount(0);
  await pick('desligar');
  release();
  await expect(heading(page)).toHaveText('Residencial Jardim das Acácias');

  platform.fail('POST me/change-portal', { status: 0 });
  await notify(2);
  await pick('Atender');
  await expect(page.getByText('Ocorreu um erro ao se comunicar')).toBeVisible();
  await expect(tile(page, 'Portão de pedestres')).toHaveCount(0);
  await pick('desligar');
  platform.mend('POST me/change-portal');

  await notify(2);
  await happen(page, 'callInviteReceived', { from: 'Portaria' });
  await pick('Atender');
  await happen(page, 'callDidConnect', {});
  await expect(tile(page, 'Portaria da Alameda')).toHaveCount(1);
  await expect(heading(page)).toHaveText('Interfone digital');
  await expect(page.locator('camera-index-page')).toHaveCount(1);
  expect(await said()).toEqual([
    'acceptCallInvite',
    'disconnect',
    'acceptCallInvite',
    'disconnect',
    'acceptCallInvite',
  ]);
  await pick('desligar');
  await expect(heading(page)).toHaveText('Edifício Solar do Porto');
  expect((await said()).length).toBe(6);
});

test('a call goes on without cameras where the portal has to stay', async ({ page, open, platform }) => {
  await playPhone(page, { Twilio: voice });
  platform.data.users[0]!.voip_token = 'voice-token';
  const notify = (id_portal?: number) =>
    happen(page, 'pushNotificationReceived', { data: { payload: { ...gateCall(), id_portal } } });
  const pick = (name: string) => page.getByRole('button', { name }).click();
  await open('resident', 'messages');
  await page.getByText('Chave com').click();
  const box = page.getByPlaceholder('Enviar mensagem...');
  await box.fill('O portão da garagem');
  // Other notifications ask.
  const other = { payload: { module: 'faq', page: 'faq', id_portal: 2, open_in_foreground: true } };
  await happen(page, 'pushNotificationReceived', { data: other });
  await answer(page, 'Trocar de portal?', 'Não');

  await notify(2);
  await pick('Atender');
  await expect(heading(page)).toHaveText('Interfone digital');
  await expect(page.getByRole('button', { name: 'desligar' })).toBeVisible();
  await expect(tile(page, 'Portão de pedestres')).toHaveCount(0);
  await pick('desligar');
  await expect(box).toHaveValue('O portão da garagem');

  // The phone's client may be faster than the notification, which then closes the camera that is open.
  await happen(page, 'callInviteReceived', { from: 'Portaria' });
  await pick('Atender');
  await tile(page, 'Portão de pedestres').click();
  await expect(heading(page)).toHaveText('Portão de pedestres');
  await notify();
  await expect(page.getByRole('button', { name: 'Abrir' })).toBeVisible();
  await notify(2);
  await expect(heading(page)).toHaveText('Interfone digital');
  await expect(tile(page, 'Portão de pedestres')).toHaveCount(0);
  await happen(page, 'pushNotificationReceived', { data: other });
  await answer(page, 'Trocar de portal?', 'Não');
  await expect(page.getByRole('button', { name: 'desligar' })).toBeVisible();
  // That was the sign-in.
  expect(platform.sent('POST me/change-portal')).toHaveLength(1);
});

test('each call keeps its gate while another one rings', async ({ page, open, platform }) => {
  await playPhone(page, { Twilio: voice });
  platform.data.users[0]!.voip_token = 'voice-token';
  moveGate(platform);
  const notify = (id_portal: number) =>
    happen(page, 'pushNotificationReceived', { data: { payload: gateCall(id_portal) } });
  const pick = (name: string) => page.getByRole('button', { name }).click();
  const ringing = page.getByText('Interfone chamando...');
  const own = tile(page, 'Portão de pedestres');
  await open('resident');
  await notify(1);
  await expect(ringing).toBeVisible();
  await notify(2);
  await pick('Atender');
  await expect(own).toBeVisible();

  await notify(2);
  await pick('Recusar');
  await expect(ringing).toHaveCount(0);
  await expect(own).toBeVisible();
  await notify(2);
  await pick('Atender');
  await expect(ringing).toHaveCount(0);
  // The phone's client ends the first one now.
  await happen(page, 'callDidDisconnect');
  await happen(page, 'callDidConnect', {});
  await expect(tile(page, 'Portaria da Alameda')).toHaveCount(1);
  await expect(own).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'desligar' })).toHaveCount(1);
});

test('of two calls from the gate one ends, and the other goes on', async ({ page, open, platform }) => {
  await playPhone(page, { Twilio: voice });
  platform.data.users[0]!.voip_token = 'voice-token';
  moveGate(platform);
  const ringing = page.getByText('Interfone chamando...');
  const ring = async (id_portal: number) => {
    await happen(page, 'pushNotificationReceived', { data: { payload: gateCall(id_portal) } });
    await expect(ringing).toBeVisible();
  };
  const pick = (name: string) => page.getByRole('button', { name }).click();
  const expectCall = async (camera: string, pressed = false) => {
    await expect(ringing).toHaveCount(0);
    await expect(tile(page, camera)).toHaveCount(1);
    await expect(page.getByRole('button', { name: 'mudo', pressed })).toHaveCount(1);
  };
  await open('resident');
  await page.evaluate(() => {
    const call = Capacitor.nativePromise;
    Capacitor.nativePromise = async (plugin, method, ...rest) => {
      const { callDidConnect, callDidDisconnect } = phone.listeners;
      if (method === 'reportConnectedCall' && phone.isOn) callDidConnect!({});
      // The phone's client ends the call that is on for another one, and tells of both before it has done.
      if (method === 'acceptCallInvite') {
        callDidConnect!({});
        if (phone.isOn) callDidDisconnect!();
        phone.isOn = true;
        await new Promise(done => setTimeout(done, 100));
      }
      return call(plugin!, method!, ...rest);
    };
  });
  await ring(1);
  await pick('Atender');
  await expectCall('Portão de pedestres');
  await pick('mudo');

  // The second one gives up, is refused, and is answered.
  await ring(2);
  await happen(page, 'callDidDisconnect');
  await expectCall('Portão de pedestres', true);
  await ring(2);
  await pick('Recusar');
  await happen(page, 'callDidDisconnect');
  await expectCall('Portão de pedestres', true);
  await ring(2);
  await pick('Atender');
  await expectCall('Portaria da Alameda');
  await expect(page.getByText('Chamada finalizada.')).toHaveCount(0);

  // The one that is on ends while another rings.
  await ring(1);
  await page.evaluate(() => void (phone.isOn = false));
  await happen(page, 'callDidDisconnect');
  await expect(page.locator('q-call-controls')).toHaveCount(0);

  // Two ring at once: one is answered, and the other gives up.
  for (const from of ['Portaria', 'Garagem']) await happen(page, 'callInviteReceived', { from });
  await pick('Atender');
  await expectCall('Portão de pedestres');
  await happen(page, 'callDidDisconnect');
  await pick('mudo');
  await expectCall('Portão de pedestres', true);
});

test('a browser says that it can’t answer the gate', async ({ page, open }) => {
  await open('resident', 'voice-incoming', {});
  await page.getByRole('button', { name: 'Atender' }).click();
  await expect(page.getByRole('alertdialog')).toContainText('Use o aplicativo no celular');
});
