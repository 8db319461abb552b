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
import {cellOf, drawCellText, roleOf, ruleBehind, ruleBelow, type CellProps} from './cellText';
import {StepButtons} from './StepButtons';
import {useIsCaptured} from '@/ui/pictures/useIsCaptured';
import {calculateSingleTableColumnWidth, getMarkdownNodeText} from './tableColumns';
import type {TableGridProps} from './TableGrid.types';

// The whole table scrolls, and its first column stays in sight. Were the others in a scroller of their own, WebKit
// would give their rows other heights.
addStyleRules(`
.table-box { position: relative; }
.table-grid { display: grid; overflow: auto hidden; scrollbar-width: none; }
.table-row { display: contents; }
.table-row > :first-child { position: sticky; left: 0; z-index: 1; background-color: var(--ground); }
.table-steps { position: absolute; inset: 0; pointer-events: none; }
@media print {
  .table-grid { grid-template-columns: repeat(var(--columns), auto) !important; overflow: visible; }
  .table-row > :first-child { position: static; }
  .table-steps { display: none; }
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

/** A table's rows in a grid. The browser keeps them level by itself. */
export function TableGrid({rows, alignments, look, estimates, widths, scrolled}: TableGridProps) {
  const drawn = rows.map((row, rowIndex) => {
    const isLastRow = rowIndex === rows.length - 1;
    const draw = () => {
      const cells = estimates.map((_, columnIndex) => {
        const align = alignments[columnIndex] ?? null;
        const cell = {cell: cellOf(row, columnIndex), rowIndex, columnIndex, isLastRow, align, look};
        return drawCell(cell, columnIndex === estimates.length - 1);
      });
      return createElement('div', {role: 'row', className: 'table-row'}, ...cells);
    };
    return drawOnce(row, look, draw, `${isLastRow} ${estimates.length} ${alignments.join()}`);
  });
  // In a picture all columns share the table's width.
  const isShared = useIsCaptured() && widths.length > 0;
  const tracks = isShared ? widths.map(width => `${width}px`) : tracksOf(estimates);
  return (
    <Scroller look={look} scrolled={scrolled} tracks={tracks}>
      {createElement(Fragment, null, ...drawn)}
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

type ScrollerProps = PropsWithChildren<Pick<TableGridProps, 'look' | 'scrolled'> & {tracks: string[]}>;

/** Scrolling does not draw the cells again. */
function Scroller({look, scrolled, tracks, children}: ScrollerProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const [offset, setOffset] = useState(0);
  const stepTo = useCallback((left: number) => scroller.current?.scrollTo({left, behavior: 'smooth'}), []);
  const follow = ({currentTarget}: UIEvent<HTMLDivElement>) => {
    // The other columns pass behind the first.
    currentTarget.style.setProperty('--ground', colorBehind(currentTarget));
    setOffset(currentTarget.scrollLeft);
  };
  const firstWidth = tracks[0] ?? '0px';
  const columns = {'--columns': tracks.length, gridTemplateColumns: tracks.join(' ')};
  return (
    <div className="table-box">
      <div
        ref={scroller}
        role="table"
        className="table-grid"
        style={{...columns, scrollPaddingLeft: firstWidth}}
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
  const role = roleOf(cell);
  if (cell.align || !RIGHT_TO_LEFT.test(getMarkdownNodeText(cell.cell)))
    return drawCellText(cell, {role, style: rules});
  // Such a text stands at the left like its neighbours, but its lines begin at the right: that takes two boxes.
  return plainView({role, style: [rules, {alignItems: 'flex-start'}]}, drawCellText(cell));
}
