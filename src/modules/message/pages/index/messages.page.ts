import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { onReturn } from '@/app/awake';
import { IconPipe } from '@/app/icons';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Fab } from '@/components/fab/fab.component';
import { Header } from '@/components/header/header.component';
import { InfiniteScroll } from '@/components/infinite-scroll/infinite-scroll.component';
import { List, type ListConfig, type ListItemConfig, type ListTap } from '@/components/list/list.component';
import { Refresher } from '@/components/refresher/refresher.component';
import {
  type MessageBox,
  MessageMenuProvider,
  defaultMenu,
  statusFilters,
} from '@/modules/message/message-menu.provider';
import { MessageProvider } from '@/modules/message/message.provider';
import { NewMessages } from '@/modules/message/new-messages';
import { type Message, isClosed } from '@/modules/message/records';
import { FilesProvider } from '@/providers/files.provider';
import { changeRow } from '@/providers/keep-same';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { messageRow } from './message-row';
import { ModerationQueue } from './moderation-queue.component';

/** The messages of the portal, by box and state, below what waits for the user's decision and what is pinned. */
@Component({
  selector: 'message-index-page',
  imports: [
    Empty,
    Fab,
    Header,
    IconPipe,
    InfiniteScroll,
    IonButton,
    IonContent,
    List,
    ModerationQueue,
    Refresher,
    TextPipe,
  ],
  templateUrl: './messages.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class MessageIndexPage {
  private readonly nav = inject(Nav);
  private readonly session = inject(SessionProvider);
  private readonly messageProvider = inject(MessageProvider);
  private readonly menuProvider = inject(MessageMenuProvider);
  private readonly filesProvider = inject(FilesProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly newMessages = inject(NewMessages);

  protected readonly menu = load(id_portal => this.menuProvider.load(id_portal), this.session.idPortal);
  protected readonly boxes = computed(() => this.menu.value() ?? defaultMenu());
  private readonly chosenBox = signal<MessageBox | undefined>(undefined);
  protected readonly box = computed(() => {
    const { menu } = this.boxes();
    const chosen = this.chosenBox();
    return menu.find(({ code, title }) => code === chosen?.code && title === chosen?.title) ?? menu[0]!;
  });
  protected readonly statuses = statusFilters();
  protected readonly status = signal(this.statuses[0]!);
  protected readonly searchTerm = signal('');
  /** What an empty list says. It names the box and the status, where these leave messages out. */
  protected readonly empty = computed(() => {
    const [box, status] = [this.box(), this.status()];
    if (box.code === 'inbox' && status.code === 'all') return t('modules.message.index.empty');
    return t('modules.message.index.empty_in', { box: box.title, status: status.title });
  });

  protected readonly queue = load(id_portal => this.messageProvider.getAllToModerate(id_portal), this.session.idPortal);
  private readonly showsPinned = computed(
    () => this.box().code === 'inbox' && this.status().code === 'opened' && !this.searchTerm(),
  );
  private readonly fixed = load(
    id_portal => this.messageProvider.getAllFixed(id_portal, 'inbox'),
    () => (this.showsPinned() ? this.session.idPortal() : undefined),
  );
  /** Without those that the user has just unpinned. */
  protected readonly pinned = computed(() => (this.fixed.value() ?? []).filter(({ fixed }) => fixed !== false));

  protected readonly params = computed(() => ({
    subject: this.searchTerm(),
    situation: this.status().code,
    box: this.box().code,
  }));
  protected readonly rows = signal<Message[]>([]);
  /** What is pinned stands above the list, and only there. */
  protected readonly listed = computed(() =>
    this.rows().filter(row => !this.pinned().some(({ id_message }) => isSameId(id_message, row.id_message))),
  );

  private readonly row: ListItemConfig<Message> = {
    ...messageRow,
    badgeRight: message => (this.newMessages.has(message) ? t('modules.message.index.new') : ''),
    badgeClass: () => 'badge-blue',
  };
  protected readonly config: ListConfig<Message> = {
    item: {
      ...this.row,
      iconExtra: ({ files }) =>
        files?.length ? (files.every(({ is_image }) => is_image) ? 'images' : 'attach') : undefined,
      iconExtraLabel: t('modules.message.view.attachments'),
    },
  };
  protected readonly pinnedConfig: ListConfig<Message> = { item: { ...this.row, iconRight: 'pricetag' } };

  constructor() {
    void this.newMessages.remember();
    onReturn(() => this.queue.refresh());
    onReturn(() => this.fixed.refresh());
    this.messageProvider.changed.pipe(takeUntilDestroyed()).subscribe(news => void this.follow(news));
  }

  /** Shows a message as it is now, unless it has no place here any more, and loads anew. */
  private follow(news: Message) {
    const isIt = ({ id_message }: Message) => isSameId(id_message, news.id_message);
    if (news.moderation_needed === false) return this.nav.reload(this.queue.value()?.find(isIt));
    const [state, box] = [this.status().code, this.box().code];
    const hasLeft =
      (news.status && state !== 'all' && isClosed(news) !== (state === 'closed')) ||
      (box === 'favorites' && news.is_user_starred === false) ||
      (box === 'snooze' && news.snooze_datetime === null);
    const change = (row?: Message) => ({ row, now: row && !hasLeft ? { ...row, ...news } : undefined });
    const { row, now } = change(this.fixed.value()?.find(isIt));
    const loaded = this.nav.reload(row, now);
    // What is pinned is in the list too, where the platform may tell more or less of it.
    this.rows.update(rows => changeRow(rows, change(rows.find(isIt))));
    return loaded;
  }

  protected async chooseBox() {
    const chosen = await this.nav.modal('message-menu', {
      menu: this.boxes().menu,
      status: this.statuses,
      menuSelected: this.box(),
      statusSelected: this.status(),
    }).closed;
    if (chosen?.menuSelected) this.chosenBox.set(chosen.menuSelected);
    if (chosen?.statusSelected) this.status.set(chosen.statusSelected);
  }

  protected async tap({ row, icon }: ListTap<Message>) {
    if (!icon) return this.open(row);
    if (row.files?.every(({ url, photoUrl }) => url ?? photoUrl)) return this.filesProvider.openFiles(row.files);
    // The list may tell only that there are some.
    const files = await this.pageProvider.waitFor(this.messageProvider.getAttachments(row.id_message));
    if (files === undefined) return;
    const own = (files ?? []).filter(({ id_message_reply }) => Number(id_message_reply) === 0);
    return own.length ? this.filesProvider.openFiles(own) : this.open(row);
  }

  protected open(message: Message) {
    return this.nav.push('message-view', { message });
  }

  protected async create() {
    // Without them there is next to nothing to write about.
    const boxes = await this.menu.need();
    const portal = this.session.portal();
    // The user may have gone elsewhere meanwhile.
    if (!boxes || !portal || !this.nav.element.offsetParent) return;
    const { categories: menu, indication_type_categories, provider_categories, is_manager } = boxes;
    const created = await this.nav.modal(
      'message-form',
      { portal, menu, indication_type_categories, provider_categories, is_manager },
      { backdropDismiss: false },
    ).closed;
    this.chosenBox.set(undefined);
    void this.nav.reload();
    if (created) await this.open(created);
  }
}
