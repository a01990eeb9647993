import { TestBed } from '@angular/core/testing';
import type { User } from '@/app/records';
import { type AppReview, AppReviewProvider } from './app-review.provider';
import { SessionProvider } from './session.provider';

describe('the question for a rating', () => {
  const user = { id_user: 7, name: 'Ana', user: 'ana@example.com' } as User;
  let appReview: AppReviewProvider;
  let session: SessionProvider;

  beforeEach(async () => {
    appReview = TestBed.inject(AppReviewProvider);
    session = TestBed.inject(SessionProvider);
    await session.registerUser(user, true);
  });

  const ago = (days: number, hours = 0) => new Date(Date.now() - (days * 24 + hours) * 3_600_000);

  it.each([
    ['waits for a hundred points', { points: 99 }, undefined, false],
    ['comes with them', { points: 100 }, undefined, true],
    ['rests after a put-off', { points: 500, rateDate: ago(40), skipped: ago(29, 23) }, undefined, false],
    ['rests after a rating', { points: 500, rateDate: ago(10), skipped: ago(40) }, undefined, false],
    ['comes again after thirty days', { points: 500, rateDate: ago(30), skipped: ago(31) }, undefined, true],
    ['is over once the store was opened', { points: 500, sharedToStore: true }, undefined, false],
    ['is over for who gave five stars', { points: 500 }, '5', false],
    ['comes again for who gave four', { points: 500 }, 4, true],
  ] as [string, AppReview, unknown, boolean][])('%s', async (_, answers, score, due) => {
    await session.registerUser({ ...user, last_app_review: score ? { score: score as number } : null });
    appReview.register(answers);
    expect(await appReview.canDisplay()).toBe(due);
  });

  it('does not come during a call', async () => {
    appReview.addPoint(100);
    appReview.paused = true;
    expect(await appReview.canDisplay()).toBe(false);
    appReview.paused = false;
    expect(await appReview.canDisplay()).toBe(true);
  });

  it('keeps every change, also those made at once, and forgets them when asked to', async () => {
    appReview.addPoint(5);
    appReview.register({ rate: 4 });
    appReview.addPoint(18);
    expect((await session.getApp()).appReview).toEqual({ points: 23, rate: 4 });
    appReview.reset();
    expect((await session.getApp()).appReview).toEqual({});
  });
});
