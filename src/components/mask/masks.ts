/**
 * Lays out a text as the user types it. A pattern has a 0 for each digit; of several, separated by "|", the first with
 * room for all digits holds. Whatever else fits no pattern is a function that gives the same text for its own output.
 */
export type Mask = keyof typeof masks | `${string}0${string}` | ((text: string) => string);

export const masks = {
  'cpf': '000.000.000-00',
  'cnpj': '00.000.000/0000-00',
  'cpf-cnpj': '000.000.000-00|00.000.000/0000-00',
  // Phones and address books may put the country's code before a number.
  'phone': (text: string) =>
    fill('(00) 0000-0000|(00) 00000-0000', text.replace(/^\s*\+\s*55|^\D*55(?=(\D*\d){11}\D*$)/, '')),
  'money': numberMask({ grouped: true, decimals: 2, negative: true }),
} satisfies Record<string, string | ((text: string) => string)>;

export function applyMask(mask: Mask, text: string): string {
  const layout = typeof mask === 'string' && mask in masks ? masks[mask as keyof typeof masks] : mask;
  return typeof layout === 'string' ? fill(layout, text) : (layout as (text: string) => string)(text);
}

/** The separators of a pattern appear as soon as the digit after them is there. */
function fill(patterns: string, text: string): string {
  const digits = text.replace(/\D/g, '');
  const all = patterns.split('|');
  const pattern = all.find(one => one.split('0').length > digits.length) ?? all.at(-1)!;
  let at = 0;
  const laidOut = pattern.replace(/0/g, () => digits[at++] ?? '\n');
  return digits && laidOut.replace(/[^\d\n]*\n[^]*/, '');
}

export interface NumberFormat {
  /** Points between the thousands. */
  grouped?: boolean;
  /** How many digits may follow the comma. */
  decimals?: number;
  negative?: boolean;
}

/** A mask for numbers as they are written in Brazil. */
export function numberMask({ grouped = false, decimals = 0, negative = false }: NumberFormat) {
  return (text: string): string => {
    // Some phones' keyboards have a point in place of the comma.
    const [whole = '', ...rest] = text
      .replace(/\.$/, ',')
      .replace(/[^\d,]/g, '')
      .split(',');
    const digits = whole.slice(0, 18).replace(/\B(?=(\d{3})+$)/g, grouped ? '.' : '');
    const fraction = decimals > 0 && rest.length ? `,${rest.join('').slice(0, decimals)}` : '';
    return (negative && text.startsWith('-') ? '-' : '') + digits + fraction;
  };
}
