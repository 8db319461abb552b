import {useState, type CSSProperties, type KeyboardEvent, type MouseEvent} from 'react';
import {addStyleRules} from './addStyleRules.web';
import {copiedGlyph} from './copiedGlyph.web';
import {GLYPH_BUTTON_SIZE, type GlyphButtonsProps} from './GlyphButtons.types';

/** How far beyond its drawn edge a button can be pressed. */
const REACH = 4;

addStyleRules(`
.glyph-buttons { display: contents; }
.glyph-button {
  display: flex; flex: none; align-items: center; justify-content: center;
  box-sizing: content-box; width: ${GLYPH_BUTTON_SIZE}px; height: ${GLYPH_BUTTON_SIZE}px; padding: 0;
  margin: -${REACH}px; border: ${REACH}px solid transparent; border-radius: ${8 + REACH}px;
  outline-offset: -${2 + REACH}px; background: none center no-repeat padding-box; cursor: pointer; touch-action: manipulation;
  forced-color-adjust: none;
}
.glyph-button:active { background-color: var(--active); }
@media (hover: hover) { .glyph-button:hover { background-color: var(--active); } }`);

/** A row that can be pressed itself must not take the button's press for its own. */
function keepPressingKeys(event: KeyboardEvent): void {
  if (event.key === 'Enter' || event.key === ' ') event.stopPropagation();
}

const buttonsIn = (box: Element) => [...box.querySelectorAll('button')];

/** Switching a button on draws all buttons of its box anew. The keyboard's focus goes to the one in the old place. */
function keepFocusAt(place: number, box: Element): void {
  const watcher = new MutationObserver(() => {
    watcher.disconnect();
    if (document.activeElement === document.body) buttonsIn(box)[place]?.focus({preventScroll: true});
  });
  watcher.observe(box, {childList: true, attributes: true, subtree: true});
}

/** Loaded glyphs by their sources. While they are held here, the browser keeps them ready to be drawn. */
const pictures = new Map<string, HTMLImageElement>();

async function paintGlyph(glyph: Element): Promise<void> {
  const source = `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(glyph))}`;
  let picture = pictures.get(source);
  if (!picture) {
    picture = Object.assign(new Image(), {src: source, className: `glyph-${pictures.size}`});
    pictures.set(source, picture);
    addStyleRules(`.${picture.className} { background-image: url("${source}"); }`);
  }
  glyph.parentElement!.classList.add(picture.className);
  glyph.remove();
  await picture.decode();
}

/**
 * The same buttons with pictures for glyphs: a third of the elements, which the browser would style, lay out and
 * paint for every row. They are used once they are loaded, or they would show a moment late.
 */
async function paintGlyphs(drawn: Node): Promise<Node> {
  const painted = drawn.cloneNode(true) as Element;
  await Promise.all([...painted.querySelectorAll('svg')].map(paintGlyph));
  return painted;
}

const DrawnButtons = ({buttons, activeColor}: GlyphButtonsProps) => (
  <span className="glyph-buttons" style={{'--active': activeColor} as CSSProperties}>
    {buttons.map(({label, isOn, Glyph, look}) => (
      <button key={label} type="button" className="glyph-button" aria-label={label} aria-pressed={isOn}>
        <Glyph {...look} />
      </button>
    ))}
  </span>
);

/**
 * The small buttons that every row of a long list has, before anything else in their box. The toolkit's pressables
 * and vector glyphs would be most of what such a row costs: here the browser does the pressing, and all but the
 * first row of each look are copies.
 */
export function GlyphButtons({buttons, activeColor}: GlyphButtonsProps) {
  const look = [activeColor, ...buttons.map(({label, isOn}) => `${label} ${isOn}`)].join();
  const draw = () => ({
    look,
    content: copiedGlyph(look, <DrawnButtons buttons={buttons} activeColor={activeColor} />, paintGlyphs),
  });
  // The row that was the first of its look keeps what it has drawn.
  const [drawn, setDrawn] = useState(draw);
  if (drawn.look !== look) setDrawn(draw);

  function press(event: MouseEvent): void {
    const box = event.currentTarget;
    const place = buttonsIn(box).findIndex(button => button.contains(event.target as Node));
    const button = buttons[place];
    if (!button) return;
    event.stopPropagation();
    if (button.isOn !== undefined) keepFocusAt(place, box);
    button.onPress();
  }

  return <span className="glyph-buttons" onClick={press} onKeyDown={keepPressingKeys} {...drawn.content} />;
}
