import {useMemo, useState} from 'react';
import type {TableRowNode} from '../tree';

/** Far more than a table that is written to be read has. */
export const CELLS_AT_ONCE = 1500;

/** The rows of a table as far as they are drawn. `drawMore` is absent once all of it is. */
export function useDrawnCells(all: readonly TableRowNode[]) {
  const [room, setRoom] = useState(CELLS_AT_ONCE);
  const rows = useMemo(() => {
    const columns = all[0]?.children.length ?? 0;
    if (all.length * columns <= room) return all;
    // The header and one row show, however wide they are.
    const drawnColumns = Math.min(columns, room / 2);
    const first = all.slice(0, Math.floor(room / drawnColumns));
    return drawnColumns === columns
      ? first
      : first.map(row => ({...row, children: row.children.slice(0, drawnColumns)}));
  }, [all, room]);
  return {rows, drawMore: rows === all ? undefined : () => setRoom(room + CELLS_AT_ONCE)};
}
