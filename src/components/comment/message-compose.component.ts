import { ChangeDetectionStrategy, Component, booleanAttribute, input, model, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TextPipe } from '@/app/texts';

/** The bar in which a comment is written. Further buttons go inside the element: they stand before the text. */
@Component({
  selector: 'q-message-compose',
  imports: [IonButton, IonIcon, TextPipe],
  template: `
    <ng-content />
    <div class="writing">
      <div class="box" [attr.data-text]="text()">
        <textarea
          #box
          autocapitalize="sentences"
          [attr.enterkeyhint]="multiline() ? null : 'send'"
          rows="1"
          spellcheck="true"
          [attr.aria-label]="placeholder()"
          [placeholder]="placeholder()"
          [value]="text()"
          (focus)="focused.emit()"
          (input)="text.set(box.value)"
          (keydown.enter)="multiline() || box.setSelectionRange(box.textLength, box.textLength)"
          (keyup.enter)="multiline() || submit()"
        ></textarea>
      </div>
      <!-- The text keeps the focus, and with it the keyboard. -->
      <ion-button
        fill="clear"
        [attr.aria-label]="'common.send' | t"
        [disabled]="!text().trim()"
        (mousedown)="$event.preventDefault()"
        (click)="submit()"
      >
        <ion-icon slot="icon-only" name="send" />
      </ion-button>
    </div>
  `,
  styles: `
    /* In large letters on a small phone the other buttons stand above the box. */
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: flex-end;
    }
    .writing {
      display: flex;
      flex: 1 1 12rem;
      align-items: flex-end;
      min-width: 0;
    }
    /* The box is as high as its text, up to five lines. */
    .box {
      display: grid;
      flex: 1;
      min-width: 0;
      margin: 4px 0 4px 4px;
      background: var(--ground);
      border-radius: 24px;
    }
    .box::after {
      visibility: hidden;
      white-space: pre-wrap;
      content: attr(data-text) ' ';
    }
    .box::after,
    textarea {
      grid-area: 1 / 1;
      box-sizing: border-box;
      width: 100%;
      max-height: calc(5lh + 26px);
      padding: 13px 14px;
      overflow: hidden auto;
      color: inherit;
      font: inherit;
      line-height: 1.375;
      overflow-wrap: anywhere;
      background: none;
      border: 0;
      outline: 0;
      resize: none;
    }
    textarea::placeholder {
      overflow: hidden;
      white-space: nowrap;
      text-overflow: ellipsis;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageCompose {
  readonly text = model('');
  readonly placeholder = input('');
  /** Enter begins a new line: for longer texts. Without it Enter sends, wherever the caret is. */
  readonly multiline = input(false, { transform: booleanAttribute });
  readonly send = output<string>();
  /** The user writes: a phone shows its keyboard now. */
  readonly focused = output();

  protected submit(): void {
    const text = this.text();
    this.text.set('');
    if (text.trim()) this.send.emit(text);
  }
}
