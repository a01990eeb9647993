import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { isNative } from '@/app/device';
import { type TextKey, TextPipe, t } from '@/app/texts';
import { Perimeter } from './perimeter';
import type { PositionProblem } from './position';

interface Notice {
  icon: string;
  tone: 'info' | 'danger';
  title: string;
  text?: string;
  button?: TextKey;
}

/** What the page's `Perimeter` has to tell the user: nothing once the phone is near an entrance. */
@Component({
  selector: 'q-perimeter',
  imports: [IonButton, IonIcon, TextPipe],
  template: `
    @if (notice(); as notice) {
      <div class="notice" role="status" [class]="notice.tone">
        <ion-icon aria-hidden="true" [name]="notice.icon" />
        <div>
          {{ notice.title }}
          @if (notice.text) {
            <p>{{ notice.text }}</p>
          }
          @if (notice.button) {
            <ion-button size="default" (click)="perimeter.follow()">
              <ion-icon slot="start" aria-hidden="true" name="compass" />
              {{ notice.button | t }}
            </ion-button>
          }
        </div>
      </div>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PerimeterNotice {
  protected readonly perimeter = inject(Perimeter);

  protected readonly notice = computed((): Notice | undefined => {
    const problem = this.perimeter.problem();
    if (problem) return { icon: 'location', tone: 'danger', button: 'common.retry', ...describe(problem) };
    switch (this.perimeter.waiting()) {
      case 'answer':
        return {
          icon: 'location',
          tone: 'info',
          title: t('modules.access-key.messages.please_allow_geolocation'),
          button: 'modules.access-key.messages.allow_access_to_geolocation',
        };
      case 'position':
        return { icon: 'location', tone: 'info', title: t('modules.access-key.messages.searching_position') };
      default:
        return this.perimeter.near() ? undefined : this.describeDistance();
    }
  });

  private describeDistance(): Notice | undefined {
    const distance = this.perimeter.distance();
    if (distance === undefined) return undefined;
    const detected = `${t('modules.access-key.messages.detected_distance')} ${Math.trunc(distance)}m.`;
    const accuracy = `${t('modules.access-key.messages.accuracy')} ${Math.round(this.perimeter.accuracy()!)}m`;
    return {
      icon: 'walk',
      tone: 'info',
      title: t('modules.access-key.messages.you_need_to_be_closer_to_the_entrance'),
      text: `${detected} (${accuracy})`,
    };
  }
}

function describe(problem: PositionProblem): { title: string; text?: string } {
  if (problem === 'unsupported') return { title: t('modules.access-key.messages.error.geolocation_browser_error') };
  if (problem === 'lost') return { title: t('modules.access-key.messages.error.default_geolocation_error') };
  return {
    title: t('modules.access-key.messages.error.access_to_the_virtual_key_requires_access_to_geolocation'),
    // Once refused, a browser does not ask again.
    text: isNative ? '' : t('modules.access-key.messages.error.you_have_denied_the_access_to_geolocation'),
  };
}
