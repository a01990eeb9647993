/*
 * Drives the comments page through its DOM, with the platform, navigation, messages and session
 * replaced by stubs. Subjects stand for requests still on their way, so that a test decides
 * whether a post or a read is answered first. The checks are about what the thread then holds:
 * unsent comments survive, nothing stands there twice, and outdated answers are dropped. Drawing
 * in portions, live messages and repeated reading are covered as well.
 */
import { signal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { Subject, of, throwError } from 'rxjs';
import { Nav } from '@/app/nav';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { WsProvider } from '@/providers/ws.provider';
import CommentModalPage from './comment.page';
import type { Comment } from './bubble.component';

const ana: Comment = { id_comment: 1, id_user: 7, author: 'Ana', text: 'Bom dia', date: '2026-01-12 10:00:00' };

describe('the comments', () => {
  const get = vi.fn();
  const post = vi.fn();
  const close = vi.fn();
  const showError = vi.fn();
  let fixture: ComponentFixture<CommentModalPage>;
  let page: HTMLElement;
  let ws: WsProvider;

  // Inputs are set before the first change detection, since `ngOnInit` reads the interval and the
  // channel just once.
  async function open(inputs: Record<string, unknown> = {}) {
    fixture = TestBed.createComponent(CommentModalPage);
    for (const [name, value] of Object.entries({ api: 'comments?id_portal=1', ...inputs }))
      fixture.componentRef.setInput(name, value);
    page = fixture.nativeElement as HTMLElement;
    // The page provides its own `WsProvider`, so it has to come from the component's injector.
    // `connect` is silenced before `ngOnInit` can call it.
    ws = fixture.componentRef.injector.get(WsProvider);
    vi.spyOn(ws, 'connect').mockReturnValue();
    await fixture.whenStable();
  }

  // Returns while a post is still unanswered: a Subject does not keep the fixture from becoming
  // stable.
  async function send(text: string) {
    const box = page.querySelector('textarea')!;
    box.value = text;
    box.dispatchEvent(new Event('input'));
    box.dispatchEvent(new KeyboardEvent('keyup', { key: 'Enter' }));
    await fixture.whenStable();
  }
  async function press(icon: string) {
    page.querySelector<HTMLElement>(`q-header ion-icon[name=${icon}]`)!.click();
    await fixture.whenStable();
  }
  const shown = () => [...page.querySelectorAll('.text')].map(({ textContent }) => textContent);
  // A bubble has a plain `button` only in the error state; the one for attachments is an
  // `ion-button`.
  const failed = () => [...page.querySelectorAll<HTMLElement>('.bubble button')];

  beforeEach(() => {
    // The mocks are shared by all tests, so answers left in their queues must go too.
    vi.resetAllMocks();
    const user = { id_user: 12, token: 'x' };
    // The `Nav` stub has no `isLeft`, so the page counts as still open and a failure never leads
    // to the question whether to try again.
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiProvider, useValue: { get, post } },
        { provide: Nav, useValue: { back: () => false, close, exit: signal('close') } },
        { provide: PageProvider, useValue: { showError } },
        {
          provide: SessionProvider,
          useValue: { user: signal(user), getUser: () => Promise.resolve(user) },
        },
      ],
    });
  });

  it('keep what the user wrote until the platform has it', async () => {
    const comments = [ana];
    await open({ comments, params: { year: 2026 } });
    await send(' \n');
    expect(post).not.toHaveBeenCalled();

    const closed = { error: { description: 'Encerrado' } };
    post.mockReturnValueOnce(throwError(() => closed));
    await send('Veja www.a.com');
    expect(showError).toHaveBeenCalledWith(closed);
    const answer = new Subject();
    post.mockReturnValueOnce(answer);
    await send('Oi');

    // A refresh drops neither the failed comment nor the one on its way.
    get.mockReturnValue(of([ana]));
    await press('refresh');
    expect(shown()).toEqual(['Bom dia', 'Veja www.a.com', 'Oi']);

    // Nor does an answer that was on its way when the platform took the comment.
    const late = new Subject();
    // The first read stays open and lacks the new comment; the one that `post` starts once the
    // comment is taken has it.
    get.mockReturnValueOnce(late).mockReturnValue(of([ana, { ...ana, id_comment: 2, text: 'Oi', me: true }]));
    await press('refresh');
    // The post is answered first, so its own read makes the open one outdated. Were `late` still
    // applied, "Oi" would vanish, having neither a status nor an `id_comment` by then.
    answer.next({});
    answer.complete();
    late.next([ana]);
    await vi.waitFor(() => expect(shown()).toEqual(['Bom dia', 'Oi', 'Veja www.a.com']));

    const taken = new Subject();
    post.mockReturnValueOnce(taken);
    const again = failed()[0]!;
    again.click();
    // The second click still carries the old comment object, which the first has replaced in the
    // thread, so `post` returns at once.
    again.click();
    await fixture.whenStable();
    expect(failed()).toEqual([]);
    // Completes without a value, which must count as success too: `post` falls back to null.
    taken.complete();
    await vi.waitFor(() => expect(page.querySelector('.bubble ion-spinner')).toBeNull());
    expect(post.mock.calls.map(([, body]) => body as object)).toEqual(
      ['Veja www.a.com', 'Oi', 'Veja www.a.com'].map(comment => ({ comment, year: 2026 })),
    );
    // The list that was handed in is changed in place and never reordered by a read, unlike the
    // thread.
    expect(comments.map(({ text }) => text)).toEqual(['Bom dia', 'Veja www.a.com', 'Oi']);

    await press('close');
    // "Oi" has its id from the last read. The comment sent again was not followed by a read, so it
    // has none yet.
    expect((close.mock.lastCall![0] as Comment[]).map(({ id_comment }) => id_comment)).toEqual([1, 2, undefined]);

    // Nor does a comment stand there twice that was read before the platform had answered.
    const slow = new Subject();
    post.mockReturnValueOnce(slow);
    await send('Tchau');
    get.mockReturnValue(of([ana, { ...ana, id_comment: 3, text: 'Tchau', me: true }]));
    await press('refresh');
    // The refresh has raised the count of loads since the post began, so the page reads once more
    // and the local copy gives way to the platform's.
    slow.complete();
    await vi.waitFor(() => expect(shown()).toEqual(['Bom dia', 'Tchau']));
  });

  it('are sent again at a tap, whatever the platform has, and say when it may have them', async () => {
    // The same text by the same user is there already, and must not pass for the new comment.
    await open({ comments: [{ ...ana, text: 'Concordo', me: true }] });
    const fail = (status: number) => post.mockReturnValueOnce(throwError(() => ({ status })));
    const doubt = 'components.forms.look_first';
    fail(500);
    await send('Concordo');
    expect(failed()[0]!.textContent).not.toContain(doubt);
    // Once an answer got lost, no later refusal says what has become of that try.
    for (const status of [0, 500]) {
      fail(status);
      failed()[0]!.click();
      await fixture.whenStable();
      expect(failed()[0]!.textContent).toContain(doubt);
    }
    post.mockReturnValue(of(null));
    failed()[0]!.click();
    await vi.waitFor(() => expect(failed()).toEqual([]));
    // One first try, two failed repeats and the one that succeeds. No read came in between, so
    // none follows.
    expect(post).toHaveBeenCalledTimes(4);
    expect(get).not.toHaveBeenCalled();
  });

  it('are drawn from the newest on, and the older ones as the user comes to them', async () => {
    let seeEdge!: () => void;
    const seen = [{ isIntersecting: true }] as IntersectionObserverEntry[];
    vi.stubGlobal(
      'IntersectionObserver',
      class extends IntersectionObserver {
        constructor(see: IntersectionObserverCallback) {
          super(see);
          // Keeps the callback of the first observer made, which is the page's own, as its
          // constructor runs before its children exist.
          seeEdge ??= () => see(seen, this);
        }
      },
    );
    const scroller = { scrollHeight: 900, scrollTop: 100 };
    await open({ comments: Array.from({ length: 120 }, (_, i) => ({ ...ana, id_comment: i, text: `${i}` })) });
    vi.unstubAllGlobals();
    page.querySelector('ion-content')!.getScrollElement = () => Promise.resolve(scroller as HTMLElement);
    // Of 120 comments the last 50 are drawn, from 70 on. Each sight of the edge takes off 50 more:
    // 20, then 0, where it stays.
    for (const first of ['70', '20', '0']) {
      await vi.waitFor(() => expect(shown()[0]).toBe(first));
      seeEdge();
      await fixture.whenStable();
    }
    expect(shown()).toHaveLength(120);
  });

  it('come in live, but for those that are there already', async () => {
    await open({ comments: [ana], ws_channel: 'agenda:1' });
    const live = (data: unknown) => ws.onMessage({ event: 'comment_created', data });
    // Dropped because its id is in the thread already; the next one because '12' is the signed-in
    // user's id, though as a string.
    live(ana);
    live({ ...ana, id_comment: 3, id_user: '12' });
    live({ ...ana, id_comment: 4, text: 'Novo' });
    live(undefined);
    await fixture.whenStable();
    expect(shown()).toEqual(['Bom dia', 'Novo']);

    // After a lost connection the page asks for what it has missed. What comes meanwhile stays, once.
    const late = new Subject();
    get.mockReturnValueOnce(late).mockReturnValue(of(null));
    ws.onUserAuthorized(true);
    // Both come after the read has begun. The answer has 5, as a string, so it is not kept twice;
    // 6 is missing there and stays. "Novo" was in the thread before the read and is not in the
    // answer, so it goes.
    live({ ...ana, id_comment: 5, text: 'Cedo' });
    live({ ...ana, id_comment: 6, text: 'Tarde' });
    late.next([ana, { ...ana, id_comment: '5', text: 'Cedo' }]);
    late.complete();
    await vi.waitFor(() => expect(shown()).toEqual(['Bom dia', 'Cedo', 'Tarde']));
    // An answer of null counts as an empty list, and nothing here is unsent or new enough to stay.
    ws.onUserAuthorized(true);
    await vi.waitFor(() => expect(shown()).toEqual([]));
  });

  it('are read again and again, also after a failure, as long as the user looks', async () => {
    const reload = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue([ana]);
    await open({ reload, reload_interval: 10, canSend: null });
    expect(page.querySelector('textarea')).toBeNull();
    page.dispatchEvent(new Event('ionViewWillEnter'));
    // More than two calls show that the rejected first one did not end the loop.
    await vi.waitUntil(() => reload.mock.calls.length > 2);
    await fixture.whenStable();
    expect(shown()).toEqual(['Bom dia']);

    // Waits five intervals after each way of leaving. Entering again in between lets the
    // destruction be tried on a page that is not already left.
    for (const leave of [() => page.dispatchEvent(new Event('ionViewWillLeave')), () => fixture.destroy()]) {
      leave();
      reload.mockClear();
      await new Promise(resolve => setTimeout(resolve, 50));
      expect(reload).not.toHaveBeenCalled();
      page.dispatchEvent(new Event('ionViewWillEnter'));
    }
  });
});
