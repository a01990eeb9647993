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
import { type Observable, Subscription, filter, finalize, map } from 'rxjs';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { ApiProvider } from '@/providers/api.provider';
import { EventProvider } from '@/providers/event.provider';
import { PageProvider, getErrorMessage } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { Empty } from '../empty/empty.component';

/** The pause after a change of parameters, in milliseconds. */
const SEARCH_PAUSE = 700;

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
  /** The query's parameters. A change of their content loads the list anew. */
  readonly params = input<object | null>();
  /** All rows loaded so far, in a signal of the page's own. */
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
    if (this.pages().some(rows => rows.length)) return 'filled';
    if (this.failed()) return 'failed';
    return this.pages().length && !this.asked() ? 'empty' : 'loading';
  });

  /** Whether there are further pages. */
  protected readonly more = computed(() => {
    const pages = this.pages();
    return !!pages.at(-1)?.length && pages.length < this.totalPages();
  });
  /** Whether the last page of several is in. */
  protected readonly ended = computed(() => !this.more() && !!this.pages()[1]?.length);
  /** Whether other parameters are waiting or being loaded while the rows of the earlier ones are still shown. */
  protected readonly searching = computed(() => this.paused() || (this.asked() === 1 && this.state() === 'filled'));
  /** The number of the page that is on its way, and of the one that could not be loaded. */
  protected readonly asked = signal(0);
  protected readonly failed = signal(0);
  protected readonly problem = signal('');
  protected readonly pages = signal<T[][]>([]);

  private readonly totalPages = signal(0);
  private readonly paused = signal(false);
  private readonly query = computed(() => JSON.stringify(this.params() || {}));
  private readonly edge = viewChild.required<ElementRef<Element>>('edge');

  private readonly client = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly nav = inject(Nav);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private requests = new Subscription();
  private loaded?: { api?: string | null; query: string };

  constructor() {
    effect(onCleanup => {
      const api = this.api();
      const query = this.query();
      untracked(() => {
        if (!this.loaded || api !== this.loaded.api) return this.start(this.cache());
        this.paused.set(query !== this.loaded.query);
        const timer = setTimeout(() => this.paused() && this.load(1), SEARCH_PAUSE);
        onCleanup(() => clearTimeout(timer));
      });
    });

    // The top is in sight when the page opens: there further rows wait until the user comes back to it.
    let away = false;
    const observer = new IntersectionObserver(changes => {
      for (const { isIntersecting } of changes) {
        if (isIntersecting && (away || this.position() === 'bottom')) this.loadMore();
        away = !isIntersecting;
      }
    });
    // The observer tells of a change only: after each page it looks anew whether the end is still near.
    afterRenderEffect(() => {
      const edge = this.edge().nativeElement;
      observer.unobserve(edge);
      if (this.pages().length) observer.observe(edge);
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

  /** Drops the rows and asks the platform for them again. Settles with the answer. */
  reload(): Promise<void> {
    const api = this.api();
    if (api) void this.client.clearCacheGroup(api).catch(console.warn);
    return new Promise(settle => this.start(false, settle));
  }

  protected loadMore() {
    if (this.more() && !this.asked() && this.failed() !== 1) this.load(this.pages().length + 1);
  }

  private start(cached: boolean, settle?: () => void) {
    this.show([]);
    this.load(1, cached, settle);
  }

  protected load(page: number, cached = false, settle = () => {}) {
    const api = this.api();
    if (page === 1) {
      // Answers to earlier parameters, and those from before a reload, have no place in this list.
      this.requests.unsubscribe();
      this.requests = new Subscription();
      this.loaded = { api, query: this.query() };
      this.paused.set(false);
    }
    if (!api) return settle();
    this.asked.set(page);
    this.failed.set(0);
    let answered = false;
    this.requests.add(
      this.request(api, page, cached)
        .pipe(finalize(settle))
        .subscribe({
          next: ({ body, headers }) => {
            // The fresh first page takes the stored one's place and leaves the pages after it.
            const anew = page === 1 && !answered;
            const pages = anew ? [] : [...this.pages()];
            if (anew && this.rows().length && this.element.getBoundingClientRect().top < 0)
              this.element.scrollIntoView();
            if (page > 1 && this.position() === 'top') void this.keepPlace();
            pages[page - 1] = body ?? [];
            answered = true;
            this.totalPages.set(Number(headers.get('pagination-total-pages')) || Infinity);
            this.show(pages[0].length ? pages : [[]]);
            if (this.asked() === page) this.asked.set(0);
          },
          error: error => {
            if (this.asked() === page) this.asked.set(0);
            if (!answered) this.failed.set(page);
            this.problem.set(getErrorMessage(error));
            void this.pageProvider.showError(error);
          },
        }),
    );
  }

  private show(pages: T[][]) {
    this.pages.set(pages);
    this.rows.set(pages.flat());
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
    if (this.portal() && !params['id_portal']) params['id_portal'] = this.session.current()?.portal?.id_portal;
    const whole = { observe: 'response' } as const;
    if (!cached) return this.client.get<T[]>(api, params, whole);
    return this.client.getWithCache<T[]>(api, params, whole).pipe(
      // That there was nothing last time is no reason to say so now.
      filter(({ stored, value }) => !stored || !!value.body?.length),
      map(({ value }) => value),
    );
  }
}
