import { inject } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { firstValueFrom } from 'rxjs';
import type { Nav } from '@/app/nav';
import { UserError, t } from '@/app/texts';
import { type ApiOptions, ApiProvider } from '../api.provider';
import { FormLeft, type Uploaded, buildBody, extractItemFiles } from './body';
import { Errors, getErrorCode, lookFirst } from './errors';

/** The button that sends a form. */
export interface SendButton {
  /** Keeps the button from being pressed, and says why in its label. */
  lock(label: string): void;
  unlock(): void;
}

export interface SendOptions extends Pick<ApiOptions, 'guest'> {
  /**
   * Sent in place of the form's value. For a form with files a function: the user may go on typing while they are
   * uploaded.
   */
  body?: object | (() => object);
  /** Hears that something new got no answer: the platform may have it nonetheless. */
  onDoubt?: () => void;
}

type Verb = 'post' | 'put' | 'patch' | 'delete';
type Done<T> = (result: T) => unknown;

/** Sends forms and single requests, and shows that the app is busy meanwhile. */
export abstract class Forms extends Errors {
  /** The button that was just pressed, until what it sends takes it. */
  currentSendButton?: SendButton;

  private readonly api = inject(ApiProvider);
  /** The forms that the platform has not answered yet. */
  private readonly sending = new Map<AbstractControl, Promise<boolean>>();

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
   * Gives whether the platform has accepted it. While it is on its way it is not sent again.
   */
  send<T>(
    verb: Verb,
    path: string,
    form: AbstractControl,
    onSuccess: Done<T>,
    options: SendOptions = {},
  ): Promise<boolean> {
    const button = this.takeSendButton();
    const done = (result: T) => {
      this.sending.delete(form);
      return onSuccess(result);
    };
    const sending =
      this.sending.get(form) ??
      this.prepare(form, options, button)
        .then(body => !!body && this.sendRequest(verb, path, body, done, options, button))
        .finally(() => this.sending.delete(form));
    this.sending.set(form, sending);
    return sending;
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
    { guest, onDoubt }: Omit<SendOptions, 'body'> = {},
    button = this.takeSendButton(),
  ): Promise<boolean> {
    button?.lock(`${t('common.wait')}...`);
    const loading = this.waiting();
    const wasOnline = navigator.onLine;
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
      // The platform has accepted the request: what the app does wrong after that is for developers.
      const isFlaw = accepted && error instanceof Error && !(error instanceof UserError);
      // A guest has no list to look at.
      const advice = verb === 'post' && !guest && !accepted ? lookFirst(error, wasOnline) : undefined;
      if (advice) onDoubt?.();
      if (isFlaw) console.error(error);
      else await this.showError(error, { advice });
    } finally {
      button?.unlock();
    }
    return accepted;
  }

  /** Leaves the page, hands back its result, and tells the user that it worked. */
  async modalSuccess<Result>(nav: Nav<Result>, message: string, result?: Result): Promise<void> {
    await nav.close(result);
    await this.showToast(message);
  }

  private takeSendButton() {
    const button = this.currentSendButton;
    this.currentSendButton = undefined;
    return button;
  }

  /** What the platform gets of a form. Undefined when it can't be sent: the user has been told, or has gone. */
  private async prepare(
    form: AbstractControl,
    { guest, body }: SendOptions,
    button?: SendButton,
  ): Promise<object | undefined> {
    const isCurrent = this.session.watch();
    if (!this.formValidate(form)) return undefined;
    const uploads = await this.uploadFiles(form, guest, button);
    if (!uploads || !isCurrent()) return undefined;
    return buildBody(typeof body === 'function' ? body() : (body ?? (form.value as object)), uploads);
  }

  private async uploadFiles(
    form: AbstractControl,
    guest?: boolean,
    button?: SendButton,
  ): Promise<Uploaded[] | undefined> {
    const items = extractItemFiles(form.value);
    if (!items.length) return [];
    button?.lock(`${t('common.sending_file')}...`);
    const results = await Promise.allSettled(items.map(item => item.uploadAll(guest)));
    button?.unlock();
    const reasons = results.filter(result => result.status === 'rejected').map(({ reason }) => reason as unknown);
    if (reasons.length) return void this.explainUpload(reasons, guest);
    // The user may have gone on meanwhile, also with other files.
    if (!this.formValidate(form)) return undefined;
    const now = extractItemFiles(form.value);
    if (now.length !== items.length || now.some((item, i) => item !== items[i]))
      return this.uploadFiles(form, guest, button);
    return results.map((result, i) => ({ name: items[i]!.name, uuids: (result as { value: string[] }).value }));
  }

  private explainUpload(reasons: unknown[], guest?: boolean) {
    if (reasons.some(reason => reason instanceof FormLeft)) return;
    const refused = reasons.find(reason => getErrorCode(reason) === 401);
    if (refused && !guest) void this.showError(refused);
    else void this.showAlert(t('common.form_review'), t('common.send_file_error'), t('common.ok'));
  }
}
