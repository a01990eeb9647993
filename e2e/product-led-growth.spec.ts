/*
 * Plays the app's promotional moments in a browser: the request for a rating, a showcase in slides
 * and a demonstration of a gate. Each test clicks through the screens and then compares what the
 * platform received, either as POST app-review or as POST worker/event. The platform's record
 * grows during a test, so a check takes the last entry, those after a remembered count, or the
 * whole list in order.
 */
import { expect, test } from './fixtures.ts';
import { playPhone } from './phone.ts';

test('users of the installed app are asked for a rating', async ({ page, open, platform }) => {
  await playPhone(page);
  const modal = page.locator('ion-modal');
  // Adding a pet is what brings up the request for a rating, so both halves of the test begin with
  // it.
  const addPet = async () => {
    await open('resident', 'pet-form');
    await page.getByRole('button', { name: 'Animal' }).press('Enter');
    await page.getByRole('radio', { name: 'Gato' }).click();
    await page.getByRole('button', { name: 'Confirmar' }).click();
    await page.getByLabel('Nome').fill('Mimi');
    await page.getByRole('button', { name: 'Enviar' }).click();
  };

  await addPet();
  // A low score leads to a question for the reason, with a text box, instead of to the store.
  await modal.getByRole('button', { name: 'Nota 2 de 5' }).click();
  // The second tap of a double tap comes when another button lies there.
  await page.evaluate(() =>
    addEventListener(
      'click',
      ({ clientX, clientY }) =>
        setTimeout(() => (document.elementFromPoint(clientX, clientY) as HTMLElement).click(), 150),
      { once: true },
    ),
  );
  // This click sets off the listener above, which clicks again at the same point 150 ms later,
  // when the next step of the dialog may lie there.
  await modal.getByRole('button', { name: 'Enviar' }).click();
  await modal.getByRole('textbox').click();
  // The repeated tap must not have sent the review before anything was written.
  expect(platform.sent('POST app-review')).toEqual([]);
  await modal.getByRole('textbox').fill('Demora para abrir.');
  // With the connection lost, the message is closed and the text must still be in the box, so that
  // the user can send it again without retyping.
  platform.fail('POST app-review', { status: 0 });
  await modal.getByRole('button', { name: 'Finalizar' }).click();
  await page.getByRole('button', { name: 'Ok' }).click();
  await expect(modal.getByRole('textbox')).toHaveValue('Demora para abrir.');
  platform.mend('POST app-review');
  await modal.getByRole('button', { name: 'Finalizar' }).click();
  await expect(modal.getByText('Obrigado pela ajuda.')).toBeVisible();
  // The last entry is the repeated attempt, whatever the failed one left in the record.
  expect(platform.sent('POST app-review').at(-1)!.body).toEqual({ score: 2, review: 'Demora para abrir.' });

  // Who likes the app goes straight on to the store.
  await addPet();
  // The reviews sent so far are counted, so that the slice below holds those of the second round
  // alone.
  const before = platform.sent('POST app-review').length;
  // A double click must still send one review: toMatchObject also compares the length of a list.
  await modal.getByRole('button', { name: 'Nota 5 de 5' }).dblclick();
  await expect(modal).toHaveCount(0);
  expect(platform.sent('POST app-review').slice(before)).toMatchObject([{ body: { score: 5 } }]);
});

test('a showcase leads through its slides and reports each one that is seen', async ({ page, open, platform }) => {
  const [portal] = platform.data.portals;
  // With access_key on and both access modules removed, generating a virtual key leads to the
  // showcase instead. The portal is changed before the page opens and reads it.
  portal!.product_led_growth.access_key = true;
  for (const code of ['access_control', 'access_control_guest']) delete portal!.modules[code];
  await open('resident', 'gatekeeper-form');
  await page.getByText('Única').click();
  await page.getByRole('button', { name: 'Gerar chave virtual' }).click();
  // Slides out of view are inert. A locator is looked up anew at each use, so slide and buttons
  // follow whichever slide is current.
  const slide = page.locator('section:not([inert])');
  const buttons = slide.locator('ion-button');
  // Just before it stands, a tap of the test would stop it.
  const arriveAt = (index: number) => expect(page.locator('.slides')).toHaveJSProperty('scrollLeft', index * 390);
  await expect(buttons).toHaveText(['Próximo']);
  await buttons.click();
  // A slide is 390 pixels wide, so this one stands at 1 * 390 = 390 and the next at 2 * 390 = 780.
  await arriveAt(1);
  await expect(slide.locator('b')).toHaveText('CHAVES VIRTUAIS');
  await expect(buttons).toHaveText(['Voltar', 'Próximo']);
  await buttons.last().click();
  await arriveAt(2);
  await expect(buttons).toHaveText(['Voltar', 'Fechar']);
  await buttons.first().click();
  await expect(buttons).toHaveText(['Voltar', 'Próximo']);

  const codes = () =>
    platform.sent('POST worker/event').map(({ body }) => (body as { data: { uuid: string } }).data.uuid);
  // Going back from the third slide to the second reports the second again, hence 1, 2, 3, 2. The
  // reports may arrive after the screen has changed, so the list is polled.
  await expect.poll(codes).toEqual([1, 2, 3, 2].map(number => `cp2_ac_gatekepper_key_slide_${number}`));
});

test('the garage gate of the demonstration opens and closes, and the user rates it', async ({
  page,
  open,
  platform,
}) => {
  await open('resident', 'product-led-growth-camera-view');
  const gate = page.getByRole('listitem').filter({ hasText: 'Portão Garagem' }).getByRole('button');
  await gate.click();
  // The button is locked while the gate is moving. The next click on it waits until it is enabled
  // again, and that one closes the gate.
  await expect(gate).toBeDisabled();
  await expect(page.getByText('Esqueceu de fechar o Portão?')).toBeVisible();
  await gate.click();
  await page.getByRole('button', { name: 'Nota 4 de 5' }).click();
  await expect(page.getByText('Comente com o gestor de seu condomínio!')).toBeVisible();
  await page.locator('ion-modal').getByRole('button', { name: 'Fechar' }).click();
  // Back where the demonstration was opened, with nothing of it left on the screen.
  await expect(page.getByRole('heading', { name: 'Controle de acesso' })).toHaveCount(0);
  await expect(page.locator('ion-toast')).toHaveCount(0);

  const steps = () => platform.sent('POST worker/event').map(({ body }) => (body as { data: object }).data);
  const who = { user: { id_user: 1 }, portal: { id_portal: 1 } };
  // Three reports, in this order and with nothing else: the start of the opening, its end and the
  // rating. The chosen 4 is in the last one alone.
  await expect.poll(steps).toEqual([
    { uuid: 'cp1_ac_camera_view_open_key', ...who },
    { uuid: 'cp1_ac_camera_view_open_key_finish', ...who },
    { uuid: 'cp1_ac_camera_view_keep_in_touch', ...who, rate: 4 },
  ]);
});
