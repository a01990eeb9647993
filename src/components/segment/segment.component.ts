import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';

/** Chooses which part of a page is shown: `<q-segment [parts]="parts" [(value)]="part" />`, often in a toolbar. */
@Component({
  selector: 'q-segment',
  imports: [IonLabel, IonSegment, IonSegmentButton],
  template: `
    <ion-segment
      [color]="color()"
      [scrollable]="parts().length > 3"
      [value]="value()"
      (ionChange)="value.set($any($event.detail.value))"
    >
      @for (part of parts(); track part.value) {
        <ion-segment-button [value]="part.value">
          <ion-label>{{ part.label }}</ion-label>
        </ion-segment-button>
      }
    </ion-segment>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Segment<V extends string> {
  readonly parts = input.required<{ value: V; label: string }[]>();
  readonly value = model.required<V>();
  readonly color = input<string>();
}
