import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import type { HttpErrorResponse } from '@angular/common/http';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { type Observable, defer, last, of, repeat, retry, switchMap, tap, timer } from 'rxjs';
import { isCodeMissing } from '@/app/missing-code';
import { TextPipe, type UserError } from '@/app/texts';
import { PageProvider, getErrorCode, getErrorMessage } from '@/providers/page.provider';
import { CameraProvider } from './camera.provider';
import { type Camera, isConnector, isRunning, isStream } from './records';
import { playStream } from './stream';

/** Lost pictures in a row that nobody needs to hear of. */
const LOSSES = 2;

/**
 * What a camera sees, live. Brings the camera up first, if need be. Nothing is fetched while the page is not `active` or
 * the picture is scrolled out of sight.
 */
@Component({
  selector: 'q-live-picture',
  imports: [IonIcon, IonSpinner, TextPipe],
  template: `
    @if (isStream()) {
      <!-- A phone that saves power plays nothing by itself: the user then starts it with the video's own button. -->
      <video
        #video
        autoplay
        playsinline
        [controls]="shown() && !problem()"
        [muted]="true"
        (loadedmetadata)="show()"
        (playing)="show()"
      ></video>
    } @else {
      <canvas #canvas></canvas>
    }
    @if (problem(); as problem) {
      <p role="status"><ion-icon aria-hidden="true" name="videocam-off" />{{ problem }}</p>
    } @else if (!shown()) {
      <p>
        <ion-spinner name="crescent" [attr.aria-label]="'common.loading' | t" />
        <span aria-hidden="true">{{ dots() }}</span>
      </p>
    }
  `,
  styleUrl: './live-picture.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LivePicture {
  readonly camera = input.required<Camera>();
  /** Whether the user sees the page. */
  readonly active = input.required<boolean>();
  /** Milliseconds from a picture to the request for the next one. */
  readonly pause = input(350);

  /** The camera as the platform describes it, each time that it was asked. */
  readonly updated = output<Camera>();

  /** The same, as it stands now. */
  readonly current = linkedSignal(() => this.camera());
  /** Whether its picture is on screen. */
  readonly shown = signal(false);
  /** Why there is no picture. */
  readonly problem = signal('');

  protected readonly isStream = computed(() => isStream(this.current()));
  protected readonly dots = computed(() => '•'.repeat(this.reads()));

  private readonly reads = signal(0);
  private readonly inSight = signal(false);
  private readonly retries = signal(0);
  private readonly canvas = viewChild<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly video = viewChild<ElementRef<HTMLVideoElement>>('video');
  private readonly cameras = inject(CameraProvider);
  private readonly pageProvider = inject(PageProvider);
  /** The record with which the last run has begun. */
  private known?: Camera;

  constructor() {
    const observer = new IntersectionObserver(entries => this.inSight.set(entries.at(-1)!.isIntersecting));
    observer.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    inject(DestroyRef).onDestroy(() => observer.disconnect());

    const runs = computed(() => this.active() && this.inSight());
    effect(onCleanup => {
      const [camera, retries] = [this.camera(), this.retries()];
      if (!runs()) return;
      const run = untracked(() => this.run(camera, retries > 0)).subscribe({ error: error => this.tell(error) });
      onCleanup(() => run.unsubscribe());
    });
  }

  /** Begins anew, and has a feed started that has failed. */
  retry(): void {
    this.problem.set('');
    this.shown.set(false);
    this.retries.update(retries => retries + 1);
  }

  protected show() {
    this.problem.set('');
    this.shown.set(true);
  }

  private run(camera: Camera, restart: boolean): Observable<unknown> {
    // A record that has just come need not be read again, but the address of a stream may have ended by now.
    const isFresh = camera !== this.known && !isStream(camera);
    this.known = camera;
    this.reads.set(0);
    if (isStream(camera)) this.shown.set(false);
    const running = isConnector(camera) || (isFresh && isRunning(camera)) ? of(camera) : this.bringUp(camera, restart);
    return running.pipe(
      switchMap(camera =>
        isStream(camera) ? playStream(this.video()!.nativeElement, camera.hls!) : this.showPictures(camera),
      ),
    );
  }

  private bringUp(camera: Camera, restart = false): Observable<Camera> {
    return this.cameras.bringUp(camera, restart).pipe(
      tap(read => {
        this.current.set(read);
        this.updated.emit(read);
        this.reads.update(reads => reads + 1);
      }),
      last(),
      // Without a connection there is nothing to say about the camera.
      retry({
        delay: error => {
          if (getErrorCode(error) !== 0) throw error;
          this.tell(error);
          return timer(2000);
        },
      }),
    );
  }

  private showPictures(camera: Camera): Observable<unknown> {
    let latest = camera;
    return defer(() => this.cameras.getImage(latest)).pipe(
      tap(picture => this.draw(picture)),
      repeat({ delay: () => timer(this.pause()) }),
      retry({
        delay: (error, losses) => {
          const wait = timer(isConnector(camera) ? 2000 : 1500);
          if (losses <= LOSSES) return wait;
          this.tell(error);
          // A connector comes back by itself, unless it is the key in the record that has ended.
          if (isConnector(camera) && !hasKeyEnded(error)) return wait;
          // The platform may have paused its feed, or given it another address.
          return wait.pipe(
            switchMap(() => this.bringUp(camera)),
            tap(running => (latest = running)),
          );
        },
        resetOnSuccess: true,
      }),
    );
  }

  private draw(picture: ImageBitmap) {
    const canvas = this.canvas()!.nativeElement;
    if (canvas.width !== picture.width) canvas.width = picture.width;
    if (canvas.height !== picture.height) canvas.height = picture.height;
    // Takes the place of the picture before it, whose memory is free at once.
    canvas.getContext('bitmaprenderer')!.transferFromImageBitmap(picture);
    this.show();
  }

  private tell(error: unknown) {
    this.problem.set(getErrorMessage(error));
    // A refused token ends the session, whatever asked, and a player that could not be loaded may never come.
    if (getErrorCode(error) === 401 || isCodeMissing(error)) void this.pageProvider.showError(error);
  }
}

const hasKeyEnded = ({ cause }: UserError) => [401, 403].includes((cause as HttpErrorResponse).status);
