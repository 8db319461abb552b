const idOf = (row: unknown) => (row as {id: number | string}).id;

/** Puts deleted rows back, each behind the one that it stood behind. */
export function putBack<Row>(
  rows: readonly Row[],
  before: readonly Row[],
  keys: readonly string[],
  keyOf: (row: Row) => number | string = idOf,
): Row[] {
  const result = [...rows];
  const placeOf = (row: Row) => result.findIndex(other => keyOf(other) === keyOf(row));
  before.forEach((row, place) => {
    if (!keys.includes(String(keyOf(row))) || placeOf(row) !== -1) return;
    const neighbour = before.slice(0, place).findLast(other => placeOf(other) !== -1);
    result.splice(neighbour ? placeOf(neighbour) + 1 : 0, 0, row);
  });
  return result;
}
