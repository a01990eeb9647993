/*
 * Lets the user choose a month and opens the address that the server returns for it. The month's
 * fields and their starting values come from one shared helper, so the form and what is drawn on
 * screen fit together.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { openAddress } from '@/app/device';
import { TextPipe } from '@/app/texts';
import { Fields } from '@/components/fields/fields.component';
import { monthChoice } from '@/components/fields/month-choice';
import { Header } from '@/components/header/header.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { ApiProvider } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Opens the signed-in employee's payslip of a month. */
@Component({
  selector: 'payslip-page',
  imports: [Fields, Header, IonContent, ReactiveFormsModule, SendButton, TextPipe],
  template: `
    <q-header [title]="'modules.payroll.index.items.payslip.title' | t" />
    <ion-content class="ion-padding">
      <form [formGroup]="form" (ngSubmit)="search()">
        <q-fields [fields]="month.fields" />
        <q-send-button />
      </form>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PayslipPage {
  protected readonly month = monthChoice();
  /**
   * Must stay below month, since fields are initialised from top to bottom and this one reads its
   * values.
   */
  protected readonly form = inject(NonNullableFormBuilder).group(this.month.values);

  private readonly api = inject(ApiProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  protected async search(): Promise<void> {
    // The two parts are joined below into one reference of year and two-digit month: 2024 and 3
    // become "202403". Without the padding it would be "20243".
    const { year, month } = this.form.getRawValue();
    const payslip = await this.pageProvider.waitFor(
      this.api.get<{ url?: string } | null>('payroll/payslip', {
        id_portal: this.session.idPortal(),
        id_user: this.session.user()?.id_user,
        reference: `${year}${String(month).padStart(2, '0')}`,
      }),
    );
    // Undefined means that the wait brought no answer, so nothing is opened. A null answer does go
    // on, and openAddress is then called without an address.
    if (payslip !== undefined) await openAddress(payslip?.url);
  }
}
