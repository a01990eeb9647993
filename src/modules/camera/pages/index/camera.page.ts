import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  input,
  signal,
  untracked,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { awake } from '@/app/awake';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { CameraProvider } from '@/modules/camera/camera.provider';
import { LivePicture } from '@/modules/camera/live-picture.component';
import { type Camera, isConnector, isStream } from '@/modules/camera/records';
import { CallControls } from '@/modules/voice-incoming/call-controls.component';
import { TwilioProvider } from '@/modules/voice-incoming/twilio.provider';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The cameras of the portal. During a call from the gate the user also speaks from here. */
@Component({
  selector: 'camera-index-page',
  imports: [CallControls, Header, IonContent, IonFooter, List, LivePicture, Pending, Refresher, TextPipe],
  templateUrl: './camera.page.html',
  styleUrl: './camera.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CameraIndexPage {
  /** The page has opened for the call that goes on. */
  readonly inVoiceConnection = input<boolean>();

  /** None while the gate of another portal calls: nobody means to open a door here. */
  protected readonly cameras = load(
    id_portal => this.provider.findAll(id_portal),
    () => (this.isElsewhere() ? undefined : this.session.idPortal()),
  );
  protected readonly pictures = computed(() => this.cameras.value()?.filter(camera => !isStream(camera)));
  protected readonly streams = computed(() => this.cameras.value()?.filter(isStream));
  protected readonly config: ListConfig<Camera> = {
    item: {
      title: 'name',
      iconLeft: 'videocam',
      badgeRight: ({ status }) => t(`modules.camera.${status === 'error' ? 'error' : 'online'}`),
      badgeClass: ({ status }) => (status === 'error' ? 'badge-red' : 'badge-green'),
      textWrap: true,
    },
  };

  /** Whether the user sees the pictures: one of the cameras may lie over them. */
  protected readonly active = computed(() => this.awake() && !this.covered());
  /** The call that the page has opened for, while it lasts. */
  protected readonly call = computed(() => {
    const call = this.twilio.call();
    return this.inVoiceConnection() && call === this.ownCall ? call : undefined;
  });

  private readonly awake = awake();
  private readonly covered = signal(false);
  private readonly nav = inject(Nav);
  private readonly provider = inject(CameraProvider);
  private readonly session = inject(SessionProvider);
  private readonly twilio = inject(TwilioProvider);
  private readonly ownCall = this.twilio.call();
  private readonly isElsewhere = computed(() => !!this.call() && this.twilio.isElsewhere());

  constructor() {
    const appReview = inject(AppReviewProvider);
    appReview.addPoint(5);
    appReview.display();
    // Starts the paused ones, so that they run once the user opens them. Those with pictures at `jpg` are started by what
    // shows these.
    effect(() => {
      for (const camera of this.cameras.value() ?? []) {
        const { id_camera, status } = camera;
        if (status === 'paused' && (isStream(camera) || isConnector(camera)))
          untracked(() => this.provider.start(id_camera)).subscribe({ error: console.warn });
      }
    });
    // One of them may be open by the time that the user hears of it.
    effect(() => this.isElsewhere() && this.nav.closeModals());
    inject(DestroyRef).onDestroy(() => this.call() && this.twilio.leave());
  }

  protected async open(camera: Camera) {
    // A second tap may come before the camera is there, and opens none: the pictures would go on below the first.
    if (this.covered()) return;
    this.covered.set(true);
    const hungUp = await this.nav.modal('camera-view', { camera }, { cssClass: 'modal-fullscreen' }).closed;
    this.covered.set(false);
    if (hungUp) return this.nav.close();
    // Cameras that were starting may run by now.
    if (this.cameras.value()?.some(({ status }) => status !== 'started')) await this.cameras.refresh();
  }
}
