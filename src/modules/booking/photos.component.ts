import { ChangeDetectionStrategy, Component, ElementRef, effect, inject, input, signal } from '@angular/core';

const PAUSE = 5000;

/** Photos that follow each other, or the user's finger. */
@Component({
  selector: 'booking-photos',
  template: `
    <div class="photos" (scroll)="follow()">
      @for (photo of photos(); track $index) {
        <img alt="" [src]="photo" />
      }
    </div>
    @if (photos().length > 1) {
      <div class="dots" aria-hidden="true">
        @for (photo of photos(); track $index) {
          <span [class.shown]="shown() === $index"></span>
        }
      </div>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
    }
    .photos {
      display: flex;
      overflow-x: auto;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }
    img {
      flex: none;
      width: 100%;
      height: 160px;
      object-fit: cover;
      scroll-snap-align: start;
    }
    .dots {
      position: absolute;
      bottom: 8px;
      display: flex;
      justify-content: center;
      gap: 6px;
      width: 100%;
    }
    span {
      width: 8px;
      height: 8px;
      border-radius: 50%;
      background: #fffa;
      box-shadow: 0 0 2px #0008;
    }
    .shown {
      background: white;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Photos {
  readonly photos = input.required<string[]>();

  protected readonly shown = signal(0);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    // Each photo stays for a while after it has come, however it came. Below another page none can follow it.
    effect(onCleanup => {
      const next = (this.shown() + 1) % this.photos().length;
      const timer = setInterval(
        () => this.strip.scrollTo({ left: next * this.strip.clientWidth, behavior: 'smooth' }),
        PAUSE,
      );
      onCleanup(() => clearInterval(timer));
    });
  }

  protected follow() {
    this.shown.set(Math.round(this.strip.scrollLeft / this.strip.clientWidth));
  }

  private get strip() {
    return this.element.firstElementChild!;
  }
}
