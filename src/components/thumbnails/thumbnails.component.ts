import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterRenderEffect,
  inject,
  input,
  model,
  viewChildren,
} from '@angular/core';
import { TextPipe } from '@/app/texts';

/** A row of small pictures to choose from, after whatever stands inside the element. */
@Component({
  selector: 'q-thumbnails',
  imports: [TextPipe],
  template: `
    <ng-content />
    @for (picture of pictures(); track $index) {
      <button
        #button
        type="button"
        [attr.aria-label]="'common.picture' | t: { number: $index + 1, total: pictures().length }"
        [attr.aria-current]="selected() === $index"
        (click)="selected.set($index)"
      >
        <img #image [src]="picture" alt="" (error)="image.hidden = true" />
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 8px;
      padding: 8px 12px;
      overflow-x: auto;
      scroll-padding: 0 12px;
    }
    button {
      flex: none;
      width: 50px;
      height: 50px;
      padding: 0;
      overflow: hidden;
      background: var(--line);
      border: 3px solid transparent;
      border-radius: 10px;
    }
    [aria-current='true'] {
      border-color: var(--color-primary);
    }
    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Thumbnails {
  readonly pictures = input.required<string[]>();
  readonly selected = model.required<number>();

  private readonly buttons = viewChildren<ElementRef<HTMLElement>>('button');

  constructor() {
    const show = () =>
      this.buttons()[this.selected()]?.nativeElement.scrollIntoView({ block: 'nearest', inline: 'nearest' });
    afterRenderEffect(show);
    // A row in a modal has no size yet when it is made.
    const observer = new ResizeObserver(show);
    observer.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }
}
