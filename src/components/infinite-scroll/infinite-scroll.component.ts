import type { HttpResponse } from '@angular/common/http';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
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
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { type Observable, Subscription, combineLatest, filter, finalize, map } from 'rxjs';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { ApiProvider } from '@/providers/api.provider';
import { EventProvider } from '@/providers/event.provider';
import { PageProvider, getErrorCode, getErrorMessage } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { Empty } from '../empty/empty.component';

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
  imports: [Empty, IonButton, IonIcon, IonSpinner, TextPipe],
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
  readonly emptySearch = input(t('common.empty_search'));

  /** Adds the `id_portal` of the session's portal, unless the parameters have one. */
  readonly portal = input(true);
  /** Shows the rows of last time until the fresh ones arrive. */
  readonly cache = input(true);
  /** Shows that the first rows are on their way. */
  readonly showSpinner = input(true);
  readonly showLoaderOnSearch = input(true);
  readonly showEndOfTheListing = input(true);
  /** The end at which further rows are loaded. */
  readonly position = input<'top' | 'bottom'>('bottom');

  readonly state = computed<'loading' | 'failed' | 'empty' | 'filled'>(() => {
    if (this.rows().length) return 'filled';
    if (this.failed()) return 'failed';
    return this.answered() && !this.asked() ? 'empty' : 'loading';
  });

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
  protected readonly problem = signal('');

  private readonly answered = signal(false);
  /** How many pages the rows come from, and how many there are. */
  private readonly pages = signal(0);
  private readonly totalPages = signal(0);
  private readonly query = computed(() => JSON.stringify(this.params() || {}));
  /** The query that the rows answer. */
  private readonly shown = signal('');
  private readonly edge = viewChild.required<ElementRef<Element>>('edge');

  private readonly client = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly nav = inject(Nav);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private requests = new Subscription();
  private opened?: string | null;
  /** Where the second page begins. */
  private second?: T;

  constructor() {
    effect(() => {
      const api = this.api();
      this.query();
      untracked(() => (api === this.opened ? this.load() : this.open(api)));
    });

    // The top is in sight when the page opens: there further rows wait until the user comes back to it.
    let away = false;
    const observer = new IntersectionObserver(changes => {
      for (const { isIntersecting } of changes) {
        if (isIntersecting && (away || this.position() === 'bottom' || this.isInSight())) this.loadMore();
        away = !isIntersecting;
      }
    });
    // The observer tells of a change only: after each page it looks anew whether the end is still near.
    afterRenderEffect(() => {
      const edge = this.edge().nativeElement;
      this.rows();
      observer.unobserve(edge);
      if (this.more()) observer.observe(edge);
    });

    const reload = () => this.reload();
    this.nav.loads.add(reload);
    const unsubscribe = inject(EventProvider).subscribe('InfiniteScroll:reload', page => {
      if (!page || page === this.nav.element) void this.reload();
    });
    inject(DestroyRef).onDestroy(() => {
      this.nav.loads.delete(reload);
      observer.disconnect();
      unsubscribe();
      this.requests.unsubscribe();
    });
  }

  /** Asks the platform for the rows again; those that there are stay until then. Settles with the answer. */
  reload(): Promise<void> {
    const api = this.api();
    if (api) void this.client.clearCacheGroup(api).catch(console.warn);
    return new Promise(settle => this.load(1, { settle }));
  }

  /** The same without the user's asking: a failure disturbs nobody. */
  refresh(): void {
    this.load(1, { unasked: true });
  }

  protected loadMore() {
    if (this.more() && !this.asked() && this.failed() !== 1) this.load(this.pages() + 1);
  }

  private open(api?: string | null) {
    this.opened = api;
    if (this.rows().length) this.rows.set([]);
    this.answered.set(false);
    this.pages.set(0);
    this.totalPages.set(0);
    this.load(1, { cached: this.cache() });
  }

  protected load(first = 1, { cached = false, unasked = false, settle = () => {} } = {}) {
    const api = this.api();
    const query = this.query();
    if (first === 1) {
      // Answers to earlier parameters, and those from before a reload, have no place in this list.
      this.requests.unsubscribe();
      this.requests = new Subscription();
    }
    if (!api) return settle();
    this.asked.set(first);
    this.failed.set(0);
    // The same list comes back as long as it was: the user stays where they are in it.
    const count = first === 1 && query === this.shown() ? Math.max(1, this.pages()) : 1;
    const pages = Array.from({ length: count }, (_, i) => this.request(api, first + i, cached));
    let answered = false;
    this.requests.add(
      combineLatest(pages)
        .pipe(finalize(settle))
        .subscribe({
          next: answers => {
            if (first > 1 && this.position() === 'top') void this.keepPlace();
            const isOther = query !== this.shown() && this.rows().length;
            if (isOther && this.element.getBoundingClientRect().top < 0) this.element.scrollIntoView();
            this.shown.set(query);
            this.take(answers, first, answered);
            answered = true;
            this.answered.set(true);
            if (this.asked() === first) this.asked.set(0);
          },
          error: error => {
            if (this.asked() === first) this.asked.set(0);
            if (!answered) this.failed.set(first);
            this.problem.set(getErrorMessage(error));
            if (!unasked || getErrorCode(error) === 401) void this.pageProvider.showError(error);
          },
        }),
    );
  }

  /** Puts the rows of some pages in their place. The fresh first page takes the stored one's and leaves those after it. */
  private take(answers: HttpResponse<T[]>[], first: number, isFresh: boolean) {
    const rows = answers.flatMap(({ body }) => body ?? []);
    const filled = answers.filter(({ body }) => body?.length).length;
    const before = this.rows();
    const later = isFresh && rows.length ? before.indexOf(this.second!) : -1;
    if (first === 2) this.second = rows[0];
    this.rows.set([...(first > 1 ? before : []), ...rows, ...(later < 0 ? [] : before.slice(later))]);
    if (later < 0) this.pages.set(first - 1 + filled);
    const total = Number(answers.at(-1)!.headers.get('pagination-total-pages')) || Infinity;
    this.totalPages.set(filled < answers.length ? this.pages() : total);
  }

  /** Whether the whole list is in sight: then nobody can scroll away from its end and come back. */
  private isInSight() {
    const { top, bottom } = this.element.getBoundingClientRect();
    return top >= 0 && bottom <= innerHeight;
  }

  /** Older rows come in above the ones that the user reads: these stay where they are. */
  private async keepPlace() {
    const scroller = await this.element.closest('ion-content')?.getScrollElement();
    if (!scroller) return;
    const fromEnd = scroller.scrollHeight - scroller.scrollTop;
    afterNextRender(() => (scroller.scrollTop = scroller.scrollHeight - fromEnd), { injector: this.injector });
  }

  private request(api: string, page: number, cached: boolean): Observable<HttpResponse<T[]>> {
    const params: Record<string, unknown> = { ...this.params(), page };
    if (this.portal() && !params['id_portal']) params['id_portal'] = this.session.idPortal();
    const whole = { observe: 'response' } as const;
    if (!cached) return this.client.get<T[]>(api, params, whole);
    return this.client.getWithCache<T[]>(api, params, whole).pipe(
      // That there was nothing last time is no reason to say so now.
      filter(({ stored, value }) => !stored || !!value.body?.length),
      map(({ value }) => value),
    );
  }
}
