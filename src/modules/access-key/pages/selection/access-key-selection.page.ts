import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Slider } from '@/components/slider/slider.component';
import { Success } from '@/components/success/success.component';
import { AT_ONCE, DoorProvider } from '@/modules/access-key/door.provider';
import { Perimeter } from '@/modules/access-key/perimeter';
import { PerimeterNotice } from '@/modules/access-key/perimeter.component';
import { type AccessControlDevice, doorName } from '@/modules/access-key/records';
import { AppReviewProvider } from '@/providers/app-review.provider';
import { SessionProvider } from '@/providers/session.provider';

/** One door, to be opened by sliding. Guests come with the link of their invitation. */
@Component({
  selector: 'access-key-selection-page',
  imports: [Header, IonButton, IonContent, IonFooter, IonIcon, PerimeterNotice, Slider, Success, TextPipe],
  templateUrl: './access-key-selection.page.html',
  styleUrl: './access-key-selection.page.css',
  providers: [Perimeter],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(document:visibilitychange)': 'lookAway()' },
})
export default class AccessKeySelectionPage implements OnInit {
  readonly device = input.required<AccessControlDevice>();
  /** Opens the door at once: the user has swiped its row. */
  readonly auto_run_by_swipe = input<typeof AT_ONCE>();
  /** The same for one of the phone's quick actions, which know nothing of where the phone is. */
  readonly auto_run = input<typeof AT_ONCE>();
  readonly link = input<string>();

  /** Hands back the door with the state that it has now. */
  readonly nav = inject<Nav<AccessControlDevice>>(Nav);
  protected readonly name = computed(() => doorName(this.device()));
  protected readonly result = linkedSignal(() => this.device());

  protected readonly perimeter = inject(Perimeter);
  protected readonly opening = signal(false);
  protected readonly unlocked = signal(false);

  private readonly session = inject(SessionProvider);
  private readonly doors = inject(DoorProvider);
  private readonly appReview = inject(AppReviewProvider);

  private readonly openedAt = performance.now();
  private readonly automatic = effect(() => {
    if (!this.perimeter.near()) return;
    this.automatic.destroy();
    if ([this.auto_run(), this.auto_run_by_swipe()].includes(AT_ONCE)) void this.open();
  });

  ngOnInit(): void {
    const { has_geolocalization_resident, coordinates } = this.session.portal()?.access_control ?? {};
    this.perimeter.start(this.auto_run() && has_geolocalization_resident ? coordinates : []);
  }

  /** Who comes back to the app later, near an entrance by then, may not want the door open any more. */
  protected lookAway() {
    if (document.hidden) this.automatic.destroy();
  }

  protected async open() {
    if (this.opening()) return;
    this.opening.set(true);
    const { isOpen, door } = await this.doors.open(this.device(), this.link());
    this.opening.set(false);
    this.unlocked.set(isOpen);
    this.result.set(door);
    if (!isOpen || this.link()) return;
    this.appReview.addPoint(5);
    this.appReview.display();
  }

  /** A tap beside the slider leaves the page, but not while a guest has yet to open the door. */
  protected tap() {
    // The second tap of a slow double tap on the door's row means nothing here.
    if (performance.now() - this.openedAt < 700) return;
    if (this.unlocked() || (!this.link() && this.perimeter.near())) this.leave();
  }

  protected leave() {
    void this.nav.close(this.result());
  }

  ionBack(): boolean {
    this.leave();
    return true;
  }
}
