/*
 * Gathers the text, pictures and documents of a reply and hands them to `MessageStore`. The
 * compose field and the emoji picker share `text`, while `images` and `documents` hold the
 * attachments that the badge counts. Pictures from the editor and from the file menu both pass
 * through `take`, which replaces the whole set or leaves it as it was. `send` joins both lists,
 * empties them and emits `sent` without waiting for the platform.
 */
import { ChangeDetectionStrategy, Component, computed, inject, output, signal, viewChild } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { isNative } from '@/app/device';
import { readDataUrl } from '@/app/files';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { MessageCompose } from '@/components/comment/message-compose.component';
import { EmojiPicker } from '@/components/emoji-picker/emoji-picker.component';
import { type ImageEditorFile, ImageEditorLink } from '@/components/image-editor/image-editor-link.component';
import type { CustomFormFileValue } from '@/modules/task-form/records';
import { exchangeDocuments } from '@/modules/task-form/task-files.component';
import { type Attachment, FilesProvider } from '@/providers/files.provider';
import { PageProvider } from '@/providers/page.provider';
import { MessageStore } from './message-store';

/** What all pictures of a reply may weigh, in megabytes. */
const LIMIT = 40;
const TEXTS = 'modules.message.view.attachment_options';

/** Where a reply is written, with its pictures and, in a task, documents of the condominium. */
@Component({
  selector: 'message-reply-bar',
  imports: [EmojiPicker, ImageEditorLink, IonBadge, IonButton, IonIcon, MessageCompose, TextPipe],
  template: `
    <q-message-compose
      multiline
      [placeholder]="'modules.message.index.send_message' | t"
      [(text)]="text"
      (focused)="picksEmoji.set(false)"
      (send)="send($event)"
    >
      <ion-button fill="clear" [attr.aria-label]="'common.attachment' | t" (click)="attach()">
        <ion-icon slot="icon-only" name="add" aria-hidden="true" />
        @if (count(); as count) {
          <ion-badge>{{ count }}</ion-badge>
        }
      </ion-button>
      @if (!isNative) {
        <ion-button
          fill="clear"
          [attr.aria-label]="'components.emoji-picker.title' | t"
          (click)="picksEmoji.set(!picksEmoji())"
        >
          <ion-icon slot="icon-only" name="happy" aria-hidden="true" />
        </ion-button>
      }
    </q-message-compose>
    <q-image-editor-link
      #pictures
      multiple
      [files]="images()"
      (done)="take($event)"
      (click)="$event.stopPropagation()"
    />
    @defer (when picksEmoji()) {
      @if (picksEmoji()) {
        <emoji-picker [(text)]="text" />
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageReplyBar {
  /** A reply is in the thread now. */
  readonly sent = output();

  /**
   * A template sees only members of its class, so the imported constant is repeated as a field.
   */
  protected readonly isNative = isNative;
  protected readonly text = signal('');
  protected readonly picksEmoji = signal(false);
  protected readonly images = signal<ImageEditorFile[]>([]);
  private readonly documents = signal<CustomFormFileValue[]>([]);
  protected readonly count = computed(() => this.images().length + this.documents().length);

  private readonly store = inject(MessageStore);
  private readonly nav = inject(Nav);
  private readonly filesProvider = inject(FilesProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly pictures = viewChild.required<ImageEditorLink>('pictures');

  protected send(text: string) {
    const images = this.images().map(({ file, src }) => ({ name: file.name, content: src }));
    // The files are collected before `clear`, which would otherwise leave nothing to send. The new
    // array is not affected when the two signals are emptied.
    const files = [...images, ...this.documents()] as Attachment[];
    this.clear();
    // Not awaited: the store adds the reply to the thread before it starts sending, so the row is
    // already there when `sent` is emitted. If sending fails, the store marks that row and shows
    // the error.
    void this.store.reply(text, files);
    this.sent.emit();
  }

  protected attach() {
    // The array at the end holds extra entries, with a falsy value in place of one that does not
    // apply: documents are offered only in a task, and clearing only when `count` is above 0.
    return this.filesProvider.offerFiles(
      () => this.pictures().open(),
      async file => {
        // `take` expects the complete set, so the pictures so far go along with the new one. The
        // toast follows only if the set was accepted; otherwise `take` has already shown an alert.
        const isTaken = this.take([...this.images(), { file, src: await readDataUrl(file) }]);
        if (isTaken) await this.tell('photo_added');
      },
      [
        !!this.store.message().task && {
          text: t('modules.message.view.custom_form.attachment_options.quorvi_document'),
          icon: 'document',
          run: () => this.chooseDocuments(),
        },
        this.count() && {
          text: t(`${TEXTS}.clear_attachments`),
          icon: 'trash',
          run: () => {
            this.clear();
            return this.tell('cleared');
          },
        },
      ],
    );
  }

  /** Takes pictures as long as all of them can be sent together. Gives whether that is so. */
  protected take(images: ImageEditorFile[]) {
    // File sizes are in bytes, so dividing twice by 1024 gives megabytes. Two pictures of 20 MB
    // make exactly 40 and still pass; one byte more is refused. Documents do not count towards
    // this limit.
    const size = images.reduce((sum, { file }) => sum + file.size, 0) / 1024 / 1024;
    // A set that is too large is refused as a whole, and the pictures accepted earlier stay in
    // place.
    if (size <= LIMIT) this.images.set(images);
    else
      void this.pageProvider.showAlert(t(`${TEXTS}.limit`, { size: LIMIT }), t(`${TEXTS}.too_large`), t('common.ok'));
    return size <= LIMIT;
  }

  private tell(news: 'cleared' | 'photo_added') {
    return this.pageProvider.showToast(t(`${TEXTS}.${news}`), { position: 'top' });
  }

  private async chooseDocuments() {
    const uuids = this.documents().map(({ file }) => file.uuid);
    // The modal is given the uuids of the documents chosen so far, and the result is awaited
    // through `closed`.
    const chosen = await this.nav.modal('message-select-quorvi-document', { multiple: true, uuids }).closed;
    // A modal that closes without a result leaves the list alone. An empty array is truthy, so it
    // does count as a result and goes on to `exchangeDocuments`.
    if (chosen) this.documents.update(documents => exchangeDocuments(documents, chosen));
  }

  /**
   * Empties the attachments only; `text` is not touched, so clearing them from the menu keeps what
   * has been written.
   */
  private clear() {
    this.images.set([]);
    this.documents.set([]);
  }
}
