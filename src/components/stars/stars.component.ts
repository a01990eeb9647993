/*
 * Draws five star buttons, filled up to the given value, and reports the number of the one that is
 * tapped.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TextPipe } from '@/app/texts';

/** A rating of one to five stars: `<q-stars [value]="rating()" (rated)="rate($event)" />`. */
@Component({
  selector: 'q-stars',
  imports: [IonIcon, TextPipe],
  template: `
    @for (star of [1, 2, 3, 4, 5]; track star) {
      <button
        type="button"
        [attr.aria-label]="'common.stars' | t: { star }"
        [attr.aria-pressed]="star === value()"
        (click)="rated.emit(star)"
      >
        <ion-icon aria-hidden="true" [name]="star <= value() ? 'star' : 'star-outline'" />
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      justify-content: center;
    }
    button {
      width: 48px;
      height: 48px;
      padding: 0;
      color: #f5a50a;
      font-size: 34px;
      background: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Stars {
  /**
   * With 3, the first three stars are filled but just the third counts as pressed. With 0, none is
   * either.
   */
  readonly value = input(0);
  /**
   * A tap changes nothing here: the stars follow once the page passes the new number back as the
   * value.
   */
  readonly rated = output<number>();
}
