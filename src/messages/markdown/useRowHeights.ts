import {useCallback, useEffect, useRef, useState} from 'react';

type RowHeights = ReadonlyMap<number, number>;

/**
 * Keeps the cells of a row as high as its highest, although each column is a stack of its own. The cells
 * report one by one; the rows are changed once for all that report before the next frame.
 */
export function useRowHeights() {
  const [heights, setHeights] = useState<RowHeights>(() => new Map());
  const cells = useRef(new Map<number, number[]>());
  const changedRows = useRef(new Set<number>());
  const frame = useRef(0);
  useEffect(() => () => cancelAnimationFrame(frame.current), []);

  const apply = useCallback(() => {
    frame.current = 0;
    const rows = [...changedRows.current];
    changedRows.current.clear();
    const highest = (row: number) => Math.max(...cells.current.get(row)!.filter(Boolean));
    setHeights(old => {
      if (rows.every(row => old.get(row) === highest(row))) return old;
      const next = new Map(old);
      for (const row of rows) next.set(row, highest(row));
      return next;
    });
  }, []);

  const reportCell = useCallback(
    (column: number, row: number, height: number) => {
      const rounded = Math.round(height * 2) / 2;
      const rowCells = cells.current.get(row) ?? [];
      if (rowCells[column] === rounded) return;
      rowCells[column] = rounded;
      cells.current.set(row, rowCells);
      changedRows.current.add(row);
      frame.current ||= requestAnimationFrame(apply);
    },
    [apply],
  );

  return {heights, reportCell};
}
