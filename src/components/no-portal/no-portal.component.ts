import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { openSignUp } from '@/app/sign-up';
import { TextPipe } from '@/app/texts';

/** Tells users without a portal so, and takes them to the form with which they ask to join one. */
@Component({
  selector: 'q-no-portal',
  imports: [IonButton, TextPipe],
  template: `
    <h2>{{ 'modules.login.portal-selection.no_portal' | t }}</h2>
    <p>
      {{ 'modules.login.portal-selection.empty' | t }}<br />
      {{ 'modules.login.portal-selection.join_portal_msg' | t }}
    </p>
    <ion-button expand="block" color="secondary" (click)="register()">
      {{ 'modules.login.portal-selection.join_portal_btn' | t }}
    </ion-button>
  `,
  styles: `
    :host {
      display: block;
      padding: 32px 24px;
      text-align: center;
    }
    h2 {
      margin-top: 0;
    }
    p {
      color: var(--ink-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NoPortal {
  readonly email = input<string>();

  protected register() {
    void openSignUp(this.email());
  }
}
