import { ChangeDetectionStrategy, Component, booleanAttribute, inject, input, output } from '@angular/core';
import { chooseFiles, readDataUrl } from '@/app/files';
import { Nav } from '@/app/nav';

/** A picture as the user leaves it, or another file that the phone's chooser has let through. */
export interface ImageEditorFile {
  file: File;
  /** The picture's data URL, a PNG once edited; of another file the mere content in Base64. */
  src: string;
  /** The data URL before the first edit; of another file the file itself. */
  original?: string | File;
}

/**
 * Has the user pick pictures, and crop and turn them. A tap on what it holds starts it, and so does its `open`:
 *
 *     <q-image-editor-link #photo [aspectRatio]="1" (done)="changePhoto($event)"> … </q-image-editor-link>
 */
@Component({
  selector: 'q-image-editor-link',
  template: '<ng-content />',
  host: { '(click)': 'open()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageEditorLink {
  readonly multiple = input(false, { transform: booleanAttribute });
  /** Width by height of what is cropped. Free unless given. */
  readonly aspectRatio = input<number>();
  /** Pictures of earlier picks, for a page that adds to them: they are shown again and handed back with the new ones. */
  readonly files = input<ImageEditorFile[]>([]);
  /** What the page has now. Without new pictures when the user thinks better of it. */
  readonly done = output<ImageEditorFile[]>();

  private readonly nav = inject(Nav);

  async open(): Promise<void> {
    const multiple = this.multiple();
    const picked = await chooseFiles({ accept: 'image/*', multiple });
    if (!picked.length) return;
    const files = picked.filter(isPicture);
    const images = this.files().filter(({ file }) => isPicture(file));
    const options = { files, images, multiple, aspectRatio: this.aspectRatio() };
    const edited = files.length ? await this.nav.modal('image-editor-page', options).closed : undefined;
    const others = await Promise.all(picked.filter(file => !isPicture(file)).map(readOther));
    this.done.emit([...(edited ?? images), ...this.files().filter(({ file }) => !isPicture(file)), ...others]);
  }
}

const isPicture = ({ type }: File) => type.startsWith('image/');

async function readOther(file: File): Promise<ImageEditorFile> {
  return { file, src: (await readDataUrl(file)).split(',')[1]!, original: file };
}
