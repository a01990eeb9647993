import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';

/** What a page is for, as a round button over its content: `<q-fab [label]="'common.add' | t" (click)="add()" />` */
@Component({
  selector: 'q-fab',
  imports: [IonIcon, IonSpinner],
  template: `
    <button type="button" [attr.aria-label]="label()" [disabled]="busy()">
      @if (busy()) {
        <ion-spinner />
      } @else {
        <ion-icon aria-hidden="true" [name]="icon()" />
      }
    </button>
  `,
  styleUrl: './fab.component.css',
  host: { slot: 'fixed' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Fab {
  readonly label = input.required<string>();
  readonly icon = input('add');
  readonly busy = input(false);
}
