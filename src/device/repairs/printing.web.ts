import {addStyleRules} from '../views/addStyleRules.web';

export const printedWhole: object = {dataSet: {printed: ''}};

const VIEWS = 'to-print';

// The app fills the window and scrolls inside it, so a browser would print what is in sight and no more.
const RULES = `@media print {
  .${VIEWS} {
    display: block !important; position: static !important; overflow: visible !important; transform: none !important;
    width: auto !important; max-width: none !important; height: auto !important; min-height: 0 !important;
    max-height: none !important; border: 0 !important; background: none !important;
    contain: none !important;
  }
  .${VIEWS}:not([data-printed]) > :not(.${VIEWS}) { display: none !important; }
  [data-printed] * { content-visibility: visible !important; }
  [data-printed] :is([data-on-paper], img, svg, [role=row]) { break-inside: avoid; }
  [data-printed] [role=heading] { break-after: avoid; }
  [data-printed] :is([role=radiogroup], .glyph-buttons) { display: none; }
  [data-printed] :has(> [role=radiogroup]) { break-inside: avoid; }
}`;

/** The newest lies on top, or in the panel that was opened beside the others. */
export const findOpenText = (): HTMLElement | undefined =>
  [...document.querySelectorAll<HTMLElement>('[data-printed]')]
    .filter(text => text.clientHeight > 0 && !text.closest('[inert], [aria-hidden=true]'))
    .at(-1);

export function printWholeTexts(): void {
  addStyleRules(RULES);
  window.addEventListener('beforeprint', () => {
    let view = findOpenText();
    for (; view; view = view.parentElement ?? undefined) view.classList.add(VIEWS);
  });
  window.addEventListener('afterprint', () => {
    for (const view of document.querySelectorAll(`.${VIEWS}`)) view.classList.remove(VIEWS);
  });
}
