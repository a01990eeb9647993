import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { ApiProvider, path } from '@/providers/api.provider';
import type { Answer } from '@/providers/cache.provider';
import type { AccessControlDevice, Credential, DeviceQrCodes } from './records';

/** The platform's answer, in its own spelling. */
interface UserCredentials {
  avaliableCredentials?: Credential[] | null;
  userCredentials?: Credential[] | null;
}

/** The doors that the users open with their phones and faces. */
@Injectable({ providedIn: 'root' })
export class AccessKeyProvider {
  private readonly api = inject(ApiProvider);

  /** The doors that the user may open. With `fresh` only as they are now, not first as they were last time. */
  getDevices(id_portal: number, options?: { fresh: boolean }): Observable<Answer<AccessControlDevice[] | null>> {
    return this.api.getWithCache('access-control/user/devices', { id_portal }, options);
  }

  /** What opens doors for a person, and what is free to be given to the person. */
  getUserCredential(
    id_portal: number,
    id_user: number,
  ): Observable<{ credentials: Credential[]; user_credentials: Credential[] }> {
    return this.api.get<UserCredentials | null>('access-control/user/list-tag', { id_portal, id_user }).pipe(
      map(answer => ({
        credentials: answer?.avaliableCredentials ?? [],
        user_credentials: answer?.userCredentials ?? [],
      })),
    );
  }

  /** Empty while the user's face is not registered. */
  getUserFacial(id_portal: number, id_user: number): Observable<unknown> {
    return this.api.get('access-control/user/get-facial-access', { id_portal, id_user });
  }

  /** The codes that open the doors from outside and from inside, by door. */
  getDevicesQrCode(uuid: string): Observable<DeviceQrCodes | null> {
    return this.api.get(path`access-control/access-key/${uuid}/qr-code`);
  }

  /** Gives a door another code for the way in or out. Without a code the platform makes one. */
  generateQrCode(
    uuid: string,
    request: { device: AccessControlDevice; type: 'in' | 'out'; code?: string },
  ): Observable<unknown> {
    return this.api.post(path`access-control/access-key/qr-code/${uuid}/generate`, request);
  }

  /** Has the portal's access-control system learn the faces of its people, which takes minutes. Its answer is for the user. */
  sendFacialAccess(id_portal: number): Observable<string | null> {
    return this.api.get('access-control/user/send-facial-access', { id_portal }, { timeout: 300_000 });
  }

  /** The same for their vehicles. */
  sendVehicles(id_portal: number): Observable<string | null> {
    return this.api.get('access-control/user/send-vehicles', { id_portal }, { timeout: 300_000 });
  }
}
