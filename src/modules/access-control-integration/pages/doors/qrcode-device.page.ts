import { ApplicationRef, ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map, tap } from 'rxjs';
import { openAddress } from '@/app/device';
import { environment } from '@/app/environment';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import { DoorSetting } from '@/modules/access-control-integration/door-setting.component';
import { doorKey, loadDoors } from '@/modules/access-control-integration/load-doors';
import { AccessKeyProvider } from '@/modules/access-key/access-key.provider';
import { type AccessControlDevice, doorName } from '@/modules/access-key/records';
import { path } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';

/** A printed code at a door, for the way in or out. */
interface PrintedCode {
  device: AccessControlDevice;
  type: 'in' | 'out';
  label: string;
  code: string;
}

type Field = DoorSetting<string, PrintedCode>;

/** The codes that are printed and hung up at the doors: they are typed, made anew and printed here. */
@Component({
  selector: 'qrcode-device-page',
  imports: [DoorSetting, Header, IonButton, IonContent, IonIcon, Pending, Section, TextPipe],
  templateUrl: './qrcode-device.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class QrcodeDevicePage {
  protected readonly settings = loadDoors(({ uuid }) =>
    this.accessKeyProvider.getDevicesQrCode(uuid).pipe(map(codes => ({ codes }))),
  );
  protected readonly rows = computed(() => {
    const { doors = [], codes } = this.settings.value() ?? {};
    return doors.map(device => {
      const key = codeKey(device);
      const fields: PrintedCode[] = [
        {
          device,
          type: 'in',
          label: t('modules.access-control-integration.qrcode-device.qr-code'),
          code: codes?.qr_code?.[key] ?? '',
        },
        {
          device,
          type: 'out',
          label: t('modules.access-control-integration.qrcode-device.qr-code-out'),
          code: codes?.qr_code_out?.[key] ?? '',
        },
      ];
      return { key: doorKey(device), name: doorName(device), fields };
    });
  });

  protected readonly failed = { title: t('modules.access-control-integration.qrcode-device.failed') };

  /** The codes that were shown when one of them was made anew. While they still are, the new one has not come. */
  private outdated?: object;
  private readonly app = inject(ApplicationRef);
  private readonly accessKeyProvider = inject(AccessKeyProvider);
  private readonly pageProvider = inject(PageProvider);

  protected readonly save = (code: string, { device, type }: PrintedCode) =>
    this.accessKeyProvider.generateQrCode(this.settings.value()!.install.uuid, { device, type, code });

  /** Has the platform make a code, after what the user has typed there is saved. */
  protected async generate(field: Field): Promise<void> {
    const isWanted = await this.pageProvider.confirm({
      title: t('common.confirm'),
      message: t('modules.access-control-integration.qrcode-device.confirm'),
      yes: t('common.ok'),
      no: t('common.cancel'),
    });
    if (!isWanted) return;
    const { device, type } = field.of();
    const { uuid } = this.settings.value()!.install;
    const text = t('modules.access-control-integration.qrcode-device.generating');
    const request = this.accessKeyProvider.generateQrCode(uuid, { device, type }).pipe(tap(() => field.reset('')));
    const answer = await field.inTurn(() => this.pageProvider.waitFor(request, { text, failed: this.failed }));
    // There may be another code although the answer got lost.
    this.outdated = this.settings.value();
    await this.settings.refresh();
    if (answer !== undefined)
      void this.pageProvider.showToast(t('modules.access-control-integration.qrcode-device.saved'), {
        position: 'top',
      });
  }

  /** Prints what the platform has: what was typed last is on its way there, or sent once more if it was refused. */
  protected async print(field: Field): Promise<void> {
    await field.commit();
    await field.inTurn(() => Promise.resolve());
    if (this.settings.value() === this.outdated) {
      await this.settings.need({ fresh: true });
      if (this.settings.value() === this.outdated) return;
      // Has the field take over the code that has come.
      this.app.tick();
    }
    const token = field.stored();
    if (token && token === field.value())
      await openAddress(environment.app_web + path`/chaveAcesso/printQrCode?token=${token}`, '_blank');
  }
}

/** The ids under which the platform keeps a door's codes. */
const codeKey = ({ id_server, id_zone, id_device }: AccessControlDevice) =>
  [id_server, id_zone].map(id => (id === undefined || id === null ? '' : `${id}_`)).join('') + (id_device || '');
