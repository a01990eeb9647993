import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  type OnInit,
  afterNextRender,
  afterRenderEffect,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { filter, firstValueFrom, repeat, switchMap, timer } from 'rxjs';
import { awake } from '@/app/awake';
import { Nav } from '@/app/nav';
import type { User } from '@/app/records';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { ApiProvider, SessionEnded } from '@/providers/api.provider';
import { type ApiError, PageProvider, getErrorMessage, isSessionRefused, lookFirst } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { type RealtimeMessage, WsProvider } from '@/providers/ws.provider';
import { Avatar } from '../avatar/avatar.component';
import { Empty } from '../empty/empty.component';
import { Header } from '../header/header.component';
import { TextDirective } from '../text/text.directive';
import { Bubble, type Comment } from './bubble.component';
import { FollowEnd } from './follow-end.component';
import { MessageCompose } from './message-compose.component';

/** How many comments are drawn at a time. */
const AT_ONCE = 50;

/**
 * The comments on something, to read and to add to. Leaving it hands back the comments as they then are; those that the
 * user has written here have no `id_comment`.
 */
@Component({
  selector: 'q-comment-modal',
  imports: [
    Avatar,
    Bubble,
    Empty,
    FollowEnd,
    Header,
    IonBadge,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonToolbar,
    MessageCompose,
    TextDirective,
    TextPipe,
  ],
  providers: [WsProvider],
  templateUrl: './comment.page.html',
  styleUrl: './comment.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CommentModalPage implements OnInit {
  /** Where the comments are read and new ones are sent. */
  readonly api = input.required<string>();
  /** Sent with each comment. */
  readonly params = input<object>({});
  /** What the page shows until it loads by itself. What the user writes is added to this very list, too. */
  readonly comments = input([], { transform: (comments: Comment[] | null) => comments ?? [] });
  /** Reads the comments in place of a request to `api`. */
  readonly reload = input<() => Promise<Comment[] | null>>();
  /** How often the comments are read anew, in milliseconds. */
  readonly reload_interval = input(0);
  /** The realtime channel on which new comments come. */
  readonly ws_channel = input<string>();
  readonly title = input('');
  readonly subtitle = input('');
  readonly canSend = input<boolean | null>(true);
  readonly nav = inject<Nav<Comment[]>>(Nav);

  protected readonly thread = linkedSignal(() => [...this.comments()]);
  /** How many comments at the beginning of a long thread are not drawn yet. */
  protected readonly older = linkedSignal<number, number>({
    source: () => this.thread().length,
    computation: (count, before) => Math.max(0, Math.min(count - AT_ONCE, before?.source ? before.value : count)),
  });
  protected readonly drawn = computed(() => this.thread().slice(this.older()));
  protected readonly connections = signal<User[]>([]);
  protected readonly page = signal<'messages' | 'connections'>('messages');
  protected readonly isRefreshing = signal(false);
  protected readonly end = viewChild.required(FollowEnd);
  private readonly edge = viewChild<ElementRef<Element>>('edge');

  private readonly apiProvider = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);
  private readonly ws = inject(WsProvider);
  private readonly destroyed = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly isAwake = awake();
  private loads = 0;
  private isLoading = false;

  constructor() {
    const observer = new IntersectionObserver(([edge]) => edge!.isIntersecting && void this.drawOlder());
    // The observer tells of a change only: each time it looks anew whether the edge is still near.
    afterRenderEffect(() => {
      this.older();
      observer.disconnect();
      const edge = this.edge();
      if (edge) observer.observe(edge.nativeElement);
    });
    this.destroyed.onDestroy(() => observer.disconnect());
  }

  ngOnInit(): void {
    const interval = this.reload_interval();
    if (interval > 0)
      timer(interval)
        .pipe(
          filter(() => this.isAwake()),
          switchMap(() => this.load().catch(() => undefined)),
          repeat(),
          takeUntilDestroyed(this.destroyed),
        )
        .subscribe();

    const channel = this.ws_channel();
    if (!channel) return;
    this.ws.onMessage = message => this.receive(message, channel);
    this.ws.onUserAuthorized = again => again && void this.load().catch(() => undefined);
    this.ws.connect(this.session.user() ?? null, [channel]);
  }

  /** Draws further comments above those that the user reads: these stay where they are. */
  private async drawOlder() {
    const scroller = await this.edge()?.nativeElement.closest('ion-content')?.getScrollElement();
    if (!scroller) return;
    const fromEnd = scroller.scrollHeight - scroller.scrollTop;
    this.older.update(count => Math.max(0, count - AT_ONCE));
    afterNextRender(() => (scroller.scrollTop = scroller.scrollHeight - fromEnd), { injector: this.injector });
  }

  protected show(page: 'messages' | 'connections'): void {
    this.page.set(page);
    if (page === 'messages') this.end().scrollToEnd();
  }

  protected async refresh(): Promise<void> {
    this.isRefreshing.set(true);
    try {
      await this.load();
      this.end().scrollToEnd();
    } catch (error) {
      void this.pageProvider.showError(error);
    } finally {
      this.isRefreshing.set(false);
    }
  }

  protected async send(text: string): Promise<void> {
    const avatar = this.session.user()?.photo;
    const comment: Comment = { author: t('common.me'), avatar, text, date: new Date().toISOString(), me: true };
    this.comments().push(comment);
    this.thread.update(thread => [...thread, comment]);
    this.show('messages');
    await this.post(comment);
  }

  protected async post(comment: Comment): Promise<void> {
    // After a second tap on it, the comment is on its way again already.
    if (!this.thread().includes(comment)) return;
    const pending = this.setStatus(comment, 'pending');
    const loads = this.isLoading ? undefined : this.loads;
    const wasOnline = navigator.onLine;
    try {
      const body = { comment: comment.text, ...this.params() };
      await firstValueFrom(this.apiProvider.post(this.api(), body), { defaultValue: null });
      this.setStatus(pending, undefined);
      // What has been read meanwhile, here or by the page below, may lack this comment, or have it already.
      if (loads !== this.loads || this.nav.isLeft) await this.load().catch(() => undefined);
    } catch (error) {
      const unsent = this.setStatus(pending, 'error', lookFirst(error, wasOnline));
      const { description } = (error as { error?: ApiError }).error ?? {};
      if (isSessionRefused(error) || error instanceof SessionEnded) await this.pageProvider.showError(error);
      else if (this.nav.isLeft) await this.offerAgain(unsent, error);
      else if (description) await this.pageProvider.showError(error);
    }
  }

  /** The user has left, and would neither see that the comment was not sent nor find it again. */
  private async offerAgain(comment: Comment, error: unknown) {
    const message = [getErrorMessage(error), comment.advice, comment.text].filter(Boolean).join('\n\n');
    const answers = { yes: t('common.retry'), no: t('common.cancel') };
    if (await this.pageProvider.confirm({ title: t('common.send_error'), message, ...answers }))
      await this.post(comment);
  }

  private setStatus(comment: Comment, status: Comment['status'], advice = comment.advice) {
    const changed = { ...comment, status, advice };
    this.thread.update(thread => thread.map(one => (one === comment ? changed : one)));
    const given = this.comments();
    if (given.includes(comment)) given[given.indexOf(comment)] = changed;
    return changed;
  }

  /** Reads the comments anew. What the platform does not have yet stays, and what others have written meanwhile. */
  private async load() {
    const load = ++this.loads;
    const before = this.thread();
    this.isLoading = true;
    try {
      const read = this.reload() ?? (() => firstValueFrom(this.apiProvider.get<Comment[] | null>(this.api())));
      const comments = (await read()) ?? [];
      if (load !== this.loads) return;
      const isNews = (comment: Comment) =>
        comment.id_comment && !before.includes(comment) && !isIn(comments, comment.id_comment);
      this.thread.update(thread => [...comments, ...thread.filter(comment => comment.status || isNews(comment))]);
    } finally {
      if (load === this.loads) this.isLoading = false;
    }
  }

  private receive({ event, data }: RealtimeMessage, channel: string) {
    if (event === 'connections-on-channel') this.connections.set((data as User[] | undefined) ?? []);
    else if (event === 'user-subscribed' || event === 'user-left') this.ws.getChannelConnections(channel);
    else if (data) this.add(data as Comment);
  }

  /** Adds a comment of somebody else, unless it is there already. */
  private add(comment: Comment) {
    if (isSameId(comment.id_user, this.session.user()?.id_user)) return;
    const { id_comment } = comment;
    if (id_comment && isIn(this.thread(), id_comment)) return;
    this.thread.update(thread => [...thread, { ...comment, me: false }]);
  }
}

const isIn = (comments: Comment[], id: number) => comments.some(({ id_comment }) => isSameId(id_comment, id));
