import {medianOfThree, type Figure} from '../figures.ts';
import type {PhonePage} from '../phonePage.ts';
import type {WatchedPage} from '../watchedPage.ts';
import {ANSWERS, LENGTH, openRival, openWithChats, restart, timeOpening} from './longChat.ts';

const OPENINGS = 3;
const STARTS = 3;
/** The app has the newest chat at hand. This one it has not read since its start. */
const OTHER = LENGTH - 1;
/** Somebody looks for his chat before he presses. */
const LOOK_MS = 3000;

/** The quickest of several openings each, which take turns: what else the machine does meets all of them. */
async function timeInTurn(...cases: (readonly [WatchedPage, number?])[]): Promise<number[]> {
  const best = cases.map(() => Infinity);
  for (let round = 0; round < OPENINGS; round++) {
    for (const [at, [page, messageCount]] of cases.entries())
      best[at] = Math.min(best[at]!, await timeOpening(page, messageCount));
  }
  return best;
}

const middle = (times: number[]): number => times.toSorted((one, other) => one - other)[times.length >> 1]!;

async function timeFirst(page: WatchedPage): Promise<number> {
  await page.page.waitForTimeout(LOOK_MS);
  return timeOpening(page);
}

/**
 * The first opening after each of several starts, in turn with a plain page that has just been opened, too; and the
 * next one, of another chat.
 */
async function timeAfterStarts(app: PhonePage): Promise<{value: number; rival: number; other: number}> {
  const times = {value: [] as number[], rival: [] as number[], other: [] as number[]};
  for (let start = 0; start < STARTS; start++) {
    await restart(app);
    times.value.push(await timeFirst(app));
    times.other.push(await timeOpening(app, OTHER));
    const rival = await openRival();
    times.rival.push(await timeFirst(rival));
    await rival.close();
  }
  return {value: middle(times.value), rival: middle(times.rival), other: middle(times.other)};
}

/** How soon a chat shows that is on the device already. */
export async function measure(): Promise<Figure[]> {
  const short = await openWithChats(ANSWERS.short, [OTHER, LENGTH]);
  const afterStart = await medianOfThree(async () => {
    const {value, rival, other} = await timeAfterStarts(short);
    const what = `From the first press after a start to the newest of ${LENGTH} messages`;
    return [
      {what: `${what}, beside plain bubbles`, unit: 'ms', rival, value, ratioAtMost: 0.6},
      {what, unit: 'ms', value, atMost: 120},
      {what: 'The same of the next chat, read from the device', unit: 'ms', value: other, atMost: 140},
    ];
  });
  const rival = await openRival();
  const later = await medianOfThree(async () => {
    const [plain = 0, value = 0] = await timeInTurn([rival], [short]);
    const what = `From a later press to the newest of ${LENGTH} messages`;
    return [
      {what: `${what}, beside plain bubbles`, unit: 'ms', rival: plain, value, ratioAtMost: 0.6},
      {what, unit: 'ms', value, atMost: 140},
    ];
  });
  await rival.close();
  await short.close();

  const long = await openWithChats(ANSWERS.long, [50, LENGTH, 5_000]);
  const [small = 0, value = 0, large = 0] = await timeInTurn([long, 50], [long, LENGTH], [long, 5_000]);
  await long.close();
  return [
    ...afterStart,
    ...later,
    {what: `The same of ${LENGTH} long messages`, unit: 'ms', value, atMost: 140},
    {what: 'Opening a chat of 50 and 5,000 messages', unit: 'ms', small, large, ratioAtMost: 1.3},
  ];
}
