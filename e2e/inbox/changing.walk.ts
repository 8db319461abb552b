import type {Page} from '@playwright/test';
import {chances} from '../../backend/inbox/habits.ts';
import {expect, test} from '../phone.ts';
import {button, openTab} from '../steps.ts';
import {talk} from './ground.ts';
import {layInbox, type StandIn} from './standIn.ts';
import {PATIENCE, bubbles, inquirerRow, reply} from './steps.ts';

/** `MESSAGES=200 SEED=7 WITHIN=3000` lets so many come, in another order, and holds the app to its three seconds. */
const COUNT = Number(process.env.MESSAGES ?? 25);
const SEED = Number(process.env.SEED ?? 1);
const LONGEST_MS = Number(process.env.WITHIN ?? PATIENCE.timeout);

const BUYERS = ['Anna', 'Bob', 'Carl', 'Dora', 'Emil', 'Fritz'].map((name, at) => ({
  cid: `c-${at}`,
  id: `id-${at}`,
  name,
  messages: talk(name, 10 + 7 * at),
}));

/** What the inbox page shows of its open conversation, message by message. */
const shownThere = async (inbox: StandIn) =>
  (await inbox.frame()).evaluate(() =>
    Array.from(document.querySelectorAll('.message-container .message-item-wrapper'), node =>
      Array.from(node.querySelectorAll('.text, .target-content'), text => text.textContent!.trim()),
    ),
  );

/** Names the newest message that the app lacks, or shows otherwise. Of a long conversation it draws the end first. */
async function difference(page: Page, inbox: StandIn): Promise<string | undefined> {
  const there = (await shownThere(inbox)).toReversed();
  const here = (await bubbles(page).allInnerTexts()).toReversed();
  if (there.length === 0 || here.length < Math.min(there.length, 10))
    return `${here.length} of ${there.length}`;
  const odd = here.findIndex((text, at) => there[at]?.some(part => !text.split('\n').includes(part)));
  return there[odd]?.join(' / ');
}

test.use({seed: 'empty'});

test(`${COUNT} messages come while conversations are opened, read and answered: the app shows what the page shows`, async ({
  page,
  openSignedIn,
}) => {
  test.setTimeout(90_000 + COUNT * 6000);
  const chance = chances(SEED);
  const pick = <Item>(items: readonly Item[]): Item => items[Math.floor(chance() * items.length)]!;
  const inbox = await layInbox(page, {
    rows: 0,
    conversations: BUYERS,
    options: {page: 'piecemeal', translates: true, seed: SEED},
  });
  await openSignedIn();
  await openTab(page, '阿里TM');

  let longestMs = 0;
  for (let written = 0; written < COUNT;) {
    const open = pick(BUYERS);
    await inquirerRow(page, open.name).click(PATIENCE);
    await expect(bubbles(page).first()).toBeVisible(PATIENCE);
    for (let more = 1 + Math.floor(chance() * 5); more > 0 && written < COUNT; more--) {
      written += 1;
      const to = chance() < 0.6 ? open : pick(BUYERS);
      await inbox.receive(to.cid, `${written} from ${to.name}`);
      if (chance() < 0.2) await reply(page, `${written} answered`);
      if (chance() < 0.5) await page.waitForTimeout(chance() * 1500);
    }
    // The page itself has to come to rest first.
    let last = '';
    await expect(async () => {
      const before = last;
      last = JSON.stringify(await shownThere(inbox));
      expect(last).toBe(before);
    }).toPass({intervals: [0, 1000], ...PATIENCE});
    const start = Date.now();
    await expect.poll(() => difference(page, inbox), {intervals: [100], timeout: LONGEST_MS}).toBeUndefined();
    longestMs = Math.max(longestMs, Date.now() - start);
    await button(page, '返回').click();
  }
  console.log(`The app was behind the page for ${longestMs} ms at most.`);
});
