import type { Page } from '@playwright/test';
import { answer, expect, test } from './fixtures.ts';

const picture = {
  name: 'eu.svg',
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    '<svg xmlns="http://www.w3.org/2000/svg" width="600" height="400"><path d="M0 0h600v400H0"/></svg>',
  ),
};

/** Picks a photo on the user's own page and opens the editor with it. */
async function pick(page: Page, file = picture) {
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Alterar foto de perfil' }).click();
  await (await chooser).setFiles(file);
}

test('a photo is cropped to a square and turned', async ({ page, open, platform }) => {
  await open('manager', 'me');
  await pick(page);
  const tool = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const size = () =>
    page.locator('image-editor-page .cropper-canvas img').evaluate((image: HTMLImageElement) => ({
      width: image.naturalWidth,
      height: image.naturalHeight,
    }));

  await expect
    .poll(async () => (await page.locator('image-editor-page .cropper-canvas').boundingBox())?.width)
    .toBeGreaterThan(300);
  await page.setViewportSize({ width: 844, height: 390 }); // The phone is turned.
  await expect(page.locator('image-editor-page .cropper-canvas')).toBeInViewport({ ratio: 1 });
  await tool('Girar');
  await expect.poll(size).toEqual({ width: 400, height: 600 });
  await tool('Original');
  await expect.poll(size).toEqual({ width: 600, height: 400 });
  await expect(page.getByRole('button', { name: 'Original' })).toBeHidden();

  await tool('Cortar');
  await expect(page.getByRole('button', { name: 'Concluir' })).toBeHidden();
  await page.goBack(); // Leaves the crop, not the editor.
  await expect(page.getByRole('button', { name: 'Concluir' })).toBeVisible();
  await tool('Cortar');
  await tool('Pronto');
  await expect.poll(async () => (await size()).width).toBeLessThan(600);
  const { width, height } = await size();
  expect(width).toBe(height);
  platform.fail('PUT me/photo', { status: 0 });
  await tool('Concluir');
  await answer(page, 'Ocorreu um erro');
  platform.mend('PUT me/photo');
  await tool('Tentar novamente');
  await expect(page.getByRole('button', { name: 'Tentar novamente' })).toHaveCount(0);
  const [failed, sent] = platform.sent('PUT me/photo');
  expect(sent!.body).toEqual({ base64: expect.stringMatching(/^data:image\/png;base64,/) });
  expect(sent!.body).toEqual(failed!.body);
});

test('a file that only claims to be a picture is refused', async ({ page, open, platform }) => {
  await open('manager', 'me');
  await pick(page, { name: 'eu.heic', mimeType: 'image/heic', buffer: Buffer.from('?') });
  await expect(page.getByText('Não foi possível abrir esta imagem.')).toBeVisible();
  await page.getByRole('button', { name: 'Ok' }).click();
  await expect(page.locator('image-editor-page')).toHaveCount(0);
  expect(platform.sent('PUT me/photo')).toEqual([]);
});
