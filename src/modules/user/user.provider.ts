import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ApiProvider } from '../../providers/api.provider';
import { PageProvider } from '../../providers/page.provider';
import type { Division, FullUser, MeModeration, Operation, UserInfo } from './records';

/** People's accounts, and what the signed-in user owes or tells a portal about itself. */
@Injectable({ providedIn: 'root' })
export class UserProvider {
  private readonly api = inject(ApiProvider);
  private readonly page = inject(PageProvider);

  infoUserFullData(id_user: number, id_portal?: number): Observable<FullUser> {
    return this.api.get('me', { id_user, id_portal });
  }

  /** A person as the other people of the portal may see it. */
  findByIdUser(id_user: number, id_portal: number): Observable<UserInfo> {
    return this.api.get('users/info', { id_user, id_portal });
  }

  getModeration(id_portal: number): Observable<MeModeration> {
    return this.api.get('me/moderation', { id_portal });
  }

  getDivisionsUnits(id_portal: number): Observable<Division[] | null> {
    return this.api.get('division', { without_admin: false, with_units: true, id_portal });
  }

  /** What a person can be in a unit: "Proprietário", "Inquilino: Temporário" and so on. */
  getProfiles(id_portal: number): Observable<string[] | null> {
    return this.api.get('portal/profiles', { id_portal });
  }

  emailOperations(): Observable<Operation[] | null> {
    return this.api.get('me/email-operations');
  }

  notificationPushOperations(): Observable<Operation[] | null> {
    return this.api.get('me/notification-push-operations');
  }

  /** Takes the picture as a data URL and gives the address of the new photo. */
  photoChange(base64: string): Observable<{ file: string }> {
    return this.api.put('me/photo', { base64 });
  }

  /** Gives what stands in for the photo from now on. */
  photoRemove(): Observable<string | null> {
    return this.api.delete('me/photo');
  }

  /** Takes the picture of the face as a bare Base64 text. */
  facialImage(base64: string, id_portal: number): Observable<unknown> {
    return this.api.put(`me/photo-facial?id_portal=${id_portal}`, { base64 });
  }

  ignoreVehicles(flag: boolean, id_portal: number): Observable<unknown> {
    return this.ignore('vehicle', flag, id_portal);
  }

  ignorePets(flag: boolean, id_portal: number): Observable<unknown> {
    return this.ignore('pet', flag, id_portal);
  }

  ignoreOthersUser(flag: boolean, id_portal: number): Observable<unknown> {
    return this.ignore('other-users', flag, id_portal);
  }

  ignoreRequestAccessDevice(flag: boolean, id_portal: number): Observable<unknown> {
    return this.ignore('request-access-device', flag, id_portal);
  }

  /** Lets a person's link to a unit begin again. */
  activeUser(id_user_unit: number, onSuccess: () => unknown): Promise<boolean> {
    return this.page.sendRequest('post', 'users/activate', { id_user_unit }, onSuccess);
  }

  /** Ends a person's link to a unit. */
  inactiveUser(id_user_unit: number, onSuccess: () => unknown): Promise<boolean> {
    return this.page.sendRequest('post', 'users/inactivate', { id_user_unit }, onSuccess);
  }

  /** Declares, or takes back, that the user has none of these or needs none. */
  private ignore(what: string, flag: boolean, id_portal: number) {
    return this.api.put(`me/${what}/ignore/${Number(flag)}?id_portal=${id_portal}`);
  }
}
