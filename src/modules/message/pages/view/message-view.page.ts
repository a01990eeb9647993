import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  afterRenderEffect,
  computed,
  effect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { drawn } from '@/app/drawn';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { FollowEnd } from '@/components/comment/follow-end.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { MessageMenuProvider } from '@/modules/message/message-menu.provider';
import { MessageProvider } from '@/modules/message/message.provider';
import { type Message, isPinned, subjectOf } from '@/modules/message/records';
import { TaskInfo } from '@/modules/message/task/task-info.component';
import type { CustomFormProps } from '@/modules/task-form/records';
import { TaskSection } from '@/modules/task-form/task-section.component';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { MessageModeration } from './message-moderation.component';
import { MessageReplyBar } from './message-reply-bar.component';
import { MessageStore } from './message-store';
import { MessageThread } from './message-thread.component';

/** How long a task waits for its replies, in milliseconds. */
const PATIENCE = 2000;

/** A message, or a task with its form, and the conversation about it. */
@Component({
  selector: 'message-view-page',
  imports: [
    FollowEnd,
    Header,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonIcon,
    IonToolbar,
    MessageModeration,
    MessageReplyBar,
    MessageThread,
    Pending,
    Refresher,
    TaskInfo,
    TaskSection,
    TextPipe,
  ],
  providers: [MessageStore],
  templateUrl: './message-view.page.html',
  styleUrl: './message-view.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageViewPage implements OnInit {
  readonly message = input.required<Message>();

  protected readonly store = inject(MessageStore);
  protected readonly isDrawn = drawn(this.store.loaded.value);
  private readonly replies = viewChild.required(MessageThread);
  /** Whether the replies are late. A task can do without them: it may be wanted where there is hardly a connection. */
  private readonly isLate = signal(false);
  /** A task waits for its replies, as the page begins at their end: past a long form it would jump there. */
  protected readonly isComplete = computed(() => {
    const message = this.store.loaded.value();
    return !!message && (!message.task || this.replies().isKnown() || this.isLate());
  });
  protected readonly pending = {
    ...this.store.loaded,
    isLoading: computed(() => !!this.store.loaded.value() || this.store.loaded.isLoading()),
  };
  protected readonly title = computed(() => subjectOf(this.store.message()));
  /** Whether the title bar has no room for the whole subject, which then stands above the text. */
  protected readonly isCut = signal(false);
  /** What the user has marked the message with. */
  protected readonly icons = computed(() => {
    const { is_user_starred, snooze_datetime, following } = this.store.message();
    const icons = [
      is_user_starred && 'star-outline',
      snooze_datetime && 'time',
      following?.is_user_following && 'notifications',
      this.store.isClosed() && 'checkmark',
    ].filter(icon => !!icon) as string[];
    return icons.length ? icons : ['ellipsis-vertical'];
  });
  protected readonly canReopen = computed(() => {
    const { can_reopen, is_special, task } = this.store.message();
    return !!can_reopen && !is_special && !task;
  });

  private readonly nav = inject(Nav);
  private readonly session = inject(SessionProvider);
  private readonly menuProvider = inject(MessageMenuProvider);
  private readonly messageProvider = inject(MessageProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly appReview = inject(AppReviewProvider);

  constructor() {
    effect(onCleanup => {
      const waiting = this.store.loaded.value() && setTimeout(() => this.isLate.set(true), PATIENCE);
      onCleanup(() => clearTimeout(waiting));
    });
    afterRenderEffect(() => {
      this.title();
      const { scrollHeight = 0, clientHeight = 0 } = this.nav.element.querySelector('ion-title span') ?? {};
      this.isCut.set(scrollHeight > clientHeight);
    });
  }

  ngOnInit(): void {
    this.store.open(this.message());
    this.appReview.addPoint(2);
    this.appReview.display();
  }

  protected toggleClose() {
    return this.messageProvider.closeMessage(this.store.message());
  }

  /** For a tap anywhere on the title bar but on the way out. */
  protected async openActions({ target }: Event) {
    if ((target as Element).closest('[slot=start]')) return;
    // What the inbox knows of it does not say what the user may do.
    const message = await this.store.loaded.need();
    if (!message) return;
    this.nav.modal(
      'message-view-actions-modal',
      {
        message: this.store.message,
        isFollowing: !!message.following?.is_user_following,
        isFixed: isPinned(message),
        isStarred: !!message.is_user_starred,
        isSnoozed: !!message.snooze_datetime,
      },
      { backdropDismiss: false },
    );
  }

  protected async createSubtask({ idFlow, idForm }: CustomFormProps) {
    const { id_message_type, subject, id_message } = this.store.message();
    const portal = this.session.portal();
    if (!portal) return;
    const boxes = await this.getBoxes(portal.id_portal);
    if (!boxes) return;
    const created = await this.nav.modal(
      'message-form',
      {
        messageResource: { id_message_type, id_flow: idFlow, subject, id_task_parent: id_message },
        portal,
        menu: boxes.categories,
        indication_type_categories: boxes.indication_type_categories,
        provider_categories: boxes.provider_categories,
        is_manager: true,
        id_form: idForm,
      },
      { backdropDismiss: false },
    ).closed;
    // There may be a new task even if the platform did not say which.
    this.messageProvider.tell({ id_message });
    const started = t('modules.message.view.messages.success.flow_started_successfully');
    if (created) await this.pageProvider.showToast(`${started} #${created.id_message}`);
  }

  /** What a new task can be: as last time, or as the platform says where the inbox was never open. */
  private async getBoxes(id_portal: number) {
    return (await this.pageProvider.waitFor(this.menuProvider.load(id_portal)))?.value;
  }
}
