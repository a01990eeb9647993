import { ChangeDetectionStrategy, Component } from '@angular/core';
@Component({
  selector: 'login-complete-profile-page',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class LoginCompleteProfilePage {}
