import {medianOfThree, type Figure} from '../figures.ts';
import type {PhonePage} from '../phonePage.ts';
import {ask, untilSent} from '../stream.ts';
import type {WatchedPage} from '../watchedPage.ts';
import {ANSWERS, LENGTH, isChecked, openChat, openRival, openWithChats, slowly} from './longChat.ts';

const PIECE = '再来一段。';
/** Longer than the app gathers pieces, so that it draws each for itself. */
const PIECE_MS = 150;
const [SKIPPED, COUNTED] = [5, 16];

const inApp = (phone: PhonePage) =>
  slowly(phone, async () => {
    const {page, backend, work} = phone;
    backend.scriptAnswer('any', {
      steps: Array.from({length: SKIPPED + COUNTED + 1}, () => [
        {event: {type: 'f', v: PIECE}},
        {pause: PIECE_MS},
      ]).flat(),
    });
    await ask(page, '继续');
    await untilSent(phone, PIECE.length);
    await untilSent(phone, SKIPPED * PIECE.length);
    const before = await work();
    await untilSent(phone, (SKIPPED + COUNTED) * PIECE.length);
    const script = (await work()).script - before.script;
    await page.getByRole('button', {name: '停止生成'}).waitFor({state: 'hidden'});
    return script / COUNTED;
  });

const inRival = (rival: WatchedPage) =>
  slowly(rival, async () => {
    const grow = (times: number) =>
      rival.page.evaluate(([piece, count, everyMs]) => window.growAnswer(piece, count, everyMs), [
        PIECE,
        times,
        PIECE_MS,
      ] as const);
    await grow(SKIPPED);
    const before = await rival.work();
    await grow(COUNTED);
    return ((await rival.work()).script - before.script) / COUNTED;
  });

/** What it takes to draw one more piece of an answer at the end of a long chat. */
export async function measure(): Promise<Figure[]> {
  const rival = await openRival();
  await openChat(rival.page);
  const figures: Figure[] = [];
  for (const kind of ['short', 'long'] as const) {
    const phone = await openWithChats(ANSWERS[kind]);
    await openChat(phone.page);
    await isChecked(phone);
    const what = `Script for one more piece after ${LENGTH} ${kind} messages`;
    figures.push(
      ...(await medianOfThree(async () => {
        const plain = kind === 'short' ? await inRival(rival) : undefined;
        const value = await inApp(phone);
        const own: Figure = {what, unit: 'ms', value, atMost: 5};
        return plain === undefined
          ? [own]
          : [
              {what: `${what}, beside plain bubbles`, unit: 'ms', rival: plain, value, ratioAtMost: 0.65},
              own,
            ];
      })),
    );
    await phone.close();
  }
  await rival.close();
  return figures;
}
