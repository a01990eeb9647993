import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Nav } from '@/app/nav';
import type { Portal, User } from '@/app/records';
import { CacheProvider } from '@/providers/cache.provider';
import { EventProvider } from '@/providers/event.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { InfiniteScroll } from './infinite-scroll.component';

@Component({
  imports: [InfiniteScroll],
  template: `<q-infinite-scroll api="faq" [params]="params()" [position]="position()" [(rows)]="rows" />`,
})
class Page {
  readonly params = signal<object>({ name: '' });
  readonly position = signal<'top' | 'bottom'>('bottom');
  readonly rows = signal<string[]>([]);
  readonly list = viewChild.required(InfiniteScroll);
}

describe('a list loaded page by page', () => {
  const showError = vi.fn();
  const element = document.createElement('div');
  let http: HttpTestingController;
  /** Tells the list that the user has come near its end. */
  let scrollToEnd: (changes?: boolean[]) => void;

  beforeEach(async () => {
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        constructor(see: (entries: object[]) => void) {
          scrollToEnd = (changes = [false, true]) => see(changes.map(isIntersecting => ({ isIntersecting })));
        }
        observe() {}
        unobserve() {}
        disconnect() {}
      },
    );
    showError.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: Nav, useValue: { element, loads: new Set() } },
        { provide: PageProvider, useValue: { showError } },
      ],
    });
    http = TestBed.inject(HttpTestingController);
    await TestBed.inject(CacheProvider).clear();
  });
  afterEach(() => {
    http.verify();
    vi.useRealTimers();
  });

  function open() {
    const fixture = TestBed.createComponent(Page);
    fixture.detectChanges();
    const { rows, list, params, position } = fixture.componentInstance;
    return { fixture, rows, params, position, state: () => list().state() };
  }

  const asked = (query: string) => vi.waitFor(() => http.expectOne(`/v1/faq?${query}`));
  async function answer(query: string, rows: string[] | null, pages?: number) {
    const headers = pages ? { 'pagination-total-pages': String(pages) } : undefined;
    (await asked(query)).flush(rows, rows ? { headers } : { status: 204, statusText: '' });
  }

  it('shows the rows of last time until the fresh ones come, and keeps the pages after them', async () => {
    const last = open();
    await answer('name=&page=1', ['old'], 2);
    last.fixture.destroy();

    const { rows } = open();
    await vi.waitFor(() => expect(rows()).toEqual(['old']));
    scrollToEnd();
    await answer('name=&page=2', ['second'], 2);
    await answer('name=&page=1', ['new'], 2);
    expect(rows()).toEqual(['new', 'second']);
  });

  it.each([
    ['no content', null],
    ['an empty list', []],
  ])('takes %s for no records, but only once the platform says so', async (_, none) => {
    const last = open();
    expect(last.state()).toBe('loading');
    await answer('name=&page=1', none);
    expect(last.state()).toBe('empty');
    last.fixture.destroy();

    const { state } = open();
    const request = await asked('name=&page=1');
    expect(state()).toBe('loading');
    request.flush(['new']);
    expect(state()).toBe('filled');
  });

  it('goes on to the last page, or to the first empty one where their number is unknown', async () => {
    const { rows } = open();
    await answer('name=&page=1', ['a']);
    scrollToEnd();
    scrollToEnd();
    await answer('name=&page=2', ['b']);
    scrollToEnd();
    await answer('name=&page=3', null);
    scrollToEnd();
    expect(rows()).toEqual(['a', 'b']);

    TestBed.inject(EventProvider).publish('InfiniteScroll:reload');
    await answer('name=&page=1', ['a'], 1);
    scrollToEnd();
  });

  it('loads older rows above the others only when the user comes back to them', async () => {
    const { fixture, position, rows } = open();
    position.set('top');
    fixture.detectChanges();
    await answer('name=&page=1', ['b'], 2);
    scrollToEnd([true]);
    http.expectNone(() => true);
    scrollToEnd();
    await answer('name=&page=2', ['a'], 2);
    expect(rows()).toEqual(['b', 'a']);
  });

  it('searches once the user pauses, and drops the answers to earlier searches', async () => {
    const { fixture, params, rows } = open();
    await answer('name=&page=1', ['a', 'b'], 2);
    scrollToEnd();
    const late = await asked('name=&page=2');

    vi.useFakeTimers();
    const type = (name: string) => {
      params.set({ name });
      fixture.detectChanges();
      vi.advanceTimersByTime(600);
    };
    ['x', 'xy', 'xyz'].forEach(type);
    expect(rows()).toEqual(['a', 'b']);
    vi.advanceTimersByTime(100);
    const search = http.expectOne('/v1/faq?name=xyz&page=1');
    expect(late.cancelled).toBe(true);

    ['xyzw', 'xyz'].forEach(type);
    vi.advanceTimersByTime(100);
    search.flush(['c']);
    expect(rows()).toEqual(['c']);
  });

  it('tells of a failure and asks for the same page again', async () => {
    const { fixture, rows, state } = open();
    const retry = () => {
      fixture.detectChanges();
      (fixture.nativeElement as HTMLElement).querySelector('ion-button')!.click();
    };
    (await asked('name=&page=1')).error(new ProgressEvent('error'));
    expect(state()).toBe('failed');
    scrollToEnd();
    retry();
    expect(state()).toBe('loading');
    await answer('name=&page=1', ['a'], 2);

    scrollToEnd();
    (await asked('name=&page=2')).error(new ProgressEvent('error'));
    expect(rows()).toEqual(['a']);
    retry();
    await answer('name=&page=2', ['b'], 2);
    expect(rows()).toEqual(['a', 'b']);
    expect(showError).toHaveBeenCalledTimes(2);
  });

  it('loads anew when every list does or those of its page, without the answers from before', async () => {
    const { rows } = open();
    const events = TestBed.inject(EventProvider);
    const late = await asked('name=&page=1');
    events.publish('InfiniteScroll:reload', document.createElement('div'));
    expect(late.cancelled).toBe(false);

    for (const page of [element, undefined]) {
      events.publish('InfiniteScroll:reload', page);
      expect(rows()).toEqual([]);
      await answer('name=&page=1', ['new'], 1);
      expect(rows()).toEqual(['new']);
    }
    expect(late.cancelled).toBe(true);
  });

  it("asks for the session's portal, unless the page names another", async () => {
    await TestBed.inject(SessionProvider).registerUser({} as User);
    await TestBed.inject(SessionProvider).registerPortal({ id_portal: 7 } as Portal);
    const { fixture, params } = open();
    await asked('name=&page=1&id_portal=7');
    vi.useFakeTimers();
    params.set({ id_portal: 8 });
    fixture.detectChanges();
    vi.advanceTimersByTime(700);
    http.expectOne('/v1/faq?id_portal=8&page=1');
  });
});
