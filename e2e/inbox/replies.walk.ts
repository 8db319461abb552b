import type {Delays} from '../../backend/inbox/types.ts';
import {expect, test} from '../phone.ts';
import {button, openTab, shown} from '../steps.ts';
import {talk} from './ground.ts';
import {layInbox} from './standIn.ts';
import {PATIENCE, bubble, inquirerRow, openInquirer, reply, replyBox} from './steps.ts';

/** `REPLIES=250` sends so many; `--repeat-each=4 --workers=4` makes a thousand of them. */
const COUNT = Number(process.env.REPLIES ?? 12);
const A_REPLY_MS = 20_000;

const BUYERS = Array.from({length: 10}, (_, at) => ({
  cid: `c-${at}`,
  name: `Buyer ${String.fromCharCode(65 + at)}`,
}));
const DELAYS: Partial<Delays> = {
  list: [0, 2500],
  id: [0, 1500],
  open: [0, 2500],
  card: [0, 1000],
  older: [0, 1500],
  reload: [4000, 30_000],
};

const pick = <Item>(items: readonly Item[]): Item => items[Math.floor(Math.random() * items.length)]!;

test.use({seed: 'empty'});

test(`${COUNT} replies under random delays and reloads: none is wrong, lost or doubled`, async ({
  page,
  openSignedIn,
}) => {
  test.setTimeout(60_000 + COUNT * A_REPLY_MS);
  const conversations = BUYERS.map(buyer => ({...buyer, id: buyer.cid, messages: talk(buyer.name, 25)}));
  const inbox = await layInbox(page, {rows: 0, conversations, options: DELAYS});
  await openSignedIn();
  await openTab(page, '阿里TM');

  const written: {cid: string; text: string}[] = [];
  while (written.length < COUNT) {
    const {cid, name} = pick(BUYERS);
    await inquirerRow(page, name).click({timeout: 20_000});
    // Some at once, before the page has the conversation, and some in one go.
    if (Math.random() < 0.5) await page.waitForTimeout(Math.random() * 3000);
    for (let more = pick([1, 1, 2, 3]); more > 0 && written.length < COUNT; more--) {
      const text = `${written.length + 1} for ${name}`;
      await reply(page, text);
      await expect(replyBox(page)).toHaveValue('');
      written.push({cid, text});
    }
    const again = button(page, '重新发送');
    if (await again.first().isVisible()) await again.first().click();
    await button(page, '返回').click();
  }

  const byText = (one: {text?: string}, other: {text?: string}) =>
    parseInt(one.text ?? '', 10) - parseInt(other.text ?? '', 10);
  const sent = async () => ((await inbox.log()) as typeof written).toSorted(byText);
  // What has failed waits for a press.
  for (let round = 0; round < 5 && (await sent()).length < COUNT; round++) {
    for (const {name} of BUYERS) {
      await inquirerRow(page, name).click({timeout: 20_000});
      await page.waitForTimeout(1500);
      const again = button(page, '重新发送');
      while (await again.first().isVisible()) {
        await again.first().click();
        await page.waitForTimeout(300);
      }
      await button(page, '返回').click();
    }
  }
  await expect.poll(sent, {timeout: 60_000}).toEqual(written);
  // Time for a second one to turn up.
  await page.waitForTimeout(5000);
  expect(await sent()).toEqual(written);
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
  await expect(shown(page, '尚未确认是否送达')).toBeVisible({timeout: 15_000 + PATIENCE.timeout});
  await button(page, '返回').click();
  await openInquirer(page, 'Carl');
  await page.reload();
  await openTab(page, '阿里TM');
  await openInquirer(page, 'Bob');
  await expect(bubble(page, 'My WeChat is 1')).toBeVisible();

  await button(page, '重新发送').click();
  await expect(page.getByRole('dialog')).toContainText('买家可能已经收到这条消息');
  await page.getByRole('dialog').getByText('取消', {exact: true}).click();
  await button(page, '删除').click();
  await page.getByRole('dialog').getByText('删除', {exact: true}).click();
  await expect(bubble(page, 'My WeChat is 1')).toHaveCount(0);
  await expect(bubble(page, 'Bob 3')).toBeVisible();
  expect(await inbox.log()).toEqual([]);
});
