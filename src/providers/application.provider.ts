import { Injectable, inject } from '@angular/core';
import { type Observable, defer, map, of } from 'rxjs';
import type { Application, ApplicationCategory, Install, Portal } from '@/app/records';
import { isSameId } from '@/app/same-id';
import { UserError, t } from '@/app/texts';
import { type ApiOptions, ApiProvider, path } from './api.provider';
import { SessionProvider } from './session.provider';

/** The integrations installed on portals. */
@Injectable({ providedIn: 'root' })
export class ApplicationProvider {
  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);

  /**
   * Where a page of an integration works: the portal of the user and its installation of that kind. That is the one
   * through which the page was entered, else the portal's last. Without any it fails, in words for the user:
   *
   *     protected readonly profiles = load(() =>
   *       this.applications.findInstalled('access_control').pipe(switchMap(({ portal, install }) => ...)),
   *     );
   */
  findInstalled(category: ApplicationCategory): Observable<{ portal: Portal; install: Install }> {
    return defer(() => {
      const portal = this.session.portal();
      const install = this.session.current()?.install;
      if (!portal) throw new UserError(t('common.validations.portal-loading.text'));
      const fits = (found?: Install | null) => found?.application?.category === category;
      if (fits(install) && isSameId(install!.id_portal, portal.id_portal)) {
        return of({ portal, install: install! });
      }
      return this.getPortalInfo(portal.id_portal).pipe(
        map(installs => {
          const found =
            installs?.find(one => install && fits(one) && one.uuid === install.uuid) ?? installs?.findLast(fits);
          if (!found) throw new UserError(t('common.validations.install.text'));
          return { portal, install: found };
        }),
      );
    });
  }

  /** What a provider offers, of the kind that the `has-category` header names. */
  findAllByParent(params: { id_provider: string }, options?: ApiOptions): Observable<Application[] | null> {
    return this.api.get('application/parent', params, options);
  }

  getInstallByKey(owner: { type_app: string; app_key: string; id_type: number }, options?: ApiOptions) {
    const { type_app, app_key, id_type } = owner;
    return this.api.get<Install | null>('application/install/get-by-key', { type_app, app_key, id_type }, options);
  }

  /** The installation that an application token belongs to: the session's, unless another is given. */
  getLoggedwithApp(app_token?: string): Observable<Install | null> {
    const headers = app_token ? { Authorization: app_token } : undefined;
    return this.api.get('application/installed?with-app=true&with-token', null, { headers });
  }

  getPortalInfo(id_portal: number): Observable<Install[] | null> {
    return this.api.get(path`portal/${id_portal}/application`);
  }
}
