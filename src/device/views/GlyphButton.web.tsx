import type {CSSProperties, KeyboardEvent} from 'react';
import {addStyleRules} from './addStyleRules.web';
import {copiedGlyph} from './copiedGlyph.web';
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

/** A row that can be pressed itself must not take the button's press for its own. */
function keepPressingKeys(event: KeyboardEvent): void {
  if (event.key === 'Enter' || event.key === ' ') event.stopPropagation();
}

/**
 * A small button of which every row of a long list has several. The toolkit's pressable and a vector glyph would
 * be most of what such a row costs: here the browser does the pressing, and the glyph is a copy.
 */
export function GlyphButton({label, isOn, activeColor, onPress, children}: GlyphButtonProps) {
  return (
    <button
      {...copiedGlyph(`${label} ${isOn} ${activeColor}`, children)}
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
    />
  );
}
