// Doors are opened by sliding, and by what the phone's camera sees.
import { readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { LaunchOptions, Page } from '@playwright/test';
import { generate } from 'lean-qr';

/** What the camera sees. */
const film = join(tmpdir(), `camera-${process.pid}.mjpeg`);

/** Gives a file's tests a camera: `test.use(withCamera)` */
export const withCamera = {
  launchOptions: (
    { launchOptions }: { launchOptions: LaunchOptions },
    use: (options: LaunchOptions) => Promise<void>,
  ): Promise<void> => {
    const args = [
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      `--use-file-for-fake-video-capture=${film}`,
    ];
    return use({ ...launchOptions, args });
  },
};

/** Holds a part of a picture before the camera. */
export async function hold(page: Page, picture: string, [x, y, width, height]: number[]): Promise<void> {
  const frame = await page.evaluate(
    async ([src, x, y, width, height]) => {
      const image = Object.assign(new Image(), { src });
      await image.decode();
      const canvas = Object.assign(document.createElement('canvas'), { width: 640, height: 480 });
      canvas.getContext('2d')!.drawImage(image, x, y, width, height, 0, 0, 640, 480);
      return canvas.toDataURL('image/jpeg');
    },
    [picture, x!, y!, width!, height!] as const,
  );
  writeFileSync(film, Buffer.from(frame.split(',')[1]!, 'base64'));
}

/** Holds a face before the camera, near enough to be taken. */
export function holdFace(page: Page): Promise<void> {
  const people = readFileSync('node_modules/@vladmandic/face-api/demo/sample3.jpg').toString('base64');
  return hold(page, `data:image/jpeg;base64,${people}`, [923, 140, 533, 400]);
}

/** A picture of a QR code. */
export function drawCode(text: string): string {
  const code = generate(text);
  let squares = '';
  for (let y = 0; y < code.size; y++)
    for (let x = 0; x < code.size; x++) if (code.get(x, y)) squares += `M${x + 12} ${y + 6}h1v1h-1z`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="640" height="480" viewBox="0 0 ${code.size + 24} ${code.size + 12}"><path fill="#fff" d="M0 0h99v99H0"/><path d="${squares}"/></svg>`;
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}

/** Slides the thumb over a part of its track. */
export async function slide(page: Page, part: number): Promise<void> {
  const slider = page.getByRole('slider');
  // Waits until the thumb has come to rest.
  await slider.hover({ position: { x: 28, y: 28 } });
  const { x, y, width, height } = (await slider.boundingBox())!;
  await page.mouse.down();
  await page.mouse.move(x + height / 2 + part * (width - height), y + height / 2, { steps: 5 });
  await page.mouse.up();
}
