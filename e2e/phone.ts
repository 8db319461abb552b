import {join} from 'node:path';
import {test as base, chromium, expect, type BrowserContext, type Page} from '@playwright/test';
import {startBackend, type BackendControls} from '../backend/server.ts';
import {findBrowser} from '../scripts/setup.mjs';
import {serveFolder} from '../scripts/staticSite.ts';

export {expect};

const PHONE_APP = join(import.meta.dirname, '../dist/phone');

const PHONE = {
  viewport: {width: 390, height: 844},
  deviceScaleFactor: 2,
  hasTouch: true,
  locale: 'zh-CN',
  timezoneId: 'Asia/Shanghai',
  permissions: ['clipboard-read', 'clipboard-write'],
};

/** A phone's browser. The app looks for its backend at port 5002, so the browser is led from there to this one. */
export async function openPhoneBrowser(site: string, backendPort: number): Promise<BrowserContext> {
  const browser = await chromium.launch({
    executablePath: findBrowser(),
    // Without a locale that knows Chinese the browser calls every download "download".
    env: {...process.env, LC_ALL: 'C.UTF-8'},
    args: [`--host-resolver-rules=MAP localhost:5002 127.0.0.1:${backendPort}`],
  });
  return browser.newContext({...PHONE, baseURL: site});
}

interface Fixtures {
  /** The demonstration account, or the same user with nothing in it: `test.use({seed: 'empty'})`. */
  seed: 'demo' | 'empty';
  /** The backend that the page talks to, with its switches. Each test has its own. */
  backend: BackendControls;
  /** A phone's browser without a session. The app is not open yet. */
  page: Page;
  /** Opens the app signed in, as if the user had signed in a while ago. */
  openSignedIn: () => Promise<Page>;
}

interface SharedFixtures {
  site: string;
}

export const test = base.extend<Fixtures, SharedFixtures>({
  site: [
    async ({}, use) => {
      const {url, close} = await serveFolder(PHONE_APP, 0);
      await use(url);
      close();
    },
    {scope: 'worker'},
  ],
  seed: ['demo', {option: true}],
  backend: async ({seed}, use) => {
    const backend = await startBackend({controls: true, seed, pace: 0.1});
    backendPorts.set(backend.controls!, backend.port);
    await use(backend.controls!);
    await backend.stop();
  },
  page: async ({backend, site}, use, testInfo) => {
    const context = await openPhoneBrowser(site, backendPorts.get(backend)!);
    const page = await context.newPage();
    const problems: string[] = [];
    page.on('pageerror', error => problems.push(String(error)));
    await use(page);
    if (testInfo.status !== testInfo.expectedStatus) {
      await testInfo.attach('screen', {body: await page.screenshot(), contentType: 'image/png'});
    }
    await context.browser()?.close();
    expect(problems, 'uncaught errors in the page').toEqual([]);
  },
  openSignedIn: async ({page}, use) => {
    await use(async () => {
      await signIn(page);
      return page;
    });
  },
});

const backendPorts = new WeakMap<BackendControls, number>();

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
  await expect(page.getByText('验证码已发送至')).toBeVisible();
  // The field takes the focus a moment after its screen shows.
  await expect(page.locator('input:focus')).toBeAttached();
  await page.keyboard.type('123456');
  await expect(page.getByText('验证码已发送至')).toBeHidden();
}
