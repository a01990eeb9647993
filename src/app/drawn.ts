import { type Signal, afterRenderEffect, signal } from '@angular/core';

/**
 * Turns true once the screen shows what there is: the rest of a long page, below the screen, waits for it.
 *
 *     protected readonly isDrawn = drawn(this.user.value);
 *
 *     @if (isDrawn()) { … }
 */
export function drawn(content: () => unknown): Signal<boolean> {
  const isDrawn = signal(false);
  afterRenderEffect(() => {
    if (content()) requestAnimationFrame(() => setTimeout(() => isDrawn.set(true)));
  });
  return isDrawn.asReadonly();
}
