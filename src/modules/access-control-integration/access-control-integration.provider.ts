import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiProvider, path } from '@/providers/api.provider';
import { commandRecord } from '@/providers/input-request.provider';

/** What the platform itself does and keeps for the access-control systems of its portals. */
@Injectable({ providedIn: 'root' })
export class AccessControlIntegrationProvider {
  private readonly api = inject(ApiProvider);

  /** Who has come and gone, as the portal's system has recorded it. */
  getAccessReport<T>(id_portal: number, filter: object): Observable<T[] | null> {
    const headers = { 'has-category': 'access_control' };
    const command = commandRecord('access_control_report_access', { body: filter });
    return this.api.post(path`access-control/access-report?id_portal=${id_portal}`, command, { headers });
  }

  /** The settings of an installation, named by its uuid. */
  loadPortalConfiguration<T>(uuid: string): Observable<T | null> {
    return this.api.get(path`access-control/${uuid}/config`);
  }

  createPortalConfiguration(uuid: string, settings: object): Observable<unknown> {
    return this.api.post(path`access-control/${uuid}/config`, settings);
  }

  /** How the app names and orders the doors of an installation, and which it leaves out. */
  updatePortalConfiguration(uuid: string, doors: object): Observable<unknown> {
    return this.api.put(path`access-control/update-config/${uuid}`, doors);
  }
}
