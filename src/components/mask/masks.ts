/**
 * Lays out a text as the user enters it. A pattern has a 0 for each digit; of several, separated by "|", the first with
 * room for all digits holds. Whatever else fits no pattern is a function that gives the same text for its own output.
 */
export type Mask = keyof typeof masks | `${string}0${string}` | Layout;

export interface Layout {
  (text: string): string;
  /** What it puts between the thousands. */
  thousands?: string;
  /** The phone's keyboard for it, in place of letters. */
  keyboard?: 'decimal';
}

const masks = {
  'cpf': '000.000.000-00',
  'rg': '0000000000',
  'cnh': '00000000000',
  'cnpj': '00.000.000/0000-00',
  'cpf-cnpj': '000.000.000-00|00.000.000/0000-00',
  'phone': layOutPhone,
  'money': numberMask({ grouped: true, decimals: 2, negative: true }),
  'cents': layOutCents,
} satisfies Record<string, string | Layout>;

export function applyMask(mask: Mask, text: string): string {
  const layout = findLayout(mask);
  return typeof layout === 'string' ? fill(layout, text) : layout(text);
}

function findLayout(mask: Mask): string | Layout {
  return typeof mask === 'string' && mask in masks ? masks[mask as keyof typeof masks] : mask;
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

/** Numbers of other countries stay as they are. Of Brazilian ones the area code and what follows are kept. */
function layOutPhone(text: string): string {
  const hasCode = /^\D*\+/.test(text);
  if (hasCode && !/^\D*55\D*\d/.test(text)) return text;
  const digits = text.replace(/\D/g, '');
  // People and address books also put the country's code or a 0 before a number that is complete without.
  const local = hasCode ? digits.slice(2) : digits.replace(/^(55|0)(?=[1-9]{2}(9\d{8}|[2-5]\d{7})$)/, '');
  return fill('(00) 0000-0000|(00) 00000-0000', local);
}

/** An amount as the platform takes it. Its cents are typed last, as on a card reader: 1, 2, 3 give 1.23. */
function layOutCents(text: string): string {
  const digits = text.replace(/\D/g, '').replace(/^0+/, '').padStart(3, '0');
  return `${digits.slice(0, -2)}.${digits.slice(-2)}`;
}

export interface NumberFormat {
  /** Shows the thousands apart. */
  grouped?: boolean;
  /** What stands between them, and before the decimals. */
  thousands?: string;
  decimal?: string;
  /** How many decimals there may be. */
  decimals?: number;
  negative?: boolean;
}

/** A mask for numbers, written as in Brazil unless the format says otherwise. */
export function numberMask(format: NumberFormat): Layout {
  const { grouped = false, thousands = '.', decimal = ',', decimals = 0, negative = false } = format;
  const layout = (text: string) => {
    const { whole, fraction } = splitNumber(text, decimal);
    const digits = whole.slice(0, 18).replace(/\B(?=(\d{3})+$)/g, () => (grouped ? thousands : ''));
    const rest = decimals > 0 && fraction !== undefined ? decimal + fraction.slice(0, decimals) : '';
    return (negative && /^\D*-/.test(text) ? '-' : '') + digits + rest;
  };
  return Object.assign(layout, { thousands });
}

/**
 * Phones' keyboards and other programs write decimals with the other sign too: it counts as the decimal one as long as
 * fewer than three digits follow.
 */
function splitNumber(text: string, decimal: string): { whole: string; fraction?: string } {
  const digits = (part: string) => part.replace(/\D/g, '');
  const first = text.indexOf(decimal);
  const other = text.lastIndexOf(decimal === ',' ? '.' : ',');
  // "1,234.56" as other countries write it.
  const isForeign = first >= 0 && other > first && digits(text.slice(first, other)).length % 3 === 0;
  const mark = first < 0 || isForeign ? (digits(text.slice(other)).length < 3 ? other : -1) : first;
  if (mark < 0) return { whole: digits(text) };
  return { whole: digits(text.slice(0, mark)), fraction: digits(text.slice(mark)) };
}

/** A text in a field: what has been entered, and what the field shows of it. */
export interface Entry {
  entered: string;
  shown: string;
}

/**
 * Takes in a change of the field's text, and gives the place of the caret, which stands behind what is new. How a key is
 * read may depend on those before it: "+55" announces a number with its country's code, and a third digit shows that
 * the point before it divides thousands.
 */
export function change(mask: Mask, last: Entry, text: string, caret: number): Entry & { caret: number } {
  const thousands = (findLayout(mask) as Layout).thousands ?? '';
  const withoutOwn = (part: string) => part.replaceAll(thousands, '');

  const room = Math.min(caret, last.shown.length - (text.length - caret));
  let start = 0;
  while (start < room && text[start] === last.shown[start]) start++;
  const isAppended = start === last.shown.length;
  const head = (isAppended ? last.entered : withoutOwn(text.slice(0, start))) + text.slice(start, caret);

  const shorter = last.entered.slice(0, text.length - last.shown.length);
  const isUndone = last.shown.startsWith(text) && applyMask(mask, shorter) === text;
  const entered = isUndone ? shorter : head + withoutOwn(text.slice(caret));
  const shown = applyMask(mask, entered);

  const isKept = (character: string) => (thousands ? character !== thousands : /\d/.test(character));
  let kept = [...applyMask(mask, head)].filter(isKept).length;
  let place = 0;
  while (kept > 0 && place < shown.length) if (isKept(shown[place++]!)) kept--;
  return { entered, shown, caret: caret === text.length ? shown.length : place };
}
