import { answer, choose, expect, hide, opened, pickFiles, test } from './fixtures.ts';

test("the platform's options for a field are chosen across pages and searches", async ({ page, open }) => {
  const params = { api: 'flow/2/form/21/field/company/source', multiple: true };
  const picker = await open('manager', 'source-autocomplete', {
    ...params,
    selectedUuids: ['mudancas-47', 'mudancas-2'],
  });
  const ticked = page.getByRole('checkbox', { checked: true });
  await expect(ticked).toHaveText(['Mudanças Boa Vista 1']);
  await page.getByRole('checkbox', { name: 'Mudanças Central 1' }).click();
  await page.getByRole('button', { name: 'Pesquisar' }).click();
  await page.getByRole('searchbox').fill('boa vista');
  await expect(page.getByRole('checkbox')).toHaveCount(6);
  await ticked.click();
  await page.getByRole('checkbox', { name: 'Mudanças Boa Vista 6' }).click();
  // Closing the page early takes nothing back.
  await page.getByRole('button', { name: 'Fechar' }).click();
  expect(await picker.result()).toEqual([
    { uuid: 'mudancas-47' },
    { uuid: 'mudancas-3', label: 'Mudanças Central 1' },
    { uuid: 'mudancas-42', label: 'Mudanças Boa Vista 6' },
  ]);

  const single = await open('manager', 'source-autocomplete', { ...params, multiple: false, selectedUuids: ['x'] });
  await page.getByText('Mudanças Aurora 1').click();
  expect(await single.result()).toEqual([{ uuid: 'mudancas-1', label: 'Mudanças Aurora 1' }]);
});

test('documents of the condominium are attached by kind, and those not seen stay attached', async ({ page, open }) => {
  const params = { multiple: true, uuids: ['paper:Planta antiga', 'paper:Regimento interno'] };
  const picker = await open('manager', 'message-select-quorvi-document', params);
  await expect(page.locator('ion-modal').getByRole('heading', { level: 2 }).first()).toHaveText(
    'Convenção e regimento',
  );
  await expect(page.getByRole('checkbox', { checked: true })).toHaveText(['Regimento interno']);
  await page.getByRole('checkbox', { name: 'Ata da eleição do síndico' }).click();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  const chosen = (await picker.result()) as { type: string; value?: number; file: { uuid: string } }[];
  expect(chosen.map(({ type, value, file }) => [type, value, file.uuid])).toEqual([
    ['client_document', undefined, 'paper:Planta antiga'],
    ['client_document', 301, 'paper:Regimento interno'],
    ['client_document', 305, 'paper:Ata da eleição do síndico'],
  ]);

  const closed = await open('manager', 'message-select-quorvi-document', params);
  await page.getByRole('checkbox', { name: 'Regimento interno' }).click();
  await page.getByRole('button', { name: 'Fechar' }).click();
  expect(await closed.result()).toBeUndefined();
});

test('a reply to a task carries documents of the condominium', async ({ page, open, platform }) => {
  const { id_message } = platform.data.message.find(({ task }) => task?.id_task === 501)!;
  await open('manager', 'message-view', { message: { id_message } });
  const picker = page.locator('message-select-quorvi-document-page');
  // The first one was found by a search; when the other is chosen its row is not loaded.
  for (const name of ['Revisão dos elevadores de outubro de 2026', 'Regimento interno']) {
    await page.getByRole('button', { name: 'Anexo', exact: true }).click();
    await page.getByRole('button', { name: 'Documento Quorvi' }).click();
    if (name.startsWith('Revisão')) {
      await picker.getByRole('button', { name: 'Pesquisar' }).click();
      await picker.getByRole('searchbox').fill(name);
    }
    await picker.getByRole('checkbox', { name }).click();
    await picker.getByRole('button', { name: 'Confirmar' }).click();
    await expect(picker).toHaveCount(0);
  }
  await page.getByPlaceholder('Enviar mensagem...').fill('Conforme o regimento.');
  const saved = page.waitForResponse(/\/reply/);
  await page.getByRole('button', { name: 'Enviar', exact: true }).click();
  await saved;
  const reply = page.locator('message-thread q-bubble', { hasText: 'Conforme o regimento.' });
  await reply.getByRole('button', { name: 'Ver 2 anexos' }).click();
  await page.getByRole('radio', { name: 'Revisão dos elevadores' }).click();
  const document = await opened(page, () => page.getByRole('button', { name: 'Abrir' }).click());
  expect(document).toContain('Revisão dos elevadores de outubro');
});

test('a task is filled in through a lost connection, and moved on once nothing is missing', async ({
  page,
  open,
  platform,
}) => {
  const { id_message } = platform.data.message.find(({ task }) => task?.id_task === 501)!;
  const save = 'PUT flow/:flow/task/:task/field/:key';
  // Of a photo that came with the task the platform may have no more than the id.
  platform.data.taskForm[501]!['photos'] = [{ type: 'file', value: 'porta-1' }];
  const retry = page.getByRole('button', { name: 'Tentar novamente' });
  await open('manager', 'message-view', { message: { id_message } });
  platform.fail(save, { status: 0 });
  await page.getByRole('radio', { name: 'No apartamento' }).click();
  await answer(page, 'Ocorreu um erro');
  platform.mend(save);
  await retry.click();
  await expect(retry).toHaveCount(0);

  const move = page.getByRole('button', { name: 'Enviar para aprovação' });
  const refusal = { code: 422, description: 'A tarefa está em análise.', errors: null };
  platform.fail('POST flow/:flow/task/:task/move', { status: 422, body: refusal });
  await move.click();
  await answer(page, refusal.description);
  platform.mend('POST flow/:flow/task/:task/move');
  await move.click();
  await answer(page, 'Confira os campos da tarefa.');
  await expect(page.getByText('Preencha antes de seguir.')).toBeVisible();
  await page.getByRole('textbox', { name: 'Orçamento' }).fill('1250,5');

  // A photo on its way belongs to this step.
  platform.fail('POST upload/multipart', { status: 500 });
  const answerUpload = platform.hold('POST upload/multipart');
  await page.getByRole('button', { name: 'Anexar' }).click();
  const photo = { name: 'porta.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('x') };
  await pickFiles(page.locator('ion-action-sheet').getByRole('button', { name: 'Anexar' }), photo);
  await move.click();
  await expect(page.getByText('Aguarde...')).toBeVisible();
  answerUpload();
  await answer(page, 'Ocorreu um erro');
  expect(platform.sent('POST flow/:flow/task/:task/move')).toHaveLength(2);
  // Until the next step is there the task can't move once more.
  const answerMessage = platform.hold('GET message/:id');
  await move.click();
  await expect(page.getByText('Tarefa movida com sucesso')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Aprovação do síndico' })).toBeDisabled();
  answerMessage();
  await expect(page.getByRole('button', { name: 'Execução' })).toBeVisible();

  // Where only the answer gets lost, the task is at its next step all the same.
  platform.lose('POST flow/:flow/task/:task/move');
  await page.getByRole('button', { name: 'Execução' }).click();
  await answer(page, 'Ocorreu um erro');
  await expect(page.getByRole('button', { name: 'Aprovação do síndico' })).toBeVisible();
  expect(platform.data.taskForm[501]).toMatchObject({ where: '1', cost: '1250.5' });
});

test('what could not be saved in a task is still there when the user comes back to it', async ({
  page,
  open,
  platform,
}) => {
  const { subject } = platform.data.message.find(({ task }) => task?.id_task === 501)!;
  const save = 'PUT flow/:flow/task/:task/field/:key';
  const details = page.getByRole('textbox', { name: 'Detalhes' });
  await open('manager', 'messages');
  await page.getByRole('button', { name: 'Entrada (Em aberto)' }).click();
  await page.getByRole('tab', { name: 'Status' }).click();
  await page.getByRole('button', { name: 'Todas' }).click();
  await page.getByText(subject).click();
  platform.fail(save, { status: 0 });
  await details.fill('Só de manhã.');
  await page.goBack();
  await answer(page, 'Ocorreu um erro');
  platform.mend(save);
  await page.getByText(subject).click();
  await expect(details).toHaveValue('Só de manhã.');
  await details.focus();
  await details.blur();
  await expect.poll(() => platform.data.taskForm[501]).toMatchObject({ details: 'Só de manhã.' });

  // A photo that is still on its way when the user leaves joins the others there.
  const answerUpload = platform.hold('POST upload/multipart');
  await page.getByRole('button', { name: 'Anexar' }).click();
  const photo = { name: 'porta.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('x') };
  await pickFiles(page.locator('ion-action-sheet').getByRole('button', { name: 'Anexar' }), photo);
  await expect(page.getByRole('button', { name: 'Enviando arquivo' })).toBeVisible();
  await page.goBack();
  await expect(page.locator('message-view-page')).toHaveCount(0);
  const other = platform.data.message.find(({ task }) => task && task.id_task !== 501)!;
  await page.getByText(other.subject).click();
  await expect(page.locator('message-view-page q-task-section')).toBeVisible();
  await page.goBack();
  await page.getByText(subject).click();
  await expect(page.getByRole('button', { name: 'Enviando arquivo' })).toBeDisabled();
  answerUpload();
  await expect(page.getByText('porta.jpg')).toBeVisible();

  // An answer that is on its way when a field is saved does not know of it: the task is asked for anew.
  const asked = () => platform.sent('GET message/:id').length;
  let before = asked();
  platform.hold('GET message/:id');
  await hide(page, true);
  await hide(page, false);
  await expect.poll(asked).toBeGreaterThan(before);
  await details.fill('Depois das 9h.');
  before = asked();
  await details.blur();
  await expect.poll(asked).toBeGreaterThan(before);
});

test('what others have written in a task since a save failed is seen before it is replaced', async ({
  page,
  open,
  platform,
}) => {
  const idOf = (id: number) => platform.data.message.find(({ task }) => task?.id_task === id)!.id_message;
  const save = 'PUT flow/:flow/task/:task/field/:key';
  const stored = platform.data.taskForm[501]!;
  const details = page.getByRole('textbox', { name: 'Detalhes' });
  const notice = page.getByText('Alterado por outra pessoa.');
  stored['cost'] = '1250.5';
  await open('manager', 'message-view', { message: { id_message: idOf(501) } });
  platform.fail(save, { status: 0 });
  await details.fill('Só de manhã.');
  await details.blur();
  await answer(page, 'Ocorreu um erro');
  await page.getByRole('checkbox', { name: 'Vazamento' }).click();
  await answer(page, 'Ocorreu um erro');
  Object.assign(stored, { details: 'Depois das 14h.', signs: ['4'] });
  platform.mend(save);

  const move = page.getByRole('button', { name: 'Enviar para aprovação' });
  await move.click();
  await expect(notice).toHaveCount(2);
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await expect(notice.first()).toBeInViewport();
  await expect(details).toHaveValue('Depois das 14h.');
  expect(stored).toMatchObject({ details: 'Depois das 14h.', signs: ['4'] });
  await page.getByRole('button', { name: 'Voltar ao meu' }).last().click();
  await expect(notice).toHaveCount(1);
  await move.click();
  await expect(page.getByText('Tarefa movida com sucesso')).toBeVisible();
  // The user may have overlooked it: the own value can still be put back.
  await expect(notice).toHaveCount(1);
  expect(stored).toMatchObject({ details: 'Só de manhã.', signs: ['4'] });

  // The second of two taps puts nothing back, and what is left behind is told of.
  await open('manager', 'message-view', { message: { id_message: idOf(503) } });
  platform.fail(save, { status: 0 });
  await page.getByRole('button', { name: 'Transportadora' }).click();
  await page.getByText('Mudanças Central 1').click();
  await answer(page, 'Ocorreu um erro');
  platform.mend(save);
  platform.data.taskForm[503]!['company'] = 'mudancas-40';
  await page.getByRole('button', { name: 'Tentar novamente' }).click({ clickCount: 2, delay: 300 });
  await expect(page.getByRole('button', { name: 'Transportadora' })).toContainText('Mudanças Horizonte 5');
  await page.waitForTimeout(500);
  await expect(notice).toHaveCount(1);
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect(page.getByText('“Transportadora” não foi salvo')).toBeVisible();
});

test('a field that takes one option shows all that are stored, until a choice takes their place', async ({
  page,
  open,
  platform,
}) => {
  const save = 'PUT flow/:flow/task/:task/field/:key';
  const openTask = (id_task: number) => {
    const { id_message } = platform.data.message.find(({ task }) => task?.id_task === id_task)!;
    return open('manager', 'message-view', { message: { id_message } });
  };
  platform.data.taskForm[501]!['where'] = ['1', '2'];
  Object.assign(platform.data.taskForm[503]!, { kind: [1, 2], company: ['mudancas-1', 'mudancas-2'] });
  await openTask(501);
  await expect(page.getByRole('radio', { checked: true })).toHaveText(['No apartamento', 'Em área comum']);
  await page.getByRole('radio', { name: 'No apartamento' }).click();
  await expect(page.getByRole('radio', { checked: true })).toHaveText(['No apartamento']);

  await openTask(503);
  const kind = page.getByRole('button', { name: 'A mudança é de' });
  const company = page.getByRole('button', { name: 'Transportadora' });
  await expect(kind).toHaveAccessibleName(/Entrada, Saída/);
  await expect(company).toContainText('Mudanças Aurora 1, Mudanças Boa Vista 1');
  // Who only looks changes nothing.
  await kind.press('Enter');
  await page.getByRole('button', { name: 'Confirmar' }).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await company.click();
  const picker = page.locator('source-autocomplete-page');
  await picker.getByRole('button', { name: 'Fechar' }).click();
  await expect(picker).toHaveCount(0);
  await choose(page, 'A mudança é de', 'Saída');
  await company.click();
  await page.getByText('Mudanças Central 1').click();
  await expect(company).toContainText('Mudanças Central 1');
  await expect
    .poll(() => platform.sent(save).map(({ body }) => body))
    .toEqual([{ value: '1' }, { value: '2' }, { value: 'mudancas-3' }]);
});
