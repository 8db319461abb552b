/** Puts deleted rows back, each behind the one that it stood behind. */
export function putBack<Row extends {id: number | string}>(
  rows: readonly Row[],
  before: readonly Row[],
  ids: readonly string[],
): Row[] {
  const result = [...rows];
  const placeOf = (row: Row) => result.findIndex(({id}) => id === row.id);
  before.forEach((row, place) => {
    if (!ids.includes(String(row.id)) || placeOf(row) !== -1) return;
    const neighbour = before.slice(0, place).findLast(other => placeOf(other) !== -1);
    result.splice(neighbour ? placeOf(neighbour) + 1 : 0, 0, row);
  });
  return result;
}
