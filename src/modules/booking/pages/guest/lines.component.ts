import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { type FormArray, FormControl, ReactiveFormsModule, type ValidatorFn } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { TextPipe } from '@/app/texts';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { MaskDirective } from '@/components/mask/mask.directive';

export const newLine = (text: string, validators?: ValidatorFn) =>
  new FormControl(text, { nonNullable: true, validators });

/** Any number of phones or e-mail addresses. */
@Component({
  selector: 'booking-lines',
  imports: [IonButton, IonIcon, IonInput, ItemGroup, MaskDirective, ReactiveFormsModule, TextPipe],
  template: `
    @for (line of lines().controls; track line) {
      <q-item-group [invalid]="line.invalid && line.dirty">
        <div>
          <ion-input
            [formControl]="line"
            [type]="type()"
            [label]="label()"
            [qMask]="type() === 'tel' ? 'phone' : undefined"
          />
          <ion-button
            fill="clear"
            color="danger"
            [attr.aria-label]="'common.remove' | t"
            (click)="lines().removeAt($index)"
          >
            <ion-icon slot="icon-only" name="close" aria-hidden="true" />
          </ion-button>
        </div>
      </q-item-group>
    }
    <ion-button fill="clear" expand="block" (click)="add()">
      <ion-icon slot="start" name="add" aria-hidden="true" />
      {{ addLabel() }}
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
export class Lines {
  readonly lines = input.required<FormArray<FormControl<string>>>();
  readonly type = input.required<'tel' | 'email'>();
  readonly label = input.required<string>();
  readonly addLabel = input.required<string>();
  readonly validator = input<ValidatorFn>();

  protected add() {
    this.lines().push(newLine('', this.validator()));
  }
}
