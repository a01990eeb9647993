import { verifyUseDarkTheme } from '@/app/header-color';
import type { LookAndFeel } from './records';

/** An invitation's own colours, for the style of a page that a guest sees: `host: { '[style]': 'theme()' }` */
export function themeOf({ primary_color: color }: LookAndFeel = {}): Record<string, string> {
  if (!color) return {};
  const ink = verifyUseDarkTheme(color) ? 'white' : 'black';
  return {
    '--color-primary': color,
    '--ion-color-primary': color,
    '--ion-color-primary-contrast': ink,
    '--ion-toolbar-background': color,
    '--ion-toolbar-color': ink,
  };
}
