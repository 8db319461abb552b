import {expect, type BrowserContextOptions, type Page} from '@playwright/test';
import type {BackendControls} from '../backend/server.ts';
import {walk} from './fixtures.ts';
import {button} from './steps.ts';

export {expect};

export const NARROW = {width: 390, height: 844};
export const WIDE = {width: 1440, height: 900};

/** For a walk in a phone's browser: `test.use(IN_THE_HAND)`. */
export const IN_THE_HAND = {viewport: NARROW, hasTouch: true} satisfies BrowserContextOptions;

interface Fixtures {
  site: string;
  /** Opens a path with a session already stored, by default that of the demonstration account. */
  openSignedIn: (path?: string, userId?: string) => Promise<Page>;
}

/** A browser at a desk, unless the walk names another `viewport`. */
export const test = walk.extend<Fixtures>({
  viewport: WIDE,
  site: ({webSite}, use) => use(webSite),
  device: ({site, viewport, hasTouch}, use) => use({viewport, hasTouch, baseURL: site}),
  openSignedIn: async ({page, backend}, use) => {
    await use(async (path = '/chat', userId) => {
      await plantSession(page, backend.signIn(userId));
      await page.goto(path);
      return page;
    });
  },
});

/** Stores a session as the app does. Once: after a sign-out it is gone, also for the next load. */
export async function plantSession(page: Page, session: ReturnType<BackendControls['signIn']>) {
  const items = {...session, expires_at: new Date(session.expires_at * 1000).toISOString()};
  // Any file of the site gives its storage, without starting the app.
  await page.goto('/metadata.json');
  await page.evaluate(entries => {
    for (const [key, value] of entries) {
      const item = {value, createdAt: Date.now(), updatedAt: Date.now(), type: 'local', version: '1.0.0'};
      localStorage.setItem(`quenmark.auth.${key}`, JSON.stringify(item));
    }
  }, Object.entries(items));
}

/** From the list beside the chats, which is folded where the panel of the chat before has needed its room. */
export async function openChat(page: Page, name: string) {
  const unfold = button(page, '展开列表');
  // Unfolds it whenever that is needed, and presses the chat once: another press may find its panel already open.
  await page.addLocatorHandler(unfold, () => unfold.click());
  await page.getByRole('listitem').getByText(name, {exact: true}).click();
  await page.removeLocatorHandler(unfold);
}
