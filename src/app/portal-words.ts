import { common } from '@/assets/i18n/pt.json';
import type { Portal } from './records';

/** The portal with a word for everything that it can name: the app's own where it has none. */
export function withWords<P extends Pick<Portal, 'nomenclatures'>>(portal: P): P {
  const given = Object.entries(portal.nomenclatures ?? {}).filter(([, word]) => word);
  return { ...portal, nomenclatures: { ...common.portal_words, ...Object.fromEntries(given) } };
}
