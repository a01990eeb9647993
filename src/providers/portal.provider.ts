import { Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom } from 'rxjs';
import { environment } from '@/app/environment';
import type { Portal } from '@/app/records';
import { isSameId } from '@/app/same-id';
import { UserError, t } from '@/app/texts';
import { ApiProvider } from './api.provider';
import { PageProvider } from './page.provider';
import { SessionProvider } from './session.provider';

/** The portals of the user, and the one in which the user works. */
@Injectable({ providedIn: 'root' })
export class PortalProvider {
  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);
  private readonly pageProvider = inject(PageProvider);

  getAll(params: object = {}): Observable<Portal[] | null> {
    return this.api.get('portal', params);
  }

  /** Makes a portal the one in which the user works. When that fails the user is told, and the promise rejects. */
  async goToPortalById(id_portal: number): Promise<Portal> {
    const loading = this.pageProvider.loading(`${t('common.loading')}...`);
    try {
      return await this.session.registerPortal(await this.enter(id_portal));
    } catch (error) {
      await loading.close();
      await this.pageProvider.showError(error);
      throw error;
    } finally {
      await loading.close();
    }
  }

  /** Tells the platform that the user goes to a portal, and gives that portal. */
  async enter(id_portal: number): Promise<Portal> {
    const body = { id_portal, key: environment.app_key };
    const { portal } = await firstValueFrom(this.api.post<{ portal?: Portal }>('me/change-portal', body));
    if (!portal || !isSameId(portal.id_portal, id_portal)) {
      throw new UserError(t('common.validations.portal-loading.text'));
    }
    return portal;
  }

  /** The same, but asks the platform only when the user works in another portal. */
  async verifyIfActualPortalIsTheSameAndChange(id_portal: number): Promise<Portal> {
    const portal = await this.session.getPortal();
    return portal?.id_portal === id_portal ? portal : this.goToPortalById(id_portal);
  }
}
