import type {Page} from '@playwright/test';
import {chances, drawHabits} from '../../backend/inbox/habits.ts';
import type {Delays, Sent} from '../../backend/inbox/types.ts';
import {expect, test} from '../phone.ts';
import {button, openTab, shown} from '../steps.ts';
import {talk} from './ground.ts';
import {layInbox} from './standIn.ts';
import {PATIENCE, bubble, bubbles, inquirerRow, openInquirer, reply, replyBox} from './steps.ts';

/** `SEEDS=1-20 REPLIES=25` sends five hundred, on twenty pages of different habits. */
const [FIRST_SEED = 1, LAST_SEED = FIRST_SEED] = (process.env.SEEDS ?? process.env.INBOX_SEED ?? '1')
  .split('-')
  .map(Number);
const COUNT = Number(process.env.REPLIES ?? 12);
const A_REPLY_MS = 30_000;
/** Longer than the page takes to show what was sent. */
const UNTIL_SHOWN_MS = 25_000;
const A_BUYERS_BYTES = 1000;

const BUYERS = Array.from({length: 14}, (_, at) => ({
  cid: `c-${at}`,
  name: `Buyer ${String.fromCharCode(65 + at)}`,
}));
const DELAYS: Partial<Delays> = {
  list: [0, 2500],
  id: [0, 1500],
  open: [0, 2500],
  card: [0, 1000],
  reload: [4000, 30_000],
};

/** Replies of one buyer that read alike. Each text has a number, and a buyer's pictures count as one. */
interface Written {
  cid: string;
  key: string;
  count: number;
  /** So often it was sent again after the app had said that the buyer may have it. */
  warned: number;
}

const keyOf = (words: string) => /#\d+/.exec(words)?.[0] ?? 'picture';
const WORDS = [
  (key: string) => `${key} Price is 5`,
  (key: string) => `Thank you 😊 ${key}`,
  (key: string) => `${key}👍🏽`,
  (key: string) => `${key} See https://shop.example/products/ball-valve?size=50&kind=brass for all`,
  (key: string) => `Dear Sir,\n\n${key} is  ready.\nBest regards`,
];

/** How many of the replies that read alike stand as failed, and how many as not certain. */
type Marks = (key: string) => {failed: number; uncertain: number};

const NEVER = {doubled: 0, lost: 0, wrongBuyer: 0, arrivedButFailed: 0};

/** What became of the replies, by what the buyers got and what the app says of it. */
function outcomesOf(written: Written[], log: Sent[], marks: Map<string, Marks>) {
  const keyIn = (entry: Sent) => ('text' in entry ? keyOf(entry.text) : 'picture');
  const isWritten = (entry: Sent) =>
    written.some(({cid, key}) => cid === entry.cid && key === keyIn(entry)) &&
    (!('bytes' in entry) || BUYERS[Math.floor(entry.bytes / A_BUYERS_BYTES)]?.cid === entry.cid);
  const outcomes = {
    arrived: 0,
    failed: 0,
    uncertain: 0,
    doubledAfterWarning: 0,
    arrivedButUncertain: 0,
    ...NEVER,
    wrongBuyer: log.filter(entry => !isWritten(entry)).length,
  };
  for (const {cid, key, count, warned} of written) {
    const arrived = log.filter(entry => entry.cid === cid && keyIn(entry) === key).length;
    const {failed, uncertain} = marks.get(cid)!(key);
    const missing = Math.max(0, count - arrived);
    const surplus = Math.max(0, arrived - count);
    const notFailed = Math.max(0, missing - failed);
    const own = {
      arrived: count - missing,
      failed: Math.min(missing, failed),
      uncertain: Math.min(notFailed, uncertain),
      doubledAfterWarning: Math.min(surplus, warned),
      arrivedButUncertain: Math.max(0, uncertain - notFailed),
      doubled: Math.max(0, surplus - warned),
      lost: Math.max(0, notFailed - uncertain),
      arrivedButFailed: Math.max(0, failed - missing),
    };
    for (const name of Object.keys(own) as (keyof typeof own)[]) outcomes[name] += own[name];
    if (own.doubled + own.lost + own.arrivedButFailed + own.arrivedButUncertain > 0)
      console.log(cid, key, JSON.stringify({count, warned, arrived, failed, uncertain}));
  }
  return outcomes;
}

/** What the list says of the replies to a buyer. */
const markOf = (page: Page, name: string) => inquirerRow(page, name).getByText(/^\[有回复(未发出|待确认)\]$/);

/** Of the open conversation. */
async function marksOf(page: Page): Promise<Marks> {
  const texts = await bubbles(page).allInnerTexts();
  return (key: string) => {
    const own = texts.filter(text => keyOf(text) === key);
    return {
      failed: own.filter(text => /发送失败|图片未发送/.test(text)).length,
      uncertain: own.filter(text => text.includes('尚未确认是否送达')).length,
    };
  };
}

async function sendPicture(page: Page, bytes: number) {
  const pictures = bubbles(page).getByRole('button', {name: 'Image, tap to view full size'});
  const before = await pictures.count();
  const chooser = page.waitForEvent('filechooser');
  await expect(replyBox(page)).toBeVisible();
  // It stays open after the first picture.
  const menu = button(page, '添加附件');
  if (await menu.isVisible()) await menu.click();
  await button(page, '相册').click();
  await (await chooser).setFiles({name: 'valve.png', mimeType: 'image/png', buffer: Buffer.alloc(bytes)});
  await expect.poll(() => pictures.count()).toBeGreaterThan(before);
}

const succeeds = (act: Promise<unknown>) =>
  act.then(
    () => true,
    () => false,
  );

test.use({seed: 'empty'});

for (let seed = FIRST_SEED; seed <= LAST_SEED; seed++)
  test(`${COUNT} replies over reloads and restarts: none is wrong, lost or doubled (seed ${seed})`, async ({
    page,
    openSignedIn,
  }) => {
    test.setTimeout(120_000 + COUNT * A_REPLY_MS);
    const chance = chances(seed);
    const pick = <Item>(items: readonly Item[]): Item => items[Math.floor(chance() * items.length)]!;
    const conversations = BUYERS.map(buyer => ({...buyer, id: buyer.cid, messages: talk(buyer.name, 25)}));
    const options = {page: 'piecemeal' as const, ...drawHabits(seed), ...DELAYS};
    const inbox = await layInbox(page, {rows: 0, conversations, options});
    page.setDefaultTimeout(60_000);
    await openSignedIn();
    await openTab(page, '阿里TM');

    const written: Written[] = [];
    const noteOf = (cid: string, key: string) => {
      const known = written.find(one => one.cid === cid && one.key === key);
      if (known) return known;
      const note = {cid, key, count: 0, warned: 0};
      written.push(note);
      return note;
    };

    async function sendAgain(cid: string) {
      const again = button(page, '重新发送').first();
      if (!(await again.isVisible())) return;
      // The page may show the reply at any moment, and the button goes.
      const bubbleOfIt = bubbles(page).filter({has: again}).first();
      const text = await bubbleOfIt.innerText({timeout: 1000}).catch(() => '');
      if (!(await succeeds(again.click({timeout: 1000})))) return;
      const dialog = page.getByRole('dialog').filter({hasText: '买家可能已经收到'});
      // One that has failed is sent without a question.
      if (!(await succeeds(dialog.waitFor({timeout: 1000})))) return;
      const isBold = chance() < 0.5;
      await dialog.getByText(isBold ? '重新发送' : '取消', {exact: true}).click();
      if (isBold) noteOf(cid, keyOf(text)).warned++;
    }

    for (let sent = 0; sent < COUNT;) {
      const {cid, name} = pick(BUYERS);
      await inquirerRow(page, name).click({timeout: 30_000});
      // Some at once, before the page has the conversation, and some in one go.
      if (chance() < 0.5) await page.waitForTimeout(chance() * 3000);
      for (let more = pick([1, 1, 2, 3]); more > 0 && sent < COUNT; more--) {
        sent += 1;
        if (chance() < 0.1) {
          // The size tells whose it is.
          await sendPicture(page, BUYERS.findIndex(buyer => buyer.cid === cid) * A_BUYERS_BYTES + sent);
          noteOf(cid, 'picture').count++;
          continue;
        }
        const note = noteOf(cid, `#${sent}`);
        const words = pick(WORDS)(note.key);
        // Some say the same twice.
        const times = sent < COUNT && chance() < 0.15 ? 2 : 1;
        for (; note.count < times; note.count++) {
          await reply(page, words);
          await expect(replyBox(page)).toHaveValue('');
          // Until then the box takes the same text for an echo of its own.
          await page.waitForTimeout(150);
        }
        sent += times - 1;
      }
      // The app never sent these.
      if (chance() < 0.2) await inbox.receive(cid, 'We are closed today', 'right');
      if (chance() < 0.2) await inbox.receive(pick(written).cid, `${pick(written).key} Price is 6`, 'right');
      if (chance() < 0.3) await sendAgain(cid);
      if (chance() < 0.1) {
        await page.reload();
        await openTab(page, '阿里TM');
      } else await button(page, '返回').click();
    }

    // What is under way comes to its end. What has failed is sent again, once.
    await inbox.set({reload: 0});
    const answered = BUYERS.filter(({cid}) => written.some(one => one.cid === cid));
    const hasSettled = () => expect(page.getByLabel('发送中')).toHaveCount(0, {timeout: 240_000});
    async function lookAt(name: string, act: () => Promise<void>) {
      await inquirerRow(page, name).click({timeout: 30_000});
      await expect(bubbles(page).first()).toBeVisible({timeout: 60_000});
      await hasSettled();
      await act();
      await button(page, '返回').click();
    }
    for (const {name} of answered)
      await lookAt(name, async () => {
        const failed = bubbles(page).filter({hasText: '发送失败'});
        for (let left = await failed.count(); left > 0; left--)
          await failed.first().getByRole('button', {name: '重新发送'}).click();
        await hasSettled();
      });
    // By now the page has nothing to do but to show each.
    const marks = new Map<string, Marks>();
    for (const {cid, name} of answered)
      await lookAt(name, async () => {
        // The list draws its last rows first, and the replies are among these.
        const replies = written.filter(one => one.cid === cid).reduce((sum, {count}) => sum + count, 0);
        await expect.poll(() => bubbles(page).count()).toBeGreaterThan(replies);
        await expect(shown(page, '尚未确认是否送达'))
          .toHaveCount(0, {timeout: UNTIL_SHOWN_MS})
          .catch(() => {});
        marks.set(cid, await marksOf(page));
      });
    // The list tells the same.
    for (const {cid, name} of answered) {
      const left = written.filter(one => one.cid === cid).map(({key}) => marks.get(cid)!(key));
      const isMarked = left.some(({failed, uncertain}) => failed + uncertain > 0);
      await expect(markOf(page, name)).toHaveCount(isMarked ? 1 : 0);
    }

    const outcomes = outcomesOf(written, await inbox.log(), marks);
    console.log(`seed ${seed}:`, JSON.stringify(outcomes));
    expect(outcomes).toMatchObject(NEVER);
  });

test('a reply that the page takes and never shows is not certain, over a restart, until it is given up', async ({
  page,
  openSignedIn,
}) => {
  test.slow();
  const inbox = await layInbox(page, {options: {page: 'piecemeal', refuses: 'WeChat'}});
  await openSignedIn();
  await openTab(page, '阿里TM');
  await openInquirer(page, 'Bob');
  await reply(page, 'My WeChat is 1');
  await button(page, '返回').click();
  await openInquirer(page, 'Carl');
  await reply(page, 'Dear Carl');
  await expect.poll(inbox.log, {timeout: 10_000}).toMatchObject([{text: 'Dear Carl'}]);
  await expect(shown(page, 'Bob：暂时无法确认消息是否送达')).toBeVisible({
    timeout: 15_000 + PATIENCE.timeout,
  });
  await button(page, '返回').click();
  await openInquirer(page, 'Bob');
  await expect(shown(page, '尚未确认是否送达')).toBeVisible({timeout: 15_000 + PATIENCE.timeout});
  await button(page, '返回').click();
  await openInquirer(page, 'Carl');
  await page.reload();
  await openTab(page, '阿里TM');
  await expect(markOf(page, 'Bob')).toHaveText('[有回复待确认]', PATIENCE);
  await openInquirer(page, 'Bob');
  // It is somebody else's.
  await inbox.receive('bob', 'We are closed today', 'right');
  await expect(bubble(page, 'We are closed today')).toBeVisible(PATIENCE);
  await expect(bubble(page, 'My WeChat is 1')).toBeVisible();

  await button(page, '重新发送').click();
  await expect(page.getByRole('dialog')).toContainText('买家可能已经收到这条消息');
  await page.getByRole('dialog').getByText('取消', {exact: true}).click();
  await button(page, '删除').click();
  await page.getByRole('dialog').getByText('删除', {exact: true}).click();
  await expect(bubble(page, 'My WeChat is 1')).toHaveCount(0);
  await expect(bubble(page, 'Bob 3')).toBeVisible();
  await button(page, '返回').click();
  await expect(markOf(page, 'Bob')).toHaveCount(0);
  expect(await inbox.log()).toHaveLength(1);
});
