import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  ViewEncapsulation,
  afterNextRender,
  computed,
  inject,
  input,
  linkedSignal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import Swiper from 'swiper';
import { Keyboard, Zoom } from 'swiper/modules';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { Thumbnails } from '@/components/thumbnails/thumbnails.component';
import { FilesProvider } from '@/providers/files.provider';

/** A picture by its address, or as a data URL. */
export interface GalleryFile {
  name?: string;
  url?: string;
  src?: string;
  photoUrl?: string;
}

/** Shows pictures, to swipe through and to look at closely. */
@Component({
  selector: 'image-gallery-page',
  imports: [Empty, Header, IonButton, IonButtons, IonContent, IonFooter, IonIcon, IonToolbar, TextPipe, Thumbnails],
  template: `
    <q-header [title]="title()">
      @if (address(); as address) {
        <ion-buttons slot="end">
          <ion-button [attr.aria-label]="'common.open' | t" (click)="filesProvider.openFileUrl(address)">
            <ion-icon slot="icon-only" name="download" />
          </ion-button>
        </ion-buttons>
      }
    </q-header>
    <ion-content [scrollY]="false">
      <div #slides class="swiper">
        <div class="swiper-wrapper">
          @for (picture of pictures(); track $index) {
            <div class="swiper-slide">
              <div class="swiper-zoom-container">
                <img
                  #image
                  loading="lazy"
                  [alt]="files()[$index]!.name ?? ''"
                  [src]="picture"
                  (error)="image.hidden = true"
                />
                <q-empty icon="image" [text]="'common.picture_unavailable' | t">
                  @if (picture) {
                    <ion-button fill="outline" (click)="image.hidden = false; image.src = picture">
                      {{ 'common.retry' | t }}
                    </ion-button>
                  }
                </q-empty>
              </div>
              <div class="swiper-lazy-preloader"></div>
            </div>
          }
        </div>
      </div>
    </ion-content>
    <ion-footer>
      <ion-toolbar>
        <q-thumbnails [pictures]="pictures()" [selected]="selected()" (selectedChange)="swiper.slideTo($event)" />
      </ion-toolbar>
    </ion-footer>
  `,
  styleUrl: './image-gallery.page.css',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ImageGalleryPage {
  readonly files = input<GalleryFile[]>([]);
  /** The picture to start with. */
  readonly first = input(0);

  protected readonly pictures = computed(() =>
    this.files().map(({ url, src, photoUrl }) => url || src || photoUrl || ''),
  );
  protected readonly selected = linkedSignal(() => this.first());
  protected readonly title = computed(() =>
    t('common.picture', { number: this.selected() + 1, total: this.files().length }),
  );
  /** Where the shown picture can be had outside the app. */
  protected readonly address = computed(() => {
    const { url, photoUrl } = this.files()[this.selected()] ?? {};
    return url || photoUrl;
  });

  protected readonly filesProvider = inject(FilesProvider);
  protected swiper!: Swiper;
  private readonly slides = viewChild.required<ElementRef<HTMLElement>>('slides');

  constructor() {
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      this.swiper = new Swiper(this.slides().nativeElement, {
        modules: [Keyboard, Zoom],
        initialSlide: this.first(),
        keyboard: true,
        spaceBetween: 16,
        zoom: { maxRatio: 4 },
        on: { slideChange: ({ activeIndex }) => this.selected.set(activeIndex) },
      });
      destroyed.onDestroy(() => this.swiper.destroy());
    });
  }
}
