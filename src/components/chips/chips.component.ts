/*
 * Shows options as toggle buttons and keeps the choice in a form control, not in a state of its
 * own. A tap builds the whole list of codes anew from the options and writes it to the control,
 * from which the pressed state is read back.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { isSameId } from '@/app/same-id';
import { TextPipe } from '@/app/texts';
import type { Option } from '../fields/fields.component';
import { linkControl } from '../item-error/form-controls';

type Code = Option['code'];

/**
 * A few options to tap, any number of them: `<q-chips name="zones" label="Zonas" [options]="zones()" />` in a form. The
 * control holds the codes of the chosen ones, in the options' order.
 */
@Component({
  selector: 'q-chips',
  imports: [IonIcon, TextPipe],
  template: `
    <h2>{{ label() }}</h2>
    @for (option of options(); track $index) {
      @let chosen = isChosen(option.code);
      <button type="button" [attr.aria-pressed]="chosen" (click)="toggle(option.code)">
        {{ option.label }}
        @if (chosen) {
          <ion-icon name="close" aria-hidden="true" />
        }
      </button>
    } @empty {
      <p>{{ 'common.empty' | t }}</p>
    }
  `,
  styleUrl: './chips.component.css',
  host: { 'role': 'group', '[attr.aria-label]': 'label()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Chips {
  readonly name = input.required<string>();
  readonly label = input.required<string>();
  readonly options = input.required<readonly Option[]>();

  private readonly field = linkControl(this.name);

  protected isChosen(code: Code): boolean {
    // A control without a value counts as nothing chosen.
    return ((this.field.value() ?? []) as Code[]).some(chosen => isSameId(chosen, code));
  }

  protected toggle(tapped: Code): void {
    const codes = new Set(this.options().map(({ code }) => code));
    const control = this.field.control()!;
    // Only the tapped code flips: with options 1, 2, 3 and [3] chosen, a tap on 1 gives [1, 3],
    // and then one on 3 gives [1]. Codes that no option has drop out.
    control.setValue([...codes].filter(code => this.isChosen(code) !== (code === tapped)));
    // Angular's `setValue` leaves a control pristine, so the tap has to mark it.
    control.markAsDirty();
  }
}
