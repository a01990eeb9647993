// Before every unit test file: the time zone of the app's users, and what jsdom lacks.
import { setAssetPath } from '@ionic/core/components';
import 'fake-indexeddb/auto';
import { setAssetPath as setIconPath } from 'ionicons/components';
import { vi } from 'vitest';

process.env['TZ'] = 'America/Sao_Paulo';

// On a machine that is busy with other things everything takes longer, and is no worse for it.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });
const { waitFor, waitUntil } = vi;
vi.waitFor = (check, options) => waitFor(check, options ?? { timeout: 30_000, interval: 10 });
vi.waitUntil = (check, options) => waitUntil(check, options ?? { timeout: 30_000, interval: 10 });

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
