// Everything that lies over a page. Loaded once the first page is shown, so that it is there when the network is not.
import type { ToastButton } from '@ionic/core';
import { loadingController, toastController } from '@ionic/core/components';
import { defineCustomElement as defineActionSheet } from '@ionic/core/components/ion-action-sheet.js';
import { defineCustomElement as defineAlert } from '@ionic/core/components/ion-alert.js';
import { defineCustomElement as defineLoading } from '@ionic/core/components/ion-loading.js';
import { defineCustomElement as defineModal } from '@ionic/core/components/ion-modal.js';
import { defineCustomElement as definePopover } from '@ionic/core/components/ion-popover.js';
import { defineCustomElement as defineToast } from '@ionic/core/components/ion-toast.js';
import { addIcons } from 'ionicons/components';
import { arrowBack, close, cloudOffline } from 'ionicons/icons';
import { t } from './texts';

export { actionSheetController, alertController, modalController, popoverController } from '@ionic/core/components';

defineActionSheet();
defineAlert();
defineLoading();
defineModal();
definePopover();
defineToast();
// The way out of a page that opens without a connection, and its sign for that.
addIcons({ arrowBack, close, cloudOffline });

/**
 * Keeps screen readers from the page below. What is there decides, as overlays come and go at the same time, and some are
 * taken away with the page that holds them, without a word.
 */
function hidePage(): void {
  const [page, ...above] = document.querySelectorAll<HTMLElement & { presented?: boolean }>('ion-app > *');
  const isCovered = above.some(({ presented, tagName }) => presented && tagName !== 'ION-TOAST');
  if (page) page.ariaHidden = isCovered ? 'true' : null;
}
for (const overlay of ['ActionSheet', 'Alert', 'Loading', 'Modal', 'Popover'])
  for (const change of ['WillPresent', 'WillDismiss']) addEventListener(`ion${overlay}${change}`, hidePage);
new MutationObserver(hidePage).observe(document.querySelector('ion-app') ?? document.body, { childList: true });

// A page that fills a modal gives it its name.
addEventListener('shownPageChange', ({ target }) => {
  const modal = (target as Element).closest('ion-modal');
  const title = modal?.querySelector('ion-nav > .ion-page:not(.ion-page-hidden) :is(ion-title, h1)');
  if (!title) return;
  const name = () => {
    if (title.closest('.ion-page-hidden')) return;
    modal!.shadowRoot!.querySelector('[role=dialog]')!.ariaLabel = title.textContent.trim();
  };
  name();
  // The title may come with the record.
  new MutationObserver(name).observe(title, { characterData: true, childList: true, subtree: true });
});

export interface ToastOptions {
  position?: 'top' | 'bottom';
  /** In milliseconds; 0 keeps the toast until it is closed or the user goes to another page. */
  duration?: number;
  /** Offers a button that closes the toast; a text is its label. */
  closeButton?: boolean | string;
  /** A button that does something about it, and closes the toast too. */
  action?: { text: string; run: () => unknown };
}

export function hideToasts(position?: ToastOptions['position']): void {
  for (const toast of document.querySelectorAll('ion-toast'))
    if (!position || toast.position === position) void toast.dismiss();
}

// The next toast takes the place of the last, and so does what opens at the bottom of the screen.
addEventListener('ionActionSheetWillPresent', () => hideToasts());
addEventListener('ionModalWillPresent', ({ target }) => {
  if ((target as Element).matches('.q-sheet')) hideToasts();
});

export async function showToast(message: string, options: ToastOptions = {}): Promise<void> {
  const { position = 'bottom', duration = 5000, closeButton = duration === 0, action } = options;
  hideToasts(position);
  const text = closeButton === true ? t('common.dismiss') : closeButton;
  const buttons: ToastButton[] = text ? [{ text, role: 'cancel' }] : [];
  if (action) buttons.push({ text: action.text, handler: () => void action.run() });
  const positionAnchor = position === 'top' ? findHeader() : findBar();
  // The user may go back to the tabs while the toast is there.
  const cssClass = position === 'bottom' && !positionAnchor ? 'above-tabs' : '';
  const layout = buttons.length > 1 ? 'stacked' : 'baseline';
  const look = { position, positionAnchor, cssClass, layout } as const;
  await (await toastController.create({ message, duration, buttons, ...look })).present();
}

function findHeader(): HTMLElement | undefined {
  return [...document.querySelectorAll('ion-header')].findLast(({ offsetParent }) => offsetParent);
}

/**
 * The uppermost of the bars at the bottom of the screen, or the round button over the page: the ways out of the page, and
 * what it is for, stay free.
 */
function findBar(bottom = innerHeight): HTMLElement | undefined {
  // Where a toast has its lines, and at its end where the round button lies.
  for (const x of [innerWidth / 2, innerWidth - 38]) {
    for (const height of [24, 64]) {
      const parts = document.elementsFromPoint(x, bottom - height);
      // The whole app counts as a page too, also for what covers the page while the app is busy.
      const shown = parts.find(part => part.closest('.ion-page:not(ion-app)'));
      const bar = shown?.closest<HTMLElement>('ion-tab-bar, ion-footer, q-send-button, q-fab');
      if (bar) return findBar(bar.getBoundingClientRect().top) ?? bar;
    }
  }
  return undefined;
}

export async function createLoading(message: string): Promise<HTMLIonLoadingElement> {
  const loading = await loadingController.create({ message });
  await loading.present();
  return loading;
}
