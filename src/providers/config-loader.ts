import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, catchError, from, map, switchMap, tap } from 'rxjs';
import { ApiProvider, mergeUrlAndParams } from './api.provider';
import { type Answer, CacheProvider } from './cache.provider';
import { getErrorCode } from './page/errors';
import { SessionProvider } from './session.provider';

/** The flags asked for, by group: `{ gatekeeper: ['has_access', 'config'] }`. */
export type ConfigQuery = Record<string, string[]>;

/** Their values. A page declares the ones that it reads: `load<{ gatekeeper: { has_access: boolean } }>(...)`. */
export type PortalConfig = Record<string, Record<string, unknown>>;

/** How the platform has set up the current portal. */
@Injectable({ providedIn: 'root' })
export class ConfigLoader {
  private readonly api = inject(ApiProvider);
  private readonly cache = inject(CacheProvider);
  private readonly session = inject(SessionProvider);

  /**
   * The stored flags at once, if there are any, and then the fresh ones. It fails only when there are none at all, or when
   * the user's token is refused. With `fresh` the stored ones are left out.
   */
  load<T extends object = PortalConfig>(query: ConfigQuery, { fresh = false } = {}): Observable<Answer<T>> {
    return from(this.session.getPortal()).pipe(
      switchMap(portal => {
        const path = portal ? `config?id_portal=${portal.id_portal}` : 'config';
        const key = `config-loader:${mergeUrlAndParams(path, query)}`;
        const options = { group: `config-loader:${path}`, fresh };
        // Where no flags are set the platform's answer is an empty list.
        const flags = this.api.post<T>(path, query).pipe(map(set => ({ ...set })));
        const answers = this.cache.getOrInsert(key, flags, options);
        let answered = false;
        return answers.pipe(
          tap(() => (answered = true)),
          catchError(error => {
            // Logged here, since many a page does without its flags and tells nobody.
            console.warn(error);
            if (answered && getErrorCode(error) !== 401) return EMPTY;
            throw error;
          }),
        );
      }),
    );
  }
}
