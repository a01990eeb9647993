// Before every unit test file: the time zone of the app's users, patience, and what jsdom lacks.
import { setAssetPath } from '@ionic/core/components';
import 'fake-indexeddb/auto';
import { setAssetPath as setIconPath } from 'ionicons/components';
import { vi } from 'vitest';

process.env['TZ'] = 'America/Sao_Paulo';

// Other programs may keep the machine busy: a test fails for what it sees, and not for when.
const timeout = 30_000;
vi.setConfig({ testTimeout: 2 * timeout, hookTimeout: 2 * timeout });
const { waitFor, waitUntil } = vi;
Object.assign(vi, {
  waitFor: (check: () => unknown) => waitFor(check, { timeout }),
  waitUntil: (check: () => unknown) => waitUntil(check, { timeout }),
});

globalThis.IntersectionObserver ??= class {
  observe() {}
  disconnect() {}
} as never;
globalThis.ResizeObserver ??= class {
  observe() {}
  disconnect() {}
} as never;
Element.prototype.scrollTo ??= () => {};
Element.prototype.scrollIntoView ??= () => {};
setAssetPath(document.baseURI);
setIconPath(document.baseURI);
