import {chromium, type Browser} from '@playwright/test';
import {INBOX_PATH} from '../backend/inbox/places.ts';
import type {StandState} from '../backend/inbox/types.ts';
import {BOB, talk} from '../e2e/inbox/ground.ts';
import {scriptedPage} from '../e2e/inbox/scriptedPage.ts';
import {layInbox} from '../e2e/inbox/standIn.ts';
import {findBrowser} from '../scripts/setup.mjs';
import {serveFolder} from '../scripts/staticSite.ts';
import type {Figure} from './figures.ts';

const PULLS = 5;

async function openInbox(browser: Browser, port: string, state: Partial<StandState>) {
  const page = await browser.newPage();
  const tab = await scriptedPage(page, port);
  await layInbox(page, {host: 'inbox.localhost', ...state});
  await page.goto(tab.origin('inbox') + INBOX_PATH);
  await tab.pass(1000);
  await tab.runtime();
  return {page, tab};
}

/** Time in the runtime's own functions and in what they call, without the page's drawing and the waits. */
async function measurePull(browser: Browser, port: string, count: number): Promise<number> {
  const {page, tab} = await openInbox(browser, port, {
    rows: 0,
    conversations: [{cid: BOB, messages: talk('Bob', count)}],
  });
  const profiler = await page.context().newCDPSession(page);
  await profiler.send('Profiler.enable');
  await profiler.send('Profiler.setSamplingInterval', {interval: 100});
  await profiler.send('Profiler.start');
  await tab.call('scrollLoadHistoryToTop', BOB);
  const {nodes} = (await profiler.send('Profiler.stop')).profile;
  await page.close();

  const byId = new Map(nodes.map(node => [node.id, node]));
  const samplesIn = (id: number, isInPull: boolean): number => {
    const {callFrame, hitCount = 0, children = []} = byId.get(id)!;
    const counts =
      isInPull ||
      /^(scrollLoadHistoryToTop|pullToTop|extractChatSessionInfo|scrollChatLoadHistory)$/.test(
        callFrame.functionName,
      );
    return children.reduce((sum, child) => sum + samplesIn(child, counts), counts ? hitCount : 0);
  };
  return samplesIn(nodes[0]!.id, false) / 10;
}

/** By the page's clock. The row lies a little below the drawn ones, and was drawn before. */
async function measureOpening(browser: Browser, port: string, row: number): Promise<number> {
  const {page, tab} = await openInbox(browser, port, {rows: 800});
  await tab.call('loadSessionDetail', `c${row + 20}`);
  await tab.call('loadSessionDetail', `c${row}`);
  const start = await tab.now();
  await tab.call('loadSessionDetail', `c${row + 20}`);
  const ms = (await tab.now()) - start;
  await page.close();
  return ms;
}

/** The scripts in the inbox page, with long conversations and a long list. */
export async function measure(): Promise<Figure[]> {
  const site = await serveFolder(import.meta.dirname, 0);
  const {port} = new URL(site.url);
  const browser = await chromium.launch({executablePath: findBrowser()});
  async function quickestPull(count: number) {
    const times = [];
    for (let pull = 0; pull < PULLS; pull++) times.push(await measurePull(browser, port, count));
    return Math.min(...times);
  }
  try {
    return [
      {
        what: 'script time of a full pull, 500 and 1,000 messages',
        unit: 'ms',
        small: await quickestPull(500),
        large: await quickestPull(1000),
        ratioAtMost: 2.3,
      },
      {
        what: 'opening a row just out of view, list at row 50 and 700',
        unit: 'ms',
        small: await measureOpening(browser, port, 50),
        large: await measureOpening(browser, port, 700),
        ratioAtMost: 1.2,
      },
    ];
  } finally {
    await browser.close();
    site.close();
  }
}
