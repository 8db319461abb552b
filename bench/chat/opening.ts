import {medianOfThree, type Figure} from '../figures.ts';
import type {WatchedPage} from '../watchedPage.ts';
import {ANSWERS, LENGTH, openRival, openWithChats, timeOpening} from './longChat.ts';

const OPENINGS = 3;

/** The quickest of several openings each, which take turns: what else the machine does meets all of them. */
async function timeInTurn(...cases: (readonly [WatchedPage, number?])[]): Promise<number[]> {
  const best = cases.map(() => Infinity);
  for (let round = 0; round < OPENINGS; round++) {
    for (const [at, [page, messageCount]] of cases.entries())
      best[at] = Math.min(best[at]!, await timeOpening(page, messageCount));
  }
  return best;
}

/** How soon a chat shows that is on the device already. */
export async function measure(): Promise<Figure[]> {
  const rival = await openRival();
  const short = await openWithChats(ANSWERS.short);
  const besideRival = await medianOfThree(async () => {
    const [plain = 0, value = 0] = await timeInTurn([rival], [short]);
    const what = `From the press to the newest of ${LENGTH} messages`;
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
    ...besideRival,
    {what: `The same of ${LENGTH} long messages`, unit: 'ms', value, atMost: 140},
    {what: 'Opening a chat of 50 and 5,000 messages', unit: 'ms', small, large, ratioAtMost: 1.3},
  ];
}
