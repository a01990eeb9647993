import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonList } from '@ionic/angular/ion-list';
import { Item } from '../item/item.component';

/** A value to read. Without a value it is left out, unless the page has a text for it. */
export interface Detail {
  label: string;
  value: string | number | null | undefined;
}

/** What there is to read of a record, in one card: `<q-details [rows]="rows()" />`. Other rows go inside. */
@Component({
  selector: 'q-details',
  imports: [IonList, Item],
  template: `
    <ion-list>
      @for (row of rows(); track row.label) {
        @if (row.value) {
          <q-item [label]="row.label">{{ row.value }}</q-item>
        }
      }
      <ng-content />
    </ion-list>
  `,
  styles: 'ion-list:empty { display: none }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Details {
  readonly rows = input.required<Detail[]>();
}
