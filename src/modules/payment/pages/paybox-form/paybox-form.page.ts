/*
 * Collects supplier, amount, due date and files in one reactive form and posts them under the
 * current portal. Sending is possible once the form is valid. After a successful request a row in
 * the shape of the list's records is built from the form's own values and passed on with the
 * success message, so the caller gets it without another request.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { type AbstractControl, NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import dayjs from 'dayjs';
import { MoneyPipe, formatDate } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { ItemDate } from '@/components/item-date/item-date.component';
import { type HeldFiles, ItemFile } from '@/components/item-file/item-file.component';
import { ItemGroup } from '@/components/item-group/item-group.component';
import { ItemSelectPage } from '@/components/item-select-page/item-select-page.component';
import { MaskDirective } from '@/components/mask/mask.directive';
import { SendButton } from '@/components/send-button/send-button.component';
import type { Paybox } from '@/modules/payment/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';

/** Registers a document to pay, and hands it back. */
@Component({
  selector: 'paybox-form-page',
  imports: [
    Header,
    IonContent,
    IonInput,
    ItemDate,
    ItemFile,
    ItemGroup,
    ItemSelectPage,
    MaskDirective,
    MoneyPipe,
    ReactiveFormsModule,
    SendButton,
    TextPipe,
  ],
  template: `
    <q-header [title]="'modules.payment.paybox.create' | t" />
    <ion-content class="ion-padding">
      <form [formGroup]="payboxForm" (ngSubmit)="save()">
        <q-item-group name="id_supplier">
          <q-item-select-page
            name="id_supplier"
            textField="name"
            textName="supplier_name"
            component="select-supplier"
            [label]="'modules.payment.paybox.provider' | t"
          />
        </q-item-group>
        <q-item-group name="value">
          <ion-input formControlName="value" qMask="cents" [label]="'modules.payment.paybox.value' | t">
            @if (payboxForm.value.value; as value) {
              <strong slot="end">{{ value | money }}</strong>
            }
          </ion-input>
        </q-item-group>
        <q-item-group name="due_date">
          <q-item-date formControlName="due_date" [max]="maxDate" [label]="'modules.payment.paybox.due_date' | t" />
        </q-item-group>
        <q-item-file name="file" multiple [max]="15" [allowedFileType]="['image', 'pdf']" />
        <q-send-button [disabled]="payboxForm.invalid" />
      </form>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PayBoxFormPage {
  /**
   * Just a year as text: during 2025 it is "2026". It is worked out once, when the page is
   * created.
   */
  protected readonly maxDate = `${dayjs().year() + 1}`;
  /**
   * Supplier, value and file start out empty and are refused by their validators, so the send
   * button is disabled at first even though the due date is already filled with today. The date is
   * kept as YYYY-MM-DD in the form. The supplier's name has no validator, because the id is what
   * counts as a choice.
   */
  protected readonly payboxForm = inject(NonNullableFormBuilder).group({
    supplier_name: '',
    id_supplier: [null as number | null, Validators.required],
    value: ['', amount],
    due_date: [dayjs().format('YYYY-MM-DD'), Validators.required],
    file: [null as HeldFiles | null, Validators.required],
  });

  readonly nav = inject<Nav<Paybox>>(Nav);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  protected save(): Promise<boolean> {
    // Handed to create as a callback, so that the row is built for the success message and not
    // before the request.
    const done = () => {
      const { supplier_name, value, due_date, file } = this.payboxForm.getRawValue();
      // The assertion on file leans on its required validator: without that validator, file could
      // still be null here. Only the names are kept, with no url, so the view page shows these
      // files without making them tappable.
      const files = file!.uploads.map(upload => ({ original_name: upload.file.name }));
      const amount_files = files.length;
      // The date is formatted because the list and the view page print due_date as it stands.
      // Status 0 makes the list show the row as pending, since it takes only 1 as settled.
      const saved = { supplier_name, value, due_date: formatDate(due_date), amount_files, files, status: 0 };
      return this.pageProvider.modalSuccess(this.nav, t('common.success'), saved);
    };
    // The portal is read at the moment of sending. The assertion is for the type checker only, so
    // this page has to be opened with a portal selected.
    return this.pageProvider.create(path`paybox?id_portal=${this.session.idPortal()!}`, this.payboxForm, done);
  }
}

/** Deleting every digit leaves "0.00", which is no amount to pay. */
function amount({ value }: AbstractControl<string>) {
  // An empty text and "0.00" both become 0 and are refused, and so is a text that is no number, as
  // NaN is falsy too. "12.50" passes. The error has the same key as that of Validators.required.
  return Number(value) ? null : { required: true };
}
