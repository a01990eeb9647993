/*
 * Tests the lists of people who are linked to units, as seen by a manager, a gatekeeper and a
 * resident, and the pages that open from them. Most tests find a person's row by name, take an
 * action from its sheet and answer the question that follows. They then check the list, and often
 * the exact bodies or page numbers that the simulated platform recorded. Several change the
 * platform's data first, before the page that reads it is opened. The two helpers at the top hold
 * the part that is common to the lists.
 */
import type { Page } from '@playwright/test';
import { answer, choose, expect, test } from './fixtures.ts';

/**
 * The name matches as a part of the row's text and is looked up anew at each use, so a name that
 * is contained in another would find both rows.
 */
const row = (page: Page, name: string) => page.locator('q-list-row', { hasText: name });
/**
 * Leaves any question that follows to the caller, and returns once the sheet is gone, so that it
 * cannot cover what is tapped next.
 */
const act = async (page: Page, name: string, action: string) => {
  // However impatient the tap, one sheet opens.
  await row(page, name).getByRole('button').first().dblclick();
  // Without exact, 'Ativar' would also match 'Inativar', which contains it when case is ignored.
  await page.getByRole('button', { name: action, exact: true }).click();
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);
};
test('a manager ends the link of a person to a unit, and lets it begin again', async ({ page, open, platform }) => {
  await open('manager', 'users');
  // A list of expected texts fixes the number and the order of the paragraphs too. The date is
  // matched by its form only.
  await expect(row(page, 'Marcelo Souza').locator('p')).toHaveText([
    'Marcelo Souza',
    '32 - Torre Ipê',
    /^Entrada:\s[\d/]+$/,
  ]);
  await act(page, 'Marcelo Souza', 'Inativar');
  // A no must send nothing. The comparison at the end of the test finds a single request, the one
  // from the second try.
  await page.getByRole('button', { name: 'Não' }).click();
  await act(page, 'Marcelo Souza', 'Inativar');
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(page.getByText('Usuário inativado com sucesso')).toBeVisible();
  // Waiting for a row that stays comes first: a list that is still loading would have no Marcelo
  // either.
  await expect(row(page, 'Ana Beatriz Souza')).toBeVisible();
  await expect(row(page, 'Marcelo Souza')).toHaveCount(0);

  await page.getByRole('tab', { name: 'Inativo' }).click();
  platform.fail('POST users/activate', { status: 422, body: { code: 422, description: 'A unidade está cheia' } });
  await act(page, 'Marcelo Souza', 'Ativar');
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(page.getByText('A unidade está cheia')).toBeVisible();
  await page.getByRole('button', { name: 'Ok' }).click();
  platform.mend('POST users/activate');
  await act(page, 'Marcelo Souza', 'Ativar');
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(page.getByText('Usuário ativado com sucesso')).toBeVisible();
  // This is the tab of inactive people, so whoever is activated leaves it.
  await expect(row(page, 'Marcelo Souza')).toHaveCount(0);
  expect(platform.sent('POST users/inactivate').map(({ body }) => body)).toEqual([{ id_user_unit: 2 }]);

  // A temporary tenancy needs a new end.
  await act(page, 'Otávio Bastos Leal', 'Ativar');
  // Instead of the question with yes and no, a page for this person opens.
  await expect(page.getByText('Ativar Otávio Bastos Leal')).toBeVisible();
});

test('a change far down a long list brings what is in sight up to date, and the rest when one comes to it', async ({
  page,
  open,
  platform,
}) => {
  const { users, members } = platform.data;
  const ana = members.find(({ id_user }) => id_user === 1)!;
  // Adds 200 copies of Ana, Pessoa 100 to Pessoa 299, which makes the list long enough for many
  // pages. Each gets an id, a token and a link to the unit of its own, so that ending one link
  // leaves the others alone.
  for (let i = 100; i < 300; i++) {
    users.push({ ...users[0]!, id_user: i, name: `Pessoa ${i}`, token: `${i}` });
    members.push({ ...ana, id_user: i, homes: [{ ...ana.homes[0]!, id_user_unit: i, id_unit: 1201 }] });
  }
  // The page numbers of the requests so far, in the order in which they were sent.
  const pages = () => platform.sent('GET user_unit/active').map(({ path }) => Number(/page=(\d+)/.exec(path)![1]));
  const scroll = (y: number) => page.mouse.wheel(0, y);
  await open('manager', 'users');
  // The wheel acts on whatever is under the mouse, so the mouse has to be over the list.
  await row(page, 'Ana Beatriz Souza').hover();
  // The first page came with the opening, so counting starts at 2 and ends with at least eight
  // pages. Each round waits until the list is idle, as a scroll during a load might bring nothing
  // further.
  for (let count = 2; count < 9; count++) {
    await expect(page.locator('user-index-page .more.idle')).toBeAttached();
    await scroll(20_000);
    await expect.poll(() => pages().length).toBeGreaterThanOrEqual(count);
  }
  await row(page, 'Pessoa 200').scrollIntoViewIfNeeded();
  // Remembers where a neighbour of the removed row is, to show later that the list did not jump.
  const place = await row(page, 'Pessoa 199').boundingBox();
  const before = pages().length;
  await act(page, 'Pessoa 200', 'Inativar');
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(row(page, 'Pessoa 200')).toHaveCount(0);
  // Changed on the platform alone, for somebody who is out of sight. The new name can appear only
  // if that part of the list is loaded again.
  users.find(({ id_user }) => id_user === 120)!.name = 'Nome Novo';
  // Two more requests at least have to be under way before the place is compared, or the check
  // would come before the update.
  await expect.poll(() => pages().length).toBeGreaterThan(before + 1);
  expect(await row(page, 'Pessoa 199').boundingBox()).toEqual(place);
  await row(page, 'Pessoa 121').scrollIntoViewIfNeeded();
  await expect(row(page, 'Nome Novo')).toBeVisible();
  // Page 1 and page 6, the one in sight, are asked for after the change. Page 2, with Pessoa 120,
  // follows only when it is scrolled to, and the pages in between are left alone.
  expect(pages().slice(before)).toEqual([1, 6, 2]);
});

test('a search that fails is told, also far down the list', async ({ page, open, platform }) => {
  await open('manager', 'users');
  await page.getByRole('button', { name: 'Pesquisar' }).click();
  await row(page, 'Ana Beatriz Souza').hover();
  // Set after the list has loaded, so that there are rows to scroll through when the search fails.
  platform.fail('GET user_unit/active', { status: 0 });
  await page.mouse.wheel(0, 600);
  await page.getByRole('searchbox').fill('marcelo');
  // A toast is seen wherever the list is scrolled to, which a message at its top would not be.
  await expect(page.locator('ion-toast').getByText('Não foi possível carregar')).toBeVisible();
});

test('a manager moves a person to another unit', async ({ page, open, platform }) => {
  // The towers to choose from cannot be loaded at first, so the page has to offer another try.
  platform.fail('GET division', { status: 0 });
  await open('manager', 'users');
  await act(page, 'Marcelo Souza', 'Transferir');
  await expect(page.getByText('Ocorreu um erro ao se comunicar com o servidor')).toBeVisible();
  platform.mend('GET division');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await choose(page.locator('user-transfer-page'), 'Torre', 'Torre Ipê');
  await choose(page.locator('user-transfer-page'), 'Apartamento', '11');
  // A unit of another division is none to send.
  await choose(page.locator('user-transfer-page'), 'Torre', 'Torre Jacarandá');
  await expect(page.getByRole('button', { name: 'Enviar' })).toHaveCount(0);
  // Apartment 11 was dropped with its tower, so one has to be chosen anew before the button comes
  // back.
  await choose(page.locator('user-transfer-page'), 'Apartamento', '52');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText('O usuário foi transferido com sucesso')).toBeVisible();
  await expect(row(page, 'Marcelo Souza')).toContainText('52 - Torre Jacarandá');
  // Had the first choice been kept, the unit here would be one of Torre Ipê. The link, 2, is the
  // one that Marcelo already had.
  expect(platform.sent('POST user_unit/transfer').map(({ body }) => body)).toEqual([
    { id_division: 12, id_unit: 1210, id_user_unit: 2 },
  ]);
});

test('who may not manage people looks them up only', async ({ page, open, platform }) => {
  // Who is to move out one day lives there until then.
  platform.data.members.find(({ id_user }) => id_user === 1)!.homes[0]!.activation_end = '2999-01-31';
  await open('gatekeeper', 'users');
  await page.getByRole('button', { name: 'Pesquisar' }).click();
  await page.getByPlaceholder('Pesquisar').fill('ana beatriz');
  await expect(row(page, 'Marcelo Souza')).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Criar usuário' })).toHaveCount(0);
  // With nothing else to choose from, the button opens the profile directly, so the helper that
  // expects a sheet is of no use here.
  await row(page, 'Ana Beatriz Souza').getByRole('button').first().click();
  const profile = page.locator('user-unit-view-page');
  await expect(profile.getByText('Arquiteta')).toBeVisible();
  // Each entry is a heading followed by as many texts as its section has to show.
  for (const [heading, ...texts] of [
    ['E-mail', 'ana@example.com (Preferencial)', 'ana.arquitetura@example.com (Adicional)'],
    ['Telefones', '(11) 90000-1001'],
    ['Documentos', 'CPF 000.000.101-54', 'RG 11.345.678-1'],
    ['Apartamento', '32 - Torre Ipê (15/01/2012)'],
    ['Veículos', 'Honda Fit', 'ABC1D23 - Prata'],
    ['Pets', 'Cachorro - Paçoca'],
    ['Visitantes (ativos)', 'Otília Souza'],
    ['Prestador de serviço (ativos)', 'Rosa Maria Alves'],
  ]) {
    const section = profile.locator('q-section', { hasText: heading });
    await section.scrollIntoViewIfNeeded();
    for (const text of texts) await expect(section.getByText(text)).toBeVisible();
  }
  await expect(profile.getByText('Controle de acesso')).toHaveCount(0);
  // Leaving the section out is not enough: the request for these details must not be sent either.
  expect(platform.sent('GET users/info')).toEqual([]);
});

test('the credentials of a person who has none to manage, and those that could not be asked for', async ({
  page,
  open,
  platform,
}) => {
  await open('manager', 'users');
  await page.getByRole('tab', { name: 'Inativo' }).click();
  await act(page, 'Cecília Nunes', 'Abrir');
  const manage = page.getByRole('button', { name: 'Gerenciar credenciais' });
  await expect(page.getByText('cecilia.nunes@example.com')).toBeVisible();
  // The same button is tapped three times with three outcomes: a hint that there is nothing to
  // manage, a failed connection that leaves the page in place, and an ended session.
  await manage.click();
  await expect(page.getByText('é necessário que o usuário esteja compatibilizado')).toBeVisible();
  platform.fail('GET access-control/user/list-tag', { status: 0 });
  await manage.click();
  await answer(page, 'Ocorreu um erro ao se comunicar com o servidor');
  // Takes the place of the failure set before for the same route.
  platform.fail('GET access-control/user/list-tag', { status: 401 });
  await manage.click();
  await expect(page.getByText('Já sou cadastrado')).toBeVisible();
});

test('residents take back the people whom they have registered, and nobody else', async ({ page, open, platform }) => {
  platform.fail('GET me/unit', { status: 500 });
  await open('resident', 'others-users');
  await expect(page.getByText('Ocorreu um erro ao se comunicar com o servidor')).toBeVisible();
  platform.mend('GET me/unit');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();

  await act(page, 'Ana Beatriz Souza', 'Inativar');
  // The action is offered for Ana as well, but ends in a message. The one request compared below
  // shows that the platform was not asked about her.
  await expect(page.getByText('Você não pode inativar o morador.')).toBeVisible();
  await page.getByRole('button', { name: 'Sair' }).click();
  await act(page, 'Marcelo Souza', 'Inativar');
  await page.getByRole('button', { name: 'Continuar' }).click();
  await expect(page.getByText('Morador inativado com sucesso!')).toBeVisible();
  await expect(row(page, 'Marcelo Souza')).toHaveCount(0);
  await expect(row(page, 'Ana Beatriz Souza')).toBeVisible();
  expect(platform.sent('POST users/inactivate').map(({ body }) => body)).toEqual([{ id_user_unit: 2 }]);
});

test('whoever was taken out of a unit leaves the list, also when the answer to that got lost', async ({
  page,
  open,
  platform,
}) => {
  // Set once for both rounds: the link is ended each time, and each time the app hears of an
  // error.
  platform.lose('POST users/inactivate');
  for (const [account, list, yes] of [
    ['manager', 'users', 'Sim'],
    ['resident', 'others-users', 'Continuar'],
  ] as const) {
    // Undoes the end that the round before gave to Marcelo's link, so that the second list has him
    // again.
    platform.data.members.find(({ id_user }) => id_user === 6)!.homes[0]!.activation_end = null;
    await open(account, list);
    await act(page, 'Marcelo Souza', 'Inativar');
    await page.getByRole('button', { name: yes }).click();
    await answer(page, 'Ocorreu um erro');
    await expect(row(page, 'Ana Beatriz Souza')).toBeVisible();
    await expect(row(page, 'Marcelo Souza')).toHaveCount(0);
  }
});

test('labels leave out what the platform has not sent, and codes without a word', async ({ page, open, platform }) => {
  // Looked up anew at each use, so it stands for whichever page was opened last.
  const shown = page.locator('ion-modal').last();
  await open('manager', 'select-user', {
    data: [
      { name: 'Ana', email: null, division_name: 'Torre Ipê', documents: { cpf: '123' }, units: [{ name: '71' }] },
    ],
  });
  await shown.getByText('Mostrar detalhes').click();
  // Compares the whole text of the row, so a leftover label or an empty place for the missing
  // e-mail would fail.
  await expect(shown.locator('q-list-row')).toHaveText('A AnaTorre Ipê Documentos CPF - 123 Unidades 71');

  const phones = [{ type: 'fax', number: '11 3333-4444' }];
  const person = { id_user: 1, name: 'Ana', units: [], additional_emails: [{ email: null }], phones };
  await open('resident', 'user-unit-view', { user_unit: person });
  // Demands a single section: none for the e-mail that is null, and a bare number for the phone,
  // as 'fax' has no word.
  await expect(shown.locator('q-section')).toHaveText(/^\s*Telefones\s*11 3333-4444$/);

  const ana = platform.data.users[0]!;
  // The types do not allow null for a name, but the platform may send it.
  const gap = null as unknown as string;
  // Here armored is the number 1 instead of true, and the switch further down still has to be on.
  Object.assign(ana.vehicles[0]!, { model: null, type: null, armored: 1 });
  Object.assign(ana, { pets: null });
  Object.assign(ana.devices[0]!, { manufacturer: null, version: null });
  await open('resident', 'me', {});
  await shown.getByRole('tab', { name: 'Veículos' }).click();
  await expect(shown.getByText('Honda', { exact: true })).toBeVisible();
  await expect(shown.getByText('null')).toHaveCount(0);
  await expect(shown.getByRole('radio', { name: 'Tenho animal de estimação', exact: true })).toBeVisible();
  const types = [{ code: 'Automobile', label: 'Automóvel' }];
  // Used here to replace the answer, not to fail: status 200 with types but with null for brands
  // and colours.
  platform.fail('POST config', { status: 200, body: { vehicle: { types, brands: null, colors: null } } });
  await shown.getByText('Honda', { exact: true }).click();
  await expect(page.locator('ion-action-sheet')).toContainText('Honda');
  await page.getByRole('button', { name: 'Alterar' }).click();
  await choose(shown, 'Tipo', 'Automóvel');
  await expect(shown.getByRole('button', { name: 'Marca' })).toBeVisible();
  await expect(shown.getByRole('switch', { name: 'Veículo blindado?' })).toBeChecked();

  // Without names for what people are there, they can still be registered.
  platform.fail('GET portal/profiles', { status: 204 });
  await open('resident', 'others-users-form', { id_unit: 1101 });
  await expect(shown.getByRole('button', { name: 'Descrição do morador' })).toBeVisible();

  // Without the name of the tower, the heading has to be '32' alone, with no dash left over.
  for (const division of platform.data.portals[0]!.divisions) division.name = gap;
  await open('resident', 'others-users', {});
  await expect(shown.getByRole('heading', { name: '32', exact: true })).toBeVisible();
});

test('who has neither vehicles nor pets is shown without them, to be compared with another system', async ({
  page,
  open,
  platform,
}) => {
  const { id_user, name } = platform.data.users[7]!;
  // The page is handed an id and a name only, nothing about vehicles or pets.
  await open('manager', 'user-view', { user: { id_user, name } });
  for (const title of ['Veículos', 'Pets'])
    await expect(page.locator('q-section', { hasText: title })).toContainText('Nenhum registro localizado');
});
