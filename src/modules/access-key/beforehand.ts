import { effect, inject } from '@angular/core';
import { drawn } from '@/app/drawn';
import { PageLoader } from '@/app/navigation';
import type { PageName } from '@/app/pages';

/**
 * Loads pages that a guest may open next, once this page is at rest; with `faces` also what finds the face that they take.
 * Guests come with a browser: else it would ask for them at the gate, where there may be no signal.
 */
export function loadBeforehand(pages: () => PageName[], { faces = false } = {}): void {
  const loader = inject(PageLoader);
  const isDrawn = drawn(() => pages().length);
  const waiting = effect(() => {
    const names = pages();
    if (!isDrawn() || !names.length) return;
    // Once is enough: what the pages depend on may change with every step that the guest takes.
    waiting.destroy();
    setTimeout(() => {
      loader.preload(...names);
      if (faces) loadFaces().catch(console.warn);
    }, 1000);
  });
}

const loadFaces = async () => (await import('@/components/face-capture/face-detector')).loadFaceDetector();
