import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { type FormControl, type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TextPipe } from '@/app/texts';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';

/** When a temporary tenancy ends. For a temporary tenant only: see `isTemporaryTenant`. */
@Component({
  selector: 'user-temporary-end',
  imports: [IonSelect, IonSelectOption, ItemDate, ItemGroup, ReactiveFormsModule, TextPipe],
  template: `
    <ng-container [formGroup]="form()">
      <p>
        <strong>{{ 'modules.user.person-form.person_data.temporary_notice.title' | t }}</strong>
        {{ 'modules.user.person-form.person_data.temporary_notice.text' | t }}
      </p>
      <q-item-group name="temporaryEndDate">
        <q-item-date
          formControlName="temporaryEndDate"
          [label]="'modules.user.person-form.person_data.temporary_date' | t"
          [placeholder]="'modules.user.person-form.focus-input.validation_date' | t"
        />
      </q-item-group>
      <q-item-group name="temporaryEndTime">
        <ion-select
          formControlName="temporaryEndTime"
          [label]="'modules.user.person-form.person_data.temporary_time' | t"
        >
          @for (hour of hours; track hour) {
            <ion-select-option [value]="hour">{{ hour }}</ion-select-option>
          }
        </ion-select>
      </q-item-group>
    </ng-container>
  `,
  styles: `
    p {
      margin: 0 4px 12px;
      font-size: 0.9rem;
      line-height: 1.45;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TemporaryEnd {
  readonly form =
    input.required<FormGroup<{ temporaryEndDate: FormControl<string>; temporaryEndTime: FormControl<string> }>>();

  /** Every half hour of the day. */
  protected readonly hours = Array.from({ length: 48 }, (_, i) => {
    const hour = String(Math.floor(i / 2)).padStart(2, '0');
    return `${hour}:${i % 2 ? '30' : '00'}`;
  });
}
