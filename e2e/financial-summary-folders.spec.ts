/*
 * Plays a resident and a manager against the month cards of the digital accountability page, with
 * a simulated platform behind it. The month titles come from the same ledger that feeds the
 * simulation, so cards are found by computed names instead of fixed dates. Helpers pick a card by
 * its month, press a button in it and choose from the action sheet that may follow. A test makes a
 * route fail with `fail`, restores it with `mend` before a step that needs it, and reads the
 * requests that came in through `sent`.
 */
import type { Page } from '@playwright/test';
import { bookedMonth } from '../platform/financial-summary-ledger.ts';
import { answer, answerElsewhere, expect, opened, test } from './fixtures.ts';

/** The month of a folder, by how many are newer. */
function monthOf(back: number) {
  // The ledger counts months from 1 and Date from 0, hence the subtraction. Year 2024 and month 3
  // give the title "março 2024" and the month "03". The padded text is the form that addresses,
  // file names and comment bodies are compared with.
  const { year, month } = bookedMonth(back);
  const name = new Date(year, month - 1).toLocaleDateString('pt-BR', { month: 'long' });
  return { title: `${name} ${year}`, year, month: String(month).padStart(2, '0') };
}
/**
 * The argument counts from zero, so `monthOf(4)` is the fifth newest. The fourth is left out, as
 * no test uses it.
 */
const [newest, second, third, fifth] = [monthOf(0), monthOf(1), monthOf(2), monthOf(4)];

/**
 * Text is matched in part and without regard to case, so the card may write the month with a
 * capital. The year in the title keeps the same month of two years apart.
 */
const folder = (page: Page, month: string) => page.locator('ion-card', { hasText: month });
const tap = (page: Page, month: string, button: string) =>
  folder(page, month).getByRole('button', { name: button }).click();
/**
 * The action sheet is looked up from the page, not from the card whose button brought it up.
 */
const chosen = (page: Page, button: string) => page.locator('ion-action-sheet').getByRole('button', { name: button });

test('the platform hears of each folder that is opened, be it a file, a page elsewhere or both', async ({
  page,
  open,
  platform,
  context,
}) => {
  await answerElsewhere(context);
  const access = 'POST digital-accountability/:id/register-access';
  // The browser guards the clipboard: without these permissions the copied link could not be read
  // back below.
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await open('resident', 'financial-summary-digital-accountability');
  await tap(page, second.title, 'Visualizar');
  await answer(page, 'Nenhum registro encontrado', 'Fechar');

  await tap(page, fifth.title, 'Visualizar');
  await chosen(page, 'Copiar link').click();
  await expect(page.getByText('Copiado')).toBeVisible();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(
    `https://example.com/pastas/${fifth.year}-${fifth.month}`,
  );
  // Neither a folder without records nor a copied link counts as an opening, so nothing has been
  // registered up to here.
  expect(platform.sent(access)).toEqual([]);

  platform.fail(access, { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await tap(page, newest.title, 'Visualizar');
  await answer(page, 'Fora do ar');
  platform.mend(access);

  // One month for each kind: the newest has a file and opens without an action sheet, the fifth
  // offers both a file and a link, and the third leads to a page elsewhere, so no dialog about a
  // generated file comes.
  for (const [month, address] of [
    [newest.title, `Pasta digital ${newest.month}-${newest.year}.pdf`],
    [fifth.title, `Pasta digital ${fifth.month}-${fifth.year}.pdf`],
    [third.title, `https://example.com/pastas/${third.year}-${third.month}`],
  ] as const) {
    // Counted afresh in each round, so the refused registration above and the earlier rounds don't
    // matter: each opening must add exactly one.
    const before = platform.sent(access).length;
    const papers = await opened(page, async () => {
      await tap(page, month, 'Visualizar');
      if (month !== newest.title) await chosen(page, 'Visualizar').click();
      if (address.endsWith('.pdf')) await answer(page, 'Arquivo gerado com sucesso', 'Abrir');
    });
    expect(papers).toContain(address);
    expect(platform.sent(access)).toHaveLength(before + 1);
  }
});

test('residents comment on the months that are open to it, and leave the rest to the management', async ({
  page,
  open,
  platform,
}) => {
  const [comments, comment] = ['GET portal/:id/budget/comment', 'POST portal/:id/budget/comment'];
  await open('resident', 'financial-summary-digital-accountability');
  // An array demands exactly these buttons in this order, so the single entry for the month ten
  // back also proves that commenting is closed there.
  await expect(folder(page, newest.title).locator('ion-button')).toHaveText(['Visualizar', 'Comentar']);
  await expect(folder(page, monthOf(10).title).locator('ion-button')).toHaveText(['Visualizar']);
  platform.fail(comments, { status: 0 });
  await tap(page, second.title, 'Comentar');
  await answer(page, 'Ocorreu um erro ao se comunicar com o servidor');
  platform.mend(comments);
  await tap(page, second.title, 'Comentar');
  await expect(page.getByText('Obrigada por publicar tudo tão cedo!')).toBeVisible();
  platform.fail(comment, { status: 0 });
  await page.getByPlaceholder('Escreva um comentário').fill('E a pasta, quando vem?');
  await page.getByRole('button', { name: 'Enviar' }).click();
  const unsent = page.getByText('Clique aqui para enviar novamente');
  await expect(unsent).toBeVisible();
  await page.getByRole('button', { name: 'Fechar' }).click();
  platform.mend(comment);
  // Another month is opened in between to show that the unsent comment belongs to its own month
  // and doesn't turn up in this empty thread.
  await tap(page, third.title, 'Comentar');
  await expect(page.getByText('Ainda não há comentários.')).toBeVisible();
  await page.getByRole('button', { name: 'Fechar' }).click();
  await tap(page, second.title, 'Comentar');
  await unsent.click();
  // Polled, because the click returns before the request has arrived. Year and month must be those
  // of the thread where the text was written, not of the one visited since.
  await expect
    .poll(() => platform.sent(comment).at(-1)?.body)
    .toEqual({ comment: 'E a pasta, quando vem?', year: second.year, month: second.month });
  await expect(unsent).toHaveCount(0);
  await page.getByRole('button', { name: 'Atualizar' }).click();
  // Exactly one: after the refresh the platform's copy takes the place of the local one instead of
  // joining it.
  await expect(page.getByText('E a pasta, quando vem?')).toHaveCount(1);
});

test('the management gives its opinion, and has everybody told of a folder before its time', async ({
  page,
  open,
  platform,
}) => {
  await open('manager', 'financial-summary-digital-accountability');
  await tap(page, newest.title, 'Parecer');
  await expect(page.getByRole('heading', { name: `Parecer - ${newest.title}` })).toBeVisible();
  const opinions = await opened(page, () => page.getByRole('button', { name: 'Imprimir' }).click());
  expect(opinions).toContain('/intra/condominio/contaParecer/print?id=713');
  await page.getByRole('button', { name: 'Fechar' }).click();

  // What the user may do is asked for apart: the report does not wait for it.
  const release = platform.hold('POST config');
  await tap(page, newest.title, 'Relatório de acesso');
  // Both tabs of the report use the same words for an empty list, so one locator serves before the
  // sending and again under the second tab.
  const empty = page.getByText('Nenhuma informação foi localizada.');
  await expect(empty).toBeVisible();
  release();
  await page.getByRole('button', { name: 'Clique aqui' }).click();
  await expect(page.getByText('Enviado com sucesso')).toBeVisible();
  await expect(page.getByText(/^Total de envios: \d\d$/)).toBeVisible();
  const reader = page.locator('q-list-row', { hasText: 'Ana Beatriz Souza' });
  await expect(reader.getByText(/^Enviado em: [\d/]+ 12:00$/)).toBeVisible();
  await page.getByRole('tab', { name: 'Aberto/Visualizado por' }).click();
  await expect(empty).toBeVisible();
});

test('the privacy notice comes each time that the user turns to the folders', async ({ page, open, platform }) => {
  platform.data.financialSummary.portals[1]!.notice = 'Não publique estes dados.';
  await open('resident', 'financial-summary');
  // The second round is the point: a notice that came only once would pass the first. Going to the
  // other tab in between is what makes it a new visit.
  for (let i = 0; i < 2; i++) {
    await page.getByRole('tab', { name: 'Pasta Digital' }).click();
    await answer(page, 'Não publique estes dados.', 'Continuar');
    await expect(folder(page, newest.title)).toBeVisible();
    await page.getByRole('tab', { name: 'Relatórios' }).click();
  }
});
