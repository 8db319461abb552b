import {shellScript} from '../../backend/shell/script.ts';
import {expect as expectAtOnce, test as desktopTest} from '../desktop.ts';
import {ANNA, BOB, GROUND, HUGO} from '../inbox/ground.ts';
import {layInbox, type StandIn} from '../inbox/standIn.ts';
import {
  PATIENCE,
  bubble,
  bubbles,
  chooser,
  customerFact,
  inquirerRow,
  openInquirer,
  reply,
  replyBox,
} from '../inbox/steps.ts';
import {ask, button, questionField, shown} from '../steps.ts';
import {NARROW} from '../web.ts';

const expect = expectAtOnce.configure(PATIENCE);

/** Every walk begins on the inquiry page, after the first sync. */
const test = desktopTest.extend<{inbox: StandIn}>({
  inbox: [
    async ({page, openSignedIn}, use) => {
      const inbox = await layInbox(page);
      await openSignedIn('/ali-chat');
      await expect(inquirerRow(page, 'Anna')).toBeVisible();
      await use(inbox);
    },
    {auto: true},
  ],
});
test.use({seed: 'empty'});

test('a buyer is read and answered beside the list, and nothing of hers stands under the next name', async ({
  page,
  backend,
  inbox,
}) => {
  await expect(page.getByText('请选择一个询盘人查看消息')).toBeVisible();
  await openInquirer(page, 'Anna');
  await reply(page, 'hi');
  await expect.poll(inbox.log).toEqual([{cid: ANNA, text: 'hi'}]);

  await bubble(page, 'Anna 45').hover();
  await page.mouse.wheel(0, -2000);
  await expect(bubble(page, 'Anna 35')).toBeAttached();

  await button(page, '客户信息').click();
  await expect(customerFact(page, '邮箱')).toHaveText('邮箱a@acme.de');
  const details = backend.hold('GET /inquirers/:id');
  await openInquirer(page, 'Bob');
  await expect(page.getByRole('heading', {name: 'Bob'})).toBeVisible();
  await expect(customerFact(page, '邮箱')).toHaveText('邮箱…');
  details.release();
  await expect(customerFact(page, '邮箱')).toHaveText('邮箱b@bolt.de');
});

test('the assistant floats over the conversation, and a quick action leads to its page', async ({
  page,
  backend,
}) => {
  await openInquirer(page, 'Bob');
  const replyWidth = async () => (await replyBox(page).boundingBox())?.width;
  const wholeWidth = await replyWidth();
  await button(page, '打开Tessaly对话').click();
  const chat = page.getByRole('dialog', {name: 'Tessaly对话'});
  const {x, y} = (await chat.boundingBox())!;
  // What Bob has written can be read beside it.
  const words = (await bubbles(page).last().boundingBox())!;
  expect(words.x + words.width).toBeLessThanOrEqual(x);
  await page.mouse.move(x + 200, y + 24);
  await page.mouse.down();
  await page.mouse.move(x + 100, y - 500, {steps: 4});
  await page.mouse.up();
  expect(await chat.boundingBox()).toMatchObject({x: x - 100, y: y - 50});
  await expect.poll(replyWidth).toBe(wholeWidth);

  backend.scriptAnswer('any', {
    steps: [{event: {type: 'f', v: 'Dear Bob'}}, {event: {type: 'inquirer_reply'}}],
  });
  await questionField(page).fill('写一封回信');
  await questionField(page).press('Enter');
  // A browser brings a control into view with every box around it that can give way. The window must not.
  await button(page, '填到客户对话框').evaluate(control => control.scrollIntoView());
  await expect(chat.getByRole('heading')).toBeInViewport({ratio: 1});
  await button(page, '填到客户对话框').click();
  await expect(chat).toBeHidden();
  await expect(replyBox(page)).toHaveValue('Dear Bob');

  await button(page, '客户背调').click();
  await expect(page).toHaveURL('/chat');
  await expect(questionField(page)).toBeFocused();
  await page.keyboard.type('。');
  await expect(questionField(page)).toHaveValue('从多个维度对询盘人所在公司进行全面的背景调查。');
  expect(backend.requestsTo('POST /chats/alibaba')).toHaveLength(1);
});

test('a buyer keeps the chat that another device has given him meanwhile', async ({page, backend}) => {
  await openInquirer(page, 'Bob');
  const {inquirers, chats, demoUser} = backend.state;
  const bob = () => inquirers.all().find(({ali_inquirer_id: cid}) => cid === BOB);
  await expect.poll(bob).toBeDefined();
  chats.insert({user_id: demoUser.user_id, name: 'Bolt', ali_inquirer_id: BOB, inquirer_id: bob()!.id});

  await button(page, '客户背调').click();
  await expect(page).toHaveURL('/chat');
  await expect(questionField(page)).toHaveValue(/背景调查/);
  expect(backend.requestsTo('POST /chats/alibaba')).toEqual([]);
});

test('a chat about a buyer opens, also when nobody says that it was created', async ({page, backend}) => {
  await openInquirer(page, 'Bob');
  backend.fail('POST /chats/alibaba', {afterWork: true});
  await button(page, '客户背调').click();
  await expect(page).toHaveURL('/chat');
  await expect(questionField(page)).toHaveValue(/背景调查/);
});

test('a buyer who writes while the user is elsewhere shows on the way to him, and is known to the assistant', async ({
  page,
  backend,
  inbox,
}) => {
  await inbox.load({
    ...GROUND,
    rows: 20,
    conversations: GROUND.conversations.filter(({cid}) => cid !== HUGO),
  });
  const dot = page.getByLabel('有未读消息');
  await openInquirer(page, 'Bob');
  await expect(dot).toBeHidden();
  await button(page, '起草回复').click();
  await expect(page).toHaveURL('/chat');
  // The inbox page goes on with her.
  await button(page, '阿里TM').click();
  await openInquirer(page, 'Anna');
  await button(page, '对话').click();
  await inbox.receive(BOB, 'Price for 900 pcs?');
  await expect(dot).toBeVisible();

  const known = () => {
    const bob = backend.state.inquirers.find(({ali_inquirer_id: cid}) => cid === BOB);
    return bob && backend.state.inquirerMessages.group(bob.id).map(({content}) => content);
  };
  expect(known()).not.toContain('Price for 900 pcs?');
  backend.scriptAnswer('any', {steps: [{event: {type: 'f', v: 'Dear Bob'}}]});
  await questionField(page).press('Enter');
  await expect(shown(page, 'Dear Bob')).toBeVisible();
  // A slow page may bring them too late for this question, which then says so.
  const isTold = await page.getByText('未能读取对方在阿里TM的最新消息').isVisible();
  if (!isTold) expect(known()).toContain('Price for 900 pcs?');
  await expect(dot).toBeVisible();

  await button(page, '阿里TM').click();
  await openInquirer(page, 'Bob');
  await expect(bubble(page, 'Price for 900 pcs?')).toBeInViewport();
  await expect(dot).toBeHidden();
});

test('a chat is linked from its header, and a double click unlinks it once', async ({page, backend}) => {
  await page.getByText('对话', {exact: true}).click();
  backend.scriptAnswer('any', {steps: [{event: {type: 'f', v: '好的'}}]});
  await ask(page, '你好');
  await button(page, '未关联阿里TM').click();
  await button(page, '关联阿里TM会话').click();
  await page.getByPlaceholder('搜索询盘人姓名或最近消息内容').fill('ANNA');

  const anna = chooser(page).getByText('Anna', {exact: true});
  backend.fail('POST /chats/:id/inquirer', {status: 500});
  await anna.click();
  await expect(page.getByText('关联失败，请稍后重试')).toBeVisible();
  backend.clearRules();
  await anna.click();
  await expect(button(page, '已关联阿里TM')).toBeVisible();
  await expect(
    page.getByTestId('message-list').getByText('已将当前对话关联到与 Anna 的 TM 对话'),
  ).toHaveCount(1);

  await expect(chooser(page)).toBeHidden();
  backend.delay('DELETE /chats/:id/inquirer', 200);
  await button(page, '取消关联').dblclick();
  await expect(button(page, '未关联阿里TM')).toBeVisible();
  expect(backend.requestsTo('DELETE /chats/:id/inquirer')).toHaveLength(1);
});

test('the open conversation is found again by rail, Back and a reload', async ({page}) => {
  const heading = (name: string) => page.getByRole('heading', {name});
  await openInquirer(page, 'Anna');
  await openInquirer(page, 'Bob');
  await button(page, '对话').click();
  await expect(questionField(page)).toBeVisible();
  await button(page, '阿里TM').click();
  await expect(heading('Bob')).toBeVisible();
  await page.goBack();
  await page.goBack();
  await expect(heading('Bob')).toBeVisible();
  await page.goBack();
  await expect(heading('Anna')).toBeVisible();
  await page.reload();
  await expect(heading('Anna')).toBeVisible();
  await page.goBack();
  await expect(page.getByText('请选择一个询盘人查看消息')).toBeVisible();
  await page.goForward();
  await expect(heading('Anna')).toBeVisible();
});

test('a buyer far down the list is open again after a reload, with the reply that has not gone out', async ({
  page,
  inbox,
}) => {
  const search = page.getByRole('textbox', {name: '搜索'});
  await search.fill('Buyer 80');
  await openInquirer(page, 'Buyer 80');
  await search.clear();
  await inbox.set({hide: ['send']});
  await reply(page, 'price 5');
  await expect(shown(page, '发送失败 请重试')).toBeVisible();
  await page.reload();
  await expect(page.getByRole('heading', {name: 'Buyer 80'})).toBeVisible();
  await expect(bubble(page, 'price 5')).toBeVisible();
});

test.describe('in a narrow window', () => {
  test.use({viewport: NARROW});

  test('the phone’s screens lie one over the other', async ({page}) => {
    await openInquirer(page, 'Bob');
    // The keyboard must not open another buyer beneath the conversation.
    await inquirerRow(page, 'Anna').focus();
    await expect(inquirerRow(page, 'Anna')).not.toBeFocused();
    await button(page, '起草回复').click();
    await expect(questionField(page)).toHaveValue(/帮我草拟一段合适的回应$/);
    await button(page, '已关联阿里TM').click();
    await expect(page.getByText('关联的 阿里TM 会话')).toBeVisible();
    await button(page, '返回').click();
    await button(page, '返回').click();
    await button(page, 'Bob 客户信息').click();
    await expect(customerFact(page, '公司')).toHaveText('公司Bolt AG');
    await button(page, '返回').click();
    await button(page, '返回').click();
    await expect(page.getByRole('heading', {name: '阿里TM'})).toBeVisible();
  });
});

desktopTest(
  'a reply that one window is sending can be sent again in another only once that is closed',
  async ({page, openSignedIn}) => {
    await layInbox(page, {options: {page: 'piecemeal', post: 10_000}});
    await openSignedIn('/ali-chat');
    await openInquirer(page, 'Bob');
    const other = await page.context().newPage();
    await other.addInitScript(shellScript({isScripted: true}));
    await layInbox(other);
    await other.goto('/ali-chat');
    await openInquirer(other, 'Bob');
    await reply(page, 'Price is 5');
    const copy = bubbles(other).filter({hasText: 'Price is 5'});
    await expect(copy.getByLabel('发送中')).toBeVisible();
    await expect(button(other, '重新发送')).toHaveCount(0);
    await page.close();
    await expect(button(other, '重新发送')).toBeVisible();
  },
);
