/** An id is a number in one reply and a text in the next. */
export const isSameId = (one: unknown, other: unknown): boolean => String(one) === String(other);

/** A record's key in a list. */
export const idOf = ({id}: {id: number | string}): string => String(id);
