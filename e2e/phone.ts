import {expect, type BrowserContext, type Page} from '@playwright/test';
import {openBrowser, walk} from './fixtures.ts';
import {enterCode} from './steps.ts';

export {expect};

const PHONE = {viewport: {width: 390, height: 844}, deviceScaleFactor: 2, hasTouch: true};

export const openPhoneBrowser = (site: string, backendPort: number): Promise<BrowserContext> =>
  openBrowser(backendPort, {...PHONE, baseURL: site});

interface Fixtures {
  site: string;
  /** Opens the app signed in, as if the user had signed in a while ago. */
  openSignedIn: () => Promise<Page>;
}

export const test = walk.extend<Fixtures>({
  site: ({phoneSite}, use) => use(phoneSite),
  device: ({site}, use) => use({...PHONE, baseURL: site}),
  openSignedIn: async ({page}, use) => {
    await use(async () => {
      await signIn(page);
      return page;
    });
  },
});

export async function signIn(page: Page, phone?: string) {
  await page.goto('/');
  await enterAccount(page, phone);
}

/** The way in that a person takes from the first screen. */
export async function enterAccount(page: Page, phone = '13800138000') {
  await page.getByText('手机号登录').click();
  await page.getByPlaceholder('请输入手机号').fill(phone);
  // A later sign-in finds the terms agreed to.
  await page.getByRole('checkbox').check();
  await page.getByRole('button', {name: '下一步'}).click();
  await enterCode(page);
}
