import { followBackButton, isNative, leaveApp } from '../device';
import { inTurn } from '../in-turn';
import { followBrowser } from './address';
import type { Layers } from './layers';

/** Lets the phone's back button and the browser's do what the back arrow does. */
export function catchBackButton(layers: Layers): void {
  const queue = inTurn();
  // Each of several quick presses leaves one page.
  const leave = () => queue(() => leaveTop(layers));
  if (!isNative) return followBrowser(layers, leave);
  void followBackButton(async () => {
    if (!(await leave())) await leaveApp();
  });
}

/** Closes the overlay on top, else leaves the page on top. False when there is nothing left to leave. */
async function leaveTop(layers: Layers): Promise<boolean> {
  const top = layers.overlays().at(-1);
  if (!top) return layers.root.back();
  if (top.tagName === 'ION-LOADING') return true;
  if (!(await layers.stackIn(top)?.back())) await layers.leave(top);
  return true;
}
