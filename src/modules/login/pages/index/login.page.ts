import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { platform } from '@/app/device';
import { environment } from '@/app/environment';
import { Nav } from '@/app/nav';
import { PageLoader } from '@/app/navigation';
import { openSignUp } from '@/app/sign-up';
import { TextPipe } from '@/app/texts';
import { LoginFrame } from '@/modules/login/login-frame.component';

/** The first page of whoever has no session. */
@Component({
  selector: 'login-index-page',
  imports: [IonButton, LoginFrame, TextPipe],
  template: `
    <login-frame>
      <ion-button expand="block" (click)="goSignIn()">
        {{ 'common.login.already_registered' | t }}
      </ion-button>
      <ion-button expand="block" color="secondary" (click)="goSignUp()">
        {{ 'common.login.sign_up' | t }}
      </ion-button>
    </login-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class LoginIndexPage {
  private readonly nav = inject(Nav);
  private readonly loader = inject(PageLoader);
  // On iPhones Facebook's sign-in would have to track the user.
  private readonly signInPage = environment.facebook && platform !== 'ios' ? 'login-sign-in-options' : 'login-sign-in';

  protected ionViewDidEnter() {
    this.loader.preload(this.signInPage, 'login-portal-selection');
  }

  protected goSignIn() {
    void this.nav.push(this.signInPage);
  }

  protected goSignUp() {
    void openSignUp();
  }
}
