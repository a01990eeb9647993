import { roleColors, textOn } from '@/app/colors';
import type { LookAndFeel } from './records';

/** An invitation's own colours, for a page that a guest sees: `host: { class: 'tinted', '[style]': 'theme()' }` */
export function themeOf({ primary_color: color }: LookAndFeel = {}): Record<string, string> {
  if (!color) return {};
  return {
    ...roleColors('primary', color),
    '--ion-toolbar-background': color,
    '--ion-toolbar-color': textOn(color),
  };
}
