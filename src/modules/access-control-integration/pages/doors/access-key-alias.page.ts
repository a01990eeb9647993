import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { environment } from '@/app/environment';
import { isSet } from '@/app/flag';
import type { Install } from '@/app/records';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import { AccessControlIntegrationProvider } from '@/modules/access-control-integration/access-control-integration.provider';
import { DoorSetting } from '@/modules/access-control-integration/door-setting.component';
import { doorKey, joinIds, loadDoors } from '@/modules/access-control-integration/load-doors';
import { type AccessControlDevice, doorName } from '@/modules/access-key/records';
import { ApplicationProvider } from '@/providers/application.provider';

/** How the app shows the doors of an access-control system: under which names, in which order, and which not at all. */
@Component({
  selector: 'access-key-alias-page',
  imports: [DoorSetting, Empty, Header, IonContent, Pending, Section, TextPipe],
  templateUrl: './access-key-alias.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class AccessKeyAliasPage {
  protected readonly settings = loadDoors((install, id_portal) =>
    // The settings may have changed since the page's menu was made.
    this.applications.getPortalInfo(id_portal).pipe(
      map(installs => ({
        type: typeOf(installs?.find(found => found?.uuid === install.uuid) ?? install),
        isMonitored: install.application?.parent?.key === environment.monitoring_app_key,
      })),
    ),
  );
  protected readonly types = [
    { code: 'name_zone', label: t('modules.access-control-integration.access_key_alias.form.zone') },
    { code: 'name_device', label: t('modules.access-control-integration.access_key_alias.form.key') },
  ];
  protected readonly done = {
    type: saved(t('modules.access-control-integration.access_key_alias.messages.success.type_name')),
    door: saved(t('modules.access-control-integration.access_key_alias.messages.success.device')),
  };
  protected readonly failed = {
    text: t('modules.access-control-integration.access_key_alias.validations.save_device_error'),
  };
  protected readonly doorKey = doorKey;
  protected readonly isSet = isSet;
  protected readonly nameOf = (door: AccessControlDevice) => door.name_original || doorName(door);
  protected readonly textOf = (value?: string | number | null) => String(value ?? '');

  private readonly applications = inject(ApplicationProvider);
  private readonly integration = inject(AccessControlIntegrationProvider);

  protected readonly saveType = (value: string) => this.update({ node_key: 'accesskeyAlias', key: 'type', value });
  protected readonly saveName = (value: string, door: AccessControlDevice) =>
    this.saveDoor(door, 'accesskeyAlias', value);
  protected readonly saveInvisible = (value: boolean, door: AccessControlDevice) =>
    this.saveDoor(door, 'invisibleDevice', value);
  protected readonly saveOrder = (value: string, door: AccessControlDevice) =>
    this.saveDoor(door, 'deviceOrder', value);

  private saveDoor(door: AccessControlDevice, node_key: string, value: string | boolean) {
    const { id_portal, id_server, id_zone, id_device } = door;
    const isMonitored = this.settings.value()!.isMonitored;
    const key = isMonitored ? joinIds(id_portal, id_device) : joinIds(id_server, id_zone, id_device);
    return this.update({ node_key, key, value, unique_id: joinIds(id_portal, id_server, id_device) });
  }

  private update(entry: { node_key: string; key: string; value: string | boolean; unique_id?: string }) {
    return this.integration.updatePortalConfiguration(this.settings.value()!.install.uuid, entry);
  }
}

function saved(what: string): string {
  return `${what} ${t('modules.access-control-integration.access_key_alias.messages.success.success_updated')}`;
}

function typeOf({ configuration }: Install): string {
  const { accesskeyAlias } = (configuration ?? {}) as { accesskeyAlias?: { type?: string } | null };
  return accesskeyAlias?.type ?? '';
}
