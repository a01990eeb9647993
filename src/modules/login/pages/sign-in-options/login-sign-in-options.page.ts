import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { signInWithFacebook } from '@/app/device';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { PageProvider } from '@/providers/page.provider';
import { LoginFrame } from '../../login-frame.component';
import { LoginProvider } from '../../login.provider';

/** The choice between the password and the social sign-in, where the client offers both. */
@Component({
  selector: 'login-sign-in-options-page',
  imports: [IonButton, IonIcon, LoginFrame, TextPipe],
  template: `
    <login-frame>
      <ion-button expand="block" (click)="nav.push('login-sign-in')">
        <ion-icon slot="start" name="log-in" aria-hidden="true" />
        {{ 'modules.login.sign-in-options.log-in' | t }}
      </ion-button>
      <ion-button expand="block" class="facebook" (click)="goSignInFacebook()">
        <ion-icon slot="start" name="logo-facebook" aria-hidden="true" />
        {{ 'modules.login.sign-in-options.log-in-with-facebook' | t }}
      </ion-button>
    </login-frame>
  `,
  styles: '.facebook { --background: #1464d2; --background-activated: #0f52ad }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class LoginSignInOptionsPage {
  protected readonly nav = inject(Nav);
  private readonly loginProvider = inject(LoginProvider);
  private readonly pageProvider = inject(PageProvider);

  protected async goSignInFacebook() {
    try {
      const access_token = await signInWithFacebook();
      if (access_token) await this.loginProvider.signIn('auth/facebook', new FormControl({ access_token }));
    } catch (error) {
      await this.pageProvider.showError(error);
    }
  }
}
