import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import dayjs from 'dayjs';
import { firstValueFrom } from 'rxjs';
import { onReturn } from '@/app/awake';
import { isSet } from '@/app/flag';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { t } from '@/app/texts';
import { MessageProvider } from '@/modules/message/message.provider';
import { NewMessages } from '@/modules/message/new-messages';
import { type Message, type MessagePerson, isClosed } from '@/modules/message/records';
import { AppReviewProvider } from '@/providers/app-review.provider';
import type { Attachment } from '@/providers/files.provider';
import { keepSame } from '@/providers/keep-same';
import { PageProvider, getErrorCode, lookFirst } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { OwnReplies } from './own-replies';

/** A reply as the platform has it. */
export interface MessageReply {
  id_message_reply?: number;
  /** Missing where somebody has sent nothing but pictures. */
  description?: string | null;
  date: string;
  is_owner?: boolean;
  user?: Partial<MessagePerson>;
  files?: Attachment[] | null;
}

/** A reply written on this phone, until it comes back from the platform. */
export interface OwnReply extends MessageReply {
  status: 'pending' | 'error' | undefined;
  advice?: string;
  /** The newest row when it came back without an id: once the thread has been loaded anew, it is in there. */
  before?: MessageReply;
}

/** Saves a reply as it is sent, and what the platform then has in its place. */
interface SavedReply extends MessageReply {
  created?: string;
  file?: Attachment[];
}

/** The message that a page shows, its thread, and what the user does there. Each page has one of its own. */
@Injectable()
export class MessageStore {
  private readonly messageProvider = inject(MessageProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);
  private readonly appReview = inject(AppReviewProvider);
  private readonly nav = inject(Nav);
  private readonly ownReplies = inject(OwnReplies);
  private readonly newMessages = inject(NewMessages);

  private readonly opened = signal<Message | undefined>(undefined);
  readonly loaded = load(
    id => this.messageProvider.getSingle(this.session.idPortal()!, id),
    () => this.opened()?.id_message,
  );
  /** Until it has been loaded, what the opener knows of it. */
  readonly message = computed(() => this.loaded.value() ?? this.opened()!);
  readonly isClosed = computed(() => isClosed(this.message()));
  /** Whether replies are taken: in a poll the question has a say of its own, also after its end. */
  readonly canReply = computed(() => {
    const { type, surveys, can_reply } = this.message();
    if (type?.code === 'surveys' && surveys?.length) return isSet(surveys[0]!.can_comment);
    return isSet(can_reply ?? true) && !this.isClosed();
  });

  readonly attachments = load(
    id => this.messageProvider.getAttachments(id),
    () => this.loaded.value()?.id_message,
  );
  readonly files = computed(() =>
    (this.attachments.value() ?? []).filter(({ id_message_reply }) => Number(id_message_reply) === 0),
  );

  /** As the platform gives them: the newest first. */
  readonly rows = signal<MessageReply[]>([]);
  private readonly own = computed(() => this.ownReplies.of(this.message().id_message));
  /** The whole thread. A reply that has come back from the platform takes the place of what was sent. */
  readonly replies = computed((): (MessageReply | OwnReply)[] => {
    const isIn = (rows: MessageReply[], reply: OwnReply) =>
      'before' in reply
        ? rows[0] !== reply.before
        : rows.some(row => isSameId(row.id_message_reply, reply.id_message_reply));
    return [...this.rows().toReversed(), ...this.own()().filter(reply => !isIn(this.rows(), reply))];
  });

  constructor() {
    // The thread comes anew by itself, and with it the message, which somebody may have closed.
    onReturn(() => this.loaded.refresh());
    this.messageProvider.changed.pipe(takeUntilDestroyed()).subscribe(({ id_message, ...news }) => {
      if (!isSameId(id_message, this.opened()?.id_message)) return;
      const message = this.loaded.value();
      // The platform may have noted it in the thread, too.
      void this.nav.reload(message, keepSame(message, { ...message, ...news }));
    });
    this.messageProvider.filledIn.pipe(takeUntilDestroyed()).subscribe(id => {
      if (isSameId(id, this.opened()?.id_message) && this.loaded.isLoading()) void this.loaded.refresh();
    });
  }

  open(message: Message): void {
    this.opened.set(message);
    // Keeps the user's replies that are not sent yet. The others come with the thread, each in its place.
    this.own().update(own => own.filter(({ status }) => status));
    void this.newMessages.remember(message.id_message);
  }

  /** Shows a reply at once, and sends it. */
  reply(description: string, files: Attachment[]): Promise<void> {
    const { id_user, name, photo } = this.session.user()!;
    const reply = {
      description: description.trimEnd(),
      date: dayjs().format(),
      is_owner: true,
      user: { id_user, name, photo },
      files,
      status: 'pending' as const,
    };
    this.own().update(own => [...own, reply]);
    return this.send(reply);
  }

  /** Sends a reply once more that could not be sent. */
  async resend(reply: MessageReply): Promise<void> {
    // A second tap may come before the thread is drawn anew: the reply that it means is no longer in the list.
    const own = this.own()().find(other => other === reply);
    if (own) await this.send(this.exchange(own, { ...own, status: 'pending' }), 'resending');
  }

  private async send(reply: OwnReply, status = 'sending') {
    const body = { ...reply, advice: undefined, file: [], modification_history: [], status };
    const wasOnline = navigator.onLine;
    try {
      const { id_message } = this.message();
      const saved = await firstValueFrom(this.messageProvider.reply<SavedReply | null>(id_message, body));
      this.appReview.addPoint(5);
      this.appReview.display();
      if (!saved?.id_message_reply) {
        this.exchange(reply, { ...reply, status: undefined, before: this.rows()[0] });
        // The user may have come back to the message on another page meanwhile.
        return this.messageProvider.tell({ id_message });
      }
      const { created = reply.date, file, files } = saved;
      this.exchange(reply, {
        ...reply,
        ...saved,
        // The platform may give it back as markup.
        description: reply.description,
        date: created,
        files: file ?? files,
        is_owner: true,
        status: undefined,
      });
      void this.loaded.refresh();
    } catch (error) {
      const advice = lookFirst(error, wasOnline) ?? reply.advice;
      this.exchange(reply, { ...reply, status: 'error', advice });
      const text = t('modules.message.messages.error.message_could_not_be_sent');
      await this.pageProvider.showError(error, getErrorCode(error) === 401 ? {} : { text, advice });
    }
  }

  private exchange(reply: OwnReply, next: OwnReply) {
    this.own().update(own => own.map(other => (other === reply ? next : other)));
    return next;
  }
}
