import {useCallback, useLayoutEffect, useRef, useState, type ComponentRef} from 'react';
import type {Text} from 'react-native';
import type {TableRowNode} from './tree';

export type CellText = ComponentRef<typeof Text>;

/** Keeps the drawn text of a cell at hand; null takes it away. */
export type KeepCell = (column: number, row: number, text: CellText | null) => void;

/**
 * Each column is a stack of its own, so the cells of a row have to be told the height of its highest. They are
 * measured all at once, before the table is shown, and only where a row or the columns' widths are new.
 */
export function useRowHeights(rows: readonly TableRowNode[], widths: readonly number[]) {
  const cells = useRef<(CellText | null)[][]>([]);
  const measured = useRef({rows, widths, heights: [] as readonly number[]});
  const [heights, setHeights] = useState<readonly number[]>([]);

  const keepCell = useCallback<KeepCell>((column, row, text) => {
    (cells.current[row] ??= [])[column] = text;
  }, []);

  useLayoutEffect(() => {
    const before = measured.current;
    const now = rows.map((row, index) => {
      const known = before.heights[index];
      if (known && row === before.rows[index] && widths === before.widths) return known;
      const texts = (cells.current[index] ?? []).filter(text => text !== null);
      return Math.max(0, ...texts.map(text => text.getBoundingClientRect().height));
    });
    const isSame =
      now.length === before.heights.length && now.every((height, row) => height === before.heights[row]);
    measured.current = {rows, widths, heights: isSame ? before.heights : now};
    setHeights(measured.current.heights);
  }, [rows, widths]);

  return {heights, keepCell};
}
