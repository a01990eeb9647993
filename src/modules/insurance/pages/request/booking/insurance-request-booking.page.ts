/*
 * Collects the service, the day and the time of a visit and appends them to the insurance state as
 * a request. The form holds the input, and a signal mirrors its value for the template. Finishing
 * reads the form, closes the page, stores the visit and then shows a toast. The tracking page and
 * the count on its tab read the same list.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { environment } from '@/app/environment';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { type Field, Fields } from '@/components/fields/fields.component';
import { Header } from '@/components/header/header.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { SendButton } from '@/components/send-button/send-button.component';
import { InsuranceProvider } from '@/modules/insurance/insurance.provider';
import { Insurer } from '@/modules/insurance/insurer.component';
import { PageProvider } from '@/providers/page.provider';

/** Books an electrician's visit. The user needs a plan first, and can take one out on the way. */
@Component({
  selector: 'insurance-request-booking-page',
  imports: [
    Fields,
    Header,
    Insurer,
    IonButton,
    IonContent,
    ItemDate,
    ItemGroup,
    ReactiveFormsModule,
    SendButton,
    TextPipe,
  ],
  templateUrl: './insurance-request-booking.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class InsuranceRequestBookingPage {
  protected readonly insurance = inject(InsuranceProvider);
  protected readonly nav = inject(Nav);
  /**
   * A general wording takes the place of the name when the environment has no insurer.
   */
  protected readonly insurer = environment.insurer?.name ?? t('modules.insurance.booking.insurer');

  /**
   * Only the date is required. Service and time may stay null and are stored so.
   */
  protected readonly form = new FormGroup({
    service: new FormControl<string | null>(null),
    date: new FormControl<string | null>(null, Validators.required),
    time: new FormControl<string | null>(null),
  });
  /**
   * `valueChanges` says nothing until the first change, so the signal is given the form's starting
   * value.
   */
  protected readonly value = toSignal(this.form.valueChanges, { initialValue: this.form.value });

  protected readonly service: Field<typeof this.form.value>[] = [
    {
      name: 'service',
      label: t('modules.insurance.booking.service'),
      options: (['shower', 'new_wiring', 'repairs', 'wiring'] as const).map(key => {
        const label = t(`modules.insurance.booking.services.${key}`);
        // The text itself is the code, so the form and the stored visit hold the wording in the
        // language of the moment, not a key such as "repairs".
        return { code: label, label };
      }),
    },
  ];
  protected readonly time: Field<typeof this.form.value>[] = [
    {
      name: 'time',
      label: t('modules.insurance.booking.time'),
      options: ['08:00 - 10:00', '10:00 - 12:00', '16:00 - 18:00'].map(label => ({ code: label, label })),
    },
  ];

  private readonly pageProvider = inject(PageProvider);

  protected async finish() {
    // `getRawValue` gives all the controls, disabled ones too, while `value` would leave those
    // out.
    const { service, date, time } = this.form.getRawValue();
    // The type is fixed: whatever the service, the visit is an electrician's. The `!` checks
    // nothing at run time, so this must be called with a date filled in.
    const request = { type: t('modules.insurance.services.electrician'), service, date: date!, time };
    // The page closes first of all, so that a second tap books nothing.
    await this.nav.close();
    // The new visit goes last, which keeps the list in the order of booking.
    await this.insurance.change(state => ({ ...state, requests: [...(state.requests ?? []), request] }));
    await this.pageProvider.showToast(t('modules.insurance.booking.success'));
  }
}
