import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { openAddress } from '@/app/device';
import { TextPipe, t } from '@/app/texts';
import { Header } from '@/components/header/header.component';
import type { Meeting } from '@/modules/meeting/records';
import { PageProvider } from '@/providers/page.provider';

/** The recording of an assembly's conference, and the password that opens it. */
@Component({
  selector: 'record-meeting-page',
  imports: [Header, IonButton, IonContent, IonIcon, IonItem, IonLabel, IonList, TextPipe],
  template: `
    <q-header [title]="'modules.meeting.recorded_meeting.title' | t" />
    <ion-content class="ion-padding">
      @if (meeting().recorded_conference_password; as password) {
        <ion-list lines="none">
          <ion-item>
            <ion-label>
              <p>{{ 'modules.meeting.recorded_meeting.password' | t }}</p>
              <span>{{ password }}</span>
            </ion-label>
            <ion-button slot="end" fill="clear" [attr.aria-label]="'common.copy' | t" (click)="copyPassword(password)">
              <ion-icon slot="icon-only" name="copy" />
            </ion-button>
          </ion-item>
        </ion-list>
      }
      <ion-button expand="block" (click)="openRecord()">
        <ion-icon slot="start" name="play-circle" aria-hidden="true" />
        {{ 'modules.meeting.recorded_meeting.access' | t }}
      </ion-button>
    </ion-content>
  `,
  styles: `
    span {
      overflow-wrap: anywhere;
      white-space: normal;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export default class RecordMeetingPage {
  readonly meeting = input.required<Meeting>();

  private readonly pageProvider = inject(PageProvider);

  protected openRecord(): void {
    void openAddress(this.meeting().recorded_conference_link);
  }

  protected copyPassword(password: string): Promise<void> {
    return this.pageProvider.copy(password, t('modules.meeting.recorded_meeting.copied'));
  }
}
