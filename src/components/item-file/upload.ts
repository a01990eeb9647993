import { HttpErrorResponse } from '@angular/common/http';
import { signal } from '@angular/core';
import { environment } from '@/app/environment';
import { t } from '@/app/texts';

/** A file to send to the platform. It is sent once; after a failure it can be sent again. */
export class Upload {
  /** The share that has been sent, while it is on its way. */
  readonly progress = signal<number | undefined>(undefined);
  /** Why it could not be sent, in words. */
  readonly error = signal('');
  /** The failed request. */
  failure?: HttpErrorResponse;
  /** What the platform calls it, once it is there. */
  readonly uuid = signal('');

  private request?: XMLHttpRequest;

  constructor(readonly file: File) {}

  async send(token: string | null | undefined): Promise<void> {
    if (this.uuid()) return;
    this.error.set('');
    this.progress.set(0);
    // The app's own requests can't tell how far they are.
    const request = (this.request = new XMLHttpRequest());
    const body = new FormData();
    body.append('file', this.file);
    await new Promise(ended => {
      request.upload.onprogress = ({ loaded, total }) => this.progress.set(loaded / total);
      request.onabort = ended;
      request.onerror = () => ended(this.fail(request, t('common.send_error_message')));
      request.onload = () => ended(this.answered(request));
      request.responseType = 'json';
      request.open('POST', `${environment.api}/upload/multipart`);
      request.setRequestHeader('Accept', 'application/json');
      if (token) request.setRequestHeader('Authorization', token);
      request.send(body);
    });
    this.progress.set(undefined);
  }

  cancel(): void {
    this.request?.abort();
  }

  private answered(request: XMLHttpRequest) {
    const answer = request.response as { uuid?: string; message?: string; description?: string } | null;
    if (request.status < 300 && answer?.uuid) this.uuid.set(answer.uuid);
    else this.fail(request, answer?.message ?? answer?.description ?? t('common.unknown_error'));
  }

  private fail({ status, response }: { status: number; response: object | null }, reason: string) {
    this.failure = new HttpErrorResponse({ status, error: { code: status, description: reason, ...response } });
    this.error.set(reason);
  }
}
