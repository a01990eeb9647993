import { Injector, SecurityContext, effect, inject } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import type { AlertButton, AlertInput } from '@ionic/core';
import { copyText } from '@/app/device';
import type { ToastOptions } from '@/app/overlays';
import { Markup, t } from '@/app/texts';

/** An overlay that says that the app is busy. Whoever opened it closes it. */
export interface Loading {
  setText(text: string): void;
  /** Safe at any time, also before the overlay is on screen. */
  close(): Promise<void>;
}

/** An entry of an action sheet. */
export interface Action {
  text: string;
  icon?: string;
  role?: 'destructive' | 'cancel';
  run?: () => unknown;
}

/** One of several answers to a question. */
export interface Choice {
  text: string;
  /** What can't be undone. */
  danger?: boolean;
  run: () => unknown;
}

/** Plain text with its line breaks, markup from the app's own texts, or an element of the page's own. */
type Message = string | Markup | HTMLElement;

/** Asks, alerts, toasts, and shows that the app is busy. */
export abstract class Dialogs {
  private readonly sanitizer = inject(DomSanitizer);
  private readonly injector = inject(Injector);
  /** The dialogs on screen, by what they say: a double tap, or requests that fail together, open one. */
  private readonly dialogs = new Set<string>();

  /**
   * Settles when the user closes the alert, or when it goes by itself because it `isOver`: what it says is no longer so.
   */
  async showAlert(
    message: Message,
    title = t('common.ops'),
    button = t('common.dismiss'),
    isOver?: () => boolean,
  ): Promise<void> {
    await this.openAlert(title, message, [{ text: button, role: 'cancel' }], { isOver });
  }

  /** Asks a question; going back means no. */
  async confirm(question: {
    title: string;
    message?: Message;
    yes?: string;
    no?: string;
    /** Whether yes deletes something or calls it off. */
    danger?: boolean;
    /** What a tap on the link in the message does. The question stays. */
    link?: () => unknown;
    /** When nobody needs the answer any more: the question goes, which means no. */
    isOver?: () => boolean;
  }): Promise<boolean> {
    const { title, message, yes = t('common.yes'), no = t('common.no'), danger, link, isOver } = question;
    const buttons = [
      { text: no, role: 'cancel' },
      { text: yes, role: 'yes', cssClass: danger ? 'danger' : '' },
    ];
    return (await this.openAlert(title, message, buttons, { link, isOver }))?.role === 'yes';
  }

  /** Asks for a text, which may stay empty. Going back gives none. */
  async prompt(question: {
    title: string;
    message?: string;
    placeholder: string;
    /** Several lines unless said otherwise. */
    type?: 'textarea' | 'email';
    /** What the field holds at first. */
    value?: string;
    yes?: string;
    no?: string;
    /** Whether the text will do, which may take a request. Until it does the question stays, with what was typed. */
    accept?: (text: string) => Promise<boolean>;
  }): Promise<string | undefined> {
    const { title, message, placeholder, type = 'textarea', value, accept } = question;
    const { yes = title, no = t('common.cancel') } = question;
    // Further taps wait for what the first has begun, and try again only once the text won't do.
    let accepting: Promise<boolean> | undefined;
    const handler = ({ text }: { text: string }) =>
      (accepting ??= accept?.(text).then(accepted => {
        if (!accepted) accepting = undefined;
        return accepted;
      }));
    const buttons = [
      { text: no, role: 'cancel' },
      { text: yes, role: 'yes', handler },
    ];
    const inputs: AlertInput[] = [{ name: 'text', type, placeholder, value }];
    const answer = await this.openAlert(title, message, buttons, { inputs });
    return answer?.role === 'yes' ? (answer.data?.values.text ?? '') : undefined;
  }

  /** Explains a choice, and does what the user chooses. Going back does nothing. */
  async showChoice(title: string, message: string, choices: Choice[]): Promise<void> {
    const buttons = choices.map(({ text, danger }) => ({ text, role: text, cssClass: danger ? 'danger' : '' }));
    const answer = await this.openAlert(title, message, buttons);
    await choices.find(({ text }) => text === answer?.role)?.run();
  }

  /**
   * Offers what can be done with something, and does what the user chooses. An entry that is false is left out:
   * `showActions(title, [visit.can_edit && { ... }])`.
   */
  async showActions(title: string, actions: (Action | false | 0 | '' | null | undefined)[]): Promise<void> {
    const choice = await this.once(title, async () => {
      const { actionSheetController } = await import('@/app/overlays');
      const buttons = actions.filter(action => !!action).map(({ run, ...button }) => ({ ...button, data: run }));
      const sheet = await actionSheetController.create({ header: title || undefined, buttons });
      await sheet.present();
      return sheet.onWillDismiss<Action['run']>();
    });
    await choice?.data?.();
  }

  async showToast(message: string, options?: ToastOptions): Promise<void> {
    await (await import('@/app/overlays')).showToast(message, options);
  }

  /** Puts a text on the clipboard and says so. Where the phone does not let it, the text is shown, to be copied by hand. */
  async copy(text: string, copied = t('common.copied')): Promise<void> {
    try {
      await copyText(text);
      await this.showToast(copied, { position: 'top', duration: 2000 });
    } catch (error) {
      console.warn(error);
      await this.showAlert(text, t('common.copy_failed'));
    }
  }

  async hideToasts(): Promise<void> {
    (await import('@/app/overlays')).hideToasts();
  }

  loading(text: string): Loading {
    // The work that the user waits for goes on even if the overlay can't be shown.
    const overlay = import('@/app/overlays').then(({ createLoading }) => createLoading(text)).catch(console.warn);
    // The second tap of a double tap may come before the overlay is there. A call from the gate lies above both.
    const cover = document.createElement('div');
    cover.style.cssText = 'position: fixed; inset: 0; z-index: 99999';
    document.querySelector('ion-app')?.append(cover);
    void overlay.then(() => cover.remove());
    return {
      setText: message => void overlay.then(loading => loading && (loading.message = message)),
      close: async () => void (await (await overlay)?.dismiss()),
    };
  }

  waiting(): Loading {
    return this.loading(`${t('common.wait')}...`);
  }

  private openAlert(
    header: string,
    message: Message | undefined,
    buttons: AlertButton[],
    { inputs = [], link, isOver }: { inputs?: AlertInput[]; link?: () => unknown; isOver?: () => boolean } = {},
  ) {
    const content = message instanceof Markup ? message.value : message;
    const text = content instanceof HTMLElement ? content.textContent : content;
    return this.once(`${header}\n${text}`, async () => {
      const { alertController } = await import('@/app/overlays');
      const alert = await alertController.create({
        header,
        message: typeof message === 'object' ? ' ' : message,
        buttons,
        inputs,
        // A tap beside a question for a text would lose what was typed.
        backdropDismiss: !inputs.length,
      });
      if (message instanceof HTMLElement) alert.querySelector('.alert-message')!.replaceChildren(message);
      if (message instanceof Markup)
        alert.querySelector('.alert-message')!.innerHTML = this.sanitizer.sanitize(
          SecurityContext.HTML,
          message.value,
        )!;
      if (link) alert.querySelector('.alert-message a')?.addEventListener('click', link);
      await alert.present();
      const { injector } = this;
      const watch = isOver && effect(() => void (isOver() && alert.dismiss()), { injector, manualCleanup: true });
      return alert.onWillDismiss<{ values: { text?: string } }>().finally(() => watch?.destroy());
    });
  }

  /** Opens a dialog, unless the same one is open. */
  protected async once<T>(dialog: string, open: () => Promise<T>): Promise<T | undefined> {
    if (this.dialogs.has(dialog)) return undefined;
    this.dialogs.add(dialog);
    return open().finally(() => this.dialogs.delete(dialog));
  }
}
