import { ChangeDetectionStrategy, Component, computed, inject, input, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { QrScanner } from '@/components/qr-scanner/qr-scanner.component';
import { DoorProvider } from '@/modules/access-key/door.provider';
import type { AccessKey, DeviceOpenReply } from '@/modules/access-key/records';

/** Opens the door at which a QR code hangs. Guests come with the link of their invitation and its key for such codes. */
@Component({
  selector: 'qr-code-scan-page',
  imports: [Empty, Header, IonButton, IonContent, IonFooter, QrScanner, TextPipe],
  template: `
    <q-header [title]="'modules.access-key.qr-code.scan' | t" />
    <ion-content [scrollY]="!scanning()">
      @if (scanning()) {
        <q-qr-scanner (scanned)="open($event)" />
      } @else {
        <q-empty icon="scan" [text]="code()">
          <ion-button (click)="scanning.set(true)">{{ 'modules.access-key.qr-code.scan' | t }}</ion-button>
        </q-empty>
      }
    </ion-content>
    @if (reads()) {
      <ion-footer class="ion-padding">
        <ion-button expand="block" color="danger" (click)="scanning.set(false)">
          {{ 'modules.access-key.qr-code.stop' | t }}
        </ion-button>
      </ion-footer>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class QrCodeScanPage {
  readonly link = input<string>();
  readonly accessKey = input<AccessKey>();
  readonly nav = inject<Nav<DeviceOpenReply>>(Nav);

  protected readonly scanning = signal(true);
  /** What was read last. */
  protected readonly code = signal('');
  protected readonly reads = computed(() => this.scanner()?.failed() === false);
  private readonly scanner = viewChild(QrScanner);
  private readonly doors = inject(DoorProvider);

  protected async open(code: string) {
    this.scanning.set(false);
    this.code.set(code);
    const reply = await this.doors.openScanned(code, this.link(), this.accessKey()?.link);
    if (reply) await this.nav.close(reply);
  }
}
