import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { TextPipe, t } from '@/app/texts';
import { Empty } from '@/components/empty/empty.component';
import { Header } from '@/components/header/header.component';
import { Pending } from '@/components/pending/pending.component';
import { Section } from '@/components/section/section.component';
import { DoorSetting } from '@/modules/access-control-integration/door-setting.component';
import { doorKey, loadDoors } from '@/modules/access-control-integration/load-doors';
import { doorName, isSameDoor } from '@/modules/access-key/records';
import { CameraProvider } from '@/modules/camera/camera.provider';
import type { Camera } from '@/modules/camera/records';

/** Says which doors lie beside each camera: whoever looks at it can open them. */
@Component({
  selector: 'camera-access-key-page',
  imports: [DoorSetting, Empty, Header, IonContent, Pending, Section, TextPipe],
  template: `
    <q-header [title]="'modules.access-control-integration.camera_access_key.title' | t" />
    <ion-content>
      @if (settings.value()) {
        @if (missing(); as text) {
          <q-empty icon="alert" [text]="text" />
        } @else {
          @for (row of rows(); track row.camera.id_camera) {
            @defer (on viewport; prefetch on immediate) {
              <q-section icon="videocam" role="group" [attr.aria-label]="row.camera.name" [title]="row.camera.name">
                <door-setting
                  kind="choices"
                  [label]="'modules.access-control-integration.camera_access_key.view.access_key' | t"
                  [options]="doors()"
                  [saved]="row.chosen"
                  [save]="save"
                  [of]="row.camera"
                  [done]="row.done"
                />
              </q-section>
            } @placeholder {
              <div class="ahead" style="height: 118px"></div>
            }
          }
        }
      } @else {
        <q-pending [of]="settings" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class CameraAccessKeyPage {
  protected readonly settings = loadDoors((_, id_portal) =>
    this.cameraProvider.findAll(id_portal).pipe(map(cameras => ({ cameras: cameras ?? [] }))),
  );
  protected readonly missing = computed(() => {
    const { doors, cameras } = this.settings.value() ?? {};
    return [
      !doors?.length && t('modules.access-control-integration.camera_access_key.messages.error.access_key_not_found'),
      !cameras?.length && t('modules.access-control-integration.camera_access_key.messages.error.camera_not_found'),
    ]
      .filter(Boolean)
      .join('. ');
  });
  protected readonly doors = computed(
    () => this.settings.value()?.doors.map(door => ({ code: doorKey(door), label: doorName(door) })) ?? [],
  );
  protected readonly rows = computed(() => {
    const { doors = [], cameras = [] } = this.settings.value() ?? {};
    return cameras.map(camera => ({
      camera,
      done: [
        t('modules.access-control-integration.camera_access_key.messages.success.camera'),
        camera.name,
        t('modules.access-control-integration.camera_access_key.messages.success.success_updated'),
      ].join(' '),
      chosen: doors.filter(door => camera.access_key?.some(key => isSameDoor(key, door))).map(doorKey),
    }));
  });

  private readonly cameraProvider = inject(CameraProvider);

  protected readonly save = (chosen: string[], { id_camera }: Camera) =>
    this.cameraProvider.addAccessKey(
      id_camera,
      this.settings.value()!.doors.filter(door => chosen.includes(doorKey(door))),
    );
}
