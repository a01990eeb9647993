import { signal } from '@angular/core';
import { environment } from './environment';
import type { UserColors } from './records';

const roles = ['primary', 'secondary', 'tertiary', 'success', 'warning', 'danger', 'info'] as const;

/** The palette of the icon walls, where the user has one. */
export const menuColors = signal<string[] | undefined>(undefined);

/** Sets the colours of the app: the client's own, and over them those of the signed-in user, if any. */
export function applyTheme(colors: UserColors = {}): void {
  for (const role of roles) setColor(role, colors[role] || environment[`${role}_color`]);
  setColor('meeting-open', colors.meeting?.open);
  setColor('meeting-to-open', colors.meeting?.to_open);
  setColor('meeting-closed', colors.meeting?.closed);
  menuColors.set(colors.menu?.length ? colors.menu : undefined);
}

/** Without a colour the style sheet's own holds. */
function setColor(name: string, color?: string) {
  const { style } = document.documentElement;
  if (color) style.setProperty(`--color-${name}`, color);
  else style.removeProperty(`--color-${name}`);
}
