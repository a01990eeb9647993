import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiProvider } from '../../providers/api.provider';

/** The doors that the users open with their phones and faces. */
@Injectable({ providedIn: 'root' })
export class AccessKeyProvider {
  private readonly api = inject(ApiProvider);

  /** Empty while the user's face is not registered. */
  getUserFacial(id_portal: number, id_user: number): Observable<unknown> {
    return this.api.get('access-control/user/get-facial-access', { id_portal, id_user });
  }
}
