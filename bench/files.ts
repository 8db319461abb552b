import type {Page} from '@playwright/test';
import type {BackendControls} from '../backend/server.ts';
import type {Figure} from './figures.ts';
import {openPhonePage, type PhonePage} from './phonePage.ts';
import {timePress} from './pageTools.ts';
import {writeReport} from './reportText.ts';
import {SLOWER} from './watchedPage.ts';

const ROUNDS = 5;
/** What a request takes on the road. */
const LATENCY_MS = 40;
const PAGE_SIZE = 20;

const nameOf = (place: number) => `报告 ${place}.md`;

function serveFiles(backend: BackendControls, count: number): void {
  const files = Array.from({length: count}, (_, at) => ({
    id: at + 1,
    chat_id: 1,
    chat_name: '背景调查',
    updated_at: new Date(Date.now() - at * 3_600_000).toISOString(),
    key: `u/1/${at + 1}.md`,
    url: `http://localhost:5002/storage/v1/object/public/files/u/1/${at + 1}.md`,
    meta: {file_name: nameOf(at + 1)},
  }));
  backend.reply('GET /files', ({query}) => {
    const start = (Number(query.page) - 1) * PAGE_SIZE;
    return {json: {data: files.slice(start, start + PAGE_SIZE), total: count, pageSize: PAGE_SIZE}};
  });
}

const fileTab = (page: Page) => page.getByRole('tab', {name: '文件'});

/** Starts the app anew and goes to its tabs. */
async function restart(page: Page): Promise<void> {
  await page.reload();
  await page.getByRole('button', {name: '返回'}).click();
  await fileTab(page).waitFor();
}

/** How long somebody new on a device, and quicker than the first answer, looks at the cover. */
async function timeCover(count: number): Promise<number> {
  let release = () => {};
  const {page, backend, close} = await openPhonePage({
    fill(controls) {
      serveFiles(controls, count);
      ({release} = controls.hold('GET /files'));
    },
  });
  await page.getByRole('button', {name: '返回'}).click();
  await fileTab(page).click();
  await page.getByText('加载中...').waitFor();
  backend.delay('GET /files', LATENCY_MS);
  const start = performance.now();
  release();
  await page.getByText(nameOf(1), {exact: true}).waitFor();
  const ms = performance.now() - start;
  await close();
  return ms;
}

/** A phone that holds a list of this length. */
async function openWithFiles(count: number): Promise<PhonePage> {
  const phone = await openPhonePage({fill: backend => serveFiles(backend, count)});
  await readUpTo(phone, Math.ceil(count / PAGE_SIZE), 0);
  return phone;
}

async function readUpTo({page, backend}: PhonePage, number: number, since: number): Promise<void> {
  await backend.waitForRequest(({path, query}) => path === '/files' && query.page === String(number), {
    since,
    timeoutMs: 120_000,
  });
  await page.waitForTimeout(1000);
}

/** The first opening of the list after a start of the app. */
async function timeOpening(phone: PhonePage): Promise<number> {
  const {page, backend, slowDown} = phone;
  const since = backend.requests.length;
  await restart(page);
  await readUpTo(phone, 1, since);
  await slowDown(SLOWER);
  const ms = await timePress(page, fileTab(page), nameOf(1));
  await slowDown(1);
  return ms;
}

/** A short and a long list in turns; the best of each counts. */
async function compareOpenings([few, many]: [number, number]): Promise<{small: number; large: number}> {
  const [short, long] = [await openWithFiles(few), await openWithFiles(many)];
  const best = {small: Infinity, large: Infinity};
  for (let round = 0; round < ROUNDS; round++) {
    best.small = Math.min(best.small, await timeOpening(short));
    best.large = Math.min(best.large, await timeOpening(long));
  }
  await short.close();
  await long.close();
  return best;
}

/** From the press on a report of this length to its first lines. */
async function timeReport({page, backend}: PhonePage, length: number): Promise<number> {
  const text = backend.reply('GET /storage/v1/object/authenticated/*', {text: writeReport(length)});
  const ms = await timePress(page, page.getByText(nameOf(1), {exact: true}), '1. 德国工业阀门市场');
  text.remove();
  // The rest is still being drawn.
  await page.waitForTimeout(2000);
  await page.getByRole('button', {name: '返回'}).last().click();
  await page.waitForTimeout(500);
  return ms;
}

async function compareReports([short, long]: [number, number]): Promise<{small: number; large: number}> {
  const phone = await openPhonePage({fill: backend => serveFiles(backend, 1)});
  await phone.page.getByRole('button', {name: '返回'}).click();
  await fileTab(phone.page).click();
  const best = {small: Infinity, large: Infinity};
  for (let round = 0; round < ROUNDS; round++) {
    best.small = Math.min(best.small, await timeReport(phone, short));
    best.large = Math.min(best.large, await timeReport(phone, long));
  }
  await phone.close();
  return best;
}

/** From the press to the preview of a picture with this many messages. */
async function timePicture(count: number): Promise<number> {
  const pairs = Array.from({length: count / 2}, (_, at) => at + 1);
  const {page, close} = await openPhonePage({
    fill({state}) {
      const chat = state.chats.insert({name: '长对话', user_id: state.demoUser.user_id});
      for (const pair of pairs) {
        state.messages.insert({chat_id: chat.id, type: 'USER', message: `第 ${pair} 个问题`});
        state.messages.insert({chat_id: chat.id, type: 'SYSTEM', message: writeReport(700)});
      }
    },
  });
  await page.getByRole('button', {name: '返回'}).click();
  await page.getByText('长对话', {exact: true}).click();
  await page.getByText(`第 ${pairs.length} 个问题`, {exact: true}).waitFor();
  await page.getByRole('button', {name: '分享', exact: true}).last().click();
  await page.mouse.move(200, 300);
  for (const pair of pairs.toReversed().slice(1)) {
    const question = page.getByRole('checkbox', {name: `选择消息 第 ${pair} 个问题`, exact: true});
    // A message is drawn only once it is near.
    for (let turn = 0; turn < 20 && (await question.count()) === 0; turn++) {
      await page.mouse.wheel(0, -400);
      await page.waitForTimeout(60);
    }
    await question.dispatchEvent('click');
  }
  await page.getByText(`已选择${count}条消息`).waitFor();

  const ms = await timePress(page, page.getByText('分享图片', {exact: true}), '分享图片预览');
  await close();
  return ms;
}

/** The list of files, reports, and pictures of a chat. */
export async function measure(): Promise<Figure[]> {
  return [
    {
      what: 'Covered screen while 20 and 1,000 files are read',
      unit: 'ms',
      small: await timeCover(20),
      large: await timeCover(1_000),
      ratioAtMost: 3,
    },
    {
      what: 'Opening a list of 100 and 10,000 files',
      unit: 'ms',
      ...(await compareOpenings([100, 10_000])),
      ratioAtMost: 1.3,
    },
    {
      what: 'Opening a report of 20,000 and 400,000 characters',
      unit: 'ms',
      ...(await compareReports([20_000, 400_000])),
      ratioAtMost: 3,
    },
    {
      what: 'Making a picture of 10 and 100 messages',
      unit: 'ms',
      small: await timePicture(10),
      large: await timePicture(100),
      ratioAtMost: 11,
    },
  ];
}
