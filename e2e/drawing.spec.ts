/*
 * Plays through draws among residents: joining, announcing, changing, drawing and calling off.
 * Many steps change `platform.data.drawing` while a page is already open, as a colleague would,
 * and expect the page to notice before it acts. `fail` refuses a request, while `lose` lets it
 * take effect and drops only the answer, so the page has to find out for itself what happened. The
 * helpers `row` and `tap` both take the last match, which is the one on top when pages overlap.
 */
import type { Page } from '@playwright/test';
import { fill } from '../platform/access-control-integration-fill.ts';
import { answer, choose, expect, test } from './fixtures.ts';

const row = (page: Page, name: string) => page.locator('q-list-row', { hasText: name }).getByRole('button').last();
/**
 * `exact` keeps 'Editar' or 'Fechar' from matching longer names, and `last` prefers the page
 * opened last over those beneath it.
 */
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();

test('a resident joins a draw, and its list knows however they leave it', async ({ page, open, platform }) => {
  const draw = platform.data.drawing[0]!;
  await open('resident', 'drawing');
  await row(page, draw.title).click();
  await expect(page.getByText('O sorteio será realizado em')).toBeVisible();
  platform.fail('GET drawing/:uuid/participate', { status: 500, body: { code: 500, description: 'Fora do ar' } });
  await tap(page, 'Quero participar');
  await answer(page, 'Fora do ar');
  platform.mend('GET drawing/:uuid/participate');
  await tap(page, 'Quero participar');
  await expect(page.getByText('Você já está participando do sorteio.')).toBeVisible();
  // Leaves by the browser instead of the button of the page; the list must load again all the
  // same, which the second request shows.
  await page.goBack();
  await expect.poll(() => platform.sent('GET drawing').length).toBeGreaterThan(1);
  await row(page, draw.title).click();
  await expect(page.getByText('Você já está participando do sorteio.')).toBeVisible();

  // So does the page when only the answer is lost.
  await tap(page, 'Fechar');
  platform.lose('GET drawing/:uuid/participate');
  await row(page, platform.data.drawing[2]!.title).click();
  await tap(page, 'Quero participar');
  // The request has counted although its answer never came, so after the error the page must show
  // the participation rather than offer it again.
  await answer(page, 'Ocorreu um erro');
  await expect(page.getByText('Você já está participando do sorteio.')).toBeVisible();
});

test('a manager does not replace a result that a colleague has drawn meanwhile', async ({ page, open, platform }) => {
  const [draw, awaited] = platform.data.drawing;
  await open('manager', 'drawing');
  await row(page, draw!.title).click();
  await tap(page, 'Visualizar');
  await tap(page, 'Sortear');
  await expect(page.getByText('Sorteio realizado com sucesso')).toBeVisible();
  await expect(page.getByText('por Carlos Eduardo Ferreira')).toBeVisible();
  await tap(page, 'Fechar');
  await expect(page.locator('q-list-row', { hasText: draw!.title })).toContainText('Sorteio realizado em');

  await row(page, awaited!.title).click();
  await tap(page, 'Visualizar');
  await tap(page, 'Sortear');
  // The open list doesn't know yet that this draw has a result. The warning must come before
  // anything is drawn, and declining it leads to the colleague's result.
  await answer(page, 'Esta ação irá invalidar o sorteio anterior.', 'Não');
  await expect(page.getByText('por Marina Duarte')).toBeVisible();
  // Asks with the actual id instead of ':uuid', because the first draw of this test did send such
  // a request.
  expect(platform.sent(`GET drawing/${awaited!.uuid}/draw`)).toEqual([]);
  await tap(page, 'Fechar');
  await expect(page.locator('q-list-row', { hasText: awaited!.title })).toContainText('Sorteio realizado em');
});

test('a manager announces a draw for chosen units of 500, and changes it', async ({ page, open, platform }) => {
  // Has to run before the page opens, as the units searched for below are looked up in this data.
  fill(platform.data, 1);
  await open('manager', 'drawing');
  await tap(page, 'Cadastrar sorteio');
  await page.getByRole('textbox', { name: 'Título' }).fill('Vaga nova');
  const form = page.locator('drawing-form-page');
  await choose(form, 'Grupos participantes', 'Unidade');
  await tap(page, 'Enviar');
  await answer(page, 'Revise o formulário');
  for (const field of [/^Data do sorteio/, /^Hora/]) {
    await form.getByRole('button', { name: field }).click();
    // Date and time are confirmed with the values preselected when the picker opens.
    await tap(page, 'Confirmar');
  }
  await form.getByRole('button', { name: /^Unidades/ }).click();
  await page.locator('drawing-participants-page').getByRole('button', { name: 'Pesquisar' }).click();
  // Picked in the order 903, 102 but shown as 102, 903 afterwards: the form orders the units
  // itself and doesn't follow the clicks.
  for (const unit of ['903 - Bloco 7', '102 - Bloco 3']) {
    await page.getByRole('searchbox').fill(unit);
    await page.locator('q-list-row', { hasText: unit }).first().click();
  }
  await tap(page, 'Confirmar');
  await expect(form).toContainText('102 - Bloco 3, 903 - Bloco 7');
  await tap(page, 'Enviar');
  await expect(page.getByText('Sorteio cadastrado com sucesso')).toBeVisible();
  // Kept for the comparison at the end: editing without touching the units has to send back
  // exactly these ids.
  const { units } = platform.sent('POST drawing')[0]!.body as { units: number[] };
  expect(units).toHaveLength(2);

  await row(page, 'Vaga nova').click();
  await tap(page, 'Editar');
  await expect(form).toContainText('102 - Bloco 3, 903 - Bloco 7');
  await tap(page, 'Enviar');
  await expect(page.getByText('Sorteio alterado com sucesso')).toBeVisible();
  // Status 204 gives a portal without divisions; the page for choosing them must say so and still
  // let the manager return to the form.
  platform.fail('GET portal/:id/division', { status: 204 });
  await row(page, 'Vaga nova').click();
  await tap(page, 'Editar');
  await choose(form, 'Grupos participantes', 'Por divisão');
  await form.getByRole('button', { name: /^Divisões/ }).click();
  await expect(page.getByText('Nenhum registro localizado')).toBeVisible();
  await tap(page, 'Fechar');
  await choose(form, 'Grupos participantes', 'Todos');
  await tap(page, 'Enviar');
  const sent = () => platform.sent('PUT drawing/:uuid').map(({ body }) => body);
  // Polls because nothing on the page is awaited after the last 'Enviar', so its request may still
  // be on the way.
  await expect.poll(() => sent().length).toBe(2);
  // Whatever the chosen group doesn't use is sent as an empty string. The units of the first
  // change must not linger once the draw is open to all.
  expect(sent()).toMatchObject([
    { participants_group: 'unit', divisions: '', units },
    { participants_group: 'all', divisions: '', units: '' },
  ]);
});

test('a draw is changed as it is by now, and not once it has taken place', async ({ page, open, platform }) => {
  const draw = platform.data.drawing[0]!;
  const LIST = 'GET drawing';
  const title = page.getByRole('textbox', { name: 'Título' });
  const edit = async (name: string) => {
    await row(page, name).click();
    await tap(page, 'Editar');
  };
  await open('manager', 'drawing');
  // The list must have loaded before its route is made to fail, or there would be no row to click.
  await expect(row(page, draw.title)).toBeVisible();
  // A colleague has changed it, and the list can't be loaded any more.
  platform.fail(LIST, { status: 0 });
  const units = [1101, 1102, 1103, 1104, 1106];
  Object.assign(draw, { title: 'Vagas cobertas', group: 'unit', units });
  await edit('Vagas de garagem cobertas');
  await expect(title).toHaveValue('Vagas cobertas');
  // Of the five units three are named and the other two only counted.
  await expect(page.getByRole('button', { name: /^Unidades/ })).toContainText('e mais 2');
  await title.fill('Vagas do subsolo');
  await tap(page, 'Enviar');
  // The list request still fails, so the new title and group in the row come from the change that
  // was just saved.
  await expect(row(page, 'Vagas do subsolo')).toContainText('Unidade');
  expect(draw).toMatchObject({ title: 'Vagas do subsolo', units });

  platform.mend(LIST);
  for (const action of ['Editar', 'Cancelar']) {
    // Resets the draw for each pass, since the pass before has marked it as drawn. The date is set
    // again only after the row was opened, so that the page still offers the action.
    draw.draw_at = null;
    await open('manager', 'drawing');
    await row(page, 'Vagas do subsolo').click();
    draw.draw_at = '2026-05-03T10:00:00-0300';
    await tap(page, action);
    await answer(page, 'Este sorteio já foi realizado.', 'Fechar');
    // The refusal also has to bring the row up to date, so the date of the draw appears without
    // opening the page again.
    await expect(row(page, 'Vagas do subsolo')).toContainText('Sorteio realizado em: 03/05/2026');
  }

  // What a colleague has cancelled goes from the list.
  draw.draw_at = null;
  await open('manager', 'drawing');
  await row(page, 'Vagas do subsolo').click();
  // Removes the first draw from the data while its page is open. The others move up by one, so
  // index 1 further down is the draw that was at index 2.
  platform.data.drawing.shift();
  await tap(page, 'Editar');
  await answer(page, 'Este sorteio não existe mais.');
  await expect(row(page, 'Vagas do subsolo')).toHaveCount(0);

  // What has been called off goes, also when the answer to that is lost.
  const last = platform.data.drawing[1]!;
  platform.lose('DELETE drawing/:uuid');
  await row(page, last.title).click();
  await tap(page, 'Cancelar');
  await answer(page, 'Você deseja cancelar esse sorteio?', 'Sim');
  await answer(page, 'Ocorreu um erro');
  // The draw has been cancelled on the platform despite the error shown, so its row must disappear
  // as well.
  await expect(page.getByText(last.title)).toHaveCount(0);
});
