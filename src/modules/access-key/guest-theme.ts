import { effect } from '@angular/core';
import { roleColors, toColor } from '@/app/colors';

/** Dresses the app in the colour of an invitation, for as long as the guest's page is there. */
export function wearColor(invitationColor: () => string | undefined): void {
  const { classList, style } = document.body;
  effect(onCleanup => {
    const color = toColor(invitationColor());
    if (!color) return;
    const styles = Object.entries({
      ...roleColors('primary', color),
      ...roleColors('secondary', color),
      '--ion-toolbar-background': 'var(--color-primary)',
      '--ion-toolbar-color': 'var(--on-primary)',
    });
    classList.add('tinted');
    for (const [name, value] of styles) style.setProperty(name, value);
    onCleanup(() => {
      classList.remove('tinted');
      for (const [name] of styles) style.removeProperty(name);
    });
  });
}
