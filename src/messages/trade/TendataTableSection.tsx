import {useLayoutEffect, useRef, useState, type ComponentRef} from 'react';
import {StyleSheet, Text, View, type TextStyle, type ViewStyle} from 'react-native';
import {clamp} from '@/core/clamp';
import type {TendataRecord, TendataRole} from '@/state/chat/types';
import type {ThemeColors} from '@/ui/ColorThemeProvider';
import {boxOf} from '@/ui/layout/boxOf';
import {GeneralHorizontalScrollView} from '@/ui/layout/HorizontalScroller';
import {Pager} from '@/ui/controls/Pager';
import {useIsCaptured} from '@/ui/pictures/useIsCaptured';
import {countPages, TENDATA_PAGE_SIZE} from './paging';
import {COLUMNS, headerOf} from './tradeTables';

/** The four narrow columns, a readable column of goods, and the gaps. */
const TENDATA_TABLE_MIN_WIDTH = 560;
const GAP = 12;
/**
 * Two narrow columns with their gaps, at either side of the goods. A narrower area shows those of one side beside the
 * goods, and scrolls by this to the other: so no column is ever cut, and no amount reads as a smaller one.
 */
const SIDE = 209;

export interface TendataTableSectionProps {
  Colors: ThemeColors;
  title: string;
  role: TendataRole;
  items: TendataRecord[];
  page: number;
  setPage: (page: number) => void;
}

/** One table of trade records, ten rows at a time; a picture holds them all. Narrow screens scroll it sideways. */
export function TendataTableSection({Colors, title, role, items, page, setPage}: TendataTableSectionProps) {
  const [width, setWidth] = useState(0);
  const area = useRef<ComponentRef<typeof View>>(null);
  // Before it is shown: a table that grows afterwards would push the answer below it.
  useLayoutEffect(() => setWidth(boxOf(area.current).width), []);
  const isCaptured = useIsCaptured();
  if (items.length === 0) return null;

  const pages = countPages(items.length);
  const current = clamp(page, 1, pages);
  const rows = isCaptured
    ? items
    : items.slice((current - 1) * TENDATA_PAGE_SIZE, current * TENDATA_PAGE_SIZE);
  const isScrolling = width > 0 && width < TENDATA_TABLE_MIN_WIDTH;

  return (
    <View role="group" aria-label={title} style={styles.section}>
      <Text style={[styles.title, {color: Colors.TEXT_1}]}>{title}</Text>
      <View style={[styles.rule, {backgroundColor: Colors.BORDER_2}]} />
      <View
        ref={area}
        testID="trade-area"
        style={styles.area}
        onLayout={event => setWidth(event.nativeEvent.layout.width)}
      >
        <GeneralHorizontalScrollView
          scrollEnabled={isScrolling}
          showsHorizontalScrollIndicator={isScrolling}
          contentContainerStyle={styles.content}
          pagingEnabled={isScrolling}
          scrollStepPx={SIDE}
        >
          {/* A browser stops its scrolling only where a child begins, so this one marks the first stop. */}
          {isScrolling && <View style={styles.side} />}
          <View
            role="table"
            testID="trade-table"
            style={[
              styles.table,
              isScrolling ? {width: width + SIDE, marginLeft: -SIDE} : {width: width || '100%'},
            ]}
          >
            <View role="row" style={[styles.row, styles.header]}>
              {COLUMNS.map(column => {
                const {width, isRight} = column;
                const text = headerOf(column, role);
                return (
                  <Text
                    key={text}
                    role="columnheader"
                    style={[styles.text, cellStyle(width, isRight), {color: Colors.TEXT_2}]}
                  >
                    {text}
                  </Text>
                );
              })}
            </View>
            {rows.map((row, place) => (
              // The same record may come twice.
              <View key={`${place} ${row.id}`} role="row" style={styles.row}>
                {COLUMNS.map(({cell, width, isRight}, column) => (
                  <Text
                    key={column}
                    role="cell"
                    style={[styles.text, cellStyle(width, isRight), {color: Colors.TEXT_1}]}
                  >
                    {cell(row, role)}
                  </Text>
                ))}
              </View>
            ))}
          </View>
        </GeneralHorizontalScrollView>
      </View>
      {!isCaptured && (
        <Pager page={current} total={items.length} pageSize={TENDATA_PAGE_SIZE} onTurn={setPage} />
      )}
    </View>
  );
}

// A word too long for its column breaks, and moves no other one.
const cellStyle = (width?: number, isRight = false): TextStyle & ViewStyle => ({
  ...(width === undefined ? {flex: 1, minWidth: 0} : {width, flexShrink: 0}),
  ...(isRight && {textAlign: 'right'}),
});

const styles = StyleSheet.create({
  section: {alignSelf: 'stretch', gap: 8},
  title: {fontSize: 14, lineHeight: 20, fontWeight: '600', textAlign: 'center'},
  rule: {height: 1, alignSelf: 'stretch'},
  area: {alignSelf: 'stretch'},
  content: {flexGrow: 1},
  side: {width: SIDE},
  table: {gap: GAP},
  row: {flexDirection: 'row', alignItems: 'flex-start', gap: GAP},
  header: {opacity: 0.5},
  text: {fontSize: 13, lineHeight: 19, fontVariant: ['tabular-nums']},
});
