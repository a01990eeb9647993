/**
 * A new value in which all that has not changed is still the same object as before: whoever follows a part of it hears
 * only of its own changes.
 */
export function keepSame<T>(before: unknown, now: T): T {
  if (kindOf(before) !== kindOf(now) || !['[object Array]', '[object Object]'].includes(kindOf(now))) return now;
  const known = before as Record<string, unknown>;
  const entries = Object.entries(now as object).map(([key, value]) => [key, keepSame(known[key], value)] as const);
  const same = entries.length === Object.keys(known).length && entries.every(([key, value]) => value === known[key]);
  if (same) return before as T;
  return (Array.isArray(now) ? entries.map(([, value]) => value) : Object.fromEntries(entries)) as T;
}

/** Whether two records, or parts of them, hold the same. */
export function isSame(one: unknown, other: unknown): boolean {
  return keepSame(one, other) === one;
}

/** The rows after one of them has changed or gone, or another has come: that is the first. */
export const changeRow = <T>(rows: T[], { row, now }: { row?: unknown; now?: unknown }): T[] => {
  if (!row) return now ? [now as T, ...rows] : rows;
  return rows.flatMap(one => (!isSame(one, row) ? [one] : now ? [now as T] : []));
};

const kindOf = (value: unknown) => Object.prototype.toString.call(value);
