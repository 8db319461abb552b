/**
 * Stands in for the toolkit's own list, of which the oldest browsers that we serve need no more than this. Every
 * style is looked up in it.
 */
const PREFIXES = ['Webkit'];

export default {
  plugins: [],
  prefixMap: Object.fromEntries(
    [
      'userSelect',
      'backdropFilter',
      'boxDecorationBreak',
      'hyphens',
      'textSizeAdjust',
      'mask',
      'maskImage',
      'maskPosition',
      'maskRepeat',
      'maskSize',
    ].map(property => [property, PREFIXES]),
  ),
};
