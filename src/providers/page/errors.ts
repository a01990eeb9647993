import { HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { type Observable, firstValueFrom, isObservable } from 'rxjs';
import { environment } from '@/app/environment';
import { isCodeMissing, offerReload } from '@/app/missing-code';
import { Navigation } from '@/app/navigation';
import { UserError, t } from '@/app/texts';
import { SessionEnded } from '../api.provider';
import { SessionProvider } from '../session.provider';
import { Dialogs } from './dialogs';

/** The body of a failed request. */
export interface ApiError {
  code?: number;
  /** What to tell the user. */
  description?: string;
  /** Messages for single fields. */
  errors?: Record<string, string[]> | null;
}

/** What an alert about a failure says in other words. */
interface ErrorWords {
  title?: string;
  /** Stands in for the error's own message, but not for the rules about a refused token and a lost connection. */
  text?: string;
  /** Follows any message, and says what has failed. */
  note?: string;
  /** What to do before trying again. */
  advice?: string;
}

/** Tells the user what went wrong. */
export abstract class Errors extends Dialogs {
  protected readonly session = inject(SessionProvider);
  private readonly navigation = inject(Navigation);
  private signingOut = false;

  /**
   * Tells the user what went wrong. A refused token also signs the user out. Gives whether it did, without waiting until
   * the user has read the message.
   */
  async showError(
    error: unknown,
    { title = t('common.send_error'), text, note, advice }: ErrorWords = {},
  ): Promise<boolean> {
    if (error instanceof SessionEnded) return true;
    const code = getErrorCode(error);
    if (error instanceof Error) console.error(error);
    if (isCodeMissing(error)) {
      void offerReload();
      return false;
    }
    const signedOut = isSessionRefused(error);
    // Several requests of a page may fail together: the user hears of it once.
    if (signedOut) {
      if (this.signingOut) return true;
      this.signingOut = true;
      await this.signOut().finally(() => (this.signingOut = false));
    }
    const own = signedOut ? undefined : text;
    let message = code === 0 ? t('common.send_error_message') : (own ?? getErrorMessage(error));
    if (note) message += ` | ${note}`;
    if (advice) message += `\n\n${advice}`;
    void this.showAlert(message, title, t('common.ok'));
    return signedOut;
  }

  /**
   * Says in passing that what the page shows could not be brought up to date: nobody has to answer that, and it takes no
   * other notice's place.
   */
  async showOutdated(error: unknown): Promise<void> {
    if (error instanceof SessionEnded) return;
    // Several requests of a page may fail together, without a connection while it still moves into its place: the notice
    // keeps clear of what lies at its end.
    await this.once('outdated', async () => {
      await new Promise(atRest => setTimeout(atRest, 500));
      if (!document.querySelector('ion-toast')) await this.showToast(t('common.outdated'), { duration: 3000 });
    });
  }

  /**
   * Has the user wait for an answer of the platform, and tells why when none comes: undefined then. An answer without a
   * body is null.
   */
  async waitFor<T>(
    work: Observable<T> | Promise<T>,
    { text, failed }: { text?: string; failed?: ErrorWords } = {},
  ): Promise<T | undefined> {
    const loading = text ? this.loading(text) : this.waiting();
    try {
      const answer = await (isObservable(work) ? firstValueFrom(work) : work);
      await loading.close();
      return answer;
    } catch (error) {
      await loading.close();
      await this.showError(error, failed);
      return undefined;
    }
  }

  /** Ends the session on this phone and goes to the login page. */
  async signOut(): Promise<void> {
    await this.session.clearSession().catch((error: unknown) => console.error(error));
    await this.navigation.setRoot(environment.pages.login);
  }
}

/** What to tell the user of an error. One without words for the user gets the app's own. */
export function getErrorMessage(error: unknown): string {
  if (typeof error === 'string') return error;
  if (error instanceof UserError) return error.message;
  return (error as { error?: ApiError | null } | null)?.error?.description || t('common.send_error_message');
}

/** Whether the answer was no: asking again gives the same, while another failure may be over by then. */
export function isRefusal(error: unknown): boolean {
  if (!(error instanceof HttpErrorResponse)) return error instanceof UserError;
  return error.status >= 400 && error.status < 500;
}

/** Whether nobody knows what has become of a request: its answer got lost on the way. */
export function isUnanswered(error: unknown): boolean {
  return [0, 502, 504].includes((error as HttpErrorResponse).status);
}

/**
 * What to do before something new is sent again: without an answer it may be there nonetheless, and a second try would put it
 * there twice. Not so if it never left the phone.
 */
export function lookFirst(error: unknown, wasOnline: boolean): string | undefined {
  return wasOnline && isUnanswered(error) ? t('components.forms.look_first') : undefined;
}

/** Whether the platform has refused the user's token: `showError` ends the session. Guests have none. */
export function isSessionRefused(error: unknown): boolean {
  return getErrorCode(error) === 401 && !(error as { guest?: boolean }).guest;
}

/** The platform's own code, else the HTTP status: 0 when no answer came. */
export function getErrorCode(error: unknown): number | undefined {
  if (!(error instanceof HttpErrorResponse)) return undefined;
  const body = error.error as ApiError | null;
  return (body?.description ? body.code : undefined) ?? error.status;
}
