/*
 * Runs a newcomer through completing the profile in the browser, while the `platform` fixture
 * supplies the data and decides which requests fail. The tests click through the page and then
 * compare what it shows with `platform.data` and with the requests recorded by `platform.sent`. A
 * failure set with `fail` stays until `mend` for the same route, so each retry needs the `mend`
 * before it. The newcomer's records are reached as `users[4]` and as the member with `id_user` 5.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

const photo = {
  name: 'eu.svg',
  mimeType: 'image/svg+xml',
  buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="300" height="200" />'),
};

/**
 * Starts waiting for the file chooser before the click: if the click were awaited first, the event
 * could fire with nobody listening and the wait would time out. `last()` takes the match furthest
 * down the document when several buttons fit the name.
 */
const choose = async (page: Page, button: string, files: { name: string; mimeType: string; buffer: Buffer }[]) => {
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('button', { name: button }).last().click(),
  ]);
  await chooser.setFiles(files);
};

/**
 * Looks for the button only inside the alert with this text, because the page behind can have one
 * of the same name, as with 'Sair' below.
 */
const alertButton = (page: Page, text: string, button: string) =>
  page.locator('ion-alert', { hasText: text }).getByRole('button', { name: button }).click();

test('a photo can be changed again after a change that failed or was given up', async ({ page, open, platform }) => {
  await open('newcomer');
  const change = 'Clique aqui para atualizar a sua foto';
  await choose(page, change, [photo]);
  // Giving up the first change has to leave the button usable, or the next `choose` would get no
  // file chooser.
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.getByRole('button', { name: 'Concluir' })).toBeHidden();

  // The second round reaches the platform and is refused. The same file is then chosen a third
  // time, which must still count as a new choice.
  platform.fail('PUT me/photo', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await choose(page, change, [photo]);
  await page.getByRole('button', { name: 'Concluir' }).click();
  await alertButton(page, 'Fora do ar', 'Ok');
  platform.mend('PUT me/photo');
  await choose(page, change, [photo]);
  await page.getByRole('button', { name: 'Concluir' }).click();

  await expect(page.getByRole('button', { name: change })).toBeHidden();
  // The address is read from the platform's record, and the next line looks for an image with that
  // very address, so the stored photo and the shown one can't differ.
  expect(platform.data.users[4]!.photo).toContain('/files/stored/');
  await expect(page.locator(`img[src="${platform.data.users[4]!.photo}"]`)).toBeVisible();
});

test('declarations and documents go to the platform at once', async ({ page, open, platform }) => {
  const lucas = platform.data.users[4]!;
  await open('newcomer');
  const alone = page.getByRole('radio', { name: 'Declaro que moro sozinho' });
  // The refusal comes only after the resident has confirmed. The radio must then fall back to
  // unchecked, otherwise it would claim a declaration that the platform doesn't have.
  platform.fail('PUT me/other-users/ignore/1', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await alone.click();
  await alertButton(page, 'Confirmo que moro sozinho', 'Confirmar');
  await alertButton(page, 'Fora do ar', 'Ok');
  await expect(alone).not.toBeChecked();
  platform.mend('PUT me/other-users/ignore/1');
  await alone.click();
  await alertButton(page, 'Confirmo que moro sozinho', 'Confirmar');
  await expect(page.getByText('Dados atualizados com sucesso')).toBeVisible();
  await expect(alone).toBeHidden();
  expect(lucas.other_users_ignore).toBe(true);

  // Without `exact` a name also matches as part of a longer one, and a second radio containing
  // these words would make the locator ambiguous.
  const pet = page.getByRole('radio', { name: 'Tenho animal de estimação', exact: true });
  await pet.click();
  // Closing what the radio has opened, without filling it in, must not leave the radio checked.
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(pet).not.toBeChecked();

  // Each file contains its own name as content, so the expected base64 below can be computed with
  // `btoa(name)`.
  const paper = (name: string) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from(name) });
  await choose(page, 'Anexar', [paper('contrato.pdf'), paper('aditivo.pdf')]);
  await expect(page.getByText('Anexo adicionado com sucesso')).toBeVisible();
  // `toMatchObject` ignores further fields of the body but not further entries of an array: both
  // files have to travel in one single request, in the order chosen.
  expect(platform.sent('POST user_unit/file').map(({ body }) => body)).toMatchObject([
    {
      id_message: null,
      id_responsible_moderation: platform.data.members.find(({ id_user }) => id_user === 5)!.homes[0]!.id_user_unit,
      file_user_unit_moderation: { id_configuration: null, files: [] },
      file: [
        { name: 'contrato.pdf', content: btoa('contrato.pdf') },
        { name: 'aditivo.pdf', content: btoa('aditivo.pdf') },
      ],
    },
  ]);
  // A locator is evaluated anew at each use, so the same constant serves to click the file and
  // later to see that it has gone.
  const addition = page.getByRole('button', { name: 'aditivo.pdf' });
  await addition.click();
  await page.getByRole('button', { name: 'Remover' }).click();
  await alertButton(page, 'Tem certeza que deseja remover esse documento?', 'Sim');
  await expect(page.getByText('Anexo removido com sucesso')).toBeVisible();
  await expect(addition).toBeHidden();
  await expect(page.getByText('contrato.pdf')).toBeVisible();
});

test('who waits for the management sees why, and can leave', async ({ page, open, platform }) => {
  const member = platform.data.members.find(({ id_user }) => id_user === 5)!;
  // Status 0 gives the page the message about a failed communication with the server, along with a
  // button to try again.
  platform.fail('GET me/moderation', { status: 0 });
  await open('newcomer');
  await expect(page.getByText('Ocorreu um erro ao se comunicar com o servidor')).toBeVisible();
  platform.mend('GET me/moderation');
  // The member changes only after the page has failed to load, so the waiting state can only come
  // from the retry.
  member.supporting_document_status = 'waiting';
  member.id_message = 77;
  // `fail` with status 200 fails nothing here: it sets a fixed answer for the message that the
  // member now points to.
  platform.fail('GET message/:id', { status: 200, body: { id_message: 77 } });
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.getByText('A administração está analisando estes documentos.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Fale com a administração' })).toBeVisible();

  await page.getByRole('button', { name: 'Sair' }).click();
  await alertButton(page, 'Deseja sair?', 'Sair');
  await expect(page.getByRole('button', { name: 'Já sou cadastrado' })).toBeVisible();
  // Once logged out there must be no way back to the profile page.
  await expect(page.getByRole('button', { name: 'Voltar' })).toHaveCount(0);
});

test('who closes the choice of a portal without a choice can open it again', async ({ page, platform }) => {
  // Enters by an address with the token instead of by `open`, so that the choice of a portal comes
  // up and can be closed without choosing.
  await page.goto(`/?token=${platform.data.users[4]!.token}&page=login-complete-profile`);
  await page.getByRole('button', { name: 'Fechar' }).click();
  // Limited to `ion-content`, so that only a button in the content of a page is clicked.
  await page.locator('ion-content').getByRole('button', { name: 'Selecione o portal' }).click();
  await page.getByText('Bosque dos Manacás').click();
  await expect(page.getByText('Completar o cadastro')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Bosque dos Manacás' })).toBeVisible();
});
