import {createServer} from 'node:http';
import type {AddressInfo} from 'node:net';
import {setTimeout as sleep} from 'node:timers/promises';
import type {Page} from '@playwright/test';
import type {ScriptStep} from '../backend/answer/script.ts';
import {medianOfThree, type Figure} from './figures.ts';
import {openPhonePage, type PhonePage} from './phonePage.ts';
import {countRedraws, readRedraws} from './redraws.ts';
import {writeFullReport, writeReport} from './reportText.ts';
import {openRivalPage} from './rivalPage.ts';
import {watchFrames, watchTasks} from './tasks.ts';
import {SLOWER, type WatchedPage} from './watchedPage.ts';

const ANSWER_LENGTH = 60_000;
const PIECE_LENGTH = 24;
const PIECE_MS = 16;
/** In characters: one part is measured at an answer's beginning and one at its end. All between comes in a rush. */
const PART = 4_800;
/** Behind the last part, frames are counted: in so many of them that no single one decides. */
const FRAMES_PART = 9_600;
const STEADY_END = PART + FRAMES_PART;
/** Until then most of the page's time goes into running its code for the first time. */
const WARM_UP = 2_400;
/** The page answers for a part only when it has time, and the rush must not be counted with it. */
const BEFORE_RUSH = 480;
const RUSHED_PIECE_LENGTH = 384;
const AFTER_RUSH_MS = 2000;
/** Nobody types faster, and the app uses the time. */
const BEFORE_QUESTION_MS = 1500;
/** Enough for all that follows an answer's last piece, the write to the device included. */
const END_MS = 1500;
const LAST_WORDS = '到此为止';

/** A plain page that does the same is the measure where the aim is a ratio. */
const AIMS = {
  longestTaskMs: 45,
  longestTaskRatio: 0.63,
  scriptAtStartRatio: 1.5,
  scriptAtEndRatio: 1.65,
  proseScriptMs: 95,
  busyPercent: 40,
  lostFrames: 50,
  behindMs: 110,
};

type TextStep = {event: {type: string; v: string}} | {pause: number};

function streamText(text: string, type: string, pieceLength = PIECE_LENGTH): TextStep[] {
  const steps: TextStep[] = [];
  for (let start = 0; start < text.length; start += pieceLength) {
    steps.push({event: {type, v: text.slice(start, start + pieceLength)}}, {pause: PIECE_MS});
  }
  return steps;
}

/** An answer as a fast model writes it. */
export const streamReport = (length: number, type = 'f'): ScriptStep[] =>
  streamText(writeReport(length), type);

const streamLongAnswer = (text: string): TextStep[] => [
  ...streamText(text.slice(0, WARM_UP + PART + BEFORE_RUSH), 'f'),
  ...streamText(text.slice(WARM_UP + PART + BEFORE_RUSH, -STEADY_END), 'f', RUSHED_PIECE_LENGTH),
  {pause: AFTER_RUSH_MS},
  ...streamText(text.slice(-STEADY_END), 'f'),
  {event: {type: 'f', v: `\n\n${LAST_WORDS}`}},
];

/**
 * A phone has no pointer. Wherever one rests, the browser looks in every frame for what it points at, and lays out
 * the page twice for that. Only a page that has never met one is free of it.
 */
async function forgetPointer(page: Page): Promise<void> {
  await page.reload();
  await page.getByText('新对话').first().waitFor();
}

export async function ask(page: Page, question: string): Promise<void> {
  await page.getByPlaceholder('现在就开始吧，输入公司名试试！').fill(question);
  await page
    .getByRole('button', {name: '发送', exact: true})
    .evaluate((button: HTMLElement) => button.click());
}

/** Waits until the backend has sent this much of its newest answer. */
export async function untilSent({backend}: PhonePage, length: number): Promise<void> {
  const sent = () => backend.state.messages.all().at(-1)?.message.length ?? 0;
  while (sent() < length) await new Promise(resolve => setTimeout(resolve, 5));
}

/** A page into which an answer is being written. */
interface Answer extends WatchedPage {
  /** Waits until so many of its characters have been sent. */
  untilSent: (length: number) => Promise<void>;
}

async function writeInApp(text: string): Promise<Answer> {
  const phone = await openPhonePage();
  await forgetPointer(phone.page);
  await phone.page.waitForTimeout(BEFORE_QUESTION_MS);
  await phone.slowDown(SLOWER);
  phone.backend.scriptAnswer('any', {steps: streamLongAnswer(text)});
  await ask(phone.page, '写一份市场报告');
  return {...phone, untilSent: length => untilSent(phone, length)};
}

/** The same text arrives in the same way in a plain page. */
async function writeInRival(text: string): Promise<Answer> {
  let sent = 0;
  const server = createServer(async (_request, response) => {
    response.writeHead(200, {'Content-Type': 'text/event-stream', 'Access-Control-Allow-Origin': '*'});
    for (const step of streamLongAnswer(text)) {
      if ('pause' in step) await sleep(step.pause);
      else {
        response.write(`data: ${JSON.stringify(step.event.v)}\n\n`);
        sent += step.event.v.length;
      }
    }
  }).listen(0);
  const rival = await openRivalPage('stream');
  await rival.page.context().grantPermissions(['local-network-access']);
  await rival.slowDown(SLOWER);
  const {port} = server.address() as AddressInfo;
  await rival.page.evaluate(address => window.showAnswer(address), `http://localhost:${port}/`);
  return {
    ...rival,
    async untilSent(length) {
      // oxlint-disable-next-line no-unmodified-loop-condition -- the server adds to it during the wait
      while (sent < length) await sleep(5);
    },
    async close() {
      server.close();
      server.closeAllConnections();
      await rival.close();
    },
  };
}

/** Milliseconds from the moment at which the last words are sent to the one at which they are in the page. */
async function timeLastWords({page, untilSent}: Answer): Promise<number> {
  const shownAt = page.evaluate(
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
  await untilSent(ANSWER_LENGTH + 1);
  const sentAt = Date.now();
  return (await shownAt) - sentAt;
}

async function timeAnswer(answer: Answer) {
  const readAt = async (length: number) => {
    await answer.untilSent(length);
    return {...(await answer.work()), at: performance.now()};
  };
  const atStart = await readAt(WARM_UP);
  const afterFirst = await readAt(WARM_UP + PART);
  const beforeLast = await readAt(ANSWER_LENGTH - STEADY_END + 1);
  const afterLast = await readAt(ANSWER_LENGTH - FRAMES_PART);
  // Counting frames keeps the page busy itself, so it gets a part of its own.
  const lostFrames = await watchFrames(answer.page);
  await answer.untilSent(ANSWER_LENGTH - 1_000);
  const behind = await timeLastWords(answer);
  const lost = (await lostFrames()) / 100;
  await answer.close();
  return {
    first: ((afterFirst.script - atStart.script) / PART) * 1000,
    last: ((afterLast.script - beforeLast.script) / PART) * 1000,
    busy: ((afterLast.all - beforeLast.all) / (afterLast.at - beforeLast.at)) * 100,
    lost: Math.round(lost * 2400),
    behind,
  };
}

/** Up to the buttons below the answer. A trace slows down what it records, so it gets an answer of its own. */
async function findLongestTask(answer: Answer): Promise<number> {
  await answer.untilSent(1);
  const longestAtStart = await watchTasks(answer.page);
  await answer.untilSent(PART);
  const atStart = await longestAtStart();
  await answer.untilSent(ANSWER_LENGTH - STEADY_END + 1);
  const longestAtEnd = await watchTasks(answer.page);
  await answer.untilSent(ANSWER_LENGTH + 1);
  // Looking for the buttons would be a long task itself, among so many elements.
  await answer.page.waitForTimeout(END_MS);
  const longest = Math.max(atStart, await longestAtEnd());
  await answer.close();
  return longest;
}

async function traceAnswer(text: string): Promise<Figure[]> {
  const rival = await findLongestTask(await writeInRival(text));
  const value = await findLongestTask(await writeInApp(text));
  return [
    {what: 'Longest task while it is written', unit: 'ms', value, atMost: AIMS.longestTaskMs},
    {what: 'The same beside the plain page', unit: 'ms', rival, value, ratioAtMost: AIMS.longestTaskRatio},
  ];
}

/** A report that is written into the sheet of a phone, or into its tab beside the answer. */
async function scriptPerReportPiece(isWide: boolean): Promise<number> {
  const length = 6_000;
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

async function measureLightAnswer(): Promise<Figure[]> {
  const app = await timeAnswer(await writeInApp(writeReport(ANSWER_LENGTH)));
  return [
    {
      what: 'Prose: script per 1,000 characters, at the start',
      unit: 'ms',
      value: app.first,
      atMost: AIMS.proseScriptMs,
    },
    {
      what: 'Prose: script per 1,000 characters, at the end',
      unit: 'ms',
      value: app.last,
      atMost: AIMS.proseScriptMs,
    },
    {what: 'Prose: main thread busy', unit: '%', value: app.busy, atMost: AIMS.busyPercent},
  ];
}

async function measureFullAnswer(): Promise<Figure[]> {
  const text = writeFullReport(ANSWER_LENGTH);
  const rival = await timeAnswer(await writeInRival(text));
  const app = await timeAnswer(await writeInApp(text));
  return [
    {
      what: 'Tables, code and lists: script per 1,000 characters, at the start of 60,000',
      unit: 'ms',
      rival: rival.first,
      value: app.first,
      ratioAtMost: AIMS.scriptAtStartRatio,
    },
    {
      what: 'The same at the end',
      unit: 'ms',
      rival: rival.last,
      value: app.last,
      ratioAtMost: AIMS.scriptAtEndRatio,
    },
    {what: 'The end against the start', unit: 'ms', small: app.first, large: app.last, ratioAtMost: 1.1},
    {what: 'Main thread busy', unit: '%', value: app.busy, atMost: AIMS.busyPercent},
    {what: 'Frames lost, of 2,400', unit: '', value: app.lost, atMost: AIMS.lostFrames},
    {what: 'Behind the server at the end', unit: 'ms', value: app.behind, atMost: AIMS.behindMs},
  ];
}

/** A long answer while it is being written, on a processor four times slower. */
export const measure = async (): Promise<Figure[]> => [
  ...(await countRows()),
  ...(await measureLightAnswer()),
  ...(await medianOfThree(measureFullAnswer)),
  ...(await medianOfThree(() => traceAnswer(writeFullReport(ANSWER_LENGTH)))),
  await compareReports(),
];
