import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { Install } from '@/app/records';
import type { AccessControlDevice } from '@/modules/access-key/records';
import type { UserUnit } from '@/modules/user/records';
import { ApiProvider, path } from '@/providers/api.provider';
import { type InputRequestEvent, InputRequestProvider, commandRecord } from '@/providers/input-request.provider';
import type { AccessProfile } from './records';

/** A part of the condominium, as the portal's system knows it. */
export interface AccessControlZone {
  id_zone: number | string;
  name: string;
}

const headers = { 'has-category': 'access_control' };

/** What the platform itself does and keeps for the access-control systems of its portals. */
@Injectable({ providedIn: 'root' })
export class AccessControlIntegrationProvider {
  private readonly api = inject(ApiProvider);
  private readonly inputRequest = inject(InputRequestProvider);

  /** Has an installed system carry out a command. `params` are part of its address, besides the portal. */
  run<T>(
    { uuid, id_portal }: Install,
    event: InputRequestEvent,
    params: object = {},
    body: object = {},
  ): Observable<T> {
    return this.inputRequest.inputRequestExecuteByUuid(uuid, event, {
      replace_url_params: { id_portal, ...params },
      body,
    });
  }

  /** The same for the system of a portal, whichever that is. The address has the portal alone, unless `params` say more. */
  runInPortal<T>(
    id_portal: number,
    event: InputRequestEvent,
    params: object = { id_portal },
    body: object = {},
  ): Observable<T> {
    return this.inputRequest.inputRequestExecute({ id_portal }, event, { replace_url_params: params, body }, headers);
  }

  /** The zones into which the portal's system divides it. */
  getZones(id_portal: number): Observable<AccessControlZone[] | null> {
    return this.runInPortal(id_portal, 'access_control_zone_all');
  }

  /** The doors and readers that the portal's system knows. */
  getDevices(id_portal: number): Observable<(AccessControlDevice & { name?: string })[] | null> {
    return this.runInPortal(id_portal, 'access_control_device_all');
  }

  /** Who has come and gone, as the portal's system has recorded it. */
  getAccessReport<T>(id_portal: number, filter: object): Observable<T[] | null> {
    const request = { replace_url_params: { id_portal }, body: filter };
    const command = commandRecord('access_control_report_access', request);
    return this.api.post(path`access-control/access-report?id_portal=${id_portal}`, command, {
      headers,
      timeout: 300_000,
    });
  }

  /** By which profile the portal's system lets in who is responsible for a unit. */
  getProfile(id_portal: number, userUnit: UserUnit): Observable<AccessProfile | null> {
    return this.runInPortal(id_portal, 'portal_user_unit_profile', { id_portal }, userUnit);
  }

  /** Gives the portal's people the accesses of the profiles that have been imported, which takes minutes. */
  redefineAccess(id_portal: number): Observable<unknown> {
    const command = commandRecord('access_control_profile_redefine', { replace_url_params: { id_portal } });
    return this.api.put('access-control/profile/redefine-access', command, { timeout: 300_000 });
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
