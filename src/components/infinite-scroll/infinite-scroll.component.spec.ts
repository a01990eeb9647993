import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Nav } from '@/app/nav';
import type { Portal, User } from '@/app/records';
import { CacheProvider } from '@/providers/cache.provider';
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
  const tell = { showError: vi.fn(), showOutdated: vi.fn() };
  const loads = new Set<(change?: unknown) => Promise<unknown>>();
  const returns = new Set<() => unknown>();
  const reload = (row?: unknown, now?: unknown) =>
    void loads.forEach(load => void load(row || now ? { row, now } : undefined));
  let http: HttpTestingController;
  /** Tells the list that the user has come near its end, or to one of its pages. */
  let scrollToEnd: (changes?: boolean[], page?: number) => void;
  const comeTo = (page: number) => scrollToEnd([true], page);

  beforeEach(async () => {
    vi.stubGlobal(
      'IntersectionObserver',
      class {
        constructor(see: (entries: object[]) => void) {
          scrollToEnd = (changes = [false, true], page) =>
            see(changes.map(isIntersecting => ({ isIntersecting, target: { dataset: { page } } })));
        }
        observe() {}
        unobserve() {}
        disconnect() {}
      },
    );
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: Nav, useValue: { loads, returns } },
        { provide: PageProvider, useValue: tell },
      ],
    });
    http = TestBed.inject(HttpTestingController);
    await TestBed.inject(CacheProvider).clear();
  });
  afterEach(() => http.verify());

  function open() {
    const fixture = TestBed.createComponent(Page);
    fixture.detectChanges();
    const { rows, list, params, position } = fixture.componentInstance;
    return { fixture, rows, params, position, state: () => list().state() };
  }

  const asked = (query: string) => vi.waitFor(() => http.expectOne(`/v1/faq?${query}`));
  /** An answer is heard once the phone's store has been read. */
  const heard = () => TestBed.inject(CacheProvider).get('');
  async function answer(query: string, rows: string[] | null, pages?: number) {
    const headers = pages ? { 'pagination-total-pages': String(pages) } : undefined;
    (await asked(query)).flush(rows, rows ? { headers } : { status: 204, statusText: '' });
    await heard();
  }

  it('shows the rows of last time until the fresh ones come, and keeps the pages after them', async () => {
    const last = open();
    await answer('name=&page=1', ['old'], 2);
    last.fixture.destroy();

    const offline = open();
    (await asked('name=&page=1')).error(new ProgressEvent('error'));
    await vi.waitFor(() => expect(tell.showOutdated).toHaveBeenCalledOnce());
    expect(offline.rows()).toEqual(['old']);
    offline.fixture.destroy();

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
    await heard();
    expect(state()).toBe('filled');
  });

  it.each([
    ['empty one', null],
    ['one that repeats the last', ['b']],
  ])('goes on to the last page, or to the first %s where their number is unknown', async (_, end) => {
    const { fixture, rows } = open();
    await answer('name=&page=1', ['a']);
    scrollToEnd();
    scrollToEnd();
    await answer('name=&page=2', ['b']);
    scrollToEnd();
    await answer('name=&page=3', end);
    scrollToEnd();
    expect(rows()).toEqual(['a', 'b']);
    fixture.destroy();

    // The rows of last time can't tell whether the next page repeats them.
    const again = open();
    await asked('name=&page=1');
    await vi.waitFor(() => expect(again.rows()).toEqual(['a']));
    scrollToEnd();
    http.expectNone(() => true);
  });

  it('loads older rows above the others when the user comes back to them, or sees all the others', async () => {
    const { fixture, position, rows } = open();
    position.set('top');
    fixture.detectChanges();
    await answer('name=&page=1', ['c'], 3);
    const place = vi.spyOn(fixture.nativeElement.firstChild as Element, 'getBoundingClientRect');
    place.mockReturnValue({ top: 50, bottom: innerHeight } as DOMRect);
    scrollToEnd([true]);
    await answer('name=&page=2', ['b'], 3);
    place.mockReturnValue({ top: 50, bottom: innerHeight + 1 } as DOMRect);
    scrollToEnd([true]);
    http.expectNone(() => true);
    scrollToEnd();
    await answer('name=&page=3', ['a'], 3);
    expect(rows()).toEqual(['c', 'b', 'a']);
  });

  it('keeps its rows until the answer to other parameters is there, and drops the answers to earlier ones', async () => {
    const { fixture, params, rows } = open();
    const search = (name: string) => {
      params.set({ name });
      fixture.detectChanges();
      return asked(`name=${name}&page=1`);
    };
    await answer('name=&page=1', ['a', 'b'], 3);
    scrollToEnd();
    await answer('name=&page=2', ['c'], 3);
    scrollToEnd();
    const late = [await asked('name=&page=3'), await search('x')];
    const last = await search('xy');
    expect(late.map(({ cancelled }) => cancelled)).toEqual([true, true]);
    expect(rows()).toEqual(['a', 'b', 'c']);
    last.flush(['d'], { headers: { 'pagination-total-pages': '2' } });
    expect(rows()).toEqual(['d']);
    // The second page is wanted once the user comes to it, as in any list.
    fixture.detectChanges();
    expect((fixture.nativeElement as HTMLElement).querySelector('.strip')).toBeNull();
  });

  it('adds further rows to what the page has made of those before', async () => {
    const { fixture, rows, state } = open();
    await answer('name=&page=1', ['a', 'b'], 3);
    rows.set(['B']);
    fixture.detectChanges();
    scrollToEnd();
    await answer('name=&page=2', ['c'], 3);
    expect(rows()).toEqual(['B', 'c']);
    rows.set([]);
    fixture.detectChanges();
    scrollToEnd();
    await answer('name=&page=3', [], 3);
    expect(state()).toBe('empty');
  });

  it('tells of a failure and asks for the same page again', async () => {
    const { fixture, rows, state } = open();
    const button = () => {
      fixture.detectChanges();
      return (fixture.nativeElement as HTMLElement).querySelector('ion-button');
    };
    const retry = () => button()!.click();
    (await asked('name=&page=1')).error(new ProgressEvent('error'));
    await heard();
    expect(state()).toBe('failed');
    scrollToEnd();
    retry();
    expect(state()).toBe('loading');
    await answer('name=&page=1', ['a'], 2);

    scrollToEnd();
    (await asked('name=&page=2')).error(new ProgressEvent('error'));
    expect(rows()).toEqual(['a']);
    // Who comes back without a connection can still try again.
    returns.forEach(look => look());
    (await asked('name=&page=1')).error(new ProgressEvent('error'));
    retry();
    await answer('name=&page=2', ['b'], 2);
    expect(rows()).toEqual(['a', 'b']);
    // Who only comes back to the rows has not asked for others.
    returns.forEach(look => look());
    (await asked('name=&page=1')).error(new ProgressEvent('error'));
    comeTo(1);
    (await asked('name=&page=1')).error(new ProgressEvent('error'));
    expect(button()).toBeNull();
    reload();
    (await asked('name=&page=1')).error(new ProgressEvent('error'));
    expect(rows()).toEqual(['a', 'b']);
    expect(button()).not.toBeNull();
    expect(tell.showOutdated).not.toHaveBeenCalled();
    expect(tell.showError).not.toHaveBeenCalled();
  });

  it('says in passing that its rows are not those of a search that has failed', async () => {
    const { fixture, params } = open();
    const fail = async (name: string, status = 500) => {
      (await asked(`name=${name}&page=1`)).flush(null, { status, statusText: 'No' });
      await fixture.whenStable();
    };
    await answer('name=&page=1', ['a', 'b'], 1);
    params.set({ name: 'x' });
    await fail('x');
    expect(tell.showOutdated).toHaveBeenCalledOnce();
    returns.forEach(look => look());
    await fail('x');
    reload('a');
    await fail('x');
    params.set({ name: 'y' });
    await fail('y', 401);
    expect(tell.showOutdated).toHaveBeenCalledOnce();
    expect(tell.showError).toHaveBeenCalledOnce();
  });

  it('offers to try again also at the end of older rows, where further ones are missing', async () => {
    const { fixture } = open();
    await answer('name=&page=1', ['a'], 2);
    reload();
    (await asked('name=&page=1')).error(new ProgressEvent('error'));
    fixture.detectChanges();
    expect((fixture.nativeElement as HTMLElement).querySelectorAll('ion-button')).toHaveLength(2);
  });

  it.each<[string, string[][], string[], string[]]>([
    ['has changed', [['a', 'b'], ['C', 'd'], ['e']], ['a', 'b', 'c', 'd', 'e'], ['a', 'b', 'C', 'd', 'e']],
    [
      'has gone',
      [
        ['a', 'b'],
        ['d', 'e'],
      ],
      ['a', 'b', 'c', 'd', 'e'],
      ['a', 'b', 'd', 'e'],
    ],
    [
      'is new',
      [
        ['n', 'a'],
        ['b', 'c'],
        ['d', 'e'],
      ],
      ['n', 'a', 'b', 'c', 'd', 'e'],
      ['n', 'a', 'b', 'c', 'd', 'e'],
    ],
  ])('loads the first page anew when a row %s, and each other when the user comes to it', async (_, now, ...shown) => {
    const { fixture, rows } = open();
    for (const [i, page] of [['a', 'b'], ['c', 'd'], ['e']].entries()) {
      if (i) scrollToEnd();
      await answer(`name=&page=${i + 1}`, page, 3);
    }
    reload();
    comeTo(2);
    await answer('name=&page=1', now[0]!, now.length);
    expect(rows()).toEqual(shown[0]);
    fixture.detectChanges();
    comeTo(2);
    await answer('name=&page=2', now[1]!, now.length);
    expect(rows()).toEqual(shown[1]);
  });

  it('shows at once that a row has changed, gone or come, and drops what was on its way before', async () => {
    const { rows, state } = open();
    const late = await asked('name=&page=1');
    reload();
    expect(late.cancelled).toBe(true);
    await answer('name=&page=1', ['a', 'b'], 1);
    reload('a');
    expect(rows()).toEqual(['b']);
    (await asked('name=&page=1')).error(new ProgressEvent('error'));
    reload('b', 'c');
    expect(rows()).toEqual(['c']);
    (await asked('name=&page=1')).error(new ProgressEvent('error'));
    expect(rows()).toEqual(['c']);
    expect(tell.showOutdated).not.toHaveBeenCalled();
    reload('c');
    expect(state()).toBe('loading');
    await answer('name=&page=1', null);
    expect(state()).toBe('empty');
    reload(undefined, 'd');
    expect(rows()).toEqual(['d']);
    await answer('name=&page=1', ['d']);
    expect(rows()).toEqual(['d']);
  });

  it('leaves the place to the browser again once it has kept it, also when the list has gone meanwhile', async () => {
    const { fixture } = open();
    const scroller = document.createElement('div');
    const found = Promise.resolve(scroller);
    const content = Object.assign(document.createElement('ion-content'), { getScrollElement: () => found });
    const list = (fixture.nativeElement as HTMLElement).firstElementChild!;
    list.replaceWith(content);
    content.append(list);
    list.append(document.createElement('q-list-row'));
    await answer('name=&page=1', ['a'], 2);
    scrollToEnd();
    (await asked('name=&page=2')).flush(['b']);
    await found;
    expect(scroller.style.overflowAnchor).toBe('none');
    fixture.destroy();
    await vi.waitFor(() => expect(scroller.style.overflowAnchor).toBe(''));
  });

  it("asks for the session's portal, unless the page names another", async () => {
    await TestBed.inject(SessionProvider).registerUser({} as User);
    await TestBed.inject(SessionProvider).registerPortal({ id_portal: 7 } as Portal);
    const { fixture, params } = open();
    await asked('name=&page=1&id_portal=7');
    params.set({ id_portal: 8 });
    fixture.detectChanges();
    await asked('id_portal=8&page=1');
  });
});
