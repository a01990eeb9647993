// What is read on a colour, or in it. Style sheets could say it themselves, but only the phones of the last years would
// follow.

/** A colour that somebody has set for the platform, if it is one. */
export const toColor = (text?: string | null) => (text && CSS.supports('color', text) ? text : undefined);

/** White texts can be read on colours up to this brightness, and on brighter ones once they are made a little darker. */
const FOR_WHITE = 0.56;
const NEARLY_FOR_WHITE = 0.65;

/** Brighter colours can't be told from the white cards on which they lie. */
const FOR_CARDS = 0.85;

/** Black on colours that are brighter than the limit, white on the others. */
export const textOn = (color: string, limit = NEARLY_FOR_WHITE) => (brightness(color) > limit ? 'black' : 'white');

/** The colour itself, as dark as texts on the ground must be. */
export const inkOf = (color: string) => darken(color, 0.5);

/** A role's colour ("primary") and what goes with it, as the style sheets know them. */
export function roleColors(role: string, color: string): Record<string, string> {
  const text = textOn(color);
  return {
    [`--color-${role}`]: darken(color, text === 'white' ? FOR_WHITE : FOR_CARDS),
    [`--on-${role}`]: text,
    [`--${role}-ink`]: inkOf(color),
  };
}

/** The colour, no brighter than that. */
function darken(color: string, limit: number) {
  const share = limit / brightness(color);
  return share < 1 ? `color-mix(in oklab, ${color} ${share * 100}%, black)` : color;
}

/** How bright the eye sees a colour, from 0 for black to 1 for white. */
function brightness(color: string) {
  const context = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })!;
  context.fillStyle = color;
  context.fillRect(0, 0, 1, 1);
  const [red, green, blue] = [...context.getImageData(0, 0, 1, 1).data].map(channel => (channel / 255) ** 2.2);
  return Math.cbrt(0.2126 * red! + 0.7152 * green! + 0.0722 * blue!);
}
