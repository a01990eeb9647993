import { ChangeDetectionStrategy, Component, computed, effect, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { awake } from '@/app/awake';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import { AccessKeyProvider } from '@/modules/access-key/access-key.provider';
import { DoorProvider } from '@/modules/access-key/door.provider';
import { Perimeter } from '@/modules/access-key/perimeter';
import { PerimeterNotice } from '@/modules/access-key/perimeter.component';
import { type AccessControlDevice, doorName, shownDoors } from '@/modules/access-key/records';
import { LivePicture } from '@/modules/camera/live-picture.component';
import { type Camera, isConnector } from '@/modules/camera/records';
import { CallControls } from '@/modules/voice-incoming/call-controls.component';
import { TwilioProvider } from '@/modules/voice-incoming/twilio.provider';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** One camera, and the doors beside it that the user may open. */
@Component({
  selector: 'camera-view-page',
  imports: [
    CallControls,
    Header,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    LivePicture,
    Pending,
    PerimeterNotice,
    Section,
    TextPipe,
  ],
  templateUrl: './camera-view.page.html',
  providers: [Perimeter],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CameraViewPage {
  readonly camera = input.required<Camera>();
  /** Hands back whether the user has hung up. */
  readonly nav = inject<Nav<boolean>>(Nav);

  protected readonly current = linkedSignal(() => this.camera());
  protected readonly awake = awake();
  /** The call that goes on meanwhile. */
  protected readonly call = inject(TwilioProvider).call;
  protected readonly perimeter = inject(Perimeter);
  /** The next picture follows at once where a connector sends them. */
  protected readonly pause = computed(() => (isConnector(this.camera()) ? 0 : 300));

  private readonly session = inject(SessionProvider);
  private readonly accessKeyProvider = inject(AccessKeyProvider);
  private readonly doorProvider = inject(DoorProvider);
  private readonly appReview = inject(AppReviewProvider);
  private readonly pageProvider = inject(PageProvider);

  private readonly hasDoors = computed(() => {
    const { access_control, modules } = this.session.portal() ?? {};
    const opensDoors = modules?.access_control?.show && access_control?.has_virtual_key;
    return !!opensDoors && !!this.current().access_key?.length;
  });
  protected readonly own = load(
    id_portal => this.accessKeyProvider.getDevices(id_portal),
    () => (this.hasDoors() ? this.session.idPortal() : undefined),
  );
  protected readonly doors = computed(() => {
    const own = new Set(shownDoors(this.own.value() ?? []).map(({ unique_id }) => unique_id));
    return this.current().access_key?.filter(({ unique_id }) => unique_id && own.has(unique_id));
  });

  protected readonly nameOf = doorName;

  /** Nobody is asked for a position without a door to open. */
  private readonly entrances = computed(() => {
    const { has_geolocalization_resident, coordinates } = this.session.portal()?.access_control ?? {};
    return has_geolocalization_resident && this.doors()?.length ? coordinates : undefined;
  });

  constructor() {
    effect(() => this.perimeter.start(this.entrances()));
  }

  protected async open(door: AccessControlDevice) {
    if (!(await this.doorProvider.open(door)).isOpen) return;
    void this.pageProvider.showToast(t('modules.access-key.messages.success'));
    this.appReview.addPoint(5);
    this.appReview.display();
  }
}
