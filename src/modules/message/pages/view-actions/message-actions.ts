import { Injectable, computed, inject, signal } from '@angular/core';
import { type Observable, firstValueFrom, tap } from 'rxjs';
import { formatDate } from '@/app/format';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { UserError, t } from '@/app/texts';
import { MessageProvider } from '@/modules/message/message.provider';
import { type Message, type SnoozeOption, isClosed } from '@/modules/message/records';
import {
  AboutProvider,
  type AdministrationPerson,
  type PortalAdministration,
  withAccount,
} from '@/providers/about.provider';
import { PageProvider, isSessionRefused } from '@/providers/page.provider';

/** How things stand between the user and a message. */
export interface MessageState {
  isFollowing: boolean;
  isFixed: boolean;
  isStarred: boolean;
  isSnoozed: boolean;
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
  /** The opener's own record: it is changed in place. */
  readonly record = signal<Message>({ id_message: 0 }, { equal: () => false });
  readonly state = signal<MessageState>({
    isFollowing: false,
    isFixed: false,
    isStarred: false,
    isSnoozed: false,
    isClosed: false,
    statusChanged: false,
  });
  /** Whether the user looks after the message for the administration. */
  readonly prioritizes = computed(() => {
    const { can_edit, is_administrator, task } = this.record();
    return !!can_edit && !!is_administrator && !task;
  });

  private readonly nav = inject(Nav);
  private readonly messageProvider = inject(MessageProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly about = inject(AboutProvider);
  private readonly administration = load(
    id_portal => this.about.get(id_portal),
    () => (this.prioritizes() ? this.record().id_portal : undefined),
  );

  start(message: Message, state: Partial<MessageState>): void {
    this.record.set(message);
    this.update({ ...state, isClosed: isClosed(message) });
  }

  async toggleFollow(): Promise<void> {
    const { id_message, following } = this.record();
    const isFollowing = !this.state().isFollowing;
    const change = { following: { ...following, is_user_following: isFollowing } };
    await this.set('isFollowing', isFollowing, change, this.messageProvider.toggleFollow(id_message));
    await this.tell(t(`modules.message.messages.follow.${isFollowing ? 'following' : 'not_following'}`));
    if (!following) return;
    try {
      const followers = await firstValueFrom(this.messageProvider.getFollowers(id_message));
      this.change({ following: { ...this.record().following, followers: followers ?? [] } });
    } catch (error) {
      // It would read as if the user did not follow.
      if (isSessionRefused(error)) throw error;
      console.warn(error);
    }
  }

  async toggleStar(): Promise<void> {
    const isStarred = !this.state().isStarred;
    const request = this.messageProvider.toggleStar(this.record().id_message);
    await this.set('isStarred', isStarred, { is_user_starred: isStarred }, request);
    await this.tell(t(`modules.message.messages.star.${isStarred ? 'starred' : 'not_starred'}`));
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
    const { isFixed } = this.state();
    await firstValueFrom(this.messageProvider.toggleFixed(this.record().id_message, isFixed));
    this.update({ isFixed: !isFixed });
    this.change({ fixed: !isFixed });
    await this.tell(t(`modules.message.messages.fixed.${isFixed ? 'not_fixed' : 'fixed'}`));
  }

  async toggleClose(): Promise<void> {
    if (!(await this.messageProvider.closeMessage(this.record()))) return;
    this.change({});
    this.update({ isClosed: isClosed(this.record()), statusChanged: true });
  }

  async choosePriority(): Promise<void> {
    const message = this.record();
    const priority = await this.nav.modal('message-gut', { message }).closed;
    if (!priority) return;
    await this.assign(
      priority,
      this.messageProvider.setPriority(message.id_message, priority.gut!),
      t('modules.message.messages.gut.priority_successfully_changed'),
      t('modules.message.messages.gut.could_not_change_priority'),
    );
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
    const deadline = await this.nav.modal('message-set-deadline').closed;
    if (!deadline) return;
    await this.assign(
      { deadline },
      this.messageProvider.setDeadline(this.record().id_message, formatDate(deadline, 'DD/MM/YYYY HH:mm:00')),
      t('modules.message.messages.deadline.deadline_successfully_registered'),
      t('modules.message.messages.deadline.could_not_set_the_deadline'),
    );
  }

  private async snooze({ name = '', value }: SnoozeOption) {
    const request = this.messageProvider.toggleSnooze(this.record().id_message, value);
    await this.set('isSnoozed', true, { snooze_datetime: value }, request);
    await this.tell(t('modules.message.messages.snooze.success') + name);
  }

  private async removeSnooze() {
    const request = this.messageProvider.removeSnooze(this.record().id_message);
    await this.set('isSnoozed', false, { snooze_datetime: null }, request);
    await this.tell(t('modules.message.messages.snooze.removed'));
  }

  private async chooseFrom({ name, people }: Group) {
    const { id_message, user_responsible } = this.record();
    const person = await this.nav.modal('message-select-responsible', {
      group: name,
      people,
      selected: user_responsible?.id_user,
    }).closed;
    if (!person) return;
    await this.assign(
      { user_responsible: person },
      this.messageProvider.setResponsible(id_message, person.id_user),
      t('modules.message.messages.responsible.responsible_changed_successfully'),
      t('modules.message.messages.responsible.could_not_set_the_responsible'),
    );
  }

  /** Changes a state at once, and back when the platform refuses. */
  private async set(
    name: 'isFollowing' | 'isStarred' | 'isSnoozed',
    value: boolean,
    change: Partial<Message>,
    request: Observable<unknown>,
  ) {
    const before = this.state()[name];
    this.update({ [name]: value });
    try {
      await this.changeWith(request, change);
    } catch (error) {
      this.update({ [name]: before });
      throw error;
    }
  }

  private async assign(choice: Partial<Message>, request: Observable<boolean>, news: string, problem: string) {
    const check = (isTaken: boolean) => {
      if (!isTaken) throw new UserError(problem);
    };
    await this.changeWith(request.pipe(tap(check)), choice);
    await this.tell(news);
  }

  /** Changes the record at once, and back when the platform does not take it. */
  private async changeWith(request: Observable<unknown>, part: Partial<Message>) {
    const record = this.record();
    const before = Object.fromEntries(Object.keys(part).map(name => [name, record[name as keyof Message]]));
    this.change(part);
    try {
      await firstValueFrom(request);
    } catch (error) {
      this.change(before);
      throw error;
    }
  }

  private change(part: Partial<Message>) {
    this.record.update(record => Object.assign(record, part));
  }

  private update(part: Partial<MessageState>) {
    this.state.update(state => ({ ...state, ...part }));
  }

  private tell(news: string) {
    return this.pageProvider.showToast(news);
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
