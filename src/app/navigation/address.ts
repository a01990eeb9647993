// The app in the browser's history: a first entry, and above it one for each tap, which steps back reach one by one. The
// state of each is its number.
import { toSegment } from '../segments';
import type { Layers } from './layers';

/** So many steps back can follow one another without a tap. */
const STEPS = 10;

/** Writes the page that the user sees into the URL. */
export async function updateAddress(layers: Layers): Promise<void> {
  const hash = await findHash(layers);
  if (!hash) return;
  const url = `${location.pathname}${location.search}${hash}`;
  if (history.state === 0) history.pushState(1, '', url);
  else history.replaceState(history.state, '', url);
}

/** The shown page's own part of the URL. */
async function findHash({ root }: Layers) {
  const page = await root.shownPage();
  return page && `#/${toSegment(page.nav.name, page.params as Record<string, unknown>)}`;
}

/** Hands each step back in the browser to the app, until it says that there is nothing left to leave. */
export function followBrowser(layers: Layers, leave: () => Promise<boolean>): void {
  let last = Number(history.state) || 0;
  history.replaceState(last, '');
  void updateAddress(layers);
  // Safari's back button passes the entries that were made without a tap.
  const addStep = () => {
    last = Math.min(Number(history.state) + 1, STEPS);
    if (last > history.state) history.pushState(last, '');
  };
  addEventListener('click', addStep, { capture: true });
  let leaving = false;
  addEventListener('popstate', async ({ state }) => {
    // Another link has been opened in the same tab.
    if (typeof state !== 'number') return location.reload();
    const isForward = state > last;
    last = state;
    // Forward opens the page again. Where the step back had closed none, what has been typed is still there.
    if (isForward) return (await findHash(layers)) === location.hash || location.reload();
    if (leaving) {
      leaving = false;
      return history.back();
    }
    // At once, so that the next press of the back button leads here again.
    if (!state) history.pushState(1, '');
    void leave().then(left => {
      leaving = !left;
      return left ? updateAddress(layers) : history.go(-history.state);
    });
  });
}
