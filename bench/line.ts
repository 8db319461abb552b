import type {BackendControls, SeenRequest} from '../backend/server.ts';
import type {Figure} from './figures.ts';
import {openPhonePage, type PhonePage} from './phonePage.ts';

/** What a request takes on the road. */
const LATENCY_MS = 100;
/** Nothing more is asked for by then. */
const QUIET_MS = 3000;

const CHATS = 2_000;
const FILES = 2_000;
const MESSAGES = 1_000;
const COMPANIES = 5_000;
const LONG_CHAT = '长对话';

function fill({state}: BackendControls): void {
  const user_id = state.demoUser.user_id;
  const chats = Array.from({length: CHATS}, (_, at) => {
    const time = new Date(Date.now() - (at + 1) * 3_600_000).toISOString();
    return state.chats.insert({
      user_id,
      name: `对话 ${at + 1}`,
      created_at: time,
      last_message_created_at: time,
    });
  });
  for (let at = 1; at <= FILES; at++) {
    state.files.insert({
      user_id,
      chat_id: chats[0]!.id,
      key: `${user_id}/1/${at}.md`,
      meta: {file_name: `报告 ${at}.md`},
    });
  }
  for (let at = 1; at <= COMPANIES; at++) state.companies.insert({user_id, display_name: `公司 ${at}`});
  const long = state.chats.insert({user_id, name: LONG_CHAT});
  for (let at = 1; at <= MESSAGES; at++) {
    state.messages.insert({chat_id: long.id, type: at % 2 ? 'USER' : 'SYSTEM', message: `第 ${at} 条`});
  }
}

async function toTabs({page}: PhonePage): Promise<void> {
  await page.getByRole('button', {name: '返回'}).click();
  await page.getByRole('tab', {name: '对话'}).waitFor();
}

/** From the request for a list to its first row on the screen, with nothing of it on the device. */
async function timeFirstRow(phone: PhonePage, request: string, tab: string, row: RegExp): Promise<number> {
  const {page, backend} = phone;
  await page.evaluate(() => {
    for (const key of Object.keys(localStorage))
      if (/\.(chat|cache)\./.test(key)) localStorage.removeItem(key);
  });
  const hold = backend.hold(request);
  await page.reload();
  await toTabs(phone);
  await page.getByRole('tab', {name: tab}).click();
  await hold.arrived;
  const start = performance.now();
  hold.release();
  await page.getByText(row).first().waitFor();
  // While it was held the request has had its time on the road.
  return performance.now() - start + LATENCY_MS;
}

async function untilQuiet({page, backend}: PhonePage): Promise<void> {
  for (let last = -1; last !== backend.requests.length;) {
    last = backend.requests.length;
    await page.waitForTimeout(QUIET_MS);
  }
}

/** Counts what is asked for from now until the line has been quiet for a while, and names what is too much. */
async function countRequests(phone: PhonePage, atMost: number, act: () => Promise<unknown>): Promise<number> {
  phone.backend.clearRequests();
  await act();
  await untilQuiet(phone);
  const asked = phone.backend.requests.map(({method, path}) => `${method} ${path}`);
  if (asked.length > atMost) console.log(asked.join('\n'));
  return asked.length;
}

/** From the first request for the customer book to the answer of the last one. */
async function timeWholeBook({page, backend}: PhonePage): Promise<number> {
  backend.clearRequests();
  await page.getByRole('tab', {name: '潜客'}).click();
  const isLast = ({path, query}: SeenRequest) =>
    path === '/prospect/companies' && query.page === String(COMPANIES / 50);
  const last = await backend.waitForRequest(isLast, {since: 0, timeoutMs: 60_000});
  return last.at + LATENCY_MS - backend.requestsTo('GET /prospect/companies')[0]!.at;
}

async function renameFirstChat({page}: PhonePage): Promise<void> {
  const row = (await page.getByText('对话 1', {exact: true}).boundingBox())!;
  await page.mouse.move(300, row.y);
  await page.mouse.down();
  await page.mouse.move(120, row.y, {steps: 8});
  await page.mouse.up();
  await page.getByText('编辑名称').click();
  await page.getByRole('textbox', {name: '对话名称'}).fill('新名');
  await page.getByRole('button', {name: '保存'}).click();
  await page.getByText('新名', {exact: true}).waitFor();
}

/** How much long lists ask of the line. */
export async function measure(): Promise<Figure[]> {
  const phone = await openPhonePage({fill});
  const {page, backend} = phone;
  backend.delay('GET /*', LATENCY_MS);
  const rows: [what: string, ms: number][] = [
    ['2,000 chats', await timeFirstRow(phone, 'GET /chats', '对话', /^对话 \d/)],
    ['2,000 files', await timeFirstRow(phone, 'GET /files', '文件', /^报告 \d/)],
    ['5,000 companies', await timeFirstRow(phone, 'GET /prospect/companies', '潜客', /^公司 \d/)],
  ];

  await page.reload();
  await toTabs(phone);
  await untilQuiet(phone);
  const wholeBook = await timeWholeBook(phone);
  await untilQuiet(phone);
  const bookAgain = await countRequests(phone, 2, () => page.getByRole('tab', {name: '潜客'}).click());

  await page.getByRole('tab', {name: '对话'}).click();
  await untilQuiet(phone);
  const change = await countRequests(phone, 2, () => renameFirstChat(phone));

  const openLongChat = async () => {
    await page.getByText(LONG_CHAT, {exact: true}).click();
    await page.getByText(`第 ${MESSAGES} 条`, {exact: true}).waitFor();
  };
  await openLongChat();
  await untilQuiet(phone);
  await page.reload();
  await toTabs(phone);
  await untilQuiet(phone);
  const opening = await countRequests(phone, 2, openLongChat);
  const start = await countRequests(phone, 25, () => page.reload());
  await phone.close();
  return [
    ...rows.map(([what, value]) => ({what: `First row of ${what}`, unit: 'ms', value, atMost: 600})),
    {what: 'All of 5,000 companies', unit: 'ms', value: wholeBook, atMost: 4000},
    {what: 'Requests for opening that book again', unit: '', value: bookAgain, atMost: 2},
    {what: 'Requests for a new name of one chat of 2,000', unit: '', value: change, atMost: 2},
    {what: 'Requests for opening a held chat of 1,000 messages', unit: '', value: opening, atMost: 2},
    {what: 'Requests of a start that finds nothing new', unit: '', value: start, atMost: 25},
  ];
}
