import { ChangeDetectionStrategy, Component, input, linkedSignal } from '@angular/core';

/** A person's photo. Without one, and while it can't be loaded, the initial of the person's name. */
@Component({
  selector: 'q-avatar',
  template: `
    @if (shown(); as photo) {
      @defer (on idle) {
        <img loading="lazy" [src]="photo" alt="" (error)="shown.set(undefined)" />
      }
    } @else {
      {{ name()?.trim()?.[0] }}
    }
  `,
  host: { 'aria-hidden': 'true' },
  styles: `
    :host {
      display: grid;
      flex: none;
      place-items: center;
      width: 40px;
      aspect-ratio: 1;
      overflow: hidden;
      color: var(--primary-ink);
      font-weight: 650;
      text-transform: uppercase;
      background: color-mix(in srgb, var(--color-primary) 14%, white);
      border-radius: 50%;
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Avatar {
  readonly name = input<string>();
  readonly photo = input<string>();

  protected readonly shown = linkedSignal(() => this.photo());
}
