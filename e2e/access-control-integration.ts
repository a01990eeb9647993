// Records of the platform are paired with those of an external system row by row.
import { type Locator, type Page, expect } from '@playwright/test';

/** The row of one of the platform's records. */
export function rowOf(page: Page, name: string): Locator {
  const title = page.locator('.title', { hasText: new RegExp(`^\\s*${name}\\s*$`, 'i') });
  return page.locator('q-list-row', { has: title });
}

/** Taps a row and picks an external record for it. */
export async function pick(page: Page, row: string, record: string | RegExp): Promise<void> {
  await rowOf(page, row).locator('.row').click();
  await page.locator('ion-modal').getByRole('button', { name: record, exact: true }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
}
