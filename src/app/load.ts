import { DestroyRef, type Signal, computed, effect, inject, signal, untracked } from '@angular/core';
import { type Observable, type ObservedValueOf, defer, finalize } from 'rxjs';
import { Answer } from '@/providers/cache.provider';
import { changeRow, isSame } from '@/providers/keep-same';
import { PageProvider, isSessionRefused } from '@/providers/page.provider';
import { Nav, type RowChange } from './nav';

/** A record of the platform, or a list that comes whole, as a page shows it. `<q-pending>` stands in until it is there. */
export interface Loaded<T> {
  /** What there is to show. Undefined before it has come, and when the platform has nothing: no record, no rows. */
  readonly value: Signal<T | undefined>;
  /** Whether an answer is on its way, also while the last one is shown. */
  readonly isLoading: Signal<boolean>;
  /** Whether there is something to ask for: not as long as what it depends on is missing. */
  readonly isAsked: Signal<boolean>;
  /** Why nobody knows what there is. */
  readonly error: Signal<unknown>;
  /**
   * Asks anew, also during a load, and settles with the answer. What is shown stays until then, and if it fails: a short
   * notice says so.
   */
  readonly reload: () => Promise<void>;
  /**
   * The same after a change that the platform has confirmed: `bookings.refresh(rows => [...(rows ?? []), saved])` shows at
   * once what there is now. When it fails nobody hears of it, as it would read as if the change had failed.
   */
  refresh(change?: (value: T | undefined) => T | undefined): Promise<void>;
  /**
   * The value for something that the user has just asked for. If it has not come, or an older one won't do, it is asked for
   * anew; if it does not come then either, the user is told why.
   */
  readonly need: (options?: { fresh: boolean }) => Promise<T | undefined>;
  /** Drops what is on its way, as a save does that is newer. What is shown stays, and whoever waits for an answer goes on. */
  readonly cancel: () => void;
}

type Content<A> = NonNullable<A extends Answer<infer T> ? T : A>;

/**
 * Loads what a page shows, as soon as the page has its parameters:
 *
 *     protected readonly bill = load(() => this.api.getWithCache<Bill>(`billing/${this.id_bill()}`));
 *
 *     @if (bill.value(); as bill) { … } @else { <q-pending [of]="bill" /> }
 *
 * An answer from the cache is shown until the fresh one arrives. What depends on a signal names it, and is loaded for
 * each of its values but null and undefined: `load(id => this.api.get<Bill>(`billing/${id}`), () => this.chosen()?.id)`.
 */
export function load<A extends Observable<unknown>, K = true>(
  request: (key: NonNullable<K>) => A,
  of: () => K = () => true as K,
): Loaded<Content<ObservedValueOf<A>>> {
  type T = Content<ObservedValueOf<A>>;
  const value = signal<T | undefined>(undefined);
  const isPending = signal(true);
  const error = signal<unknown>(undefined);
  const key = computed(of);
  const isAsked = computed(() => key() !== null && key() !== undefined);
  const isLoading = computed(() => isAsked() && isPending());
  const pageProvider = inject(PageProvider);
  const nav = inject(Nav, { optional: true });
  const destroyRef = inject(DestroyRef);
  let asked: unknown = undefined;
  /** Whether there is a value, or the platform has said that there is none. No failure takes that back. */
  let isKnown = false;
  let leave = () => {};

  const show = (content: T | null | undefined, isCertain = false) => {
    value.set(content === null || (Array.isArray(content) && !content.length) ? undefined : content);
    isKnown ||= isCertain || value() !== undefined;
  };
  const take = (answer: unknown) => {
    const stored = answer instanceof Answer && answer.stored;
    if (!stored || !isKnown) show((answer instanceof Answer ? answer.value : answer) as T | null, !stored);
  };
  const fail = (reason: unknown, quietly: boolean) => {
    isPending.set(false);
    if (!isKnown) error.set(reason);
    if (reason instanceof Error) console.error(reason);
    // A refused token ends the session. Of all else `<q-pending>` tells, unless the page shows what there was before.
    if (isSessionRefused(reason)) void pageProvider.showError(reason);
    else if (quietly) console.warn(reason);
    else if (isKnown) void pageProvider.showOutdated(reason);
  };
  /** Settles with the reason if it fails. */
  const ask = (quietly: boolean) =>
    new Promise<unknown>(settle => {
      // Nobody looks any more, and the user may have been signed out.
      if (destroyRef.destroyed) return settle(undefined);
      leave();
      isPending.set(true);
      error.set(undefined);
      const current = untracked(key);
      if (current !== asked) {
        isKnown = false;
        value.set(undefined);
      }
      asked = current;
      if (current === null || current === undefined) return settle(undefined);
      let failure: unknown;
      const answers = defer(() => request(current)).pipe(finalize(() => settle(failure)));
      const load = answers.subscribe({
        next: take,
        error: reason => fail((failure = reason), quietly),
        complete: () => isPending.set(false),
      });
      leave = () => load.unsubscribe();
    });
  const cancel = () => {
    leave();
    isPending.set(false);
  };
  const reload = async () => void (await ask(false));
  const refresh: Loaded<T>['refresh'] = async change => {
    if (change) show(change(value()));
    await ask(true);
  };
  const follow = (change?: RowChange) => {
    if (!change) return reload();
    const { row, now } = change;
    return refresh(shown => {
      if (row && Array.isArray(shown)) return changeRow(shown, change) as T;
      return row && now && isSame(shown, row) ? (now as T) : shown;
    });
  };

  const need: Loaded<T>['need'] = async ({ fresh } = { fresh: false }) => {
    if (value() !== undefined && !fresh) return value();
    const waiting = pageProvider.waiting();
    const failure = await ask(true);
    await waiting.close();
    if (failure === undefined) return value();
    // Of a refused token the user has heard.
    if (!isSessionRefused(failure)) await pageProvider.showError(failure);
    return undefined;
  };

  effect(() => {
    if (key() !== asked) void untracked(reload);
  });
  // What has failed may work by now: the connection is back, for example.
  const retry = () => error() !== undefined && void refresh();
  nav?.loads.add(follow);
  nav?.returns.add(retry);
  destroyRef.onDestroy(() => {
    nav?.loads.delete(follow);
    nav?.returns.delete(retry);
    leave();
  });
  return { value: value.asReadonly(), isLoading, isAsked, error: error.asReadonly(), reload, refresh, need, cancel };
}
