import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { forkJoin, map, of, switchMap } from 'rxjs';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import type { Install } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { Fab } from '@/components/fab/fab.component';
import { Header } from '@/components/header/header.component';
import { List, type ListConfig } from '@/components/list/list.component';
import { Pending } from '@/components/pending/pending.component';
import { PortalLabel } from '@/components/portal-label/portal-label.component';
import { Refresher } from '@/components/refresher/refresher.component';
import { AccessControlIntegrationProvider } from '@/modules/access-control-integration/access-control-integration.provider';
import type { AccessProfile } from '@/modules/access-control-integration/records';
import { ApplicationProvider } from '@/providers/application.provider';
import { PageProvider } from '@/providers/page.provider';

/** The access profiles of the portal's system: of zones or, under the other name of the page, of doors. */
@Component({
  selector: 'access-control-integration-profiles',
  imports: [Fab, Header, IonContent, IonIcon, IonItem, IonList, List, Pending, PortalLabel, Refresher, TextPipe],
  templateUrl: './access-profiles.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AccessProfilesPage {
  private readonly nav = inject(Nav);
  private readonly ofZones = this.nav.name === 'access-control-integration-profiles';

  /** The system, and whether profiles come from its maker or are made here. */
  protected readonly system = signal<{ install: Install; imports: boolean; makes: boolean } | undefined>(undefined);
  protected readonly profiles = load(() =>
    this.applications.findInstalled('access_control').pipe(
      switchMap(({ install }) =>
        forkJoin({
          account: this.ofZones
            ? this.integration.run<Account | null>(install, 'access_control_account_get')
            : of(null),
          profiles: this.integration.run<AccessProfile[] | null>(install, 'access_control_profile_all'),
        }).pipe(
          map(({ account, profiles }) => {
            const keepsItsOwn = String(account?.permissionType) === '2';
            this.system.set({ install, imports: keepsItsOwn || !this.ofZones, makes: !keepsItsOwn });
            return profiles;
          }),
        ),
      ),
    ),
  );

  protected readonly help = computed(() =>
    this.system()?.makes
      ? [t('modules.access-control-integration.profiles.index.help.own')]
      : [
          t('modules.access-control-integration.profiles.index.help.imported'),
          t('modules.access-control-integration.profiles.index.help.import'),
          t('modules.access-control-integration.profiles.index.help.redefine'),
        ],
  );
  protected readonly list: ListConfig<AccessProfile> = { item: { iconLeft: 'person', title: 'name', textWrap: true } };

  private readonly applications = inject(ApplicationProvider);
  private readonly integration = inject(AccessControlIntegrationProvider);
  private readonly pageProvider = inject(PageProvider);

  protected showOptions(profile: AccessProfile): Promise<void> {
    const copy = {
      ...profile,
      id_access_profile: null,
      unique_id: null,
      name: t('modules.access-control-integration.profiles.index.copy', { name: profile.name }),
    };
    return this.pageProvider.showActions(t('common.options'), [
      this.system()!.makes && {
        text: t('modules.access-control-integration.profiles.buttons.edit'),
        icon: 'create',
        run: () => this.edit(profile),
      },
      this.ofZones && {
        text: t('modules.access-control-integration.profiles.buttons.duplicate'),
        icon: 'copy',
        run: () => this.edit(copy),
      },
      { text: t('common.remove'), icon: 'trash', role: 'destructive', run: () => this.remove(profile) },
      { text: t('common.cancel'), icon: 'close', role: 'cancel' },
    ]);
  }

  protected create(): Promise<void> {
    return this.edit({ name: '', active: true, zones: [], devices: [] });
  }

  protected async import(): Promise<void> {
    if (!(await this.ask(t('modules.access-control-integration.profiles.index.confirm_import')))) return;
    const importing = this.integration.run(this.system()!.install, 'access_control_profile_import');
    const text = t('modules.access-control-integration.profiles.index.importing');
    if ((await this.pageProvider.waitFor(importing, { text })) !== undefined) await this.nav.reload();
  }

  protected async redefine(): Promise<void> {
    if (!(await this.ask(t('modules.access-control-integration.profiles.index.confirm_redefine')))) return;
    const redefining = this.integration.redefineAccess(this.system()!.install.id_portal!);
    const text = t('modules.access-control-integration.profiles.index.redefining');
    if ((await this.pageProvider.waitFor(redefining, { text })) === undefined) return;
    await this.tell(t('modules.access-control-integration.profiles.index.redefined'));
  }

  private async edit(profile: AccessProfile) {
    const editor = `access-control-integration-${this.ofZones ? 'profile' : 'access-profile'}-add` as const;
    await this.nav.modal(editor, { profile }).closed;
    // The system may have taken it also when the user gave up waiting, or its answer was lost.
    await this.profiles.refresh();
  }

  private async remove(profile: AccessProfile) {
    if (!(await this.ask(t('common.confirm_remove')))) return;
    const { id_access_profile } = profile;
    const removing = this.integration.run(
      this.system()!.install,
      'access_control_profile_delete',
      { id_access_profile },
      profile,
    );
    const text = t('modules.access-control-integration.profiles.index.removing');
    const isGone = (await this.pageProvider.waitFor(removing, { text })) !== undefined;
    void this.nav.reload(isGone ? profile : undefined);
    if (isGone) await this.tell(t('modules.access-control-integration.profiles.index.removed'));
  }

  private ask(message: string) {
    return this.pageProvider.confirm({
      title: t('common.confirm'),
      message,
      yes: t('common.ok'),
      no: t('common.cancel'),
    });
  }

  private tell(title: string) {
    return this.pageProvider.showAlert('', title, t('common.ok'));
  }
}

interface Account {
  /** With 2 the profiles are made in the system, and only imported here. */
  permissionType?: number | string;
}
