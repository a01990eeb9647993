import { ChangeDetectionStrategy, Component, computed, output, viewChild } from '@angular/core';
import jsQR from 'jsqr';
import { Camera } from '../camera/camera.component';

/** Reads a QR code with the camera at the phone's back, in the page: `<q-qr-scanner (scanned)="open($event)" />` */
@Component({
  selector: 'q-qr-scanner',
  imports: [Camera],
  template: `<q-camera [constraints]="back" [look]="decode" (found)="scanned.emit($event)" />`,
  styles: `
    :host {
      position: relative;
      display: block;
      height: 100%;
    }
    /* Where the code belongs. */
    :host:not(:has(.off))::after {
      position: absolute;
      inset: 0;
      width: min(70%, 60vh);
      margin: auto;
      aspect-ratio: 1;
      content: '';
      border: 3px solid white;
      border-radius: 24px;
      box-shadow: 0 0 0 100vmax rgb(0 0 0 / 45%);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QrScanner {
  readonly scanned = output<string>();
  readonly failed = computed(() => !!this.camera()?.failed());

  protected readonly back = { facingMode: 'environment' };
  private readonly camera = viewChild(Camera);

  protected readonly decode = (frame: HTMLCanvasElement) => {
    const { data, width, height } = frame.getContext('2d')!.getImageData(0, 0, frame.width, frame.height);
    return jsQR(data, width, height, { inversionAttempts: 'dontInvert' })?.data;
  };
}
