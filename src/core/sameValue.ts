/** Whether two values of a server's answer say the same. */
export function isSameValue(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false;
  const names = Object.keys(a);
  return (
    Array.isArray(a) === Array.isArray(b) &&
    names.length === Object.keys(b).length &&
    names.every(name => name in b && isSameValue(a[name as keyof typeof a], b[name as keyof typeof b]))
  );
}

/** Rows are drawn again only for a new record, so an unchanged one stays the object that it was. */
export const keepIfSame = <Row>(next: Row, held: Row): Row => (isSameValue(next, held) ? held : next);

/** Whether two lists hold the very same objects in the same order. */
export const hasSameRows = <Row>(one: readonly Row[], other: readonly Row[]): boolean =>
  one.length === other.length && one.every((row, place) => row === other[place]);
