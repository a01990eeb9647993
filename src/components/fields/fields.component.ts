import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  DestroyRef,
  type OnInit,
  inject,
  input,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ControlContainer, ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { ItemGroup } from '../item-group/item-group.component';
import { MaskDirective } from '../mask/mask.directive';
import type { Mask } from '../mask/masks';

/** A choice of a select, as the platform's lists of options have it. */
export interface Option {
  code: string | number;
  label: string;
}

/** A field of a form: one line of text unless it has options or another type. */
export interface Field<Value extends object> {
  /** Its control in the form. */
  name: keyof Value & string;
  /** What the user reads: a text of the app's own, `t('…')`, or the platform's word for it. */
  label: string;
  type?: 'email' | 'textarea' | 'toggle';
  /** What a select offers: nothing, where the platform has no list. */
  options?: Option[] | null;
  /** Has the user choose any number of the options. */
  multiple?: boolean;
  /** An example of what to write into a line of text. */
  placeholder?: string;
  /** Lays out what is typed into a line of text. */
  mask?: Mask;
  /** Has the keyboard write capitals, or begin each word with one. */
  autocapitalize?: 'characters' | 'words';
  maxlength?: number;
  /** Stands out, as something that the portal still asks for. */
  wanted?: boolean;
  /** Whether the field is shown, as far as the form is filled in. Hidden fields keep their values. */
  shown?: (value: Partial<Value>) => unknown;
}

/**
 * The ordinary fields of the enclosing form, from a table. What the table can't say goes between or after them in a
 * `<q-item-group>` of its own.
 */
@Component({
  selector: 'q-fields',
  imports: [
    IonInput,
    IonSelect,
    IonSelectOption,
    IonTextarea,
    IonToggle,
    ItemGroup,
    MaskDirective,
    ReactiveFormsModule,
  ],
  templateUrl: './fields.component.html',
  viewProviders: [{ provide: ControlContainer, useFactory: () => inject(ControlContainer, { skipSelf: true }) }],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Fields<Value extends object> implements OnInit {
  readonly fields = input.required<Field<Value>[]>();

  protected readonly form = inject(ControlContainer);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly destroyed = inject(DestroyRef);

  /** The page may change values too, and with them which fields are shown. */
  ngOnInit(): void {
    this.form.valueChanges?.pipe(takeUntilDestroyed(this.destroyed)).subscribe(() => this.changes.markForCheck());
  }

  protected set(name: string, value: boolean) {
    const control = this.form.control!.get(name)!;
    control.setValue(value);
    control.markAsDirty();
  }
}
