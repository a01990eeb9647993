import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/** Has the user say to own something, and register it, or declare to own none. */
@Component({
  selector: 'q-declaration',
  imports: [IonIcon],
  template: `
    @for (option of options; track option) {
      <button type="button" role="radio" [attr.aria-checked]="choice() === option" (click)="choose(option)">
        <ion-icon aria-hidden="true" [name]="choice() === option ? 'radio-button-on' : 'radio-button-off'" />
        {{ option === 'yes' ? yes() : no() }}
      </button>
    }
  `,
  styleUrl: './declaration.component.css',
  host: { role: 'radiogroup' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Declaration {
  readonly yes = input.required<string>();
  readonly no = input.required<string>();
  readonly choice = model<'yes' | 'no'>();
  /** Tells of each tap, also on a "yes" that is chosen already. */
  readonly chosen = output<'yes' | 'no'>();

  protected readonly options = ['yes', 'no'] as const;

  protected choose(option: 'yes' | 'no') {
    if (option === 'no' && this.choice() === 'no') return;
    this.choice.set(option);
    this.chosen.emit(option);
  }
}
