import {join} from 'node:path';
import {test as base, expect} from '@playwright/test';
import {INBOX_PATH} from '../../backend/inbox/places.ts';
import {findBrowser} from '../../scripts/setup.mjs';
import {serveFolder} from '../../scripts/staticSite.ts';
import {scriptedPage, type ScriptedPage} from './scriptedPage.ts';
import {layInbox, type StandIn} from './standIn.ts';

export {expect};

/** By then also a list that comes in pieces is there. */
const UNTIL_THE_LIST_MS = 2000;

interface Fixtures {
  /** Nothing is open yet. */
  tab: ScriptedPage;
  /** Opens the inbox on the ground, signed in, with its list drawn and the runtime in it. */
  openInbox: (start?: Parameters<typeof layInbox>[1]) => Promise<ScriptedPage & StandIn>;
}

/** For the page scripts: the stand-in without the app. */
export const test = base.extend<Fixtures, {port: string}>({
  launchOptions: [{executablePath: findBrowser()}, {scope: 'worker'}],
  port: [
    async ({}, use) => {
      const {url, close} = await serveFolder(join(import.meta.dirname, '../../public'), 0);
      await use(new URL(url).port);
      close();
    },
    {scope: 'worker'},
  ],
  tab: async ({page, port}, use) => {
    const problems: string[] = [];
    page.on('pageerror', error => problems.push(String(error)));
    await use(await scriptedPage(page, port));
    expect(problems, 'uncaught errors in the page').toEqual([]);
  },
  openInbox: async ({page, tab}, use) => {
    await use(async start => {
      const standIn = await layInbox(page, {host: 'inbox.localhost', ...start});
      await page.goto(`${tab.origin('inbox')}${INBOX_PATH}#/`);
      await tab.pass(UNTIL_THE_LIST_MS);
      await tab.runtime();
      return {...tab, ...standIn};
    });
  },
});
