import type {ReactElement} from 'react';

type BoxRef = (box: HTMLElement | null) => void;

/** By look: what puts a copy of its glyph into another box, once one was drawn. */
const copiers = new Map<string, BoxRef>();

/** Makes something simpler of the same look, if it can. */
type Lighten = (glyph: Node) => Promise<Node>;

const keepGlyphAs =
  (look: string, lighten: Lighten | undefined): BoxRef =>
  box => {
    if (!box) return;
    // The glyph of the look that the box had before goes.
    if (box.childNodes.length > 1) box.firstChild!.remove();
    const copyFrom = (glyph: Node) =>
      void copiers.set(look, other => other?.replaceChildren(glyph.cloneNode(true)));
    const glyph = box.firstChild!.cloneNode(true);
    copyFrom(glyph);
    void lighten?.(glyph).then(copyFrom, () => undefined);
  };

/**
 * The properties for an element that holds a vector glyph and nothing else. Building one takes a dozen components,
 * so the first of each look is drawn, and the others are copies of it.
 */
export function copiedGlyph(
  look: string,
  glyph: ReactElement,
  lighten?: Lighten,
): {ref: BoxRef; children?: ReactElement} {
  const copy = copiers.get(look);
  return copy ? {ref: copy} : {ref: keepGlyphAs(look, lighten), children: glyph};
}
