import { Injectable, inject, signal } from '@angular/core';
import { type Observable, Subject, firstValueFrom, map, tap } from 'rxjs';
import { formatDate } from '@/app/format';
import { type TextKey, UserError, t } from '@/app/texts';
import { ApiProvider, path } from '@/providers/api.provider';
import type { Answer } from '@/providers/cache.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { decide } from './decide';
import {
  type CanSendTo,
  type EmailsSendReport,
  type Message,
  type MessageAttachment,
  type MessagePerson,
  type MessageViewer,
  type ModerationQueueEntry,
  isClosed,
  isPinned,
} from './records';

/** Reads messages and does what users do with them. */
@Injectable({ providedIn: 'root' })
export class MessageProvider {
  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);
  private readonly changes = new Subject<Message>();
  /**
   * Tells which message the user has changed, with those of its fields that are new, as soon as the platform has answered:
   * pages that show it take them over and load anew, though the page where it was done may have closed by then.
   */
  readonly changed = this.changes.asObservable();

  /** Tells in which message a field of its task has been saved: an answer that is still on its way may not know of it. */
  readonly filledIn = new Subject<number>();

  /** The actions that are under way, each by its message and name: they outlive the page where they were begun. */
  readonly busy = signal<string[]>([]);

  /** Has `changed` tell of a change that a page has made by itself. */
  tell(news: Message): void {
    this.forget(news.id_message);
    this.changes.next(news);
  }

  /** The message as last time at once, and then as it is now; with `fresh` only as it is now. */
  getSingle(id_portal: number, id_message: number, fresh = false): Observable<Answer<Message>> {
    return this.api.getWithCache(path`message/${id_message}`, { id_portal }, { fresh });
  }

  /** The pinned messages of a box, first as last time: what stands below them does not jump then. */
  getAllFixed(id_portal: number, box: string): Observable<Answer<Message[] | null>> {
    return this.api.getWithCache('message/fixed/get-all', { id_portal, box });
  }

  /** What waits for the signed-in user's decision, in the same way. */
  getAllToModerate(id_portal: number): Observable<Answer<ModerationQueueEntry[] | null>> {
    return this.api.getWithCache('message/moderate', { id_portal });
  }

  getAttachments(id_message: number): Observable<MessageAttachment[] | null> {
    return this.api.get(path`message/${id_message}/file`);
  }

  getFollowers(id_message: number): Observable<MessagePerson[] | null> {
    return this.api.get(path`message/${id_message}/followers`);
  }

  getViewers(id_message: number): Observable<MessageViewer[] | null> {
    return this.api.get(path`message/${id_message}/viewers`);
  }

  getEmailsSended(id_message: number): Observable<EmailsSendReport | null> {
    return this.api.get(path`message/${id_message}/emails-sended`);
  }

  /** Whom the signed-in user may address in a new message. */
  getCanSendTo(id_portal: number): Observable<CanSendTo> {
    return this.api
      .post<{ message?: { to?: CanSendTo | null } } | null>(path`config?id_portal=${id_portal}`, { message: ['to'] })
      .pipe(map(config => ({ ...config?.message?.to })));
  }

  /** These and the following take the fields that are to be new, with the message's id. */
  toggleFollow(news: Message): Observable<unknown> {
    return this.change('toggle-follow', news);
  }

  toggleStar(news: Message): Observable<unknown> {
    return this.change('toggle-star', news);
  }

  /** Pins a message or unpins it. The platform is told whether it has been pinned so far. */
  toggleFixed(news: Message): Observable<unknown> {
    return this.change(`toggle-fixed?fixed=${Number(!isPinned(news))}`, news);
  }

  snooze(news: Message): Observable<unknown> {
    return this.change(path`snooze/${String(news.snooze_datetime)}`, news);
  }

  removeSnooze(news: Message): Observable<unknown> {
    return this.api.delete(path`message/${news.id_message}/snooze`).pipe(this.telling(news));
  }

  /** These three fail with the reason when the platform has not made the change. */
  setPriority(news: Message): Observable<unknown> {
    return this.assign('gut', news, 'modules.message.messages.gut.could_not_change_priority', { gut: news.gut });
  }

  setResponsible(news: Message): Observable<unknown> {
    const responsible = path`responsible/${news.user_responsible!.id_user}`;
    return this.assign(responsible, news, 'modules.message.messages.responsible.could_not_set_the_responsible');
  }

  setDeadline(news: Message): Observable<unknown> {
    const deadline = formatDate(news.deadline, 'DD/MM/YYYY HH:mm:00');
    return this.assign('deadline', news, 'modules.message.messages.deadline.could_not_set_the_deadline', { deadline });
  }

  reply<T>(id_message: number, reply: object): Observable<T> {
    return this.api.post<T>(path`message/${id_message}/reply`, reply).pipe(tap(() => this.forget(id_message)));
  }

  /** Closes a message, or opens it again, once the user has said who is to hear of it. */
  async closeMessage(message: Message): Promise<void> {
    const closed = isClosed(message);
    const title = t(`modules.message.messages.close.${closed ? 'reopen_message' : 'close_message'}`);
    const question = `${t('modules.message.messages.close.notify_users')} ${t(`modules.message.messages.close.${closed ? 'was_reopened' : 'was_closed'}`)}?`;
    const send = (notify: boolean) => () => this.toggleClose(message, notify);
    await this.pageProvider.showChoice(title, question, [
      { text: t('modules.message.messages.close.notify'), run: send(true) },
      { text: t('modules.message.messages.close.not_notify'), run: send(false) },
      { text: t('common.cancel'), run: () => {} },
    ]);
  }

  /** Approves or refuses what waits for the user's decision. Whoever refuses a request is asked for the reason. */
  async sendToModerate({ id_message, is_special }: Message, approve: boolean): Promise<void> {
    const decision = path`message/${id_message}/${is_special ? 'moderate-special' : 'moderate'}/${String(approve)}`;
    const decided = await decide(this.pageProvider, decision, approve, is_special);
    // When the platform declines, somebody else may have been faster.
    if (decided !== undefined) this.tell({ id_message, ...(decided && { moderation_needed: false }) });
  }

  private async toggleClose(message: Message, notify: boolean): Promise<void> {
    const { id_message } = message;
    const closed = isClosed(message);
    const loading = this.pageProvider.waiting();
    try {
      // The platform turns round what there is, and somebody else may have been faster.
      const { value: now } = await firstValueFrom(this.getSingle(this.session.idPortal()!, id_message, true));
      if (isClosed(now) !== closed) {
        this.tell({ id_message, status: now.status });
        await loading.close();
        const already = t(`modules.message.messages.close.already_${closed ? 'reopened' : 'closed'}`);
        return void (await this.pageProvider.showAlert(already));
      }
      const toggle = path`message/${id_message}/toggle-close/${String(notify)}`;
      const answer = await firstValueFrom(this.api.post<{ close_date?: string | null } | null>(toggle));
      this.tell({ id_message, status: { ...message.status, code: answer?.close_date ? 'closed' : 'open' } });
    } catch (error) {
      // Only the answer may have got lost.
      this.tell({ id_message });
      await loading.close();
      const text = closed ? 'not_possible_reopen_this_message' : 'not_possible_finish_this_message';
      return void (await this.pageProvider.showError(error, {
        title: t('common.ops'),
        text: t(`modules.message.messages.close.error.${text}`),
      }));
    }
    await loading.close();
    const done = t(`modules.message.messages.close.the_message_has_been_${closed ? 'reopen' : 'closed'}`);
    const told = t(`modules.message.messages.close.${notify ? 'were_notified' : 'were_not_notified'}`);
    await this.pageProvider.showToast(`${done} ${told}`, { position: 'top' });
  }

  /** Saves one field of a task's form. Gives what the platform then holds. */
  updateTaskForm({ id_message, task }: Message, key: string, value: unknown): Observable<unknown> {
    const field = path`flow/${task!.flow.id_flow}/task/${task!.id_task}/field/${key}`;
    return this.api.put<{ value: unknown } | null>(field, { value }).pipe(
      tap(() => {
        this.forget(id_message);
        this.filledIn.next(id_message);
      }),
      map(answer => answer?.value),
    );
  }

  /** Takes a task to another step of its flow. */
  moveTaskTo({ id_message, task }: Message, id_step: number): Observable<unknown> {
    return this.api
      .post(path`flow/${task!.flow.id_flow}/task/${task!.id_task}/move`, { id_step, order: 0 })
      .pipe(this.telling({ id_message }));
  }

  private change(what: string, news: Message) {
    return this.api.post(path`message/${news.id_message}/` + what).pipe(this.telling(news));
  }

  private assign(what: string, news: Message, problem: TextKey, body?: object) {
    return this.api.post<Updated>(path`message/${news.id_message}/` + what, body).pipe(
      tap(answer => {
        if (!answer?.updated && !answer?.data?.updated) throw new UserError(t(problem));
      }),
      this.telling(news),
    );
  }

  /** After a failure the message is loaded anew: where only the answer got lost, it has changed all the same. */
  private telling(news: Message) {
    return tap<unknown>({ next: () => this.tell(news), error: () => this.tell({ id_message: news.id_message }) });
  }

  /** Drops the stored copies of a message and its replies. */
  private forget(id_message: number) {
    for (const copy of [path`message/${id_message}`, path`message/${id_message}/replies`])
      void this.api.clearCacheGroup(copy).catch(console.warn);
  }
}

type Updated = { updated?: boolean; data?: { updated?: boolean } } | null;
