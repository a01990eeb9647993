import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { formatDate, formatMoney } from '@/app/format';
import { TextPipe, t } from '@/app/texts';
import { Details } from '@/components/details/details.component';
import { Header } from '@/components/header/header.component';
import type { ProviderContract } from '@/modules/contract/records';
import { path } from '@/providers/api.provider';
import { FilesProvider } from '@/providers/files.provider';
import { PageProvider } from '@/providers/page.provider';

/** A contract with a supplier, with the way to its attachment. */
@Component({
  selector: 'contract-view-page',
  imports: [Details, Header, IonButton, IonContent, IonIcon, TextPipe],
  template: `
    <q-header [title]="contract().name" />
    <ion-content class="ion-padding">
      <q-details [rows]="rows()" />
      @if (contract().id_file) {
        <ion-button expand="block" color="secondary" (click)="downloadFile()">
          <ion-icon slot="start" name="download" aria-hidden="true" />
          {{ 'modules.contract.view.download' | t }}
        </ion-button>
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ContractViewPage {
  readonly contract = input.required<ProviderContract>();

  protected readonly rows = computed(() => {
    const { provider, start, end, value, contract_type, payment_type, description } = this.contract();
    return [
      { label: t('modules.contract.view.supplier'), value: provider },
      { label: t('modules.contract.view.validity_start'), value: formatDate(start) },
      { label: t('modules.contract.view.validity_end'), value: formatDate(end) },
      {
        label: t('modules.contract.view.value'),
        value: value === null || value === undefined ? '' : formatMoney(value, 2, true),
      },
      { label: t('modules.contract.view.contract_type'), value: contract_type },
      { label: t('modules.contract.view.contract_renewal'), value: payment_type },
      { label: t('modules.contract.view.description'), value: description },
    ];
  });

  private readonly filesProvider = inject(FilesProvider);
  private readonly pageProvider = inject(PageProvider);

  protected async downloadFile() {
    const { id_provider_contract, show_lgpd_message } = this.contract();
    const warning = {
      title: t('modules.contract.view.lgpd_warning'),
      message: t('modules.contract.view.lgpd_message'),
      yes: t('common.confirm'),
      no: t('common.cancel'),
    };
    if (show_lgpd_message && !(await this.pageProvider.confirm(warning))) return;
    await this.filesProvider.openFile(path`provider-contract/${id_provider_contract}/file`);
  }
}
