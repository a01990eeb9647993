/*
 * Covers the documents of a portal from both sides: residents search and download, managers
 * maintain categories and documents. Several tests make the list requests fail on purpose after
 * the first load, so that whatever appears afterwards must come from the confirmed answer and not
 * from loading again. Others change `platform.data` behind an open page to see whether it works
 * with the current state. Pages open on top of each other as `ion-modal`, and their number tells
 * which of them have closed.
 */
import { answer, expect, opened, test } from './fixtures.ts';

test('a resident finds a balance sheet by its name and opens it', async ({ page, open, platform }) => {
  await open('resident', 'document');
  const search = page.getByRole('button', { name: 'Pesquisar' });
  const recent = page.getByRole('tab', { name: 'Recentes' });
  await search.click();
  // The search runs over the recent documents, so starting it has to change the tab as well.
  await expect(recent).toHaveAttribute('aria-selected', 'true');
  await page.getByRole('searchbox').fill('balancete de março');
  const sheets = page.locator('q-list-row');
  // Waits until even the last row fits the search. Clicking the first row earlier could hit one
  // from the unfiltered list.
  await expect(sheets.last()).toContainText('Balancete de março');
  await sheets.first().click();
  const view = page.locator('ion-modal');
  await expect(view.getByText('Prestação de contas')).toBeVisible();
  // The options are for those who manage documents; a resident must not see the button.
  await expect(view.getByRole('button', { name: 'Opções' })).toHaveCount(0);
  await view.getByRole('button', { name: 'Baixar documento' }).click();
  const file = await opened(page, () => answer(page, 'Arquivo gerado com sucesso', 'Abrir'));
  expect(file).toContain('Balancete de março');
  await view.getByRole('button', { name: 'Fechar' }).click();

  // Both ways back end the search first, and so do the categories.
  for (const goBack of [() => page.getByRole('button', { name: 'Voltar' }).click(), () => page.goBack()]) {
    await goBack();
    await expect(page.getByRole('searchbox')).toHaveCount(0);
    await expect(recent).toHaveAttribute('aria-selected', 'true');
    await search.click();
    await page.getByRole('searchbox').waitFor();
  }
  await page.getByRole('searchbox').fill('piscina olímpica');
  await expect(page.getByText('Nenhum resultado para a pesquisa')).toBeVisible();
  await page.getByRole('tab', { name: 'Categorias' }).click();
  await expect(page.getByRole('searchbox')).toHaveCount(0);
  await page.getByText('Plantas').click();
  await page.getByText('Planta elétrica').click();
  await page.getByRole('button', { name: 'Baixar documento' }).click();
  await answer(page, 'O arquivo deste documento foi perdido');
  // One request for the balance sheet and one for the plan: the loss of the file is known only
  // from the answer.
  expect(platform.sent('GET document/:id/file')).toHaveLength(2);
});

test('categories and dates are shown as the portal wants it', async ({ page, open, platform }) => {
  // The name of each category with its badge, those with the most documents first.
  const categories = page.locator('q-list-row');
  await open('resident', 'document', undefined, 2);
  await answer(page, 'só para os condôminos', 'Continuar');
  // The array fixes both the number of rows and their order.
  await expect(categories).toHaveText([/1\s*Convenção/, /1\s*Obras antigas/]);
  await categories.first().click();
  const document = page.locator('ion-modal q-list-row');
  await expect(document).toContainText('Convenção (14/08/1998)');
  await expect(document).not.toContainText('Postado em');
  await document.click();
  await expect(page.getByText('Quem pode acessar?')).toBeVisible();
  // Checked only after other text of the view has appeared, since a count of 0 is also met before
  // it is rendered.
  await expect(page.getByText('Postado em')).toHaveCount(0);

  // The buttons that a manager has above them do not move them.
  const release = platform.hold('POST config');
  // With the configuration held back the page can't know yet what this person may do.
  await open('manager', 'document', undefined, 2);
  await answer(page, 'só para os condôminos', 'Continuar');
  // The resident's visit accounts for the first request and the manager's for the second. Only
  // when that has gone out does the empty list below show that the page is waiting for the
  // configuration.
  await expect.poll(() => platform.sent('GET document-type').length).toBe(2);
  await expect(categories).toHaveCount(0);
  release();
  // The manager sees the second category marked as inactive, where the resident saw its number of
  // documents.
  await expect(categories).toHaveText([/1\s*Convenção/, /Inativo\s*Obras antigas/]);
});

test('a manager adds a category, renames it, disables it and enables it again', async ({ page, open, platform }) => {
  await open('manager', 'document', undefined, 3);
  await page.getByRole('button', { name: 'Nova categoria' }).click();
  await page.getByRole('button', { name: 'Enviar' }).click();
  // A category without a name is refused by the form.
  await answer(page, 'Revise o formulário');
  await page.getByLabel('Nome').fill('Atas');
  // What the platform has confirmed is shown, whether or not the categories can be loaded after it.
  platform.fail('GET document-type', { status: 0 });
  await page.getByRole('button', { name: 'Enviar' }).click();
  await page.locator('q-list-row', { hasText: 'Atas' }).click();

  const directory = page.locator('ion-modal').first();
  // The menu closes after each action, so every step has to open it again.
  const act = async (action: string) => {
    await directory.getByRole('button', { name: 'Opções' }).click();
    await page.getByRole('button', { name: action }).click();
  };
  await expect(directory.getByText('Você não possui documentos nesta categoria.')).toBeVisible();
  await act('Editar categoria');
  await page.getByLabel('Nome').fill('Atas e editais');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(directory.getByRole('heading', { name: 'Atas e editais' })).toBeVisible();
  await act('Desativar categoria');
  // Declining must change nothing: the same action is still offered on the next step.
  await answer(page, 'Tem certeza que deseja inativar', 'Não');
  platform.fail('DELETE document-type/:id/disable', { status: 0 });
  await act('Desativar categoria');
  await answer(page, 'Tem certeza que deseja inativar', 'Sim');
  // After a failed request the category still counts as active, so the action to disable it has to
  // be there for another attempt.
  await answer(page, 'Ocorreu um erro');
  platform.mend('DELETE document-type/:id/disable');
  await act('Desativar categoria');
  await answer(page, 'Tem certeza que deseja inativar', 'Sim');
  await expect(page.getByText('Categoria inativada com sucesso.')).toBeVisible();
  await act('Ativar categoria');
  await expect(page.getByText('Categoria ativada com sucesso.')).toBeVisible();
  // Disabled once more so that the list, seen after closing, has a state to show that differs from
  // the initial one.
  await act('Desativar categoria');
  await answer(page, 'Tem certeza que deseja inativar', 'Sim');
  await directory.getByRole('button', { name: 'Fechar' }).click();
  await expect(page.locator('q-list-row')).toHaveText(/Inativo\s*Atas e editais/);
});

test('a manager removes a document, has it announced and sees whom that has reached', async ({
  page,
  open,
  platform,
}) => {
  // Opens the row whose text contains `name`, then its options, then the action. It needs the list
  // in front, which is why the tests wait for the view to close before calling it again.
  const act = async (name: string, action: string) => {
    await page.locator('q-list-row', { hasText: name }).click();
    await page.getByRole('button', { name: 'Opções' }).click();
    await page.getByRole('button', { name: action }).click();
  };
  const view = page.locator('ion-modal');
  await open('manager', 'document');
  await page.getByRole('tab', { name: 'Recentes' }).click();
  await act('Regimento interno', 'Remover documento');
  await answer(page, 'Tem certeza que deseja remover', 'Sim');
  await expect(page.getByText('Documento removido com sucesso!')).toBeVisible();
  await expect(page.getByText('Regimento interno')).toHaveCount(0);

  const notice = 'POST document/:id/communicate';
  platform.fail(notice, { status: 500, body: { code: 500, description: 'O correio está fora do ar.' } });
  await act('Regras da piscina', 'Enviar para quem não recebeu');
  await answer(page, 'O correio está fora do ar.');
  platform.mend(notice);
  // After a failure the view stays open and has to be closed by hand, whereas a success closes it
  // by itself.
  await view.getByRole('button', { name: 'Fechar' }).click();
  await expect(view).toHaveCount(0);
  await act('Regras da piscina', 'Enviar para quem não recebeu');
  await expect(page.getByText(/E-mail enviado para \d+ pessoas/)).toBeVisible();
  await expect(view).toHaveCount(0);
  await act('Regras da piscina', 'Enviar para todos');
  await expect(view).toHaveCount(0);
  // The refused attempt is recorded too, hence two empty bodies. Only sending to all adds the
  // flag.
  expect(platform.sent(notice).map(({ body }) => body)).toEqual([{}, {}, { sent_to_all: 1 }]);

  await act('Convenção do condomínio', 'Informações de envio e visualização');
  await expect(page.getByText('Total de envios: 1500')).toBeVisible();
  await page.getByRole('tab', { name: 'Aberto/Visualizado por' }).click();
  await expect(page.getByText('Total de visualizações')).toBeVisible();
  expect(await opened(page, () => page.getByRole('button', { name: 'Imprimir' }).click())).toContain('.pdf');
  await view.last().getByRole('button', { name: 'Fechar' }).click();
  // Closing the report must lead straight back to the list, with no view of the document left
  // underneath.
  await expect(view).toHaveCount(0);
  await expect(page.getByText('Convenção do condomínio')).toBeVisible();
});

test('a document is edited as it is by now, and its list shows it right after', async ({ page, open, platform }) => {
  await open('manager', 'document');
  await page.getByText('Plantas').click();
  const row = (name: string) => page.locator('ion-modal q-list-row', { hasText: name });
  await row('Planta hidráulica').click();
  await page.locator('document-view-page').getByRole('button', { name: 'Opções' }).click();
  // This is the platform's own record, not a copy, so changing it below acts like a change made by
  // somebody else.
  const document = platform.data.document.documents.find(({ name }) => name === 'Planta hidráulica')!;
  // From here on neither list can be loaded, so the rows below must follow from the edit and the
  // removal alone.
  for (const list of ['GET document', 'GET document-type']) platform.fail(list, { status: 0 });
  Object.assign(document, { access_level: 'manager', description: 'Só para a obra.' });
  await page.getByRole('button', { name: 'Editar', exact: true }).click();
  // The form has to fetch the document when it opens. Filled from the view, it would show the old
  // description and send back the old access level.
  await expect(page.getByLabel('Descrição')).toHaveValue('Só para a obra.');
  await page.getByLabel('Nome').fill('Planta da água');
  await page.getByRole('button', { name: 'Enviar', exact: true }).click();
  // The form and the view are gone, and only the category with its rows remains.
  await expect(page.locator('ion-modal')).toHaveCount(1);
  await expect(row('Planta da água')).toBeVisible();
  await expect(row('Planta hidráulica')).toHaveCount(0);
  expect(document).toMatchObject({ name: 'Planta da água', access_level: 'manager' });

  await row('Planta da água').click();
  await page.locator('document-view-page').getByRole('button', { name: 'Opções' }).click();
  await page.getByRole('button', { name: 'Remover documento' }).click();
  await answer(page, 'Tem certeza que deseja remover', 'Sim');
  await expect(page.locator('ion-modal')).toHaveCount(1);
  await expect(row('Planta da água')).toHaveCount(0);
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // The lists still fail, so this number has to be corrected by the removal itself.
  await expect(page.locator('q-list-row', { hasText: 'Plantas' })).toContainText('3');
});
