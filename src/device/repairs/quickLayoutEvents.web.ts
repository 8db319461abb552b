import {UIManager} from 'react-native';

type Answer = (x: number, y: number, width: number, height: number, left: number, top: number) => void;

/** Where an element begins inside its parent. */
function placeInParent(element: HTMLElement, parent: HTMLElement): [x: number, y: number] {
  const {offsetLeft, offsetTop, offsetParent} = element;
  return offsetParent === parent
    ? [offsetLeft + parent.clientLeft - parent.scrollLeft, offsetTop + parent.clientTop - parent.scrollTop]
    : [offsetLeft - parent.offsetLeft, offsetTop - parent.offsetTop];
}

function measure(element: HTMLElement | null, answer: Answer): void {
  if (!element) return;
  // Never at once: callers rely on the answer coming later, as it does on a phone.
  setTimeout(() => {
    const parent = element.parentElement;
    if (!parent || !element.isConnected) return;
    const {left, top} = element.getBoundingClientRect();
    answer(...placeInParent(element, parent), element.offsetWidth, element.offsetHeight, left, top);
  }, 0);
}

/**
 * In a browser the toolkit finds an element's place by way of all elements around it, with some 500 questions to
 * the page for each layout event. A growing answer raises several of these with every piece of text.
 */
export function makeLayoutEventsQuick(): void {
  Object.assign(UIManager, {measure});
}
