import { ChangeDetectionStrategy, Component, computed, inject, resource, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Section } from '@/components/section/section.component';
import { ProductLedGrowthAccessKeyProvider } from '@/modules/product-led-growth/product-led-growth-access-key.provider';
import { PageProvider } from '@/providers/page.provider';
import { TrackerProvider } from '@/providers/tracker.provider';

/** Lets the user try a virtual key: it opens and closes a garage gate that exists on film only. */
@Component({
  selector: 'product-led-growth-camera-view-page',
  imports: [Header, IonButton, IonContent, IonIcon, IonItem, IonLabel, IonList, Section, TextPipe],
  templateUrl: './camera-view.page.html',
  styleUrl: './camera-view.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProductLedGrowthCameraViewPage {
  protected readonly step = signal<'ready' | 'opening' | 'open' | 'closing'>('ready');
  protected readonly isOpen = computed(() => this.step() === 'open' || this.step() === 'closing');
  protected readonly isMoving = computed(() => this.step() === 'opening' || this.step() === 'closing');

  private readonly accessKey = inject(ProductLedGrowthAccessKeyProvider);
  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly tracker = inject(TrackerProvider);

  protected readonly camera = resource({ loader: () => this.accessKey.getCamera() });

  ionViewDidEnter(): void {
    if (this.step() === 'ready') this.explain('use_key', 'bottom');
  }

  protected open(film: HTMLVideoElement): void {
    this.step.set('opening');
    this.tracker.sendTracker('cp1_ac_camera_view_open_key');
    this.play(film, () => this.finishOpen());
  }

  protected finishOpen(): void {
    this.step.set('open');
    this.explain('view_camera', 'top');
  }

  protected close(film: HTMLVideoElement): void {
    this.step.set('closing');
    this.tracker.sendTracker('cp1_ac_camera_view_open_key_finish');
    void this.pageProvider.hideToasts();
    this.play(film, () => this.showKeepInTouch());
  }

  protected async showKeepInTouch(): Promise<void> {
    const params = { url: false, hasOpinion: true, uuidCampaign: 'cp1_ac_camera_view_keep_in_touch' } as const;
    await this.nav.modal('product-led-growth-keep-in-touch', params).closed;
    await this.nav.close();
  }

  private explain(text: 'use_key' | 'view_camera', position: 'top' | 'bottom') {
    const closeButton = t('common.ok');
    void this.pageProvider.showToast(t(`modules.product-led-growth.user.camera-view.${text}`), {
      position,
      duration: 0,
      closeButton,
    });
  }

  /** Without its film the demonstration goes on with the pictures. */
  private play(film: HTMLVideoElement, finish: () => unknown) {
    film.play().catch(() => film.isConnected && finish());
  }
}
