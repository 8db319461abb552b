import type {ReactElement} from 'react';
import {addStyleRules} from './addStyleRules.web';
import {copiedGlyph} from './copiedGlyph.web';
import type {RepeatedGlyphProps} from './RepeatedGlyph';

addStyleRules('.repeated-glyph { display: contents; }');

export const RepeatedGlyph = ({look, children}: RepeatedGlyphProps): ReactElement => (
  <span className="repeated-glyph" {...copiedGlyph(look, children)} />
);
