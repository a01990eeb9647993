import { ChangeDetectionStrategy, Component, type ElementRef, effect, input, viewChild } from '@angular/core';
import { correction, generate } from 'lean-qr';
import { TextPipe } from '@/app/texts';

/** A text as a QR code, as wide as the element: `<q-qr-code [text]="key" />` */
@Component({
  selector: 'q-qr-code',
  imports: [TextPipe],
  template: `<canvas #canvas role="img" [attr.aria-label]="'modules.access-key.qr-code.title' | t"></canvas>`,
  styles: `
    :host {
      display: block;
    }
    canvas {
      display: block;
      width: 100%;
      image-rendering: pixelated;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QrCode {
  readonly text = input.required<string>();

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  constructor() {
    effect(() => {
      const code = generate(this.text(), { minCorrectionLevel: correction.H });
      code.toCanvas(this.canvas().nativeElement, { pad: 0 });
    });
  }
}
