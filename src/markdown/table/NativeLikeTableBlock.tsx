import {useCallback, useLayoutEffect, useMemo, useRef, useState, type ComponentRef} from 'react';
import {StyleSheet, View, type LayoutChangeEvent} from 'react-native';
import {boxOf} from '@/ui/layout/boxOf';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {useIsCaptured} from '@/ui/pictures/useIsCaptured';
import {PlainText, PlainView} from '@/device/views/Plain';
import type {MarkdownLook} from '../look';
import {getMarkdownStyles} from '../theme';
import {calculateTableColumnWidths, fitTable, getMaxTableColumnWidths} from './tableColumns';
import {needsWidth, TableGrid} from './TableGrid';
import type {ColumnAlignment, TableRowNode} from '../tree';
import {useDrawnCells} from './useDrawnCells';

export interface NativeLikeTableBlockProps {
  rows: readonly TableRowNode[];
  alignments: readonly ColumnAlignment[];
  look: MarkdownLook;
}

/** The tables of one text are mostly as wide as each other, so only its first one stops the drawing to be measured. */
const tableWidths = new WeakMap<MarkdownLook, number>();
/** The width of the last table. The next one begins with it, is mostly as wide, and so is laid out only once. */
let recentWidth = 0;

/** The width of the element that takes the ruler: where it is needed known before it is shown, and followed afterwards. */
function useWidth(look: MarkdownLook, isCaptured: boolean) {
  const ref = useRef<ComponentRef<typeof View>>(null);
  const [width, setWidth] = useState(() => tableWidths.get(look) ?? recentWidth);
  const take = useCallback(
    (measured: number) => {
      tableWidths.set(look, (recentWidth = measured));
      setWidth(measured);
    },
    [look],
  );
  useLayoutEffect(() => {
    if (needsWidth || isCaptured) take(tableWidths.get(look) || boxOf(ref.current).width);
  }, [isCaptured, look, take]);
  const onLayout = (event: LayoutChangeEvent) => take(event.nativeEvent.layout.width);
  return {width, ruler: {ref, onLayout}};
}

/** A table whose first column stays in place while the others scroll sideways. */
export function NativeLikeTableBlock({rows: allRows, alignments, look}: NativeLikeTableBlockProps) {
  const {rows, drawMore} = useDrawnCells(allRows);
  const isCaptured = useIsCaptured();
  const {width, ruler} = useWidth(look, isCaptured);
  const estimates = useMemo(() => getMaxTableColumnWidths(rows, look.fontSize), [rows, look.fontSize]);
  const fitted = useMemo(
    () => (isCaptured && width > 0 ? fitTable(rows, estimates, width, look.fontSize) : undefined),
    [isCaptured, rows, estimates, width, look.fontSize],
  );
  const widthsKey = (fitted?.widths ?? calculateTableColumnWidths(estimates, width)).join();
  const widths = useMemo(() => (widthsKey ? widthsKey.split(',').map(Number) : []), [widthsKey]);
  const gridLook = useMemo<MarkdownLook>(() => {
    if (!fitted) return look;
    const {fontSize} = fitted;
    return {...look, fontSize, styles: getMarkdownStyles(look.theme, fontSize), drawn: new WeakMap()};
  }, [fitted, look]);
  if (!rows.length) return null;

  const [firstWidth = 0, ...otherWidths] = widths;
  return (
    <PlainView style={styles.table}>
      {/* The width is that of a line without height. The table itself would report its size again with every new
          row. */}
      <View {...ruler} />
      <TableGrid
        rows={rows}
        alignments={alignments}
        look={gridLook}
        estimates={estimates}
        widths={widths}
        scrolled={{
          viewportWidth: width - firstWidth,
          contentWidth: otherWidths.reduce((sum, one) => sum + one, 0),
        }}
      />
      {drawMore && (
        <GeneralPressable onPress={drawMore} style={styles.more}>
          <PlainText style={look.styles.link}>显示更多</PlainText>
        </GeneralPressable>
      )}
    </PlainView>
  );
}

const styles = StyleSheet.create({
  table: {marginVertical: 12},
  more: {alignItems: 'center', justifyContent: 'center', minHeight: 40, borderRadius: 8},
});
