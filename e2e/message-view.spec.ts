import { answer, expect, test } from './fixtures.ts';

test('a resident and the management write to each other', async ({ page, open, platform }) => {
  const message = platform.data.messages.find(({ subject }) => subject.includes('Vazamento'))!;
  const { id_message } = message;
  await open('resident', 'message-view', { message: { id_message } });
  const bubbles = page.locator('message-thread q-bubble');
  await expect(bubbles.first()).toBeVisible();
  const box = page.getByPlaceholder('Enviar mensagem...');
  await expect(bubbles).not.toHaveCount(1);
  const replies = await bubbles.count();

  platform.fail('POST message/:id/reply', { status: 500 });
  await box.fill('1 < 2\n<b>Obrigada</b> ');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await answer(page, 'Não foi possível enviar a sua mensagem');
  const own = bubbles.filter({ hasText: '<b>Obrigada</b>' });
  await expect(own).toHaveCount(1);
  platform.mend('POST message/:id/reply');
  await own.getByRole('button').click();
  await expect(own.getByRole('button')).toHaveCount(0);
  const [, sent] = platform.sent('POST message/:id/reply');
  expect(sent!.body).toMatchObject({
    description: '1 < 2\n<b>Obrigada</b>',
    user: { id_user: 1, name: 'Ana Beatriz Souza' },
    files: [],
  });
  expect(Object.keys((sent!.body as { user: object }).user)).toHaveLength(3);

  // Also loaded anew it stands there once.
  await open('resident', 'message-view', { message: { id_message } });
  await expect(bubbles.filter({ hasText: 'Obrigada' })).toHaveCount(1);
  await expect(bubbles).toHaveCount(replies + 1);
});

test('a message that can not be loaded says so', async ({ page, open, platform }) => {
  platform.fail('GET message/:id', { status: 500 });
  const { id_message } = platform.data.messages.find(({ subject }) => subject.includes('Vazamento'))!;
  await open('resident', 'message-view', { message: { id_message } });
  await expect(page.getByText('Ocorreu um erro ao se comunicar com o servidor.')).toBeVisible();
  platform.mend('GET message/:id');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.locator('message-thread q-bubble').first()).toBeVisible();
});
