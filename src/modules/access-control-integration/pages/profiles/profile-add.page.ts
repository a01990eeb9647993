import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { switchMap } from 'rxjs';
import { Nav } from '@/app/nav';
import { t } from '@/app/texts';
import { AccessControlIntegrationProvider } from '@/modules/access-control-integration/access-control-integration.provider';
import { AccessProfileEditor } from '@/modules/access-control-integration/access-profile-editor.component';
import type { AccessProfile } from '@/modules/access-control-integration/records';
import { ApplicationProvider } from '@/providers/application.provider';
import { PageProvider } from '@/providers/page.provider';

/** Adds an access profile to the portal's system, or changes the one that it is opened with. Hands back the saved one. */
@Component({
  selector: 'access-control-integration-profile-add',
  imports: [AccessProfileEditor],
  template: `<access-profile-editor [opens]="opens" [profile]="profile()" (saved)="save($event)" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class ProfileAddPage {
  readonly profile = input.required<AccessProfile>();
  readonly nav = inject<Nav<{ profile: AccessProfile }>>(Nav);

  protected readonly opens = this.nav.name === 'access-control-integration-profile-add' ? 'zones' : 'devices';

  private readonly applications = inject(ApplicationProvider);
  private readonly integration = inject(AccessControlIntegrationProvider);
  private readonly pageProvider = inject(PageProvider);

  /** The page stays until the system has taken the profile. */
  protected async save(profile: AccessProfile): Promise<void> {
    const { id_access_profile } = profile;
    const command = id_access_profile ? 'access_control_profile_update' : 'access_control_profile_create';
    const answer = await this.pageProvider.waitFor(
      this.applications
        .findInstalled('access_control')
        .pipe(switchMap(({ install }) => this.integration.run(install, command, { id_access_profile }, profile))),
      { text: t(`modules.access-control-integration.profiles.add.${id_access_profile ? 'updating' : 'creating'}`) },
    );
    if (answer === undefined) return;
    await this.nav.close({ profile });
    const done = t(`modules.access-control-integration.profiles.add.${id_access_profile ? 'updated' : 'created'}`);
    await this.pageProvider.showAlert('', done, t('common.ok'));
  }
}
