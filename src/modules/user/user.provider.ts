import { Injectable, inject } from '@angular/core';
import { type Observable, map } from 'rxjs';
import { openAddress } from '@/app/device';
import { environment } from '@/app/environment';
import { Navigation } from '@/app/navigation';
import { t } from '@/app/texts';
import type { Option } from '@/components/fields/fields.component';
import { ApiProvider, path } from '@/providers/api.provider';
import type { Answer } from '@/providers/cache.provider';
import { PageProvider } from '@/providers/page.provider';
import { SessionProvider } from '@/providers/session.provider';
import type { Division, FullUser, MeModeration, Operation, UserInfo } from './records';

/** People's accounts, and what the signed-in user owes or tells a portal about itself. */
@Injectable({ providedIn: 'root' })
export class UserProvider {
  private readonly api = inject(ApiProvider);
  private readonly navigation = inject(Navigation);
  private readonly pageProvider = inject(PageProvider);
  private readonly session = inject(SessionProvider);

  infoUserFullData(id_user: number, id_portal?: number): Observable<FullUser> {
    const withLists = (user: FullUser) =>
      user && { ...user, vehicles: user.vehicles ?? [], pets: user.pets ?? [], devices: user.devices ?? [] };
    return this.api.get<FullUser>('me', { id_user, id_portal }).pipe(map(withLists));
  }

  /** A person as the other people of the portal may see it: as last time at once, and then as today. */
  findByIdUser(id_user: number, id_portal: number): Observable<Answer<UserInfo>> {
    return this.api.getWithCache('users/info', { id_user, id_portal });
  }

  getModeration(id_portal: number): Observable<MeModeration | null> {
    return this.api.get('me/moderation', { id_portal });
  }

  /**
   * Remembers that a portal has got all that it asked of the user, unless the user has gone on to another one. From now on
   * the app starts on its home page, also without a connection; who still stands at the gate goes there at once.
   */
  async enterPortal(id_portal: number, announce = false): Promise<void> {
    const isCurrent = this.session.watch();
    const portal = this.session.portal();
    if (portal?.id_portal !== id_portal) return;
    await this.session.registerPortal({ ...portal, need_to_complete_profile: false, profile_issues: null });
    if (!isCurrent()) return;
    const shown = await this.navigation.topPage();
    if (shown?.nav.name === 'login-complete-profile') await this.navigation.setRoot(environment.pages.home);
    if (!announce) return;
    const text = t('modules.user.person-form.completed.text', { portal: portal.name });
    void this.pageProvider.showAlert(text, t('modules.user.person-form.completed.title'));
  }

  getDivisionsUnits(id_portal: number): Observable<Division[] | null> {
    return this.api.get('division', { without_admin: false, with_units: true, id_portal });
  }

  /** What a person can be in a unit: "Proprietário", "Inquilino: Temporário" and so on. */
  getProfiles(id_portal: number): Observable<Option[]> {
    return this.api
      .get<string[] | null>('portal/profiles', { id_portal })
      .pipe(map(profiles => (profiles ?? []).map(profile => ({ code: profile, label: profile }))));
  }

  emailOperations(): Observable<Operation[] | null> {
    return this.api.get('me/email-operations');
  }

  notificationPushOperations(): Observable<Operation[] | null> {
    return this.api.get('me/notification-push-operations');
  }

  /** Gives the signed-in user another photo: the picture is a data URL, the photo an address. */
  photoChange(base64: string, onSuccess: (photo: string) => unknown): Promise<boolean> {
    return this.pageProvider.sendRequest<{ file: string } | null>('put', 'me/photo', { base64 }, async answer => {
      const photo = answer?.file ?? base64;
      await this.keepPhoto(photo);
      await onSuccess(photo);
    });
  }

  /** Takes the signed-in user's photo away, and gives what stands in for it. */
  photoRemove(onSuccess: (photo: string) => unknown): Promise<boolean> {
    return this.pageProvider.delete<string | null>('me/photo', async photo => {
      await this.keepPhoto(photo ?? '');
      await onSuccess(photo ?? '');
    });
  }

  /** Takes the picture of the face as a bare Base64 text. */
  facialImage(base64: string, id_portal: number): Observable<unknown> {
    return this.api.put(path`me/photo-facial?id_portal=${id_portal}`, { base64 });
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
    return this.pageProvider.sendRequest('post', 'users/activate', { id_user_unit }, onSuccess);
  }

  /** Ends a person's link to a unit. */
  inactiveUser(id_user_unit: number, onSuccess: () => unknown): Promise<boolean> {
    return this.pageProvider.sendRequest('post', 'users/inactivate', { id_user_unit }, onSuccess);
  }

  /** The notice that goes with the removal of the signed-in user's data, with markup. */
  removalNotice(): Observable<{ remove_data_message?: string } | null> {
    return this.api.get('me/lgpd_remove_data_message');
  }

  /** Asks for the removal of all that the platform knows of the signed-in user. */
  removeData(onSuccess: () => unknown): Promise<boolean> {
    return this.pageProvider.sendRequest('post', 'me/remove_data', {}, onSuccess);
  }

  /** Opens the platform's own page, on which the signed-in user leaves a portal. */
  async leavePortal(id_portal: number): Promise<void> {
    const page = await this.pageProvider.waitFor(this.api.get<{ url: string } | null>(path`portal/${id_portal}/leave`));
    if (page !== undefined) await openAddress(page?.url, '_blank');
  }

  /** Declares, or takes back, that the user has none of these or needs none. */
  private ignore(what: string, flag: boolean, id_portal: number) {
    return this.api.put(path`me/${what}/ignore/${Number(flag)}?id_portal=${id_portal}`);
  }

  private keepPhoto(photo: string) {
    return this.session.registerUser({ ...this.session.user()!, photo });
  }
}
