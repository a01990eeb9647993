import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiProvider } from '@/providers/api.provider';
import type { Answer } from '@/providers/cache.provider';
import type { AccessControlDevice, Credential } from './records';

/** The doors that the users open with their phones and faces. */
@Injectable({ providedIn: 'root' })
export class AccessKeyProvider {
  private readonly api = inject(ApiProvider);

  /** The doors that the user may open. */
  getDevices(id_portal: number): Observable<Answer<AccessControlDevice[] | null>> {
    return this.api.getWithCache('access-control/user/devices', { id_portal });
  }

  /** What opens doors for a person, and what is free to be given to the person. */
  getUserCredential(
    id_portal: number,
    id_user: number,
  ): Observable<{ avaliableCredentials?: Credential[]; userCredentials?: Credential[] }> {
    return this.api.get('access-control/user/list-tag', { id_portal, id_user });
  }

  /** Empty while the user's face is not registered. */
  getUserFacial(id_portal: number, id_user: number): Observable<unknown> {
    return this.api.get('access-control/user/get-facial-access', { id_portal, id_user });
  }
}
