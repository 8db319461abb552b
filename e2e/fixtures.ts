import {join} from 'node:path';
import {
  test,
  chromium,
  expect,
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
} from '@playwright/test';
import {startBackend, type Backend, type BackendControls} from '../backend/server.ts';
import {EVERYTHING_ON, settingsScript, type LocalSettings} from '../scripts/localSettings.ts';
import {findBrowser} from '../scripts/setup.mjs';
import {serveFolder} from '../scripts/staticSite.ts';
import {openRelay} from './relay.ts';

/** The app looks for its backend at port 5002, so the browser is led from there to this one. */
const launchBrowser = (backendPort: number): Promise<Browser> =>
  chromium.launch({
    executablePath: findBrowser(),
    // Without a locale that knows Chinese the browser calls every download "download".
    env: {...process.env, LC_ALL: 'C.UTF-8'},
    // A machine without a graphics card would imitate one, at several times the cost.
    args: [`--host-resolver-rules=MAP localhost:5002 127.0.0.1:${backendPort}`, '--disable-gpu'],
  });

/** A profile of its own: nothing is stored in it. */
export const openProfile = (browser: Browser, options: BrowserContextOptions): Promise<BrowserContext> =>
  browser.newContext({
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    permissions: ['clipboard-read', 'clipboard-write'],
    ...options,
  });

/** A browser that its caller closes. */
export const openBrowser = async (backendPort: number, options: BrowserContextOptions) =>
  openProfile(await launchBrowser(backendPort), options);

interface Fixtures {
  /** The demonstration account, or the same user with nothing in it: `test.use({seed: 'empty'})`. */
  seed: 'demo' | 'empty';
  /** Mail, WeChat sign-in and notifications are on: `test.use({settings: {EXPO_PUBLIC_EMAIL_ENABLED: 'false'}})`. */
  settings: LocalSettings;
  server: Backend;
  /** The backend that the page talks to, with its switches. Each test has its own. */
  backend: BackendControls;
  /** What the walk is made on, and at which address. */
  device: BrowserContextOptions;
}

/** What the walks of one worker share. */
interface Shared {
  relay: Awaited<ReturnType<typeof openRelay>>;
  phoneSite: string;
  webSite: string;
}

const siteOf = (build: string) =>
  async function ({}, use: (url: string) => Promise<void>) {
    const {url, close} = await serveFolder(join(import.meta.dirname, '../dist', build), 0);
    await use(url);
    close();
  };

/** What the walks of every build share. The page has no session, and the app is not open yet. */
export const walk = test.extend<Fixtures, Shared>({
  phoneSite: [siteOf('phone'), {scope: 'worker'}],
  webSite: [siteOf('web'), {scope: 'worker'}],
  relay: [
    async ({}, use) => {
      const relay = await openRelay();
      await use(relay);
      relay.close();
    },
    {scope: 'worker'},
  ],
  browser: [
    async ({relay}, use) => {
      const browser = await launchBrowser(relay.port);
      await use(browser);
      await browser.close();
    },
    {scope: 'worker'},
  ],
  seed: ['demo', {option: true}],
  settings: [{}, {option: true}],
  device: {},
  server: async ({seed, relay}, use) => {
    const server = await startBackend({controls: true, seed, pace: 0.1});
    relay.leadTo(server.port);
    await use(server);
    await server.stop();
  },
  backend: ({server}, use) => use(server.controls!),
  page: async ({browser, server: _started, device, settings, webSite}, use, testInfo) => {
    const context = await openProfile(browser, device);
    await context.addInitScript(settingsScript({...EVERYTHING_ON, EXPO_PUBLIC_DOMAIN: webSite, ...settings}));
    const page = await context.newPage();
    const problems: string[] = [];
    page.on('pageerror', error => problems.push(String(error)));
    await use(page);
    if (testInfo.status !== testInfo.expectedStatus) {
      await testInfo.attach('screen', {body: await page.screenshot(), contentType: 'image/png'});
    }
    await Promise.all(browser.contexts().map(profile => profile.close()));
    expect(problems, 'uncaught errors in the page').toEqual([]);
  },
});
