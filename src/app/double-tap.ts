/** How long after a tap the next one at the same place may still belong to it, in milliseconds. */
const PAUSE = 350;

let tap: MouseEvent | undefined;

/**
 * Keeps the second tap of a double tap from what the first one has opened or uncovered: the button of a question, or the
 * page below one that has been answered.
 */
export function catchDoubleTaps(): void {
  addEventListener('click', event => (tap = event), { capture: true });
  for (const overlay of ['Alert', 'ActionSheet', 'Modal', 'Popover'])
    for (const change of ['WillPresent', 'WillDismiss']) addEventListener(`ion${overlay}${change}`, shieldTap);
}

/** Covers the place of the last tap for the rest of the pause. To be called when something else comes to lie there. */
export function shieldTap(): void {
  // A key press counts as a click too, but has no place.
  const rest = tap?.detail ? Math.min(PAUSE, PAUSE + tap.timeStamp - performance.now()) : 0;
  if (rest <= 0) return;
  const shield = document.createElement('div');
  shield.className = 'tap-shield';
  shield.style.translate = `${tap!.clientX}px ${tap!.clientY}px`;
  // What has the focus keeps it.
  shield.onmousedown = event => event.preventDefault();
  document.body.append(shield);
  setTimeout(() => shield.remove(), rest);
}
