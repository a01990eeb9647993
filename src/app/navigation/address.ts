// The app in the browser's history: an entry that names the shown page, and one below it, which a step back reaches. The
// state of each says which it is.
import { toSegment } from '../segments';
import type { Layers } from './layers';

/** Writes the page that the user sees into the URL. */
export async function updateAddress({ root }: Layers): Promise<void> {
  const page = await root.shownPage();
  if (!page) return;
  const { pathname, search } = location;
  const url = `${pathname}${search}#/${toSegment(page.nav.name, page.params as Record<string, unknown>)}`;
  if (history.state === 'below') history.pushState('app', '', url);
  else history.replaceState(history.state, '', url);
}

/** Hands each step back in the browser to the app, until it says that there is nothing left to leave. */
export function followBrowser(layers: Layers, leave: () => Promise<boolean>): void {
  if (history.state !== 'app') history.replaceState('below', '');
  void updateAddress(layers);
  let leaving = false;
  addEventListener('popstate', ({ state }) => {
    // Another link has been opened in the same tab.
    if (state !== 'below') return location.reload();
    if (leaving) {
      leaving = false;
      return history.back();
    }
    // At once, so that the next press of the back button leads here again.
    history.pushState('app', '');
    void leave().then(left => {
      leaving = !left;
      return left ? updateAddress(layers) : history.back();
    });
  });
}
