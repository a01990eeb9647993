import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { t } from '@/app/texts';
import { Answer } from '@/providers/cache.provider';
import { ConfigLoader } from '@/providers/config-loader';
import { PageProvider } from '@/providers/page.provider';
import type { GatekeeperConfig, VisitPrevision } from './records';
import { sendByWhatsApp, shareText } from './share';

/** Who may authorise visitors, and the invitations that these get. */
@Injectable({ providedIn: 'root' })
export class GatekeeperProvider {
  private readonly configLoader = inject(ConfigLoader);
  private readonly pageProvider = inject(PageProvider);

  /**
   * How the gate is set up, and whether the user may authorise anybody there: as it was last time, and then as it is now. A
   * form waits for the last answer, which without a connection is the stored one.
   */
  getConfig(): Observable<Answer<GatekeeperConfig & { canAuthorize: boolean }>> {
    return this.configLoader
      .load<{ gatekeeper?: { has_access?: boolean; config?: GatekeeperConfig } }>({
        gatekeeper: ['has_access', 'config'],
      })
      .pipe(
        map(({ value: { gatekeeper }, stored }) => {
          const { has_access, config } = gatekeeper ?? {};
          const isOpen = !!config?.is_enabled && Object.values(config.types ?? {}).some(Boolean);
          return new Answer({ ...config, canAuthorize: !!has_access && isOpen }, stored);
        }),
      );
  }

  /** Sends the visitor the keys of a visit, if it has any. */
  async share({ access_keys, access_key_text: text }: VisitPrevision): Promise<void> {
    if (!access_keys?.length || !text || (await shareText(text))) return;
    await this.pageProvider.showActions(t('modules.gatekeeper.access_key.share_access_key'), [
      {
        text: t('modules.gatekeeper.access_key.send_whatsapp'),
        icon: 'logo-whatsapp',
        run: () => sendByWhatsApp(text),
      },
      { text: t('common.copy'), icon: 'copy', run: () => this.pageProvider.copy(text) },
    ]);
  }
}
