import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { openAddress } from '@/app/device';
import { environment } from '@/app/environment';
import type { ServiceModule } from '@/app/records';
import { t } from '@/app/texts';
import { ApiProvider, mergeUrlAndParams, path } from './api.provider';
import { PageProvider, isSessionRefused } from './page.provider';
import { SessionProvider } from './session.provider';

/** Runs the external services that a portal offers. Directories of them have a page of their own. */
@Injectable({ providedIn: 'root' })
export class ServiceModuleProvider {
  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);

  async execute(module: ServiceModule): Promise<void> {
    if (module.type === 'api') await this.makeRequest(module);
    else if (module.type === 'redirect' || module.type === 'sso') await this.redirect(module);
  }

  /** Opens the module's page of the platform's web application; with "sso" the user is signed in there. */
  private async redirect({ type, hash, link_data, access_type }: ServiceModule) {
    const { user, portal } = this.session.current() ?? {};
    const wanted = link_data?.data_to_send ?? [];
    const query = [
      wanted.includes('id_user') && user && `id_user=${user.id_user}`,
      wanted.includes('id_portal') && portal && `id_portal=${portal.id_portal}`,
      'utm_source=quorvi&utm_medium=app&utm_action=clicked',
    ];
    if (type === 'sso' && user) {
      query.push(`s=${await sha256(user.session ?? '')}`, `i=${await sha256(String(user.id_user))}`);
      if (!wanted.includes('id_portal') && portal) query.push(`id_portal=${portal.id_portal}`);
    }
    const address = environment.app_web + path`/intra/meuCondominio/moduloServico/view/hash/${hash!}`;
    await openAddress(
      `${address}?${query.filter(Boolean).join('&')}`,
      access_type === 'external' ? '_system' : '_blank',
    );
  }

  private async makeRequest(module: ServiceModule) {
    const { id_service_module_item: item, id_service_module } = module;
    const module_path = item
      ? path`service_module/request/item/${item}`
      : path`service_module/request/${id_service_module!}`;
    const id_portal = this.session.idPortal();
    const loading = this.pageProvider.waiting();
    try {
      const request = this.api.post<{ http_code?: number } | null>(mergeUrlAndParams(module_path, { id_portal }));
      const answer = await firstValueFrom(request, { defaultValue: null });
      await loading.close();
      await this.showOutcome(module, answer ? answer.http_code : 200);
    } catch (error) {
      await loading.close();
      const isOutcome = error instanceof HttpErrorResponse && !isSessionRefused(error);
      if (isOutcome) await this.showOutcome(module, error.status, true);
      else await this.pageProvider.showError(error);
    }
  }

  /** In the module's own words, where it has some for the code. The service may also report a failure in its answer. */
  private async showOutcome({ http_response }: ServiceModule, code?: number, failed = !!code && code >= 400) {
    const own = http_response?.find(entry => parseInt(String(entry.code)) === Number(code))?.message;
    const title = own ?? t(`modules.service-module-directory.${failed ? 'failed' : 'done'}`);
    await this.pageProvider.showAlert(
      failed ? t('modules.service-module-directory.status', { code }) : '',
      title,
      t('common.ok'),
    );
  }
}

async function sha256(text: string): Promise<string> {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text));
  return [...new Uint8Array(digest)].map(byte => byte.toString(16).padStart(2, '0')).join('');
}
