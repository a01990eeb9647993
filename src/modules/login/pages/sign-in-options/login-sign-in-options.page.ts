import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { signInWithFacebook } from '@/modules/login/facebook';
import { LoginFrame } from '@/modules/login/login-frame.component';
import { LoginProvider } from '@/modules/login/login.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** The choice between the password and the social sign-in, where the client offers both. */
@Component({
  selector: 'login-sign-in-options-page',
  imports: [IonButton, IonIcon, IonSpinner, LoginFrame, TextPipe],
  template: `
    <login-frame>
      <ion-button expand="block" (click)="nav.push('login-sign-in')">
        <ion-icon slot="start" name="log-in" aria-hidden="true" />
        {{ 'modules.login.sign-in-options.log-in' | t }}
      </ion-button>
      <ion-button expand="block" class="facebook" (click)="goSignInFacebook()">
        @if (attempt()) {
          <ion-spinner slot="start" name="crescent" [attr.aria-label]="'common.loading' | t" />
        } @else {
          <ion-icon slot="start" name="logo-facebook" aria-hidden="true" />
        }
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
  private readonly session = inject(SessionProvider);

  /**
   * The social sign-in on which the user waits. It keeps nobody from another way in: a browser tells only seconds later
   * that its window was closed.
   */
  protected readonly attempt = signal<(() => boolean) | undefined>(undefined);

  protected ionViewWillLeave() {
    this.attempt.set(undefined);
  }

  protected async goSignInFacebook() {
    const isCurrent = this.session.watch();
    this.attempt.set(isCurrent);
    try {
      const access_token = await signInWithFacebook(() => this.attempt() === isCurrent);
      if (access_token && isCurrent() && this.attempt() === isCurrent)
        await this.loginProvider.signIn('auth/facebook', new FormControl({ access_token }));
    } catch (error) {
      if (this.attempt() === isCurrent) await this.pageProvider.showError(error);
    } finally {
      if (this.attempt() === isCurrent) this.attempt.set(undefined);
    }
  }
}
