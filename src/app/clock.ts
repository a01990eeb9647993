import { DestroyRef, type Signal, inject, signal } from '@angular/core';

/** The time in milliseconds, for what a page shows and when it ends. It is right at once when the phone wakes up. */
export function clock(period = 1000): Signal<number> {
  const now = signal(Date.now());
  const tick = () => now.set(Date.now());
  const timer = setInterval(tick, period);
  document.addEventListener('visibilitychange', tick);
  inject(DestroyRef).onDestroy(() => {
    clearInterval(timer);
    document.removeEventListener('visibilitychange', tick);
  });
  return now.asReadonly();
}
