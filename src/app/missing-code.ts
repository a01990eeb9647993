import { ErrorHandler } from '@angular/core';
import { t } from './texts';

/** Whether a part of the app's own code could not be loaded: in a browser it comes when it is first needed. */
export function isCodeMissing(error: unknown): boolean {
  const { code, message = '', cause } = (error ?? {}) as { code?: unknown; message?: string; cause?: unknown };
  // Angular's number for a deferred block, and the words of the browsers for all else.
  return code === -750 || /dynamically imported|importing a module/i.test(message) || (!!cause && isCodeMissing(cause));
}

/** Whether there is a page to go on with: not at the app's start. */
export const hasPage = () => !!document.querySelector('ion-nav > .ion-page');

let offering: Promise<void> | undefined;

/**
 * Says so, once for all parts that are missing together, and offers to load the app anew, at the same page: some browsers
 * never ask for such a part again.
 */
export function offerReload(): Promise<void> {
  return (offering ??= offer().finally(() => (offering = undefined)));
}

async function offer() {
  const message = t('common.code_missing');
  try {
    const { hideToasts, showToast } = await import('./overlays');
    const closeButton = hasPage();
    await showToast(message, { duration: 0, closeButton, action: { text: t('common.reload'), run: reload } });
    // A page that has come meanwhile does not stay under what can't be closed.
    if (!closeButton && hasPage()) hideToasts();
  } catch {
    // What shows notices is missing too: one plain button stands in for all of them.
    if (document.querySelector('.q-reload')) return;
    const button = document.createElement('button');
    const label = document.createElement('b');
    label.textContent = t('common.reload');
    button.className = 'q-reload';
    button.append(message, label);
    button.onclick = reload;
    document.body.append(button);
    // Where there is a page to go on with, it does not stay in the way.
    setTimeout(() => hasPage() && button.remove(), 10_000);
  }
}

async function reload() {
  document.body.ariaBusy = 'true';
  try {
    // Without a connection the browser would put a page of its own in the app's place.
    await fetch(document.baseURI, { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(30_000) });
    location.reload();
  } catch {
    // A second tap has closed the notice that was just coming.
    await offering;
    await offerReload();
  } finally {
    document.body.ariaBusy = null;
  }
}

/** Hears of what nobody has caught, deferred parts of pages among it. */
export class UncaughtErrors extends ErrorHandler {
  override handleError(error: unknown): void {
    if (!isCodeMissing(error)) return super.handleError(error);
    console.warn(error);
    void offerReload();
  }
}
