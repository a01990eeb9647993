import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, type Resource, SecurityContext, inject } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { DomSanitizer } from '@angular/platform-browser';
import type { AlertButton } from '@ionic/core';
import { type MonoTypeOperatorFunction, catchError, firstValueFrom, of } from 'rxjs';
import { isNative, openAddress } from '@/app/device';
import { environment } from '@/app/environment';
import { Navigation } from '@/app/navigation';
import type { ToastOptions } from '@/app/overlays';
import { Markup, t } from '@/app/texts';
import { type ApiOptions, ApiProvider, SessionEnded } from './api.provider';
import { EventProvider } from './event.provider';
import { SessionProvider } from './session.provider';

/** The body of a failed request. */
export interface ApiError {
  code?: number;
  /** What to tell the user. */
  description?: string;
  /** Messages for single fields. */
  errors?: Record<string, string[]>;
}

/** A file field: it uploads its files before the form is sent, and its form control holds it in place of a value. */
export interface FileItem {
  /** Its place in the form's value: a dotted path. */
  readonly name: string;
  /** Uploads what is still to upload and gives the files' uuids. Rejects when a file could not be uploaded. */
  uploadAll(): Promise<string[]>;
}

/** The button that sends a form. */
export interface SendButton {
  /** Keeps the button from being pressed, and says why in its label. */
  lock(label: string): void;
  unlock(): void;
}

export interface FileRecord {
  url: string;
  type?: string;
  original_name?: string;
}

export interface SendOptions extends Pick<ApiOptions, 'guest'> {
  /** Sent in place of the form's value. */
  body?: object;
}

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

type Verb = 'post' | 'put' | 'patch' | 'delete';
type Done<T> = (result: T) => unknown;

/** How pages send their forms, report errors, ask, and open files. */
@Injectable({ providedIn: 'root' })
export class PageProvider {
  /** The button that was pressed last. */
  currentSendButton?: SendButton;

  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly events = inject(EventProvider);
  private readonly navigation = inject(Navigation);
  private readonly sanitizer = inject(DomSanitizer);
  private signingOut = false;
  /** The dialogs on screen, by what they say: a double tap, or requests that fail together, open one. */
  private readonly dialogs = new Set<string>();

  create<T>(path: string, form: AbstractControl, onSuccess: Done<T>, options?: SendOptions): Promise<boolean> {
    return this.send('post', path, form, onSuccess, options);
  }

  update<T>(path: string, form: AbstractControl, onSuccess: Done<T>, options?: SendOptions): Promise<boolean> {
    return this.send('put', path, form, onSuccess, options);
  }

  delete<T>(path: string, onSuccess: Done<T>): Promise<boolean> {
    return this.sendRequest('delete', path, undefined, onSuccess);
  }

  /**
   * Sends a form: checks it, uploads its files, sends it, and tells the user what went wrong. The form keeps its values.
   * Gives whether the platform has accepted it.
   */
  async send<T>(
    verb: Verb,
    path: string,
    form: AbstractControl,
    onSuccess: Done<T>,
    options: SendOptions = {},
  ): Promise<boolean> {
    if (!this.formValidate(form)) return false;
    const items = extractItemFiles(form.value);
    let uploads: { name: string; uuids: string[] }[] = [];
    if (items.length) {
      this.currentSendButton?.lock(`${t('common.sending_file')}...`);
      const results = await Promise.allSettled(items.map(item => item.uploadAll()));
      if (results.some(({ status }) => status === 'rejected')) {
        this.currentSendButton?.unlock();
        await this.showAlert(t('common.form_review'), t('common.send_file_error'), t('common.ok'));
        return false;
      }
      uploads = items.map((item, i) => ({ name: item.name, uuids: (results[i] as { value: string[] }).value }));
    }
    // The form's value is read after the uploads: the user may have gone on typing.
    const body = buildBody(options.body ?? (form.value as object), uploads);
    return this.sendRequest(verb, path, body, onSuccess, options);
  }

  /** Whether the form may be sent; when not, its fields show why and the user is told to look. */
  formValidate(form: AbstractControl): boolean {
    if (form.valid) return true;
    form.markAllAsDirty();
    void this.showAlert(t('common.form_review'), t('common.send_error'), t('common.ok'));
    return false;
  }

  async sendRequest<T>(
    verb: Verb,
    path: string,
    body: unknown,
    onSuccess: Done<T>,
    { guest }: Pick<ApiOptions, 'guest'> = {},
  ): Promise<boolean> {
    const button = this.currentSendButton;
    button?.lock(`${t('common.wait')}...`);
    const loading = this.waiting();
    let accepted = false;
    try {
      const request =
        verb === 'delete' ? this.api.delete<T>(path, { guest }) : this.api[verb]<T>(path, body, { guest });
      const result = await firstValueFrom(request, { defaultValue: null as T });
      accepted = true;
      // The overlay must not lie over what follows.
      void loading.close();
      await onSuccess(result);
    } catch (error) {
      await loading.close();
      await this.showError(error);
    } finally {
      button?.unlock();
    }
    return accepted;
  }

  /**
   * Tells the user what went wrong. A refused token also signs the user out. `text` stands in for the error's own
   * message, but not for the rules about a refused token and a lost connection. Gives whether the user was signed out,
   * without waiting until the user has read it.
   */
  async showError(error: unknown, options: { title?: string; text?: string } = {}): Promise<boolean> {
    if (error instanceof SessionEnded) return true;
    const code = getErrorCode(error);
    const signedOut = code === 401 && !(error as { guest?: boolean }).guest;
    // Several requests of a page may fail together: the user hears of it once.
    if (signedOut) {
      if (this.signingOut) return true;
      this.signingOut = true;
      await this.signOut().finally(() => (this.signingOut = false));
    }
    const own = signedOut || code === 0 ? undefined : options.text;
    const message = code === 0 ? t('common.send_error_message') : (own ?? getErrorMessage(error));
    void this.showAlert(message, options.title ?? t('common.send_error'), t('common.ok'));
    return signedOut;
  }

  /**
   * For what a page may show already: when it can't be loaded anew it stays, and the user is told why.
   *
   *     pages = rxResource({ stream: (): Observable<Page[]> => load().pipe(this.page.keepShown(() => this.pages)) });
   */
  keepShown<T>(shown: () => Resource<T | undefined>): MonoTypeOperatorFunction<T> {
    return catchError((error: unknown) => {
      const resource = shown();
      if (!resource.hasValue()) throw error;
      void this.showError(error);
      return of(resource.value() as T);
    });
  }

  /** Ends the session on this phone and goes to the login page. */
  async signOut(): Promise<void> {
    await this.session.clearSession().catch((error: unknown) => console.error(error));
    await this.navigation.setRoot(environment.pages.login);
  }

  /** Shows plain text with its line breaks, or markup from the app's own texts. Settles when the user closes it. */
  async showAlert(message: string | Markup, title = t('common.ops'), button = t('common.dismiss')): Promise<void> {
    await this.openAlert(title, message, [{ text: button, role: 'cancel' }]);
  }

  /** Asks a question; going back means no. */
  async confirm(question: { title: string; message?: string | Markup; yes?: string; no?: string }): Promise<boolean> {
    const { title, message, yes = t('common.yes'), no = t('common.no') } = question;
    const buttons = [
      { text: no, role: 'cancel' },
      { text: yes, role: 'yes' },
    ];
    return (await this.openAlert(title, message, buttons)) === 'yes';
  }

  /** Explains a choice, and does what the user chooses. Going back does nothing. */
  async showChoice(title: string, message: string, choices: { text: string; run: () => unknown }[]): Promise<void> {
    const role = await this.openAlert(
      title,
      message,
      choices.map(({ text }) => ({ text, role: text })),
    );
    await choices.find(({ text }) => text === role)?.run();
  }

  /** Offers what can be done with something, and does what the user chooses. */
  async showActions(title: string, actions: Action[]): Promise<void> {
    const choice = await this.once(title, async () => {
      const { actionSheetController, hideToasts } = await import('@/app/overlays');
      const buttons = actions.map(({ run, ...button }) => ({ ...button, data: run }));
      hideToasts();
      const sheet = await actionSheetController.create({ header: title, buttons });
      await sheet.present();
      return sheet.onWillDismiss<Action['run']>();
    });
    await choice?.data?.();
  }

  async showToast(message: string, options?: ToastOptions): Promise<void> {
    await (await import('@/app/overlays')).showToast(message, options);
  }

  async hideToasts(): Promise<void> {
    (await import('@/app/overlays')).hideToasts();
  }

  loading(text: string): Loading {
    const overlay = import('@/app/overlays').then(({ createLoading }) => createLoading(text));
    return {
      setText: message => void overlay.then(loading => (loading.message = message)),
      close: async () => void (await (await overlay).dismiss()),
    };
  }

  waiting(): Loading {
    return this.loading(`${t('common.wait')}...`);
  }

  /** Has the lists load anew: every one, or those of one page. */
  reloadInfiniteScroll(page?: HTMLElement): void {
    this.events.publish('InfiniteScroll:reload', page);
  }

  /** Fetches a file's record and offers to open the file. */
  async openFile(path: string, title?: string): Promise<void> {
    const loading = this.waiting();
    try {
      const file = await firstValueFrom(this.api.get<FileRecord>(path));
      await loading.close();
      if (!(await this.offerToOpen(title))) return;
      if (isNative && file.type) await this.openDownloaded(file);
      else await this.openFileUrlWithoutAlert(file.url);
    } catch (error) {
      await loading.close();
      await this.showError(error);
    }
  }

  async openFileUrl(url: string, title?: string): Promise<void> {
    if (await this.offerToOpen(title)) await this.openFileUrlWithoutAlert(url);
  }

  /** Opens a web, mail, phone or map address. */
  async openFileUrlWithoutAlert(url: string, target = '_system'): Promise<void> {
    if (!(await openAddress(url, target))) await this.showAlert(t('common.download_error'), t('common.send_error'));
  }

  private async openAlert(header: string, message: string | Markup | undefined, buttons: AlertButton[]) {
    const text = message instanceof Markup ? message.value : message;
    const answer = await this.once(`${header}\n${text}`, async () => {
      const { alertController } = await import('@/app/overlays');
      const markup = message instanceof Markup ? this.sanitizer.sanitize(SecurityContext.HTML, message.value) : null;
      const alert = await alertController.create({ header, message: markup ? ' ' : text, buttons });
      if (markup) alert.querySelector('.alert-message')!.innerHTML = markup;
      await alert.present();
      return alert.onWillDismiss();
    });
    return answer?.role;
  }

  /** Opens a dialog, unless the same one is open. */
  private async once<T>(dialog: string, open: () => Promise<T>): Promise<T | undefined> {
    if (this.dialogs.has(dialog)) return undefined;
    this.dialogs.add(dialog);
    return open().finally(() => this.dialogs.delete(dialog));
  }

  private offerToOpen(title = t('common.message_open_file')) {
    return this.confirm({ title, yes: t('common.open'), no: t('common.cancel') });
  }

  private async openDownloaded(file: FileRecord) {
    const loading = this.waiting();
    try {
      const { openDownload } = await import('@/app/files');
      await openDownload(file);
    } catch (error) {
      console.error(error);
      await loading.close();
      await this.showAlert(t('common.download_error'), t('common.send_error'), t('common.ok'));
    } finally {
      await loading.close();
    }
  }
}

/** The file fields of a form's value: at its top, and among the fields of a task's own form. */
function extractItemFiles(value: unknown): FileItem[] {
  const { custom_form, ...fields } = (value ?? {}) as { custom_form?: { values?: object } };
  return [...Object.values(fields), ...Object.values(custom_form?.values ?? {})].filter(isFileItem);
}

function isFileItem(value: unknown): value is FileItem {
  return typeof (value as FileItem | null)?.uploadAll === 'function';
}

/** The form's value with the uploaded files' uuids in the place of the fields. The value itself stays as it is. */
function buildBody(value: object, uploads: { name: string; uuids: string[] }[]): object {
  const body = { ...value } as Record<string, unknown>;
  for (const { name, uuids } of uploads) {
    const path = name.split('.');
    const last = path.pop()!;
    let level = body;
    for (const step of path) level = level[step] = { ...(level[step] as object) } as Record<string, unknown>;
    level[last] = name.startsWith('custom_form.values') ? uuids.map(uuid => ({ type: 'file', value: uuid })) : uuids;
  }
  const form = body['custom_form'] as { values?: object } | undefined;
  if (form?.values) {
    const values = Object.entries(form.values).filter(([, entry]) => entry !== null);
    body['custom_form'] = { ...form, values: Object.fromEntries(values) };
  }
  return body;
}

/** What to tell the user of an error. A failed request without a word from the platform gets the app's own. */
export function getErrorMessage(error: unknown): string {
  if (typeof error === 'string') return error;
  const { error: body, message } = (error ?? {}) as { error?: ApiError; message?: string };
  if (body?.description) return body.description;
  return error instanceof HttpErrorResponse ? t('common.send_error_message') : (message ?? '');
}

/** The platform's own code, else the HTTP status: 0 when no answer came. */
export function getErrorCode(error: unknown): number | undefined {
  if (!(error instanceof HttpErrorResponse)) return undefined;
  const body = error.error as ApiError | null;
  return body?.description ? body.code : error.status;
}
