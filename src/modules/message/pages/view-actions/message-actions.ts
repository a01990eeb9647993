import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, firstValueFrom } from 'rxjs';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { UserError, t } from '@/app/texts';
import { MessageProvider } from '@/modules/message/message.provider';
import { type GutScore, type Message, type SnoozeOption, isClosed, isPinned } from '@/modules/message/records';
import {
  AboutProvider,
  type AdministrationPerson,
  type PortalAdministration,
  withAccount,
} from '@/providers/about.provider';
import { PageProvider, isSessionRefused } from '@/providers/page.provider';

/** What the user has marked a message with. */
type Marks = Record<'isFollowing' | 'isFixed' | 'isStarred' | 'isSnoozed', boolean>;

/** How things stand between the user and a message. */
export interface MessageState extends Marks {
  isClosed: boolean;
  /** The message has been closed or opened again. */
  statusChanged: boolean;
}

interface Group {
  name: string;
  people: AdministrationPerson[];
}

/** What users do with a message. Each action settles when it is done, and fails with what the user has to know. */
@Injectable()
export class MessageActions {
  /** With what the user has just changed. */
  readonly record = signal<Message>({ id_message: 0 });
  private readonly statusChanged = signal(false);
  readonly state = computed((): MessageState => {
    const message = this.record();
    return {
      isFollowing: !!message.following?.is_user_following,
      isFixed: isPinned(message),
      isStarred: !!message.is_user_starred,
      isSnoozed: !!message.snooze_datetime,
      isClosed: isClosed(message),
      statusChanged: this.statusChanged(),
    };
  });
  /** Whether the user looks after the message for the administration. */
  readonly prioritizes = computed(() => {
    const { can_edit, is_administrator, task } = this.record();
    return !!can_edit && !!is_administrator && !task;
  });

  /** What the user has chosen and could not be saved: it still stands there when the user chooses again. */
  private readonly unsaved: { gut?: GutScore; deadline?: string } = {};
  private given?: Message;
  private readonly nav = inject(Nav);
  private readonly messageProvider = inject(MessageProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly about = inject(AboutProvider);
  private readonly administration = load(
    id_portal => this.about.get(id_portal),
    () => (this.prioritizes() ? this.record().id_portal : undefined),
  );

  constructor() {
    // What has been confirmed may also have been changed before the page was closed and opened again.
    this.messageProvider.changed.pipe(takeUntilDestroyed()).subscribe(news => {
      if (!isSameId(news.id_message, this.record().id_message)) return;
      this.change(news);
      if (news.status) this.statusChanged.set(true);
    });
  }

  start(message: Message, { isFollowing, isFixed, isStarred, isSnoozed }: Marks): void {
    this.given = message;
    this.record.set({
      ...message,
      following: { ...message.following, is_user_following: isFollowing },
      fixed: isFixed,
      is_user_starred: isStarred,
      snooze_datetime: isSnoozed && (message.snooze_datetime || true),
    });
  }

  /** Takes over the message once it has been loaded anew. */
  follow(message: Message): void {
    if (message !== this.given) this.change(message);
    this.given = message;
  }

  async toggleFollow(): Promise<void> {
    const is_user_following = !this.state().isFollowing;
    const following = { ...this.record().following, is_user_following };
    await this.save({ following }, news => this.messageProvider.toggleFollow(news));
    await this.tell(t(`modules.message.messages.follow.${is_user_following ? 'following' : 'not_following'}`));
    try {
      const followers = await firstValueFrom(this.messageProvider.getFollowers(this.record().id_message));
      this.change({ following: { ...this.record().following, followers: followers ?? [] } });
    } catch (error) {
      // An error would read as if the user did not follow the message, which the platform has confirmed.
      if (isSessionRefused(error)) throw error;
      console.warn(error);
    }
  }

  async toggleStar(): Promise<void> {
    const is_user_starred = !this.state().isStarred;
    await this.save({ is_user_starred }, news => this.messageProvider.toggleStar(news));
    await this.tell(t(`modules.message.messages.star.${is_user_starred ? 'starred' : 'not_starred'}`));
  }

  async chooseSnooze(): Promise<void> {
    const { later_today, tomorrow, weekend, next_week } = this.record().extra?.snooze ?? {};
    if (!this.record().extra?.snooze) throw new UserError(t('modules.message.messages.snooze.error'));
    const options = [later_today, tomorrow, weekend, next_week].filter(option => !!option?.name);
    await this.pageProvider.showActions(t('modules.message.actions.action.add_to_snooze'), [
      ...options.map(option => ({ text: option!.name!, run: () => this.snooze(option!) })),
      this.state().isSnoozed && {
        text: t('modules.message.actions.action.remove_snooze'),
        run: () => this.removeSnooze(),
      },
      { text: t('common.cancel'), role: 'cancel' },
    ]);
  }

  async toggleFixed(): Promise<void> {
    const fixed = !this.state().isFixed;
    await firstValueFrom(this.messageProvider.toggleFixed({ id_message: this.record().id_message, fixed }));
    await this.tell(t(`modules.message.messages.fixed.${fixed ? 'fixed' : 'not_fixed'}`));
  }

  toggleClose(): Promise<void> {
    return this.messageProvider.closeMessage(this.record());
  }

  async choosePriority(): Promise<void> {
    const gut = this.unsaved.gut ?? this.record().gut;
    const priority = await this.nav.modal('message-gut', { message: { ...this.record(), gut } }).closed;
    if (!priority) return;
    this.unsaved.gut = priority.gut;
    await this.save(priority, news => this.messageProvider.setPriority(news));
    this.unsaved.gut = undefined;
    await this.tell(t('modules.message.messages.gut.priority_successfully_changed'));
  }

  /** Asks for a group of the administration first, then for one of its people. */
  async chooseResponsible(): Promise<void> {
    const about = await this.administration.need();
    if (!about) return;
    await this.pageProvider.showActions(
      t('modules.message.actions.titles.responsible'),
      groupsOf(about.users).map(group => ({ text: group.name, run: () => this.chooseFrom(group) })),
    );
  }

  async chooseDeadline(): Promise<void> {
    const deadline = await this.nav.modal('message-set-deadline', { deadline: this.unsaved.deadline }).closed;
    if (!deadline) return;
    this.unsaved.deadline = deadline;
    await this.save({ deadline }, news => this.messageProvider.setDeadline(news));
    this.unsaved.deadline = undefined;
    await this.tell(t('modules.message.messages.deadline.deadline_successfully_registered'));
  }

  private async snooze({ name = '', value }: SnoozeOption) {
    await this.save({ snooze_datetime: value }, news => this.messageProvider.snooze(news));
    await this.tell(t('modules.message.messages.snooze.success') + name);
  }

  private async removeSnooze() {
    await this.save({ snooze_datetime: null }, news => this.messageProvider.removeSnooze(news));
    await this.tell(t('modules.message.messages.snooze.removed'));
  }

  private async chooseFrom({ name, people }: Group) {
    const person = await this.nav.modal('message-select-responsible', {
      group: name,
      people,
      selected: this.record().user_responsible?.id_user,
    }).closed;
    if (!person) return;
    await this.save({ user_responsible: person }, news => this.messageProvider.setResponsible(news));
    await this.tell(t('modules.message.messages.responsible.responsible_changed_successfully'));
  }

  /** Shows a change at once, and takes it back when the platform does not make it. */
  private async save(change: Partial<Message>, send: (news: Message) => Observable<unknown>) {
    const before = this.record();
    this.change(change);
    try {
      await firstValueFrom(send({ id_message: before.id_message, ...change }));
    } catch (error) {
      this.change(Object.fromEntries(Object.keys(change).map(name => [name, before[name as keyof Message]])));
      throw error;
    }
  }

  private change(change: Partial<Message>) {
    this.record.update(record => ({ ...record, ...change }));
  }

  private tell(news: string) {
    // The reply field below stays free.
    return this.pageProvider.showToast(news, { position: 'top' });
  }
}

function groupsOf({ manager, employees, boardMembers, providers }: PortalAdministration): Group[] {
  return [
    { name: t('modules.message.index.nomenclature.manager'), people: manager && [manager] },
    { name: t('modules.about.index.employees'), people: employees },
    { name: t('modules.about.index.portal_board'), people: boardMembers },
    ...(providers ?? []).map(({ name, users }) => ({ name, people: users ?? [] })),
  ].flatMap(({ name, people }) => (people ? [{ name, people: withAccount(people) }] : []));
}
