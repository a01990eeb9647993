import { Injectable, inject } from '@angular/core';
import { followNetwork } from '@/app/device';
import { t } from '@/app/texts';
import { PageProvider } from './page.provider';
import { SessionProvider } from './session.provider';

/** Whether the phone is connected, followed from the app's start. */
@Injectable({ providedIn: 'root' })
export class NetworkProvider {
  is_online = true;

  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);

  initializeNetworkEvents(): Promise<void> {
    return followNetwork(online => {
      this.is_online = online;
      void this.session.setValue('device_is_online', online);
    });
  }

  showOfflineAlert(): Promise<void> {
    return this.pageProvider.showAlert(t('common.network.offline_subtitle'), t('common.network.offline_title'));
  }
}
