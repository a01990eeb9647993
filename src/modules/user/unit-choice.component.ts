import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  signal,
} from '@angular/core';
import { type FormControl, type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { UnitLabelPipe } from '@/app/format';
import type { Unit } from '@/app/records';
import { TextPipe } from '@/app/texts';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { SessionProvider } from '@/providers/session.provider';
import type { Division } from './records';

/** Chooses a unit of the portal by way of its division. An only unit needs no choosing. */
@Component({
  selector: 'user-unit-choice',
  imports: [IonSelect, IonSelectOption, ItemGroup, ReactiveFormsModule, TextPipe, UnitLabelPipe],
  template: `
    <ng-container [formGroup]="form()">
      @if (divisions(); as divisions) {
        <q-item-group name="id_division">
          <ion-select
            formControlName="id_division"
            [label]="words()?.division"
            (ionChange)="id_division.set($event.detail.value)"
          >
            @for (division of divisions; track division.id_division) {
              <ion-select-option [value]="division.id_division">{{ division.name }}</ion-select-option>
            }
          </ion-select>
        </q-item-group>
      }
      @if (shown(); as units) {
        <q-item-group name="id_unit">
          <ion-select formControlName="id_unit" [label]="words()?.unit">
            @for (unit of units; track unit.id_unit) {
              <ion-select-option [value]="unit.id_unit">{{ unit | unitLabel }}</ion-select-option>
            }
          </ion-select>
        </q-item-group>
      } @else if (id_division() && !offered()?.length) {
        <p>{{ 'common.empty' | t }}</p>
      }
    </ng-container>
  `,
  styles: `
    p {
      margin: 16px;
      color: var(--ink-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnitChoice {
  readonly form =
    input.required<FormGroup<{ id_division: FormControl<number | ''>; id_unit: FormControl<number | ''> }>>();
  readonly divisions = input<Division[] | null>();
  /** What to choose from in place of the divisions. */
  readonly units = input<Unit[] | null>();
  /** Has the user choose an only unit too. */
  readonly explicit = input(false, { transform: booleanAttribute });

  /** What the portal calls a division and a unit. */
  protected readonly words = computed(() => this.session.portal()?.nomenclatures);
  protected readonly id_division = signal<number | ''>('');
  protected readonly shown = computed(() => {
    const units = this.offered();
    return (units?.length ?? 0) > (this.explicit() ? 0 : 1) ? units : null;
  });

  protected readonly offered = computed(() => {
    const division = this.divisions()?.find(({ id_division }) => id_division === this.id_division());
    return this.divisions() ? division?.units : this.units();
  });

  private readonly session = inject(SessionProvider);

  constructor() {
    effect(() => {
      this.id_division();
      this.form().controls.id_unit.reset(this.shown() ? '' : (this.offered()?.[0]?.id_unit ?? ''));
    });
  }
}
