import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';

const tabs = (page: Page) => page.locator('ion-tab-button');
const cards = (page: Page) => page.locator('q-wall-icons button');

test('the home page shows what the portal offers, in its order', async ({ page, open }) => {
  await open('resident');
  await expect(page.getByText('Olá Ana Beatriz Souza,')).toBeVisible();
  await expect(tabs(page)).toHaveText(['Início', 'Reserva', 'Mensagem', 'Portaria', 'Boletos']);
  await expect(cards(page).first()).toHaveText('Clube de vantagens');
  await expect(cards(page).nth(1)).toHaveText('Portaria');
});
