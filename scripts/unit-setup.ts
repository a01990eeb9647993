// Before every unit test file: the time zone of the app's users, and what jsdom lacks.
import { setAssetPath } from '@ionic/core/components';
import 'fake-indexeddb/auto';
import { setAssetPath as setIconPath } from 'ionicons/components';

process.env['TZ'] = 'America/Sao_Paulo';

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
