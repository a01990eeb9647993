import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  type OnInit,
  ViewEncapsulation,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import Cropper from 'cropperjs';
import { chooseFiles, readDataUrl } from '@/app/files';
import { Nav } from '@/app/nav';
import { type TextKey, TextPipe, UserError, t } from '@/app/texts';
import { Thumbnails } from '@/components/thumbnails/thumbnails.component';
import { PageProvider } from '@/providers/page.provider';
import type { ImageEditorFile } from '../image-editor-link.component';

interface Tool {
  text: TextKey;
  icon: string;
  run: () => unknown;
}

/** Crops and turns pictures. Hands them back as they then are; nothing when the user cancels. */
@Component({
  selector: 'image-editor-page',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonTitle,
    IonToolbar,
    TextPipe,
    Thumbnails,
  ],
  templateUrl: './image-editor.page.html',
  styleUrl: './image-editor.page.css',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ImageEditorPage implements OnInit {
  /** The pictures just picked. */
  readonly files = input<File[]>([]);
  /** Those of earlier picks. */
  readonly images = input<ImageEditorFile[]>([]);
  /** Whether pictures can be added. */
  readonly multiple = input(false);
  readonly aspectRatio = input<number>();
  readonly nav = inject<Nav<ImageEditorFile[]>>(Nav);

  protected readonly edited = linkedSignal(() => this.images());
  protected readonly selected = signal(0);
  protected readonly shown = computed(() => this.edited()[this.selected()]);
  protected readonly sources = computed(() => this.edited().map(({ src }) => src));
  protected readonly cropping = signal(false);
  protected readonly isBusy = signal(false);

  protected readonly tools = computed((): Tool[] => {
    if (this.cropping())
      return [
        { text: 'common.cancel', icon: 'close', run: () => this.cancelCrop() },
        { text: 'components.image-editor.apply', icon: 'checkmark-done', run: () => this.apply() },
      ];
    const tools: Tool[] = [
      { text: 'components.image-editor.crop', icon: 'crop', run: () => this.crop() },
      { text: 'components.image-editor.rotate', icon: 'refresh-circle', run: () => this.rotate() },
    ];
    if (this.edited().length > 1) tools.push({ text: 'common.remove', icon: 'trash', run: () => this.remove() });
    if (this.shown()?.original)
      tools.push({ text: 'components.image-editor.original', icon: 'arrow-undo', run: () => this.undo() });
    return tools;
  });

  private readonly pageProvider = inject(PageProvider);
  private readonly picture = viewChild.required<ElementRef<HTMLImageElement>>('picture');
  /** The picture is fitted into the page once that has its size, and anew when the phone is turned. */
  private readonly width = signal(0);
  private cropper!: Cropper;

  constructor() {
    const observer = new ResizeObserver(([entry]) => this.width.set(entry!.contentRect.width));
    afterNextRender(() => observer.observe(this.picture().nativeElement.parentElement!));
    inject(DestroyRef).onDestroy(() => observer.disconnect());

    effect(cleanUp => {
      const src = this.shown()?.src;
      if (!src || !this.width()) return;
      const picture = this.picture().nativeElement;
      picture.src = src;
      this.cropper = new Cropper(picture, {
        aspectRatio: this.aspectRatio(),
        autoCrop: false,
        background: false,
        checkOrientation: false, // The browser turns photos by itself.
        minCropBoxHeight: 100,
        minCropBoxWidth: 100,
        restore: false, // It would move the picture out of sight.
        toggleDragModeOnDblclick: false,
        viewMode: 1,
        zoomable: false,
        cropmove: () => this.cropping.set(true),
      });
      cleanUp(() => {
        this.cropper.destroy();
        this.cropping.set(false);
      });
    });
  }

  ngOnInit(): Promise<void> {
    return this.add(this.files());
  }

  /** A step back leaves the crop, not the editor with all that was done in it. */
  ionBack(): boolean {
    const left = this.cropping();
    if (left) this.cancelCrop();
    return left;
  }

  protected async choose(): Promise<void> {
    await this.add(await chooseFiles({ accept: 'image/*', multiple: true }));
  }

  private crop() {
    this.cropping.set(true);
    this.cropper.crop();
  }

  private cancelCrop() {
    this.cropping.set(false);
    this.cropper.clear();
  }

  private async rotate() {
    this.cropper.rotate(90);
    await this.apply();
  }

  /** Keeps what the crop box holds, or the whole picture when there is no box. */
  private async apply() {
    const image = this.shown()!;
    this.isBusy.set(true);
    try {
      // Phones draw nothing larger.
      const canvas = this.cropper.getCroppedCanvas({ maxWidth: 4096, maxHeight: 4096, imageSmoothingEnabled: false });
      const png = await new Promise<Blob | null>(done => canvas.toBlob(done));
      // A phone that is short of memory draws nothing.
      if (!png) throw new UserError(t('components.image-editor.failed'));
      this.replace(image, await readDataUrl(png), image.original ?? image.src);
    } catch (error) {
      void this.pageProvider.showError(error);
    } finally {
      this.isBusy.set(false);
    }
  }

  private undo() {
    const image = this.shown()!;
    this.replace(image, image.original as string);
  }

  private remove() {
    this.edited.set(this.edited().filter(image => image !== this.shown()));
    this.selected.set(0);
  }

  private replace(image: ImageEditorFile, src: string, original?: string | File) {
    this.edited.update(edited => edited.map(one => (one === image ? { ...image, src, original } : one)));
  }

  private async add(files: File[]) {
    const images = await Promise.all(files.map(read));
    const readable = images.filter(image => !!image);
    if (readable.length) this.selected.set(this.edited().length);
    this.edited.update(edited => [...edited, ...readable]);
    if (readable.length === files.length) return;
    await this.pageProvider.showAlert(t('components.image-editor.unreadable'), t('common.send_error'), t('common.ok'));
    if (!this.edited().length) await this.nav.close();
  }
}

/** A picture, unless this phone can't show it. */
async function read(file: File): Promise<ImageEditorFile | undefined> {
  try {
    const src = await readDataUrl(file);
    await Object.assign(new Image(), { src }).decode();
    return { file, src };
  } catch {
    return undefined;
  }
}
