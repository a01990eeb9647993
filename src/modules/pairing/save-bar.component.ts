/*
 * Shows one full-width button in a footer, with a label and, unless it is zero, a count in
 * brackets. It keeps no state and saves nothing: the parent supplies the inputs and does the work
 * when `save` fires.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { t } from '@/app/texts';

/** The button below a pairing's rows, always at hand: `<pairing-save-bar [count]="plans().size" (save)="save()" />` */
@Component({
  selector: 'pairing-save-bar',
  imports: [IonButton, IonFooter, IonIcon],
  template: `
    <ion-footer class="action">
      <ion-button expand="block" color="secondary" [disabled]="disabled()" (click)="save.emit()">
        <ion-icon slot="start" name="sync" aria-hidden="true" />
        {{ label() }}
        @if (count()) {
          ({{ count() }})
        }
      </ion-button>
    </ion-footer>
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaveBar {
  readonly label = input(t('common.save'));
  /** How many rows there are to save. */
  readonly count = input(0);
  /**
   * Written without a value the attribute disables too, as `booleanAttribute` reads an empty text
   * as true. A count of 0 doesn't disable the button: the parent has to.
   */
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly save = output();
}
