/** How soon after a change nobody can mean what has come to lie under their finger, in milliseconds. */
const PAUSE = 350;
/** The same where something opens: long enough for slow fingers, and over before the next swipe. */
export const OPENING = 500;
/** Nobody answers a question that quickly: there a second tap may take longer still. */
const QUESTION = 700;

let tap: MouseEvent | undefined;

/**
 * Keeps the second tap of a double tap from what the first one has opened or uncovered: the button of a question, or the
 * page below one that has been answered.
 */
export function catchDoubleTaps(): void {
  // Only taps of the user's: Ionic's button that sends a form has the browser click another one in turn.
  addEventListener('click', event => event.isTrusted && (tap = event), { capture: true });
  for (const overlay of ['Alert', 'ActionSheet', 'Loading', 'Modal', 'Popover']) {
    addEventListener(`ion${overlay}WillPresent`, () => shieldTap(overlay === 'Alert' ? QUESTION : OPENING));
    for (const change of ['WillDismiss', 'DidDismiss']) addEventListener(`ion${overlay}${change}`, () => shieldTap());
  }
}

/** Covers the place of the last tap for a moment. To be called when something else comes to lie there. */
export function shieldTap(duration = PAUSE): void {
  // A key press counts as a click too, but lies nowhere on the screen. And what opens long after a tap has another cause.
  if (!tap?.detail || performance.now() > tap.timeStamp + 2 * PAUSE) return;
  const shield = document.createElement('div');
  shield.className = 'tap-shield';
  shield.style.translate = `${tap.clientX}px ${tap.clientY}px`;
  // A tap on the shield takes the focus from no field.
  shield.onmousedown = event => event.preventDefault();
  document.body.append(shield);
  setTimeout(() => shield.remove(), duration);
}
