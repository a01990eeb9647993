import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal } from '@angular/core';
import { type FormControl, type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { load } from '@/app/load';
import { type TextKey, TextPipe, t } from '@/app/texts';
import { ItemButton } from '@/components/item-button/item-button.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import type { Preferences as Value } from './records';
import { UserProvider } from './user.provider';

/** Which e-mails or push notifications a person wants to receive. */
@Component({
  selector: 'user-preferences',
  imports: [IonSelect, IonSelectOption, ItemButton, ItemGroup, ReactiveFormsModule, TextPipe],
  template: `
    <ng-container [formGroup]="form()">
      <q-item-group>
        <ion-select formControlName="option" (ionChange)="chosen.set($event.detail.value)">
          <span slot="label">{{ text('options') }}</span>
          @for (option of options; track option) {
            <ion-select-option [value]="option">{{ text(option) }}</ion-select-option>
          }
        </ion-select>
      </q-item-group>
      <q-item-group>
        @if (operations.error()) {
          <q-item-button
            icon="refresh"
            [label]="text('operations')"
            [text]="'common.retry' | t"
            (click)="operations.reload()"
          />
        } @else {
          <ion-select formControlName="operations" multiple>
            <span slot="label">{{ text('operations') }}</span>
            @for (operation of operations.value(); track operation.code) {
              <ion-select-option [value]="operation.code">{{ operation.label }}</ion-select-option>
            }
          </ion-select>
        }
      </q-item-group>
    </ng-container>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Preferences {
  readonly kind = input.required<'email_preferences' | 'notification_push'>();
  readonly form =
    input.required<FormGroup<{ option: FormControl<Value['option']>; operations: FormControl<Value['operations']> }>>();

  protected readonly options = ['all', 'none', 'selecteds'] as const;
  protected readonly chosen = signal<Value['option'] | undefined>(undefined);
  protected readonly operations = load(() =>
    this.kind() === 'email_preferences'
      ? this.userProvider.emailOperations()
      : this.userProvider.notificationPushOperations(),
  );

  private readonly codes = computed(() => (this.operations.value() ?? []).map(({ code }) => code));

  private readonly userProvider = inject(UserProvider);

  constructor() {
    effect(() => {
      const { option, operations } = this.form().controls;
      const chosen = this.chosen();
      if (chosen === 'all') operations.setValue(this.codes());
      if (chosen === 'none') operations.setValue('');
      if (['all', 'none'].includes(chosen ?? option.value)) operations.disable();
      else operations.enable();
    });
  }

  protected text(name: string): string {
    return t(`modules.user.person-form.person_data.${this.kind()}.${name}` as TextKey);
  }
}
