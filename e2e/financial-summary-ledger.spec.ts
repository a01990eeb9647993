/*
 * Walks through the pages of one month's accounts, from its groups down to postings, files,
 * comments and opinions. `newestMonth` builds the data that the page is opened with from the
 * simulated ledger, and `descend` goes down level by level, each level being a further page of the
 * same element on top of the last. The tests hold, fail and restore single routes of the platform
 * to settle what arrives first, then check that nothing the user wrote gets lost or doubled.
 * Routes are restored before the step that is meant to succeed.
 */
import type { Page } from '@playwright/test';
import { bookedMonth, groupsOf, monthsOf, type Group } from '../platform/financial-summary-ledger.ts';
import type { Platform } from '../platform/platform.ts';
import { answer, expect, opened, test } from './fixtures.ts';

/**
 * Depth first, each group ahead of those below it: A holding B, next to C, gives A, B, C. A
 * missing list counts as empty and ends the descent.
 */
const flat = (groups: Group[]): Group[] => groups.flatMap(group => [group, ...flat(group.groups ?? [])]);

const newest = bookedMonth();

/** The newest month as the list of months hands it over. */
function newestMonth({ data }: Platform) {
  // One list of groups for each booked month of the year, in the order of the months, so the last
  // is the newest. There must be at least one booked month.
  const year = monthsOf(newest.year).map(month => groupsOf(data.portals[0]!, newest.year, month));
  const groups = year.at(-1)!;
  // `groups` is the tree of the newest month alone, while `months_groups` has the groups of every
  // booked month of the year in one flat list. Both hold the same objects, so a change to a group
  // in one shows in the other. The revenue of 0 is relied on below, where income must show no
  // percentages.
  return {
    type: 'month',
    data: { title: 'Último mês', ...newest, revenue: 0, expense: 109_624.14, groups },
    months_groups: flat(year.flat()),
  };
}

/**
 * Evaluated anew at each use, so it means whichever level is on top at that moment, also after one
 * has been opened or closed.
 */
const level = (page: Page) => page.locator('financial-summary-group-view-page').last();
const ledger = 'portal/1/general_ledger_transaction';

async function descend(page: Page, ...titles: string[]) {
  // The heading is awaited before the next title is sought, or the search could still hit the
  // level being left. The pattern is tied to the start of the button's name, which may go on after
  // the title. Titles are used as patterns, so they should be plain words.
  for (const title of titles) {
    await level(page)
      .getByRole('button', { name: new RegExp(`^${title}`) })
      .click();
    await expect(level(page).getByRole('heading', { name: title, level: 1 })).toBeVisible();
  }
}

test('a resident follows the money of a month down to an invoice', async ({ page, open, platform }) => {
  const month = newestMonth(platform);
  // Large enough to put this group first while the list is ordered by amount. After "Conta" is
  // pressed, "Pessoal" leads, which shows that the order really changed.
  month.data.groups.find(({ title }) => title === 'Manutenção')!.amount_realized = 100_000;
  await open('resident', 'financial-summary-group-view', { ...month, id_divisions: '11,12,13' });
  const rows = level(page).locator('q-ledger-groups .title');
  await expect(rows.first()).toHaveText('Manutenção');
  await level(page).getByRole('button', { name: 'Conta', exact: true }).click();
  await expect(rows.first()).toHaveText('Pessoal');
  const tag = level(page).getByRole('button', { name: 'Mostrar Pessoal no gráfico' });
  await tag.click();
  await expect(tag).toHaveAttribute('aria-pressed', 'false');
  // Without a total there are no shares.
  await expect(level(page).locator('q-ledger-groups')).toContainText('%');
  await level(page).getByRole('tab', { name: 'Receita' }).click();
  await expect(rows.first()).toHaveText('Taxas dos apartamentos');
  await expect(level(page).locator('q-ledger-groups')).not.toContainText('%');
  await level(page).getByRole('tab', { name: 'Despesa' }).click();

  // The last account has an empty list of others below it.
  const before = platform.requests.length;
  await descend(page, 'Manutenção', 'Bombas', 'Serviços');
  // The three levels so far come from the data that the page was opened with. Requests for the
  // configuration are left out of the count, as they say nothing about the ledger.
  expect(platform.requests.slice(before).filter(({ path }) => !path.startsWith('config'))).toEqual([]);
  await descend(page, 'Laudo técnico');
  await expect(level(page).getByText('Bombas: Laudo técnico, nota').first()).toBeVisible();
  // The commas of `11,12,13` arrive encoded as `%2C`: the divisions given at the start are kept
  // through all levels down to the postings.
  expect(platform.sent(`GET ${ledger}/list_transactions`)[0]!.path).toContain('id_divisions=11%2C12%2C13');
});

test('the files of a posting open, whether they have an address or not', async ({ page, open, platform }) => {
  await open('resident', 'financial-summary-group-view', newestMonth(platform));
  await descend(page, 'Pequenas compras');
  // Postings are addressed by position from zero: the third lists its files itself, while the
  // second and the fourth have to ask for theirs.
  const postings = level(page).locator('.posting');

  // One that is listed with its posting, and no address: the platform hands it out.
  await postings.nth(2).getByRole('button', { name: 'PNG (Comprovante)' }).click();
  expect(await opened(page, () => page.locator('ion-alert').getByRole('button', { name: 'Abrir' }).click())).toContain(
    'Comprovante.pdf',
  );
  // This one is an image and opens in the gallery inside the app, whereas the one before it opened
  // as a document outside.
  await postings.nth(2).getByRole('button', { name: 'PNG (Depois)' }).click();
  await expect(page.locator('image-gallery-page img').first()).toHaveAttribute('src', /Depois/);
  await page.locator('image-gallery-page').getByRole('button', { name: 'Fechar' }).click();

  // Others are asked for, and may not come.
  const files = `GET ${ledger}/:id/file`;
  platform.fail(files, { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await postings.nth(1).getByRole('button', { name: 'Arquivos' }).click();
  await expect(level(page).getByText('Fora do ar')).toBeVisible();
  platform.mend(files);
  await level(page).getByRole('button', { name: 'Tentar novamente' }).click();
  expect(await opened(page, () => level(page).getByText('PDF', { exact: true }).click())).toContain('Orçamento.pdf');
  await level(page).getByRole('button', { name: 'Fechar' }).click();
  // Two levels are left, the month and the account: closing the list of files must not close the
  // level beneath it.
  await expect(page.locator('financial-summary-group-view-page')).toHaveCount(2);

  // It said that there were some.
  await postings.nth(3).getByRole('button', { name: 'Arquivos' }).click();
  await expect(level(page).getByText('Não há arquivos disponíveis')).toBeVisible();
});

test('comments show at every level, late and new ones too', async ({ page, open, platform }) => {
  const read = 'GET portal/1/budget/comment';
  const write = 'POST portal/1/budget/comment';
  // Held before the page opens, so the posting has to appear without its comments. Their counts
  // follow once the answer is let go.
  const release = platform.hold(read);
  await open('resident', 'financial-summary-group-view', newestMonth(platform));
  await descend(page, 'Pequenas compras');
  const posting = level(page).locator('.posting').first();
  await expect(posting).toBeVisible();
  release();
  const comments = (count: number) => ({ name: `Comentários: ${count}` });
  await expect(posting.getByRole('button', comments(2))).toBeVisible();
  await expect(level(page).locator('q-header').getByRole('button', comments(1))).toBeVisible();

  // The header and the postings share one answer; going down a level doesn't ask again.
  expect(platform.sent(read)).toHaveLength(1);

  // What could not be sent is still there when the user comes back to it.
  const thread = page.locator('q-comment-modal');
  const text = 'A nota certa chegou?';
  platform.fail(write, { status: 0 });
  await posting.getByRole('button', comments(2)).click();
  await thread.getByRole('textbox').fill(text);
  await thread.getByRole('button', { name: 'Enviar' }).click();
  await expect(thread.getByText('Clique aqui para enviar novamente')).toBeVisible();
  await thread.getByRole('button', { name: 'Fechar' }).click();
  await expect(thread).toHaveCount(0);
  platform.mend(write);
  // The unsent comment is counted too, which turns 2 into 3, and the button has to be sought under
  // its new name.
  await posting.getByRole('button', comments(3)).click();
  await thread.getByText('Clique aqui para enviar novamente').click();
  await expect(thread.getByText('Clique aqui para enviar novamente')).toHaveCount(0);
  const [sent] = platform.sent(write).slice(-1);
  // Year, month and title tie the comment to this account in the newest month. Other fields of the
  // body are not compared.
  expect(sent!.body).toMatchObject({ comment: text, ...newest, title: 'Pequenas compras' });
  await thread.getByRole('button', { name: 'Atualizar' }).click();
  // The two from the start and the new one, now read from the platform and not shown twice.
  await expect(thread.locator('q-bubble')).toHaveCount(3);

  // Nor is one lost that fails after the user has left.
  platform.fail(write, { status: 0 });
  // Failing and held at once: the request stays under way until `refuse` is called and only then
  // breaks off, so the user can leave in the meantime.
  const refuse = platform.hold(write);
  await thread.getByRole('textbox').fill('Já posso pagar?');
  await thread.getByRole('button', { name: 'Enviar' }).click();
  platform.fail(read, { status: 0 });
  await thread.getByRole('button', { name: 'Atualizar' }).click();
  await expect(page.getByText('Não foi possível carregar os dados mais recentes.')).toBeVisible();
  // Three known comments and the one still under way. A refresh that fails must keep both.
  await expect(thread.locator('q-bubble')).toHaveCount(4);
  platform.mend(read);
  await thread.getByRole('button', { name: 'Fechar' }).click();
  await expect(thread).toHaveCount(0);
  refuse();
  await expect(page.locator('ion-alert')).toContainText('Pode ter dado certo mesmo assim');
  // Restored before the alert is answered, since its button sends the comment again.
  platform.mend(write);
  await answer(page, 'Já posso pagar?', 'Tentar novamente');
  await expect(posting.getByRole('button', comments(4))).toBeVisible();

  await level(page).getByRole('button', { name: 'Fechar' }).click();
  await expect(page.locator('financial-summary-group-view-page')).toHaveCount(1);
  await level(page).getByRole('tab', { name: 'Parecer' }).click();
  await level(page).getByRole('button', { name: 'Lançamentos' }).click();
  // The same posting, reached by way of the opinion tab, has to show the count that was reached in
  // the account.
  await expect(level(page).locator('ion-item', { hasText: 'nota' }).first().getByRole('button')).toHaveAccessibleName(
    'Comentários: 4',
  );
});

test('a comment stays that comes in while the user has opened its thread again', async ({ page, open, platform }) => {
  await open('resident', 'financial-summary-group-view', newestMonth(platform));
  const comments = (count: number) => level(page).getByRole('button', { name: `Comentários: ${count}` });
  const thread = page.locator('q-comment-modal');
  const close = async () => {
    await thread.getByRole('button', { name: 'Fechar' }).click();
    await expect(thread).toHaveCount(0);
  };
  await comments(3).click();
  const release = platform.hold('POST portal/1/budget/comment');
  await thread.getByRole('textbox').fill('Contas em dia!');
  await thread.getByRole('button', { name: 'Enviar' }).click();
  await close();
  // While the comment is held the button still says 3, and the thread is opened a second time
  // before the platform has answered.
  await comments(3).click();
  // The wait is set up before the release, or a quick answer could pass unnoticed. The pattern
  // asks for a query after the path.
  const reloaded = page.waitForResponse(/budget\/comment\?/);
  release();
  await reloaded;
  await close();
  await comments(4).click();
  await expect(thread.getByText('Contas em dia!')).toBeVisible();
});

test('those who check the accounts give an opinion and take it back', async ({ page, open, platform }) => {
  const send = 'POST portal/1/budget/approval';
  await open('manager', 'financial-summary-group-view', { ...newestMonth(platform), tab: 'opinion' });
  const own = page.locator('q-financial-summary-opinion ion-item', { hasText: 'Carlos' });
  // Names match in part, so "Aprova" also finds the button once it is called "Aprovado". It
  // doesn't match "Reprovado".
  const approve = own.getByRole('button', { name: 'Aprova' });
  await approve.click();
  await expect(approve).toHaveAccessibleName('Aprovado');
  await expect(own).toContainText('Parecer em');
  expect(platform.sent('GET portal/1/budget/approval')).toHaveLength(1);

  platform.fail(send, { status: 500, body: { code: 500, description: 'Mês encerrado' } });
  await own.getByRole('button', { name: 'Rejeitar' }).click();
  await answer(page, 'Mês encerrado');
  await expect(approve).toHaveAccessibleName('Aprovado');
  platform.mend(send);

  // Choosing the opinion that already stands takes it back, and the platform is sent `canceled`.
  await approve.click();
  await expect(page.locator('ion-toast')).toContainText('Parecer desfeito');
  await expect(own).not.toContainText('Parecer em');
  // The refused rejection is in the list as well: the platform notes a request even when it
  // answers with an error.
  expect(platform.sent(send).map(({ body }) => (body as { opinion: string }).opinion)).toEqual([
    'approved',
    'rejected',
    'canceled',
  ]);

  // The platform has this one, though its answer got lost.
  platform.lose(send);
  await own.getByRole('button', { name: 'Rejeitar' }).click();
  await answer(page, 'Ocorreu um erro ao se comunicar com o servidor');
  await expect(own.getByRole('button', { name: 'Reprovado' })).toBeVisible();
});

test('the first comment on a month stays in sight when the connection is lost after it', async ({
  page,
  open,
  platform,
}) => {
  const read = 'GET portal/1/budget/comment';
  // A 204 has no body and here means a month without comments, so the count starts at 0.
  platform.fail(read, { status: 204 });
  await open('resident', 'financial-summary-group-view', newestMonth(platform));
  await level(page).getByRole('button', { name: 'Comentários: 0' }).click();
  const thread = page.locator('q-comment-modal');
  await thread.getByRole('textbox').fill('Contas em dia!');
  await thread.getByRole('button', { name: 'Enviar' }).click();
  // The comment must have reached the platform before reading is made to fail, so that only the
  // reload after it is hit.
  await expect.poll(() => platform.sent('POST portal/1/budget/comment')).toHaveLength(1);
  platform.fail(read, { status: 0 });
  // Closing the thread sets off a read that now fails. Both are started together so that the
  // failure can't come before anyone listens for it.
  await Promise.all([page.waitForEvent('requestfailed'), thread.getByRole('button', { name: 'Fechar' }).click()]);
  await level(page).getByRole('tab', { name: 'Parecer' }).click();
  await expect(level(page).getByRole('button', { name: 'Comentários: 1' })).toHaveCount(2);
  // The failed read must neither take away the comment just written nor put an error in its place.
  await expect(page.getByRole('button', { name: 'Tentar novamente' })).toHaveCount(0);
});
