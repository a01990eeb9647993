import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { type AbstractControl, NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { PasswordToggle } from '@/components/password-toggle/password-toggle.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { PageProvider } from '@/providers/page.provider';

/** Gives the signed-in user another password. */
@Component({
  selector: 'change-password-modal',
  imports: [Header, IonContent, IonInput, ItemGroup, PasswordToggle, ReactiveFormsModule, SendButton, TextPipe],
  template: `
    <q-header [title]="'modules.user.person-form.password.title' | t" />
    <ion-content class="ion-padding">
      <form [formGroup]="form" (ngSubmit)="save()">
        <q-item-group name="password">
          <ion-input
            formControlName="password"
            type="password"
            autocomplete="new-password"
            [label]="'modules.user.person-form.password.type_the_password' | t"
            (ionInput)="form.controls.password_2.updateValueAndValidity()"
          >
            <q-password-toggle slot="end" />
          </ion-input>
        </q-item-group>
        <q-item-group name="password_2">
          <ion-input
            formControlName="password_2"
            type="password"
            autocomplete="new-password"
            [label]="'modules.user.person-form.password.retype_the_password' | t"
          >
            <q-password-toggle slot="end" />
          </ion-input>
        </q-item-group>
        <q-send-button icon="checkmark" [labelOriginal]="'common.save' | t" [disabled]="form.invalid" />
      </form>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ChangePasswordModalPage {
  readonly nav = inject<Nav<void>>(Nav);

  protected readonly form = inject(NonNullableFormBuilder).group({
    password: ['', Validators.required],
    password_2: ['', [Validators.required, sameAsFirst]],
  });

  private readonly pageProvider = inject(PageProvider);

  protected save(): Promise<boolean> {
    return this.pageProvider.create('me/password', this.form, () =>
      this.pageProvider.modalSuccess(this.nav, t('modules.user.person-form.password.updated')),
    );
  }
}

function sameAsFirst({ value, parent }: AbstractControl<string>) {
  return !value || value === parent?.get('password')?.value ? null : { password_not_equal: true };
}
