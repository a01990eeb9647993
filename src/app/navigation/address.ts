// The app in the browser's history: a first entry, and above it those that steps back reach one by one.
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
  // The back button passes entries that the user has not brought about.
  const addSteps = ({ isTrusted }: Event) => {
    while (isTrusted && step < STEPS) {
      pages[step + 1] = pages[step];
      history.pushState({ link, step: ++step }, '');
    }
  };
  for (const use of ['click', 'keydown']) addEventListener(use, addSteps, { capture: true });
  let leaving = false;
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

/** Opens the page again that a step back has left. Where that has closed something else, the page is still there. */
async function goForward({ root }: Layers) {
  const page = pages[step];
  // It was left before a reload.
  if (!page) return location.reload();
  const shown = await root.shownPage();
  if (shown?.nav.name !== page.name) await shown?.nav.open(page.name, page.params);
}
