import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { UserInfo, UserUnit } from '@/modules/user/records';
import { ApiProvider } from '@/providers/api.provider';

/** The portal's people as an integration needs them: always as they are now. */
@Injectable({ providedIn: 'root' })
export class IntegrationUserProvider {
  private readonly api = inject(ApiProvider);

  /** `filter` names what comes with each: `['documents', 'with_email']`. */
  findAll(params: {
    id_portal: number;
    all?: boolean;
    filter?: string[];
    with_administrative?: boolean;
  }): Observable<UserInfo[] | null> {
    return this.api.get('users/active', params);
  }

  /** One person with documents, pets and vehicles. */
  info(id_portal: number, id_user: number): Observable<UserInfo> {
    return this.api.get('users/info', { id_portal, id_user, filter: 'documents,pets,vehicles' });
  }

  /** Those who are responsible for a unit, once for each. */
  findResponsible(id_portal: number): Observable<UserUnit[] | null> {
    const params = { page_size: 9999, onlyResponsible: true, full_profile: true, id_portal };
    return this.api.get('user_unit/active', params);
  }
}
