/** The text without its accents. Everything else stays. */
function removeAccents(text: string): string {
  return text.normalize('NFD').replace(/[\u0300-\u036f]/g, '');
}

/** The form of a text in which searches compare it: lower case, without blanks and accents. */
export function normalizeString(text: unknown): string {
  return typeof text === 'string' ? removeAccents(text.toLowerCase().replace(/\s/g, '')) : '';
}

/** The entries whose text holds what is searched, whatever its accents, capitals and blanks. */
export function searchIn<T>(entries: readonly T[] | null | undefined, search: string, textOf: (entry: T) => string) {
  const text = normalizeString(search);
  return (entries ?? []).filter(entry => normalizeString(textOf(entry)).includes(text));
}

interface Named {
  name?: string | null;
}

/** Sorts records by their names as they are written: `users.sort(byName)`. */
export function byName({ name: a }: Named, { name: b }: Named): number {
  return Number((a ?? '') > (b ?? '')) - Number((a ?? '') < (b ?? ''));
}
