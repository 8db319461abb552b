import {
  cloneElement,
  memo,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type CSSProperties,
  type ReactNode,
} from 'react';
import {flushSync} from 'react-dom';
import {createListScroller} from './listScroller.web';
import type {MessageListProps} from './MessageList.types';
import {PullControl} from '../PullControl.web';
import {addStyleRules} from '../views/addStyleRules.web';
import {createSections, type RowSection} from './rowSections';
import {followRows} from './rowWindow';

/**
 * A conversation, its newest row at the bottom. It keeps to its end, or else to what is being read.
 *
 * The toolkit's list turns itself upside down for that, and with it the wheel, the keys and the order of copied
 * text. Here the rows stand in the order in which they are read, and only the scroller counts from the bottom.
 * Empty room stands for the rows that are far from the view.
 */
export function MessageList<Row>({
  rows,
  keyOf,
  renderRow,
  firstRows = 3,
  header,
  spaceAbove = 0,
  spaceBelow = 0,
  isWide = false,
  scrollEnabled = true,
  isHeld = false,
  onAtEndChange,
  onReachOldest,
  onPullAtOldest,
  ref,
}: MessageListProps<Row>) {
  const scrollerRef = useRef<HTMLDivElement>(null);
  const rowsRef = useRef<HTMLDivElement>(null);
  const keys = useMemo<readonly string[]>(() => rows.map(keyOf), [rows, keyOf]);
  const [shown, setShown] = useState({keys, drawn: {from: 0, to: Math.min(firstRows, keys.length)}});
  // Keys and rows are set together. Rows may be built ahead in the background, and an updater that runs there
  // would pair them with the keys of before the last change.
  const [scrolling] = useState(() => createListScroller((keys, drawn) => setShown({keys, drawn})));
  const [sectionsOf] = useState(createSections);
  const drawn = shown.keys === keys ? shown.drawn : followRows(shown.drawn, shown.keys, keys);
  if (shown.keys !== keys) setShown({keys, drawn});

  useLayoutEffect(() => {
    const rowsBox = rowsRef.current!;
    const stack = rowsBox.parentElement!;
    const boxes = {scroller: scrollerRef.current!, frame: stack.parentElement!, stack, rowsBox};
    scrolling.settle({boxes, keys, drawn, spaceBelow, isHeld, onAtEndChange, onReachOldest});
  });
  useLayoutEffect(() => scrolling.start(), [scrolling]);
  useImperativeHandle(ref, () => scrolling, [scrolling]);
  useEffect(() => {
    // A browser prints what stands there as soon as this has ended.
    const drawAll = () => flushSync(() => setShown({keys, drawn: {from: 0, to: keys.length}}));
    window.addEventListener('beforeprint', drawAll);
    return () => window.removeEventListener('beforeprint', drawAll);
  }, [keys]);

  const list = (
    <div
      ref={scrollerRef}
      data-testid="message-list"
      data-printed=""
      style={{
        ...SCROLLER,
        ...(isWide ? WITH_BAR : WITHOUT_BAR),
        overflowY: scrollEnabled ? 'auto' : 'hidden',
      }}
    >
      <div style={FRAME}>
        <div style={STACK} tabIndex={-1}>
          <div style={{paddingTop: spaceAbove}}>{header}</div>
          <div style={{height: scrolling.roomFor(keys, drawn.to, keys.length)}} />
          <div ref={rowsRef} className="message-rows" data-testid="message-rows">
            {sectionsOf(keys, drawn).map(({name, from, to}) => (
              <Section key={name} rows={rows} keys={keys} from={from} to={to} renderRow={renderRow} />
            ))}
          </div>
          <div style={{height: scrolling.roomFor(keys, 0, drawn.from) + spaceBelow}} />
        </div>
      </div>
    </div>
  );
  if (!onPullAtOldest) return list;
  // Never "refreshing": the header shows what the pull has started.
  return (
    <PullControl refreshing={false} onRefresh={onPullAtOldest} color="#9ca3af">
      {list}
    </PullControl>
  );
}

type SectionProps<Row> = Pick<MessageListProps<Row>, 'rows' | 'renderRow'> &
  Omit<RowSection, 'name'> & {keys: readonly string[]};

/** `renderRow` gives memoised rows, so none needs a component around it to be passed by while it has no news. */
function PlainSection<Row>({rows, keys, from, to, renderRow}: SectionProps<Row>): ReactNode {
  const drawnRows = [];
  for (let place = to - 1; place >= from; place--) {
    drawnRows.push(cloneElement(renderRow(rows[place]!, place), {key: keys[place]}));
  }
  return drawnRows;
}
const Section = memo(PlainSection) as typeof PlainSection;

const SCROLLER: CSSProperties = {
  display: 'flex',
  flexDirection: 'column-reverse',
  flex: '1 1 0',
  minHeight: 0,
  overflowX: 'hidden',
  overflowAnchor: 'none',
  overscrollBehaviorY: 'contain',
  // What happens inside is no reason to lay out the page around it.
  contain: 'strict',
};
// The bar's room is kept on both sides: the rows stay in the middle, also when a chat outgrows the view.
const WITH_BAR: CSSProperties = {scrollbarWidth: 'thin', scrollbarGutter: 'stable both-edges'};
const WITHOUT_BAR: CSSProperties = {scrollbarWidth: 'none'};
const FRAME: CSSProperties = {
  display: 'flex',
  flexDirection: 'column',
  justifyContent: 'flex-end',
  flex: 'none',
  minHeight: '100%',
  overflow: 'clip',
};
// A conversation too short to fill the view stands at its top.
const STACK: CSSProperties = {flex: '1 0 auto', outline: 'none'};

// A row that is painted for itself is not painted again when others come or go. Shadows still reach beyond it.
addStyleRules(`
@supports (overflow-clip-margin: 0px) { .message-rows > * { contain: paint; overflow-clip-margin: 32px; } }`);
