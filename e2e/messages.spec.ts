import type { Page } from '@playwright/test';
import { answer, expect, test } from './fixtures.ts';

const row = (page: Page, subject: string) => page.locator('q-list-row', { hasText: subject });
const search = async (page: Page, text: string) => {
  await page.getByRole('button', { name: 'Pesquisar' }).click();
  await page.getByRole('searchbox').fill(text);
};

/** Brings a row's buttons out from under its right edge. */
async function swipe(page: Page, text: string) {
  const { x, y } = (await page.getByText(text).boundingBox())!;
  await page.mouse.move(x + 150, y + 8);
  await page.mouse.down();
  await page.mouse.move(x - 60, y + 8, { steps: 8 });
  await page.mouse.up();
}

test.describe('the inbox', () => {
  test('shows a box, a state or a search, and what is pinned once', async ({ page, open, platform }) => {
    const pinned = 'Falta de água na quinta-feira';
    await open('resident', 'messages');
    await expect(page.getByText('Fixadas')).toBeVisible();
    await expect(row(page, 'Chave com chaveiro azul')).toBeVisible();
    await expect(row(page, pinned)).toHaveCount(1);

    await page.getByRole('button', { name: 'Entrada (Em aberto)' }).click();
    await page.locator('ion-segment-button', { hasText: 'Status' }).click();
    await page.getByRole('button', { name: 'Todas' }).click();
    await expect(page.getByText('Fixadas')).toHaveCount(0);
    await expect(row(page, pinned)).toHaveCount(1);

    await page.getByRole('button', { name: 'Entrada (Todas)' }).click();
    await page.getByRole('button', { name: 'Classificados' }).click();
    await search(page, 'bicicleta');
    await expect(row(page, 'Bicicleta infantil')).toBeVisible();
    await expect(page.locator('q-list-row')).toHaveCount(1);
    expect(platform.sent('GET message').at(-1)!.path).toBe(
      'message?subject=bicicleta&situation=all&box=classifieds&page=1&id_portal=1',
    );
    await page.getByRole('searchbox').fill('girafa');
    await expect(page.getByText('Nenhum resultado para a pesquisa')).toBeVisible();
  });

  test('shows what neighbours write as they have written it', async ({ page, open, platform }) => {
    const [message] = platform.data.messages;
    message!.subject = '<b>Chave</b> &amp; <img src=x onerror=alert(1)>';
    await open('resident', 'messages');
    await expect(page.getByText(message!.subject)).toBeVisible();
  });

  test('recovers from a failed start', async ({ page, open, platform }) => {
    for (const route of ['GET message', 'GET message/boxes', 'GET message/fixed/get-all']) {
      platform.fail(route, { status: 500, body: { code: 500, description: 'Fora do ar' } });
    }
    await open('resident', 'messages');
    await answer(page, 'Fora do ar');
    await page.getByRole('button', { name: 'Entrada (Em aberto)' }).click();
    await expect(page.locator('message-menu-page q-list-row')).toHaveText([
      'Entrada',
      'Adiados',
      'Favoritos',
      'Classificados',
    ]);
    await page.getByRole('button', { name: 'Fechar' }).click();

    for (const route of ['GET message', 'GET message/boxes', 'GET message/fixed/get-all']) platform.mend(route);
    const pull = page.locator('message-index-page ion-refresher');
    await pull.dispatchEvent('ionRefresh');
    await expect(page.getByText('Fixadas')).toBeVisible();
    await expect(row(page, 'Chave com chaveiro azul')).toBeVisible();
    await page.getByRole('button', { name: 'Entrada (Em aberto)' }).click();
    await expect(page.getByText('Avisos oficiais')).toBeVisible();
  });

  test('lets a manager decide what waits, once the platform agrees', async ({ page, open, platform }) => {
    const queue = page.locator('message-moderation-queue ion-item-sliding');
    const refused = 'POST message/:id/moderate-special/false';
    await open('manager', 'messages');
    await expect(queue).toHaveCount(4);
    await expect(queue.filter({ hasText: 'Moderar' })).toHaveCount(3);

    platform.fail(refused, { status: 200, body: { error: 'A reserva já foi cancelada' } });
    for (const problem of ['A reserva já foi cancelada', '']) {
      await swipe(page, 'Reserva do salão de festas');
      await queue.getByText('Recusar').filter({ visible: true }).first().click();
      await page.getByPlaceholder('Motivo').fill('O salão está em obras');
      await page.locator('ion-alert').getByRole('button', { name: 'Recusar' }).click();
      if (!problem) break;
      await answer(page, problem);
      await expect(queue).toHaveCount(4);
      platform.mend(refused);
    }
    await expect(page.getByText('Mensagem moderada com sucesso.')).toBeVisible();
    await expect(queue).toHaveCount(3);
    expect(platform.sent(refused).at(-1)!.body).toEqual({ reason: 'O salão está em obras' });
  });
});
