// Records of the platform are paired with those of an external system row by row.
import type { Locator, Page } from '@playwright/test';
import { answer, expect } from './fixtures.ts';

/** The row of one of the platform's records. */
export function rowOf(page: Page, name: string): Locator {
  const title = page.locator('.title', { hasText: new RegExp(`^\\s*${name}\\s*$`, 'i') });
  return page.locator('q-list-row', { has: title });
}

/** Taps a row and picks an external record for it. For a new one the picker asks a question first. */
export async function pick(page: Page, row: string, record: string | RegExp, question?: string): Promise<void> {
  await rowOf(page, row).locator('.row').click();
  await page.locator('ion-modal').getByRole('button', { name: record, exact: true }).click();
  if (question) await answer(page, question);
  await expect(page.locator('ion-modal')).toHaveCount(0);
}
