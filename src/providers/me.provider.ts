import { Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom } from 'rxjs';
import { environment } from '@/app/environment';
import type { Portal, Unit, User } from '@/app/records';
import { ApiProvider, mergeUrlAndParams } from './api.provider';
import { SessionProvider } from './session.provider';

/** What the platform knows of the signed-in user. */
@Injectable({ providedIn: 'root' })
export class MeProvider {
  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);

  getMeWithoutCache(): Observable<User | null> {
    return this.api.get('me');
  }

  getMyUnits(id_portal: number): Observable<Unit[] | null> {
    return this.api.get('me/unit', { responsibles: true, id_portal });
  }

  /** Brings the stored user and portal up to date. A failure leaves them as they were. */
  async sessionRefresh(): Promise<void> {
    const session = await this.session.getSession();
    if (!session) return;
    const path = mergeUrlAndParams('me/refresh', session.portal && { id_portal: session.portal.id_portal });
    try {
      const { user, portal } = await firstValueFrom(
        this.api.put<{ user?: User; portal?: Portal }>(path, { version: environment.version }),
      );
      // The answer belongs to the session that asked, which may have ended or gone to another portal since.
      await this.session.refresh(session, { user, portal });
    } catch (error) {
      console.warn(error);
    }
  }
}
