import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { map, of, switchMap } from 'rxjs';
import { load } from '@/app/load';
import { Nav } from '@/app/nav';
import { isSameId } from '@/app/same-id';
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
  protected readonly system = load(() =>
    this.applications.findInstalled('access_control').pipe(
      switchMap(({ install }) => {
        const account = this.ofZones
          ? this.integration.run<Account | null>(install, 'access_control_account_get')
          : of(null);
        return account.pipe(
          map(account => {
            const keepsItsOwn = String(account?.permissionType) === '2';
            return { install, imports: keepsItsOwn || !this.ofZones, makes: !keepsItsOwn };
          }),
        );
      }),
    ),
  );
  protected readonly profiles = load(() => this.list());
  /** Stands in for the whole page: whatever kept the system away has probably kept the profiles away too. */
  protected readonly pending = { ...this.system, reload: () => this.nav.reload() };

  protected readonly help = computed(() =>
    this.system.value()?.makes
      ? [t('modules.access-control-integration.profiles.index.help.own')]
      : [
          t('modules.access-control-integration.profiles.index.help.imported'),
          t('modules.access-control-integration.profiles.index.help.import'),
          t('modules.access-control-integration.profiles.index.help.redefine'),
        ],
  );
  protected readonly config: ListConfig<AccessProfile> = {
    item: { iconLeft: 'person', title: 'name', textWrap: true },
  };

  private readonly applications = inject(ApplicationProvider);
  private readonly integration = inject(AccessControlIntegrationProvider);
  private readonly pageProvider = inject(PageProvider);

  protected showOptions(profile: AccessProfile): Promise<void> {
    return this.pageProvider.showActions(t('common.options'), [
      this.system.value()!.makes && {
        text: t('modules.access-control-integration.profiles.buttons.edit'),
        icon: 'create',
        run: () => this.edit(profile),
      },
      this.ofZones && {
        text: t('modules.access-control-integration.profiles.buttons.duplicate'),
        icon: 'copy',
        run: () => this.duplicate(profile),
      },
      { text: t('common.remove'), icon: 'trash', role: 'destructive', run: () => this.remove(profile) },
      { text: t('common.cancel'), icon: 'close', role: 'cancel' },
    ]);
  }

  protected async create(profile: AccessProfile = { name: '', active: true, zones: [], devices: [] }): Promise<void> {
    await this.openEditor(profile);
    // The system may have taken it also when the user gave up waiting, or its answer was lost.
    await this.nav.reload();
  }

  protected async import(): Promise<void> {
    const message = t('modules.access-control-integration.profiles.index.confirm_import');
    if (!(await this.ask({ message, danger: true }))) return;
    const { install } = this.system.value()!;
    const importing = this.integration.run<AccessProfile[] | null>(install, 'access_control_profile_import');
    const text = t('modules.access-control-integration.profiles.index.importing');
    const imported = await this.pageProvider.waitFor(importing, { text });
    // Only the answer may have been lost.
    await this.profiles.refresh(before => (imported === undefined ? before : (imported ?? undefined)));
  }

  protected async redefine(): Promise<void> {
    const message = t('modules.access-control-integration.profiles.index.confirm_redefine');
    if (!(await this.ask({ message }))) return;
    const redefining = this.integration.redefineAccess(this.system.value()!.install.id_portal!);
    const text = t('modules.access-control-integration.profiles.index.redefining');
    if ((await this.pageProvider.waitFor(redefining, { text })) === undefined) return;
    await this.tell(t('modules.access-control-integration.profiles.index.redefined'));
  }

  private async edit(row: AccessProfile) {
    const profile = await this.findLatest(row);
    if (profile) await this.nav.reload(row, (await this.openEditor(profile)) ?? profile);
  }

  private async duplicate(row: AccessProfile) {
    const profile = await this.findLatest(row);
    if (!profile) return;
    const name = t('modules.access-control-integration.profiles.index.copy', { name: profile.name });
    await this.create({ ...profile, id_access_profile: null, unique_id: null, name });
  }

  /** The profile as it is now: the list may be older. */
  private async findLatest(row: AccessProfile) {
    const profiles = await this.pageProvider.waitFor(this.list());
    if (profiles === undefined) return undefined;
    const profile = profiles?.find(({ id_access_profile: id }) => isSameId(id, row.id_access_profile));
    if (!profile) {
      void this.nav.reload(row);
      await this.pageProvider.showAlert(t('modules.access-control-integration.validate.profile.description'));
    }
    return profile;
  }

  private list() {
    return this.applications
      .findInstalled('access_control')
      .pipe(
        switchMap(({ install }) => this.integration.run<AccessProfile[] | null>(install, 'access_control_profile_all')),
      );
  }

  /** Gives the profile once it is saved. */
  private async openEditor(profile: AccessProfile) {
    const editor = `access-control-integration-${this.ofZones ? 'profile' : 'access-profile'}-add` as const;
    return (await this.nav.modal(editor, { profile }).closed)?.profile;
  }

  private async remove(profile: AccessProfile) {
    if (!(await this.ask({ message: t('common.confirm_remove'), danger: true }))) return;
    const { id_access_profile } = profile;
    const removing = this.integration.run(
      this.system.value()!.install,
      'access_control_profile_delete',
      { id_access_profile },
      profile,
    );
    const text = t('modules.access-control-integration.profiles.index.removing');
    const isGone = (await this.pageProvider.waitFor(removing, { text })) !== undefined;
    void this.nav.reload(isGone ? profile : undefined);
    if (isGone) await this.tell(t('modules.access-control-integration.profiles.index.removed'));
  }

  private ask(question: { message: string; danger?: boolean }) {
    return this.pageProvider.confirm({
      title: t('common.confirm'),
      yes: t('common.ok'),
      no: t('common.cancel'),
      ...question,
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
