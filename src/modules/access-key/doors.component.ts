import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, booleanAttribute, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { IonLabel } from '@ionic/angular/ion-label';
import { TextPipe } from '@/app/texts';
import { Row, Rows } from '@/components/rows/rows.component';
import { type AccessControlDevice, doorName, shownDoors } from './records';

/**
 * The doors that the user may open, except for those that the portal hides: `<q-doors [doors]="doors" (chosen)="open($event)" />`.
 * With the attribute `swipe` a row can also be swiped.
 */
@Component({
  selector: 'q-doors',
  imports: [
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    NgTemplateOutlet,
    Row,
    Rows,
    TextPipe,
  ],
  template: `
    <q-rows>
      <ng-container *qRow="let row of rows(); key: 'id'">
        <ng-template #door>
          <ion-item button [detail]="false" (click)="chosen.emit(row.door)">
            <ion-label class="ion-text-wrap">{{ row.name }}</ion-label>
            <ion-icon
              slot="end"
              [color]="row.isOpen ? 'success' : 'secondary'"
              [name]="row.isOpen ? 'lock-open' : 'lock-closed'"
              [attr.aria-label]="row.isOpen ? ('modules.access-key.index.is_open' | t) : null"
            />
          </ion-item>
        </ng-template>
        @if (swipe()) {
          <ion-item-sliding #sliding>
            @for (side of sides; track side) {
              <ion-item-options [side]="side" (ionSwipe)="sliding.close(); swiped.emit(row.door)">
                <ion-item-option
                  expandable
                  [color]="row.isOpen ? 'secondary' : 'success'"
                  (click)="sliding.close(); swiped.emit(row.door)"
                >
                  <ion-icon slot="top" aria-hidden="true" [name]="row.isOpen ? 'lock-closed' : 'lock-open'" />
                  {{ (row.isOpen ? 'modules.access-key.index.is_open' : 'common.open') | t }}
                </ion-item-option>
              </ion-item-options>
            }
            <ng-container [ngTemplateOutlet]="door" />
          </ion-item-sliding>
        } @else {
          <!-- What makes a row move is loaded by itself: guests without a signal go without. -->
          <ng-container [ngTemplateOutlet]="door" />
        }
      </ng-container>
    </q-rows>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Doors {
  readonly doors = input.required<AccessControlDevice[]>();
  readonly swipe = input(false, { transform: booleanAttribute });
  readonly chosen = output<AccessControlDevice>();
  readonly swiped = output<AccessControlDevice>();

  /** A row stays with its door, also under a finger, when the doors are loaded anew. */
  protected readonly rows = computed(() =>
    shownDoors(this.doors()).map(door => ({
      id: door.unique_id ?? [door.id_server, door.id_device].join('_'),
      door,
      name: doorName(door),
      isOpen: door.state?.toLowerCase() === 'open',
    })),
  );
  protected readonly sides = ['start', 'end'] as const;
}
