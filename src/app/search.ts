/** The text without its accents. Everything else stays. */
export function removeAccents(text: string): string {
  return text.normalize('NFD').replace(/[\u0300-\u036f]/g, '');
}

/** The form of a text in which searches compare it: lower case, without blanks and accents. */
export function normalizeString(text: unknown): string {
  return typeof text === 'string' ? removeAccents(text.toLowerCase().replace(/\s/g, '')) : '';
}
