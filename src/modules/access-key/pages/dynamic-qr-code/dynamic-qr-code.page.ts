import { ChangeDetectionStrategy, Component, computed, effect, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { awake, onReturn } from '@/app/awake';
import { clock } from '@/app/clock';
import { TextPipe } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { QrCode } from '@/components/qr-code/qr-code.component';
import { DoorProvider } from '@/modules/access-key/door.provider';

/** The ring's circumference. */
const RING = 283;

/** A code for the readers at the doors, always a fresh one. Guests have theirs by the `uuid` of their invitation. */
@Component({
  selector: 'dynamic-qr-code-page',
  imports: [Header, IonContent, IonSpinner, Pending, QrCode, TextPipe],
  templateUrl: './dynamic-qr-code.page.html',
  styleUrl: './dynamic-qr-code.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class DynamicQrCodePage {
  readonly data = input<{ uuid?: string }>();
  readonly is_guest = input(false);

  protected readonly code = rxResource({
    stream: () => this.doors.getDynamicQrCode(this.is_guest() ? this.data()?.uuid : undefined),
  });
  /** Whole seconds for which the code is still accepted. */
  protected readonly left = computed(() => {
    if (!this.code.hasValue()) return 0;
    const { end, refresh_seconds } = this.code.value();
    return Math.min(refresh_seconds, Math.max(0, Math.ceil((end - this.now()) / 1000)));
  });
  protected readonly time = computed(
    () => `${Math.floor(this.left() / 60)}:${String(this.left() % 60).padStart(2, '0')}`,
  );
  protected readonly ring = computed(() => {
    const limit = this.code.hasValue() ? this.code.value().refresh_seconds : 1;
    const part = this.left() / limit;
    // Each second the ring is on its way to where it will be at that second's end.
    return `${Math.max(0, Math.round((part - (1 - part) / limit) * RING))} ${RING}`;
  });
  protected readonly urgency = computed(() => (this.left() > 25 ? '' : this.left() > 10 ? 'soon' : 'now'));

  private readonly now = clock();
  private readonly doors = inject(DoorProvider);

  constructor() {
    const isAwake = awake();
    effect(() => {
      if (isAwake() && this.code.hasValue() && !this.left() && !this.code.isLoading()) this.code.reload();
    });
    // A phone that wakes up asks before it has a connection again.
    onReturn(() => this.code.error() && this.code.reload());
  }
}
