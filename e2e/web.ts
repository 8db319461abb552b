import {join} from 'node:path';
import {test as base, chromium, expect, type BrowserContextOptions, type Page} from '@playwright/test';
import {startBackend, type BackendControls} from '../backend/server.ts';
import {EVERYTHING_ON, settingsScript, type LocalSettings} from '../scripts/localSettings.ts';
import {findBrowser} from '../scripts/setup.mjs';
import {serveFolder} from '../scripts/staticSite.ts';

export {expect};

const WEB_APP = join(import.meta.dirname, '../dist/web');

export const NARROW = {width: 390, height: 844};
export const WIDE = {width: 1440, height: 900};

/** For a walk in a phone's browser: `test.use(IN_THE_HAND)`. */
export const IN_THE_HAND = {viewport: NARROW, hasTouch: true} satisfies BrowserContextOptions;

interface Fixtures {
  /** The demonstration account, or the same user with nothing in it: `test.use({seed: 'empty'})`. */
  seed: 'demo' | 'empty';
  /** Mail, WeChat sign-in and notifications are on: `test.use({settings: {EXPO_PUBLIC_EMAIL_ENABLED: 'false'}})`. */
  settings: LocalSettings;
  /** The backend that the page talks to, with its switches. Each test has its own. */
  backend: BackendControls;
  /** A browser at a desk, without a session. The app is not open yet. */
  page: Page;
  /** Opens a path with a session already stored, by default that of the demonstration account. */
  openSignedIn: (path?: string, userId?: string) => Promise<Page>;
}

const backendPorts = new WeakMap<BackendControls, number>();

export const test = base.extend<Fixtures, {site: string}>({
  site: [
    async ({}, use) => {
      const {url, close} = await serveFolder(WEB_APP, 0);
      await use(url);
      close();
    },
    {scope: 'worker'},
  ],
  viewport: WIDE,
  seed: ['demo', {option: true}],
  settings: [{}, {option: true}],
  backend: async ({seed}, use) => {
    const backend = await startBackend({controls: true, seed, pace: 0.1});
    backendPorts.set(backend.controls!, backend.port);
    await use(backend.controls!);
    await backend.stop();
  },
  page: async ({backend, site, settings, viewport, hasTouch}, use, testInfo) => {
    const browser = await chromium.launch({
      executablePath: findBrowser(),
      env: {...process.env, LC_ALL: 'C.UTF-8'},
      args: [`--host-resolver-rules=MAP localhost:5002 127.0.0.1:${backendPorts.get(backend)}`],
    });
    const context = await browser.newContext({
      viewport,
      hasTouch,
      baseURL: site,
      locale: 'zh-CN',
      timezoneId: 'Asia/Shanghai',
      permissions: ['clipboard-read', 'clipboard-write'],
    });
    await context.addInitScript(settingsScript({...EVERYTHING_ON, EXPO_PUBLIC_DOMAIN: site, ...settings}));
    const page = await context.newPage();
    const problems: string[] = [];
    page.on('pageerror', error => problems.push(String(error)));
    await use(page);
    if (testInfo.status !== testInfo.expectedStatus) {
      await testInfo.attach('screen', {body: await page.screenshot(), contentType: 'image/png'});
    }
    await browser.close();
    expect(problems, 'uncaught errors in the page').toEqual([]);
  },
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
