import { ChangeDetectionStrategy, Component, model, signal } from '@angular/core';
import { emojis } from './emojis';

/**
 * Pages of emojis to swipe through. A tap adds one to the text: `<emoji-picker [(text)]="reply" />`. Pages defer it until
 * it is asked for.
 */
@Component({
  selector: 'emoji-picker',
  template: `
    <div #pages class="pages" (scroll)="shown.set(Math.round(pages.scrollLeft / pages.clientWidth))">
      @for (page of emojis; track $index) {
        <div class="page">
          @for (emoji of page; track $index) {
            <button type="button" (click)="text.set(text() + emoji)">{{ emoji }}</button>
          }
        </div>
      }
    </div>
    <!-- For a mouse, which can't swipe. -->
    <div class="dots" aria-hidden="true">
      @for (page of emojis; track $index) {
        <span
          [class.shown]="shown() === $index"
          (click)="pages.scrollTo({ left: $index * pages.clientWidth, behavior: 'smooth' })"
        ></span>
      }
    </div>
  `,
  // A tap on an emoji leaves the focus in the text field.
  host: { '(mousedown)': '$event.preventDefault()' },
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      justify-content: space-evenly;
      height: 195px;
    }
    .pages {
      display: flex;
      overflow-x: auto;
      scroll-snap-type: x mandatory;
      scrollbar-width: none;
    }
    .page {
      display: grid;
      flex: 0 0 100%;
      grid-template-columns: repeat(8, minmax(0, 1fr));
      grid-auto-rows: 48px;
      scroll-snap-align: start;
      scroll-snap-stop: always;
    }
    button {
      padding: 0;
      font-size: 28px;
      background: none;
    }
    .dots {
      display: flex;
      justify-content: center;
    }
    span {
      padding: 8px 4px;
      cursor: pointer;
    }
    span::before {
      display: block;
      width: 8px;
      height: 8px;
      content: '';
      background: var(--line);
      border-radius: 50%;
    }
    .shown::before {
      background: var(--color-primary);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmojiPicker {
  readonly text = model('');

  protected readonly emojis = emojis;
  protected readonly shown = signal(0);
  protected readonly Math = Math;
}
