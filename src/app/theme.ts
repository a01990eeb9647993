import { signal } from '@angular/core';
import { environment } from './environment';
import type { UserColors } from './records';

const roles = ['primary', 'secondary', 'tertiary', 'success', 'warning', 'danger', 'info'] as const;

/** The palette of the icon walls, where the user has one. */
export const menuColors = signal<string[] | undefined>(undefined);

/** Sets the colours of the app: the client's own, and over them those of the signed-in user, if any. */
export function applyTheme(colors: UserColors = {}): void {
  const style = document.documentElement.style;
  for (const role of roles) {
    const color = (colors as Partial<Record<string, string>>)[role] ?? environment[`${role}_color`];
    if (color) style.setProperty(`--color-${role}`, color);
  }
  const { open, to_open, closed } = colors.meeting ?? {};
  for (const [name, color] of Object.entries({ 'open': open, 'to-open': to_open, closed })) {
    if (color) style.setProperty(`--color-meeting-${name}`, color);
    else style.removeProperty(`--color-meeting-${name}`);
  }
  menuColors.set(colors.menu?.length ? colors.menu : undefined);
}
