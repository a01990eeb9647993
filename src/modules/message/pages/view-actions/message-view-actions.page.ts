/*
 * Offers the actions a user can take on a message and switches to lists of the people concerned
 * with it. `MessageActions`, provided anew for each page, holds the record and the flags:
 * `ngOnInit` starts it from the inputs, and `sections` builds the rows from what it holds. A
 * tapped row goes through `run`, which keeps the key of the row in the `busy` list of
 * `MessageProvider` for as long as the action takes. `ionBack` closes the page with the state of
 * that moment as its result.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  computed,
  effect,
  inject,
  input,
  signal,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemDivider } from '@ionic/angular/ion-item-divider';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { formatDate } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Avatar } from '@/components/avatar/avatar.component';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';
import { List } from '@/components/list/list.component';
import { Segment } from '@/components/segment/segment.component';
import { MessageProvider } from '@/modules/message/message.provider';
import type { Message, MessagePerson } from '@/modules/message/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { MessageActions, type MessageState } from './message-actions';
import { MessageReaders } from './message-readers.component';
import { personRow } from './person-row';

/**
 * One row of the page. `name` becomes part of the busy key, so it has to be unique among the
 * actions of a message. `run` may reject, as the page catches the error and shows it.
 */
interface Action {
  name: string;
  icon: string;
  label: string;
  on: boolean;
  /** Whom the row shows at its end. */
  person?: MessagePerson | null;
  run: () => Promise<void>;
}

/** What the user can do with a message, and whom it has reached. Hands back how things stand, however it is left. */
@Component({
  selector: 'message-view-actions-modal-page',
  imports: [
    Avatar,
    Empty,
    Header,
    InfiniteScroll,
    IonContent,
    IonIcon,
    IonItem,
    IonItemDivider,
    IonLabel,
    IonList,
    IonToolbar,
    List,
    MessageReaders,
    Segment,
    TextPipe,
  ],
  providers: [MessageActions],
  templateUrl: './message-view-actions.page.html',
  styles: 'ion-label { white-space: pre-line }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageViewActionsPage implements OnInit {
  readonly message = input.required<Message>();
  readonly isFollowing = input(false);
  readonly isFixed = input(false);
  readonly isStarred = input(false);
  readonly isSnoozed = input(false);
  readonly nav = inject<Nav<MessageState>>(Nav);

  protected readonly actions = inject(MessageActions);
  protected readonly segment = signal('actions');
  /**
   * 'actions' is there for everybody, which `segment` counts on as its start value. Only an
   * administrator of the message gets the part about who has viewed it.
   */
  protected readonly segments = computed(() => [
    { value: 'actions', label: t('modules.message.actions.segment.actions') },
    ...(this.message().is_administrator
      ? [{ value: 'who_viewed', label: t('modules.message.actions.segment.who_viewed') }]
      : []),
    { value: 'delivered_to', label: t('modules.message.actions.segment.delivered_to') },
    { value: 'followers', label: t('modules.message.actions.segment.followers') },
  ]);
  /**
   * The signals that `ownActions` and `administrativeActions` read count as dependencies of this
   * computed, so the rows are built anew when one of them changes.
   */
  protected readonly sections = computed(() => [
    { title: t('modules.message.actions.titles.actions'), actions: this.ownActions() },
    ...(this.actions.prioritizes()
      ? [{ title: t('modules.message.actions.titles.priorization'), actions: this.administrativeActions() }]
      : []),
  ]);
  protected readonly busy = inject(MessageProvider).busy;
  /**
   * For message 42 and the action 'star' this gives "42 star". With the id in the key, the same
   * action on another message is not blocked.
   */
  protected readonly keyOf = ({ name }: Action) => `${this.message().id_message} ${name}`;

  protected readonly deliveredTo = computed(() => path`message/${this.message().id_message}/delivered-to`);
  protected readonly receivers = signal<Pick<MessagePerson, 'name' | 'photo'>[]>([]);
  protected readonly people = { item: personRow };

  private readonly pageProvider = inject(PageProvider);

  constructor() {
    // Reading the required input directly in the constructor would throw, since it has no value
    // yet; the effect runs later, and again for each new message. Signals that `follow` reads
    // synchronously become triggers of the effect, too.
    effect(() => this.actions.follow(this.message()));
  }

  ngOnInit(): void {
    // The four flags are read once, as start values. Unlike the message, a later change of these
    // inputs is not passed on.
    this.actions.start(this.message(), {
      isFollowing: this.isFollowing(),
      isFixed: this.isFixed(),
      isStarred: this.isStarred(),
      isSnoozed: this.isSnoozed(),
    });
  }

  ionBack(): boolean {
    // The closing is not awaited, because the method has to answer with a plain boolean at once.
    void this.nav.close(this.actions.state());
    return true;
  }

  protected async run(action: Action) {
    const key = this.keyOf(action);
    // The check and the entry into the list both happen before the first `await`, so a second tap
    // on the same row finds the key and does nothing. Other rows stay usable meanwhile.
    if (this.busy().includes(key)) return;
    this.busy.update(keys => [...keys, key]);
    try {
      await action.run();
    } catch (error) {
      await this.pageProvider.showError(error);
    } finally {
      // Runs after success and failure alike, after a failure only once `showError` has settled.
      // It takes out its own key alone, as other actions may still be under way, and it makes a
      // new array, without which the signal would not notify its readers.
      this.busy.update(keys => keys.filter(other => other !== key));
    }
  }

  private ownActions(): Action[] {
    const { isFollowing, isFixed, isStarred, isSnoozed, isClosed } = this.actions.state();
    const record = this.actions.record();
    // `can_reopen` matters only once the message is closed: with `can_edit` true and `can_reopen`
    // false, an open message gets the row and a closed one does not. A special message or one with
    // a task never gets it.
    const closes = record.can_edit && !record.is_special && !record.task && (!isClosed || record.can_reopen);
    const pins = record.is_syndic_administrator_admin_or_portal_employee && !isClosed && !record.moderation_needed;
    // Rows that do not apply stand here as false or undefined, which keeps the order of the others
    // fixed.
    const actions: (Action | false | undefined)[] = [
      {
        name: 'follow',
        icon: 'notifications',
        on: isFollowing,
        label: t(`modules.message.actions.action.${isFollowing ? 'following' : 'add_to_follower'}`),
        run: () => this.actions.toggleFollow(),
      },
      {
        name: 'star',
        icon: isStarred ? 'star' : 'star-outline',
        on: isStarred,
        label: t(`modules.message.actions.action.${isStarred ? 'starred' : 'add_to_favorites'}`),
        run: () => this.actions.toggleStar(),
      },
      {
        name: 'snooze',
        icon: 'time',
        on: isSnoozed,
        label: t('modules.message.actions.action.add_to_snooze'),
        run: () => this.actions.chooseSnooze(),
      },
      closes && {
        name: 'close',
        icon: isClosed ? 'mail-open' : 'checkmark',
        on: isClosed,
        label: t(`modules.message.actions.action.${isClosed ? 'reopen_message' : 'finish_message'}`),
        run: () => this.actions.toggleClose(),
      },
      pins && {
        name: 'pin',
        icon: 'pricetag',
        on: isFixed,
        label: t(`modules.message.actions.action.${isFixed ? 'remove_from_fixeds' : 'add_to_fixeds'}`),
        run: () => this.actions.toggleFixed(),
      },
    ];
    // TypeScript infers from `!!action` that nothing but actions is left, so no cast is needed.
    return actions.filter(action => !!action);
  }

  private administrativeActions(): Action[] {
    // Each label shows the current value and falls back to an invitation to set one. The `||` for
    // the priority and the deadline also replaces an empty text, while the `??` for the
    // responsible user replaces only a missing name.
    const { priority, priority_text, user_responsible, deadline } = this.actions.record();
    return [
      {
        name: 'priority',
        icon: 'medical',
        on: !!priority,
        label: priority_text || t('modules.message.actions.action.set_priority'),
        run: () => this.actions.choosePriority(),
      },
      {
        name: 'responsible',
        icon: 'person-circle',
        on: !!user_responsible,
        label: user_responsible?.name ?? t('modules.message.actions.action.set_responsible'),
        person: user_responsible,
        run: () => this.actions.chooseResponsible(),
      },
      {
        name: 'deadline',
        icon: 'calendar',
        on: !!deadline,
        label: formatDate(deadline, 'DD/MM/YYYY HH:mm') || t('modules.message.actions.action.set_deadline'),
        run: () => this.actions.chooseDeadline(),
      },
    ];
  }
}
