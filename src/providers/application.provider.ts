import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { Install } from '@/app/records';
import { type ApiOptions, ApiProvider, path } from './api.provider';

/** The integrations installed on portals. */
@Injectable({ providedIn: 'root' })
export class ApplicationProvider {
  private readonly api = inject(ApiProvider);

  findAllByParent(params: object, options?: ApiOptions): Observable<Install[] | null> {
    return this.api.get('application/parent', params, options);
  }

  getInstallByKey(owner: { type_app: string; app_key: string; id_type: number }, options?: ApiOptions) {
    const { type_app, app_key, id_type } = owner;
    return this.api.get<Install | null>('application/install/get-by-key', { type_app, app_key, id_type }, options);
  }

  getLogged(options?: ApiOptions): Observable<Install | null> {
    return this.api.get('application/installed', null, options);
  }

  /** The installation that the session's application token belongs to. */
  getLoggedwithApp(): Observable<Install | null> {
    return this.api.get('application/installed?with-app=true&with-token');
  }

  getPortalInfo(id_portal: number): Observable<Install[] | null> {
    return this.api.get(path`portal/${id_portal}/application`);
  }

  findApplicationPortalByProvider(id_provider: number): Observable<Install[] | null> {
    return this.api.get(path`application/install/portal-by-provider/${id_provider}`);
  }
}
