import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { formatDate, formatMoney, formatMonth, joinTexts, toDate } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import type { RealEstateBilling, RealEstateProperty } from '@/modules/real-estate-user/records';
import { path } from '@/providers/api.provider';
import { FilesProvider } from '@/providers/files.provider';
import { PageProvider } from '@/providers/page.provider';

/** What the tenant of a property has to pay, each with its payment slip. */
@Component({
  selector: 'real-estate-user-tenant-page',
  imports: [IonTitle, IonToolbar, ListPage, TextPipe],
  template: `
    <q-list-page
      [api]="api()"
      [title]="userProperty().property?.address ?? ''"
      [config]="config"
      [empty]="'modules.real-estate-user.tenant.empty' | t"
      (itemsAction)="open($event.row)"
    >
      <ion-toolbar>
        <ion-title size="small">{{ 'modules.real-estate-user.tenant.title' | t }}</ion-title>
      </ion-toolbar>
    </q-list-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class RealEstateUserTenantPage {
  readonly userProperty = input.required<RealEstateProperty>();

  protected readonly api = computed(() => path`real_estate/billings/${this.userProperty().id_re_user}`);
  protected readonly config: ListConfig<RealEstateBilling> = {
    item: {
      iconLeft: 'cloud-download',
      // The due date is a day where the property lies, whatever the phone's time zone.
      title: ({ reference_month, reference_year, duedate, value }) =>
        joinTexts([formatMonth(reference_month, reference_year), formatDate(duedate?.slice(0, 10)), amountOf(value)]),
      textWrap: true,
    },
  };

  private readonly filesProvider = inject(FilesProvider);
  private readonly pageProvider = inject(PageProvider);

  protected open({ limit_payment_date, real_estate_billing_serie }: RealEstateBilling): Promise<void> {
    // A limit without a time is a day, on which a bank still takes the payment.
    const isDay = limit_payment_date?.length === 'YYYY-MM-DD'.length;
    if (toDate(limit_payment_date)?.isBefore(undefined, isDay ? 'day' : undefined)) {
      const message = t('modules.real-estate-user.tenant.errors.limit_payment_date');
      return this.pageProvider.showAlert(message, t('common.warning'), t('common.close'));
    }
    return this.filesProvider.openFile(
      path`real_estate/billing/${this.userProperty().id_re_user}/${real_estate_billing_serie}/file`,
      t('modules.real-estate-user.tenant.message_open_file'),
    );
  }
}

/** Some amounts come laid out already: "1.500,00", or "1.500" without cents. */
function amountOf(value: RealEstateBilling['value']) {
  const isGrouped = typeof value === 'string' && /^[1-9]\d{0,2}\.\d{3}$/.test(value);
  if (isGrouped || Number.isNaN(Number(value))) return `R$ ${value}`;
  return String(value ?? '') && formatMoney(value, 2, true);
}
