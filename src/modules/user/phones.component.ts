import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { type FormArray, FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TextPipe } from '@/app/texts';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { MaskDirective } from '@/components/mask/mask.directive';
import type { Phone } from './records';

export type PhoneForm = FormGroup<{ type: FormControl<Phone['type']>; number: FormControl<string> }>;

export function createPhone({ type, number }: Phone = { type: '', number: '' }): PhoneForm {
  return new FormGroup({
    type: new FormControl(type, { nonNullable: true }),
    number: new FormControl(number, { nonNullable: true }),
  });
}

/** A person's phones: `phones: new FormArray([createPhone()])` in the form. */
@Component({
  selector: 'user-phones',
  imports: [
    IonButton,
    IonIcon,
    IonInput,
    IonSelect,
    IonSelectOption,
    ItemGroup,
    MaskDirective,
    ReactiveFormsModule,
    TextPipe,
  ],
  template: `
    @for (phone of phones().controls; track phone) {
      <q-item-group [formGroup]="phone" [class.q-wanted]="wanted()">
        <div>
          <ion-select formControlName="type" [label]="'modules.user.person-form.person_data.phones.type' | t">
            @for (type of types; track type) {
              <ion-select-option [value]="type">
                {{ $any('modules.user.person-form.person_data.phones.type_option.' + type) | t }}
              </ion-select-option>
            }
          </ion-select>
          @if (phones().length > 1) {
            <ion-button
              fill="clear"
              color="danger"
              [attr.aria-label]="'common.remove' | t"
              (click)="phones().removeAt($index)"
            >
              <ion-icon slot="icon-only" name="remove-circle" />
            </ion-button>
          }
        </div>
        @if (phone.value.type; as type) {
          <ion-input
            formControlName="number"
            type="tel"
            [label]="'modules.user.person-form.person_data.phones.number' | t"
            [qMask]="type === 'extension' || type === 'international' ? undefined : 'phone'"
          />
        }
      </q-item-group>
    }
    <ion-button fill="clear" expand="block" (click)="phones().push(createPhone())">
      <ion-icon slot="start" name="add" aria-hidden="true" />
      {{ 'modules.user.person-form.person_data.phones.add' | t }}
    </ion-button>
  `,
  styles: `
    div {
      display: flex;
      align-items: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Phones {
  readonly phones = input.required<FormArray<PhoneForm>>();
  /** The portal still asks for one. */
  readonly wanted = input(false);

  protected readonly createPhone = createPhone;
  protected readonly types = ['cellphone', 'commercial', 'residential', 'emergency', 'extension', 'international'];
}
