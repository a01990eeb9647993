/*
 * Fills in the long and the short form for documents as a manager and compares the bodies sent
 * field by field. Data is changed before a page opens, so that the lists contain people with two
 * units, towers without a name or a hundred extra residents. Whether `document-upload-form`
 * creates or changes depends on its parameters: with a `document` it sends a PUT to that document,
 * otherwise a POST. Uploading the file is a separate request before the document itself.
 */
import type { Page } from '@playwright/test';
import { answer, choose, expect, pickFiles, test } from './fixtures.ts';

const send = (page: Page) => page.getByRole('button', { name: 'Enviar', exact: true }).click();
const audience = (page: Page) => page.getByRole('button', { name: 'Para' });
const minutes = { name: 'Ata.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') };

test('a manager posts a document for exactly the people meant', async ({ page, open, platform }) => {
  // One of them has units in two towers, and nobody can be found who has none.
  const marcelo = platform.data.members.find(({ id_user, id_portal }) => id_user === 6 && id_portal === 1)!;
  // Copies the first home and replaces only the ids of the unit, so the same person appears twice
  // in the list of residents.
  marcelo.homes.push({ ...marcelo.homes[0]!, id_user_unit: 900, id_unit: 1210 });
  // A tower without a name gives its people no caption.
  platform.data.portals[0]!.divisions[1]!.name = '';
  await open('manager', 'document-upload-form', {});
  await send(page);
  await answer(page, 'Revise o formulário');
  await page.getByLabel('Nome').fill('Ata de junho');
  await choose(page, 'Tipo do documento', 'Atas');
  await pickFiles(page.getByRole('button', { name: 'Selecionar arquivo' }), minutes);

  // What was chosen for another level counts no more.
  await choose(page, 'Nível de acesso', 'Torres');
  // A level that needs an audience can't be sent while none is chosen.
  await send(page);
  await answer(page, 'Revise o formulário');
  await audience(page).click();
  await page.getByRole('checkbox', { name: 'Torre Manacá' }).click();
  // This tower has no units, so ticking it asks for a confirmation first, while the next one is
  // ticked at once.
  await answer(page, 'Divisão sem unidades', 'Confirmar');
  await page.getByRole('checkbox', { name: 'Torre Ipê' }).click();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  await expect(audience(page)).toContainText('Torre Manacá (em obras), Torre Ipê');
  await choose(page, 'Nível de acesso', 'Usuários');
  await expect(audience(page)).not.toContainText('Torre');

  await audience(page).click();
  const people = page.getByRole('checkbox', { name: 'Marcelo Souza' });
  // An array of patterns demands exactly two rows in this order, one for each home of the same
  // person.
  await expect(people).toHaveText([/52$/, /32$/]);
  // Only one heading is left, as the name of the other tower was emptied above.
  await expect(page.locator('document-residents-page h2')).toHaveText(['Torre Ipê']);
  // Further people join the list while it loads: what is searched stays in its place.
  await page.getByRole('button', { name: 'Pesquisar' }).click();
  await page.getByRole('searchbox').fill('marcelo');
  await expect(page.getByRole('checkbox', { name: 'Ana Beatriz' })).toHaveCount(0);
  await people.last().click();
  // Ticking one of the two rows ticks both, because the choice belongs to the person and not to
  // the unit.
  await expect(people.first()).toBeChecked();
  await page.getByRole('searchbox').fill('ana beatriz');
  await expect(people).toHaveCount(0);
  await page.getByRole('checkbox', { name: 'Ana Beatriz' }).click();
  await page.getByRole('searchbox').fill('joão batista');
  // This person has no unit, so even the full name finds nobody.
  await expect(page.getByText('Nenhum resultado para a pesquisa')).toBeVisible();
  await page.getByRole('searchbox').fill('sônia');
  await page.getByRole('checkbox', { name: 'Sônia Moraes' }).click();
  // Going back in the browser keeps the choice, just as the button 'Fechar' does further down.
  await page.goBack();
  await expect(audience(page)).toContainText('Marcelo Souza, Ana Beatriz Souza, Sônia Moraes');
  await audience(page).click();
  // A second click takes her out again, which leaves the users 6 and 13 for the body below.
  await page.getByRole('checkbox', { name: 'Ana Beatriz' }).click();
  await page.getByRole('button', { name: 'Fechar' }).last().click();
  await expect(audience(page)).toContainText('Marcelo Souza, Sônia Moraes');

  const post = 'POST document';
  platform.fail(post, { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await send(page);
  await answer(page, 'Fora do ar');
  platform.mend(post);
  await send(page);
  await expect(page.getByText('Documento salvo com sucesso.')).toBeVisible();
  // The document was sent twice, but the file must be uploaded only once: the second attempt uses
  // the upload of the first.
  expect(platform.sent('POST upload/multipart')).toHaveLength(1);
  expect(platform.sent(post).at(-1)).toMatchObject({ path: 'document?id_portal=1' });
  // `toEqual` allows no further filled field. User 6 appears once despite the two rows, and
  // `divisions` is empty although towers had been ticked before the level changed.
  expect(platform.sent(post).at(-1)!.body).toEqual({
    name: 'Ata de junho',
    id_document_type: 31,
    access_level: 'user',
    users: [6, 13],
    divisions: [],
    profiles: '',
    groups: '',
    description: '',
    file: [platform.data.files.at(-1)!.uuid],
    to_notify: true,
    document_date: '',
  });
});

test('the people in sight stay where they are as others join the towers above them', async ({
  page,
  open,
  platform,
}) => {
  const { users, members } = platform.data;
  const ana = members.find(({ id_user }) => id_user === 1)!;
  // Adds 100 residents spread over two units: even numbers go to 1201 and odd ones to 1101, so 100
  // lands in the first and 101 in the second. Each loaded batch thereby adds people to both
  // towers.
  for (let i = 100; i < 200; i++) {
    users.push({ ...users[0]!, id_user: i, name: `Abel ${i}`, token: `${i}` });
    members.push({ ...ana, id_user: i, homes: [{ ...ana.homes[0]!, id_user_unit: i, id_unit: i % 2 ? 1101 : 1201 }] });
  }
  const person = (i: number) => page.getByRole('checkbox', { name: `Abel ${i}` });
  const pages = () => platform.sent('GET users/active').length;
  await open('manager', 'document-residents', {});
  // The wheel scrolls whatever lies under the mouse, so the pointer has to be over the list first.
  await person(100).hover();
  await page.mouse.wheel(0, 20_000);
  await expect(person(139)).toBeAttached();
  // Holds back the next batch, so that a position can be measured while its request is already
  // under way.
  const answerNext = platform.hold('GET users/active');
  await page.mouse.wheel(0, 20_000);
  await expect.poll(pages).toBe(3);
  // Gives the scrolling time to settle; a box measured during the movement would differ for
  // reasons other than the new rows.
  await page.waitForTimeout(300);
  const place = await person(137).boundingBox();
  answerNext();
  await expect(person(141)).toBeAttached();
  await page.waitForTimeout(300);
  // 137, 139 and 141 are all odd and share unit 1101, while the even numbers between them go to
  // the other tower. The row must not move by a single pixel when these join.
  expect(await person(137).boundingBox()).toEqual(place);
  // Rows that come in while the view stays put must not set off a fourth request.
  expect(pages()).toBe(3);
});

test('a change of a document leaves alone what its form does not touch', async ({ page, open, platform }) => {
  // The document as the form receives it, with objects for the access level and the users; `kept`
  // below is the same content as the form sends it, with a code and plain ids.
  const document = {
    id_document: 310,
    name: 'Planta da garagem',
    id_document_type: 33,
    document_date: 'Maio de 2026',
    access_level: { code: 'user', label: 'Usuários' },
    users: [
      { id_user: 1, name: 'Ana Beatriz Souza' },
      // Has moved away: no list has her any more.
      { id_user: 27, name: 'Cecília Nunes' },
    ],
    profiles: [],
    groups: [],
    divisions: [],
  };
  // User 27 must remain although no list offers her, and the date 'Maio de 2026', which no
  // calendar could produce, has to go back as it came. An empty `file` goes along when no new one
  // was picked.
  const kept = {
    name: 'Planta da garagem',
    id_document_type: 33,
    access_level: 'user',
    users: [1, 27],
    divisions: [],
    profiles: [],
    groups: [],
    description: 'Com as vagas novas',
    file: '',
    to_notify: false,
    document_date: 'Maio de 2026',
  };
  const put = 'PUT document/310/update';
  await open('manager', 'document-upload-form', { document });
  await page.getByLabel('Descrição').fill('Com as vagas novas');
  await send(page);
  await expect(page.getByText('Documento salvo com sucesso.')).toBeVisible();
  expect(platform.sent(put).map(({ body }) => body)).toEqual([kept]);

  // Another date is written in the platform's form, whatever that of the old one.
  await open('manager', 'document-upload-form', {
    document: { ...document, document_date: '2026-05-09T00:00:00-0300' },
  });
  // The full timestamp is shown as a plain date on the button: '2026-05-09T00:00:00-0300' becomes
  // 09/05/2026.
  await page.getByRole('button', { name: 'Data do documento 09/05/2026' }).click();
  // `ion-datetime` renders the previous, the current and the next month side by side, so index 1
  // is the month in view.
  await page.locator('ion-datetime .calendar-month').nth(1).getByRole('button', { name: ' 14 ' }).click();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  await choose(page, 'Nível de acesso', 'Perfis');
  await send(page);
  await answer(page, 'Revise o formulário');
  await page.getByRole('button', { name: 'Perfis', exact: true }).press('Enter');
  await page.getByRole('checkbox', { name: 'Inquilino' }).click();
  await answer(page, 'Inquilino', 'Confirmar');
  await send(page);
  await expect(page.getByText('Documento salvo com sucesso.')).toBeVisible();
  // The document was opened anew from the original, so the description typed before is not in it.
  // The new level empties the users, and the day picked is sent as '2026-05-14'.
  const changed = { ...kept, access_level: 'profile', users: [], profiles: ['Inquilino'], groups: '' };
  Object.assign(changed, { description: '', document_date: '2026-05-14' });
  expect(platform.sent(put).at(-1)!.body).toEqual(changed);
});

test('the short form posts a document too', async ({ page, open, platform }) => {
  // Status 204 stands for a portal without categories, and both forms have to say so instead of
  // showing an empty choice.
  platform.fail('GET portal/:id/document-type', { status: 204 });
  for (const form of ['document-upload-form', 'document-form']) {
    await open('manager', form, {});
    await expect(page.getByText('Não existem categorias de documentos cadastradas.')).toBeVisible();
  }
  // Replaces the 204 set above for the same route, this time with a failed connection, which
  // offers a retry.
  platform.fail('GET portal/:id/document-type', { status: 0 });
  await open('manager', 'document-form', {});
  await page.getByRole('button', { name: 'Tentar novamente' }).waitFor();
  platform.mend('GET portal/:id/document-type');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await page.getByLabel('Nome').fill('Ata de junho');
  await choose(page, 'Tipo do documento', 'Atas');
  await pickFiles(page.getByRole('button', { name: 'Selecionar arquivo' }), minutes);
  await send(page);
  await expect(page.getByText('Documento salvo com sucesso.')).toBeVisible();
  const file = [platform.data.files.at(-1)!.uuid];
  const body = { name: 'Ata de junho', id_document_type: 31, description: '', file };
  // The short form sends just these four fields, without audience, date or notification, and to a
  // route of the portal.
  expect(platform.sent('POST portal/1/document').map(request => request.body)).toEqual([body]);
});
