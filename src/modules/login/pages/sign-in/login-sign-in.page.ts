import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { platform } from '@/app/device';
import { environment } from '@/app/environment';
import { Nav } from '@/app/nav';
import { TextPipe } from '@/app/texts';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { PasswordToggle } from '@/components/password-toggle/password-toggle.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { LoginFrame } from '@/modules/login/login-frame.component';
import { LoginProvider } from '@/modules/login/login.provider';

@Component({
  selector: 'login-sign-in-page',
  imports: [IonInput, ItemGroup, LoginFrame, PasswordToggle, ReactiveFormsModule, SendButton, TextPipe],
  templateUrl: './login-sign-in.page.html',
  styleUrl: './login-sign-in.page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class LoginSignInPage {
  protected readonly loginForm = inject(NonNullableFormBuilder).group({
    username: ['', Validators.required],
    password: ['', Validators.required],
  });

  /** Whether somebody may come who has signed in with Facebook so far: on iPhones that can't be done. */
  protected readonly lacksFacebook = !!environment.facebook && platform === 'ios';

  private readonly loginProvider = inject(LoginProvider);
  private readonly nav = inject(Nav);

  protected login() {
    void this.loginProvider.signIn('auth/login', this.loginForm);
  }

  protected passwordRecover() {
    this.nav.modal('login-password-recover');
  }
}
