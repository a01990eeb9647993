import { DestroyRef, ElementRef, type Signal, computed, inject, signal } from '@angular/core';
import { Nav } from './nav';

/** Whether the user sees the page: another one may lie over it, and the app may be in the background. */
export function awake(): Signal<boolean> {
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const shown = signal(false);
  const visible = signal(!document.hidden);
  const changed = () => visible.set(!document.hidden);
  page.addEventListener('ionViewWillEnter', () => shown.set(true));
  page.addEventListener('ionViewWillLeave', () => shown.set(false));
  document.addEventListener('visibilitychange', changed);
  inject(DestroyRef).onDestroy(() => document.removeEventListener('visibilitychange', changed));
  return computed(() => shown() && visible());
}

/**
 * Looks again whenever the user comes back to the page from another tab or another application, and when the connection
 * comes back: the user may have changed something elsewhere, and somebody else here.
 */
export function onReturn(look: () => unknown): void {
  const { returns } = inject(Nav);
  returns.add(look);
  inject(DestroyRef).onDestroy(() => returns.delete(look));
}
