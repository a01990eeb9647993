import { ChangeDetectionStrategy, Component, input, resource, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TextPipe } from '@/app/texts';
import { Camera } from '../camera/camera.component';
import { Pending } from '../pending/pending.component';

/** How much of the picture's height a face has to fill. */
const LEAST = 0.6;

/**
 * Takes a picture of the user's face in the page: by itself, once exactly one face is near enough. The user sees it and
 * takes another one or has the page send it, again and again if that fails:
 *
 *     <q-face-capture [send]="send" />
 */
@Component({
  selector: 'q-face-capture',
  imports: [Camera, IonButton, Pending, TextPipe],
  templateUrl: './face-capture.component.html',
  styleUrl: './face-capture.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FaceCapture {
  /** Gets the whole picture of the camera as a JPEG data URL. */
  readonly send = input.required<(image: string) => unknown>();

  protected readonly detector = resource({
    loader: async () => {
      const detector = await import('./face-detector');
      await detector.loadFaceDetector();
      return detector;
    },
  });
  protected readonly size = { width: { ideal: 640 }, height: { ideal: 480 } };
  /** One face is there, but too far away or too near. */
  protected readonly almost = signal(false);
  protected readonly image = signal<string | undefined>(undefined);
  protected readonly sending = signal(false);

  protected readonly look = async (frame: HTMLCanvasElement) => {
    // If the detector fails over a frame, the next one will do.
    const faces = await this.detector
      .value()!
      .findFaces(frame)
      .catch(() => []);
    const [face, other] = faces;
    const isAlone = face !== undefined && other === undefined;
    const fits = isAlone && face > LEAST && face <= 1;
    this.almost.set(isAlone && !fits);
    return fits ? frame.toDataURL('image/jpeg') : undefined;
  };

  protected async submit(image: string) {
    if (this.sending()) return;
    this.sending.set(true);
    try {
      await this.send()(image);
    } finally {
      this.sending.set(false);
    }
  }
}
