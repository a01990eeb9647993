import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom } from 'rxjs';
import { openAddress } from '@/app/device';
import { environment } from '@/app/environment';
import { formatDate } from '@/app/format';
import { t } from '@/app/texts';
import { mergeUrlAndParams } from '@/providers/api.provider';
import { PageProvider } from '@/providers/page.provider';
import {
  allowHeadset,
  hasConferenceClient,
  joinConference,
  prepareConference,
  signConferenceToken,
} from './conference-client';
import { MeetingProvider } from './meeting.provider';
import type { Meeting } from './records';

/** Tells when an assembly's video conference is, and lets the user join it while it goes on. */
@Component({
  selector: 'q-conference',
  imports: [IonButton, IonIcon],
  template: `
    @if (state(); as state) {
      @if (state.isLive) {
        <ion-button expand="block" (click)="join()">
          <ion-icon slot="start" name="videocam" aria-hidden="true" />
          {{ state.text }}
        </ion-button>
      } @else {
        <p class="notice"><ion-icon [name]="state.icon" aria-hidden="true" />{{ state.text }}</p>
      }
    }
  `,
  styles: `
    ion-button {
      margin: 12px;
      white-space: normal;
    }
    .notice {
      background: var(--surface);
      border: 1px solid var(--line);
      font-weight: 400;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Conference {
  readonly meeting = input.required<Meeting>();

  protected readonly state = computed(() => {
    const { status_conference, conference_begin, conference_end } = this.meeting();
    const at = (moment?: string | null) => ({ time: formatDate(moment, 'HH:mm'), day: formatDate(moment) });
    switch (status_conference) {
      case 'to_stream':
        return { icon: 'timer', text: t('modules.meeting.view.conference_status_to_stream', at(conference_begin)) };
      case 'streamming':
        return { isLive: true, icon: 'videocam', text: t('modules.meeting.view.conference_status_streamming') };
      case 'closed':
        return {
          icon: 'lock-closed',
          text: t('modules.meeting.view.conference_status_closed', at(conference_end || conference_begin)),
        };
      default:
        return undefined;
    }
  });

  private readonly pageProvider = inject(PageProvider);
  private readonly meetingProvider = inject(MeetingProvider);
  private isJoining = false;
  private isLeft = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => (this.isLeft = true));
  }

  protected async join(): Promise<void> {
    const {
      conference_link: link,
      conference_zoom_meeting_number: number,
      conference_display_name: uname,
    } = this.meeting();
    if (!link) {
      const message = t('modules.meeting.conference.no_link');
      return this.pageProvider.showAlert(message, t('modules.meeting.conference.no_link_title'));
    }
    if (number && hasConferenceClient()) return this.joinByPhone();
    const takesName = number && link.includes(environment.conference_domain);
    return openAddress(takesName && uname ? mergeUrlAndParams(link, { uname }) : link);
  }

  private async joinByPhone() {
    if (this.isJoining) return;
    this.isJoining = true;
    if (await allowHeadset()) await this.callClient();
    else {
      const message = t('modules.meeting.conference.refused');
      await this.pageProvider.showAlert(message, t('modules.meeting.conference.refused_title'));
    }
    this.isJoining = false;
  }

  private async callClient() {
    const loading = this.pageProvider.loading(t('modules.meeting.conference.authenticating'));
    try {
      // What the page shows may be a stored answer, which lacks the secrets of the conference.
      const meeting = await firstValueFrom(this.meetingProvider.getMeeting(this.meeting().id_meeting));
      const { conference_zoom_meeting_number: number = '', conference_zoom_meeting_password: password } = meeting;
      const { zoom_api_key = '', zoom_api_secret = '', conference_display_name: name } = meeting;
      await prepareConference(await signConferenceToken(zoom_api_key, zoom_api_secret, number));
      await loading.close();
      if (!this.isLeft) joinConference(String(number), password ?? '', name ?? '');
    } catch (error) {
      await loading.close();
      if (!this.isLeft) await this.pageProvider.showError(error, { title: 'Zoom' });
    }
  }
}
