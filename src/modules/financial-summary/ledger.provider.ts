import { Injectable, inject } from '@angular/core';
import { openAddress } from '@/app/device';
import { t } from '@/app/texts';
import { path } from '@/providers/api.provider';
import { FilesProvider } from '@/providers/files.provider';
import type { GeneralLedgerTransactionFile } from './ledger';

@Injectable({ providedIn: 'root' })
export class LedgerProvider {
  private readonly filesProvider = inject(FilesProvider);

  /** Opens what is attached to a posting. */
  async openFile(file: GeneralLedgerTransactionFile): Promise<void> {
    const { id_portal, id_general_ledger_transaction, id_general_ledger_transaction_file, name, file_url: url } = file;
    if (!url)
      return this.filesProvider.openFile(
        path`portal/${id_portal}/general_ledger_transaction/${id_general_ledger_transaction}/file/${id_general_ledger_transaction_file}`,
      );
    if (/png|jpe?g/i.test(file.extension ?? '')) return this.filesProvider.openGallery([{ name, url, is_image: true }]);
    await openAddress(url);
  }
}

/** "PDF (Nota fiscal)" */
export const fileLabel = ({ extension, title }: GeneralLedgerTransactionFile): string =>
  (extension?.toUpperCase() || t('common.attachment')) + (title ? ` (${title})` : '');
