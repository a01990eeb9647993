// Everything that lies over a page. Loaded once the first page is shown, so that it is there when the network is not.
import { loadingController, toastController } from '@ionic/core/components';
import { defineCustomElement as defineActionSheet } from '@ionic/core/components/ion-action-sheet.js';
import { defineCustomElement as defineAlert } from '@ionic/core/components/ion-alert.js';
import { defineCustomElement as defineLoading } from '@ionic/core/components/ion-loading.js';
import { defineCustomElement as defineModal } from '@ionic/core/components/ion-modal.js';
import { defineCustomElement as definePopover } from '@ionic/core/components/ion-popover.js';
import { defineCustomElement as defineToast } from '@ionic/core/components/ion-toast.js';
import { t } from './texts';

export { actionSheetController, alertController, modalController, popoverController } from '@ionic/core/components';

defineActionSheet();
defineAlert();
defineLoading();
defineModal();
definePopover();
defineToast();

export interface ToastOptions {
  position?: 'top' | 'middle' | 'bottom';
  /** In milliseconds; 0 keeps the toast until it is closed or the user goes to another page. */
  duration?: number;
  /** Offers a button that closes the toast; a text is its label. */
  closeButton?: boolean | string;
}

/** The next toast takes the place of the last, and so does what opens at the bottom of the screen. */
export function hideToasts(): void {
  for (const toast of document.querySelectorAll('ion-toast')) void toast.dismiss();
}

addEventListener('ionActionSheetWillPresent', hideToasts);
addEventListener('ionModalWillPresent', ({ target }) => {
  if ((target as Element).matches('.q-sheet')) hideToasts();
});

export async function showToast(message: string, options: ToastOptions = {}): Promise<void> {
  const { position = 'bottom', duration = 5000, closeButton = duration === 0 } = options;
  hideToasts();
  const text = closeButton === true ? t('common.dismiss') : closeButton;
  const buttons = text ? [{ text, role: 'cancel' }] : [];
  // The ways out of the page stay free.
  const bars = document.querySelectorAll<HTMLElement>(position === 'top' ? 'ion-header' : 'ion-tab-bar');
  const positionAnchor = position === 'middle' ? undefined : [...bars].findLast(bar => bar.offsetParent);
  await (await toastController.create({ message, position, positionAnchor, duration, buttons })).present();
}

export async function createLoading(message: string): Promise<HTMLIonLoadingElement> {
  const loading = await loadingController.create({ message });
  await loading.present();
  return loading;
}
