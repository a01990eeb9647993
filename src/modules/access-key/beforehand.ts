import { effect, inject } from '@angular/core';
import { drawn } from '@/app/drawn';
import { PageLoader } from '@/app/navigation';
import type { PageName } from '@/app/pages';

/**
 * Loads pages that a guest may open next, with what finds faces where one of them takes any, once this page is at rest.
 * Guests come with a browser: else it would ask for them at the gate, where there may be no signal.
 */
export function loadBeforehand(pages: () => PageName[]): void {
  const loader = inject(PageLoader);
  const isDrawn = drawn(() => pages().length);
  effect(() => {
    if (!isDrawn()) return;
    const names = pages();
    setTimeout(() => {
      loader.preload(...names);
      if (names.some(name => name.endsWith('recognition-capture'))) loadFaces().catch(console.warn);
    }, 1000);
  });
}

const loadFaces = async () => (await import('@/components/face-capture/face-detector')).loadFaceDetector();
