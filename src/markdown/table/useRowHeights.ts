import {useCallback, useLayoutEffect, useRef, useState, type ComponentRef} from 'react';
import type {Text} from 'react-native';
import {boxOf} from '@/ui/layout/boxOf';
import {getMarkdownNodeText, mayWrap} from './tableColumns';
import type {TableRowNode} from '../tree';

export type DrawnText = ComponentRef<typeof Text>;

/** Keeps the drawn text of a cell at hand; null takes it away. */
export type KeepCell = (column: number, row: number, text: DrawnText | null) => void;

/**
 * Each column is a stack of its own, so the cells of a row have to be told the height of its highest. They are
 * measured all at once, before the table is shown, and only in rows that are new and may have several lines.
 * Other rows have no height here.
 */
export function useRowHeights(rows: readonly TableRowNode[], widths: readonly number[], fontSize: number) {
  const cells = useRef<(DrawnText | null)[][]>([]);
  const [heights, setHeights] = useState<readonly (number | undefined)[]>([]);
  const measured = useRef({rows: [] as readonly TableRowNode[], widths, heights});

  const keepCell = useCallback<KeepCell>((column, row, text) => {
    (cells.current[row] ??= [])[column] = text;
  }, []);

  useLayoutEffect(() => {
    if (!widths.length) return;
    const before = measured.current;
    const now = rows.map((row, index) => {
      if (row === before.rows[index] && widths === before.widths) return before.heights[index];
      const isHigh = row.children.some((cell, column) =>
        mayWrap(getMarkdownNodeText(cell), fontSize, widths[column] ?? 0),
      );
      if (!isHigh) return undefined;
      const texts = (cells.current[index] ?? []).filter(text => text !== null);
      const heights = texts.map(text => boxOf(text).height);
      // Texts of one height need not be told it, and the table is not drawn a second time.
      return new Set(heights).size > 1 ? Math.max(...heights) : undefined;
    });
    const isSame = now.every((height, row) => height === before.heights[row]);
    measured.current = {rows, widths, heights: isSame ? before.heights : now};
    setHeights(measured.current.heights);
  }, [rows, widths, fontSize]);

  return {heights, keepCell};
}
