import type {ReactElement} from 'react';

export interface RepeatedGlyphProps {
  /** Names the glyph with all that may differ about it while the app runs, such as its colour. */
  look: string;
  children: ReactElement;
}

/** A glyph that many rows of a long list show. */
export const RepeatedGlyph = ({children}: RepeatedGlyphProps): ReactElement => children;
