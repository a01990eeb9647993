/**
 * Paints the bars of all open pages in a colour from the platform, for pages that carry a portal's colours. Gives the
 * kind of colour that it is, so that what stands on it can be read.
 */
export function changeIonHeaderColor(color: string): 'dark' | 'light' {
  for (const toolbar of document.querySelectorAll<HTMLElement>('ion-toolbar')) {
    toolbar.style.setProperty('--background', color);
  }
  return verifyUseDarkTheme(color) ? 'dark' : 'light';
}

/** Whether a colour, hexadecimal or as rgb(...), is so dark that light text belongs on it. */
export function verifyUseDarkTheme(color: string): boolean {
  const hex = color.replace(/^#?([\da-f])([\da-f])([\da-f])$/i, '$1$1$2$2$3$3');
  const channels = /^#?([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i
    .exec(hex)
    ?.slice(1)
    .map(pair => parseInt(pair, 16));
  const [red, green, blue] = channels ?? (color.match(/\d+/g) ?? []).map(Number);
  return 0.299 * red + 0.587 * green + 0.114 * blue < 186;
}
