import type {Page} from '@playwright/test';
import {ANNA, BOB, DORA, GROUND} from '../inbox/ground.ts';
import {layInbox, type StandIn} from '../inbox/standIn.ts';
import {
  PATIENCE,
  bubble,
  chooser,
  bubbles,
  customerFact,
  inquirerRow,
  inquirerRows,
  openInquirer,
  pullDown,
  reply,
  replyBox,
  scrollToOldest,
  storedOf,
} from '../inbox/steps.ts';
import {expect as expectAtOnce, test as phoneTest} from '../phone.ts';
import {ask, button, openTab, questionField, shown} from '../steps.ts';

const expect = expectAtOnce.configure(PATIENCE);

const UPLOAD = 'POST /inquirers/ali/:cid/messages';

/** Every walk begins on the list of the inbox. */
const test = phoneTest.extend<{inbox: StandIn}>({
  inbox: [
    async ({page, openSignedIn}, use) => {
      // Some walks name the first message that shows, one looks for a buyer far down, and a list that grows under a
      // finger's swing goes on with it.
      const inbox = await layInbox(page, {options: {messagesAtOnce: 20, fetch: 150, older: 250}});
      await openSignedIn();
      await openTab(page, '阿里TM');
      await expect(inquirerRow(page, 'Anna')).toBeVisible();
      await use(inbox);
    },
    {auto: true},
  ],
});
test.use({seed: 'empty'});

const goBack = (page: Page) => button(page, '返回').click();

test('the list is searched, read on at its end and read anew by a pull', async ({page}) => {
  await expect(inquirerRow(page, 'Hugo').getByTestId('unread-badge')).toHaveText('99+');
  await expect(inquirerRow(page, '询盘人 nameless')).toBeVisible();
  await inquirerRow(page, 'Ida').click();
  await expect(shown(page, '询盘人信息异常，请刷新页面')).toBeVisible();

  await page.mouse.move(200, 500);
  await expect(async () => {
    await page.mouse.wheel(0, -40);
    await page.mouse.wheel(0, 2000);
    await expectAtOnce(inquirerRow(page, 'Buyer 45')).toBeAttached({timeout: 400});
  }).toPass({intervals: [0]});

  await page.getByTestId('inquirer-list').evaluate(list => (list.scrollTop = 0));
  // While further rows are being loaded, the list can't be pulled.
  await expect(async () => {
    await pullDown(page);
    await expectAtOnce(inquirerRow(page, 'Buyer 45')).toHaveCount(0, {timeout: 3000});
  }).toPass();

  await button(page, '搜索').click();
  await page.keyboard.type('ANN');
  await expect(inquirerRows(page)).toHaveCount(1);
  await page.keyboard.press('Control+A');
  await page.keyboard.type('Buyer 200');
  await expect(page.getByText(/^已查找\d+个会话，正在继续查找/)).toBeVisible();
  await expect(inquirerRow(page, 'Buyer 200')).toBeVisible();
  await page.keyboard.type('x');
  await expect(shown(page, '未找到匹配的询盘人')).toBeVisible();
  await button(page, '取消').click();
});

test('an open conversation follows the buyer, and the list the page', async ({page, inbox}) => {
  await openInquirer(page, 'Anna');
  await inbox.receive(ANNA, '800 pcs, not 500!');
  await expect(bubble(page, '800 pcs, not 500!')).toBeInViewport();
  await inbox.receive(BOB, '> 500 pcs, see www.bolt.de');
  await goBack(page);
  const badge = inquirerRow(page, 'Bob').getByTestId('unread-badge');
  await expect(badge).toHaveText('1');
  await expect(inquirerRow(page, 'Anna').getByTestId('unread-badge')).toHaveCount(0);
  await openInquirer(page, 'Bob');
  await expect(bubbles(page).getByRole('link')).toHaveText('www.bolt.de');

  await replyBox(page).fill('Dear Bob,');
  await replyBox(page).press('Enter');
  await page.keyboard.type('yes');
  await goBack(page);
  await openInquirer(page, 'Anna');
  await expect(replyBox(page)).toHaveValue('');
  await goBack(page);
  await openInquirer(page, 'Bob');
  await expect(replyBox(page)).toHaveValue('Dear Bob,\nyes');

  // The page stays in his conversation, and reads there what the user has not seen.
  await goBack(page);
  await inbox.receive(BOB, 'Still there?');
  await expect(badge).toHaveText('1');
  await inbox.receive(BOB, 'Hello?');
  await expect(badge).toHaveText('2');
  await openInquirer(page, 'Bob');
  await expect(bubble(page, 'Hello?')).toBeInViewport();
  await goBack(page);
  await expect(badge).toHaveCount(0);
});

test('older messages come by a pull, without a jump, and a searched one is brought into view', async ({
  page,
  backend,
  inbox,
}) => {
  await inquirerRow(page, 'Anna').click();
  await expect(bubble(page, 'Anna 45')).toBeInViewport();
  await expect.poll(() => storedOf(ANNA, backend)?.[0]).toBeGreaterThanOrEqual(20);
  expect(backend.requestsTo(UPLOAD)[0]?.body).toMatchObject({owner_ali_id: 's1', version: 2});

  await scrollToOldest(page);
  const place = await bubble(page, 'Anna 26').boundingBox();
  await pullDown(page);
  await expect(bubble(page, 'Anna 25')).toBeAttached();
  await expect.poll(() => bubble(page, 'Anna 26').boundingBox()).toEqual(place);
  await expect.poll(() => storedOf(ANNA, backend)?.[0]).toBeGreaterThanOrEqual(40);

  // One pull may bring the first message, and only the next one that nothing stands before it.
  await expect(async () => {
    await scrollToOldest(page);
    await pullDown(page);
    await expectAtOnce(shown(page, '没有更多数据了')).toBeInViewport({timeout: 3000});
  }).toPass();
  await pullDown(page);

  await button(page, '滚动到底部').click();
  await expect(bubble(page, 'Anna 45')).toBeInViewport();

  for (const _time of ['first', 'again']) {
    await button(page, '聊天信息').click();
    await button(page, '查找聊天记录').click();
    await page.getByPlaceholder('搜索聊天内容').fill(' ANNA 17');
    await shown(page, 'Anna 17').click();
    await expect(bubble(page, 'Anna 17')).toBeInViewport();
    await button(page, '滚动到底部').click();
    await expect(bubble(page, 'Anna 45')).toBeInViewport();
  }
  await inbox.receive(ANNA, 'And the price?');
  await expect(bubble(page, 'And the price?')).toBeInViewport();
});

test('every kind of message has its own look', async ({page}) => {
  await openInquirer(page, 'Kim');
  await expect(async () => {
    await scrollToOldest(page);
    await expectAtOnce(bubble(page, '早上好')).toBeInViewport({timeout: 500});
  }).toPass();
  await page.getByRole('button', {name: 'Image, tap to view full size'}).first().click();
  const viewer = page.getByRole('dialog', {name: '大图'});
  const widthOf = async () => (await viewer.getByRole('img', {name: '图片预览'}).boundingBox())!.width;
  await expect(button(page, '保存图片')).toBeVisible();
  const before = await widthOf();
  await button(page, '放大').click();
  await expect.poll(widthOf).toBeGreaterThan(before);
  const saved = page.waitForEvent('download');
  await button(page, '保存图片').click();
  expect((await saved).suggestedFilename()).toMatch(/\.svg$/);
  await button(page, '关闭').click();

  const inOrder = [
    '早上好',
    'spec.pdf',
    '2048 B',
    '12 KB',
    '500 Pieces',
    'Dear Sir, we need CE',
    'ID: ab12',
    'Order: 123',
    '请在国际站查看此内容',
    'No type',
  ];
  for (const text of inOrder) await bubble(page, text).scrollIntoViewIfNeeded();
});

test('a reply shows at once, goes out once, and can be sent again after a failure', async ({page, inbox}) => {
  await openInquirer(page, 'Anna');
  await scrollToOldest(page);
  await reply(page, '  hi ');
  await expect(replyBox(page)).toHaveValue('');
  await expect(bubble(page, 'hi')).toBeInViewport();
  await expect(replyBox(page)).toBeEditable();

  await page.keyboard.type('one');
  await page.keyboard.press('Shift+Enter');
  await expect(replyBox(page)).toHaveValue('one\n');

  await expect.poll(inbox.log).toHaveLength(1);
  await inbox.set({hide: ['send']});
  await reply(page, 'yo');
  await expect(shown(page, '发送失败，请稍后重试')).toBeVisible();
  await expect(shown(page, '发送失败 请重试')).toBeInViewport();
  await inbox.set({hide: []});
  await button(page, '重新发送').click();
  await expect(shown(page, '发送失败 请重试')).toBeHidden();
  await expect.poll(inbox.log).toEqual([
    {cid: ANNA, text: 'hi'},
    {cid: ANNA, text: 'yo'},
  ]);
});

test('the assistant is asked about a buyer, and its answer reaches that buyer’s box only', async ({
  page,
  backend,
  inbox,
}) => {
  // Reading a whole conversation takes the page a quarter of a minute.
  test.slow();
  const outages = [backend.fail('GET /inquirers/*'), backend.fail('POST /inquirers')];
  await openInquirer(page, 'Anna');
  await button(page, '客户背调').click();
  await expect(shown(page, '暂时无法确认该询盘人，请稍后重试')).toBeVisible();
  for (const outage of outages) outage.remove();
  await button(page, 'Anna 客户信息').click();
  await expect(customerFact(page, '邮箱')).toHaveText('邮箱a@acme.de');
  await expect(customerFact(page, '有效RFQ数')).toHaveText('有效RFQ数-');
  await goBack(page);

  await button(page, '客户背调').dblclick();
  await expect(questionField(page)).toHaveValue('对询盘人所在公司进行一次全面的背景调查');
  await expect(shown(page, '会话尚未同步完成，Tessaly正在查看会话，请稍等')).toBeVisible();
  const hasReadAll = shown(page, 'Tessaly已经查看完成，请继续提问').waitFor();
  await goBack(page);
  await button(page, '起草回复').click();
  await expect(questionField(page)).toHaveValue('结合我们与询盘人的完整聊天记录，帮我草拟一段合适的回应');
  expect(backend.bodiesTo('POST /chats/alibaba')).toEqual([
    {ali_inquirer_id: ANNA, name: '关于 Anna', owner_ali_id: 's1'},
  ]);

  const half = Promise.withResolvers<void>();
  const pieces = ['Dear', ' Anna'].map(v => ({event: {type: 'f', v}}));
  backend.scriptAnswer('any', {
    steps: [{event: {type: 'inquirer_reply'}}, pieces[0]!, {until: half.promise}, pieces[1]!],
  });
  await ask(page, '写一封回信');
  await expect(shown(page, 'Dear')).toBeVisible();
  await expect(button(page, '填到客户对话框')).toBeHidden();
  half.resolve();
  await button(page, '填到客户对话框').click();
  await expect(replyBox(page)).toHaveValue('Dear Anna');
  // Until then the cursor can still move behind the text, away from what is being replaced.
  await expect(replyBox(page)).toBeFocused();
  await replyBox(page).fill('Dear Anna, hello');
  await button(page, '起草回复').click();
  await button(page, '填到客户对话框').click();
  await expect(replyBox(page)).toHaveValue('Dear Anna');
  await button(page, '换回 Dear Anna, hello').click();
  await expect(replyBox(page)).toHaveValue('Dear Anna, hello');
  await replyBox(page).fill('');
  await button(page, '换回 Dear Anna').press('Enter');
  await expect(replyBox(page)).toHaveValue('Dear Anna');
  await expect(replyBox(page)).toBeFocused();
  await hasReadAll;
  const whole = backend.requestsTo(UPLOAD).find(({body}) => (body as {fully_sync?: boolean}).fully_sync);
  expect(whole?.body).toHaveProperty('messages.length', 45);

  await inbox.load({...GROUND, rows: 40, conversations: GROUND.conversations.filter(({cid}) => cid === BOB)});
  await goBack(page);
  await pullDown(page);
  await expect(inquirerRow(page, 'Anna')).toHaveCount(0);
  await page.getByRole('tab', {name: '对话'}).click();
  await page.getByTestId('chat-name').filter({visible: true}).first().click();
  await button(page, '填到客户对话框').click();
  await expect(shown(page, '询盘人不存在或未登录阿里TM')).toBeVisible();
  await openTab(page, '阿里TM');
  await openInquirer(page, 'Bob');
  await expect(replyBox(page)).toHaveValue('');
});

test('what an earlier seller wrote is fetched on request', async ({page, backend}) => {
  await openInquirer(page, 'Dora');
  await button(page, '查看历史沟通记录').click();
  await expect(bubble(page, 'Dora before 4')).toBeAttached();
  expect(storedOf(DORA, backend)).toEqual([13, false]);
  await scrollToOldest(page);
  await pullDown(page);
  await expect(bubble(page, 'Dora before 1')).toBeAttached();

  await goBack(page);
  await inquirerRow(page, 'Emil').click();
  await expect(button(page, '查看历史沟通')).toBeVisible();
  await expect(replyBox(page)).toBeVisible();
  await button(page, '查看历史沟通').click();
  await expect(bubbles(page)).toHaveCount(5);
});

test('a chat is linked to an inquirer and unlinked, and a refusal changes nothing', async ({
  page,
  backend,
}) => {
  await expect.poll(() => backend.state.inquirers.all().length).toBeGreaterThan(0);
  backend.state.inquirers.all().find(({ali_inquirer_id: cid}) => cid === BOB)!.company = ' Bolt AG ';
  await page.getByRole('tab', {name: '对话'}).click();
  await button(page, '新对话').click();
  await button(page, '未关联阿里TM').click();
  await button(page, '关联阿里TM会话').click();
  const search = page.getByPlaceholder('搜索询盘人姓名或最近消息内容');
  await search.fill('Buyer 45');
  await expect(chooser(page).getByText('Buyer 45', {exact: true})).toBeVisible();
  await search.fill(' BOB');

  backend.fail('POST /chats/:id/inquirer', {status: 500});
  await chooser(page).getByText('Bob', {exact: true}).click();
  await expect(shown(page, '关联失败，请稍后重试')).toBeVisible();
  backend.clearRules();
  await chooser(page).getByText('Bob', {exact: true}).click();
  await expect(chooser(page)).toBeHidden();

  await page.getByRole('button', {name: /^公司/}).click();
  await button(page, '去背调').click();
  await expect(questionField(page)).toHaveValue('请对公司「Bolt AG」进行背调，并给出结论与证据。');
  await expect(shown(page, '已将当前对话关联到与 Bob 的 TM 对话')).toHaveCount(1);

  await button(page, '已关联阿里TM').click();
  backend.fail('DELETE /chats/:id/inquirer', {status: 500});
  await button(page, '取消关联').click();
  await expect(shown(page, '取消关联失败')).toBeVisible();
  expect(backend.requestsTo('POST /chats/:id/message')).toHaveLength(1);

  backend.clearRules();
  await button(page, '取消关联').click();
  await expect(shown(page, '未关联阿里TM会话')).toBeVisible();
  await goBack(page);
  await expect(shown(page, '已解除当前对话与 Bob 的 TM 对话的关联')).toHaveCount(1);
  expect(backend.requestsTo('POST /chats')).toHaveLength(1);
});
