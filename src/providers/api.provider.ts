import { HttpClient, HttpContext, HttpContextToken, type HttpResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, forkJoin, map, of, switchMap } from 'rxjs';
import { environment } from '@/app/environment';
import { type Answer, CacheProvider } from './cache.provider';

export interface ApiOptions {
  /** Asks for the whole response in place of its body. */
  observe?: 'response';
  /**
   * The platform takes `Accept` and `has-category` from them, and `Authorization` of requests in an application's name; no
   * others.
   */
  headers?: Record<string, string>;
  /** Sends no user's token: for the pages of guests. Their errors sign nobody out. */
  guest?: boolean;
  /** How long to wait for the answer, in milliseconds. */
  timeout?: number;
}

export interface CachedOptions extends ApiOptions {
  /** Delivers the fresh answer alone, and stores it for next time. */
  fresh?: boolean;
}

/** Marks a request that is made without a user. */
export const GUEST = new HttpContextToken(() => false);

/** What comes in place of an answer when the user who asked has signed out. Nobody needs to hear of it. */
export class SessionEnded extends Error {}

type Params = object | null;
type Whole = { observe: 'response' };

/**
 * The client of the platform's REST API. Paths are relative to it, without a slash in front. A request is sent once for
 * each subscription and never repeated by itself. Failures reach the caller: `showError` of the page helper tells them.
 */
@Injectable({ providedIn: 'root' })
export class ApiProvider {
  private readonly http = inject(HttpClient);
  private readonly cache = inject(CacheProvider);

  get<T>(path: string, params: Params | undefined, options: ApiOptions & Whole): Observable<HttpResponse<T>>;
  get<T>(path: string, params?: Params, options?: ApiOptions): Observable<T>;
  get(path: string, params?: Params, options?: ApiOptions): Observable<unknown> {
    return this.request('GET', mergeUrlAndParams(path, params), undefined, options);
  }

  /** All rows of a list that the platform answers page by page. The pages after the first are asked for together. */
  getAll<T>(path: string, params?: Params): Observable<T[]> {
    const getPage = (page: number) => this.get<T[] | null>(path, { ...params, page }, { observe: 'response' });
    return getPage(1).pipe(
      switchMap(first => {
        const pages = Number(first.headers.get('pagination-total-pages')) || 1;
        return forkJoin([of(first), ...Array.from({ length: pages - 1 }, (_, i) => getPage(i + 2))]);
      }),
      map(pages => pages.flatMap(({ body }) => body ?? [])),
    );
  }

  /** The stored answer at once, if there is one, and then the fresh one. */
  getWithCache<T>(
    path: string,
    params: Params | undefined,
    options: CachedOptions & Whole,
  ): Observable<Answer<HttpResponse<T>>>;
  getWithCache<T>(path: string, params?: Params, options?: CachedOptions): Observable<Answer<T>>;
  getWithCache(path: string, params?: Params, options?: CachedOptions): Observable<Answer<unknown>> {
    const url = mergeUrlAndParams(path, params);
    const source = this.request('GET', url, undefined, options);
    return this.cache.getOrInsert(`api:${url}`, source, { group: `api:${path}`, fresh: options?.fresh });
  }

  post<T>(path: string, body?: unknown, options?: ApiOptions): Observable<T> {
    return this.request('POST', path, body, options) as Observable<T>;
  }

  put<T>(path: string, body?: unknown, options?: Omit<ApiOptions, 'headers'>): Observable<T> {
    return this.request('PUT', path, body, options) as Observable<T>;
  }

  patch<T>(path: string, body?: unknown, options?: Omit<ApiOptions, 'headers'>): Observable<T> {
    return this.request('PATCH', path, body, options) as Observable<T>;
  }

  delete<T>(path: string, options?: ApiOptions): Observable<T> {
    return this.request('DELETE', path, undefined, options) as Observable<T>;
  }

  /** Forgets every stored answer of a path, whatever its parameters were. */
  clearCacheGroup(path: string): Promise<void> {
    return this.cache.clearGroup(`api:${path}`);
  }

  private request(method: string, path: string, body: unknown, options: ApiOptions = {}) {
    const { observe, headers, guest, timeout } = options;
    return this.http.request<unknown>(method, `${environment.api}/${path}`, {
      body,
      headers,
      observe: (observe ?? 'body') as 'body',
      context: new HttpContext().set(GUEST, guest ?? false),
      // In a lift or a garage an answer may never come. Pictures and other files take longer.
      timeout: timeout ?? (JSON.stringify(body ?? '').length > 100_000 ? 300_000 : 60_000),
    });
  }
}

/**
 * A path with values in it. Each is encoded: wherever it comes from, it stays the one step or parameter that it stands for.
 *
 *     this.api.get(path`portal/${id_portal}/about`)
 */
export function path(texts: TemplateStringsArray, ...values: (string | number)[]): string {
  return String.raw({ raw: texts }, ...values.map(encodeStep));
}

/** Dots alone would lead out of the path: browsers read them so even when they are encoded once. */
function encodeStep(value: string | number): string {
  const text = encodeURIComponent(value);
  return /^\.+$/.test(text) ? text.replaceAll('.', '%252E') : text;
}

/**
 * The path with the parameters as its query: null as the text null, a list with commas between its elements, an absent
 * value left out. Names are written as they are.
 */
export function mergeUrlAndParams(path: string, params?: Params): string {
  if (!params) return path;
  const pairs = Object.entries(params)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`);
  return path + (path.includes('?') ? (pairs.length ? '&' : '') : '?') + pairs.join('&');
}
