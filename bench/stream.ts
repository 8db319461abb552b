import type {Browser, Page} from '@playwright/test';
import type {AnswerScript} from '../backend/answer/script.ts';
import type {Figure} from './figures.ts';
import {openPhonePage, SLOWER, type PhonePage} from './phonePage.ts';
import {countRedraws, readRedraws} from './redraws.ts';
import {writeReport} from './reportText.ts';

const ANSWER_LENGTH = 60_000;
const PIECE_LENGTH = 24;
const PIECE_MS = 16;

/** An answer as a fast model writes it. */
export function streamReport(length: number): AnswerScript {
  const text = writeReport(length);
  const steps: AnswerScript['steps'] = [];
  for (let start = 0; start < length; start += PIECE_LENGTH) {
    steps.push({event: {type: 'f', v: text.slice(start, start + PIECE_LENGTH)}}, {pause: PIECE_MS});
  }
  return {steps};
}

export async function ask(page: Page, question: string): Promise<void> {
  await page.getByPlaceholder('现在就开始吧，输入公司名试试！').fill(question);
  await page.getByRole('button', {name: '发送', exact: true}).click();
}

/** Waits until the backend has sent this much of its newest answer. */
export async function untilSent({backend}: PhonePage, length: number): Promise<void> {
  const sent = () => backend.state.messages.all().at(-1)?.message.length ?? 0;
  while (sent() < length) await new Promise(resolve => setTimeout(resolve, 5));
}

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  tdur?: number;
  args?: {name?: string};
}

/** Records the page's tasks; the returned function ends that and gives the longest, in processor time. */
async function watchTasks(browser: Browser, page: Page): Promise<() => Promise<number>> {
  await browser.startTracing(page, {categories: ['disabled-by-default-devtools.timeline', '__metadata']});
  return async () => {
    const {traceEvents} = JSON.parse(String(await browser.stopTracing())) as {traceEvents: TraceEvent[]};
    const isPage = new Set(
      traceEvents.filter(({args}) => args?.name === 'CrRendererMain').map(({pid, tid}) => `${pid} ${tid}`),
    );
    const tasks = traceEvents.filter(({name, pid, tid}) => name === 'RunTask' && isPage.has(`${pid} ${tid}`));
    return Math.max(...tasks.map(({tdur = 0}) => tdur / 1000));
  };
}

async function timeAnswer(): Promise<Figure[]> {
  const phone = await openPhonePage();
  await phone.slowDown(SLOWER);
  phone.backend.scriptAnswer('any', streamReport(ANSWER_LENGTH));
  await ask(phone.page, '写一份市场报告');

  const quarter = ANSWER_LENGTH / 4;
  await untilSent(phone, 1);
  const longestTask = await watchTasks(phone.page.context().browser()!, phone.page);
  const begunAt = performance.now();
  const atStart = await phone.work();
  await untilSent(phone, quarter);
  const afterFirst = await phone.work();
  await untilSent(phone, 3 * quarter);
  const beforeLast = await phone.work();
  await untilSent(phone, ANSWER_LENGTH);
  const atEnd = await phone.work();
  const seconds = (performance.now() - begunAt) / 1000;
  const longest = await longestTask();
  await phone.close();

  const perThousand = (from: {script: number}, to: {script: number}) =>
    ((to.script - from.script) / quarter) * 1000;
  return [
    {
      what: 'Script per 1,000 characters, first quarter of an answer of 60,000',
      unit: 'ms',
      value: perThousand(atStart, afterFirst),
      atMost: 100,
    },
    {
      what: 'Script per 1,000 characters, last quarter',
      unit: 'ms',
      value: perThousand(beforeLast, atEnd),
      atMost: 100,
    },
    {what: 'Longest task while it is written', unit: 'ms', value: longest, atMost: 50},
    {
      what: 'Main thread busy',
      unit: '%',
      value: (atEnd.all - atStart.all) / seconds / 10,
      atMost: 35,
    },
  ];
}

async function countRows(): Promise<Figure[]> {
  const phone = await openPhonePage({script: countRedraws});
  phone.backend.scriptAnswer('any', streamReport(6_000));
  await ask(phone.page, '写一份市场报告');
  await untilSent(phone, 1_000);
  const before = await readRedraws(phone.page);
  await untilSent(phone, 5_000);
  const after = await readRedraws(phone.page);
  await phone.close();
  return [
    {
      what: 'Rows redrawn for each piece of text',
      unit: '',
      value: (after.rows - before.rows) / (4_000 / PIECE_LENGTH),
      atMost: 1,
    },
  ];
}

/** A long answer while it is being written, on a processor four times slower. */
export const measure = async (): Promise<Figure[]> => [...(await countRows()), ...(await timeAnswer())];
