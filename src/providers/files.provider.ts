import { Injectable, inject } from '@angular/core';
import { isNative, openAddress, platform } from '@/app/device';
import { chooseFiles, readDataUrl, takePhoto } from '@/app/files';
import { Navigation } from '@/app/navigation';
import { t } from '@/app/texts';
import { ApiProvider } from './api.provider';
import { PageProvider } from './page.provider';
import { SessionProvider } from './session.provider';

/** Where the platform has a file, and how the phone opens it. */
interface FileRecord {
  url: string;
  type?: string;
  original_name?: string;
}

/** A file that somebody has attached to something. */
export interface Attachment {
  name: string;
  is_image?: boolean;
  /** The file itself as a data URL, while it is on this phone only. */
  content?: string;
  url?: string;
  photoUrl?: string;
}

/** A file that travels in the body of a request, as Base64. */
export interface InlineFile {
  name: string;
  content: string;
}

export async function toInlineFile(file: File): Promise<InlineFile> {
  return { name: file.name, content: (await readDataUrl(file)).replace(/^[^,]*,/, '') };
}

const MEGABYTE = 1024 * 1024;

/** Opens files, and has the user choose some to attach. What is only an address goes to `openAddress`. */
@Injectable({ providedIn: 'root' })
export class FilesProvider {
  private readonly api = inject(ApiProvider);
  private readonly navigation = inject(Navigation);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  /**
   * Offers to choose files, to take a photo where the phone's own chooser does not offer that, and what else there is. Where
   * there is only the first, it begins at once: browsers open their chooser only when the user has just tapped.
   */
  async offerFiles(
    choose: () => unknown,
    take: (photo: File) => unknown,
    more: Parameters<PageProvider['showActions']>[1] = [],
  ): Promise<void> {
    const photograph = async () => {
      try {
        const photo = await takePhoto();
        if (photo) await take(photo);
      } catch (error) {
        await this.pageProvider.showError(error);
      }
    };
    const others = [
      platform === 'android' && {
        text: t('components.forms.item-file.take_picture'),
        icon: 'camera',
        run: photograph,
      },
      ...more,
    ];
    if (!others.some(Boolean)) return void (await choose());
    await this.pageProvider.showActions(t('components.forms.item-file.attachment_options'), [
      { text: t('components.forms.item-file.select_files'), icon: 'attach', run: choose },
      ...others,
      { text: t('common.dismiss'), icon: 'close', role: 'cancel' },
    ]);
  }

  /** Has the user choose files or take a photo. Files above `maxSize` megabytes are left out, and the user is told. */
  async pickFiles({ multiple = false, maxSize = 40 } = {}): Promise<File[]> {
    let files: File[] = [];
    const choose = async () => void (files = await chooseFiles({ multiple }));
    await this.offerFiles(choose, photo => void (files = [photo]));
    const isTooLarge = ({ size }: File) => size > maxSize * MEGABYTE;
    const problem = t('components.forms.item-file.file_upload_error_size', { size: maxSize });
    const refused = files.filter(isTooLarge).map(({ name }) => `${name}\n${problem}`);
    if (refused.length) await this.pageProvider.showAlert(refused.join('\n\n'), t('common.send_error'), t('common.ok'));
    return files.filter(file => !isTooLarge(file));
  }

  /** Fetches a file's record from a path of the platform, offers to open the file, and opens it with the phone's viewer. */
  async openFile(path: string, title?: string): Promise<void> {
    const isCurrent = this.session.watch();
    const file = await this.pageProvider.waitFor(this.api.get<FileRecord | null>(path));
    if (file === undefined) return;
    if (!file?.url) return this.pageProvider.showAlert(t('common.download_error'), t('common.send_error'));
    if (!(await this.offerToOpen(title))) return;
    if (!isNative || !file.type) return openAddress(file.url);
    const opened = import('@/app/downloads').then(({ openDownload }) => openDownload(file, isCurrent));
    await this.pageProvider.waitFor(opened, { failed: { text: t('common.download_error') } });
  }

  /** Offers to open the file that has this address. */
  async openFileUrl(url: string, title?: string): Promise<void> {
    if (await this.offerToOpen(title)) await openAddress(url);
  }

  /** Opens attachments: pictures in the gallery, others in the phone's browser. The user chooses among several. */
  async openFiles(files?: Attachment[] | null): Promise<void> {
    if (!files) return;
    if (files.every(isImage)) return this.openGallery(files);
    const file = files.length === 1 ? files[0] : await this.choose(files);
    if (file && isImage(file)) await this.openGallery(files, file);
    else if (file?.url) await openAddress(file.url);
  }

  /** Opens the gallery with the pictures among the files, at the one that is given. */
  async openGallery(files: Attachment[], first = files.find(isImage)): Promise<void> {
    const images = files.filter(isImage);
    if (!images.length) return;
    await this.navigation.modal('image-gallery', {
      files: images.map(({ name, content: src, url, photoUrl }) => (src ? { name, src } : { name, url, photoUrl })),
      first: images.indexOf(first!),
    }).shown;
  }

  private offerToOpen(title = t('common.message_open_file')) {
    return this.pageProvider.confirm({ title, yes: t('common.open'), no: t('common.cancel') });
  }

  private async choose(files: Attachment[]) {
    const { alertController } = await import('@/app/overlays');
    const alert = await alertController.create({
      header: t('modules.message.view.select_the_desired_file'),
      inputs: files.map(({ name }, value) => ({ type: 'radio', label: name, value })),
      buttons: [
        { text: t('common.cancel'), role: 'cancel' },
        // Without a choice there is nothing to open yet.
        { text: t('common.open'), role: 'open', handler: (value?: number) => value !== undefined },
      ],
    });
    await alert.present();
    const { role, data } = await alert.onWillDismiss<{ values: number }>();
    return role === 'open' ? files[data!.values] : undefined;
  }
}

const isImage = ({ is_image, content }: Attachment) => is_image || !!content?.includes('data:image');
