import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { isNative, openAddress } from '@/app/device';
import { t } from '@/app/texts';
import { ApiProvider } from '../api.provider';
import { Errors } from './errors';

export interface FileRecord {
  url: string;
  type?: string;
  original_name?: string;
}

/** Opens files and addresses. */
export abstract class Files extends Errors {
  protected readonly api = inject(ApiProvider);

  /** Fetches a file's record and offers to open the file. */
  async openFile(path: string, title?: string): Promise<void> {
    const loading = this.waiting();
    try {
      const file = await firstValueFrom(this.api.get<FileRecord>(path));
      await loading.close();
      if (!(await this.offerToOpen(title))) return;
      if (isNative && file.type) await this.openDownloaded(file);
      else await this.openFileUrlWithoutAlert(file.url);
    } catch (error) {
      await loading.close();
      await this.showError(error);
    }
  }

  async openFileUrl(url: string, title?: string): Promise<void> {
    if (await this.offerToOpen(title)) await this.openFileUrlWithoutAlert(url);
  }

  /** Opens a web, mail, phone or map address. */
  async openFileUrlWithoutAlert(url: string, target = '_system'): Promise<void> {
    if (!(await openAddress(url, target))) await this.showAlert(t('common.download_error'), t('common.send_error'));
  }

  private offerToOpen(title = t('common.message_open_file')) {
    return this.confirm({ title, yes: t('common.open'), no: t('common.cancel') });
  }

  private async openDownloaded(file: FileRecord) {
    const loading = this.waiting();
    try {
      const { openDownload } = await import('@/app/files');
      await openDownload(file);
    } catch (error) {
      console.error(error);
      await loading.close();
      await this.showAlert(t('common.download_error'), t('common.send_error'), t('common.ok'));
    } finally {
      await loading.close();
    }
  }
}
