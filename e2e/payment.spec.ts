import { answer, choose, expect, hide, opened, pickFiles, test } from './fixtures.ts';

/** Late in the evening it is tomorrow already where the universal time is counted. */
const evening = '2027-05-10T22:00:00-03:00';

test('the payments that the portal offers to the user', async ({ page, open, platform }) => {
  platform.fail('POST config', { status: 0 });
  await open('manager', 'payment');
  const retry = page.getByRole('button', { name: 'Tentar novamente' });
  await expect(retry).toBeVisible();
  platform.mend('POST config');
  await retry.click();
  await expect(page.getByRole('tab')).toHaveText(['Documentos a pagar', 'Autorização de pagamentos']);
  await expect(page.getByText('Fornecedor: Elevadores Aurora')).toBeVisible();

  platform.data.config[1]!['payment'] = { has_payment_approval: true };
  await open('manager', 'payment');
  await expect(page.getByRole('tab')).toHaveText(['Autorização de pagamentos']);
  platform.data.config[1]!['payment'] = {};
  await open('resident', 'payment');
  await expect(page.getByText('Você não tem acesso a nenhuma aba do financeiro.')).toBeVisible();
});

test('the management decides on payments', async ({ page, open, platform }) => {
  await open('manager', 'payment-approval');
  const lift = page.locator('payment-card', { hasText: 'Elevadores Horizonte' });
  await expect(lift).toContainText('Pendente');

  // Searched, so that the list has something to repeat.
  await page.getByRole('button', { name: 'Filtrar Pagamentos' }).click();
  await page.getByRole('switch', { name: 'Incluir Processados?' }).click();
  await page.getByRole('button', { name: 'Buscar' }).click();
  await expect.poll(() => platform.sent('GET approval_payment')).toHaveLength(2);
  const searched = platform.sent('GET approval_payment').at(-1)!.path;

  await lift.getByRole('button', { name: 'Aprovar' }).click();
  await answer(page, 'Elevadores Horizonte', 'Cancelar');
  await lift.getByRole('button', { name: 'Aprovar' }).click();
  await page.getByPlaceholder('...').fill('Conferido.');
  const question = page.locator('ion-alert', { hasText: 'Aprovar\nR$ 3.480,50\nElevadores Horizonte' });
  await question.getByRole('button', { name: 'Enviar' }).evaluate((send: HTMLElement) => (send.click(), send.click()));
  await answer(page, 'Pagamento aprovado | Processo: 20410');
  await expect(lift).toContainText('Aprovado');
  const decisions = platform.sent('PUT approval_payment');
  expect(decisions).toHaveLength(1);
  expect(decisions[0]!.body).toMatchObject({
    process_number: 20410,
    id_division: null,
    documents: [{ id_catalog: 31 }, {}, {}],
    status_approval: 1,
    commentary: 'Conferido.',
  });
  expect(platform.sent('GET approval_payment').at(-1)!.path).toBe(searched);
  await lift.getByRole('button', { name: '3 comentários' }).click();
  await expect(page.locator('payment-approval-history q-list-row').first()).toHaveText(
    /Aprovado\s*Conferido\.\s*Aprovado por: .+ \d\d:\d\d$/,
  );
  await page.getByRole('button', { name: 'Fechar' }).click();

  // What fails never looks as if it were done, and loses no comment.
  const garage = page.locator('payment-card', { hasText: 'Construtora Pedra Clara' });
  await garage.getByRole('button', { name: 'Rejeitar' }).click();
  await page.getByPlaceholder('...').fill('Falta a ata.');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Este pagamento depende da decisão do conselho. | Processo: 20412');
  await expect(page.getByPlaceholder('...')).toHaveValue('Falta a ata.');
  await answer(page, 'Construtora', 'Cancelar');
  await expect(garage.getByRole('button', { name: 'Rejeitar' })).toBeVisible();

  const facade = page.locator('payment-card', { hasText: 'Pinturas Boa Vista' });
  platform.lose('PUT approval_payment');
  await facade.getByRole('button', { name: 'Aprovar' }).click();
  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Ocorreu um erro');
  await answer(page, 'Pinturas Boa Vista', 'Cancelar');
  await expect(facade).toContainText('Aprovado');
  platform.mend('PUT approval_payment');

  // The decision counts, also when the list can't be brought up to date.
  platform.fail('GET approval_payment', { status: 0 });
  await lift.getByRole('button', { name: 'Remover aprovação' }).click();
  await answer(page, 'Remover aprovação', 'Enviar');
  await answer(page, 'Aprovação removida | Processo: 20410');
  await expect(lift.getByRole('button', { name: 'Aprovar' })).toBeVisible();
  await expect(page.locator('ion-alert')).toHaveCount(0);
});

test('payments are searched by day and block', async ({ page, open, platform }) => {
  await page.clock.setFixedTime(evening);
  platform.data.payment.approvals[1]!.date_payment = '2027-05-09';
  platform.fail('GET portal/:id/division', { status: 500, body: { code: 500, description: 'Sem divisões agora.' } });
  await open('manager', 'payment-approval');
  await expect(page.getByText('Não foi encontrado nenhum pagamento a ser autorizado')).toBeVisible();
  const asked = () => platform.sent('GET approval_payment').map(({ path }) => path.split('?')[1]);
  expect(asked()).toEqual(['id_portal=1&start_date=2027-05-10&end_date=2027-05-24&processed=true&status_approval=0']);
  await page.clock.setFixedTime('2027-05-11T08:00:00-03:00');
  await hide(page, false);
  await expect.poll(() => asked().at(-1)).toContain('start_date=2027-05-11&end_date=2027-05-25');

  await page.getByRole('button', { name: 'Filtrar Pagamentos' }).click();
  await expect(page.getByText('Sem divisões agora.')).toBeVisible();
  platform.mend('GET portal/:id/division');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await choose(page, 'Bloco/Divisão', 'Torre Ipê');

  // The last day lies before the first one that an empty field stands for.
  const search = page.getByRole('button', { name: 'Buscar' });
  const pickNinth = async (field: string) => {
    await page.getByRole('button', { name: field }).click();
    // A true click may scroll to another month while the sheet still comes up.
    await page.locator('ion-datetime.datetime-ready [data-day="9"][data-month="5"]').dispatchEvent('click');
    await page.getByRole('button', { name: 'Confirmar' }).click();
    await expect(page.locator('.q-sheet')).toHaveCount(0);
  };
  await pickNinth('Data Final');
  await expect(page.getByText('Data Inicial não pode ser maior que a Final.')).toBeVisible();
  await search.click();
  await pickNinth('Data Inicial');
  await search.click();
  await expect(page.locator('payment-card')).toContainText('Pinturas Boa Vista');
  expect(asked().slice(2)).toEqual([
    'id_portal=1&end_date=2027-05-09&start_date=2027-05-09&processed=false&id_division=11',
  ]);
});

test('a document to pay is registered with a new supplier', async ({ page, open, platform }) => {
  await page.clock.setFixedTime(evening);
  await open('manager', 'payment');
  await page.getByRole('button', { name: 'Adicionar' }).click();
  const form = page.locator('paybox-form-page');
  await form.getByRole('button', { name: 'Fornecedor' }).click();
  await page.getByRole('button', { name: 'Pesquisar' }).click();
  await page.getByRole('searchbox').fill('boa vista');
  await expect(page.locator('select-supplier q-list-row')).toHaveCount(8);
  await page.getByRole('button', { name: 'Pinturas Boa Vista' }).click();
  await expect(form.getByRole('button', { name: 'Fornecedor' })).toContainText('Pinturas Boa Vista');

  await form.getByRole('button', { name: 'Fornecedor' }).click();
  await page.locator('select-supplier').getByRole('button', { name: 'Adicionar' }).click();
  await page.getByLabel('Nome').fill('Toldos Central');
  await page.getByLabel('CNPJ').fill('123');
  await page.locator('select-supplier').getByRole('button', { name: 'Enviar' }).click();
  await expect(form.getByRole('button', { name: 'Fornecedor' })).toContainText('Toldos Central');
  expect(platform.sent('POST supplier')[0]).toMatchObject({
    path: 'supplier',
    body: { name: 'Toldos Central', cnpj: '123' },
  });

  const send = form.getByRole('button', { name: 'Enviar' });
  const bill = { name: 'boleto.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') };
  await pickFiles(form.getByRole('button', { name: 'Selecionar arquivo' }), bill);
  await form.getByLabel('Valor').pressSequentially('1');
  await form.getByLabel('Valor').press('Backspace');
  await expect(form.getByLabel('Valor')).toHaveValue('0.00');
  await expect(send).toBeDisabled();
  // Wherever the tap has put the caret.
  await form.getByLabel('Valor').click({ position: { x: 1, y: 5 } });
  await page.keyboard.type('123450');
  await expect(form).toContainText('R$ 1.234,50');

  platform.fail('POST paybox', { status: 422, body: { code: 422, description: 'Mês já encerrado.' } });
  await send.click();
  await answer(page, 'Mês já encerrado.');
  platform.mend('POST paybox');
  platform.fail('GET paybox', { status: 0 });
  await send.click();
  await expect(form).toBeHidden();
  const { uuid } = platform.data.files[0]!;
  const id_supplier = platform.data.payment.suppliers[0]!.id_supplier;
  expect(platform.sent('POST paybox').at(-1)).toMatchObject({
    path: 'paybox?id_portal=1',
    body: { supplier_name: 'Toldos Central', id_supplier, value: '1234.50', due_date: '2027-05-10', file: [uuid] },
  });

  const row = page.locator('paybox-page q-list-row').first();
  await expect(row).toHaveText(/Fornecedor: Toldos Central\s*Vencimento: .+1 anexo · Pendente\s*Valor: R\$\s1\.234,50/);
  await row.getByText('Fornecedor').click();
  await expect(page.locator('paybox-view-page')).toContainText('boleto.pdf');
  await page.getByRole('button', { name: 'Fechar' }).click();
  platform.mend('GET paybox');
  // Another one stands at the list's end, unless all of its pages had come.
  await page.getByRole('button', { name: 'Tentar novamente' }).first().click();
  await expect(page.getByRole('button', { name: 'Tentar novamente' })).toHaveCount(0);
  await row.click();
  const file = await opened(page, () => page.getByRole('button', { name: 'boleto.pdf' }).click());
  expect(file).toContain('boleto.pdf');
});
