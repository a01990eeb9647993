import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';

/** A value to read, with its label above it: `<q-item label="Fornecedor">{{ contract.provider }}</q-item>` in a list. */
@Component({
  selector: 'q-item',
  imports: [IonItem, IonLabel],
  template: `
    <ion-item>
      <ion-label>
        <p>{{ label() }}</p>
        <ng-content />
      </ion-label>
    </ion-item>
  `,
  styles: `
    :host {
      display: block;
    }
    :host:last-child ion-item {
      --inner-border-width: 0;
    }
    ion-label {
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Item {
  readonly label = input.required<string>();
}
