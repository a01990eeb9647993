import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItemDivider } from '@ionic/angular/ion-item-divider';
import { formatDate, toDate } from '../../../../app/format';
import { TextPipe, t } from '../../../../app/texts';
import { Header } from '../../../../components/header/header.component';
import { InfiniteScroll } from '../../../../components/infinite-scroll/infinite-scroll.component';
import { List, type ListConfig } from '../../../../components/list/list.component';
import { Refresher } from '../../../../components/refresher/refresher.component';
import { PageProvider } from '../../../../providers/page.provider';
import type { RealEstateBilling, RealEstateProperty } from '../../records';

/** What the tenant of a property has to pay, each with its payment slip. */
@Component({
  selector: 'real-estate-user-tenant-page',
  imports: [Header, InfiniteScroll, IonContent, IonItemDivider, List, Refresher, TextPipe],
  template: `
    <q-header [title]="userProperty().property.address" />
    <ion-content>
      <q-refresher />
      <ion-item-divider>{{ 'modules.real-estate-user.tenant.title' | t }}</ion-item-divider>
      <q-infinite-scroll
        [api]="'real_estate/billings/' + userProperty().id_re_user"
        [(rows)]="data"
        [empty]="'modules.real-estate-user.tenant.empty' | t"
      >
        <q-list [data]="data()" [config]="config" (itemsAction)="open($event.row)" />
      </q-infinite-scroll>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class RealEstateUserTenantPage {
  readonly userProperty = input.required<RealEstateProperty>();

  protected readonly data = signal<RealEstateBilling[]>([]);

  protected readonly config: ListConfig<RealEstateBilling> = {
    item: {
      iconLeft: 'cloud-download',
      // The due date is a day where the property lies, whatever the phone's time zone.
      title: ({ reference_month, reference_year, duedate, value }) =>
        `${reference_month}/${reference_year} - ${formatDate(duedate.slice(0, 10))} - R$ ${value}`,
      textWrap: true,
    },
  };

  private readonly page = inject(PageProvider);

  protected open({ limit_payment_date, real_estate_billing_serie }: RealEstateBilling): Promise<void> {
    if (toDate(limit_payment_date)?.isBefore()) {
      const message = t('modules.real-estate-user.tenant.errors.limit_payment_date');
      return this.page.showAlert(message, t('common.warning'), t('common.close'));
    }
    return this.page.openFile(
      `real_estate/billing/${this.userProperty().id_re_user}/${real_estate_billing_serie}/file`,
      t('modules.real-estate-user.tenant.message_open_file'),
    );
  }
}
