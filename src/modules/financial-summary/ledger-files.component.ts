import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { of } from 'rxjs';
import { isSet } from '@/app/flag';
import { load } from '@/app/load';
import { TextPipe } from '@/app/texts';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { ApiProvider, path } from '@/providers/api.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { GeneralLedgerTransaction, GeneralLedgerTransactionFile } from './ledger';
import { LedgerProvider, fileLabel } from './ledger.provider';

/** What is attached to a posting: its invoice, receipts and photos. */
@Component({
  selector: 'q-ledger-files',
  imports: [List, Pending, TextPipe],
  template: `
    @if (files.value(); as files) {
      <q-list [data]="files" [config]="config" (itemsAction)="ledgerProvider.openFile($event.row)" />
    } @else {
      <q-pending [of]="files" [empty]="'modules.financial-summary.pages.group-view.empty' | t" emptyIcon="folder" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LedgerFiles {
  readonly transaction = input.required<GeneralLedgerTransaction>();

  protected readonly files = load(({ files, has_file, id_general_ledger_transaction }) => {
    if (files?.length || !isSet(has_file)) return of(files);
    const id_portal = this.session.idPortal()!;
    return this.api.get<GeneralLedgerTransactionFile[] | null>(
      path`portal/${id_portal}/general_ledger_transaction/${id_general_ledger_transaction}/file`,
    );
  }, this.transaction);
  protected readonly config: ListConfig<GeneralLedgerTransactionFile> = {
    item: { title: fileLabel, iconLeft: 'cloud-download', textWrap: true },
  };

  protected readonly ledgerProvider = inject(LedgerProvider);
  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
}
