import type {CSSProperties, KeyboardEvent} from 'react';
import {addStyleRules} from './addStyleRules.web';
import {GLYPH_BUTTON_SIZE, type GlyphButtonProps} from './GlyphButton.types';

/** So far beyond what is seen of it a button can be pressed. */
const REACH = 4;

addStyleRules(`
.glyph-button {
  display: flex; flex: none; align-items: center; justify-content: center;
  box-sizing: content-box; width: ${GLYPH_BUTTON_SIZE}px; height: ${GLYPH_BUTTON_SIZE}px; padding: 0;
  margin: -${REACH}px; border: ${REACH}px solid transparent; border-radius: ${8 + REACH}px;
  outline-offset: -${2 + REACH}px; background: none padding-box; cursor: pointer; touch-action: manipulation;
}
.glyph-button:active { background-color: var(--active); }
@media (hover: hover) { .glyph-button:hover { background-color: var(--active); } }`);

type ButtonRef = (button: HTMLButtonElement | null) => void;

/** For each look that has been drawn: what puts a copy of its glyph into a button. */
const copiers = new Map<string, ButtonRef>();

const keepGlyphAs =
  (look: string): ButtonRef =>
  button => {
    if (!button) return;
    // The copy for the button's look before this one.
    if (button.childNodes.length > 1) button.firstChild!.remove();
    const glyph = button.firstChild!.cloneNode(true);
    copiers.set(look, other => other?.replaceChildren(glyph.cloneNode(true)));
  };

/** A row that can be pressed itself must not take the button's press for its own. */
function keepPressingKeys(event: KeyboardEvent): void {
  if (event.key === 'Enter' || event.key === ' ') event.stopPropagation();
}

/**
 * A small button of which every row of a long list has several. The toolkit's pressable and a vector glyph would
 * be most of what such a row costs: here the browser does the pressing, and a glyph is drawn once and then copied.
 */
export function GlyphButton({label, isOn, activeColor, onPress, children}: GlyphButtonProps) {
  const look = `${label} ${isOn} ${activeColor}`;
  const copyGlyph = copiers.get(look);
  return (
    <button
      ref={copyGlyph ?? keepGlyphAs(look)}
      type="button"
      className="glyph-button"
      aria-label={label}
      aria-pressed={isOn}
      style={{'--active': activeColor} as CSSProperties}
      onKeyDown={keepPressingKeys}
      onClick={event => {
        event.stopPropagation();
        onPress();
      }}
    >
      {!copyGlyph && children}
    </button>
  );
}
