import { Injectable, inject } from '@angular/core';
import dayjs from 'dayjs';
import { isNative } from '@/app/device';
import { environment } from '@/app/environment';
import { Navigation } from '@/app/navigation';
import { type AppState, SessionProvider } from './session.provider';

export type AppReview = AppState['appReview'];

/**
 * Asks the users now and then to rate the app in the phone's store. Pages count what the user does, and mostly let it
 * see right after whether it is time to ask:
 *
 *     this.appReview.addPoint(5);
 *     this.appReview.display();
 */
@Injectable({ providedIn: 'root' })
export class AppReviewProvider {
  /** The user is in the middle of something, like a call. The question waits for another occasion. */
  paused = false;

  private readonly session = inject(SessionProvider);
  private readonly navigation = inject(Navigation);

  addPoint(points: number): void {
    this.change(review => ({ ...review, points: (review.points ?? 0) + points }));
  }

  /** Asks if it is time to, or in any case with `force`. In a browser nothing is ever asked. */
  display(force = false): void {
    if (isNative) void this.ask(force).catch(console.warn);
  }

  /** Forgets what the user has done and answered so far. */
  reset(): void {
    this.change(() => ({}));
  }

  /** Keeps what the user has answered. */
  register(answer: AppReview): void {
    this.change(review => ({ ...review, ...answer }));
  }

  /** Has the user rate the app in the phone's own dialog, or on the app's page in the store where there is none. */
  async openStore(): Promise<void> {
    if (!(await askForRating())) {
      const { AppReview } = await import('@capawesome/capacitor-app-review');
      await AppReview.openAppStore({ appId: environment.app_id });
    }
    this.register({ sharedToStore: true });
  }

  /** Whether it is time to ask, by what the phone and the platform know. */
  async canDisplay(): Promise<boolean> {
    const { points = 0, rateDate, skipped, sharedToStore } = (await this.session.getApp()).appReview;
    const user = await this.session.getUser();
    const paused = [rateDate, skipped].some(date => date && dayjs().diff(date, 'day') < 30);
    return !this.paused && points >= 100 && !paused && !sharedToStore && Number(user?.last_app_review?.score) !== 5;
  }

  private async ask(force: boolean) {
    const isCurrent = this.session.watch();
    if (!force && !(await this.canDisplay())) return;
    const asked = !force && (await askForRating());
    if (!isCurrent()) return;
    if (asked) this.register({ sharedToStore: true });
    else this.navigation.modal('AppReviewModal', { showSkip: true }, { cssClass: 'mini' });
  }

  private change(change: (review: AppReview) => AppReview) {
    const done = this.session.registerApp(app => ({ ...app, appReview: change(app.appReview) }));
    // If the phone can't store this, the user is merely asked again another time.
    void done.catch(console.warn);
  }
}

/** False where the phone has no such dialog: without a store, for example. */
async function askForRating(): Promise<boolean> {
  const { AppReview } = await import('@capawesome/capacitor-app-review');
  return AppReview.requestReview().then(
    () => true,
    () => false,
  );
}
