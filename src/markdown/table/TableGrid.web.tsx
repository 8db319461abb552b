import {
  createElement,
  Fragment,
  useCallback,
  useRef,
  useState,
  type PropsWithChildren,
  type UIEvent,
} from 'react';
import {addStyleRules} from '@/device/views/addStyleRules.web';
import {plainView} from '@/device/views/Plain';
import {drawOnce} from '../look';
import {cellOf, drawCellText, ruleBehind, ruleBelow, type CellProps} from './cellText';
import {StepButtons} from './StepButtons';
import {useIsCaptured} from '@/ui/pictures/useIsCaptured';
import {calculateSingleTableColumnWidth, getMarkdownNodeText} from './tableColumns';
import type {TableGridProps} from './TableGrid.types';

// The whole table scrolls, and its first column stays in sight. Were the others in a scroller of their own, WebKit
// would give their rows other heights. A browser too old for a grid within the rows of another moves the column too.
addStyleRules(`
.table-box { position: relative; }
.table-grid { display: grid; grid-auto-flow: column; overflow: auto hidden; scrollbar-width: none; }
.table-first {
  display: grid; grid-row: 1 / -1; grid-template: subgrid / minmax(0, 1fr); position: sticky; left: 0; z-index: 1;
}
.table-steps { position: absolute; inset: 0; pointer-events: none; }
@supports not (grid-template-rows: subgrid) {
  .table-first { display: contents; }
}
@media print {
  .table-grid { grid-template-columns: none !important; overflow: visible; }
  .table-first { grid-template-columns: auto; position: static; }
}`);

/** The browser works the columns out while it lays the table out. To measure it before that would take another layout. */
export const needsWidth = false;

/** The same widths as `calculateTableColumnWidths` gives, for a table of any width. */
function tracksOf(estimates: readonly number[]): string[] {
  const [first = 0, ...others] = estimates.map(calculateSingleTableColumnWidth);
  if (!others.length) return [`${first}px`];
  const sum = others.reduce((total, width) => total + width, 0);
  return [
    `min(${first}px, max(100% - ${sum}px, 50%))`,
    ...others.map(width => `minmax(${width}px, ${width}fr)`),
  ];
}

/** A table's cells in a grid. The browser keeps the rows level by itself. */
export function TableGrid({rows, alignments, look, estimates, widths, scrolled}: TableGridProps) {
  const [first = [], ...others] = estimates.map((_, columnIndex) =>
    rows.map((row, rowIndex) => {
      const cell = cellOf(row, columnIndex);
      const isLastRow = rowIndex === rows.length - 1;
      const isLastColumn = columnIndex === estimates.length - 1;
      const align = alignments[columnIndex] ?? null;
      return drawOnce(
        cell,
        look,
        () => drawCell({cell, rowIndex, columnIndex, isLastRow, align, look}, isLastColumn),
        `${isLastRow} ${isLastColumn} ${align}`,
      );
    }),
  );
  // In a picture all columns share the table's width.
  const isShared = useIsCaptured() && widths.length > 0;
  const tracks = isShared ? widths.map(width => `${width}px`) : tracksOf(estimates);
  return (
    <Scroller
      look={look}
      scrolled={scrolled}
      firstWidth={tracks[0] ?? '0px'}
      template={`repeat(${rows.length}, auto) / ${tracks.join(' ')}`}
    >
      {createElement('div', {className: 'table-first'}, ...first)}
      {createElement(Fragment, null, ...others.map(column => createElement(Fragment, null, ...column)))}
    </Scroller>
  );
}

/** The colour that is seen through an element. */
function colorBehind(element: Element | null): string {
  for (let box = element; box; box = box.parentElement) {
    const {backgroundColor} = getComputedStyle(box);
    if (!/^(?:transparent|rgba\(.*, 0\))$/.test(backgroundColor)) return backgroundColor;
  }
  return 'white';
}

type ScrollerProps = PropsWithChildren<
  Pick<TableGridProps, 'look' | 'scrolled'> & {firstWidth: string; template: string}
>;

/** Scrolling does not draw the cells again. */
function Scroller({look, scrolled, firstWidth, template, children}: ScrollerProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const [offset, setOffset] = useState(0);
  const stepTo = useCallback((left: number) => scroller.current?.scrollTo({left, behavior: 'smooth'}), []);
  const follow = ({currentTarget}: UIEvent<HTMLDivElement>) => {
    // The other columns pass behind the first.
    const column = currentTarget.firstElementChild as HTMLElement;
    column.style.backgroundColor ||= colorBehind(currentTarget);
    setOffset(currentTarget.scrollLeft);
  };
  return (
    <div className="table-box">
      <div
        ref={scroller}
        className="table-grid"
        data-by-column=""
        style={{gridTemplate: template, scrollPaddingLeft: firstWidth}}
        onScroll={follow}
      >
        {children}
      </div>
      <div className="table-steps" style={{left: firstWidth}}>
        <StepButtons {...scrolled} theme={look.theme} offset={offset} onStep={stepTo} />
      </div>
    </div>
  );
}

/** Hebrew, Arabic and the scripts beside them. */
const RIGHT_TO_LEFT = /[\u0590-\u08ff]/;

function drawCell(cell: CellProps, isLastColumn: boolean) {
  const rules = [ruleBelow(cell), ruleBehind(cell.columnIndex, isLastColumn, cell.look)];
  if (cell.align || !RIGHT_TO_LEFT.test(getMarkdownNodeText(cell.cell)))
    return drawCellText(cell, {style: rules});
  // Such a text stands at the left like its neighbours, but its lines begin at the right: that takes two boxes.
  return plainView({style: [rules, {alignItems: 'flex-start'}]}, drawCellText(cell));
}
