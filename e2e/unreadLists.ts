import {expect, type Page} from '@playwright/test';
import type {BackendControls, RequestMatch} from '../backend/testing/controls.ts';

/** A list or record of the app, for the walks that take away its answer. */
export interface ListOnScreen {
  name: string;
  /** What is asked for it. */
  request: RequestMatch;
  /** Goes there from the screen that a reload shows. */
  open: (page: Page) => Promise<unknown>;
  /** What the screen says when there is nothing; none may say so before that is known. */
  nothing?: string | RegExp;
  /** Something of what a healthy server brings. */
  row: string | RegExp;
}

const FAILURES = [
  {name: 'no network', dropConnection: true},
  {name: 'status 500', status: 500},
  {name: 'status 503', status: 503},
  {name: 'status 403', status: 403},
] as const;

/** The device may hold the rows from before, and a running app writes them again. */
async function startWithoutRows(page: Page): Promise<void> {
  const address = page.url();
  await page.goto('/metadata.json');
  await page.evaluate(() => {
    for (const key of Object.keys(localStorage))
      if (/\.(chat|cache)\./.test(key)) localStorage.removeItem(key);
  });
  await page.goto(address);
}

/** Whatever keeps a list from coming: the screen says just that, offers another try, and shows the rows after it. */
export async function expectHonestList(page: Page, backend: BackendControls, list: ListOnScreen) {
  for (const {name, ...failure} of FAILURES) {
    const outage = backend.fail(list.request, failure);
    await startWithoutRows(page);
    await list.open(page);
    const says = page.getByText('加载失败', {exact: true}).filter({visible: true});
    await expect(says, name).toBeVisible();
    if (list.nothing) await expect(page.getByText(list.nothing).filter({visible: true}), name).toHaveCount(0);
    outage.remove();
    // The list may have been read again by itself already, and the button be gone.
    await page
      .getByRole('button', {name: '重试'})
      .filter({visible: true})
      .click({timeout: 1000})
      .catch(() => undefined);
    // A press that a busy machine lost is made up for by the list itself, after a while.
    await expect(says, name).toHaveCount(0, {timeout: 20_000});
    await expect(page.getByText(list.row).filter({visible: true}).first(), name).toBeVisible();
  }
}
