import type {Page} from '@playwright/test';
import type {ScriptStep} from '../backend/answer/script.ts';
import {medianOfThree, type Figure} from './figures.ts';
import {liftPointer} from './pageTools.ts';
import {openPhonePage, type PhonePage} from './phonePage.ts';
import {countRedraws, readRedraws} from './redraws.ts';
import {writeReport} from './reportText.ts';
import {watchFrames, watchTasks} from './tasks.ts';
import {SLOWER} from './watchedPage.ts';

const ANSWER_LENGTH = 60_000;
const PIECE_LENGTH = 24;
const PIECE_MS = 16;
/** Enough for all that follows an answer's last piece, the write to the device included. */
const END_MS = 1500;
const LAST_WORDS = '到此为止';

/** An answer as a fast model writes it. */
export function streamReport(length: number, type = 'f'): ScriptStep[] {
  const text = writeReport(length);
  const steps: ScriptStep[] = [];
  for (let start = 0; start < length; start += PIECE_LENGTH) {
    steps.push({event: {type, v: text.slice(start, start + PIECE_LENGTH)}}, {pause: PIECE_MS});
  }
  return steps;
}

export async function ask(page: Page, question: string): Promise<void> {
  await page.getByPlaceholder('现在就开始吧，输入公司名试试！').fill(question);
  await page.getByRole('button', {name: '发送', exact: true}).click();
  await liftPointer(page);
}

/** Waits until the backend has sent this much of its newest answer. */
export async function untilSent({backend}: PhonePage, length: number): Promise<void> {
  const sent = () => backend.state.messages.all().at(-1)?.message.length ?? 0;
  while (sent() < length) await new Promise(resolve => setTimeout(resolve, 5));
}

/** Asks for the long answer, and waits for its first piece. */
async function startAnswer(): Promise<PhonePage> {
  const phone = await openPhonePage();
  await phone.slowDown(SLOWER);
  const end = {event: {type: 'f', v: `\n\n${LAST_WORDS}`}};
  phone.backend.scriptAnswer('any', {steps: [...streamReport(ANSWER_LENGTH), end]});
  await ask(phone.page, '写一份市场报告');
  await untilSent(phone, 1);
  return phone;
}

async function timeAnswer(): Promise<Figure[]> {
  const phone = await startAnswer();
  const quarter = ANSWER_LENGTH / 4;
  const readAt = async (length: number) => {
    await untilSent(phone, length);
    return {...(await phone.work()), at: performance.now()};
  };
  const atStart = await readAt(1);
  const afterFirst = await readAt(quarter);
  const beforeLast = await readAt(3 * quarter);
  const atEnd = await readAt(ANSWER_LENGTH);
  await phone.close();

  const perThousand = (from: {script: number}, to: {script: number}) =>
    ((to.script - from.script) / quarter) * 1000;
  const [first, last] = [perThousand(atStart, afterFirst), perThousand(beforeLast, atEnd)];
  const busy = ((atEnd.all - beforeLast.all) / (atEnd.at - beforeLast.at)) * 100;
  return [
    {
      what: 'Script per 1,000 characters, first quarter of an answer of 60,000',
      unit: 'ms',
      value: first,
      atMost: 95,
    },
    {what: 'Script per 1,000 characters, last quarter', unit: 'ms', value: last, atMost: 95},
    {what: 'The last quarter against the first', unit: 'ms', small: first, large: last, ratioAtMost: 1.1},
    {what: 'Main thread busy, last quarter', unit: '%', value: busy, atMost: 35},
  ];
}

/** A trace slows down what it records, so it gets an answer of its own: up to the buttons below it. */
async function traceAnswer(): Promise<Figure> {
  const phone = await startAnswer();
  const longestTask = await watchTasks(phone.page);
  await untilSent(phone, ANSWER_LENGTH + 1);
  // Looking for the buttons would be a long task itself, among so many elements.
  await phone.page.waitForTimeout(END_MS);
  const longest = await longestTask();
  await phone.close();
  return {what: 'Longest task while it is written', unit: 'ms', value: longest, atMost: 50};
}

/** Counting frames keeps the page busy itself, so it gets an answer of its own. */
async function watchAnswer(): Promise<Figure[]> {
  const phone = await startAnswer();
  const lostFrames = await watchFrames(phone.page);
  await untilSent(phone, ANSWER_LENGTH - 1_000);
  const shownAt = phone.page.evaluate(
    words =>
      new Promise<number>(resolve => {
        new MutationObserver(changes => {
          const nodes = changes.flatMap(({type, target, addedNodes}) =>
            type === 'characterData' ? [target] : [...addedNodes],
          );
          if (nodes.some(node => node.textContent?.includes(words))) resolve(Date.now());
        }).observe(document.body, {childList: true, characterData: true, subtree: true});
      }),
    LAST_WORDS,
  );
  await untilSent(phone, ANSWER_LENGTH + 1);
  const sentAt = Date.now();
  const behind = (await shownAt) - sentAt;
  const lost = await lostFrames();
  await phone.close();
  return [
    {what: 'Frames lost, of 2,400', unit: '', value: Math.round(lost * 24), atMost: 20},
    {what: 'Behind the server at the end', unit: 'ms', value: behind, atMost: 70},
  ];
}

/** A report that is written into the sheet of a phone, or into its tab beside the answer. */
async function scriptPerReportPiece(isWide: boolean): Promise<number> {
  const length = 12_000;
  const {page, backend, work, close} = await openPhonePage({isWide});
  const opened = Promise.withResolvers<void>();
  backend.scriptAnswer('any', {
    steps: [
      {event: {type: 't', v: '写报告'}},
      {until: opened.promise},
      ...streamReport(length, 'rc'),
      {event: {type: 'f', v: LAST_WORDS}},
    ],
  });
  await ask(page, '写一份市场报告');
  await page.getByText('报告生成中...').last().waitFor();
  await page.waitForTimeout(1000);
  const before = await work();
  opened.resolve();
  const isSent = () => backend.state.messages.all().at(-1)?.message.includes(LAST_WORDS);
  while (!isSent()) await page.waitForTimeout(20);
  const script = (await work()).script - before.script;
  await close();
  return script / (length / PIECE_LENGTH);
}

const compareReports = async (): Promise<Figure> => ({
  what: 'Script for a piece of a report, on a phone and in a tab',
  unit: 'ms',
  small: await scriptPerReportPiece(false),
  large: await scriptPerReportPiece(true),
  ratioAtMost: 1.5,
});

async function countRows(): Promise<Figure[]> {
  const phone = await openPhonePage({script: countRedraws});
  phone.backend.scriptAnswer('any', {steps: streamReport(6_000)});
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
export const measure = async (): Promise<Figure[]> => [
  ...(await countRows()),
  ...(await medianOfThree(async () => [
    ...(await timeAnswer()),
    await traceAnswer(),
    ...(await watchAnswer()),
  ])),
  await compareReports(),
];
