import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chooseFiles, readDataUrl } from '@/app/files';
import { TextPipe, t } from '@/app/texts';
import { List, type ListConfig } from '@/components/list/list.component';
import { path } from '@/providers/api.provider';
import { FilesProvider, type InlineFile, toInlineFile } from '@/providers/files.provider';
import { PageProvider } from '@/providers/page.provider';
import type { ProbativeDocument, ProbativeFile } from './records';

/**
 * What proves a person's link to a unit: the documents that the portal's management asks for, each with what has been
 * sent. Whatever the user adds or removes goes to the platform at once.
 */
@Component({
  selector: 'q-probative-documents',
  imports: [IonButton, IonIcon, List, TextPipe],
  template: `
    @for (document of documents(); track $index) {
      <div>
        <span [id]="'probative-document-' + $index">
          {{ document.id_configuration ? document.name : ('modules.message.view.optional_document_label' | t) }}
        </span>
        @if (sentFile(document); as file) {
          <ion-button class="sent" fill="outline" (click)="showOptions(file)">{{ file.original_name }}</ion-button>
        } @else {
          <ion-button [attr.aria-describedby]="'probative-document-' + $index" (click)="attach(document)">
            <ion-icon slot="start" name="attach" aria-hidden="true" />
            {{ 'modules.message.view.attach' | t }}
          </ion-button>
        }
      </div>
      @if (document.files; as files) {
        <q-list [data]="files" [config]="config" (itemsAction)="showOptions($event.row)" />
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
    div {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 4px 16px;
      padding: 4px 0;
      line-height: 1.35;
    }
    span {
      flex: 1 1 min-content;
    }
    q-list {
      margin-inline: 0;
    }
    ion-button {
      flex: none;
    }
    .sent {
      max-width: 60%;
      white-space: normal;
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProbativeDocuments {
  readonly documents = input.required<ProbativeDocument[]>();
  readonly id_portal = input.required<number>();
  /** The conversation with the management about them. */
  readonly id_message = input<number>();
  readonly id_responsible_moderation = input<number>();
  /** The platform has another record of them now, or may have one: an answer can get lost. */
  readonly changed = output();

  protected readonly config: ListConfig<ProbativeFile> = {
    item: { title: 'original_name', iconLeft: 'document', iconRight: 'more', textWrap: true },
  };

  /** The files that could not be sent, by the kind of document. */
  private readonly unsent = new Map<ProbativeDocument['id_configuration'], InlineFile[]>();
  private readonly filesProvider = inject(FilesProvider);
  private readonly pageProvider = inject(PageProvider);

  protected sentFile({ file }: ProbativeDocument): ProbativeFile | undefined {
    return file && 'original_name' in file ? file : undefined;
  }

  protected attach(document: ProbativeDocument): Promise<void> {
    const unsent = this.unsent.get(document.id_configuration);
    return this.filesProvider.offerFiles(
      () => this.send(document, readFiles),
      photo => this.send(document, () => readPhoto(photo)),
      [
        unsent && {
          text: `${t('common.retry')}: ${unsent.map(({ name }) => name).join(', ')}`,
          icon: 'refresh',
          run: () => this.send(document, () => Promise.resolve(unsent)),
        },
      ],
    );
  }

  protected showOptions(file: ProbativeFile): Promise<void> {
    return this.pageProvider.showActions(file.original_name, [
      {
        text: t('modules.message.view.attachment_options.download'),
        icon: 'download',
        run: () => this.filesProvider.openFile(this.path(path`/${file.id_file_user_unit_moderation}`)),
      },
      { text: t('common.remove'), icon: 'trash', role: 'destructive', run: () => this.remove(file) },
    ]);
  }

  private async send(document: ProbativeDocument, read: () => Promise<InlineFile[]>) {
    try {
      const file = await read();
      if (!file.length) return;
      const body = {
        id_message: this.id_message() ?? null,
        file_user_unit_moderation: document,
        file,
        id_responsible_moderation: this.id_responsible_moderation(),
      };
      this.unsent.set(document.id_configuration, file);
      await this.pageProvider.sendRequest<{ data?: object | null } | null>('post', this.path(), body, answer => {
        this.unsent.delete(document.id_configuration);
        if (Object.keys(answer?.data ?? {}).length) this.tell('attachment_added_successfully');
      });
      this.changed.emit();
    } catch (error) {
      await this.pageProvider.showError(error);
    }
  }

  private async remove({ id_file_user_unit_moderation: id, original_name: title }: ProbativeFile) {
    const message = t('modules.document.view.remove_document.message');
    if (!(await this.pageProvider.confirm({ title, message, danger: true }))) return;
    await this.pageProvider.delete(this.path(path`/${id}/remove`), () => this.tell('attachment_removed_successfully'));
    this.changed.emit();
  }

  private tell(what: 'attachment_added_successfully' | 'attachment_removed_successfully') {
    void this.pageProvider.showToast(t(`modules.message.view.messages.success.${what}`));
  }

  private path(file = '') {
    return ['user_unit/file', file, path`?id_portal=${this.id_portal()}`].join('');
  }
}

async function readFiles(): Promise<InlineFile[]> {
  return Promise.all((await chooseFiles({ multiple: true })).map(toInlineFile));
}

/** The platform takes photos as whole data URLs. */
async function readPhoto(photo: File): Promise<InlineFile[]> {
  return [{ name: photo.name, content: await readDataUrl(photo) }];
}
