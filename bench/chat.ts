import type {JSHandle, Page} from '@playwright/test';
import type {BackendControls} from '../backend/server.ts';
import {medianOfThree, type Figure} from './figures.ts';
import {openPhonePage, type PhonePage} from './phonePage.ts';
import {liftPointer, timePress} from './pageTools.ts';
import {writeReport} from './reportText.ts';
import {ask, untilSent} from './stream.ts';
import {watchTasks} from './tasks.ts';
import {openRivalPage} from './rivalPage.ts';
import {SLOWER, type WatchedPage} from './watchedPage.ts';

const OPENINGS = 7;
const SWITCHES = 50;
const LENGTH = 2_000;
const SCROLLED_MESSAGES = 200;

const SHORT_ANSWER = '德国的球阀采购多由区域分销商完成，建议先寄样品，再谈年度框架。';
const LONG_ANSWER = writeReport(700);

/** The last words of a chat, by which its newest message is found. */
const lastWords = (name: string) => `到此为止，${name}`;

/** A chat in which questions and answers take turns. */
const textsOf = (name: string, messageCount: number, answer: string): string[] =>
  Array.from({length: messageCount}, (_, at) =>
    at === messageCount - 1 ? lastWords(name) : at % 2 ? answer : `第 ${at + 1} 个问题`,
  );

function addChat({state}: BackendControls, name: string, messageCount: number, answer = LONG_ANSWER): void {
  const user_id = state.demoUser.user_id;
  const chat = state.chats.insert({name, user_id});
  for (const [at, message] of textsOf(name, messageCount, answer).entries())
    state.messages.insert({chat_id: chat.id, type: at % 2 ? 'SYSTEM' : 'USER', message});
}

const row = (page: Page, name: string) => page.getByText(name, {exact: true});

async function goToList(page: Page): Promise<void> {
  const back = page.getByRole('button', {name: '返回'});
  await back.click();
  await back.waitFor({state: 'hidden'});
}

/** Opens a chat for the first time and waits until the device holds all of it. */
async function fetchChat({page, backend}: PhonePage, name: string): Promise<void> {
  const pages = backend.requestsTo('GET /chats/:id/messages').length;
  await row(page, name).click();
  await page.getByText(lastWords(name)).waitFor();
  await settled(() => backend.requestsTo('GET /chats/:id/messages').length, pages);
}

/** Waits until a number has stopped growing. */
async function settled(read: () => number, from: number): Promise<void> {
  for (let before = from, now = read(); now !== before || now === from; now = read()) {
    before = now;
    await new Promise(resolve => setTimeout(resolve, 500));
  }
}

async function timeOpening(page: Page, names: string[]): Promise<number[]> {
  const best = names.map(() => Infinity);
  for (let round = 0; round < OPENINGS; round++) {
    for (const [at, name] of names.entries()) {
      const ms = await timePress(page, row(page, name), lastWords(name));
      best[at] = Math.min(best[at]!, ms);
      await page.waitForTimeout(300);
      await goToList(page);
      await page.waitForTimeout(300);
    }
  }
  return best;
}

/** Opens the app on its list of chats, all of which are in memory by then. */
async function openWithChats(counts: number[], answer: string): Promise<{phone: PhonePage; names: string[]}> {
  const names = counts.map(count => `${count} 条消息`);
  const phone = await openPhonePage({
    fill: backend => counts.forEach((count, at) => addChat(backend, names[at]!, count, answer)),
  });
  await goToList(phone.page);
  for (const name of names) {
    await fetchChat(phone, name);
    await goToList(phone.page);
  }
  await phone.slowDown(SLOWER);
  return {phone, names};
}

async function compareOpenings(): Promise<Figure> {
  const {phone, names} = await openWithChats([50, 5_000], LONG_ANSWER);
  const [small = 0, large = 0] = await timeOpening(phone.page, names);
  await phone.close();
  return {what: 'Opening a chat of 50 and 5,000 messages', unit: 'ms', small, large, ratioAtMost: 1.3};
}

/** Flings the list up until this text is drawn. As under a finger, the list moves between two frames. */
const scrollUpTo = (handle: JSHandle<Element>, text: string) =>
  handle.evaluate(
    (list, sought) =>
      new Promise<void>(resolve => {
        let isDrawn = false;
        const watcher = new MutationObserver(changes => {
          const rows = changes.flatMap(({addedNodes}) => [...addedNodes]);
          isDrawn ||= rows.some(one => one.textContent?.includes(sought));
        });
        watcher.observe(list.querySelector('[data-testid=message-rows]')!, {childList: true});
        const {port1, port2} = new MessageChannel();
        port1.onmessage = () => {
          if (isDrawn) return resolve(watcher.disconnect());
          list.scrollTop -= 120;
          requestAnimationFrame(() => port2.postMessage(null));
        };
        port2.postMessage(null);
      }),
    text,
  );

/** Goes up past 200 messages of the open chat. */
async function scroll({page, work}: WatchedPage): Promise<{script: number; longest: number}> {
  await liftPointer(page);
  // Found beforehand: the search brings a script of its own into the page, which is a long task.
  const list = await page.getByTestId('message-list').evaluateHandle(element => element);
  const longestTask = await watchTasks(page);
  const before = await work();
  await scrollUpTo(list, `第 ${LENGTH - SCROLLED_MESSAGES + 1} 个问题`);
  const script = (await work()).script - before.script;
  return {script, longest: await longestTask()};
}

const PIECE = '再来一段。';
const PIECE_MS = 150;
const [SKIPPED, COUNTED] = [10, 30];

async function scriptPerPiece(phone: PhonePage): Promise<number> {
  phone.backend.scriptAnswer('any', {
    steps: Array.from({length: SKIPPED + COUNTED + 1}, () => [
      {event: {type: 'f', v: PIECE}},
      {pause: PIECE_MS},
    ]).flat(),
  });
  await ask(phone.page, '继续');
  await phone.page.getByText(PIECE).waitFor();
  await untilSent(phone, SKIPPED * PIECE.length);
  const before = await phone.work();
  await untilSent(phone, (SKIPPED + COUNTED) * PIECE.length);
  return ((await phone.work()).script - before.script) / COUNTED;
}

/** The same chat as plain bubbles in a list that many apps use. */
async function measureRival() {
  const rival = await openRivalPage('chat');
  const {page, work} = rival;
  const name = `${LENGTH} 条消息`;
  await page.evaluate(chat => window.showChat(chat.name, chat.texts), {
    name,
    texts: textsOf(name, LENGTH, SHORT_ANSWER),
  });
  await rival.slowDown(SLOWER);
  const [opening = 0] = await timeOpening(page, [name]);
  await row(page, name).click();
  await page.waitForTimeout(1_000);
  const {script, longest} = await scroll(rival);
  // Back at its newest message.
  await goToList(page);
  await row(page, name).click();
  const grow = (times: number) =>
    page.evaluate(([piece, count, everyMs]) => window.growAnswer(piece, count, everyMs), [
      PIECE,
      times,
      PIECE_MS,
    ] as const);
  await grow(SKIPPED);
  const before = await work();
  await grow(COUNTED);
  const perPiece = ((await work()).script - before.script) / COUNTED;
  await rival.close();
  return {opening, script, longest, perPiece};
}

async function measureLongChat(kind: string, answer: string) {
  const {phone, names} = await openWithChats([LENGTH], answer);
  const {page, backend} = phone;
  const [opening = 0] = await timeOpening(page, names);
  await row(page, names[0]!).click();
  // The check against the server, which follows every opening, is no part of the scroll.
  await settled(() => backend.requests.length, 0);
  await page.waitForTimeout(3_000);
  const measureScrolling = async (when: string) => {
    const {script, longest} = await scroll(phone);
    // What the reader has left behind is dropped once the list rests.
    await page.waitForTimeout(1_000);
    const rows = await page.getByTestId('message-rows').locator('> *').count();
    const what = `  script for ${SCROLLED_MESSAGES} of them scrolled, ${when}`;
    const figures: Figure[] = [
      {what, unit: 'ms', value: script, atMost: 2_000},
      {what: '  longest task in that scroll', unit: 'ms', value: longest, atMost: 50},
      {what: '  rows mounted after it', unit: '', value: rows, atMost: 60},
    ];
    return {script, longest, figures};
  };
  const unasked = await measureScrolling('before a question');
  const perPiece = await scriptPerPiece(phone);
  await page.getByRole('button', {name: '停止生成'}).waitFor({state: 'hidden'});
  await settled(() => backend.requests.length, 0);
  const asked = await measureScrolling('after a question');
  await phone.close();
  const figures: Figure[] = [
    {what: `From the press to the newest of 2,000 ${kind} messages`, unit: 'ms', value: opening, atMost: 140},
    ...unasked.figures,
    {what: '  script for one more piece, just after a question', unit: 'ms', value: perPiece, atMost: 5},
    ...asked.figures,
  ];
  return {opening, perPiece, script: unasked.script, longest: unasked.longest, figures};
}

async function measureBesideRival(): Promise<Figure[]> {
  const rival = await measureRival();
  const {figures, ...app} = await measureLongChat('short', SHORT_ANSWER);
  const compare = (what: string, key: keyof typeof rival, ratioAtMost: number): Figure => ({
    what: `  ${what}, beside plain bubbles`,
    unit: 'ms',
    rival: rival[key],
    value: app[key],
    ratioAtMost,
  });
  return [
    ...figures,
    compare('newest message', 'opening', 0.6),
    compare('one more piece', 'perPiece', 0.65),
    compare(`script for ${SCROLLED_MESSAGES} scrolled`, 'script', 0.5),
    compare('longest task there', 'longest', 1.2),
  ];
}

async function scriptPerKey(chats: number): Promise<number> {
  const phone = await openPhonePage({
    fill: backend => {
      for (let chat = 1; chat <= chats; chat++) addChat(backend, `对话 ${chat}`, 2);
    },
  });
  await phone.slowDown(SLOWER);
  const field = phone.page.getByPlaceholder('现在就开始吧，输入公司名试试！');
  await field.click();
  await phone.page.keyboard.type('warm up');
  await phone.page.waitForTimeout(1000);
  let best = Infinity;
  for (let round = 0; round < 5; round++) {
    const before = await phone.work();
    await phone.page.keyboard.type('abcdefghij', {delay: 30});
    best = Math.min(best, ((await phone.work()).script - before.script) / 10);
  }
  await phone.close();
  return best;
}

const compareKeys = async (): Promise<Figure> => ({
  what: 'Script for a key press beside 10 and 1,000 chats',
  unit: 'ms',
  small: await scriptPerKey(10),
  large: await scriptPerKey(1_000),
  ratioAtMost: 1.1,
});

async function measureMemory(): Promise<Figure> {
  const names = Array.from({length: 10}, (_, at) => `对话 ${at + 1}`);
  const phone = await openPhonePage({fill: backend => names.forEach(name => addChat(backend, name, 40))});
  await goToList(phone.page);
  const switchChats = async (times: number) => {
    for (let turn = 0; turn < times; turn++) {
      const name = names[turn % names.length]!;
      await row(phone.page, name).click();
      await phone.page.getByText(lastWords(name), {exact: true}).waitFor();
      await goToList(phone.page);
    }
  };
  // Every chat once, so that all their messages are in memory already.
  await switchChats(names.length);
  const small = await phone.usedMemory();
  await switchChats(SWITCHES);
  const large = await phone.usedMemory();
  await phone.close();
  const megabyte = 1024 * 1024;
  return {
    what: `Memory before and after ${SWITCHES} chat switches`,
    unit: 'MB',
    small: small / megabyte,
    large: large / megabyte,
    ratioAtMost: 1.1,
  };
}

/** Chats that are on the device already, on a processor four times slower. */
export async function measure(): Promise<Figure[]> {
  return [
    ...(await medianOfThree(measureBesideRival)),
    ...(await medianOfThree(async () => (await measureLongChat('long', LONG_ANSWER)).figures)),
    await compareOpenings(),
    ...(await medianOfThree(async () => [await compareKeys()])),
    await measureMemory(),
  ];
}
