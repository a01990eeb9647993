import { Injectable, inject } from '@angular/core';
import { Navigation } from '@/app/navigation';
import { t } from '@/app/texts';
import { PageProvider } from './page.provider';

/** A file that somebody has attached to something. */
export interface Attachment {
  name: string;
  is_image?: boolean;
  /** The file itself as a data URL, while it is on this phone only. */
  content?: string;
  url?: string;
  photoUrl?: string;
}

/** Shows attachments: pictures in the gallery, other files in the phone's browser. */
@Injectable({ providedIn: 'root' })
export class FilesProvider {
  private readonly navigation = inject(Navigation);
  private readonly pageProvider = inject(PageProvider);

  /** Opens what there is. When that is not clear, the user chooses. */
  async openFiles(files?: Attachment[] | null): Promise<void> {
    if (!files) return;
    if (files.every(isImage)) return this.openGallery(files);
    const file = files.length === 1 ? files[0] : await this.choose(files);
    if (file && isImage(file)) await this.openGallery(files, file);
    else if (file?.url) await this.pageProvider.openFileUrlWithoutAlert(file.url);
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
