import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { environment } from '@/app/environment';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { PageProvider } from '@/providers/page.provider';

@Component({
  selector: 'login-password-recover-page',
  imports: [Header, IonContent, IonInput, ItemGroup, ReactiveFormsModule, SendButton, TextPipe],
  template: `
    <q-header [title]="'modules.login.password_recover.title' | t" />
    <ion-content class="ion-padding">
      <p>{{ 'modules.login.password_recover.intro' | t }}</p>
      <form [formGroup]="passwordRecoverForm" (ngSubmit)="send()">
        <q-item-group name="email">
          <ion-input
            formControlName="email"
            name="email"
            inputmode="email"
            autocapitalize="off"
            autocomplete="email"
            enterkeyhint="send"
            [label]="'modules.login.password_recover.email_set' | t"
          />
        </q-item-group>
        <q-send-button color="primary" icon="send" [labelOriginal]="'modules.login.password_recover.send' | t" />
      </form>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class LoginPasswordRecoverPage {
  protected readonly passwordRecoverForm = inject(NonNullableFormBuilder).group({
    email: ['', Validators.required],
    wl: environment.whiteLabel,
  });

  private readonly nav = inject(Nav);
  private readonly pageProvider = inject(PageProvider);

  protected send() {
    const done = () => this.pageProvider.modalSuccess(this.nav, t('modules.login.password_recover.email_sent'));
    return this.pageProvider.create('auth/recover-password', this.passwordRecoverForm, done, { guest: true });
  }
}
