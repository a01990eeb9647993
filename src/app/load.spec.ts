import { HttpErrorResponse } from '@angular/common/http';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { Answer } from '@/providers/cache.provider';
import { PageProvider } from '@/providers/page.provider';
import { load } from './load';
import { Nav } from './nav';

@Component({ template: '' })
class Page {
  readonly id = signal<number | undefined>(1);
  readonly asked: { id: number; answers: Subject<string[] | Answer<string[]> | null> }[] = [];
  readonly bills = load(
    id => {
      const answers = new Subject<string[] | Answer<string[]> | null>();
      this.asked.push({ id, answers });
      return answers;
    },
    () => this.id(),
  );
}

describe('what a page loads', () => {
  const showError = vi.fn();
  const showOutdated = vi.fn();
  let page: Page;
  let loads: Nav['loads'];
  let returns: Nav['returns'];
  let update: () => void;
  let leave: () => void;

  beforeEach(() => {
    vi.clearAllMocks();
    loads = new Set();
    returns = new Set();
    TestBed.configureTestingModule({
      providers: [
        {
          provide: PageProvider,
          useValue: { showError, showOutdated, waiting: () => ({ close: () => Promise.resolve() }) },
        },
        { provide: Nav, useValue: { loads, returns } },
      ],
    });
    const fixture = TestBed.createComponent(Page);
    update = () => fixture.detectChanges();
    leave = () => fixture.destroy();
    page = fixture.componentInstance;
    update();
  });

  const state = ({ value, isLoading, error } = page.bills) => [
    value(),
    isLoading() && 'loading',
    !!error() && 'failed',
  ];
  function answer(...answers: (string[] | Answer<string[]> | null)[]) {
    const request = page.asked.at(-1)!.answers;
    for (const one of answers) request.next(one);
    request.complete();
  }
  const fail = (status = 500, more = {}) =>
    page.asked.at(-1)!.answers.error(Object.assign(new HttpErrorResponse({ status }), more));

  it.each([
    ['rows', ['a'], ['a']],
    ['no rows', [], undefined],
    ['no content', null, undefined],
  ])('may be %s', (_, given, shown) => {
    expect(state()).toEqual([undefined, 'loading', false]);
    answer(given);
    expect(state()).toEqual([shown, false, false]);
  });

  it('is as last time until the fresh answer comes, but not said to be nothing', () => {
    const { answers } = page.asked[0]!;
    answers.next(new Answer([], true));
    expect(state()).toEqual([undefined, 'loading', false]);
    answers.next(new Answer(['old'], true));
    expect(state()).toEqual([['old'], 'loading', false]);
    answer(new Answer(['new'], false));
    expect(state()).toEqual([['new'], false, false]);
  });

  it('comes anew when asked, also during a load, and stays meanwhile', async () => {
    const [reload] = loads;
    const first = reload!();
    const late = page.asked[1]!.answers;
    const second = page.bills.reload();
    expect(late.observed).toBe(false);
    answer(['a']);
    await Promise.all([first, second]);

    const third = page.bills.reload();
    page.asked.at(-1)!.answers.next(new Answer(['older'], true));
    expect(state()).toEqual([['a'], 'loading', false]);
    answer(new Answer([], false));
    await third;
    expect(state()).toEqual([undefined, false, false]);
  });

  it('stays as it is when what is on its way is dropped, and comes again when asked', async () => {
    answer(['a']);
    const reloaded = page.bills.reload();
    page.bills.cancel();
    await reloaded;
    expect(page.asked.at(-1)!.answers.observed).toBe(false);
    expect(state()).toEqual([['a'], false, false]);
    void page.bills.reload();
    answer(['b']);
    expect(state()).toEqual([['b'], false, false]);
  });

  it('says why it does not come, or keeps what is shown and tells the user', async () => {
    fail();
    expect(state()).toEqual([undefined, false, 'failed']);
    expect(showError).not.toHaveBeenCalled();

    const comeBack = () => returns.forEach(look => look());
    comeBack();
    expect(state()).toEqual([undefined, 'loading', false]);
    answer(['a']);
    comeBack();
    expect(page.asked).toHaveLength(2);
    const again = page.bills.reload();
    fail();
    await again;
    expect(state()).toEqual([['a'], false, false]);
    expect(showOutdated).toHaveBeenCalledOnce();
    expect(showError).not.toHaveBeenCalled();
  });

  it('stays nothing once the platform has said so', async () => {
    answer(null);
    const [refreshed, reloaded] = [page.bills.refresh(), page.bills.reload()];
    fail();
    await Promise.all([refreshed, reloaded]);
    expect(state()).toEqual([undefined, false, false]);
    page.id.set(2);
    update();
    fail();
    expect(state()).toEqual([undefined, false, 'failed']);
  });

  it('shows at once what the user has changed, and says nothing when it does not come after that', async () => {
    answer(['a', 'b']);
    const followed = [...loads].map(load => load({}));
    fail();
    await Promise.all(followed);
    const refreshed = page.bills.refresh(rows => rows?.filter(row => row !== 'a'));
    expect(state()).toEqual([['b'], 'loading', false]);
    fail();
    await refreshed;
    expect(state()).toEqual([['b'], false, false]);
    const emptied = page.bills.refresh(() => []);
    page.asked.at(-1)!.answers.next(new Answer(['a', 'b'], true));
    fail();
    await emptied;
    expect(state()).toEqual([undefined, false, false]);
    expect(showOutdated).not.toHaveBeenCalled();
  });

  it('comes anew for a tap that needs it, which otherwise says why it does not', async () => {
    fail();
    const first = page.bills.need();
    fail();
    expect(await first).toBeUndefined();
    expect(showError).toHaveBeenCalledOnce();
    const second = page.bills.need();
    answer(['a']);
    expect(await second).toEqual(['a']);
    expect(await page.bills.need()).toEqual(['a']);
    expect(page.asked).toHaveLength(3);
    const fresh = page.bills.need({ fresh: true });
    fail();
    expect(await fresh).toBeUndefined();
    expect(showError).toHaveBeenCalledTimes(2);
    expect(state()).toEqual([['a'], false, false]);
  });

  it('signs out with a refused token, whatever is shown, but no guest', () => {
    fail(401, { guest: true });
    expect(showError).not.toHaveBeenCalled();
    void page.bills.reload();
    fail(401);
    expect(showError).toHaveBeenCalledOnce();
  });

  it('is not asked for once the page has gone, as after a change with a refused token', async () => {
    answer(['a']);
    leave();
    await page.bills.reload();
    expect(page.asked).toHaveLength(1);
  });

  it('belongs to what it is loaded for', () => {
    answer(['a']);
    page.id.set(2);
    update();
    expect(state()).toEqual([undefined, 'loading', false]);
    page.id.set(undefined);
    update();
    // Nothing is on its way, and yet nobody knows that there is nothing.
    expect([...state(), page.bills.isAsked()]).toEqual([undefined, false, false, false]);
    expect(page.asked.map(({ id, answers }) => [id, answers.observed])).toEqual([
      [1, false],
      [2, false],
    ]);
  });
});
