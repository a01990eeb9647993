import { type BrowserContext, type Locator, type Page, expect, test as base } from '@playwright/test';
import { startPlatform, type Platform } from '../platform/platform.ts';
import { accounts, type Account } from '../platform/users.ts';

export { expect };

export interface AppOption {
  /** The folder of the built app. */
  app: string;
}

interface Fixtures {
  /** The test's own platform with its own data. It serves the built app too. */
  platform: Platform;
  /**
   * Opens the app signed in, in the account's first portal or the one given, at the start page or at the page that a URL
   * fragment names. With parameters, records included, it opens the page of that name as a modal: `result()` gives what it
   * hands back.
   */
  open: (
    account: Account,
    page?: string,
    params?: object,
    id_portal?: number,
  ) => Promise<{ result: () => Promise<unknown> }>;
}

/** The app's own, as its local build offers it. */
declare const navigation: { openModal(name: string, params?: object): { closed: Promise<unknown> } };

export const test = base.extend<Fixtures & AppOption>({
  app: ['dist/app/browser', { option: true }],
  platform: async ({ app }, use) => {
    const platform = await startPlatform({ app });
    await use(platform);
    await platform.close();
  },
  baseURL: ({ platform }, use) => use(platform.url),
  // An uncaught error fails the test.
  context: async ({ context }, use) => {
    const errors: string[] = [];
    context.on('weberror', error => errors.push(String(error.error().stack)));
    // Angular tells of the ones that it has caught; a browser that plays the phone lacks some plugins. The browser tells of
    // what the security policy has stopped, and also of handlers in markup that the app has only looked through.
    context.on('console', message => {
      const text = message.text();
      const caught = /^ERROR (?!.*plugin is not implemented)/.test(text);
      const stopped = text.includes('Content Security Policy') && !text.includes('inline event handler');
      if (caught || stopped) errors.push(text);
    });
    // Behind what it has opened the app would hardly move.
    context.on('page', page => page.on('popup', () => void page.bringToFront().catch(() => {})));
    await use(context);
    expect(errors, 'uncaught errors in the app').toEqual([]);
  },
  open: ({ page, platform }, use) =>
    use(async (account, name, params, id_portal) => {
      const user = platform.data.users.find(({ id_user }) => id_user === accounts[account])!;
      id_portal ??= platform.data.members.find(({ id_user }) => id_user === user.id_user)?.id_portal;
      const portal = id_portal ? `&id_portal=${id_portal}` : '';
      // As on a phone that nobody has used: the app would ask before it lets somebody else in.
      const storage = await page.context().newCDPSession(page);
      await storage.send('Storage.clearDataForOrigin', { origin: platform.url, storageTypes: 'indexeddb' });
      await page.goto(`/?token=${user.token}${portal}${name && !params ? `#${name}` : ''}`);
      if (!params) return { result: () => Promise.resolve(undefined) };
      await expect(page.locator('ion-nav > .ion-page').first()).toBeVisible();
      const modal = await page.evaluateHandle(([name, params]) => navigation.openModal(name, params), [
        name!,
        params,
      ] as const);
      return { result: () => modal.evaluate(({ closed }) => closed) };
    }),
});

/**
 * Has pages elsewhere open empty, so that their addresses can be read. Only for tests that open one: the browser then asks
 * the test about each file of the app too.
 */
export const answerElsewhere = (context: BrowserContext) =>
  context.route(/^https:/, route => route.fulfill({ contentType: 'text/html', body: '' }));

/** Chooses an option of a select; the name of the select may go on. */
export async function choose(within: Page | Locator, select: string, option: string) {
  const page = 'page' in within ? within.page() : within;
  await expect(page.locator('ion-alert, ion-loading, .q-sheet')).toHaveCount(0);
  await within.getByRole('button', { name: select }).press('Enter');
  const radio = page.getByRole('radio', { name: option, exact: true });
  await radio.click();
  await page.locator('ion-alert').getByRole('button', { name: 'Confirmar' }).click();
  // While it leaves, it still takes the focus back.
  await expect(page.locator('ion-alert', { has: radio })).toHaveCount(0);
}

/** Answers what an alert says or asks. */
export async function answer(page: Page, message: string, button = 'Ok'): Promise<void> {
  const alert = page.locator('ion-alert', { hasText: message });
  await alert.getByRole('button', { name: button, exact: true }).click();
  // While it leaves, it still keeps the focus to itself.
  await expect(alert).toHaveCount(0);
}

/** The address that a tap opens in a page of its own. */
export async function opened(page: Page, tap: () => Promise<unknown>): Promise<string> {
  const [popup] = await Promise.all([page.waitForEvent('popup'), tap()]);
  const url = popup.url();
  await popup.close();
  return decodeURI(url);
}

/** Puts the app into the background, or brings it back. */
export async function hide(page: Page, hidden: boolean): Promise<void> {
  await page.evaluate(value => {
    Object.defineProperty(document, 'hidden', { value, configurable: true });
    document.dispatchEvent(new Event('visibilitychange'));
  }, hidden);
}

/** Taps a button that opens the phone's file chooser, and picks files there. */
export async function pickFiles(button: Locator, ...files: { name: string; mimeType: string; buffer: Buffer }[]) {
  const [chooser] = await Promise.all([button.page().waitForEvent('filechooser'), button.click()]);
  await chooser.setFiles(files);
}
