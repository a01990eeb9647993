import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/** One of the round buttons of a call: `<button qCall icon="mic-off">mudo</button>`. */
@Component({
  selector: 'button[qCall]',
  imports: [IonIcon],
  template: `
    <ion-icon aria-hidden="true" [name]="icon()" />
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: 8px;
      min-width: 88px;
      color: inherit;
      font: inherit;
      font-size: 0.875rem;
      background: none;
    }
    :host(:focus-visible) {
      outline: 2px solid var(--color-primary);
      outline-offset: 4px;
      border-radius: 12px;
    }
    ion-icon {
      padding: 16px;
      color: white;
      font-size: 24px;
      background: var(--ink-soft);
      border-radius: 50%;
    }
    :host(.accept) ion-icon {
      background: var(--color-success);
    }
    :host([aria-pressed='true']) ion-icon {
      background: var(--color-info);
    }
    :host(.end) ion-icon {
      background: var(--color-danger);
      rotate: 135deg;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { type: 'button' },
})
export class CallButton {
  readonly icon = input('call');
}
