import type {Locator, Page} from '@playwright/test';

/**
 * Milliseconds from the press to the first frame with this text. A mouse lets the page draw whatever it comes to
 * rest on, which is a part of the press too: a phone is measured with `isFinger`.
 */
export async function timePress(
  page: Page,
  pressed: Locator,
  text: string,
  {isFinger = false} = {},
): Promise<number> {
  const shown = page.evaluate(
    wanted =>
      new Promise<number>(resolve => {
        let pressedAt = Infinity;
        addEventListener('pointerdown', ({timeStamp}) => (pressedAt = timeStamp), {
          capture: true,
          once: true,
        });
        const watcher = new MutationObserver(changes => {
          const isThere = changes.some(({addedNodes}) =>
            [...addedNodes].some(node => node.textContent?.includes(wanted)),
          );
          if (!isThere || pressedAt === Infinity) return;
          watcher.disconnect();
          // A frame's own work comes before its paint, so the next message after it finds the text painted.
          requestAnimationFrame(() => {
            const {port1, port2} = new MessageChannel();
            port1.onmessage = () => resolve(performance.now() - pressedAt);
            port2.postMessage(null);
          });
        });
        watcher.observe(document.body, {childList: true, subtree: true});
      }),
    text,
  );
  await (isFinger ? pressed.tap() : pressed.click());
  return shown;
}

/** A phone has no pointer that rests on its screen. Under one, every frame would be searched for what it points at. */
export const liftPointer = (page: Page): Promise<void> => page.mouse.move(-1, -1);

/** The tallest scroller on the screen, which is the list in front. */
const LIST = `[...document.querySelectorAll('div')]
  .filter(box => box.clientHeight > 300 && /auto|scroll/.test(getComputedStyle(box).overflowY) && box.checkVisibility())
  .sort((one, other) => other.scrollHeight - one.scrollHeight)[0]`;

/** Rows of the list in front that are in the page, seen or not. */
export const mountedRows = (page: Page): Promise<number> =>
  page.evaluate(`[...${LIST}.firstElementChild.children].filter(row => row.childElementCount > 0).length`);

/** The list in front may have opened where it was left. */
export async function scrollToTop(page: Page): Promise<void> {
  await page.evaluate(`${LIST}.scrollTop = 0`);
  await page.waitForTimeout(500);
}

/** Scrolls the list in front as far as a finger would in many strokes. */
export async function scrollOn(page: Page, distance: number): Promise<void> {
  for (let scrolled = 0; scrolled < distance; scrolled += 600) {
    // A list of messages goes on upwards.
    await page.evaluate(
      `{const list = ${LIST}; list.scrollTop += list.dataset.testid === 'message-list' ? -600 : 600}`,
    );
    await page.waitForTimeout(40);
  }
  await page.waitForTimeout(500);
}
