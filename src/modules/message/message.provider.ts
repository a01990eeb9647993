import { Injectable, inject } from '@angular/core';
import { type Observable, Subject, firstValueFrom, map, tap } from 'rxjs';
import { t } from '@/app/texts';
import { ApiProvider, path } from '@/providers/api.provider';
import type { Answer } from '@/providers/cache.provider';
import { PageProvider } from '@/providers/page.provider';
import { decide } from './decide';
import {
  type CanSendTo,
  type EmailsSendReport,
  type GutScore,
  type Message,
  type MessageAttachment,
  type MessagePerson,
  type MessageViewer,
  type ModerationQueueEntry,
  isClosed,
} from './records';

/** Reads messages and does what users do with them. */
@Injectable({ providedIn: 'root' })
export class MessageProvider {
  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  /**
   * Tells which messages the user has changed, as soon as the platform has answered: pages that show them load anew,
   * though the page where it was done may have closed by then. One that was closed or opened again comes with its status,
   * one that was decided on without its need for that.
   */
  readonly changed = new Subject<Message>();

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
      .pipe(map(config => config?.message?.to ?? {}));
  }

  toggleFollow(id_message: number): Observable<unknown> {
    return this.change(id_message, 'toggle-follow');
  }

  toggleStar(id_message: number): Observable<unknown> {
    return this.change(id_message, 'toggle-star');
  }

  /** Pins a message or unpins it. The platform is told whether it has been pinned so far. */
  toggleFixed(id_message: number, fixed: boolean): Observable<unknown> {
    return this.change(id_message, `toggle-fixed?fixed=${Number(fixed)}`);
  }

  toggleSnooze(id_message: number, value: string): Observable<unknown> {
    return this.change(id_message, path`snooze/${value}`);
  }

  removeSnooze(id_message: number): Observable<unknown> {
    const snooze = path`message/${id_message}/snooze`;
    return this.api.delete(snooze).pipe(tap(() => this.tell({ id_message })));
  }

  /** These three give whether the platform has made the change. */
  setPriority(id_message: number, gut: GutScore): Observable<boolean> {
    return this.change<Updated>(id_message, 'gut', { gut }).pipe(map(isUpdated));
  }

  setResponsible(id_message: number, id_user: number): Observable<boolean> {
    return this.change<Updated>(id_message, path`responsible/${id_user}`).pipe(map(isUpdated));
  }

  /** The deadline is a local time as "DD/MM/YYYY HH:mm:ss". */
  setDeadline(id_message: number, deadline: string): Observable<boolean> {
    return this.change<Updated>(id_message, 'deadline', { deadline }).pipe(map(isUpdated));
  }

  reply<T>(id_message: number, reply: object): Observable<T> {
    return this.api.post<T>(path`message/${id_message}/reply`, reply).pipe(tap(() => this.forget(id_message)));
  }

  /** Closes a message, or opens it again, once the user has said who is to hear of it. Gives whether that was done. */
  async closeMessage(message: Message): Promise<boolean> {
    const closed = isClosed(message);
    const title = t(`modules.message.messages.close.${closed ? 'reopen_message' : 'close_message'}`);
    const question = `${t('modules.message.messages.close.notify_users')} ${t(`modules.message.messages.close.${closed ? 'was_reopened' : 'was_closed'}`)}?`;
    let done = false;
    const send = (notify: boolean) => async () => void (done = await this.toggleClose(message, notify));
    await this.pageProvider.showChoice(title, question, [
      { text: t('modules.message.messages.close.notify'), run: send(true) },
      { text: t('modules.message.messages.close.not_notify'), run: send(false) },
      { text: t('common.cancel'), run: () => {} },
    ]);
    return done;
  }

  /** Approves or refuses what waits for the user's decision. Whoever refuses a request is asked for the reason. */
  async sendToModerate({ id_message, is_special }: Message, approve: boolean): Promise<void> {
    const decision = path`message/${id_message}/${is_special ? 'moderate-special' : 'moderate'}/${String(approve)}`;
    const decided = await decide(this.pageProvider, decision, approve, is_special);
    // When the platform declines, somebody else may have been faster.
    if (decided !== undefined) this.tell({ id_message, ...(decided && { moderation_needed: false }) });
  }

  private async toggleClose(message: Message, notify: boolean) {
    const closed = isClosed(message);
    const loading = this.pageProvider.waiting();
    try {
      const toggle = path`message/${message.id_message}/toggle-close/${String(notify)}`;
      const answer = await firstValueFrom(this.api.post<{ close_date?: string | null } | null>(toggle));
      message.status = { ...message.status, code: answer?.close_date ? 'closed' : 'open' };
      this.tell({ id_message: message.id_message, status: message.status });
    } catch (error) {
      await loading.close();
      const text = closed ? 'not_possible_reopen_this_message' : 'not_possible_finish_this_message';
      await this.pageProvider.showError(error, {
        title: t('common.ops'),
        text: t(`modules.message.messages.close.error.${text}`),
      });
      return false;
    }
    await loading.close();
    const done = t(`modules.message.messages.close.the_message_has_been_${closed ? 'reopen' : 'closed'}`);
    const told = t(`modules.message.messages.close.${notify ? 'were_notified' : 'were_not_notified'}`);
    await this.pageProvider.showToast(`${done} ${told}`);
    return true;
  }

  /** Saves one field of a task's form. Gives what the platform then holds. */
  updateTaskForm({ id_message, task }: Message, key: string, value: unknown): Observable<unknown> {
    const field = path`flow/${task!.flow.id_flow}/task/${task!.id_task}/field/${key}`;
    return this.api.put<{ value: unknown } | null>(field, { value }).pipe(
      tap(() => this.forget(id_message)),
      map(answer => answer?.value),
    );
  }

  /** Takes a task to another step of its flow. */
  moveTaskTo({ id_message, task }: Message, id_step: number): Observable<unknown> {
    return this.api
      .post(path`flow/${task!.flow.id_flow}/task/${task!.id_task}/move`, { id_step, order: 0 })
      .pipe(tap(() => this.tell({ id_message })));
  }

  private change<T>(id_message: number, what: string, body?: unknown): Observable<T> {
    return this.api.post<T>(`${path`message/${id_message}/`}${what}`, body).pipe(tap(() => this.tell({ id_message })));
  }

  private tell(message: Message) {
    this.forget(message.id_message);
    this.changed.next(message);
  }

  /** Drops the stored copies of a message and its replies. */
  private forget(id_message: number) {
    for (const copy of [path`message/${id_message}`, path`message/${id_message}/replies`])
      void this.api.clearCacheGroup(copy).catch(console.warn);
  }
}

type Updated = { updated?: boolean; data?: { updated?: boolean } } | null;

const isUpdated = (answer: Updated) => !!(answer?.updated || answer?.data?.updated);
