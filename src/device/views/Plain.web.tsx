/**
 * The toolkit's view and text run some ten hooks each, and each is a layer for the browser to sort and paint. A
 * row of a chat or a page of an answer needs none of that: here they are bare elements with the toolkit's styles.
 */
import {
  createElement,
  isValidElement,
  type CSSProperties,
  type KeyboardEvent,
  type MouseEvent,
  type PropsWithChildren,
  type ReactElement,
  type ReactNode,
  type Ref,
} from 'react';
import {StyleSheet} from 'react-native';
import {addStyleRules} from './addStyleRules.web';
import {
  PRESSED_OPACITY,
  type PlainSpanProps,
  type PlainSurfaceProps,
  type PlainTextProps,
  type PlainViewProps,
} from './Plain.types';

// Within `:where` a rule weighs nothing, so every style that is given goes before it. Fonts of Chinese are named: for
// letters that no named font has, a browser searches all of the system's, again and again while a text grows.
addStyleRules(`
:where(.plain-view) {
  display: flex; flex-direction: column; flex-shrink: 0; align-content: flex-start;
  box-sizing: border-box; min-width: 0; min-height: 0; border: 0 solid;
}
:where(.plain-text) {
  font: 14px -apple-system, BlinkMacSystemFont, 'Segoe UI', Roboto, Helvetica, Arial,
    'PingFang SC', 'Microsoft YaHei', 'Noto Sans SC', 'Noto Sans CJK SC', sans-serif;
  box-sizing: border-box; border: 0 solid; color: black; text-align: start; unicode-bidi: plaintext;
  white-space: pre-wrap; overflow-wrap: break-word;
}
:where(.plain-text.runs-to-right) { unicode-bidi: normal; }
.plain-span[role='link'], .plain-view[role='checkbox'] { cursor: pointer; touch-action: manipulation; }
.plain-view[role='checkbox']:active { opacity: ${PRESSED_OPACITY}; }
@media (hover: hover) { .plain-view[role='checkbox']:hover { opacity: ${PRESSED_OPACITY}; } }`);

/** In a browser the toolkit's style sheet is also the function that turns styles into class names. */
const compile = StyleSheet as unknown as (styles: unknown[]) => [string, CSSProperties | null];

interface Look {
  className: string;
  style: CSSProperties | undefined;
}

/** Gives the function that works out the look of one kind of element, once for each style. */
function lookOf(kind: string): (style: unknown) => Look {
  const known = new WeakMap<object, Look>();
  const bare = {className: kind, style: undefined};
  return style => {
    if (!style) return bare;
    let look = known.get(style);
    if (!look) {
      const [classes, inline] = compile([style]);
      look = {className: `${kind} ${classes}`, style: inline ?? undefined};
      // A list of styles is made anew with every drawing, and would never be found again.
      if (!Array.isArray(style)) known.set(style, look);
    }
    return look;
  };
}

const viewLook = lookOf('plain-view');
const textLook = lookOf('plain-text');
const rightwardTextLook = lookOf('plain-text runs-to-right');
const spanLook = lookOf('plain-span');

/** The letters and marks of Hebrew, Arabic and the other scripts that run to the left. */
const LEFTWARD = /[\u0590-\u08ff\u200f\ufb1d-\ufdff\ufe70-\ufeff\ud802\ud803\ud83a\ud83b]/;

/**
 * Texts that run to the right are marked: to find that out for each line takes a browser as long as the rest of its
 * layout.
 */
function runsToRight(text: ReactNode): boolean {
  if (typeof text === 'string') return !LEFTWARD.test(text);
  if (Array.isArray(text)) return text.every(runsToRight);
  return !isValidElement<PropsWithChildren>(text) || runsToRight(text.props.children);
}

/** A hand that only clicks moves the mouse no further than this. */
const STEADY_HAND = 3;
let lastDown = {x: 0, y: 0};
document.addEventListener('mousedown', ({clientX, clientY}) => (lastDown = {x: clientX, y: clientY}), true);

/** Marking text ends with a click too. Text that was marked before is still marked during a click on it. */
const hasMarkedText = ({detail, shiftKey, clientX, clientY}: MouseEvent) =>
  detail === 1 &&
  getSelection()?.isCollapsed === false &&
  (shiftKey || Math.hypot(clientX - lastDown.x, clientY - lastDown.y) > STEADY_HAND);

/** What lies around the pressed element must not take the press for its own. */
const pressing = (onPress: () => void) => (event: MouseEvent) => {
  // React also hands up what happens in the dialogs that an element has opened.
  if (!event.currentTarget.contains(event.target as Node)) return;
  event.stopPropagation();
  if (!hasMarkedText(event)) onPress();
};

export const plainView = ({style, role, ref}: PlainViewProps, ...children: ReactNode[]) =>
  createElement('div', {...viewLook(style), role, ref: ref as Ref<HTMLDivElement>}, ...children);

export const plainText = ({style, role, level, ref}: PlainTextProps, ...children: ReactNode[]) =>
  createElement(
    'div',
    {
      ...(runsToRight(children) ? rightwardTextLook : textLook)(style),
      role,
      ...(level && {role: 'heading', 'aria-level': level}),
      ref: ref as Ref<HTMLDivElement>,
    },
    ...children,
  );

export const plainSpan = ({style, onPress}: PlainSpanProps, ...children: ReactNode[]) =>
  createElement(
    'span',
    {...spanLook(style), ...(onPress && {role: 'link', tabIndex: 0, onClick: pressing(onPress)})},
    ...children,
  );

export const PlainView = (view: PlainViewProps) => plainView(view, view.children);
export const PlainText = (text: PlainTextProps) => plainText(text, text.children);

export function plainSurface(
  {style, choice, onPress}: PlainSurfaceProps,
  ...children: ReactNode[]
): ReactElement {
  const checkBox = choice && {
    role: 'checkbox',
    'aria-label': choice.label,
    'aria-checked': choice.isChecked,
    onKeyDown: ({key, target, currentTarget}: KeyboardEvent) => {
      if (key === 'Enter' && target === currentTarget) onPress();
    },
  };
  return createElement(
    'div',
    {...viewLook(style), ...checkBox, tabIndex: choice && 0, onClick: pressing(onPress)},
    ...children,
  );
}
