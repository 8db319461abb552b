import type {ComponentType} from 'react';

export const GLYPH_BUTTON_SIZE = 36;

interface GlyphLook {
  size: number;
  color: string;
  fill?: string;
  strokeWidth?: number;
}

export interface GlyphButton {
  label: string;
  /** For a button that keeps what it was pressed for. */
  isOn?: boolean;
  Glyph: ComponentType<GlyphLook>;
  /** It must be the same for all buttons of one label, state and active colour. */
  look: GlyphLook;
  onPress: () => void;
}

export interface GlyphButtonsProps {
  buttons: readonly GlyphButton[];
  /** Behind the glyph while its button is pressed or pointed at. */
  activeColor: string;
}
