import type {CSSProperties, KeyboardEvent} from 'react';
import {addStyleRules} from './addStyleRules.web';
import {GLYPH_BUTTON_SIZE, type GlyphButtonProps} from './GlyphButton.types';

/** So far beyond what is seen of it a button can be pressed. */
const REACH = 4;

addStyleRules(`
.glyph-button {
  display: flex; flex: none; align-items: center; justify-content: center;
  box-sizing: content-box; width: ${GLYPH_BUTTON_SIZE}px; height: ${GLYPH_BUTTON_SIZE}px; padding: 0;
  margin: -${REACH}px; border: ${REACH}px solid transparent; border-radius: ${8 + REACH}px; outline-offset: -${2 + REACH}px;
  background: center no-repeat padding-box; cursor: pointer; touch-action: manipulation;
}
.glyph-button:active { background-color: var(--active); }
@media (hover: hover) { .glyph-button:hover { background-color: var(--active); } }`);

/** The classes that show a glyph which has been drawn before, by its look. */
const glyphClasses = new Map<string, string>();

function keepGlyph(look: string, activeColor: string, glyph: Element): void {
  if (glyphClasses.has(look)) return;
  const name = `glyph-${glyphClasses.size}`;
  const picture = encodeURIComponent(new XMLSerializer().serializeToString(glyph));
  addStyleRules(
    `.${name} { --active: ${activeColor}; background-image: url("data:image/svg+xml,${picture}"); }`,
  );
  glyphClasses.set(look, name);
}

/** A row that can be pressed itself must not take the button's press for its own. */
function keepKeyToItself(event: KeyboardEvent): void {
  if (event.key === 'Enter' || event.key === ' ') event.stopPropagation();
}

/**
 * A small button of which every row of a long list has several. The toolkit's pressable and a vector glyph would
 * be most of what such a row costs: here the browser does the pressing, and a glyph that has been drawn once is
 * the background of all later buttons.
 */
export function GlyphButton({label, isOn, activeColor, onPress, children}: GlyphButtonProps) {
  const look = `${label} ${isOn} ${activeColor}`;
  const known = glyphClasses.get(look);
  return (
    <button
      type="button"
      className={`glyph-button ${known ?? ''}`}
      {...(!known && {
        ref: button =>
          void (button?.firstElementChild && keepGlyph(look, activeColor, button.firstElementChild)),
        style: {'--active': activeColor} as CSSProperties,
      })}
      aria-label={label}
      aria-pressed={isOn}
      onKeyDown={keepKeyToItself}
      onClick={event => {
        event.stopPropagation();
        onPress();
      }}
    >
      {!known && children}
    </button>
  );
}
