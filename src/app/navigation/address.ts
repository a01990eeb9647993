// The app in the browser's history: a first entry, and above it those that steps back reach one by one.
import type { ShownPage } from '../nav';
import { toSegment } from '../segments';
import type { Layers } from './layers';

/** So many steps back can follow one another without a tap. Those of a frame are also steps of the page around it. */
const STEPS = parent === window ? 6 : 1;

/** The state of an entry: when its link was opened, and its number above that. */
interface Entry {
  link: number;
  step: number;
}

const entry = (): Entry => (history.state as Entry | null) ?? { link: Date.now(), step: 0 };

/** The page that each entry has shown last. */
let pages: (ShownPage | undefined)[] = [];

/** Writes the page that the user sees into the URL. */
export async function updateAddress({ root }: Layers): Promise<void> {
  const page = await root.shownPage();
  if (!page) return;
  pages[entry().step] = page;
  const { pathname, search } = location;
  const url = `${pathname}${search}#/${toSegment(page.nav.name, page.params as Record<string, unknown>)}`;
  history.replaceState(entry(), '', url);
}

/** For the end of a session: nobody goes forward to its pages. */
export function forgetPages(): void {
  pages = [];
}

/** Hands each step back in the browser to the app, until it says that there is nothing left to leave. */
export function followBrowser(layers: Layers, leave: () => Promise<boolean>): void {
  history.replaceState(entry(), '');
  let { link, step } = entry();
  // The back button passes entries that were made without a tap.
  const addSteps = ({ isTrusted }: Event) => {
    while (isTrusted && step < STEPS) {
      pages[step + 1] = pages[step];
      history.pushState({ link, step: ++step }, '');
    }
  };
  addEventListener('click', addSteps, { capture: true });
  let leaving = false;
  addEventListener('popstate', async ({ state }) => {
    const now = state as Entry | null;
    // The entry of another link, which has been opened in the same tab.
    if (now?.link !== link) return location.reload();
    const isBack = now.step < step;
    step = now.step;
    if (!isBack) return goForward(pages[step]);
    if (!leaving && (await leave())) return updateAddress(layers);
    // By the first entry, which the browser shows as it was when the user comes back.
    leaving = step > 0;
    history.go(-step || -1);
  });
}

/** Opens a page again that a step back has left. */
function goForward(page?: ShownPage) {
  // The page was left before a reload.
  if (!page) location.reload();
  else if (page.nav.isLeft) void page.nav.open(page.nav.name, page.params);
}
