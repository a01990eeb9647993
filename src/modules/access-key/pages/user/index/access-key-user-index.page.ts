import { ChangeDetectionStrategy, Component, computed, effect, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { isNative } from '@/app/device';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { MenuEntry } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { WallIcons } from '@/components/wall-icons/wall-icons.component';
import { AccessKeyProvider } from '@/modules/access-key/access-key.provider';
import { AT_ONCE, DoorProvider } from '@/modules/access-key/door.provider';
import { Doors } from '@/modules/access-key/doors.component';
import { getFacialCard, registerFace } from '@/modules/access-key/facial-card';
import { Perimeter } from '@/modules/access-key/perimeter';
import { PerimeterNotice } from '@/modules/access-key/perimeter.component';
import { QuickActions } from '@/modules/access-key/quick-actions';
import { type AccessControlDevice, managesAccess, putDoor, shownDoors } from '@/modules/access-key/records';
import { UserProvider } from '@/modules/user/user.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The doors that the resident may open, and the other ways in that the portal offers. */
@Component({
  selector: 'access-key-user-index-page',
  imports: [Doors, Empty, Header, IonContent, Pending, PerimeterNotice, Refresher, TextPipe, WallIcons],
  templateUrl: './access-key-user-index.page.html',
  providers: [Perimeter],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AccessKeyUserIndexPage {
  protected readonly access = computed(() => this.session.portal()?.access_control ?? {});

  protected readonly doors = load(
    id_portal => this.accessKeyProvider.getDevices(id_portal),
    () => (this.access().has_virtual_key ? this.session.idPortal() : undefined),
  );
  /** Nothing also where the portal hides them all. */
  protected readonly shown = computed(() => {
    const shown = shownDoors(this.doors.value() ?? []);
    return shown.length ? shown : undefined;
  });
  private readonly user = load(
    id_portal => this.userProvider.infoUserFullData(this.session.user()!.id_user, id_portal),
    () => (this.access().has_facial_entry ? this.session.idPortal() : undefined),
  );

  protected readonly cards = computed((): MenuEntry[] => {
    const { has_facial_entry, has_qr_code_dinamic, has_qr_code_inverse, has_biometry, has_tag } = this.access();
    const enrols = !this.access().biometry_or_tag_only_manager || managesAccess(this.session.portal()!);
    const registered = !!this.user.value()?.facial_entry_image;
    const color = 'var(--color-primary)';
    const intro = (page: 'pre-fingerprint' | 'pre-tag', modal: 'user-fingerprint' | 'user-tag') => () =>
      this.nav.modal(page, { modal, data: {} });
    const cards = [
      has_facial_entry && getFacialCard(registered, () => this.registerFace(registered)),
      has_qr_code_dinamic && {
        icon: 'qr-code',
        title: t('modules.access-key.dynamic-qr-code.generate'),
        page: () => this.nav.modal('dynamic-qr-code'),
      },
      has_qr_code_inverse &&
        this.perimeter.near() && {
          icon: 'scan',
          title: t('modules.access-key.qr-code.scan'),
          page: () => this.scan(),
        },
      has_biometry &&
        enrols && {
          icon: 'finger-print',
          title: t('modules.access-key.finger-print.title'),
          page: intro('pre-fingerprint', 'user-fingerprint'),
        },
      has_tag &&
        enrols && {
          icon: 'pricetags',
          title: t('modules.access-key.tag.title'),
          page: intro('pre-tag', 'user-tag'),
        },
    ];
    return cards.filter(card => !!card).map(card => ({ color, ...card }));
  });

  protected readonly perimeter = inject(Perimeter);
  private left = false;
  private readonly nav = inject(Nav);
  private readonly accessKeyProvider = inject(AccessKeyProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);
  private readonly userProvider = inject(UserProvider);
  private readonly doorProvider = inject(DoorProvider);

  constructor() {
    effect(() => {
      const { has_geolocalization_resident, coordinates } = this.access();
      this.perimeter.start(has_geolocalization_resident ? coordinates : []);
    });
    const quickActions = inject(QuickActions);
    effect(() => {
      const portal = this.session.portal();
      if (!portal || this.doors.isLoading() || this.doors.error()) return;
      quickActions.offer(portal, this.doors.value() ?? []);
    });
  }

  ionViewWillEnter(): void {
    if (this.left) void this.nav.reload();
  }

  ionViewDidLeave(): void {
    this.left = true;
  }

  protected async open(device: AccessControlDevice, swiped = false) {
    const auto_run_by_swipe = swiped ? AT_ONCE : undefined;
    const door = await this.nav.modal('access-key-user-selection', { device, auto_run_by_swipe }).closed;
    await this.doors.refresh(doors => putDoor(doors, door));
  }

  private async registerFace(registered: boolean) {
    await registerFace(registered, 'user-facial-recognition', { nav: this.nav, pageProvider: this.pageProvider });
    await this.user.refresh();
  }

  private async scan() {
    if (!isNative) return void this.nav.modal('qr-code-scan');
    try {
      const { scanQrCode } = await import('@/modules/access-key/scanner');
      const code = await scanQrCode(t('modules.access-key.qr-code.aim'));
      if (code) await this.doorProvider.openScanned(code);
    } catch (error) {
      await this.pageProvider.showError(error);
    }
  }
}
