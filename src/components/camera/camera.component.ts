import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  afterNextRender,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TextPipe } from '@/app/texts';
import { Empty } from '../empty/empty.component';

/**
 * The live picture of the phone's camera, in the page, for what looks for something in it. The camera is off as soon as
 * that is found or the page is left. Without a camera the user reads why and can try again.
 */
@Component({
  selector: 'q-camera',
  imports: [Empty, IonButton, TextPipe],
  template: `
    @if (failed()) {
      <q-empty icon="videocam-off" [text]="'common.camera_unavailable' | t">
        <ion-button fill="outline" (click)="start()">{{ 'common.retry' | t }}</ion-button>
      </q-empty>
    }
    <video #video disablepictureinpicture playsinline [hidden]="failed()" [muted]="true"></video>
  `,
  styles: `
    :host {
      display: contents;
    }
    video {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: cover;
      background: #10151c;
      /* -1 shows it as a mirror does. */
      scale: var(--mirror, 1) 1;
    }
    video[hidden] {
      display: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.off]': 'failed()' },
})
export class Camera {
  /** Which camera, and how large its picture is. */
  readonly constraints = input<MediaTrackConstraints>({});
  /** Looks at one frame after the other until it gives what it has found. */
  readonly look = input.required<(frame: HTMLCanvasElement) => string | undefined | Promise<string | undefined>>();
  readonly found = output<string>();
  /** Milliseconds from one look to the next. */
  readonly pause = input(0);

  /** Whether there is no picture: the user has refused the camera, or another application has it. */
  readonly failed = signal(false);
  private readonly video = viewChild.required<ElementRef<HTMLVideoElement>>('video');
  private stream?: MediaStream;
  private left = false;

  constructor() {
    afterNextRender(() => this.start());
    inject(DestroyRef).onDestroy(() => {
      this.left = true;
      this.stop();
    });
  }

  async start(): Promise<void> {
    this.failed.set(false);
    try {
      const stream = await navigator.mediaDevices.getUserMedia({ video: this.constraints() });
      this.stop();
      this.stream = stream;
      if (this.left) return this.stop();
      // Taken away: by a call, or in the phone's settings.
      stream.getTracks()[0]!.onended = () => this.failed.set(true);
      const video = this.video().nativeElement;
      video.srcObject = stream;
      await video.play();
      await this.watch(stream);
    } catch (error) {
      console.warn(error);
      this.stop();
      this.failed.set(true);
    }
  }

  private async watch(stream: MediaStream) {
    const video = this.video().nativeElement;
    const frame = document.createElement('canvas');
    const context = frame.getContext('2d', { willReadFrequently: true })!;
    while (this.stream === stream) {
      if (video.readyState >= video.HAVE_CURRENT_DATA) {
        frame.width = video.videoWidth;
        frame.height = video.videoHeight;
        context.drawImage(video, 0, 0);
        const found = await this.look()(frame);
        if (found && this.stream === stream) {
          this.stop();
          return this.found.emit(found);
        }
      }
      await new Promise(next => (this.pause() ? setTimeout(next, this.pause()) : requestAnimationFrame(next)));
    }
  }

  private stop() {
    for (const track of this.stream?.getTracks() ?? []) track.stop();
    this.stream = undefined;
  }
}
