import { LowerCasePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom } from 'rxjs';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Greeting } from '@/components/greeting/greeting.component';
import { Header } from '@/components/header/header.component';
import { NoPortal } from '@/components/no-portal/no-portal.component';
import { WallIcons } from '@/components/wall-icons/wall-icons.component';
import { AccessKeyProvider } from '@/modules/access-key/access-key.provider';
import { advertisesKeys } from '@/modules/product-led-growth/advertises-keys';
import { MenuProvider } from '@/providers/menu.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import { TrackerProvider } from '@/providers/tracker.provider';

const DEMO = 'product-led-growth-camera-view';

/** Where every user begins: what the portal offers. */
@Component({
  selector: 'home-default-page',
  imports: [Greeting, Header, IonButton, IonButtons, IonContent, IonIcon, LowerCasePipe, NoPortal, TextPipe, WallIcons],
  templateUrl: './home-default.page.html',
  styleUrl: './home-default.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class HomeDefaultPage {
  protected readonly pages = inject(MenuProvider).pages;

  protected readonly hasAccessControl = computed(() => !!this.session.portal()?.modules?.['access_control']?.show);
  protected readonly showAccessKeyDemo = computed(() => advertisesKeys(this.session.portal()));
  /** What the portal wants of the user's face. */
  protected readonly message = computed(() => {
    const { isEnable, message, situator } = this.session.portal()?.enable_access_control ?? {};
    if (situator) return this.faceMissing() ? t('modules.access-key.messages.error.pending_facial_access') : '';
    return isEnable ? message : '';
  });

  protected readonly nav = inject(Nav);
  private readonly faceMissing = signal(false);
  protected readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly accessKey = inject(AccessKeyProvider);
  private readonly tracker = inject(TrackerProvider);

  ionViewWillEnter() {
    void this.checkFace();
  }

  async ionViewDidEnter() {
    // Most of what can be opened from here are lists: what they share is there before the first of them is.
    setTimeout(() => import('@/components/list-page/list-page.component').catch(() => undefined), 500);
    const portal = this.session.portal();
    if (!portal) {
      if (this.session.user() && !this.pages().length) this.changePortal();
      return;
    }
    void this.presentToast();
    if (!portal.has_plans) await this.pageProvider.showAlert(t('common.portal_has_no_plans'));
    if (portal.without_access_to_modules) await this.pageProvider.showAlert(t('common.without_access_to_modules'));
  }

  protected changePortal() {
    this.nav.modal('login-portal-selection');
  }

  protected presentPopover(anchor: Event) {
    this.nav.modal('menu-selection', {}, { anchor });
  }

  protected openAccessKey() {
    if (this.hasAccessControl()) return void this.nav.push('access-key-user-index');
    this.tracker.sendTracker('cp1_ac_click_demo');
    void this.nav.push(DEMO);
  }

  private async checkFace() {
    const { id_portal, enable_access_control } = this.session.portal() ?? {};
    if (!id_portal || !enable_access_control?.situator) return;
    try {
      const request = this.accessKey.getUserFacial(id_portal, this.session.user()!.id_user);
      const face = await firstValueFrom(request, { defaultValue: null });
      this.faceMissing.set(!face || (Array.isArray(face) && !face.length));
    } catch (error) {
      console.warn(error);
    }
  }

  /** Points once to the key that opens the demo. */
  private async presentToast() {
    if (!this.showAccessKeyDemo() || this.session.current()?.plg[DEMO]) return;
    this.tracker.sendTracker('cp1_ac_first_access');
    const isCurrent = this.session.watch();
    await this.pageProvider.showToast(t('modules.product-led-growth.home-default.access-key'), {
      position: 'top',
      duration: 0,
      closeButton: t('common.ok'),
    });
    if (isCurrent()) await this.session.registerProductLedGrowth(DEMO);
  }
}
