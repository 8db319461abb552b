import {addStyleRules} from '../views/addStyleRules.web';

// The navigator offers no option for this, so its screens are known by what it writes on them.
const RULE = `[aria-hidden='true'][style*='display: none'] {
  display: flex !important;
  visibility: hidden;
  content-visibility: hidden;
}`;

/**
 * A stack takes the screens under the top one out of the page's layout. A list there then hears that it and all
 * its rows have no height, and from its last scroll event, which comes late, that it stands at its start: it
 * comes back with the wrong rows drawn. Hidden this way it keeps its measures, and still costs no layout.
 */
export function keepCoveredScreensInPlace(): void {
  addStyleRules(RULE);
}
