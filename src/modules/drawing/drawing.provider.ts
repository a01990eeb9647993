/*
 * Reads a single draw anew within the session's portal. Callers may pass a draw that is out of
 * date, since nothing but its uuid is used.
 */
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiProvider, path } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { Drawing } from './records';

/** The prize draws, as several pages read them. */
@Injectable({ providedIn: 'root' })
export class DrawingProvider {
  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);

  get({ uuid }: Drawing): Observable<Drawing | null> {
    return this.api.get(path`drawing/${uuid}`, { id_portal: this.session.idPortal() });
  }
}
