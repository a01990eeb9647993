import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { type Observable, map, switchMap } from 'rxjs';
import { load } from '@/app/load';
import type { Install } from '@/app/records';
import { UserError, t } from '@/app/texts';
import { Pending } from '@/components/pending/pending.component';
import { AccessControlIntegrationProvider } from '@/modules/access-control-integration/access-control-integration.provider';
import { AccessProfileEditor } from '@/modules/access-control-integration/access-profile-editor.component';
import type { AccessProfile, VendorPerson } from '@/modules/access-control-integration/records';
import { IntegrationUserProvider } from '@/modules/integration/integration-user.provider';
import type { UserInfo, UserUnit } from '@/modules/user/records';
import { ApplicationProvider } from '@/providers/application.provider';
import { PageProvider } from '@/providers/page.provider';

/**
 * A tab that changes the profile by which the access-control system lets a person in: zones for an account, doors for who
 * is responsible for a unit.
 */
@Component({
  selector: 'access-control-integration-person-access',
  imports: [AccessProfileEditor, IonContent, Pending],
  template: `
    @if (access.value()) {
      <access-profile-editor [opens]="user_unit() ? 'devices' : 'zones'" [profile]="profile()" (saved)="save($event)" />
    } @else {
      <ion-content><q-pending [of]="access" /></ion-content>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class PersonAccessPage {
  readonly user = input.required<UserInfo>();
  readonly user_unit = input<UserUnit>();

  protected readonly access = load(() =>
    this.applications.findInstalled('access_control').pipe(
      switchMap(({ portal, install }) => {
        const userUnit = this.user_unit();
        // The system may know the resident by a document, which lists leave out.
        const profile: Observable<AccessProfile | null | undefined> = userUnit
          ? this.userProvider
              .info(portal.id_portal, userUnit.id_user)
              .pipe(switchMap(user => this.integration.getProfile(portal.id_portal, { ...userUnit, user })))
          : this.find(install).pipe(map(person => person?.access_profile?.[0]));
        return profile.pipe(map(profile => ({ install, profile: orNone(profile) })));
      }),
    ),
  );
  protected readonly profile = linkedSignal(() => this.access.value()?.profile);

  private readonly applications = inject(ApplicationProvider);
  private readonly integration = inject(AccessControlIntegrationProvider);
  private readonly pageProvider = inject(PageProvider);
  private readonly userProvider = inject(IntegrationUserProvider);

  /** The system stores whole people: whatever else it knows of this one stays as it is there now. */
  protected async save(profile: AccessProfile): Promise<void> {
    const { install } = this.access.value()!;
    const saving = this.find(install).pipe(
      switchMap(person => {
        if (!person) throw new UserError(t('modules.access-control-integration.validate.profile.description'));
        const access_profile = [profile, ...(person.access_profile ?? []).slice(1)];
        const { id_user } = this.user();
        const changed = { ...person, access_profile };
        return this.integration.run<VendorPerson | null>(install, 'portal_user_update', { id_user }, changed);
      }),
    );
    const text = t('modules.access-control-integration.person.updating');
    const person = await this.pageProvider.waitFor(saving, { text });
    if (person === undefined) return;
    this.profile.set(person?.access_profile?.[0] ?? profile);
    await this.pageProvider.showToast(t('modules.access-control-integration.profiles.add.updated'));
  }

  private find(install: Install) {
    const { id_user } = this.user();
    return this.integration.run<VendorPerson | null>(install, 'portal_user_get', { id_user }).pipe(map(orNone));
  }
}

/** Some systems say with an empty record or list that they have none. */
const orNone = <T extends object>(found?: T | null) =>
  found && !Array.isArray(found) && Object.keys(found).length ? found : null;
