import type { HttpResponse } from '@angular/common/http';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  EnvironmentInjector,
  afterNextRender,
  afterRenderEffect,
  computed,
  effect,
  inject,
  input,
  model,
  signal,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { type Observable, Subscription, filter, finalize, map } from 'rxjs';
import { onReturn } from '@/app/awake';
import { Nav, type RowChange } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { ApiProvider } from '@/providers/api.provider';
import { changeRow, isSame } from '@/providers/keep-same';
import { PageProvider, getErrorMessage, isSessionRefused } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { Empty } from '../empty/empty.component';
import { Pending } from '../pending/pending.component';

/**
 * A list that the platform answers page by page: it loads the rows, more of them as the user scrolls, and shows that
 * they are on their way, that there are none or that they could not be loaded. Most pages have it from `q-list-page`.
 * Where there is more to a page than its list, it stands in the page's `<ion-content>`, after a `<q-refresher />`:
 *
 *     <q-infinite-scroll
 *       api="provider-contract"
 *       [params]="{ name: search() }"
 *       [(rows)]="contracts"
 *       [search]="search()"
 *       [empty]="'modules.contract.index.empty' | t"
 *     >
 *       <q-list [data]="contracts()" [config]="config" (itemsAction)="open($event.row)" />
 *     </q-infinite-scroll>
 *
 * An element with the attribute `empty` stands in for the text of a list without records.
 */
@Component({
  selector: 'q-infinite-scroll',
  imports: [Empty, IonButton, IonIcon, IonSpinner, Pending, TextPipe],
  templateUrl: './infinite-scroll.component.html',
  styleUrl: './infinite-scroll.component.css',
  host: { '[class.top]': `position() === 'top'` },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InfiniteScroll<T> {
  /** The list's path. Nothing is loaded before there is one. */
  readonly api = input.required<string | null | undefined>();
  /** The query's parameters. A change of their content loads the list anew, at once: it is the search bar that waits. */
  readonly params = input<object | null>();
  /** All rows loaded so far, in a signal of the page's own. Further rows join what the page has made of it. */
  readonly rows = model<T[]>([]);

  /** What the user searches, to tell a search without a result from a list without records. */
  readonly search = input('');
  readonly empty = input(t('common.empty'));
  readonly emptyIcon = input('happy');
  /** Whether the page shows any of the rows: it may leave out what it has no place for. */
  readonly shows = input(true);

  readonly showEndOfTheListing = input(true);
  /** The end at which further rows are loaded. */
  readonly position = input<'top' | 'bottom'>('bottom');

  readonly state = computed<'loading' | 'failed' | 'empty' | 'filled'>(() => {
    if (this.rows().length && (this.shows() || this.more())) return 'filled';
    if (this.failed()) return 'failed';
    return this.answered() && !this.asked() ? 'empty' : 'loading';
  });

  /** How many pages the rows come from. */
  protected readonly pages = computed(() => this.starts().length);
  /** Whether there are further pages. */
  protected readonly more = computed(() => this.pages() < this.totalPages());
  /** Whether the last page of several is in. */
  protected readonly ended = computed(() => !this.more() && this.pages() > 1);
  /** Whether other parameters are being loaded while the rows of the earlier ones are still shown. */
  protected readonly searching = computed(
    () => this.asked() === 1 && this.state() === 'filled' && this.query() !== this.shown(),
  );
  /** The number of the page that is on its way, and of the one that could not be loaded. */
  protected readonly asked = signal(0);
  protected readonly failed = signal(0);
  private readonly error = signal<unknown>(undefined);
  protected readonly problem = computed(() => getErrorMessage(this.error()));
  /** What stands in for the rows when none could be loaded. */
  protected readonly none = { isLoading: signal(false), error: this.error, reload: () => this.load() };
  /** Whether rows that are there could not be brought up to date. */
  protected readonly isBehind = computed(() => this.failed() > 0 && this.failed() <= this.pages());
  /** The pages to be asked for again when the user comes to them, and where they lie in the list. */
  protected readonly outdated = computed(() => {
    const per = 100 / this.rows().length;
    return this.old().map(page => {
      const [start = 0, end = this.rows().length] = this.starts().slice(page - 1);
      const inset = [`${start * per}%`, `${100 - end * per}%`];
      return { page, inset: (this.position() === 'top' ? inset.toReversed() : inset).join(' ') };
    });
  });

  private readonly answered = signal(false);
  /** Where each page begins in the rows. */
  private readonly starts = signal<number[]>([]);
  private readonly totalPages = signal(0);
  /** The numbers of the pages that have not come anew since the first one has been asked for again. */
  private readonly old = signal<number[]>([]);
  private readonly query = computed(() => JSON.stringify(this.params() || {}));
  /** The query that the rows answer. */
  private readonly shown = signal('');
  private readonly edge = viewChild.required<ElementRef<Element>>('edge');
  private readonly strips = viewChildren<ElementRef<Element>>('strip');

  private readonly client = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly nav = inject(Nav);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** What is to be done after the next rendering is done even if the list has gone by then. */
  private readonly injector = inject(EnvironmentInjector);
  private requests = new Subscription();
  private opened?: string | null;

  constructor() {
    effect(() => {
      const api = this.api();
      this.query();
      untracked(() => (api === this.opened ? this.load() : this.open(api)));
    });

    // Where further rows come in at the top, that is in sight when the page opens: they wait until the user has left it
    // and comes back.
    let away = false;
    const observer = new IntersectionObserver(changes => {
      for (const { isIntersecting, target } of changes) {
        const { page } = (target as HTMLElement).dataset;
        const isAwaited = page || away || this.position() === 'bottom' || this.isInSight();
        if (isIntersecting && isAwaited) this.loadNext(Number(page ?? this.pages() + 1));
        if (!page) away = !isIntersecting;
      }
    });
    // The observer tells of a change only: after each page it looks anew what is in sight.
    afterRenderEffect(() => {
      this.rows();
      observer.disconnect();
      for (const { nativeElement } of this.strips()) observer.observe(nativeElement);
      if (this.more()) observer.observe(this.edge().nativeElement);
    });

    onReturn(() => !this.asked() && this.refresh());
    const reload = (change?: RowChange) => this.reload(change);
    this.nav.loads.add(reload);
    inject(DestroyRef).onDestroy(() => {
      this.nav.loads.delete(reload);
      observer.disconnect();
      this.requests.unsubscribe();
    });
  }

  /**
   * Asks the platform for the first rows again, and for the others when the user comes to them; those that there are stay
   * until then, but for one that has changed or is new. After a change a failure interrupts nobody: it would read as if the
   * change had failed, and the list offers to try again. Settles with the first answer.
   */
  reload(change?: RowChange): Promise<void> {
    const api = this.api();
    if (api) void this.client.clearCacheGroup(api).catch(console.warn);
    if (change) this.rows.update(rows => changeRow(rows, change));
    return new Promise(settle => this.load(1, { settle, changed: !!change }));
  }

  /** The same without the user's asking: where there are rows, nothing tells of a failure. */
  refresh(): void {
    this.load(1, { unasked: true });
  }

  /** Loads a page that the user has come to: one at a time, and none as long as the user has to try again. */
  private loadNext(page: number) {
    const isWanted = page > this.pages() ? this.more() : this.old().includes(page);
    if (isWanted && !this.asked() && !this.isBehind()) this.load(page, { unasked: page <= this.pages() });
  }

  private open(api?: string | null) {
    this.opened = api;
    if (this.rows().length) this.rows.set([]);
    this.answered.set(false);
    this.starts.set([]);
    this.totalPages.set(0);
    this.load(1, { cached: true });
  }

  protected load(page = 1, { cached = false, changed = false, unasked = false, settle = () => {} } = {}) {
    const api = this.api();
    const query = this.query();
    if (page === 1) {
      // Answers to earlier parameters, and those from before a reload, have no place in this list.
      this.requests.unsubscribe();
      this.requests = new Subscription();
      this.old.set(this.starts().map((_, i) => i + 1));
    }
    if (!api) return settle();
    const failed = this.failed();
    this.asked.set(page);
    this.failed.set(0);
    let answered = false;
    this.requests.add(
      this.request(api, page, cached)
        .pipe(finalize(settle))
        .subscribe({
          next: answer => {
            if (page > 1) void this.keepPlace();
            if (query !== this.shown()) this.startOver(query);
            this.put(page, answer);
            answered = true;
            this.answered.set(true);
            // Where it is unknown whether there are further pages, they wait for the fresh rows, to be compared with them.
            if (this.asked() === page && this.totalPages() < Infinity) this.asked.set(0);
          },
          complete: () => this.asked() === page && this.asked.set(0),
          error: error => {
            if (this.asked() === page) this.asked.set(0);
            // Nobody has asked for it: the rows stay, and so does the button that tries another page again.
            const isQuiet = unasked && !!this.rows().length;
            if (!answered) this.failed.set(isQuiet ? failed : page);
            // With the rows of last time the user may be at the end already: the observer has to look anew.
            else this.rows.update(rows => [...rows]);
            this.error.set(error);
            // The list itself says why there are no rows, or no further ones; above those of another query maybe out of sight.
            const isOther = this.isBehind() && query !== this.shown();
            if (isSessionRefused(error)) void this.pageProvider.showError(error);
            else if (!changed && !isQuiet && (answered || isOther)) void this.pageProvider.showOutdated(error);
          },
        }),
    );
  }

  /** The first answer to other parameters takes the place of all rows. */
  private startOver(query: string) {
    if (this.rows().length && this.element.getBoundingClientRect().top < 0) this.element.scrollIntoView();
    this.shown.set(query);
    this.starts.set([]);
    this.old.set([]);
    this.rows.set([]);
  }

  /** Puts the rows of a page in their place. Those of the later pages stay, and go on where it ends now. */
  private put(page: number, { body, headers }: HttpResponse<T[]>) {
    const rows = this.rows();
    const starts = this.starts();
    // A new row may stand in a list that had none.
    const start = page === 1 ? 0 : (starts[page - 1] ?? rows.length);
    const known = Number(headers.get('pagination-total-pages'));
    // Some lists come whole, whatever page is asked for.
    const isRepeated = !known && page > 1 && isSame(body, rows.slice(starts[page - 2], start));
    const fresh = (!isRepeated && body) || [];
    const total = fresh.length ? known || Infinity : page - 1;
    const later = starts.slice(page, total);
    const next = later[0] ?? rows.length;
    const end = later.length ? find(fresh.at(-1), rows, next - 1, next - start) + 1 : rows.length;
    const moved = later.map(place => place - next + start + fresh.length);
    this.starts.set([...starts.slice(0, page - 1), start, ...moved].slice(0, total));
    this.totalPages.set(total);
    this.old.update(old => old.filter(other => other !== page && other <= total));
    this.rows.set([...rows.slice(0, start), ...fresh, ...rows.slice(end)]);
  }

  /** Whether the whole list is in sight: then nobody can scroll away from its end and come back. */
  private isInSight() {
    const { top, bottom } = this.element.getBoundingClientRect();
    return top >= 0 && bottom <= innerHeight;
  }

  /** Older rows, and those that join a group, come in above the ones that the user reads: these stay where they are. */
  private async keepPlace() {
    const scroller = await this.element.closest('ion-content')?.getScrollElement();
    if (!scroller) return;
    const fromEnd = scroller.scrollHeight - scroller.scrollTop;
    const topOf = (element: Element) => element.getBoundingClientRect().top;
    const read = [...this.element.querySelectorAll('q-list-row')].findLast(row => topOf(row) < innerHeight / 2);
    // Else the browser may have kept it in place by the time `keep` does: the list would move twice as far.
    if (read) scroller.style.overflowAnchor = 'none';
    // Within the list: the user may go on scrolling meanwhile.
    const place = () => (read?.isConnected ? topOf(read) - topOf(this.element) : 0);
    const before = place();
    const keep = () => {
      const moved = place() - before;
      if (this.position() === 'top') scroller.scrollTop = scroller.scrollHeight - fromEnd;
      // On an iPhone each change here stops a list that the user has set going.
      else if (read?.isConnected && Math.abs(moved) > 1) scroller.scrollTop += moved;
      scroller.style.overflowAnchor = '';
    };
    afterNextRender(keep, { injector: this.injector });
  }

  private request(api: string, page: number, cached: boolean): Observable<HttpResponse<T[]>> {
    const params: Record<string, unknown> = { ...this.params(), page };
    params['id_portal'] ||= this.session.idPortal();
    const whole = { observe: 'response' } as const;
    if (!cached) return this.client.get<T[]>(api, params, whole);
    // The rows of last time show until the fresh ones arrive.
    return this.client.getWithCache<T[]>(api, params, whole).pipe(
      // That there was nothing last time is no reason to say so now.
      filter(({ stored, value }) => !stored || !!value.body?.length),
      map(({ value }) => value),
    );
  }
}

/** Where a row lies: near the place where it was, since others may have come or gone before it. */
function find<T>(row: T, rows: T[], place: number, reach: number) {
  for (let by = 0; by < reach; by++)
    for (const near of [place + by, place - by]) if (isSame(rows[near], row)) return near;
  return place;
}
