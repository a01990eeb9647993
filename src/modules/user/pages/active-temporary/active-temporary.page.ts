import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { SendButton } from '@/components/send-button/send-button.component';
import type { UserUnit } from '@/modules/user/records';
import { TemporaryEnd } from '@/modules/user/temporary-end.component';
import { PageProvider } from '@/providers/page.provider';

/** Renews a temporary tenant's link to a unit until a new end, and hands back the link with it. */
@Component({
  selector: 'active-temporary-page',
  imports: [Header, IonContent, ReactiveFormsModule, SendButton, TemporaryEnd, TextPipe],
  template: `
    <q-header title="{{ 'modules.user.active-temporary.title' | t }} {{ user().name }}" />
    <ion-content class="ion-padding">
      <form [formGroup]="form" (ngSubmit)="save()">
        <user-temporary-end [form]="form" />
        <q-send-button [labelOriginal]="'modules.user.active-temporary.title' | t" />
      </form>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ActiveTemporaryPage {
  readonly user = input.required<UserUnit>();
  readonly nav = inject<Nav<UserUnit>>(Nav);

  protected readonly form = inject(NonNullableFormBuilder).group({
    temporaryEndDate: ['', Validators.required],
    temporaryEndTime: ['', Validators.required],
  });

  private readonly pageProvider = inject(PageProvider);

  protected save(): Promise<boolean> {
    const text = t('modules.user.active-temporary.active_temporary_success');
    const end = this.form.getRawValue();
    const now = { ...this.user(), activation_end: `${end.temporaryEndDate}T${end.temporaryEndTime}` };
    const done = () => this.pageProvider.modalSuccess(this.nav, text, now);
    const body = { ...end, id_user_unit: this.user().id_user_unit };
    return this.pageProvider.create('users/activate', this.form, done, { body });
  }
}
