import { Injectable, inject } from '@angular/core';
import { ApiProvider } from './api.provider';
import { SessionProvider } from './session.provider';

export interface TrackerEvent {
  event: string;
  /** The analytics service that the event is meant for. */
  tracker: string;
  data: object;
}

/** Tells the platform which steps the users take through the app's showcases. Nothing waits for it or hears of a failure. */
@Injectable({ providedIn: 'root' })
export class TrackerProvider {
  private readonly api = inject(ApiProvider);
  private readonly session = inject(SessionProvider);

  /** Reports a step by its campaign code. */
  sendTracker(uuid: string, details?: object): void {
    const { user, portal } = this.session.current() ?? {};
    if (!user || !portal) return;
    const { id_user } = user;
    const { id_portal } = portal;
    this.send({
      event: 'Quorvi\\Event\\ProductLedGrowth\\Access',
      tracker: 'MixPanel',
      data: { uuid, user: { id_user }, portal: { id_portal }, ...details },
    });
  }

  send(event: TrackerEvent): void {
    this.api.post('worker/event', event).subscribe({ error: console.warn });
  }
}
