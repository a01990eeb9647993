type Id = number | string | null | undefined;

/** Whether two ids are the same: the platform writes one as a number and the other as a text. A missing one is like none. */
export const isSameId = (one: Id, other: Id): boolean =>
  one !== null && one !== undefined && String(one) === String(other);
