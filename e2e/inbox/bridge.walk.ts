import type {SeenRequest} from '../../backend/testing/controls.ts';
import {enterAccount, expect as expectAtOnce, test} from '../phone.ts';
import {button, leaveFirstChat, openTab, shown, tab} from '../steps.ts';
import {ANNA, BOB, CARL, GROUND} from './ground.ts';
import {layInbox} from './standIn.ts';
import {
  PATIENCE,
  bubble,
  bubbles,
  inquirerRow,
  inquirerRows,
  openInquirer,
  reply,
  replyBox,
  storedOf,
} from './steps.ts';

const expect = expectAtOnce.configure(PATIENCE);

test.use({seed: 'empty'});

const BATCH = 'POST /inquirers/sessions/batch';
const UPLOAD = 'POST /inquirers/ali/:cid/messages';
const SHEET = '请在下方国际站完成登录';

const rowsOf = ({body}: SeenRequest) => (body as {sessions: {ali_inquirer_id: string}[]}).sessions;
const uploadOf = ({path, body}: SeenRequest) => {
  const {messages} = body as {messages: {content: string}[]};
  return {cid: decodeURIComponent(path.split('/')[3]!), texts: messages.map(({content}) => content)};
};

test('the seller is found signed in, signs out for good, and signs in again in the sheet', async ({
  page,
  backend,
  openSignedIn,
}) => {
  const inbox = await layInbox(page);
  await openSignedIn();
  const batch = await backend.waitForRequest(BATCH, {since: 0, timeoutMs: PATIENCE.timeout});
  expect(rowsOf(batch).slice(0, 2)).toMatchObject([
    {ali_inquirer_id: ANNA, owner_ali_id: 's1', inquirer_name: 'Anna'},
    {ali_inquirer_id: BOB, owner_ali_id: 's1'},
  ]);
  await openTab(page, '阿里TM');
  await expect(button(page, '已登录国际站')).toHaveText('L');
  await expect(shown(page, SHEET)).toBeHidden();

  await button(page, '已登录国际站').click();
  await page.getByRole('menuitem', {name: '退出登录'}).click();
  await expect(shown(page, '未登录')).toBeVisible();
  await expect(inquirerRows(page)).toHaveCount(0);

  await page.reload();
  await openTab(page, '阿里TM');
  await expect(shown(page, '未登录国际站，登录后可查看询盘人')).toBeVisible();
  await button(page, '关闭').click();
  await expect(shown(page, SHEET)).toBeHidden();
  await button(page, '未登录国际站').click();
  await (await inbox.frame()).getByRole('button', {name: '登录'}).click();
  await expect(shown(page, SHEET)).toBeHidden();
  await expect(inquirerRow(page, 'Anna')).toBeVisible();
});

test('a reply passes a running history pull, and goes to nobody while its buyer is not listed', async ({
  page,
  backend,
  openSignedIn,
}) => {
  const unlisted = {...GROUND, rows: 0, conversations: GROUND.conversations.filter(({cid}) => cid !== CARL)};
  const inbox = await layInbox(page);
  await openSignedIn();
  await openTab(page, '阿里TM');
  await inquirerRow(page, 'Anna').click();
  await expect(bubble(page, 'Anna 45')).toBeInViewport();
  await expect.poll(() => storedOf(ANNA, backend)?.[0]).toBeGreaterThanOrEqual(20);

  await button(page, '客户背调').click();
  await expect(shown(page, '会话尚未同步完成，Tessaly正在查看会话，请稍等')).toBeVisible();
  // The assistant's chat is open by then.
  await expect(replyBox(page)).toBeHidden();
  await button(page, '返回').click();
  await expect(replyBox(page)).toBeVisible();
  await button(page, '返回').click();
  await openInquirer(page, 'Bob');
  await reply(page, 'to Bob');
  await expect.poll(inbox.log, {timeout: 10_000}).toEqual([{cid: BOB, text: 'to Bob'}]);
  // The page has taken it, but may have yet to show it.
  await expect(page.getByLabel('发送中')).toBeHidden();

  await button(page, '返回').click();
  await openInquirer(page, 'Carl');
  await inbox.load(unlisted);
  await reply(page, 'price 5');
  await expect(shown(page, '发送失败，请稍后重试')).toBeVisible({timeout: 30_000});
  expect(await inbox.log()).toHaveLength(1);

  await inbox.load(GROUND);
  await button(page, '重新发送').click();
  await expect.poll(inbox.log).toEqual([
    {cid: BOB, text: 'to Bob'},
    {cid: CARL, text: 'price 5'},
  ]);
  expect(storedOf(ANNA, backend)?.[1]).toBe(false);

  await button(page, '返回').click();
  await inbox.load(unlisted);
  await expect(inquirerRow(page, 'Carl')).toHaveCount(0);
  await expect(inquirerRow(page, 'Anna')).toBeVisible();
});

test('on a slow page a hasty user finds each buyer’s own messages, and the reply box keeps the focus', async ({
  page,
  backend,
  openSignedIn,
}) => {
  const inbox = await layInbox(page);
  await openSignedIn();
  await openTab(page, '阿里TM');
  await openInquirer(page, 'Anna');
  await inbox.set({open: 2200});
  for (const name of ['Carl', 'Dora', 'Bob']) {
    await button(page, '返回').click();
    await inquirerRow(page, name).click();
  }
  await expect(inquirerRows(page)).toHaveCount(0);
  await reply(page, 'at once');

  await expect.poll(inbox.log).toEqual([{cid: BOB, text: 'at once'}]);
  await expect(bubbles(page)).toHaveText([/Bob 1/, /Bob 2/, /Bob 3/, /at once/]);
  for (const {cid, texts} of backend.requestsTo(UPLOAD).map(uploadOf)) {
    const name = GROUND.conversations.find(conversation => conversation.cid === cid)?.name;
    expect(texts.filter(text => !text.startsWith(`${name} `) && text !== 'at once')).toEqual([]);
  }

  const chooser = page.waitForEvent('filechooser');
  await button(page, '添加附件').click();
  await button(page, '相册').click();
  await (await chooser).setFiles({name: 'valve.png', mimeType: 'image/png', buffer: Buffer.from('four')});
  await expect.poll(async () => (await inbox.log())[1]).toMatchObject({cid: BOB, bytes: 4});

  await replyBox(page).focus();
  await (await inbox.frame()).locator('textarea').evaluate(editor => editor.focus());
  await expect(replyBox(page)).toBeFocused();
});

test('a buyer who writes raises one notice, also over a restart, and a badge', async ({
  page,
  openSignedIn,
}) => {
  const notices: string[] = [];
  await page.exposeFunction('notify', (line: string) => notices.push(line));
  await page.addInitScript(`
    window.Notification = class {
      static permission = 'granted';
      constructor(title, {body}) { notify(title + ': ' + body); }
    };`);
  // Otherwise the page opens its top row by itself after the restart, and Carl counts as read.
  const inbox = await layInbox(page, {options: {opensFirst: false}});
  await openSignedIn();
  await openTab(page, '阿里TM');
  await expect(inquirerRow(page, 'Carl')).toBeVisible();
  await tab(page, '对话').click();
  const told = ['来自 Hugo 的未读消息: Hugo 1', '来自 Carl 的未读消息: Price?'];

  await expect.poll(() => notices).toEqual(told.slice(0, 1));
  await inbox.receive(CARL, 'Price?');
  await expect.poll(() => notices).toEqual(told);
  await page.reload();
  await openTab(page, '阿里TM');
  await expect(inquirerRow(page, 'Carl').getByTestId('unread-badge')).toHaveText('1');
  // Time for a second notice.
  await page.waitForTimeout(1500);
  expect(notices).toEqual(told);
});

test('the next user does not start on the former one’s inbox, although nobody signed out', async ({
  page,
  backend,
  openSignedIn,
}) => {
  const inbox = await layInbox(page);
  await openSignedIn();
  await leaveFirstChat(page);
  backend.state.sessions.clear();
  await page.reload();
  await expect(page.getByText('手机号登录')).toBeVisible();

  backend.clearRequests();
  await enterAccount(page, '13700137000');
  await expect((await inbox.frame()).getByRole('button', {name: '登录', includeHidden: true})).toBeAttached();
  expect(backend.requestsTo(BATCH)).toEqual([]);
});
