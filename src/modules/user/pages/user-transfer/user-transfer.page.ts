import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { SendButton } from '@/components/send-button/send-button.component';
import type { UserUnit } from '@/modules/user/records';
import { UnitChoice } from '@/modules/user/unit-choice.component';
import { UserProvider } from '@/modules/user/user.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Moves a person from one unit to another. */
@Component({
  selector: 'user-transfer-page',
  imports: [Header, IonContent, Pending, ReactiveFormsModule, SendButton, TextPipe, UnitChoice],
  template: `
    <q-header title="{{ 'modules.user.transfer.title' | t }} {{ user().name }}" />
    <ion-content class="ion-padding">
      @if (divisions.value(); as divisions) {
        <form [formGroup]="form" (ngSubmit)="save()">
          <user-unit-choice explicit [form]="form" [divisions]="divisions" />
          @if (id_unit()) {
            <q-send-button />
          }
        </form>
      } @else {
        <q-pending [of]="divisions" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class UserTransferPage {
  readonly user = input.required<UserUnit>();
  readonly nav = inject<Nav<void>>(Nav);

  protected readonly divisions = load(() => this.userProvider.getDivisionsUnits(this.session.idPortal()!));

  protected readonly form = inject(NonNullableFormBuilder).group({
    id_division: ['' as number | '', Validators.required],
    id_unit: ['' as number | '', Validators.required],
  });
  protected readonly id_unit = toSignal(this.form.controls.id_unit.valueChanges);

  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly userProvider = inject(UserProvider);

  protected save(): Promise<boolean> {
    const done = () => this.pageProvider.modalSuccess(this.nav, t('modules.user.transfer.transfer_success'));
    const body = { ...this.form.value, id_user_unit: this.user().id_user_unit };
    return this.pageProvider.create('user_unit/transfer', this.form, done, { body });
  }
}
