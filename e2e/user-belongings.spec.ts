/*
 * Drives the profile's forms for vehicles, pets and devices in a browser, against a simulated
 * platform. A test opens a page as some account, works it through its Portuguese labels, and then
 * compares what is on screen with the requests that the platform recorded or the data that it
 * holds. Trouble is staged per route: fail answers with an error until mend is called, lose
 * carries out the request but drops its answer, and hold keeps the answer back until the function
 * it returned is called. Each has to be set before the tap that sends the request.
 */
import { answer, choose, expect, pickFiles, test } from './fixtures.ts';

test('a vehicle is registered, changed and removed', async ({ page, open, platform }) => {
  await open('manager', 'me');
  await page.getByRole('tab', { name: 'Veículos' }).click();
  await page.getByRole('radio', { name: 'Tenho veículo', exact: true }).click();
  await choose(page, 'Tipo', 'Automóvel');
  await choose(page, 'Marca', 'Toyota');
  await page.getByLabel('Placa').fill('BRA2E19');
  // The type, brand and plate are filled in by now, so it is the empty model alone that keeps the
  // form from being sent.
  await expect(page.getByRole('button', { name: 'Enviar' })).toBeDisabled();
  await page.getByLabel('Modelo').fill('Corolla');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText('O veículo foi adicionado com sucesso')).toBeVisible();
  const added = {
    id_vehicle: '',
    type: 'Automobile',
    id_vehicle_brand: 11,
    color: '',
    model: 'Corolla',
    license_plate: 'BRA2E19',
    additional_information: '',
    armored: '',
  };
  // A new record goes out with an empty id, and fields that nobody touched go out as empty
  // strings. Comparing the whole list also proves that one tap sent one request.
  expect(platform.sent('POST me/vehicle').map(({ body }) => body)).toEqual([added]);

  // A bicycle has neither plate nor armour, but what was typed is not lost.
  await page.getByText('Toyota Corolla').click();
  await page.getByRole('button', { name: 'Alterar' }).click();
  await expect(page.getByText('Toyota Corolla / BRA2E19')).toBeVisible();
  await choose(page, 'Tipo', 'Bicicleta');
  await expect(page.getByLabel('Modelo')).toHaveValue('Corolla');
  await expect(page.getByLabel('Placa')).toBeHidden();
  await choose(page, 'Tipo', 'Motocicleta');
  // Had the change to a bicycle cleared the field instead of hiding it, the plate would be empty
  // here and missing from the PUT below.
  await expect(page.getByLabel('Placa')).toHaveValue('BRA2E19');
  await page.getByText('Veículo blindado?').click();
  await page.getByLabel('Modelo').fill('Hilux');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText('O veículo foi alterado com sucesso')).toBeVisible();
  // The platform gave the new vehicle the id 101, which is now in both the path and the body.
  // Brand 11 and the plate are as they were added, and the switch turns armored from an empty
  // string into true.
  expect(platform.sent('PUT me/vehicle/101').map(({ body }) => body)).toEqual([
    { ...added, id_vehicle: 101, type: 'Motorcycle', model: 'Hilux', armored: true },
  ]);

  // It is still there after a look at the other tab.
  await page.getByRole('tab', { name: 'Pessoa' }).click();
  await page.getByRole('tab', { name: 'Veículos' }).click();
  await page.getByText('Toyota Hilux').click();
  await page.getByRole('button', { name: 'Apagar' }).click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(page.getByText('Veículo excluído com sucesso')).toBeVisible();
  // With the last vehicle gone, the tab asks again whether the user has one.
  await expect(page.getByRole('radio', { name: 'Tenho veículo', exact: true })).toBeVisible();
  expect(platform.data.users[1]!.vehicles).toEqual([]);
});

test('what was registered or removed shows, also when the answer to that got lost', async ({
  page,
  open,
  platform,
}) => {
  await open('resident', 'me');
  await page.getByRole('tab', { name: 'Veículos' }).click();
  // The vehicle is stored but the app is told of an error, so only a fresh look at the profile can
  // show it.
  platform.lose('POST me/vehicle');
  await page.getByRole('button', { name: 'Adicionar veículo' }).click();
  await choose(page, 'Tipo', 'Automóvel');
  await page.getByLabel('Modelo').fill('Corolla');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Ocorreu um erro');
  // Keeps the reload of the profile waiting while the user already edits another vehicle.
  const release = platform.hold('GET me');
  await page.getByRole('button', { name: 'Fechar' }).click();
  await page.getByText('Honda Fit').click();
  await page.getByRole('button', { name: 'Alterar' }).click();
  await page.getByLabel('Modelo').fill('Civic');
  // The fresh profile arrives under an open form. What was typed has to survive that, or the Honda
  // Civic below would not appear.
  release();
  // The browser itself may have sent it several times.
  const added = page.getByText('Corolla').first();
  // Attached rather than visible, because the form for the Honda still lies over the list.
  await expect(added).toBeAttached();
  await page.getByRole('button', { name: 'Enviar' }).click();
  const changed = page.getByText('Honda Civic');
  await expect(changed).toBeVisible();

  // The route is named by its pattern, so this holds for whatever id the Honda has.
  platform.lose('DELETE me/vehicle/:id');
  await changed.click();
  await page.getByRole('button', { name: 'Apagar' }).click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await answer(page, 'Ocorreu um erro');
  // The platform did delete it, so the row has to go in spite of the error, while the Corolla
  // stays.
  await expect(changed).toHaveCount(0);
  await expect(added).toBeVisible();
});

test('a declaration that the platform refuses goes back to what it was', async ({ page, open, platform }) => {
  await open('manager', 'me');
  await page.getByRole('tab', { name: 'Veículos' }).click();
  const none = page.getByRole('radio', { name: 'Declaro que não tenho veículo' });
  platform.fail('PUT me/vehicle/ignore/:flag', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await none.click();
  await expect(page.getByText('Fora do ar')).toBeVisible();
  await page.getByRole('button', { name: 'Ok' }).click();
  // The tap had ticked the radio button before the platform refused, so the page has to undo that
  // itself.
  await expect(none).not.toBeChecked();

  platform.mend('PUT me/vehicle/ignore/:flag');
  await none.click();
  await expect(none).toBeChecked();
  // The radio button may show the choice before the platform has stored it, hence the polling.
  await expect.poll(() => platform.data.users[1]!.vehicles_ignore).toBe(true);

  // Whoever has one after all takes it back, whether or not the form is filled in.
  await page.getByRole('radio', { name: 'Tenho veículo', exact: true }).click();
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(none).not.toBeChecked();
  // The refused attempt is recorded too: 1 declares that there is no vehicle, first in vain and
  // then with success, and 0 takes it back although the form was closed without being sent.
  expect(platform.sent('PUT me/vehicle/ignore/:flag').map(({ path }) => path)).toEqual([
    'me/vehicle/ignore/1?id_portal=1',
    'me/vehicle/ignore/1?id_portal=1',
    'me/vehicle/ignore/0?id_portal=1',
  ]);
});

test('a form whose options do not come says so, and can be tried again or left', async ({ page, open, platform }) => {
  await open('resident', 'me');
  await page.getByRole('tab', { name: 'Veículos' }).click();
  // Status 0 plays a connection that breaks, as opposed to a platform that answers with an error.
  platform.fail('POST config', { status: 0 });
  await page.getByRole('button', { name: 'Adicionar veículo' }).click();
  await expect(page.getByText('Ocorreu um erro ao se comunicar com o servidor')).toBeVisible();
  await page.getByRole('button', { name: 'Fechar' }).click();
  // Opening the form again asks for the options again, and meets the same failure because the
  // route is not mended yet.
  await page.getByRole('button', { name: 'Adicionar veículo' }).click();
  await expect(page.getByText('Ocorreu um erro ao se comunicar com o servidor')).toBeVisible();
  platform.mend('POST config');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByRole('button', { name: 'Tipo' })).toBeVisible();

  // From now on the options of last time will do.
  await page.getByRole('button', { name: 'Fechar' }).click();
  // The options were loaded once by now, so the form opens although this request fails.
  platform.fail('POST config', { status: 0 });
  await page.getByRole('button', { name: 'Adicionar veículo' }).click();
  await choose(page, 'Tipo', 'Automóvel');

  // But not for a session that the platform has ended.
  await page.getByRole('button', { name: 'Fechar' }).click();
  // A 401 must not be covered up by the options kept from before: the user is told and ends up at
  // the start page.
  platform.fail('POST config', { status: 401, body: { code: 401, description: 'Sua sessão expirou.' } });
  await page.getByRole('button', { name: 'Adicionar veículo' }).click();
  await answer(page, 'Sua sessão expirou.');
  await expect(page.getByRole('button', { name: 'Já sou cadastrado' })).toBeVisible();
});

test('ids that are texts name their records as numbers do', async ({ page, open, platform }) => {
  const { vehicles, devices } = platform.data.users[0]!;
  // The form still has to find Honda among its brands when the vehicle names it by the text '6'.
  Object.assign(vehicles[0]!.brand!, { id_vehicle_brand: '6' });
  // This id cannot be read as a number, so any conversion on the way would spoil the path of the
  // DELETE below.
  Object.assign(devices[0]!, { id_device: 'a1b2' });
  await open('resident', 'me');
  await page.getByRole('tab', { name: 'Veículos' }).click();
  await page.getByText('Honda Fit').click();
  await page.getByRole('button', { name: 'Alterar' }).click();
  await expect(page.getByRole('button', { name: 'Marca' })).toHaveAccessibleName(/Honda/);
  await page.getByRole('button', { name: 'Fechar' }).click();
  // The last of these blocks on the tab is the one with the devices.
  await page.locator('user-belongings').last().locator('q-list-row').first().click();
  await page.getByRole('button', { name: 'Apagar' }).click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect.poll(() => platform.sent('DELETE me/device/a1b2')).toHaveLength(1);
});

test('a pet is registered with a picture, changed and removed', async ({ page, open, platform }) => {
  await open('manager', 'me');
  await page.getByRole('tab', { name: 'Veículos' }).click();
  await page.getByRole('radio', { name: 'Tenho animal de estimação', exact: true }).click();
  await choose(page, 'Animal', 'Gato');
  const send = page.getByRole('button', { name: 'Enviar' });
  // Unlike the vehicle form, this one lets the button be tapped while the name is missing, and
  // answers with a request to revise it.
  await send.click();
  await answer(page, 'Revise o formulário');
  await page.getByRole('textbox', { name: 'Nome' }).fill('Mingau');
  const picture = { name: 'mingau.png', mimeType: 'image/png', buffer: Buffer.from('') };
  await pickFiles(page.getByRole('button', { name: 'Selecionar arquivo' }), picture);
  // When the picture cannot be uploaded, the pet must not be sent without it. The single POST
  // compared below proves that the failed try sent none.
  platform.fail('POST upload/multipart', { status: 0 });
  await send.click();
  await answer(page, 'Revise o formulário');
  platform.mend('POST upload/multipart');
  await send.click();
  await expect(page.getByText('O animal de estimação foi adicionado com sucesso.')).toBeVisible();
  // The upload is known by two values: its uuid is what the pet's form sends, and its url is what
  // the stored pet then has for a photo.
  const { uuid, url } = platform.data.files[0]!;
  const added = { id_pet: '', id_pet_type: 2, name: 'Mingau', gender: '', size: '', characteristics: '', file: [uuid] };
  expect(platform.sent('POST me/pet').map(({ body }) => body)).toEqual([added]);
  expect(platform.data.users[1]!.pets).toMatchObject([{ name: 'Mingau', photo: url }]);

  await page.getByText('Mingau').click();
  await page.getByRole('button', { name: 'Alterar' }).click();
  await choose(page, 'Porte', 'Pequeno');
  await send.click();
  await expect(page.getByText('O animal de estimação foi alterado com sucesso.')).toBeVisible();
  // No new picture was picked, so file is empty instead of naming the old upload again. Apart from
  // that, only the id and the size differ from what was added.
  expect(platform.sent('PUT me/pet/101').map(({ body }) => body)).toEqual([
    { ...added, id_pet: 101, size: 'small', file: '' },
  ]);

  await page.getByText('Mingau').click();
  await page.getByRole('button', { name: 'Apagar' }).click();
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(page.getByText('Animal de estimação excluído com sucesso')).toBeVisible();
  await expect(page.getByRole('radio', { name: 'Tenho animal de estimação', exact: true })).toBeVisible();
});

test('a form that is left during its upload is not sent, and a refused upload ends the session', async ({
  page,
  open,
  platform,
}) => {
  // Stops at the tap on the button, because the callers have the upload held or refused and look
  // at different outcomes.
  const send = async () => {
    await choose(page, 'Animal', 'Gato');
    await page.getByRole('textbox', { name: 'Nome' }).fill('Mingau');
    const picture = { name: 'mingau.png', mimeType: 'image/png', buffer: Buffer.from('') };
    await pickFiles(page.getByRole('button', { name: 'Selecionar arquivo' }), picture);
    await page.getByRole('button', { name: 'Enviar' }).click();
  };
  // The two ways out are functions, so that each is taken in its own round, after the form has
  // been filled in.
  for (const leave of [() => page.getByRole('button', { name: 'Fechar' }).click(), () => page.goBack()]) {
    await open('resident', 'pet-form', {});
    const release = platform.hold('POST upload/multipart');
    await send();
    await expect(page.getByText('Enviando arquivo...')).toBeVisible();
    // The upload ends while the page is still on its way out.
    const leaving = page.evaluate(
      () => new Promise<void>(left => addEventListener('ionModalWillDismiss', () => left(), { once: true })),
    );
    // The listener above is registered before the form is left and awaited only afterwards, since
    // a listener added later could miss the event.
    await leave();
    await answer(page, 'Sair sem enviar?', 'Sim');
    await leaving;
    // Lets the upload finish between the start of the dismissal and the removal of the page, when
    // code that waits for it could still go on to send the pet.
    release();
    await expect(page.locator('pet-form-page')).toHaveCount(0);
  }
  // The user goes on to something else.
  await page.getByText('Olá Ana').click();
  await expect(page.getByLabel('Profissão')).toBeVisible();

  await open('resident', 'pet-form', {});
  platform.fail('POST upload/multipart', { status: 401, body: { message: 'Sua sessão expirou.' } });
  await send();
  await answer(page, 'Sua sessão expirou.');
  await expect(page.getByRole('button', { name: 'Já sou cadastrado' })).toBeVisible();
  // Covers all three tries: the two forms that were left and the one whose upload was refused.
  expect(platform.sent('POST me/pet')).toEqual([]);
});
