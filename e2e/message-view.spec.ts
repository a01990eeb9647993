import type { Platform } from '../platform/platform.ts';
import { answer, expect, test } from './fixtures.ts';
import { playPhone } from './phone.ts';

/** The message of that subject as a manager receives it, but for the changes. */
async function change(platform: Platform, subject: string, changes: object) {
  const { id_message } = platform.data.message.find(message => message.subject.startsWith(subject))!;
  const answer = await fetch(`${platform.url}/v1/message/${id_message}`, {
    headers: { Authorization: 'demo-token-2' },
  });
  platform.fail('GET message/:id', { status: 200, body: { ...((await answer.json()) as object), ...changes } });
  return { message: { id_message } };
}

test('a resident and the management write to each other', async ({ page, open, platform }) => {
  const message = platform.data.message.find(({ subject }) => subject.includes('Vazamento'))!;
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
  await own.getByRole('button').dblclick();
  await expect(own).toContainText('Ana Beatriz Souza');
  expect(platform.sent('POST message/:id/reply')).toHaveLength(2);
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
  const { id_message } = platform.data.message.find(({ subject }) => subject.includes('Vazamento'))!;
  await open('resident', 'message-view', { message: { id_message } });
  await expect(page.getByText('Ocorreu um erro ao se comunicar com o servidor.')).toBeVisible();
  platform.mend('GET message/:id');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  await expect(page.locator('message-thread q-bubble').first()).toBeVisible();
});

test('late and missing answers lose no reply, and show none twice', async ({ page, open, platform }) => {
  const message = platform.data.message.find(({ subject }) => subject.startsWith('Chave com'))!;
  const { subject, replies } = message;
  const say = (description: string, id_user = 2) =>
    replies.push({ id_message_reply: 900 + replies.length, id_user, description, date: '2026-05-03', files: [] });
  for (let i = 1; i < 15; i++) say(`Resposta ${i}`);
  // A picture may come without a word.
  Object.assign(replies.at(-2)!, { description: null });
  const answerReplies = platform.hold('GET message/:id/replies');
  const box = page.getByPlaceholder('Enviar mensagem...');
  const bubbles = page.locator('message-thread q-bubble');
  const thread = async () => {
    await page.getByText(subject).click();
    await expect(bubbles.first()).toBeVisible();
  };
  await open('resident', 'messages');
  await thread();
  answerReplies();
  await expect(page.getByText('Resposta 14')).toBeInViewport();

  // The user has left when the reply fails.
  platform.fail('POST message/:id/reply', { status: 0 });
  const answerReply = platform.hold('POST message/:id/reply');
  await box.fill('É minha!');
  await page.getByRole('button', { name: 'Enviar' }).click();
  await page.goBack();
  await expect(page.locator('message-view-page')).toHaveCount(0);
  answerReply();
  await answer(page, 'Pode ter dado certo mesmo assim');
  await thread();

  // It is sent again also when the user has said the same from elsewhere.
  say('É minha!', 1);
  platform.fail('POST message/:id/reply', { status: 204 });
  await page.getByText('Pode ter dado certo mesmo assim').click();
  await expect
    .poll(() => platform.sent('POST message/:id/reply').at(-1)!.body)
    .toMatchObject({ description: 'É minha!', status: 'resending' });
  await expect(bubbles.filter({ hasText: 'É minha!' })).toHaveCount(1);
  await expect(bubbles).toHaveCount(16);

  // Somebody closes the message while the user writes, and opens it again.
  await box.fill('Busco à noite');
  for (const status of ['closed', 'opened'] as const) {
    message.status = status;
    await page.locator('message-view-page ion-refresher').dispatchEvent('ionRefresh');
    await expect(box).toBeVisible({ visible: status === 'opened' });
  }
  await expect(box).toHaveValue('Busco à noite');

  // The platform takes the reply without a word about it, and the thread can't be loaded anew.
  platform.fail('GET message/:id/replies', { status: 0 });
  await page.getByRole('button', { name: 'Enviar' }).click();
  const retry = page.getByRole('button', { name: 'Tentar novamente' });
  await expect(retry).toBeVisible();
  const own = bubbles.filter({ hasText: 'Busco à noite' });
  await expect(own).toHaveCount(1);
  say('Busco à noite', 1);
  platform.mend('GET message/:id/replies');
  await retry.click();
  await expect(retry).toHaveCount(0);
  await expect(own).toHaveCount(1);
});

test('a message without replies opens at its top, and goes to the first one', async ({ page, open, platform }) => {
  const message = platform.data.message.find(({ subject }) => subject.startsWith('Chave com'))!;
  Object.assign(message, { replies: [], description: `Início<br>${'Regras de uso.<br>'.repeat(80)}` });
  await open('resident', 'message-view', { message: { id_message: message.id_message } });
  await expect(page.getByText('Início')).toBeInViewport();
  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, 500);
  await page.getByPlaceholder('Enviar mensagem...').fill('Combinado!');
  await page.getByRole('button', { name: 'Emojis' }).click();
  await page.getByRole('button', { name: 'Enviar' }).click();
  await expect(page.getByText('Combinado!')).toBeInViewport({ ratio: 1 });
  // For the next reply.
  await expect(page.locator('emoji-picker')).toBeVisible();
});

for (const browser of ['Chromium', 'Safari'])
  test(`a long thread opens at its end and stays there, unless one reads further up: ${browser}`, async ({
    page,
    open,
    platform,
  }) => {
    // There the browser itself does not keep in place what one reads.
    if (browser === 'Safari')
      await page.addInitScript(() => {
        const supports = CSS.supports.bind(CSS);
        CSS.supports = (name: string, value?: string) => name !== 'overflow-anchor' && supports(name, value!);
        const sheet = new CSSStyleSheet();
        sheet.replaceSync('* { overflow-anchor: none !important }');
        document.adoptedStyleSheets.push(sheet);
      });
    const message = platform.data.message.find(({ subject }) => subject.startsWith('Chave com'))!;
    const say = (i: number) => ({ id_user: 2, date: '2026-12-01T10:00:00', description: `Resposta ${i}`, files: [] });
    message.replies = Array.from({ length: 50 }, (_, i) => ({ ...say(i), id_message_reply: 5000 + i }));
    const reply = (i: number) => page.locator('message-thread').getByText(`Resposta ${i}`, { exact: true });
    const reload = () => page.locator('message-view-page ion-refresher').dispatchEvent('ionRefresh');
    const answerReplies = platform.hold('GET message/:id/replies');
    await open('resident', 'message-view', { message: { id_message: message.id_message } });
    await expect(page.getByText('Foi encontrada hoje cedo')).toBeVisible();
    answerReplies();
    await expect(reply(49)).toBeInViewport({ ratio: 1 });
    await page.getByRole('button', { name: 'Emojis' }).click();
    await expect(page.locator('emoji-picker button').first()).toBeVisible();
    await expect(reply(49)).toBeInViewport({ ratio: 1 });
    // The keyboard takes the place of the emojis.
    await page.getByPlaceholder('Enviar mensagem...').click();
    await expect(page.locator('emoji-picker')).toHaveCount(0);
    await page.setViewportSize({ width: 390, height: 500 });
    await expect(reply(49)).toBeInViewport({ ratio: 1 });
    message.replies.push({ ...say(50), id_message_reply: 5050 });
    await reload();
    await expect(reply(50)).toBeInViewport({ ratio: 1 });

    const standsStill = async (i: number, act: () => unknown) => {
      await reply(i).scrollIntoViewIfNeeded();
      await page.waitForTimeout(300);
      const place = (await reply(i).boundingBox())!.y;
      await act();
      await page.waitForTimeout(300);
      expect(Math.abs((await reply(i).boundingBox())!.y - place)).toBeLessThan(2);
    };
    await standsStill(38, async () => {
      message.replies.push({ ...say(51), id_message_reply: 5051 });
      await reload();
      await expect(reply(51)).toBeAttached();
    });
    await standsStill(32, () => expect(reply(31)).toBeAttached());
    await standsStill(12, () => expect(reply(0)).toBeAttached());
    const pages = () => platform.sent('GET message/:id/replies').map(({ path }) => path.slice(-1));
    const before = pages().length;
    await standsStill(5, async () => {
      message.replies.push({ ...say(52), id_message_reply: 5052 });
      // What stands above the thread may grow too.
      message.description += '<br>Ainda está na portaria.'.repeat(5);
      await reload();
      await expect.poll(pages).toHaveLength(before + 2);
    });
    expect(pages().slice(before)).toEqual(['1', '3']);
    await expect(page.locator('message-thread q-bubble')).toHaveCount(54);
  });

test('a task begins at its last reply, also when the replies come late', async ({ page, open, platform }) => {
  const { id_message, replies } = platform.data.message.find(({ task }) => task?.id_task === 501)!;
  for (let id_message_reply = 900; id_message_reply < 910; id_message_reply++)
    replies.push({ id_message_reply, id_user: 2, description: 'Em breve', date: '2026-05-03', files: [] });
  const answerReplies = platform.hold('GET message/:id/replies');
  await open('manager', 'message-view', { message: { id_message } });
  await expect(page.getByPlaceholder('Enviar mensagem...')).toBeVisible();
  await expect(page.locator('task-info-page')).toBeHidden();
  // Nobody has to wait for them for long.
  await expect(page.locator('task-info-page')).toBeInViewport();
  answerReplies();
  await expect(page.getByText('Em breve').last()).toBeInViewport({ ratio: 1 });
  // An empty thread, or one that fails, keeps nobody from the task.
  platform.fail('GET message/:id/replies', { status: 500 });
  await open('resident', 'message-view', { message: { id_message } });
  await expect(page.locator('task-info-page')).toBeInViewport();
});

test('a vote is still ticked when the ballot is opened again', async ({ page, open, platform }) => {
  const { id_message } = platform.data.message.find(({ polls }) => polls.includes(1))!;
  const ballot = page.locator('q-ballot').first();
  await open('resident', 'message-view', { message: { id_message } });
  await page.getByRole('button', { name: 'Votar' }).click();
  await ballot.getByText('Das 9h às 21h').click();
  await ballot.getByRole('button', { name: 'Registrar voto' }).click();
  await expect(page.getByText('Voto registrado com sucesso')).toBeVisible();
  // It also says by now who has voted.
  await expect(ballot).toContainText('Já votado por: Ana Beatriz Souza');
  await page.locator('message-vote-page').getByRole('button', { name: 'Fechar' }).click();
  await page.getByRole('button', { name: 'Votar' }).click();
  await expect(ballot.getByRole('checkbox', { name: 'Das 9h às 21h' })).toBeChecked();

  // Whether one counts that has had no answer is to be seen there, too.
  const other = page.locator('q-ballot').nth(1);
  platform.lose('POST survey/:id/vote');
  await other.getByText('Remo').click();
  await other.getByRole('button', { name: 'Registrar voto' }).click();
  await answer(page, 'Não recebemos a confirmação do seu voto', 'Fechar');
  await page.locator('message-vote-page').getByRole('button', { name: 'Fechar' }).click();
  await page.getByRole('button', { name: 'Votar' }).click();
  await expect(other.getByRole('button', { name: 'Alterar voto' })).toBeVisible();
});

test('an Android phone offers its camera for a reply', async ({ page, open, platform }) => {
  await playPhone(
    page,
    { Camera: ['takePhoto'] },
    { answers: { takePhoto: { webPath: '/assets/imgs/plg/camera_thumbnail_end.jpg' } } },
  );
  const { id_message } = platform.data.message.find(({ subject }) => subject.startsWith('Chave com'))!;
  await open('resident', 'message-view', { message: { id_message } });
  await page.getByRole('button', { name: 'Anexo', exact: true }).click();
  await page.getByRole('button', { name: 'Tirar foto' }).click();
  await expect(page.getByText('Foto anexada com sucesso')).toBeVisible();
  await expect(page.locator('message-reply-bar ion-badge')).toHaveText('1');
  // A picture to which one merely gives the address is shown too.
  const picture = `${platform.url}/assets/imgs/plg/camera_thumbnail_end.jpg`;
  await page.getByPlaceholder('Enviar mensagem...').fill(`É <esta>? ${picture}`);
  await page.getByRole('button', { name: 'Enviar' }).click();
  const reply = page.locator('q-bubble', { hasText: 'É <esta>?' });
  await expect(reply.getByText('Ver 1 anexo')).toBeVisible();
  await expect(reply.locator('.text img')).toHaveAttribute('src', picture);
});

test('a reply stays as it was typed when the platform gives it back as markup', async ({ page, open, platform }) => {
  // Without a word about replies they are welcome.
  await open('resident', 'message-view', await change(platform, 'Vazamento', { can_reply: null }));
  const body = { id_message_reply: 999, description: '1 &lt; 2<br />Certo', file: [] };
  platform.fail('POST message/:id/reply', { status: 200, body });
  await page.getByPlaceholder('Enviar mensagem...').fill('1 < 2\nCerto');
  await page.getByRole('button', { name: 'Enviar' }).click();
  const own = page.locator('message-thread q-bubble').last();
  await expect(own).toContainText('Ana Beatriz Souza');
  await expect(own.locator('.text')).toHaveText('1 < 2\nCerto');
});

test('a newsletter is shown as it was laid out, and one made to freeze its readers as it was typed', async ({
  page,
  open,
  platform,
}) => {
  const text = page.locator('message-thread q-bubble .text').first();
  const show = async (start: string) => {
    const description = `<!doctype html><noscript>${start}Oi</noscript>${'<p>Obra na <b>garagem</b></p>'.repeat(200)}`;
    await open('resident', 'message-view', await change(platform, 'Vazamento', { description }));
  };
  await show('');
  await expect(text.locator('b')).toHaveCount(200);
  await expect(text).not.toContainText('<');
  await show(Array.from({ length: 2000 }, (_, i) => `<font color="${i}">`).join(''));
  await expect(text).toContainText('<!doctype html><noscript><font color="0">');
});

test('a newsletter with a quote is shown as it was laid out, and a table that is far too wide is moved aside', async ({
  page,
  open,
  platform,
}) => {
  const picture =
    '<td width="200"><img src="/assets/imgs/plg/camera_thumbnail_end.jpg" width="180"> Churrasqueira</td>';
  const code = '23793381286000782713695000063305975520000370000';
  const quote = `<tr><th>Item</th><th>Prazo</th><th>Valor unitário</th><th>Total</th></tr>
    <tr><td colspan="4"><table><tr><td>Motobombas</td></tr></table></td></tr>
    <tr><td>Bomba <table><tr><td>220 V</td></tr></table></td><td></td><td>R$ 48.900,00</td><td>R$ 97.800,00</td></tr>
    <tr><td>Frete da capital<br>Instalação no subsolo<br>Descarte</td><td></td><td></td><td>250,00<br>3.200,00<br>90,00</td></tr>`;
  const year = `<tr><td>Saldo</td>${Array.from({ length: 12 }, (_, i) => `<td>148.9${i + 10},00</td>`).join('')}</tr>`;
  const description = `<table width="600"><tr><td width="600"><table width="600"><tr>${picture.repeat(3)}</tr></table></td></tr>
    <tr><td><table><tr><td>Pague com o código ${code}</td></tr></table></td></tr>
    <tr><td>Visualizar fatura</td></tr><tr><td width="280"></td><td>${'Confira abaixo o orçamento. '.repeat(4)}</td></tr>
    <tfoot><tr><td><table border="1">${quote}</table></td></tr></tfoot></table>
    <table>${year}</table>`;
  await open('manager', 'message-view', await change(platform, 'Vazamento', { description }));
  const text = page.locator('message-thread q-bubble .text').first();
  const place = async (shown: string | typeof text) =>
    (await (typeof shown === 'string' ? text.getByText(shown) : shown).boundingBox())!;
  await expect(text.getByText('Total')).toBeVisible();
  const torn = await text.evaluate(element => {
    const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
    const range = document.createRange();
    const found: string[] = [];
    while (texts.nextNode())
      for (const { 0: word, index } of (texts.currentNode as Text).data.matchAll(/\S+/g)) {
        range.setStart(texts.currentNode, index);
        range.setEnd(texts.currentNode, index + word.length);
        if (range.getClientRects().length > 1) found.push(word);
      }
    return found;
  });
  expect(torn).toEqual([code]);
  expect((await place('97.800,00')).x).toBeCloseTo((await place('Total')).x, 0);
  for (const shown of [text.getByText('97.800,00'), ...(await text.locator('img').all())]) {
    const { x, width } = await place(shown);
    expect(x).toBeGreaterThan(0);
    expect(x + width).toBeLessThan(390);
  }
  // Three lines, and a price beside each of them.
  expect((await place('Descarte')).height).toBeCloseTo((await place('3.200,00')).height, 0);

  // Half an amount could be taken for a whole one: a table fades where it goes on.
  const isWholeFrom = (start: string, end: string) =>
    expect(text.locator('.q-table', { hasText: 'Saldo' })).toHaveCSS(
      'mask-image',
      `linear-gradient(to right, rgba(0, 0, 0, 0), rgb(0, 0, 0) ${start}, rgb(0, 0, 0) ${end}, rgba(0, 0, 0, 0))`,
    );
  await isWholeFrom('0px', 'calc(100% - 48px)');
  await text.getByText('Saldo').hover();
  await page.mouse.wheel(1000, 0);
  await expect(text.getByText('148.921,00')).toBeInViewport({ ratio: 1 });
  await isWholeFrom('48px', '100%');
});

test('a table in a mail is as large as there is room for it, also once the phone is turned', async ({
  page,
  open,
  platform,
}) => {
  const cells = ['<ul><li>Portão</li></ul>', '10/10/2026', 'R$&nbsp;12.480,00', 'R$&nbsp;1.180,00'];
  const description = `<p>Segue o valor.</p><table><tr><td>${cells.join('</td><td>')}</td></tr></table>`;
  await open('manager', 'message-view', await change(platform, 'Vazamento', { description }));
  const text = page.locator('message-thread q-bubble .text').first();
  const sizeOf = (shown: string) =>
    text.getByText(shown).evaluate(element => parseFloat(getComputedStyle(element).fontSize));
  const isSmaller = async () => (await sizeOf('1.180,00')) < (await sizeOf('Segue o valor.'));
  const hidden = () => text.locator('.q-table').evaluate(frame => frame.scrollWidth - frame.clientWidth);
  await expect.poll(isSmaller).toBe(true);
  expect(await hidden()).toBe(0);
  await page.setViewportSize({ width: 844, height: 390 });
  await expect.poll(isSmaller).toBe(false);
  await page.setViewportSize({ width: 390, height: 844 });
  await expect.poll(isSmaller).toBe(true);
  expect(await hidden()).toBe(0);
});

test('a manager sees the documents of a request, decides on it and reads what follows', async ({
  page,
  open,
  platform,
}) => {
  const file = { id_file: 3, id_file_user_unit_moderation: 9, original_name: 'contrato-de-aluguel-assinado.pdf' };
  const files_responsible = [
    { id_configuration: 1, name: 'Contrato de aluguel', file, files: [file] },
    { name: '', file: [], files: [file] },
  ];
  await open('manager', 'message-view', await change(platform, 'Reserva do salão', { files_responsible }));
  const moderation = page.locator('message-moderation');
  await expect(moderation.getByRole('button', { name: file.original_name })).not.toHaveCount(0);
  await expect(moderation.getByRole('button', { name: 'Anexar' })).toHaveCount(1);
  const readReplies = expect.poll(() => platform.sent('GET message/:id/replies').length);
  await readReplies.toBe(1);
  // Nobody decides twice because the answer is late.
  platform.hold('GET message/:id');
  await moderation.getByRole('button', { name: 'Sim' }).click();
  await expect(page.getByText('Aprovar essa reserva?')).toHaveCount(0);
  await readReplies.toBe(2);
});

test('a manager decides on a request of a kind that the app does not know', async ({ page, open, platform }) => {
  await open(
    'manager',
    'message-view',
    await change(platform, 'Reserva do salão', { special: { type: 'change_unit' } }),
  );
  const moderation = page.locator('message-moderation');
  await expect(moderation).toContainText('Aprovar esse pedido?');
  await expect(moderation.locator('ion-button')).toHaveText(['Sim', 'Não']);
});
