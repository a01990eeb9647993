import { HttpHeaders, HttpResponse } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { Observable, ReplaySubject, concat, connect, defer, filter, from, map, tap } from 'rxjs';
import { Store } from './store';

const SECRETS = ['zoom_api_secret', 'conference_zoom_meeting_password'];

export interface CacheOptions {
  /** The name under which entries are removed together. */
  group: string;
  /** Leaves the stored answer out: the fresh one alone is delivered, and stored for next time. */
  fresh?: boolean;
}

/** An answer, and whether it is the stored one; the fresh one follows. */
export class Answer<T> {
  constructor(
    readonly value: T,
    readonly stored: boolean,
  ) {}
}

interface CacheItem {
  value: unknown;
  options: CacheOptions;
  type: 'HttpResponse' | null;
  extra?: { headers: Record<string, string[]> };
}

/** Answers kept on the phone, so that a page shows the last known data at once and the fresh data right after it. */
@Injectable({ providedIn: 'root' })
export class CacheProvider {
  private readonly store = new Store('quorvi_cache', true);
  /** Counts the clearings: an answer asked for before one is not stored after it. */
  private epoch = 0;

  /** The stored answer, if there is one, and then the fresh one. When the source fails, so does the stream. */
  getOrInsert<T>(key: string, source: Observable<T>, options: CacheOptions): Observable<Answer<T>> {
    return defer(() => {
      const epoch = this.epoch;
      const fresh = source.pipe(
        tap(value => void (epoch === this.epoch && this.set(key, value, options))),
        map(value => new Answer(value, false)),
      );
      if (options.fresh) return fresh;
      const stored = from(this.get<T>(key)).pipe(
        filter(value => !!value && epoch === this.epoch),
        map(value => new Answer(value!, true)),
      );
      // The source need not wait for the phone's store: it is asked at once, and heard after it.
      return fresh.pipe(connect(fresh => concat(stored, fresh), { connector: () => new ReplaySubject() }));
    });
  }

  /** Null when nothing is stored, or when the phone's store can't be read. */
  async get<T>(key: string): Promise<T | null> {
    try {
      const item = await this.store.get<CacheItem>(key);
      return item ? (unserialize(item) as T) : null;
    } catch {
      return null;
    }
  }

  async set(key: string, value: unknown, options: CacheOptions): Promise<void> {
    try {
      await this.store.set(key, serialize(value, options));
    } catch (error) {
      // The answer has been delivered; the next one is stored.
      console.warn(error);
    }
  }

  async clear(): Promise<void> {
    this.epoch++;
    await this.store.clear();
  }

  async clearGroup(group: string): Promise<void> {
    const entries = await this.store.entries<CacheItem>();
    const keys = entries.filter(([, item]) => item.options.group === group).map(([key]) => key);
    await Promise.all(keys.map(key => this.store.delete(key)));
  }
}

/** A whole response can't be stored as it is: its headers become plain lists. */
function serialize(value: unknown, options: CacheOptions): CacheItem {
  if (!(value instanceof HttpResponse)) return { value: withoutSecrets(value), options, type: null };
  const { body, status, statusText, url, headers } = value as HttpResponse<unknown>;
  const names = headers.keys();
  return {
    value: { body: withoutSecrets(body), status, statusText, url },
    options,
    type: 'HttpResponse',
    extra: { headers: Object.fromEntries(names.map(name => [name, headers.getAll(name) ?? []])) },
  };
}

/** The secrets of conferences are not left on the phone. */
function withoutSecrets(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutSecrets);
  if (value === null || typeof value !== 'object') return value;
  const kept: Record<string, unknown> = {};
  for (const [name, field] of Object.entries(value)) if (!SECRETS.includes(name)) kept[name] = withoutSecrets(field);
  return kept;
}

function unserialize({ type, value, extra }: CacheItem): unknown {
  if (type !== 'HttpResponse') return value;
  return new HttpResponse({ ...(value as object), headers: new HttpHeaders(extra?.headers) });
}
