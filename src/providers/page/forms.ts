import type { AbstractControl } from '@angular/forms';
import { firstValueFrom } from 'rxjs';
import type { Nav } from '@/app/nav';
import { t } from '@/app/texts';
import type { ApiOptions } from '../api.provider';
import { type Uploaded, buildBody, extractItemFiles } from './body';
import { Files } from './files';

/** The button that sends a form. */
export interface SendButton {
  /** Keeps the button from being pressed, and says why in its label. */
  lock(label: string): void;
  unlock(): void;
}

export interface SendOptions extends Pick<ApiOptions, 'guest'> {
  /** Sent in place of the form's value. */
  body?: object;
}

type Verb = 'post' | 'put' | 'patch' | 'delete';
type Done<T> = (result: T) => unknown;

/** Sends forms and single requests, and shows that the app is busy meanwhile. */
export abstract class Forms extends Files {
  /** The button that was pressed last. */
  currentSendButton?: SendButton;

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
    let uploads: Uploaded[] = [];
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

  /** Leaves the page, hands back its result, and tells the user that it worked. */
  async modalSuccess<Result>(nav: Nav<Result>, message: string, result?: Result): Promise<void> {
    await nav.close(result);
    await this.showToast(message);
  }
}
