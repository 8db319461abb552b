import type {JSHandle, Page} from '@playwright/test';
import type {BackendControls} from '../backend/server.ts';
import {medianOfThree, type Figure} from './figures.ts';
import {openPhonePage, type PhonePage} from './phonePage.ts';
import {liftPointer, timePress} from './pageTools.ts';
import {writeReport} from './reportText.ts';
import {ask, untilSent} from './stream.ts';
import {watchTasks} from './tasks.ts';
import {SLOWER} from './watchedPage.ts';

const OPENINGS = 7;
const SWITCHES = 50;
const LENGTH = 2_000;
const SCROLLED_MESSAGES = 200;

const SHORT_ANSWER = '德国的球阀采购多由区域分销商完成，建议先寄样品，再谈年度框架。';
const LONG_ANSWER = writeReport(700);

/** The last words of a chat, by which its newest message is found. */
const lastWords = (name: string) => `到此为止，${name}`;

/** A chat in which questions and answers take turns. */
function addChat({state}: BackendControls, name: string, messageCount: number, answer = LONG_ANSWER): void {
  const user_id = state.demoUser.user_id;
  const chat = state.chats.insert({name, user_id});
  for (let place = 1; place <= messageCount; place++) {
    const isAnswer = place % 2 === 0;
    state.messages.insert({
      chat_id: chat.id,
      type: isAnswer ? 'SYSTEM' : 'USER',
      message: place === messageCount ? lastWords(name) : isAnswer ? answer : `第 ${place} 个问题`,
    });
  }
}

const row = (page: Page, name: string) => page.getByText(name, {exact: true});

async function goToList(page: Page): Promise<void> {
  await page.getByRole('button', {name: '返回'}).click();
  await page.getByRole('tab', {name: '对话'}).waitFor();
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

async function timeOpening(phone: PhonePage, names: string[]): Promise<number[]> {
  const best = names.map(() => Infinity);
  for (let round = 0; round < OPENINGS; round++) {
    for (const [at, name] of names.entries()) {
      const ms = await timePress(phone.page, row(phone.page, name), lastWords(name));
      best[at] = Math.min(best[at]!, ms);
      await phone.page.waitForTimeout(300);
      await goToList(phone.page);
      await phone.page.waitForTimeout(300);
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
  const [small = 0, large = 0] = await timeOpening(phone, names);
  await phone.close();
  return {what: 'Opening a chat of 50 and 5,000 messages', unit: 'ms', small, large, ratioAtMost: 1.3};
}

/** Flings the list up, frame by frame, until this text is drawn. */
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
        requestAnimationFrame(function move() {
          if (isDrawn) return resolve(watcher.disconnect());
          list.scrollTop -= 120;
          requestAnimationFrame(move);
        });
      }),
    text,
  );

async function measureScrolling({page, work}: PhonePage, when: string): Promise<Figure[]> {
  await liftPointer(page);
  // Found beforehand: the search brings a script of its own into the page, which is a long task.
  const list = await page.getByTestId('message-list').evaluateHandle(element => element);
  const longestTask = await watchTasks(page);
  const before = await work();
  await scrollUpTo(list, `第 ${LENGTH - SCROLLED_MESSAGES + 1} 个问题`);
  const script = (await work()).script - before.script;
  const longest = await longestTask();
  const rows = await page.getByTestId('message-rows').locator('> *').count();
  return [
    {
      what: `  script for ${SCROLLED_MESSAGES} of them scrolled, ${when}`,
      unit: 'ms',
      value: script,
      atMost: 2_000,
    },
    {what: '  longest task in that scroll', unit: 'ms', value: longest, atMost: 50},
    {what: '  rows mounted after it', unit: '', value: rows, atMost: 60},
  ];
}

async function scriptPerPiece(phone: PhonePage): Promise<number> {
  const piece = '再来一段。';
  const [skipped, counted] = [10, 30];
  phone.backend.scriptAnswer('any', {
    steps: Array.from({length: skipped + counted + 1}, () => [
      {event: {type: 'f', v: piece}},
      {pause: 150},
    ]).flat(),
  });
  await ask(phone.page, '继续');
  await phone.page.getByText(piece).waitFor();
  await untilSent(phone, skipped * piece.length);
  const before = await phone.work();
  await untilSent(phone, (skipped + counted) * piece.length);
  return ((await phone.work()).script - before.script) / counted;
}

async function measureLongChat(kind: string, answer: string): Promise<Figure[]> {
  const {phone, names} = await openWithChats([LENGTH], answer);
  const [opening = 0] = await timeOpening(phone, names);
  await row(phone.page, names[0]!).click();
  // The check against the server, which follows every opening, is no part of the scroll.
  await settled(() => phone.backend.requests.length, 0);
  await phone.page.waitForTimeout(3_000);
  const unasked = await measureScrolling(phone, 'before a question');
  const perPiece = await scriptPerPiece(phone);
  await phone.page.getByRole('button', {name: '停止生成'}).waitFor({state: 'hidden'});
  await settled(() => phone.backend.requests.length, 0);
  const asked = await measureScrolling(phone, 'after a question');
  await phone.close();
  return [
    {what: `From the press to the newest of 2,000 ${kind} messages`, unit: 'ms', value: opening, atMost: 140},
    ...unasked,
    {what: '  script for one more piece, just after a question', unit: 'ms', value: perPiece, atMost: 5},
    ...asked,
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
    ...(await medianOfThree(() => measureLongChat('short', SHORT_ANSWER))),
    ...(await medianOfThree(() => measureLongChat('long', LONG_ANSWER))),
    await compareOpenings(),
    ...(await medianOfThree(async () => [await compareKeys()])),
    await measureMemory(),
  ];
}
