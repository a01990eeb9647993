import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { UserInfo } from '@/modules/user/records';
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
}
