import type {Locator, Page} from '@playwright/test';
import {VISITS, WAY_IN, type Name, type Step} from '../../src/testing/phoneScreens.ts';
import {layInbox, type StandIn} from '../inbox/standIn.ts';
import {expect, test} from '../phone.ts';

/** A status bar with a camera in it, and the three buttons of the system's navigation. */
const BARS = {top: 36, bottom: 48};

/** Screens behind the one in front stay in the page. */
const IN_FRONT = 'xpath=//*[not(ancestor-or-self::*[@aria-hidden="true"])]';

function find(page: Page, name: Name) {
  const exact = {exact: true};
  return page
    .getByLabel(name, exact)
    .or(page.getByPlaceholder(name, exact))
    .or(page.getByText(name, exact))
    .and(page.locator(IN_FRONT))
    .filter({visible: true})
    .first();
}

/** Runs in the page: scrolls every list to its end, then names what can be read or pressed under a bar. */
function findUnderBars({top, bottom}: typeof BARS): string[] {
  for (const list of document.querySelectorAll('div')) {
    const {overflowY, transform} = getComputedStyle(list);
    if (!/auto|scroll/.test(overflowY)) continue;
    list.dataset.scrolledFrom ??= String(list.scrollTop);
    const isUpsideDown = new DOMMatrix(transform).d < 0;
    list.scrollTop = isUpsideDown ? 0 : list.scrollHeight;
  }
  const strips = [
    [0, top],
    [innerHeight - bottom, innerHeight],
  ] as const;
  const isUnderBar = (element: Element) => {
    const box = element.getBoundingClientRect();
    // What lies beside a sheet closes it, up to the screen's edges.
    if (box.height > innerHeight / 2 && !element.textContent) return false;
    return strips.some(([from, to]) => {
      const [upper, lower] = [Math.max(from, box.top), Math.min(to, box.bottom)];
      const onTop = document.elementFromPoint(box.left + box.width / 2, (upper + lower) / 2);
      return lower - upper > 1 && element.contains(onTop);
    });
  };
  return [
    ...document.querySelectorAll('[dir="auto"], [role="button"], [role="tab"], button, input, textarea'),
  ]
    .filter(isUnderBar)
    .map(element => element.ariaLabel || element.textContent.slice(0, 40) || element.outerHTML.slice(0, 200));
}

async function expectClearOfBars(page: Page, place: Name) {
  await expect.poll(() => page.evaluate(findUnderBars, BARS), {message: `at ${place}`}).toEqual([]);
  // The next step may want a row that a long list has dropped meanwhile.
  await page.locator('[data-scrolled-from]').evaluateAll(lists => {
    for (const list of lists) {
      list.scrollTop = Number(list.dataset.scrolledFrom);
      delete list.dataset.scrolledFrom;
    }
  });
}

interface Fiber {
  return: Fiber;
  memoizedProps?: {navigation?: {navigate(name: string, params: undefined, options: object): void}};
}

/** Runs in the page: moves by the navigator's handle that React has given to the screen around the element. */
function openRoute(element: Element, name: string) {
  const fiberOf = (node: Element): Fiber =>
    Object.entries(node).find(([key]) => key.startsWith('__reactFiber'))?.[1] ?? fiberOf(node.parentElement!);
  let around = fiberOf(element);
  while (!around.memoizedProps?.navigation) around = around.return;
  around.memoizedProps.navigation.navigate(name, undefined, {pop: true});
}

/** A sheet that still slides in carries its frame away from under the press. */
async function pressAtRest(pressed: Locator) {
  let before = '';
  const isAtRest = async () => {
    const place = JSON.stringify(await pressed.boundingBox());
    const hasStayed = place === before;
    before = place;
    return hasStayed;
  };
  await expect.poll(isAtRest, {intervals: [100]}).toBe(true);
  await pressed.click();
}

async function take(page: Page, inbox: StandIn, step: Step, before?: Step) {
  if ('press' in step) await find(page, step.press).click();
  else if ('type' in step) await find(page, step.into).fill(step.type);
  else if ('open' in step) await find(page, before!.shows).evaluate(openRoute, step.open);
  else if ('back' in step) await page.goBack();
  else await pressAtRest((await inbox.frame()).getByRole('button', {name: '登录'}));
  await expect(find(page, step.shows)).toBeVisible({timeout: 15_000});
  await expectClearOfBars(page, step.shows);
}

async function takeAll(page: Page, inbox: StandIn, steps: Step[]) {
  for (const [at, step] of steps.entries()) await take(page, inbox, step, steps[at - 1]);
}

async function openTab(page: Page, name: string) {
  const tab = page.getByRole('tab', {name}).last();
  await expect(async () => {
    if (await tab.isHidden()) await page.goBack();
    else if (await page.getByRole('dialog').count()) await page.keyboard.press('Escape');
    await expect(page.getByRole('dialog')).toHaveCount(0, {timeout: 600});
    await expect(tab).toBeVisible({timeout: 300});
    // A layer that is still fading in is no dialog yet, but already covers the tabs.
    await tab.click({timeout: 2000});
  }).toPass({intervals: [0], timeout: 15_000});
}

test("nothing that can be read or pressed lies under the system's bars", async ({page}) => {
  test.slow();
  const browser = await page.context().newCDPSession(page);
  await browser.send('Emulation.setSafeAreaInsetsOverride', {insets: BARS});
  const inbox = await layInbox(page, {isSignedIn: false});
  await page.goto('/');
  await takeAll(page, inbox, WAY_IN);
  for (const [tab, ways] of Object.entries(VISITS)) {
    for (const steps of ways) {
      await openTab(page, tab);
      await expectClearOfBars(page, tab);
      await takeAll(page, inbox, steps);
    }
  }
});
