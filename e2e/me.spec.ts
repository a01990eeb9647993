import { answer, answerElsewhere, choose, expect, test } from './fixtures.ts';

test('users change their own data, and nothing typed is lost on the way', async ({ page, open, platform }) => {
  await open('resident', 'me');
  const save = page.getByRole('button', { name: 'Salvar' });
  const name = page.getByLabel('Nome', { exact: true });
  await name.fill('');
  await save.click();
  await expect(page.getByText('Revise o formulário')).toBeVisible();
  await page.getByRole('button', { name: 'Ok' }).click();
  await expect(page.locator('.q-invalid')).toBeFocused();
  await expect(page.getByText('Campo obrigatório.')).toBeInViewport();
  await name.fill('Bia');

  // A company has neither a surname nor a CPF, but the person's are still there afterwards.
  await page.getByText('Pessoa física?').click();
  await expect(page.getByLabel('Sobrenome')).toBeHidden();
  await page.getByLabel('CNPJ').fill('00000101000140');
  await page.getByText('Pessoa física?').click();
  await expect(page.getByLabel('CPF')).toHaveValue('000.000.101-54');

  await page.getByRole('button', { name: 'Adicionar mais um telefone' }).click();
  const phone = page.locator('user-phones q-item-group').nth(1);
  await choose(phone, 'Tipo', 'Ramal');
  await phone.getByLabel('Número').fill('32 B');
  await page.getByRole('tab', { name: 'Veículos' }).click();
  await expect(page.getByText('Honda Fit')).toBeVisible();
  await page.getByRole('tab', { name: 'Pessoa' }).click();

  platform.fail('PUT me', { status: 422, body: { code: 422, description: 'Informe um e-mail válido.' } });
  await save.click();
  await expect(page.getByText('Informe um e-mail válido.')).toBeVisible();
  await page.getByRole('button', { name: 'Ok' }).click();
  platform.mend('PUT me');
  await save.click();
  await expect(page.getByText('O usuário foi atualizado com sucesso').last()).toBeVisible();
  expect(platform.sent('PUT me').at(-1)).toMatchObject({
    path: 'me?id_portal=1',
    body: {
      id_user: 1,
      isPerson: true,
      first_name: 'Bia',
      documents: { cnpj: '', cpf: '000.000.101-54' },
      phones: [
        { type: 'cellphone', number: '(11) 90000-1001' },
        { type: 'extension', number: '32 B' },
      ],
      email_preferences: { option: 'all', operations: [] },
    },
  });
  await page.getByRole('button', { name: 'Voltar' }).click();
  await expect(page.getByText('Olá Bia Souza')).toBeVisible();
  // What the app still says leaves the tabs free.
  await page.getByRole('tab', { name: 'Mensagem' }).click({ timeout: 3000 });
});

test('a manager registers a temporary tenant', async ({ page, open, platform }) => {
  await open('manager', 'user-form');
  await choose(page, 'Torre', 'Torre Ipê');
  await expect(page.getByLabel('Nome', { exact: true })).toBeHidden();
  await choose(page, 'Apartamento', '21');
  await choose(page, 'Descrição do morador', 'Inquilino: Temporário');
  await page.getByRole('button', { name: 'Data inativação' }).click();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  await choose(page, 'Hora inativação', '23:30');
  await page.getByLabel('Nome', { exact: true }).fill('Iara');
  await page.getByLabel('E-mail').fill('ana@example.com');
  const save = page.getByRole('button', { name: 'Salvar' });
  await save.click();
  await expect(page.getByText('Este e-mail já está cadastrado.')).toBeVisible();
  await page.getByRole('button', { name: 'Ok' }).click();
  await page.getByLabel('E-mail').fill('iara@example.com');
  await save.click();
  await expect(page.getByText('O usuário foi cadastrado com sucesso')).toBeVisible();
  await expect(page.getByText('Moradores')).toBeVisible();
  expect(platform.sent('POST me').at(-1)!.body).toMatchObject({
    id_user: '',
    id_unit: 1103,
    responsibility: 'Inquilino: Temporário',
    temporaryFields: { temporaryEndDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/), temporaryEndTime: '23:30' },
  });
});

test('a manager is told where nobody can live, and registers nobody in the own home instead', async ({
  page,
  open,
  platform,
}) => {
  platform.data.portals[0]!.divisions.push({ id_division: 13, name: 'Torre Cedro', units: [] });
  await open('manager', 'user-form');
  await choose(page, 'Torre', 'Torre Cedro');
  const nothing = page.locator('user-form-page').getByText('Nenhum registro localizado');
  await expect(nothing).toBeVisible();
  platform.fail('GET division', { status: 204 });
  await open('manager', 'user-form');
  await expect(nothing).toBeVisible();
  await expect(page.getByRole('button', { name: 'Salvar' })).toHaveCount(0);
});

test('a manager changes what is another person’s to change, but neither photo nor password', async ({
  page,
  open,
  platform,
}) => {
  await open('manager', 'user-update/10');
  await choose(page, 'Opções de recebimento de comunicados', 'Receber somente os comunicados selecionados abaixo.');
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await page.getByRole('button', { name: 'Quais comunicados' }).press('Enter');
  await page.getByRole('checkbox', { name: 'Boletos' }).click();
  await page.getByRole('button', { name: 'Confirmar' }).click();
  await choose(page, 'Opções de recebimento de notificações', 'Não receber nenhuma notificação.');
  await expect(page.getByRole('button', { name: 'Alterar' })).toHaveCount(0);
  await page.getByRole('button', { name: 'Salvar' }).click();
  await expect(page.getByText('O usuário foi atualizado com sucesso').last()).toBeVisible();
  expect(platform.data.users[9]).toMatchObject({
    email_preferences: { option: 'selecteds', operations: ['billing'] },
    notification_push: { option: 'none', operations: '' },
  });
});

test('the page of a person whom the user may not see closes again', async ({ page, open }) => {
  await open('manager', 'user-update/4');
  await expect(page.getByText('Você não possui permissão para essa ação.')).toBeVisible();
  await page.getByRole('button', { name: 'Ok' }).click();
  await expect(page.getByText('Atualizar dados')).toBeHidden();
});

test('a profile that is found complete late leaves the user at work', async ({ page, open, platform }) => {
  const member = platform.data.members.find(({ id_user }) => id_user === 5)!;
  platform.data.portals[2]!.required_profile = ['occupation'];
  member.supporting_document_status = 'waiting';
  await open('newcomer', 'me');
  await page.getByLabel('Profissão').fill('Cozinheiro');
  Object.assign(member, { supporting_document_status: null, moderated: true });
  const release = platform.hold('GET me/moderation');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await expect(page.getByText('O usuário foi atualizado com sucesso').last()).toBeVisible();
  await page.getByRole('tab', { name: 'Veículos' }).click();
  await page.getByRole('radio', { name: 'Tenho veículo', exact: true }).click();
  await choose(page, 'Tipo', 'Bicicleta');
  await page.getByLabel('Modelo').fill('Caloi');
  release();
  await answer(page, 'Seu perfil está completo!', 'Fechar');
  await expect(page.getByLabel('Modelo')).toHaveValue('Caloi');
});

test('a profile says what is missing until it is complete, and that once', async ({ page, open, platform }) => {
  const lucas = platform.data.users[4]!;
  platform.data.portals[2]!.required_profile = ['name', 'occupation', 'phones'];
  // His first name is there, but the portal wants more.
  lucas.name = '';
  await open('newcomer');
  await page.getByRole('button', { name: 'Clique aqui para preencher' }).click();
  await expect(page.getByRole('listitem')).toHaveText(['Nome', 'Profissão', 'Telefone']);
  const wanted = page.locator('.q-wanted > .q-field');
  await expect(wanted).toHaveCount(3);
  // A company has no profession.
  await page.getByText('Pessoa física?').click();
  await expect(wanted).toHaveCount(2);
  await page.getByText('Pessoa física?').click();
  await page.getByLabel('Sobrenome').fill('Almeida');
  await page.getByLabel('Profissão').fill('Cozinheiro');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await expect(page.getByText('Ainda falta preencher: Telefone.')).toBeVisible();
  await expect(page.getByRole('listitem')).toHaveText(['Telefone']);
  await expect(wanted).toHaveText(/Tipo/);
  expect(lucas.occupation).toBe('Cozinheiro');
  await choose(page, 'Tipo', 'Celular');
  await page.getByLabel('Número').fill('41987654321');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await expect(page.getByText('Seu perfil está completo!')).toBeVisible();
  await page.locator('ion-alert').getByRole('button', { name: 'Fechar' }).click();
  expect(lucas.phones).toEqual([{ type: 'cellphone', number: '(41) 98765-4321' }]);

  await page.getByText('Olá Lucas').click();
  await page.getByRole('button', { name: 'Salvar' }).click();
  await expect(page.getByText('O usuário foi atualizado com sucesso').last()).toBeVisible();
  await expect(page.getByText('Seu perfil está completo!')).toHaveCount(0);
});

test('a password is changed only when it was typed twice alike', async ({ page, open, platform }) => {
  await open('owner', 'me');
  await page.getByRole('button', { name: 'Alterar senha' }).click();
  const save = page.locator('change-password-modal').getByRole('button', { name: 'Salvar' });
  await page.getByLabel('Digite a senha', { exact: true }).fill('abc');
  await page.getByLabel('Redigite a senha').fill('abcd');
  await expect(page.getByText('As senhas não são iguais.')).toBeVisible();
  await expect(save).toBeDisabled();
  await page.getByLabel('Digite a senha', { exact: true }).fill('abcd');
  await save.click();
  await expect(page.getByText('A senha deve ter pelo menos 6 caracteres.')).toBeVisible();
  await page.getByRole('button', { name: 'Ok' }).click();
  await page.getByLabel('Digite a senha', { exact: true }).fill('abcdef');
  await page.getByLabel('Redigite a senha').fill('abcdef');
  await save.click();
  await expect(page.getByText('A senha foi alterada com sucesso')).toBeVisible();
  expect(platform.data.users[3]!.password).toBe('abcdef');
});

test('who moves out is not mistaken for who wants all data removed', async ({ page, open, platform, context }) => {
  await answerElsewhere(context);
  await open('resident', 'me');
  const ask = page.getByRole('button', { name: 'Desejo remover meus dados' });
  await ask.click();
  const [elsewhere] = await Promise.all([
    context.waitForEvent('page'),
    page.getByRole('button', { name: 'Me mudei' }).click(),
  ]);
  await expect(elsewhere).toHaveURL('https://example.com/mudanca/1');
  expect(platform.sent('POST me/remove_data')).toHaveLength(0);
  await ask.click();
  await page.getByRole('button', { name: 'Remover dados' }).click();
  await expect(page.getByText('Seu pedido de remoção dos dados foi recebido com sucesso.')).toBeVisible();
});

test('a temporary tenancy begins again until a new end, or goes on until then', async ({ page, open, platform }) => {
  const tenant = (name: string) => page.locator('q-list-row', { hasText: name });
  const send = page.locator('active-temporary-page').getByRole('button', { name: 'Ativar' });
  const chooseEnd = async (name: string) => {
    await tenant(name).click();
    await page.getByRole('button', { name: 'Ativar' }).click();
    await page.getByRole('button', { name: 'Data inativação' }).click();
    await page.getByRole('button', { name: 'Confirmar' }).click();
  };
  await open('manager', 'users');
  await page.getByRole('tab', { name: 'Inativo' }).click();
  await chooseEnd('Otávio Bastos Leal');
  await send.click();
  await page.getByRole('button', { name: 'Ok' }).click();
  await choose(page, 'Hora inativação', '12:00');
  platform.fail('GET user_unit/inactive', { status: 0 });
  await send.click();
  await expect(page.getByText('O usuário foi ativado com sucesso')).toBeVisible();
  await expect(tenant('Otávio Bastos Leal')).toHaveCount(0);
  expect(platform.sent('POST users/activate').map(({ body }) => body)).toEqual([
    {
      temporaryEndDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
      temporaryEndTime: '12:00',
      id_user_unit: expect.any(Number),
    },
  ]);

  await page.getByRole('tab', { name: 'Ativo', exact: true }).click();
  await chooseEnd('Vinícius Rezende');
  await choose(page, 'Hora inativação', '23:30');
  platform.fail('GET user_unit/active', { status: 0 });
  await send.click();
  await expect(send).toHaveCount(0);
  await expect(tenant('Vinícius Rezende')).toContainText(`Saída: ${new Date().toLocaleDateString('pt-BR')}`);
});
