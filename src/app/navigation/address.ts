// The app in the browser's history: a first entry, and above it those that steps back reach one by one.
import { environment } from '../environment';
import type { PageName } from '../pages';
import { toSegment } from '../segments';
import type { Layers } from './layers';

/** So many steps back can follow one another without a tap. Those of a frame are also steps of the page around it. */
const STEPS = parent === window ? 6 : 1;

/** The state of an entry: when its link was opened, and its number above that. */
interface Entry {
  link: number;
  step: number;
}

/** The number of the entry at which the user is. */
let step = (history.state as Entry | null)?.step ?? 0;

/** The page that each entry has shown last. */
let pages: ({ name: PageName; params: object } | undefined)[] = [];

/** Writes the page that the user sees into the URL. */
export async function updateAddress({ root }: Layers): Promise<void> {
  const page = await root.shownPage();
  if (!page) return;
  const { name } = page.nav;
  const params = page.params as Record<string, unknown>;
  pages[step] = { name, params };
  history.replaceState(history.state, '', `${location.pathname}${location.search}#/${toSegment(name, params)}`);
}

/** For the end of a session: nobody goes forward to its pages. */
export function forgetPages(): void {
  pages = [];
}

/** Hands each step back in the browser to the app, until it says that there is nothing left to leave. */
export function followBrowser(layers: Layers, leave: () => Promise<boolean>): void {
  const { link } = (history.state as Entry | null) ?? { link: Date.now() };
  history.replaceState({ link, step }, '');
  let leaving = false;
  // The back button passes entries that were made without a tap.
  const addSteps = ({ isTrusted }: Event) => {
    if (!isTrusted) return;
    // Whoever taps is still here, wherever a step out has led.
    leaving = false;
    while (step < STEPS) {
      pages[step + 1] = pages[step];
      history.pushState({ link, step: ++step }, '');
    }
  };
  addEventListener('click', addSteps, { capture: true });
  addEventListener('popstate', async ({ state }) => {
    const now = state as Entry | null;
    // The entry of another link, which has been opened in the same tab.
    if (now?.link !== link) return location.reload();
    const isBack = now.step < step;
    step = now.step;
    if (!isBack) return goForward(layers);
    const left = !leaving && (await leave());
    await updateAddress(layers);
    // Another of several quick presses may lead out already.
    if (left || (leaving && step)) return;
    // By the first entry, which the browser shows as it was when the user comes back.
    leaving = step > 0;
    history.go(-step || -1);
  });
}

/**
 * Opens the page again that a step back has left. Where that has closed something else, the page is still there, as the home
 * page always is.
 */
async function goForward(layers: Layers) {
  const page = pages[step];
  const shown = await layers.root.shownPage();
  const isThere = !page || [environment.pages.home, shown?.nav.name].includes(page.name);
  await (isThere ? updateAddress(layers) : shown?.nav.open(page.name, page.params));
}
