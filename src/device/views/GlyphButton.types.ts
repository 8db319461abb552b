import type {ReactElement} from 'react';

export const GLYPH_BUTTON_SIZE = 36;

export interface GlyphButtonProps {
  label: string;
  /** For a button that keeps what it was pressed for. */
  isOn?: boolean;
  /** Behind the glyph while the button is pressed or pointed at. */
  activeColor: string;
  onPress: () => void;
  /** The glyph. It must be the same for all buttons of one label, state and active colour. */
  children: ReactElement;
}
