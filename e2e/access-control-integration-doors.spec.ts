// What a manager settles for the doors: names, order, which ones residents see, the cameras beside them and their codes.
import type { Page } from '@playwright/test';
import { answer, expect, hide, test } from './fixtures.ts';

/**
 * A string in hasText matches any part of the text regardless of case, so a fragment of a
 * section's heading is enough to find it.
 */
const section = (page: Page, title: string) => page.locator('q-section', { hasText: title });
/**
 * Where several such buttons are in the document, last() takes the one furthest down; without it a
 * second match would make the click fail.
 */
const back = (page: Page) => page.getByRole('button', { name: 'Voltar' }).last().click();

/** Enters a text and leaves the field. */
async function enter(page: Page, title: string, field: string, text: string) {
  // The locator is returned so that the caller can check what the field holds once the page has
  // accepted, changed or refused the text.
  const input = section(page, title).getByRole('textbox', { name: field });
  await input.fill(text);
  await input.press('Enter');
  return input;
}

test('doors are named, ordered and hidden, and residents see them so', async ({ page, open, platform }) => {
  const config = 'PUT access-control/update-config/:uuid';
  const [names, order] = ['Insira um nome', 'Ordem de exibição'];
  await open('manager', 'access-control-integration-index');
  const openSettings = () => page.getByRole('button', { name: 'Nomes das portas' }).first().click();
  await openSettings();
  const zone = page.getByRole('radio', { name: 'Zona' });
  // The refusal has no body, hence the general error text below. The radio button must fall back
  // too, or the page would show a setting that was not stored.
  platform.fail(config, { status: 500 });
  await zone.click();
  await answer(page, 'Ocorreu um erro inesperado');
  await expect(zone).not.toBeChecked();
  platform.mend(config);

  // The names come anew, but not where the user is typing.
  const gym = section(page, names).getByRole('textbox', { name: 'Academia' });
  // The list that is fetched after the change of name type is held back, so that it arrives while
  // "Sala de" is already in the field.
  const release = platform.hold('GET access-control/user/devices');
  await zone.click();
  await expect(page.getByText('Tipo de nome atualizado com sucesso')).toBeVisible();
  await gym.fill('Sala de');
  release();
  // The other door's new name proves that the held list has arrived, before the typing goes on.
  await expect(section(page, names).getByRole('textbox', { name: 'Portão de pedestres' })).toHaveValue('Entrada');
  // Typing key by key appends to what is there. Had the list overwritten the field, the result
  // would not be "Sala de ginástica", whereas fill would hide the loss.
  await gym.pressSequentially(' ginástica');
  await gym.press('Enter');
  await expect(page.getByText('Dispositivo atualizado com sucesso')).toBeVisible();

  // Several changes of one box arrive one after the other.
  const slow = platform.hold(config);
  const box = section(page, 'NÃO devem aparecer').getByRole('checkbox', { name: 'Hall da Torre Ipê' });
  for (let taps = 0; taps < 3; taps++) await box.click();
  // That something is not sent cannot be polled for, so the test gives wrongly early requests a
  // moment to show up.
  await page.waitForTimeout(300);
  // Refused requests count as well: two for the radio button, one for the name and the first of
  // the three taps make four. The other two taps wait for its answer.
  expect(platform.sent(config)).toHaveLength(4);
  slow();
  await expect.poll(() => platform.sent(config).length).toBe(6);
  // Three taps on an empty box go on, off, on; sent out of order they could leave the wrong state
  // behind.
  await expect(box).toBeChecked();

  await enter(page, order, 'Academia', '1');
  const gate = await enter(page, order, 'Portão de pedestres', '1');
  await answer(page, 'A posição 1 já é de "Sala de ginástica"');
  // A position belongs to one door at a time, so the refused entry is cleared. It is accepted
  // further down, after "Academia" has given up position 1.
  await expect(gate).toHaveValue('');
  await enter(page, order, 'Academia', '');
  await enter(page, order, 'Portão de pedestres', '1');
  await enter(page, order, 'Portão de pedestres', '1');
  await expect.poll(() => platform.data.accessKey[0]!.order).toBe('1');
  const entries = platform.sent(config).map(({ body }) => body);
  // The slice skips the two radio requests. The two settings build their keys differently: 1_2_16
  // gives 2_16 for a name, while 1_2_12 gives 2_2_12 for a hidden door.
  expect(entries.slice(2, 4)).toEqual([
    { node_key: 'accesskeyAlias', key: '2_16', value: 'Sala de ginástica', unique_id: '1_2_16' },
    { node_key: 'invisibleDevice', key: '2_2_12', value: true, unique_id: '1_2_12' },
  ]);
  // Six requests were counted before the order fields were used, so the five entries made there
  // may add only four.
  expect(entries).toHaveLength(10);

  await back(page);
  await openSettings();
  await expect(zone).toBeChecked();
  // The resident's view is the real check: the new name appears, and the door that was hidden by
  // the taps is missing.
  await open('resident');
  await page.getByRole('button', { name: 'Chave virtual' }).click();
  await expect(page.getByText('Sala de ginástica')).toBeVisible();
  await expect(page.getByText('Torre Ipê')).toHaveCount(0);
});

test('a door that gets another place stays where it is as long as the user goes on', async ({
  page,
  open,
  platform,
}) => {
  await open('manager', 'access-key-alias');
  const place = (door: string) => section(page, 'Ordem de exibição').getByRole('textbox', { name: door });
  await expect(place('Academia')).toBeVisible();
  // The first door gets its new place behind the page's back. The 7 can appear in its field only
  // through a fresh list, which tells the test that the list has come.
  platform.data.accessKey[0]!.order = '7';
  const release = platform.hold('GET access-control/user/devices');
  await place('Academia').fill('1');
  const name = section(page, 'Insira um nome').getByRole('textbox', { name: 'Academia' });
  // Going on to the name field leaves the order field, while the answer with the changed order is
  // still held.
  await name.fill('Sala de');
  release();
  await expect(place('Portão de pedestres')).toHaveValue('7');
  // Moving an input within the document would take the focus from it, so the rows must not be
  // sorted anew while one of them is being edited.
  await expect(name).toBeFocused();
});

test('a name that is half typed when the session ends is not sent', async ({ page, open, platform }) => {
  await open('manager', 'access-key-alias');
  await section(page, 'Insira um nome').getByRole('textbox', { name: 'Academia' }).fill('Sala de');
  const refusal = { status: 401, body: { code: 401, description: 'Entre novamente' } };
  platform.fail('GET access-control/user/devices', refusal);
  // Hiding and showing the page makes it fetch the doors again, and that request meets the 401.
  await hide(page, true);
  await hide(page, false);
  await answer(page, 'Entre novamente');
  await expect(section(page, 'Insira um nome')).toHaveCount(0);
  // The field disappears with the text still in it. That must not pass for the user leaving the
  // field, which would save the half name.
  expect(platform.sent('PUT access-control/update-config/:uuid')).toHaveLength(0);
});

test('a monitoring provider’s doors have keys of their own, and no type of name', async ({ page, open, platform }) => {
  await open('manager', 'access-key-alias', undefined, 2);
  const name = await enter(page, 'Insira um nome', 'Porta social', 'Entrada');
  await expect(page.getByText('Dispositivo atualizado com sucesso')).toBeVisible();
  // Without a name of its own the door has its first one again.
  await name.fill('  ');
  await name.press('Enter');
  await expect(name).toHaveValue('Porta social');
  const entries = platform.sent('PUT access-control/update-config/:uuid').map(({ body }) => body);
  // Blanks are trimmed before they are sent: two spaces go out as an empty value under the same
  // key.
  expect(entries).toMatchObject([
    { key: '2_2', value: 'Entrada' },
    { key: '2_2', value: '' },
  ]);
  await expect(page.getByRole('radio')).toHaveCount(0);
});

test('of two systems the one is set up that the user has opened, also where it belongs to another portal', async ({
  page,
  open,
  platform,
}) => {
  // Mapping over the numbers puts system 6 before 5 whatever their order in the data, which a
  // filter would keep.
  const installs = [6, 5].map(id => platform.data.applications.find(({ id_install }) => id_install === id));
  platform.fail('GET portal/:id/application', { status: 200, body: installs });
  await open('manager', 'access-control-integration-index');
  // There is no first() here, so the click also demands that exactly one such button is on the
  // page.
  await page.getByRole('button', { name: 'Nomes das portas' }).click();
  await expect(page.getByRole('textbox', { name: 'Porta social' }).first()).toBeVisible();
});

test('a camera gets its doors, also where two servers use the same number', async ({ page, open, platform }) => {
  platform.fail('GET camera', { status: 0 });
  await open('manager', 'camera-access-key');
  await expect(page.getByText('Ocorreu um erro ao se comunicar')).toBeVisible();
  platform.mend('GET camera');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  const camera = page.getByRole('group', { name: 'Bicicletário' }).getByRole('button');
  const choose = async (door = 'Hall da Torre Ipê') => {
    // The alert of the previous round has to be gone, or the checkbox and the button could be
    // found in the old one.
    await expect(page.locator('ion-alert')).toHaveCount(0);
    await camera.press('Enter');
    await page.getByRole('checkbox', { name: door }).click();
    await page.getByRole('button', { name: 'Confirmar' }).click();
  };
  platform.fail('PUT camera/:id/key', { status: 500, body: { description: 'Tente mais tarde' } });
  await choose();
  await answer(page, 'Tente mais tarde');
  // After the refusal the name lists no door, so the next round starts from an unticked box and
  // ticks it again.
  await expect(camera).toHaveAccessibleName('Chave virtual');
  platform.mend('PUT camera/:id/key');
  await choose();
  await expect(page.getByText('Câmera Bicicletário atualizada com sucesso')).toBeVisible();

  // Whoever comes back at once finds the change that is still on its way.
  const release = platform.hold('PUT camera/:id/key');
  // The first door stays ticked from the round before, so this adds "Academia" to it; the final
  // name therefore lists both.
  await choose('Academia');
  await expect(camera).toHaveAccessibleName(/Academia/);
  await back(page);
  await page.getByRole('button', { name: 'Portas das câmeras' }).first().click();
  // The camera is not shown until the held change is answered. Shown earlier, it would carry the
  // doors from before the change.
  await expect(camera).toHaveCount(0);
  release();
  await expect(camera).toHaveAccessibleName('Chave virtual, Hall da Torre Ipê, Academia');
});

test('the code at a door is typed, made anew and printed as it is now', async ({ page, open, platform, context }) => {
  const generate = 'POST access-control/access-key/qr-code/:uuid/generate';
  await open('manager', 'qrcode-device');
  const door = section(page, 'Portão de pedestres');
  const field = door.getByRole('textbox', { name: 'QR Code', exact: true });
  await expect(door.getByRole('button', { name: 'Imprimir' }).last()).toBeDisabled();
  await field.fill('');
  await field.press('Enter');
  await answer(page, 'O valor do token não pode ser vazio!', 'Fechar');
  // An empty code is rejected and the stored one comes back, unlike a code that the platform
  // refuses, which stays in the field for another try.
  await expect(field).toHaveValue('acacias-pedestres');

  platform.fail(generate, { status: 500, body: { description: 'Tente mais tarde' } });
  // The ampersand has a meaning of its own in addresses and in markup, so the printed page shows
  // this code whole only if it was escaped on the way.
  await field.fill('a&b');
  await field.press('Enter');
  await answer(page, 'Não foi possível salvar!Tente mais tarde');
  await expect(field).toHaveValue('a&b');
  platform.mend(generate);
  await field.press('Enter');
  // Waiting for the new page has to begin before the click, or its event could be missed. The
  // double click must still open just one: the app and the print make two pages.
  const [printed] = await Promise.all([
    context.waitForEvent('page'),
    door.getByRole('button', { name: 'Imprimir' }).first().dblclick(),
  ]);
  await expect(printed.getByText('Aqui se imprime o QR Code "a&b".')).toBeVisible();
  expect(context.pages()).toHaveLength(2);
  await printed.close();

  // Whoever empties the field for another code is asked one thing, and told one.
  const codes = 'GET access-control/access-key/:uuid/qr-code';
  // With this route failing, the page cannot read the new code. Saving succeeds all the same, so
  // the field stays empty and no error may appear.
  platform.fail(codes, { status: 500 });
  for (const [nothing, button] of [
    ['  ', 'Cancelar'],
    ['', 'Ok'],
  ] as const) {
    await field.fill(nothing);
    await door.getByRole('button', { name: 'Gerar' }).first().click();
    await expect(page.getByText('Deseja gerar um novo código?')).toBeVisible();
    // Clicking the button also leaves the empty field, which by itself would bring the complaint
    // about an empty value. Only the question may be open.
    await expect(page.locator('ion-alert')).toHaveCount(1);
    await answer(page, 'Deseja gerar um novo código?', button);
  }
  await expect(field).toHaveValue('');
  await expect(page.getByText('Salvo com sucesso!')).toBeVisible();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  platform.mend(codes);
  await hide(page, true);
  await hide(page, false);
  // Once the route works again, returning to the page fetches the code; 36 characters of
  // hexadecimal digits and hyphens are the form of a UUID.
  await expect(field).toHaveValue(/^[-0-9a-f]{36}$/);
  expect(platform.sent(generate).at(-1)!.body).toMatchObject({ device: { unique_id: '1_1_12' }, type: 'in' });
  expect(await field.inputValue()).toBe(platform.data.accessKey[0]!.codes[0]);

  // What the platform has refused is sent once more to be printed, but not when the user leaves.
  const { length } = platform.sent(generate);
  await field.fill('acacias-garagem');
  for (let taps = 0; taps < 2; taps++) {
    await door.getByRole('button', { name: 'Imprimir' }).first().click();
    await answer(page, 'Este código já é de outra porta.');
  }
  await back(page);
  await expect(field).toHaveCount(0);
  // Two taps on the print button make two requests; leaving with the refused code still in the
  // field must add none.
  expect(platform.sent(generate)).toHaveLength(length + 2);
});

test('after a lost answer the doors are shown as they are now', async ({ page, open, platform }) => {
  const [config, generate, beside] = [
    'PUT access-control/update-config/:uuid',
    'POST access-control/access-key/qr-code/:uuid/generate',
    'PUT camera/:id/key',
  ];
  // The change takes effect and only its answer is dropped: below, the page reports an error and
  // yet has to show the new state.
  for (const route of [config, generate, beside]) platform.lose(route);
  await open('manager', 'access-key-alias');
  const gym = section(page, 'NÃO devem aparecer').getByRole('checkbox', { name: 'Academia' });
  // Hiding and showing the door in turn proves that the box follows what is stored. A page that
  // merely undid a failed tap would fail in the first round already.
  for (const isHidden of [true, false]) {
    await gym.click();
    await answer(page, 'Ocorreu um erro');
    await expect(gym).toBeChecked({ checked: isHidden });
  }
  const place = await enter(page, 'Ordem de exibição', 'Academia', '10007');
  await answer(page, 'Ocorreu um erro');
  await expect(place).toHaveValue('10007');

  await open('manager', 'qrcode-device');
  const door = section(page, 'Portão de pedestres');
  await door.getByRole('button', { name: 'Gerar' }).first().click();
  await answer(page, 'Deseja gerar um novo código?');
  await answer(page, 'Não foi possível salvar!');
  // The code was made on the platform, so despite the message the field holds the new one instead
  // of "acacias-pedestres".
  await expect(door.getByRole('textbox').first()).toHaveValue(/^[-0-9a-f]{36}$/);

  await open('manager', 'camera-access-key');
  const camera = page.getByRole('group', { name: 'Bicicletário' }).getByRole('button');
  await camera.press('Enter');
  await page.getByRole('checkbox', { name: 'Academia' }).click();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  await answer(page, 'Ocorreu um erro');
  await expect(camera).toHaveAccessibleName('Chave virtual, Academia');
});

test('a code that nobody knows yet is asked for before it is printed', async ({ page, open, platform, context }) => {
  const [generate, codes] = [
    'POST access-control/access-key/qr-code/:uuid/generate',
    'GET access-control/access-key/:uuid/qr-code',
  ];
  await open('manager', 'qrcode-device');
  const door = section(page, 'Portão de pedestres');
  await expect(door.getByRole('textbox').first()).toHaveValue('acacias-pedestres');
  platform.lose(generate);
  // The platform has a new code, but the answer that tells it is lost and the codes cannot be
  // fetched either. The page is left without a code it could print.
  platform.fail(codes, { status: 0 });
  await door.getByRole('button', { name: 'Gerar' }).first().click();
  await answer(page, 'Deseja gerar um novo código?');
  await answer(page, 'Não foi possível salvar!');
  const print = door.getByRole('button', { name: 'Imprimir' }).first();
  // Printing asks for the code first. While that fails there is an error instead of a sheet with
  // the outdated code.
  await print.click();
  await answer(page, 'Ocorreu um erro');
  platform.mend(codes);
  const [printed] = await Promise.all([context.waitForEvent('page'), print.click()]);
  // The sheet is compared with the stored code, not with the field, since the old code would still
  // open a door's page without complaint.
  await expect(printed.getByText(`"${platform.data.accessKey[0]!.codes[0]}"`)).toBeVisible();
});
