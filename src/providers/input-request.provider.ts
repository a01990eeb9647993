import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { ApiProvider, mergeUrlAndParams, path } from './api.provider';
import { isSame } from './keep-same';

/** The commands that an installed integration understands, by the name under which the app knows them. */
const events = {
  portal_all: 'Portal/All',
  portal_division_all: 'Portal/Division/All',
  portal_division_create: 'Portal/Division/Create',
  portal_unit_all: 'Portal/Unit/All',
  portal_unit_create: 'Portal/Unit/Create',
  portal_structure_all: 'Portal/Structure/All',
  portal_user_unit: 'Portal/UserUnit/All',
  portal_user_unit_compatibilize: 'Portal/UserUnit/Compatibilize',
  portal_user_unit_create: 'Portal/UserUnit/Create',
  portal_user_unit_profile: 'Portal/UserUnit/Profile',
  portal_user_all: 'Portal/User/All',
  portal_user_get: 'Portal/User/Get',
  portal_user_create: 'Portal/User/Create',
  portal_user_update: 'Portal/User/Update',
  portal_create_quorvi: 'Portal/User/CreateUserQuorvi',
  portal_resource_all: 'Portal/Resource/All',
  connector_link_compatibilize: 'Connector/Link/Compatibilize',
  connector_link_all: 'Connector/Link/All',
  connector_link_remove: 'Connector/Link/Remove',
  connector_link_get: 'Connector/Link/Get',
  personnel_department_report_pdf: 'Ledrano/PersonnelDepartment/Report/PDF',
  personnel_department_report_json: 'Ledrano/PersonnelDepartment/Report/JSON',
  access_control_device_all: 'AccessControl/Device/All',
  access_control_zone_all: 'AccessControl/Zone/All',
  access_control_zone_time_schedule_all: 'AccessControl/Zone/TimeSchedule/All',
  access_control_profile_all: 'AccessControl/Profile/All',
  access_control_profile_import: 'AccessControl/Profile/Import',
  access_control_profile_create: 'AccessControl/Profile/Create',
  access_control_profile_update: 'AccessControl/Profile/Update',
  access_control_profile_delete: 'AccessControl/Profile/Delete',
  access_control_report_access: 'AccessControl/Report/Access',
  access_control_user_unit_prepare: 'AccessControl/Compatibilize/UserUnit/Prepare',
  access_control_unit_prepare: 'AccessControl/Compatibilize/Unit/Prepare',
  access_control_user_unit_create: 'AccessControl/Compatibilize/UserUnit/Create',
  access_control_ping: 'AccessControl/Compatibilize/Ping',
  access_control_profile_visitor_prepare: 'AccessControl/Profile/Visitor/Prepare',
  access_control_profile_visitor_create: 'AccessControl/Profile/Visitor/Create',
  access_control_link_remove: 'AccessControl/Link/Remove',
  access_control_link_compatibilize: 'AccessControl/Link/Compatibilize',
  access_control_account_get: 'AccessControl/Account/Get',
  access_control_profile_redefine: 'AccessControl/Profile/Redefine',
};

export type InputRequestEvent = keyof typeof events;

/** Whose integration is called: a provider's or a portal's, and which installation of it. */
export interface InputRequestRoute {
  id_provider?: number | string;
  id_portal?: number | string;
  id_install?: number | string;
}

/** What goes with a command. */
export interface InputRequest {
  /** Named values for the command's address. */
  replace_url_params?: object;
  query_params?: object;
  replace_header_params?: object;
  body?: object;
}

/** The whole record of a command, as the platform takes it. */
export function commandRecord(event: InputRequestEvent, request: InputRequest = {}) {
  const { replace_url_params = {}, query_params = {}, replace_header_params = {}, body = {} } = request;
  const command = `Quorvi\\Vendor\\Api\\${events[event].replaceAll('/', '\\')}`;
  return { event: command, replace_url_params, query_params, replace_header_params, body };
}

type Headers = Record<string, string>;

/**
 * Calls the external systems that a portal has installed. The platform runs the command against the installation and
 * gives back its answer. The `has-category` header names the kind of integration.
 */
@Injectable({ providedIn: 'root' })
export class InputRequestProvider {
  private readonly api = inject(ApiProvider);

  inputRequestExecute<T>(
    route: InputRequestRoute,
    event: InputRequestEvent,
    request?: InputRequest,
    headers?: Headers,
  ): Observable<T> {
    const { id_provider, id_portal, id_install } = route;
    const owner = id_provider ? { id_provider } : { id_portal };
    const path = mergeUrlAndParams('application/input-request/execute', {
      ...owner,
      id_install: id_install || undefined,
    });
    return this.send(path, event, request, headers);
  }

  inputRequestExecuteByUuid<T>(
    uuid: string,
    event: InputRequestEvent,
    request?: InputRequest,
    headers?: Headers,
  ): Observable<T> {
    return this.send(path`application/input-request/execute/${uuid}`, event, request, headers);
  }

  private send<T>(path: string, event: InputRequestEvent, request?: InputRequest, headers?: Headers): Observable<T> {
    // A system that is down may never answer; one that has much to change, or sends pictures, takes its time.
    const isShort = /(All|Get|Ping|JSON)$/.test(events[event]) && !('with_base64image' in (request?.body ?? {}));
    const timeout = isShort ? undefined : 300_000;
    const answer = this.api.post<T>(path, commandRecord(event, request), { headers, timeout });
    // Some systems say with an empty text that they have nothing, and with an empty record that a list is empty.
    return answer.pipe(map(content => (content === '' ? (null as T) : isSame({}, content) ? ([] as T) : content)));
  }
}
