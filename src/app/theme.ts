import { signal } from '@angular/core';
import { inkOf, roleColors, toColor } from './colors';
import { environment } from './environment';
import type { UserColors } from './records';

const roles = ['primary', 'secondary', 'tertiary', 'success', 'warning', 'danger'] as const;

/** The palette of the icon walls, where the user has one. */
export const menuColors = signal<string[] | undefined>(undefined);

/** Sets the colours of the app: the client's own, and over them those of the signed-in user, if any. */
export function applyTheme(colors?: UserColors | null): void {
  for (const role of roles) setStyles(roleColors(role, toColor(colors?.[role]) ?? environment[`${role}_color`]));
  const { meeting, menu } = colors ?? {};
  const info = toColor(colors?.info) ?? environment.info_color;
  setStyles({ '--color-info': info, '--info-ink': info && inkOf(info) });
  setStyles(roleColors('meeting-open', toColor(meeting?.open) ?? 'forestgreen'));
  setStyles(roleColors('meeting-to-open', toColor(meeting?.to_open) ?? 'orange'));
  setStyles(roleColors('meeting-closed', toColor(meeting?.closed) ?? 'grey'));
  menuColors.set(menu?.length ? menu : undefined);
}

/** Without a colour the style sheet's own holds. */
function setStyles(styles: Record<string, string | undefined>) {
  for (const [name, value] of Object.entries(styles)) document.documentElement.style.setProperty(name, value ?? '');
}
