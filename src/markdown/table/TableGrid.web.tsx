import {memo, useRef, useState, type PropsWithChildren} from 'react';
import {addStyleRules} from '@/device/views/addStyleRules.web';
import {PlainView} from '@/device/views/Plain';
import {cellOf, CellText, ruleBehind, ruleBelow, type CellProps} from './CellText';
import {StepButtons} from './StepButtons';
import {getMarkdownNodeText} from './tableColumns';
import type {TableGridProps} from './TableGrid.types';

// The scroller shares the rows of the grid around it. A browser too old for that scrolls the whole table.
addStyleRules(`
.table-grid {
  position: relative; display: grid; grid-auto-flow: column; grid-auto-columns: minmax(0, 1fr);
}
.table-scroller {
  display: grid; grid-area: 1 / 2 / -1; grid-auto-flow: column; grid-template-rows: subgrid;
  overflow: auto hidden; scrollbar-width: none;
}
.table-steps { position: absolute; grid-column: 2 / auto; inset: 0; pointer-events: none; }
@supports not (grid-template-rows: subgrid) {
  .table-grid { grid-auto-columns: max-content; overflow-x: auto; }
  .table-scroller { display: contents; }
  .table-steps { display: none; }
}`);

/** A table's cells in a grid, all but the first column in a scroller. The browser keeps the rows level by itself. */
export function TableGrid({rows, alignments, look, columnCount, widths, scrolled}: TableGridProps) {
  const [first, ...others] = Array.from({length: columnCount}, (_, column) =>
    rows.map((row, index) => (
      <Cell
        key={index}
        cell={cellOf(row, column)}
        rowIndex={index}
        columnIndex={column}
        isLastRow={index === rows.length - 1}
        isLastColumn={column === columnCount - 1}
        align={alignments[column] ?? null}
        look={look}
      />
    )),
  );
  const trackOf = (column: number) => (widths.length ? `${widths[column]}px` : 'max-content');
  return (
    <div className="table-grid" style={{gridTemplate: `repeat(${rows.length}, auto) / ${trackOf(0)}`}}>
      {first}
      {others.length > 0 && (
        <Scroller
          look={look}
          scrolled={scrolled}
          tracks={others.map((_, index) => trackOf(index + 1)).join(' ')}
        >
          {others}
        </Scroller>
      )}
    </div>
  );
}

type ScrollerProps = PropsWithChildren<Pick<TableGridProps, 'look' | 'scrolled'> & {tracks: string}>;

/** Scrolling does not draw the cells again. */
function Scroller({look, scrolled, tracks, children}: ScrollerProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const [offset, setOffset] = useState(0);
  const stepTo = (left: number) => scroller.current?.scrollTo({left, behavior: 'smooth'});
  return (
    <>
      <div
        ref={scroller}
        className="table-scroller"
        style={{gridTemplateColumns: tracks}}
        onScroll={event => setOffset(event.currentTarget.scrollLeft)}
      >
        {children}
      </div>
      <div className="table-steps">
        <StepButtons {...scrolled} theme={look.theme} offset={offset} onStep={stepTo} />
      </div>
    </>
  );
}

/** Hebrew, Arabic and the scripts beside them. */
const RIGHT_TO_LEFT = /[\u0590-\u08ff]/;

const Cell = memo(function Cell({isLastColumn, ...cell}: CellProps & {isLastColumn: boolean}) {
  const rules = [ruleBelow(cell), ruleBehind(cell.columnIndex, isLastColumn, cell.look)];
  if (cell.align || !RIGHT_TO_LEFT.test(getMarkdownNodeText(cell.cell)))
    return <CellText {...cell} style={rules} />;
  // Such a text stands at the left like its neighbours, but its lines begin at the right: that takes two boxes.
  return (
    <PlainView style={[rules, {alignItems: 'flex-start'}]}>
      <CellText {...cell} />
    </PlainView>
  );
});
