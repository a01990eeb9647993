/*
 * Shows a large check mark, a heading and whatever the page puts inside, centred in a column that
 * takes at least the full height of its container.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/** Fills a page once it has done what it was opened for: `<q-success text="Porta aberta" />` */
@Component({
  selector: 'q-success',
  imports: [IonIcon],
  template: `
    <ion-icon aria-hidden="true" name="checkmark-circle" />
    <h2>{{ text() }}</h2>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      gap: 24px;
      min-height: 100%;
      padding: 24px;
      text-align: center;
      text-wrap: balance;
    }
    ion-icon {
      color: var(--color-success);
      font-size: min(45vw, 25vh);
    }
    h2 {
      margin: 0;
      font-size: 1.4rem;
      font-weight: 650;
    }
  `,
  host: { role: 'status' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Success {
  /**
   * Stands within the host's status role, a live region whose changes screen readers announce
   * without interrupting the user.
   */
  readonly text = input.required<string>();
}
