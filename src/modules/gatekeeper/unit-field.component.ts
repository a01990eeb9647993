import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { ControlContainer, ReactiveFormsModule } from '@angular/forms';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { UnitLabelPipe } from '@/app/format';
import { type Portal, isStaff } from '@/app/records';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { ItemSelectPage } from '@/components/item-select-page/item-select-page.component';
import type { UserUnit } from '@/modules/user/records';

/** Whom the visitor comes to see: `id_user_unit` of the enclosing form. An only unit needs no choosing. */
@Component({
  selector: 'gatekeeper-unit-field',
  imports: [IonSelect, IonSelectOption, ItemGroup, ItemSelectPage, ReactiveFormsModule, UnitLabelPipe],
  template: `
    @if (units().length !== 1) {
      <q-item-group name="id_user_unit">
        @if (isStaff(portal())) {
          <q-item-select-page
            name="id_user_unit"
            textField="name_with_division_unit"
            component="select-user-unit"
            [label]="portal().nomenclatures.user_single"
            [optionsToComponent]="{}"
            [record]="responsible()"
          />
        } @else {
          <ion-select formControlName="id_user_unit" [label]="portal().nomenclatures.unit">
            @for (unit of units(); track unit.id_user_unit) {
              <ion-select-option [value]="unit.id_user_unit">{{ unit | unitLabel }}</ion-select-option>
            }
          </ion-select>
        }
      </q-item-group>
    }
  `,
  viewProviders: [{ provide: ControlContainer, useFactory: () => inject(ControlContainer, { skipSelf: true }) }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnitField {
  readonly portal = input.required<Portal>();
  /** Whose visitor it is so far. */
  readonly responsible = input<UserUnit>();

  protected readonly isStaff = isStaff;
  protected readonly units = computed(() => unitsOf(this.portal()));
}

/** The units into which the user may let somebody. Employees have all to choose from, not just those they live in. */
const unitsOf = (portal?: Portal) =>
  (portal?.is_manager ? portal.units_with_user_responsible : portal?.is_employee ? [] : portal?.units) ?? [];

/** The link to the only unit. */
export const onlyUnit = (portal?: Portal) => {
  const units = unitsOf(portal);
  return units.length === 1 ? units[0]!.id_user_unit! : '';
};
