import {setTimeout as pause} from 'node:timers/promises';
import type {Visitor} from './visitor.ts';

const PATIENCE_MS = 15_000;

/** Runs in the page: where the last thing of this name stands that can be seen and reached, if there is one. "买…" stands for all that begins so. */
function spotOf(name: string, selector: string): {x: number; y: number} | null {
  const nameOf = (element: Element) =>
    (
      element.getAttribute('aria-label') ??
      element.getAttribute('placeholder') ??
      element.textContent ??
      ''
    ).trim();
  const isClear = (element: Element | null): boolean =>
    !element || (getComputedStyle(element).opacity !== '0' && isClear(element.parentElement));
  for (const element of [...document.querySelectorAll(selector)].reverse()) {
    const own = nameOf(element);
    if (name.endsWith('…') ? !own.startsWith(name.slice(0, -1)) : own !== name) continue;
    const {left, top, width, height} = element.getBoundingClientRect();
    if (width === 0 || height === 0) continue;
    const x = left + width / 2;
    const y = top + height / 2;
    const hit = document.elementFromPoint(x, y);
    if (hit && (element.contains(hit) || hit.contains(element)) && isClear(element)) return {x, y};
  }
  return null;
}

/** Runs in the page: whether a text that holds these words stands inside the window. */
export function isShown(words: string): boolean {
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const {textContent, parentElement} = texts.currentNode;
    if (!textContent?.includes(words) || !parentElement) continue;
    const {width, height, right, bottom, left, top} = parentElement.getBoundingClientRect();
    const isInWindow = right > 0 && bottom > 0 && left < innerWidth && top < innerHeight;
    if (width > 0 && height > 0 && isInWindow) return true;
  }
  return false;
}

const PRESSABLE = 'button, a, input, textarea, [role], [tabindex], label, div[dir], span';

/** What a person does and sees, in any engine. */
export function handsOf(visitor: Visitor) {
  async function until<Answer>(what: string, look: () => Promise<Answer>): Promise<NonNullable<Answer>> {
    for (const start = Date.now(); ; await pause(100)) {
      const answer = await look();
      if (answer) return answer;
      if (Date.now() - start > PATIENCE_MS) throw new Error(`Not to be seen: ${what}`);
    }
  }

  const see = (text: string) => until(text, () => visitor.ask(isShown, text));

  async function placeOf(name: string, selector = PRESSABLE) {
    let before = '';
    // What still moves would not be there any more.
    return until(name, async () => {
      const spot = await visitor.ask(spotOf, name, selector);
      const isAtRest = JSON.stringify(spot) === before;
      before = JSON.stringify(spot);
      return isAtRest ? spot : null;
    });
  }

  return {
    until,
    see,
    async press(name: string, selector?: string) {
      const {x, y} = await placeOf(name, selector);
      await visitor.press(x, y);
    },
    /** Pulls a row to the left, by its end. */
    async swipe(name: string) {
      const {x, y} = await placeOf(name);
      await visitor.press(x + 120, y, x - 80);
    },
    /** Nothing stands out at the side, and nothing has failed. */
    findFaults: () =>
      visitor.ask(() => {
        const {scrollWidth} = document.documentElement;
        const overflow = scrollWidth > innerWidth ? [`${scrollWidth} px in a window of ${innerWidth}`] : [];
        return [...overflow, ...(globalThis as unknown as {problems: string[]}).problems];
      }),
  };
}

/** Run before the app, this keeps what goes wrong in the page. */
export const KEEP_PROBLEMS = `
  globalThis.problems = [];
  addEventListener('error', event => problems.push(String(event.error ?? event.message)));
  addEventListener('unhandledrejection', event => problems.push('rejected: ' + event.reason));`;
