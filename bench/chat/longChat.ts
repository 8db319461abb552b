import type {Page} from '@playwright/test';
import type {BackendControls} from '../../backend/server.ts';
import {timePress} from '../pageTools.ts';
import {openPhonePage, type PhonePage} from '../phonePage.ts';
import {writeReport} from '../reportText.ts';
import {openRivalPage} from '../rivalPage.ts';
import {SLOWER, type WatchedPage} from '../watchedPage.ts';

export const LENGTH = 2_000;

const SHORT_ANSWER = '德国的球阀采购多由区域分销商完成，建议先寄样品，再谈年度框架。';
const LONG_ANSWER = writeReport(700);
export const ANSWERS = {short: SHORT_ANSWER, long: LONG_ANSWER};

const nameOf = (messageCount: number) => `${messageCount} 条消息`;

/** The last words of a chat, by which its newest message is found. */
const lastWords = (name: string) => `到此为止，${name}`;

/** A chat in which questions and answers take turns. */
const textsOf = (name: string, messageCount: number, answer: string): string[] =>
  Array.from({length: messageCount}, (_, at) =>
    at === messageCount - 1 ? lastWords(name) : at % 2 ? answer : `第 ${at + 1} 个问题`,
  );

export function addChat(
  {state}: BackendControls,
  name: string,
  messageCount: number,
  answer = LONG_ANSWER,
): void {
  const user_id = state.demoUser.user_id;
  const chat = state.chats.insert({name, user_id});
  for (const [at, message] of textsOf(name, messageCount, answer).entries())
    state.messages.insert({chat_id: chat.id, type: at % 2 ? 'SYSTEM' : 'USER', message});
}

const row = (page: Page, name: string) => page.getByText(name, {exact: true});

export async function openChat(page: Page, name = nameOf(LENGTH)): Promise<void> {
  await row(page, name).tap();
  await page.getByText(lastWords(name), {exact: true}).waitFor();
}

export async function goToList(page: Page): Promise<void> {
  const back = page.getByRole('button', {name: '返回'});
  await back.tap();
  await back.waitFor({state: 'hidden'});
}

/** Waits until a number has stopped growing. */
async function settled(read: () => number, from: number): Promise<void> {
  for (let before = from, now = read(); now !== before || now === from; now = read()) {
    before = now;
    await new Promise(resolve => setTimeout(resolve, 500));
  }
}

/** The check against the server, which follows every opening and every question, is no part of what comes then. */
export const isChecked = ({backend}: PhonePage): Promise<void> => settled(() => backend.requests.length, 0);

/** Opens a chat for the first time and waits until the device holds all of it. */
async function fetchChat({page, backend}: PhonePage, name: string): Promise<void> {
  const pages = () => backend.requestsTo('GET /chats/:id/messages').length;
  const before = pages();
  await openChat(page, name);
  await settled(pages, before);
}

/** Opens the app on its list of chats, all of which are in memory by then. */
export async function openWithChats(answer: string, messageCounts = [LENGTH]): Promise<PhonePage> {
  const phone = await openPhonePage({
    fill: backend => messageCounts.forEach(count => addChat(backend, nameOf(count), count, answer)),
  });
  await goToList(phone.page);
  for (const count of messageCounts) {
    await fetchChat(phone, nameOf(count));
    await goToList(phone.page);
  }
  return phone;
}

/** Starts the app anew, up to its list of chats. */
export async function restart({page}: PhonePage): Promise<void> {
  await page.reload();
  await goToList(page);
}

/** The same chat as plain bubbles in a list that many apps use. */
export async function openRival(): Promise<WatchedPage> {
  const rival = await openRivalPage('chat');
  const name = nameOf(LENGTH);
  await rival.page.evaluate(chat => window.showChat(chat.name, chat.texts), {
    name,
    texts: textsOf(name, LENGTH, SHORT_ANSWER),
  });
  return rival;
}

/**
 * Measures on a slow processor. A page that is slowed down keeps a core busy even while it rests, so no other one
 * may be at the same time.
 */
export async function slowly<T>({slowDown}: WatchedPage, measure: () => Promise<T>): Promise<T> {
  await slowDown(SLOWER);
  const measured = await measure();
  await slowDown(1);
  return measured;
}

/** Milliseconds from the press on a chat's row to the frame that shows its newest message. Ends on the list again. */
export async function timeOpening(watched: WatchedPage, messageCount = LENGTH): Promise<number> {
  const {page} = watched;
  const name = nameOf(messageCount);
  const ms = await slowly(watched, () => timePress(page, row(page, name), lastWords(name), {isFinger: true}));
  await page.waitForTimeout(200);
  await goToList(page);
  await page.waitForTimeout(200);
  return ms;
}
