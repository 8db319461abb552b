import {mkdtempSync, rmSync, writeFileSync} from 'node:fs';
import {tmpdir} from 'node:os';
import {dirname, join} from 'node:path';
import {mergeSessionsWithInquirers} from '../src/state/workspace/inquiries/mergeSessionsWithInquirers.ts';
import {readSessions} from '../src/onetalk/pageRecords.ts';
import type {SessionMeta} from '../src/onetalk/protocol.ts';
import {layInbox, type StandIn} from '../e2e/inbox/standIn.ts';
import {inquirerRow, openInquirer, reply} from '../e2e/inbox/steps.ts';
import {openTab} from '../e2e/steps.ts';
import {medianOfThree, type Figure} from './figures.ts';
import {openPhonePage, type PhonePage} from './phonePage.ts';
import {countRedraws, readRedraws} from './redraws.ts';
import {ask, streamReport, untilSent} from './stream.ts';
import {timeBoth, type TimedCase} from './timing.ts';

const ANSWER_LENGTH = 12_000;
const DRAWN_ROWS = 30;

interface InboxWindow {
  OneTalkReceive(text: string): boolean;
  ReactNativeWebView: {postMessage(text: string): void};
}

/** As they come from the page: whole, and with no text in common with an earlier reading. */
function readRows(first: number, count: number): SessionMeta[] {
  const rows = Array.from({length: count}, (_, at) => ({
    cid: `c${first + at}`,
    name: `Buyer ${first + at}`,
    lastMessageContent: 'Price?',
    tagList: [{text: '重点'}],
  }));
  return readSessions(JSON.parse(JSON.stringify(rows)));
}

/**
 * Merges of which half the rows are new. A run goes through 40,000 rows whatever the length of one list: a short
 * one, merged again and again, would never leave the processor's cache, and the figure would tell that cache's size.
 */
function mergesOf(length: number, givenRows: number): TimedCase {
  const repeats = 40_000 / length;
  const cases = Array.from({length: repeats}, () => ({
    sessions: readRows(length - givenRows / 2, givenRows),
    ...mergeSessionsWithInquirers(readRows(0, length), []),
  }));
  return {repeats, run: () => cases.map(({sessions, list}) => mergeSessionsWithInquirers(sessions, list))};
}

async function openWithInbox(script?: () => void): Promise<PhonePage & {inbox: StandIn}> {
  const phone = await openPhonePage({script});
  // The inbox has begun with its demonstration, and would keep that.
  await phone.page.goto('/metadata.json');
  await phone.page.evaluate(() => sessionStorage.clear());
  const inbox = await layInbox(phone.page);
  await phone.page.goto('/');
  await phone.backend.waitForRequest('POST /inquirers/sessions/batch', {since: 0, timeoutMs: 30_000});
  return {...phone, inbox};
}

/** From the first call that a reply makes to its result, and from its `sendMessage` to that result. Runs in the inbox. */
function timeNextReply() {
  const page = window as unknown as InboxWindow;
  const {OneTalkReceive: receive, ReactNativeWebView: channel} = page;
  const begun: Record<string, number> = {};
  page.OneTalkReceive = text => {
    begun[JSON.parse(text).method] ??= performance.now();
    return receive(text);
  };
  return new Promise<{small: number; large: number}>(resolve => {
    page.ReactNativeWebView = {
      postMessage(text) {
        const now = performance.now();
        if (text.includes('Message sent')) {
          resolve({small: now - begun.sendMessage!, large: now - begun.readOpenSession!});
        }
        channel.postMessage(text);
      },
    };
  });
}

async function timeReplies(): Promise<Figure[]> {
  const {page, inbox, work, close} = await openWithInbox();
  const sentCount = async () => (await inbox.log()).length;
  async function untilLogged(count: number) {
    while ((await sentCount()) < count) await page.waitForTimeout(100);
    await page.waitForTimeout(500);
  }
  async function sendPicture(bytes: number) {
    // From a file: bytes that the test hands over are decoded in the page, which costs more than the sending.
    const file = join(mkdtempSync(join(tmpdir(), 'bench-')), 'a.png');
    writeFileSync(file, Buffer.alloc(bytes, 7));
    const [count, before] = [await sentCount(), await work()];
    const chooser = page.waitForEvent('filechooser');
    await page.getByRole('button', {name: '相册'}).click();
    await (await chooser).setFiles(file);
    await untilLogged(count + 1);
    rmSync(dirname(file), {recursive: true});
    return (await work()).all - before.all;
  }

  await openTab(page, '阿里TM');
  await openInquirer(page, 'Bob');
  await reply(page, 'one');
  await untilLogged(1);
  const second = (await inbox.frame()).evaluate(timeNextReply);
  await reply(page, 'two');
  const replies = await second;
  await page.getByRole('button', {name: '添加附件'}).click();
  const pictures = {small: await sendPicture(300_000), large: await sendPicture(3_000_000)};
  await close();
  return [
    {
      what: 'A second reply to one buyer: typing alone, and with its check',
      unit: 'ms',
      ...replies,
      ratioAtMost: 1.2,
    },
    {what: 'Work to send a picture of 0.3 and of 3 MB', unit: 'ms', ...pictures, ratioAtMost: 12},
  ];
}

async function countIdleRedraws(): Promise<Figure> {
  const {page, backend, close} = await openWithInbox(countRedraws);
  await openTab(page, '阿里TM');
  await inquirerRow(page, 'Anna').waitFor();
  // The first check finds what was unread before, and that is news.
  await page.waitForTimeout(15_000);
  const [before, requests] = [await readRedraws(page), backend.requestsTo('POST /inquirers/*').length];
  await page.waitForTimeout(60_000);
  const drawn = (await readRedraws(page)).components - before.components;
  const value = drawn + backend.requestsTo('POST /inquirers/*').length - requests;
  await close();
  return {what: 'Components drawn and uploads made in a minute without news', unit: '', value, atMost: 0};
}

/**
 * Leaves the inbox running, but without our scripts and without a host. Here it shares the app's thread, as it
 * never does on a phone, and what it does by itself is no work of the bridge.
 */
async function cutOffInbox(frame: HTMLIFrameElement) {
  const {ReactNativeWebView: channel} = frame.contentWindow as unknown as InboxWindow;
  channel.postMessage(JSON.stringify({type: 'LOGIN_STATUS', isLoggedIn: false}));
  const bare = document.body.appendChild(frame.cloneNode() as HTMLIFrameElement);
  bare.style.position = 'fixed';
  bare.style.top = '100%';
  await new Promise(resolve => (bare.onload = resolve));
  frame.src = 'data:,';
  while (!bare.contentDocument?.querySelector('#im-list')) await new Promise(requestAnimationFrame);
}

async function timeAnswer(hasBridge: boolean): Promise<number> {
  const phone = await openWithInbox();
  if (!hasBridge) await phone.page.locator('iframe').evaluate(cutOffInbox);
  phone.backend.scriptAnswer('any', {steps: streamReport(ANSWER_LENGTH)});
  await ask(phone.page, '写一份市场报告');
  await untilSent(phone, 1);
  const before = await phone.work();
  await untilSent(phone, ANSWER_LENGTH);
  const {script} = await phone.work();
  await phone.close();
  return script - before.script;
}

async function compareAnswers(): Promise<Figure[]> {
  const small = await timeAnswer(false);
  const large = await timeAnswer(true);
  const what = 'Script for a streamed answer, without and with the bridge';
  return [{what, unit: 'ms', small, large, ratioAtMost: 1.1}];
}

/** The hidden inbox page, and the calls that drive it. */
export const measure = async (): Promise<Figure[]> => [
  {
    what: 'Merging the drawn rows into 1,000 and 10,000 inquirers',
    unit: 'ms',
    ...(await timeBoth(mergesOf(1000, DRAWN_ROWS), mergesOf(10_000, DRAWN_ROWS))),
    ratioAtMost: 12,
  },
  // Beyond 4,096 entries this engine keeps a map in other memory, where each costs it ten times as much.
  {
    what: 'Merging 400 and 4,000 rows into as many',
    unit: 'ms',
    ...(await timeBoth(mergesOf(400, 400), mergesOf(4000, 4000))),
    ratioAtMost: 12,
  },
  ...(await timeReplies()),
  await countIdleRedraws(),
  ...(await medianOfThree(compareAnswers)),
];
