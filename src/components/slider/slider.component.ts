import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, linkedSignal, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

const END = 150;
/** How far the thumb runs back in each frame. */
const STEP = 12;

/**
 * A thumb to slide to the end of its track, for what no mere tap may do. Let go on the way, it runs back; keys and screen
 * readers move it step by step.
 */
@Component({
  selector: 'q-slider',
  imports: [IonIcon],
  template: `
    <span aria-hidden="true">{{ label() }}</span>
    <input
      #range
      type="range"
      min="0"
      max="150"
      [attr.aria-label]="label()"
      [disabled]="busy()"
      [value]="value()"
      (input)="value.set(+range.value)"
      (pointerdown)="hold()"
      (pointerup)="release()"
      (change)="release()"
      (click)="$event.stopPropagation()"
    />
    <ion-icon aria-hidden="true" name="chevron-forward" [style.translate]="(value() / 150) * 240 + 'px'" />
  `,
  styleUrl: './slider.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Slider {
  readonly label = input.required<string>();
  /** Holds the thumb at the end while the page does what the user has slid it for. */
  readonly busy = input(false);
  readonly reached = output();

  protected readonly value = linkedSignal<number>(() => (this.busy() ? END : 0));
  private frame = 0;
  /** Whether a finger has moved the thumb, until it has run back. */
  private isHeld = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => cancelAnimationFrame(this.frame));
  }

  protected hold() {
    cancelAnimationFrame(this.frame);
    this.isHeld = true;
  }

  protected release() {
    cancelAnimationFrame(this.frame);
    if (this.value() >= END) this.reached.emit();
    else if (this.isHeld) this.runBack();
  }

  private runBack() {
    this.value.update(value => Math.max(0, value - STEP));
    this.isHeld = this.value() > 0;
    if (this.isHeld) this.frame = requestAnimationFrame(() => this.runBack());
  }
}
