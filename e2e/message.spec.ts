/*
 * Drives the message screens in a browser, from the inbox through a message and its actions to the
 * task behind it, and checks both what the page shows and what requests the platform received. The
 * `open` fixture starts a page as a resident or a manager, while `platform` lets a test edit the
 * data in place and fail, hold, lose or mend a route named by method and path. Such a change has
 * to be in place before the step that sends the request it is meant for. Pages are found through
 * their Portuguese labels and the subjects in the platform's data, so a changed wording there
 * breaks the tests too.
 */
import type { Locator, Page } from '@playwright/test';
import type { Message } from '../platform/message-board.ts';
import type { Platform } from '../platform/platform.ts';
import { answer, choose, expect, hide, test } from './fixtures.ts';

/**
 * `hasText` matches any part of the row's text and ignores case, so a piece of the subject is
 * enough. Passing a locator instead of the page confines the search to one page's rows.
 */
const row = (page: Page | Locator, subject: string) => page.locator('q-list-row', { hasText: subject });
const search = async (page: Page, text: string) => {
  await page.getByRole('button', { name: 'Pesquisar' }).click();
  await page.getByRole('searchbox').fill(text);
};

/** Brings a row's buttons out from under its right edge. */
async function swipe(page: Page, text: string) {
  // `boundingBox` gives null for an element that isn't visible, and the destructuring then throws,
  // so the row has to be on screen before this is called.
  const { x, y } = (await page.getByText(text).boundingBox())!;
  // The drag runs from 150 pixels right of the text's left edge to 60 pixels left of it, 210
  // pixels in all, and stays 8 pixels below the text's top.
  await page.mouse.move(x + 150, y + 8);
  await page.mouse.down();
  // Eight moves in between instead of one jump let the page see a drag in progress.
  await page.mouse.move(x - 60, y + 8, { steps: 8 });
  await page.mouse.up();
}

test.describe('the inbox', () => {
  test('shows a box, a state or a search, and what is pinned once', async ({ page, open, platform }) => {
    const pinned = 'Falta de água na quinta-feira';
    await open('resident', 'messages');
    await expect(page.getByText('Fixadas')).toBeVisible();
    await expect(row(page, 'Chave com chaveiro azul')).toBeVisible();
    // Counts over the whole page: the message stands under “Fixadas” and must not come again among
    // the other rows.
    await expect(row(page, pinned)).toHaveCount(1);

    await page.getByRole('button', { name: 'Entrada (Em aberto)' }).click();
    await page.getByRole('tab', { name: 'Status' }).click();
    await page.getByRole('button', { name: 'Todas' }).click();
    // With all states shown there is no pinned section, so the same message now has to turn up as
    // an ordinary row, still once.
    await expect(page.getByText('Fixadas')).toHaveCount(0);
    await expect(row(page, pinned)).toHaveCount(1);

    await page.getByRole('button', { name: 'Entrada (Todas)' }).click();
    await page.getByRole('button', { name: 'Classificados' }).click();
    await search(page, 'bicicleta');
    await expect(row(page, 'Bicicleta infantil')).toBeVisible();
    // Waiting for a single row makes sure that the search has taken effect before the last request
    // is read; the plain `expect` below doesn't retry.
    await expect(page.locator('q-list-row')).toHaveCount(1);
    expect(platform.sent('GET message').at(-1)!.path).toBe(
      'message?subject=bicicleta&situation=all&box=classifieds&page=1&id_portal=1',
    );
    await page.getByRole('searchbox').fill('girafa');
    await expect(page.getByText('Nenhum resultado para a pesquisa')).toBeVisible();

    // What leaves all messages out is named, and a tap away from letting them in.
    await page.getByRole('searchbox').fill('');
    // The emptied search field has to be gone from the filter by now, or the text expected below
    // would speak of the search and not of the box and state.
    await page.getByRole('button', { name: 'Classificados (Todas)' }).click();
    await page.getByRole('tab', { name: 'Status' }).click();
    await page.getByRole('button', { name: 'Aguardando atendimento' }).click();
    await expect(page.getByText('Não há mensagens em “Classificados (Aguardando atendimento)”.')).toBeVisible();
    await page.getByRole('button', { name: 'Ver todas' }).click();
    await expect(row(page, 'Bicicleta infantil')).toBeVisible();
  });

  test('tells what the user has not opened yet, also after a new start', async ({ page, open, platform }) => {
    const messages = platform.data.message;
    // Without `exact`, “Nova” would also match the subject “Padaria nova na esquina”, because
    // `getByText` otherwise takes parts of a text and ignores case.
    const news = (subject: string) =>
      page.locator('q-list-row', { hasText: subject }).getByText('Nova', { exact: true });
    await open('resident', 'messages');
    // The list must have loaded once before messages are added, so that the older ones are known
    // and the added ones are not.
    await expect(row(page, 'Chave com chaveiro azul')).toBeVisible();
    const old = messages.find(({ subject }) => subject.startsWith('Chave com'))!;
    // One minute ahead, so the two messages are newer than the first look at the inbox, however
    // quickly the test gets here.
    const created = new Date(Date.now() + 60_000).toISOString();
    // The copy is shallow: apart from the three fields given here it shares its values, nested
    // ones included, with the message it was made from.
    messages.unshift({ ...old, id_message: 9001, subject: 'Portão da garagem parado', created });
    messages.unshift({ ...old, id_message: 9002, subject: 'Padaria nova na esquina', created });
    await page.locator('message-index-page ion-refresher').dispatchEvent('ionRefresh');
    await expect(news('Padaria')).toBeVisible();
    // This one isn't opened during the test either, so being unopened is not enough to be marked
    // as new.
    await expect(news('Chave com')).toHaveCount(0);
    await row(page, 'Portão').getByRole('button').first().click();
    // Leaving before the thread is there could mean leaving before the message counts as opened.
    await expect(page.locator('message-thread q-bubble').first()).toBeVisible();
    await page.goBack();
    await expect(page.locator('message-view-page')).toHaveCount(0);
    await expect(news('Portão')).toHaveCount(0);
    // A reload drops what the page holds in memory, while the platform still has both messages.
    // The mark gone from one and kept on the other therefore has to come from something stored.
    await page.reload();
    await expect(news('Padaria')).toBeVisible();
    await expect(news('Portão')).toHaveCount(0);
  });

  test('shows what neighbours write as they have written it', async ({ page, open, platform }) => {
    const [message] = platform.data.message;
    // Holds a tag, an entity that is already escaped and an element with a handler. The later
    // `getByText(subject)` finds it only if each character is shown literally, neither interpreted
    // nor escaped a second time.
    message!.subject =
      '<b>Chave</b> &amp; <img src=x onerror=alert(1)>, encontrada perto da churrasqueira da Torre Ipê';
    const { id_message, subject } = message!;
    // The list may tell of a picture only that there is one.
    platform.fail('GET message', { status: 200, body: [{ id_message, subject, files: [{ is_image: true }] }] });
    await open('resident', 'messages');
    await row(page, subject).getByRole('button', { name: 'anexos' }).click();
    // The list's answer above carries no address for the picture, so a `src` here shows that the
    // tap fetched more than the list had told.
    await expect(page.locator('ion-modal img').first()).toHaveAttribute('src', /Chave/);
    await page.goBack();
    await page.getByText(subject).click();
    // The title bar has no room for all of it.
    await expect(page.locator('message-view-page ion-content').getByText(subject)).toBeVisible();
  });

  test('recovers from a failed start', async ({ page, open, platform }) => {
    // The three requests of the inbox fail together, yet the user is to read the reason once,
    // which the count of 1 below checks.
    for (const route of ['GET message', 'GET message/boxes', 'GET message/fixed/get-all']) {
      platform.fail(route, { status: 500, body: { code: 500, description: 'Fora do ar' } });
    }
    await open('resident', 'messages');
    await expect(page.getByText('Fora do ar')).toHaveCount(1);
    await expect(page.getByRole('button', { name: 'Tentar novamente' })).toBeVisible();
    await page.getByRole('button', { name: 'Entrada (Em aberto)' }).click();
    // An array makes `toHaveText` require exactly these four rows in this order: the boxes that
    // are offered even when the platform's list of boxes fails. “Avisos oficiais” joins them after
    // the recovery below.
    await expect(page.locator('message-menu-page q-list-row')).toHaveText([
      'Entrada',
      'Adiados',
      'Favoritos',
      'Classificados',
    ]);
    await page.getByRole('button', { name: 'Fechar' }).click();
    // A message can be about more than these: that one can't write now is told.
    await page.getByRole('button', { name: 'Nova mensagem' }).click();
    await answer(page, 'Fora do ar');
    await expect(page.locator('message-form-page')).toHaveCount(0);

    for (const route of ['GET message', 'GET message/boxes', 'GET message/fixed/get-all']) platform.mend(route);
    const pull = page.locator('message-index-page ion-refresher');
    // One pull has to bring back all that had failed: the pinned section, the messages and, as the
    // menu shows at the end, the boxes.
    await pull.dispatchEvent('ionRefresh');
    await expect(page.getByText('Fixadas')).toBeVisible();
    await expect(row(page, 'Chave com chaveiro azul')).toBeVisible();
    await page.getByRole('button', { name: 'Entrada (Em aberto)' }).click();
    await expect(page.getByText('Avisos oficiais')).toBeVisible();
  });

  test('stands still while answers are late, and stays as it is after a look at a message', async ({
    page,
    open,
    platform,
  }) => {
    const inbox = page.locator('message-index-page');
    await open('manager', 'messages');
    await expect(row(page, 'Chave com chaveiro azul')).toBeVisible();
    await row(page, 'Falta de água').getByRole('button').first().click();
    // Taken after the message has opened, so what is compared later is just the effect of looking
    // at its actions and going back without a change.
    const requests = platform.sent('GET message').length;
    await page.locator('message-view-page').getByRole('button', { name: 'Opções' }).click();
    await page.locator('message-view-actions-modal-page').getByRole('button', { name: 'Fechar' }).click();
    await expect(page.locator('message-view-actions-modal-page')).toHaveCount(0);
    await page.goBack();
    // The count below is read once without retrying, so the way back must be finished first.
    await expect(page.locator('message-view-page')).toHaveCount(0);
    expect(platform.sent('GET message')).toHaveLength(requests);

    await page.goBack();
    // The inbox itself has to be gone, or the next steps would find the old page still standing
    // and prove nothing about a new one.
    await expect(inbox).toHaveCount(0);
    // The functions that would release these answers are dropped, so the requests stay pending to
    // the end. Whatever the reopened inbox shows must come from what was kept of the earlier
    // visit.
    for (const route of ['GET message', 'GET message/fixed/get-all', 'GET message/moderate']) platform.hold(route);
    await page.locator('ion-tab-bar').getByText('Mensagem').click();
    await expect(row(inbox, 'Chave com chaveiro azul')).toBeVisible();
    await expect(inbox.getByText('Aguardando moderação')).toBeVisible();
    await expect(inbox.getByText('Fixadas')).toBeVisible();
  });

  test('lets a manager decide what waits, once the platform agrees', async ({ page, open, platform }) => {
    const queue = page.locator('message-moderation-queue ion-item-sliding');
    const refused = 'POST message/:id/moderate-special/false';
    await open('manager', 'messages');
    await expect(queue).toHaveCount(4);
    // One of the four waiting entries is without “Moderar”: being in the queue doesn't imply that
    // it can be decided on here.
    await expect(queue.filter({ hasText: 'Moderar' })).toHaveCount(3);

    await swipe(page, 'Reserva do salão de festas');
    // `visible` passes over buttons that no swipe has brought out from under their rows.
    await queue.getByText('Recusar').filter({ visible: true }).first().click();
    await page.getByPlaceholder('Motivo').fill('O salão está em obras');
    const refuse = page.locator('ion-alert').getByRole('button', { name: 'Recusar' });
    // The refusal comes with status 200 and is told only in the body, so a check of the status
    // alone would take it for a success and drop the entry from the queue.
    platform.fail(refused, { status: 200, body: { error: 'A reserva já foi cancelada' } });
    await refuse.click();
    await answer(page, 'A reserva já foi cancelada');
    await expect(queue).toHaveCount(4);
    platform.mend(refused);
    // The reason is still there.
    await refuse.click();
    await expect(page.getByText('Mensagem moderada com sucesso.')).toBeVisible();
    await expect(queue).toHaveCount(3);
    expect(platform.sent(refused).at(-1)!.body).toEqual({ reason: 'O salão está em obras' });
  });
});

/** A message as the platform gives it. */
type Answer = Message & { task?: { to: { selecteds: object[]; portal_groups_selecteds?: object[] } } };

/** The message of that subject as a manager receives it. */
async function fetchMessage({ data, url }: Platform, subject: string) {
  // Takes the first message whose subject starts this way; with none, the destructuring throws and
  // the test ends here.
  const { id_message } = data.message.find(message => message.subject.startsWith(subject))!;
  const headers = { Authorization: 'demo-token-2' };
  // Asks the platform over HTTP instead of reading `data`, since the answer can carry a `task`
  // that the `Message` type lacks. The cast checks nothing at run time.
  return (await (await fetch(`${url}/v1/message/${id_message}`, { headers })).json()) as Answer;
}

test.describe('the actions of a message', () => {
  // Bound to the modal, so that a button of the same name on a page below isn't hit, and exact, so
  // that a longer label doesn't match.
  const action = (page: Page, name: string) =>
    page.locator('message-view-actions-modal-page').getByRole('button', { name, exact: true });

  test('change at once, change back when they are refused, and reach the opener by any way out', async ({
    page,
    open,
    platform,
  }) => {
    const message = await fetchMessage(platform, 'Vazamento');
    const modal = await open('manager', 'message-view-actions-modal', { message, isFollowing: true });
    // With the answer held back, “Favoritado” can only appear because the button changes before
    // the platform has replied.
    const answerStar = platform.hold('POST message/:id/toggle-star');
    // The second click falls while the first request is pending. It must neither send another,
    // which the length of 1 below checks, nor turn the star off again.
    await action(page, 'Adicionar aos favoritos').dblclick();
    await expect(action(page, 'Favoritado')).toBeVisible();
    answerStar();
    await expect(page.getByText('Mensagem adicionada aos favoritos')).toBeVisible();
    expect(platform.sent('POST message/:id/toggle-star')).toHaveLength(1);

    // One label is a state that is on, the other one that is off, so the change back is tried in
    // both directions. The label within the description tells the two error messages apart.
    for (const [route, name] of [
      ['POST message/:id/toggle-follow', 'Acompanhando'],
      ['POST message/:id/toggle-fixed', 'Adicionar aos fixados'],
    ] as const) {
      platform.fail(route, { status: 422, body: { code: 422, description: `Agora não: ${name}` } });
      await action(page, name).click();
      await answer(page, `Agora não: ${name}`);
      await expect(action(page, name)).toBeVisible();
    }

    await action(page, 'Adiar mensagem').click();
    await page.getByRole('button', { name: 'Amanhã' }).click();
    await expect(page.getByText('Mensagem adiada para Amanhã')).toBeVisible();
    await action(page, 'Concluir a mensagem').click();
    await answer(page, 'Notificar os usuários que a mensagem foi concluída?', 'Não notificar');
    await expect(page.getByText('A mensagem foi concluída')).toBeVisible();
    await expect(action(page, 'Reabrir a mensagem')).toBeVisible();
    // A closed message can't be pinned, so the action disappears along with the change of status.
    await expect(action(page, 'Adicionar aos fixados')).toHaveCount(0);
    await page.goBack();
    // The two refused toggles come back with their former values and the three accepted ones with
    // their new ones, although the modal was left through the browser's history and not by its own
    // button.
    expect(await modal.result()).toEqual({
      isFollowing: true,
      isFixed: false,
      isStarred: true,
      isSnoozed: true,
      isClosed: true,
      statusChanged: true,
    });
    // The `false` at the end of the path is the answer “Não notificar”.
    expect(platform.sent('POST message/:id/toggle-close/false')).toHaveLength(1);
  });

  test('count once the platform has them, though it could not say so', async ({ page, open, platform }) => {
    const message = platform.data.message.find(({ subject }) => subject.startsWith('Vazamento'))!;
    await open('manager', 'message-view', { message: { id_message: message.id_message } });
    await page.locator('message-view-page ion-title').click();
    const toggle = 'POST message/:id/toggle-close/:notify';
    platform.fail(toggle, { status: 0 });
    // Held as well as failed: the request arrives and waits, the data is changed as if the
    // platform had carried it out, and only then does the page learn that the answer is lost.
    const loseAnswer = platform.hold(toggle);
    await action(page, 'Concluir a mensagem').click();
    await answer(page, 'Notificar os usuários que a mensagem foi concluída?', 'Não notificar');
    await expect.poll(() => platform.sent(toggle)).toHaveLength(1);
    // Changed by hand once the request has arrived. “Reabrir” can then only show if the modal asks
    // for the message's state after the error instead of just undoing its own change.
    message.status = 'closed';
    loseAnswer();
    await answer(page, 'Ocorreu um erro');
    await expect(action(page, 'Reabrir a mensagem')).toBeVisible();
    platform.fail('POST message/:id/toggle-star', { status: 0 });
    // The page has loaded the message already, so the button still offers to add the star although
    // the manager, user 2, has it by now.
    message.starred.push(2);
    await action(page, 'Adicionar aos favoritos').click();
    await answer(page, 'Ocorreu um erro');
    await expect(action(page, 'Favoritado')).toBeVisible();
  });

  test('do not undo what somebody else has done meanwhile', async ({ page, open, platform }) => {
    const message = platform.data.message.find(({ subject }) => subject.startsWith('Vazamento'))!;
    await open('manager', 'message-view', { message: { id_message: message.id_message } });
    await page.locator('message-view-page ion-title').click();
    // The question is cut off before its last word, so that it fits both closing and reopening.
    const tap = async (name: string) => {
      await action(page, name).click();
      await answer(page, 'Notificar os usuários que a mensagem', 'Notificar');
    };
    // The modal has to show the open state before the data changes underneath; otherwise it might
    // load the closed state at once and there would be no conflict.
    await expect(action(page, 'Concluir a mensagem')).toBeVisible();
    message.status = 'closed';
    await tap('Concluir a mensagem');
    await answer(page, 'Esta mensagem já foi concluída.', 'Fechar');
    await expect(action(page, 'Reabrir a mensagem')).toBeVisible();
    message.status = 'opened';
    await tap('Reabrir a mensagem');
    await answer(page, 'Esta mensagem já foi reaberta.', 'Fechar');
    await expect(action(page, 'Concluir a mensagem')).toBeVisible();

    // When the present state can't be read, nothing may be sent either, because a toggle sent
    // blindly could do the opposite of what was asked.
    platform.fail('GET message/:id', { status: 500 });
    await tap('Concluir a mensagem');
    await answer(page, 'Não é possível concluir essa mensagem');
    // Covers all three attempts above: the route toggles, so closing a message that is already
    // closed would have reopened it.
    expect(platform.sent('POST message/:id/toggle-close/:notify')).toEqual([]);
  });

  test('reach the inbox, however late the answer comes and whatever has closed by then', async ({
    page,
    open,
    platform,
  }) => {
    const view = page.locator('message-view-page');
    const inbox = page.locator('message-index-page');
    // The modal lies above the view and has to be closed first. The final wait ensures that both
    // are gone before a held answer is released.
    const leave = async () => {
      await page.locator('message-view-actions-modal-page').getByRole('button', { name: 'Fechar' }).click();
      await view.getByRole('button', { name: 'Voltar' }).click();
      await expect(view).toHaveCount(0);
    };
    await open('manager', 'messages');
    await row(inbox, 'Perdi um fone').getByRole('button').first().click();
    await view.getByRole('button', { name: 'Opções' }).click();
    const answerPin = platform.hold('POST message/:id/toggle-fixed');
    await action(page, 'Adicionar aos fixados').click();
    // The page below knows of a change, though it can't be loaded anew.
    platform.fail('GET message/:id', { status: 0 });
    await action(page, 'Adicionar aos favoritos').click();
    // The modal is still open and the message can't be fetched, so the view below must have been
    // told of the star directly.
    await expect(view.locator('ion-buttons ion-icon[name=star-outline]')).toBeAttached();
    platform.mend('GET message/:id');
    await leave();
    // Released after the modal and the view have both closed: the answer must still move the
    // message into the inbox's pinned section.
    answerPin();
    await expect(inbox.locator('q-list', { hasText: 'Fixadas' })).toContainText('Perdi um fone');

    await row(inbox, 'Alguém vai para a Paulista').getByRole('button').first().click();
    await view.locator('ion-title').click();
    const answerStar = platform.hold('POST message/:id/toggle-star');
    await action(page, 'Adicionar aos favoritos').click();
    await page.locator('message-view-actions-modal-page').getByRole('button', { name: 'Fechar' }).click();
    await expect(page.locator('message-view-actions-modal-page')).toHaveCount(0);
    await view.locator('ion-title').click();
    // This is a second modal, opened while the first one's request is pending. It has to know of
    // that request, to block another tap, and to receive its answer.
    await expect(action(page, 'Adicionar aos favoritos')).toBeDisabled();
    answerStar();
    await expect(action(page, 'Favoritado')).toBeVisible();
    // Holding the list back makes the closed message leave the inbox by the change alone, before a
    // fresh list could have left it out.
    const answerInbox = platform.hold('GET message');
    await action(page, 'Concluir a mensagem').click();
    await answer(page, 'Notificar os usuários que a mensagem foi concluída?', 'Não notificar');
    await leave();
    // Shows that the list is there, so the count of 0 below doesn't merely come from an empty
    // page.
    await expect(row(inbox, 'Chave com chaveiro azul')).toBeVisible();
    await expect(row(inbox, 'Alguém vai para a Paulista')).toHaveCount(0);
    answerInbox();
    await expect.poll(() => platform.sent('GET message').length).toBeGreaterThan(2);
    // Asked again after the late list has been released, which must not bring the row back.
    await expect(row(inbox, 'Alguém vai para a Paulista')).toHaveCount(0);
  });

  test('take a pinned message out of the inbox, though less is told of it there', async ({ page, open, platform }) => {
    const { id_message, subject } = platform.data.message.find(({ fixed }) => fixed)!;
    const routes = ['GET message', 'GET message/fixed/get-all'];
    // The pinned list gives nothing but id and subject, so the inbox can't rely on a status or
    // other fields when it takes the row out.
    platform.fail(routes[1]!, { status: 200, body: [{ id_message, subject }] });
    await open('manager', 'messages');
    await row(page, subject).getByRole('button').first().click();
    await page.locator('message-view-page ion-title').click();
    await expect(action(page, 'Concluir a mensagem')).toBeVisible();
    // Neither list can answer from here on, so a reload can't be what removes the row.
    for (const route of routes) platform.hold(route);
    await action(page, 'Concluir a mensagem').click();
    await answer(page, 'Notificar os usuários que a mensagem foi concluída?', 'Não notificar');
    await expect(row(page, subject)).toHaveCount(0);
  });

  test('set priority, responsible person and deadline, or keep them as they were', async ({ page, open, platform }) => {
    const message = await fetchMessage(platform, 'Vazamento');
    // The number is the product of the three grades: the body below keeps U 4 and T 3, so 48 / 12
    // gives a G of 4. With G set to 1 it would be 12.
    const before = '48 (Muito grave / É urgente / Irá piorar)';
    await open('manager', 'message-view-actions-modal', { message });

    platform.fail('POST message/:id/gut', { status: 200, body: { updated: false } });
    // The first round picks a new gravity and is refused; the second opens the form under the
    // unchanged label and sends without picking. That the last body still has G 1 shows that the
    // refused choice was kept in the form.
    for (const taken of [false, true]) {
      await action(page, before).click();
      if (!taken) await choose(page, 'Gravidade', '1: Sem gravidade');
      await page.getByRole('button', { name: 'Enviar' }).click();
      if (taken) break;
      await answer(page, 'Não foi possível alterar a prioridade');
      platform.mend('POST message/:id/gut');
    }
    await expect(page.getByText('Prioridade alterada com sucesso')).toBeVisible();
    expect(platform.sent('POST message/:id/gut').at(-1)!.body).toEqual({ gut: { G: 1, U: 4, T: 3 } });

    await action(page, 'José Aparecido dos Santos').click();
    await page.getByRole('button', { name: 'Administradora Sereno' }).click();
    await page.getByRole('button', { name: 'Pesquisar' }).click();
    // Typed without the accent, yet it has to find “Mônica”.
    await page.getByRole('searchbox').fill('monica');
    // The row of somebody else must be gone first, so that the click below lands in the filtered
    // list.
    await expect(row(page, 'Caio Villela')).toHaveCount(0);
    await row(page, 'Mônica Arruda').getByRole('button').first().click();
    await expect(page.getByText('Responsável alterado com sucesso')).toBeVisible();
    await expect(action(page, 'Mônica Arruda')).toBeVisible();
    expect(platform.sent('POST message/:id/responsible/111')).toHaveLength(1);

    // The time that the page opens with has passed already; an hour later has not.
    const year = new Date().getFullYear() + 1;
    // At 14:30:20 the offered minute 14:30 is already 20 seconds old, so 3 May is turned down
    // while 4 May at the same time is accepted.
    await page.clock.setFixedTime(`${year}-05-03T14:30:20-03:00`);
    const deadline = page.locator('message-view-actions-modal-page ion-item').last();
    await deadline.click();
    // The comma follows a weekday, which differs from year to year, and keeps 13 and 23 May from
    // matching.
    await page.getByRole('button', { name: ', 3 de maio' }).click();
    await page.getByRole('button', { name: 'Confirmar prazo' }).click();
    await answer(page, 'Não é possível configurar esse prazo', 'Fechar');
    await page.getByRole('button', { name: ', 4 de maio' }).click();
    platform.fail('POST message/:id/deadline', { status: 200, body: { updated: false } });
    await page.getByRole('button', { name: 'Confirmar prazo' }).click();
    await answer(page, 'Não foi possível alterar o prazo');
    platform.mend('POST message/:id/deadline');
    // Ten minutes later the reopened page must still hold the refused choice: 4 May at 14:30 is
    // confirmed without picking again, not 14:40.
    await page.clock.setFixedTime(`${year}-05-03T14:40:20-03:00`);
    await deadline.click();
    await page.getByRole('button', { name: 'Confirmar prazo' }).click();
    await expect(page.getByText('Prazo registrado com sucesso')).toBeVisible();
    await expect(action(page, `04/05/${year} 14:30`)).toBeVisible();
    expect(platform.sent('POST message/:id/deadline').at(-1)!.body).toEqual({ deadline: `04/05/${year} 14:30:00` });
  });

  test('tell whom the message has reached', async ({ page, open, platform }) => {
    const message = await fetchMessage(platform, 'Vazamento');
    const show = (name: string) => page.getByRole('tab', { name: name }).click();
    // Only the list of viewers fails, so the retry is tried on that tab; the other three have to
    // fill on their own.
    platform.fail('GET message/:id/viewers', { status: 0 });
    await open('manager', 'message-view-actions-modal', { message });
    await show('Visto por');
    await page.getByRole('button', { name: 'Tentar novamente' }).waitFor();
    platform.mend('GET message/:id/viewers');
    await page.getByRole('button', { name: 'Tentar novamente' }).click();
    await expect(row(page, 'Marcelo Souza')).toBeVisible();
    await show('E-mails enviados');
    // Checks the form of the line, not its numbers, which depend on the platform's data.
    await expect(page.getByText(/^\d+ e-mails enviados \/ \d+ e-mails visualizados \(\d+%\)$/)).toBeVisible();
    await show('Entregue para');
    await expect(row(page, 'Ana Beatriz Souza')).toBeVisible();
    await show('Acompanhando');
    await expect(row(page, 'José Aparecido dos Santos')).toBeVisible();
  });
});

test.describe('the task of a message', () => {
  test('is planned by who is responsible, in local time', async ({ page, open, platform }) => {
    const data = await fetchMessage(platform, 'Elevador social');
    // 17:30 UTC is 14:30 at three hours behind UTC, the local time that the requests below must
    // carry.
    Object.assign(data, { deadline: '2027-05-03T17:30:00.000Z', end_deadline: null, duration: null });
    // Starts from a kind that the first round doesn't choose, so each round makes a real change.
    data.task!.until = 'with_duration';
    await open('manager', 'message-deadline-step-info', { data });
    const sent = () => {
      // Before the first request there is no body; the optional chaining then gives undefined, and
      // the poll tries again instead of throwing.
      const plan = platform.sent('PUT flow/1/task/501/deadline').at(-1)?.body as { key: string; value: unknown }[];
      return plan?.map(({ key, value }) => [key, value]);
    };
    // The kinds exclude each other: an end date clears the duration, a duration clears the end
    // date, and a whole day clears both. Unless told otherwise, the end is the start itself and
    // the duration one hour.
    for (const [end, until, end_deadline, duration] of [
      ['Com data de término', 'with_date_finish', '2027-05-03 14:30', null],
      ['Com duração', 'with_duration', null, '01:00'],
      ['Dia todo', 'all_day', null, null],
    ] as const) {
      await choose(page, 'Data término,', end);
      await page.locator('message-deadline-step-info-page').getByRole('button', { name: 'Confirmar' }).click();
      await expect(page.getByText('Tarefa atualizada com sucesso').last()).toBeVisible();
      // A notice from the round before may still be on screen, so the notice alone doesn't prove
      // that this round's request went out; polling the body does.
      await expect.poll(sent).toEqual([
        ['deadline', '2027-05-03 14:30'],
        ['until', until],
        ['end_deadline', end_deadline],
        ['duration', duration],
      ]);
      // The loading overlay lies over the page and would catch the next round's clicks.
      await expect(page.locator('ion-loading')).toHaveCount(0);
    }

    const route = 'PUT flow/:flow/task/:task/deadline';
    platform.fail(route, { status: 422, body: { code: 422, description: 'A etapa já começou' } });
    await page.getByRole('button', { name: 'Remover' }).click();
    await answer(page, 'A etapa já começou');
    // A refused removal must leave the old date in place.
    await expect(page.getByText('03/05/2027 14:30')).toBeVisible();
    platform.mend(route);
    await page.getByRole('button', { name: 'Remover' }).click();
    await expect(page.getByText('03/05/2027 14:30')).toHaveCount(0);
    await expect(page.getByRole('button', { name: 'Dia todo' })).toHaveCount(0);
    // Removing clears the kind of end as well as the times, so no half of a plan stays behind.
    expect(sent().map(([, value]) => value)).toEqual([null, null, null, null]);
  });

  test('keeps its new plan, though it can not be loaded anew', async ({ page, open, platform }) => {
    const { id_message } = await fetchMessage(platform, 'Elevador social');
    const plan = page.locator('message-deadline-step-info-page');
    await open('manager', 'message-view', { message: { id_message } });
    const step = page.locator('task-info-page dd button').first();
    await step.click();
    // Meanwhile a colleague fills in the task's form.
    const details = page.locator('q-task-section textarea').first();
    platform.data.taskForm[501]!['details'] = 'Parado desde ontem.';
    // Hiding and showing the page again is what brings in the colleague's text, as the next check
    // shows.
    await hide(page, true);
    await hide(page, false);
    await expect(details).toHaveValue('Parado desde ontem.');
    platform.fail('GET message/:id', { status: 0 });
    await choose(plan, 'Data término,', 'Dia todo');
    await plan.getByRole('button', { name: 'Confirmar' }).click();
    await expect(page.getByText('Tarefa atualizada com sucesso')).toBeVisible();
    await plan.getByRole('button', { name: 'Fechar' }).click();
    await expect(plan).toHaveCount(0);
    // The plan was saved but the message couldn't be fetched again. Showing the new plan must not
    // put back the form as it was before the colleague filled it in.
    await expect(details).toHaveValue('Parado desde ontem.');
    await step.click();
    await expect(plan.getByRole('button', { name: 'Dia todo' })).toBeVisible();

    // The task may have it though the answer got lost.
    platform.mend('GET message/:id');
    // Unlike a failed route, the change is made here and just its answer goes missing. The message
    // can be fetched again by now, so the page is able to find out that the plan was taken.
    platform.lose('PUT flow/:flow/task/:task/deadline');
    await choose(plan, 'Data término,', 'Com duração');
    await plan.getByRole('button', { name: 'Confirmar' }).click();
    await answer(page, 'Ocorreu um erro');
    await plan.getByRole('button', { name: 'Fechar' }).click();
    await expect(plan).toHaveCount(0);
    await step.click();
    await expect(plan.getByRole('button', { name: 'Com duração' })).toBeVisible();
  });

  test('names everybody once, with their part in it', async ({ page, open, platform }) => {
    const data = await fetchMessage(platform, 'Elevador social');
    const people = page.locator('task-participants-view-page ion-item');
    const { task } = data;
    // He already appears as requester and as responsible. Being selected too must not add a third
    // line for him.
    task!.to.selecteds.unshift({ id_user: 2, first_name: 'Carlos Eduardo', last_name: 'Ferreira' });
    task!.to.portal_groups_selecteds = [{ name: 'Conselho' }];
    await open('manager', 'task-participants-view', { data });
    // The array fixes number and order as well: the two roles first, then the other people, then
    // the groups, with the one added above at the end.
    await expect(people).toHaveText([
      /Carlos Eduardo Ferreira \(solicitante\)/,
      /Carlos Eduardo Ferreira \(responsável\)/,
      /Ana Beatriz Souza/,
      /João Batista Lima/,
      /Paulo Henrique Nogueira/,
      /Regina Cavalcanti/,
      /Sobe & Desce Elevadores/,
      /Funcionários/,
      /Conselho/,
    ]);
  });

  test('says how far it is from the time that its flow promises', async ({ page, open }) => {
    // The difference is the expected time minus the promised one: 6 May against 3 May is three
    // days late, 09:00 against 12:00 three hours early. The last case repeats the first without
    // `overdue`, which decides whether a difference is shown at all.
    for (const [expected, overdue, difference] of [
      ['2027-05-06T12:00:00Z', true, [/Atrasado 3 dias/]],
      ['2027-05-03T09:00:00Z', true, [/Adiantado 3 horas/]],
      ['2027-05-06T12:00:00Z', false, []],
    ] as const) {
      const data = { deadline_sla: '2027-05-03T12:00:00Z', deadline_sla_expected: expected, task: { overdue } };
      await open('manager', 'message-deadline-flow-info', { data });
      // 12:00 UTC appears as 09:00, in local time.
      await expect(page.getByText('03/05/2027 09:00:00')).toBeVisible();
      // An empty list demands that neither word appears. The spread makes a mutable array from the
      // readonly tuple of `as const`.
      await expect(page.getByText(/Atrasado|Adiantado/)).toHaveText([...difference]);
    }
  });
});
