import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { firstValueFrom } from 'rxjs';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { ApiProvider } from '@/providers/api.provider';
import { FilesProvider, toInlineFile } from '@/providers/files.provider';
import { PageProvider } from '@/providers/page.provider';
import type { CustomFormField } from './custom-form-field';
import type { CustomFormFileValue } from './records';

type StoredFile = CustomFormFileValue['file'];

/** The files of a task that exists already: each one goes to the platform as soon as it is chosen. */
@Component({
  selector: 'q-task-files',
  imports: [IonButton, IonIcon, IonItem, IonLabel, TextPipe],
  template: `
    @for (entry of files(); track entry.file.uuid) {
      <ion-item lines="none">
        <ion-icon slot="start" name="document-outline" aria-hidden="true" />
        <ion-label>
          <strong>{{ entry.file.name || ('common.attachment' | t) }}</strong>
        </ion-label>
        @if (entry.file.url || !props().readonly) {
          <ion-button
            slot="end"
            fill="clear"
            [attr.aria-label]="'common.options' | t"
            (click)="showOptions(entry.file)"
          >
            <ion-icon slot="icon-only" name="ellipsis-vertical" />
          </ion-button>
        }
      </ion-item>
    }
    <ion-button
      class="select"
      expand="full"
      fill="clear"
      [disabled]="!!props().readonly || sending() || (!props().multiple && !!files().length)"
      (click)="attach()"
    >
      <ion-icon slot="start" name="attach" aria-hidden="true" />
      {{ sending() ? ('common.sending_file' | t) + '...' : ('modules.message.view.attach' | t) }}
    </ion-button>
  `,
  styleUrl: '../../components/item-file/item-file.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TaskFiles {
  readonly field = input.required<CustomFormField>();

  protected readonly props = computed(() => this.field().props);
  protected readonly files = computed(() => [this.field().value()].flat().flatMap(readFile));
  /** Files are on their way to the platform. */
  protected readonly sending = computed(() => !!this.field().saver!.upload());

  private readonly api = inject(ApiProvider);
  private readonly filesProvider = inject(FilesProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);

  protected attach(): Promise<void> {
    const texts = 'modules.message.view.custom_form.attachment_options';
    return this.pageProvider.showActions(t('modules.message.view.attachment_options.title'), [
      { text: t(`${texts}.attach`), icon: 'attach', run: () => this.upload() },
      { text: t(`${texts}.quorvi_document`), icon: 'document', run: () => this.chooseDocuments() },
    ]);
  }

  protected showOptions(file: StoredFile): Promise<void> {
    const { name = '', type, url } = file;
    return this.pageProvider.showActions(name, [
      !!url && {
        text: t('modules.message.view.attachment_options.download'),
        icon: 'download',
        run: () => this.filesProvider.openFiles([{ name, url, is_image: type === 'image/jpeg' }]),
      },
      !this.props().readonly && {
        text: t('common.remove'),
        icon: 'trash',
        role: 'destructive',
        run: () => this.remove(file),
      },
    ]);
  }

  private async upload() {
    const chosen = await this.filesProvider.pickFiles({ multiple: this.props().multiple });
    if (!chosen.length) return;
    const { upload } = this.field().saver!;
    upload.set(this.send(chosen));
    await upload();
    upload.set(undefined);
  }

  private async send(chosen: File[]) {
    try {
      const body = await Promise.all(chosen.map(toInlineFile));
      const stored = await firstValueFrom(this.api.post<StoredFile | StoredFile[]>('upload/multipart', body));
      const added = [stored].flat().map(file => ({ type: 'file' as const, value: file.uuid, file }));
      this.field().set([...this.files(), ...added]);
      return true;
    } catch (error) {
      await this.pageProvider.showError(error);
      return false;
    }
  }

  private async chooseDocuments() {
    const uuids = this.files().map(({ file }) => file.uuid);
    const { multiple } = this.props();
    const chosen = await this.nav.modal('message-select-quorvi-document', { multiple, uuids }).closed;
    if (chosen) this.field().set(exchangeDocuments(this.files(), chosen));
  }

  private async remove({ uuid }: StoredFile) {
    const texts = 'modules.message.view.custom_form.attachment_options.remove_file';
    const question = { title: t(`${texts}.title`), message: t(`${texts}.message`), danger: true };
    if (!(await this.pageProvider.confirm(question))) return;
    this.field().set(this.files().filter(({ file }) => file.uuid !== uuid));
  }
}

/** The platform may have no more of a file than its id, and an empty record where there is none. */
function readFile(stored: unknown): CustomFormFileValue[] {
  const isRecord = stored && typeof stored === 'object';
  const entry = (isRecord ? stored : { type: 'file', value: stored }) as CustomFormFileValue;
  const uuid = entry.file?.uuid ?? entry.value;
  return uuid ? [{ ...entry, file: { ...entry.file, uuid: String(uuid) } }] : [];
}

/** The files with these documents of the condominium in the place of the earlier ones. Of those only the uuid may be known. */
export function exchangeDocuments(
  files: CustomFormFileValue[],
  documents: CustomFormFileValue[],
): CustomFormFileValue[] {
  const isIn = (list: CustomFormFileValue[], { file }: CustomFormFileValue) =>
    list.some(other => other.file.uuid === file.uuid);
  const kept = files.filter(entry => entry.type === 'file' || isIn(documents, entry));
  return [...kept, ...documents.filter(entry => !isIn(files, entry))];
}
