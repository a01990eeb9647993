import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { formatDate, joinTexts } from '@/app/format';
import { Nav } from '@/app/nav';
import { TextPipe, t } from '@/app/texts';
import { type ListConfig, ListPage } from '@/components/list-page/list-page.component';
import type { ProviderContract } from '@/modules/contract/records';

/** The condominium's contracts with its suppliers. */
@Component({
  selector: 'contract-index-page',
  imports: [ListPage, TextPipe],
  template: `
    <q-list-page
      api="provider-contract"
      [title]="'common.pages.contract' | t"
      [params]="{ name: search() }"
      [tabs]="tabs"
      [(tab)]="tab"
      [(search)]="search"
      [config]="config"
      [empty]="'modules.contract.index.empty' | t"
      (itemsAction)="nav.modal('contract-view', { contract: $event.row })"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ContractPage {
  protected readonly search = signal('');
  protected readonly tab = signal('active');
  protected readonly tabs = [
    { value: 'active', label: t('modules.contract.active') },
    { value: 'closed', label: t('modules.contract.closed'), params: { status: 'closed' } },
  ];
  protected readonly config: ListConfig<ProviderContract> = {
    item: {
      iconLeft: 'cloud-download',
      title: 'name',
      subtitle: 'provider',
      description: ({ start, end }) => joinTexts([formatDate(start), formatDate(end)]),
      textWrap: true,
    },
  };

  protected readonly nav = inject(Nav);
}
