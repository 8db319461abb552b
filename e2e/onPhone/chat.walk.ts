import type {Locator, Page} from '@playwright/test';
import type {BackendControls} from '../../backend/server.ts';
import {expect, signIn, test} from '../phone.ts';
import {ask, questionField, tab, turnTo} from '../steps.ts';

/** Chats of a user who has no others. */
function addChats({state}: BackendControls, ...chats: {name: string; [field: string]: unknown}[]): number[] {
  const user_id = state.demoUser.user_id;
  return chats.map(
    (chat, age) =>
      state.chats.insert({user_id, last_message_created_at: `2026-0${9 - age}-01T00:00:00.000000`, ...chat})
        .id,
  );
}

function addMessages({state}: BackendControls, chat_id: number, ...texts: string[]) {
  texts.forEach((message, place) =>
    state.messages.insert({chat_id, type: place % 2 ? 'SYSTEM' : 'USER', message}),
  );
}

/** Where something stands once it no longer moves. */
async function restingTop(target: Locator): Promise<number> {
  let top: number | undefined;
  await expect(async () => {
    const before = top;
    top = (await target.boundingBox())?.y;
    expect(top).toBe(before);
  }).toPass({intervals: [100]});
  return top!;
}

const names = (page: Page) => page.getByTestId('chat-name').filter({visible: true});
const goToList = (page: Page) => page.getByRole('button', {name: '返回'}).click();

async function swipeLeft(page: Page, name: string) {
  // The row that was open before keeps its buttons until it stands still.
  await expect(page.getByText('编辑名称')).toHaveCount(0);
  const {x, y, height} = (await page.getByText(name, {exact: true}).boundingBox())!;
  await page.mouse.move(x + 200, y + height / 2);
  await page.mouse.down();
  await page.mouse.move(x, y + height / 2, {steps: 8});
  await page.mouse.up();
}

test.use({seed: 'empty'});

test('a new user asks, answers back, reads, rates and shares, and finds the chat again the next day', async ({
  page,
  backend,
}) => {
  await signIn(page, '13900000001');
  const greeting = page.getByRole('heading', {name: '嗨，我是外贸专家Tessaly'});
  const sample = page.getByText('你能帮我做什么');
  await expect(greeting).toBeVisible();
  await questionField(page).focus();
  await expect(sample).toBeHidden();
  await questionField(page).blur();
  // Hurried fingers press twice, and the second press meets what the first has brought.
  await sample.dblclick();
  await expect(greeting).toBeHidden();

  await page.getByText('分析一个市场').dblclick();
  await page.getByText('越南', {exact: true}).click();
  const report = page.getByRole('dialog').filter({has: page.getByText('进口规模')});
  await expect(report.getByText('全屏')).toBeVisible({timeout: 30_000});
  await report.getByRole('button', {name: '关闭'}).click();

  await page.getByRole('button', {name: '点赞'}).click();
  const rating = await backend.waitForRequest('POST /feedbacks/message', {since: 0});
  expect(rating.body).toMatchObject({type: 'LIKE'});
  await page.getByRole('button', {name: '分享', exact: true}).last().click();
  await expect(page.getByText('已选择2条消息')).toBeVisible();
  await page.getByRole('button', {name: '创建分享链接'}).click();
  await page.getByRole('button', {name: '复制链接'}).click();
  await expect(page.getByText('分享链接已复制到剪贴板')).toBeVisible();

  await page.reload();
  await expect(greeting).toBeVisible();
  await goToList(page);
  await page.getByText('越南工业阀门市场分析').click();
  await page.getByText('越南工业阀门市场分析.md').first().click();
  await expect(report.getByText(/^本报告中的规模数据/)).toBeVisible();
});

test('a report opens while it is written, stays closed once closed, and is read again without a network', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  const [more, end] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
  const start = {event: {type: 't', v: '写报告'}};
  backend.scriptAnswer('any', {
    steps: [
      start,
      {event: {type: 'rc', v: '# 德国市场\n'}},
      {until: more.promise},
      start,
      {event: {type: 'rc', v: '进行中'}},
      {event: {type: 'f', v: '还在写'}},
      {until: end.promise},
      {event: {type: 'rc_done', report_key: 'u1/12/de #1.md', report_name: 'de.md'}},
    ],
  });
  const download = 'GET /storage/v1/object/authenticated/files/*';
  backend.reply(download, {text: '# 德国市场\n\n全文'});

  await ask(page, '分析德国市场');
  const sheet = page.getByRole('dialog').filter({has: page.getByRole('heading', {name: '德国市场'})});
  await expect(sheet).toBeVisible();
  await expect(page.getByText('全屏')).toBeHidden();
  // A sheet is a dialog only once it stands still. Before that its cross may move away under the press.
  const close = sheet.getByRole('button', {name: '关闭'});
  await close.click();
  await expect(sheet).toBeHidden();
  more.resolve();
  await expect(page.getByText('还在写')).toBeVisible();
  await expect(sheet).toBeHidden();

  end.resolve();
  await page.getByText('de.md').click();
  await expect(page.getByText('全文')).toBeVisible();
  await expect(page.getByText('全屏')).toBeVisible();
  await close.click();
  await expect(sheet).toBeHidden();
  backend.fail(download, {dropConnection: true});
  await page.getByText('de.md').click();
  await expect(page.getByText('全文')).toBeVisible();
  expect(backend.requestsTo(download)[0]?.headers.authorization).toMatch(/^Bearer .+/);
});

test('a report that is being written goes along with its end until its reader scrolls up', async ({
  openSignedIn,
  backend,
}) => {
  const more = Promise.withResolvers<void>();
  const pieces = Array.from({length: 60}, (_, place) => [
    {event: {type: 'rc', v: `第${place}段。${'球阀市场。'.repeat(10)}\n\n`}},
    place === 15 ? {until: more.promise} : {pause: 50},
  ]).flat();
  backend.scriptAnswer('any', {steps: [{event: {type: 't', v: '写报告'}}, ...pieces]});
  const page = await openSignedIn();
  await ask(page, '分析德国市场');
  const report = page.getByRole('dialog');
  await expect(report.getByText(/^第15段/)).toBeInViewport();
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, -600);
  await expect(report.getByText(/^第15段/)).not.toBeInViewport();
  more.resolve();
  await expect(report.getByText(/^第59段/)).toBeAttached();
  await expect(report.getByText(/^第59段/)).not.toBeInViewport();
});

test('chats are found, renamed and deleted', async ({openSignedIn, backend}) => {
  const [annaId] = addChats(
    backend,
    {
      name: '关于 anna',
      prospect_company_count: 98,
      report_count: 250,
      inquirer_country: 'Peru',
      inquirer_company_name: 'Ironbark Bay Process Equipment',
    },
    {name: '阀门', prospect_company_count: 99},
    {name: '报价'},
  );
  const page = await openSignedIn();
  await goToList(page);
  await expect(names(page)).toHaveText(['关于 anna', '阀门', '报价']);
  for (const text of ['A', '98', '250', '99+'])
    await expect(page.getByText(text, {exact: true})).toBeVisible();

  // The search field gets what is typed although the sheet is still on its way out, which forgets what it got.
  const name = page.getByRole('textbox', {name: '对话名称'});
  await swipeLeft(page, '关于 anna');
  await page.getByText('编辑名称').click();
  await expect(name).toBeFocused();
  await name.fill('别名');
  await page.getByText('取消').click();
  await page.getByRole('button', {name: '搜索'}).click();
  await page.keyboard.type('ANNA');
  await expect(names(page)).toHaveText(['关于 anna']);
  const search = page.getByRole('textbox', {name: '搜索对话'});
  // Named on another device.
  backend.state.chats.find(chat => chat.name === '报价')!.name = '报价 Chile';
  await search.fill('chile');
  await expect(names(page)).toHaveText(['报价 Chile']);
  // All that the row says, and a keyboard's suggestion ends with a blank.
  for (const word of ['ironbark ', 'Peru']) {
    await search.fill(word);
    await expect(names(page)).toHaveText(['关于 anna']);
  }
  // The sheet has a button of this name too, as long as it is there.
  await expect(name).toHaveCount(0);
  await page.getByText('取消').click();

  await swipeLeft(page, '关于 anna');
  await page.getByText('编辑名称').click();
  await expect(name).toHaveValue('关于 anna');
  await name.fill('  ');
  await expect(page.getByRole('button', {name: '保存'})).toBeDisabled();
  await name.fill(' 新名 ');
  const refusal = backend.fail('PATCH /chats/:id', {status: 403, json: {error: '名称已被占用'}});
  await name.press('Enter');
  await expect(page.getByText('名称已被占用')).toBeVisible();
  await expect(name).toHaveValue(' 新名 ');
  refusal.remove();
  backend.clearRequests();
  await name.press('Enter');
  await expect(names(page).first()).toHaveText('新名');
  expect(backend.bodiesTo(`PATCH /chats/${annaId}`)).toEqual([{name: ' 新名 '}]);
  expect(backend.requestsTo('GET /chats')).toEqual([]);

  const deletion = backend.fail('DELETE /chats/:id', {status: 403, json: {error: '没有权限'}});
  await swipeLeft(page, '阀门');
  await page.getByText('删除', {exact: true}).click();
  await expect(
    page.getByText(/^将删除「阀门」（\d.*）。删除后，该对话将不可恢复。确认删除吗？$/),
  ).toBeVisible();
  await page.getByRole('button', {name: '确认'}).click();
  await expect(page.getByText('没有权限')).toBeVisible();
  await expect(names(page)).toHaveText(['新名', '阀门', '报价 Chile']);
  deletion.remove();
  backend.clearRequests();

  await swipeLeft(page, '报价 Chile');
  await page.getByText('删除', {exact: true}).click();
  await page.getByRole('button', {name: '确认'}).dblclick();
  await expect(page.getByText('删除会话成功')).toBeVisible();
  expect(backend.requestsTo('DELETE /chats/:id')).toHaveLength(1);
  await expect(names(page)).toHaveText(['新名', '阀门']);
});

test("the platform's staff read others' chats and can change none", async ({openSignedIn, backend}) => {
  const {state} = backend;
  state.demoUser.platform = {is_platform_admin: true, can_view: true, can_edit: true};
  const {user_id} = state.users.insert({nickname: '李雷'});
  for (const name of ['阀门', '球阀']) state.chats.insert({user_id, name});
  const page = await openSignedIn();
  await expect(page.getByText('请选择一个对话进行查看')).toBeVisible();
  await page.getByRole('button', {name: '选择对话'}).click();
  await expect(names(page)).toHaveText(['球阀', '阀门']);
  await expect(page.getByRole('button', {name: '新对话'})).toHaveCount(0);
  await swipeLeft(page, '阀门');
  await expect(page.getByText('编辑名称')).toHaveCount(0);
  await tab(page, '潜客').click();
  await expect(page.getByText('全部潜客')).toBeVisible();
  await expect(page.getByText('管理标签')).toHaveCount(0);
  // No control here says which day is shown.
  await expect(page.getByText(/^\d{4}-\d\d-\d\d 暂无潜客$/)).toBeVisible();
});

test('nothing of a deleted chat stays on the device', async ({openSignedIn, backend}) => {
  const [chat] = addChats(backend, {name: '阀门'}) as [number];
  addMessages(backend, chat, '阀门问题', '阀门回答');
  const page = await openSignedIn();
  const stored = () => page.evaluate(() => JSON.stringify(localStorage));
  await goToList(page);
  await page.getByText('阀门', {exact: true}).click();
  await expect(page.getByText('阀门回答')).toBeVisible();
  await expect.poll(stored).toContain('阀门回答');
  await page.getByPlaceholder(/./).filter({visible: true}).last().fill('阀门草稿');
  await expect.poll(stored).toContain('阀门草稿');
  await goToList(page);
  await swipeLeft(page, '阀门');
  await page.getByText('删除', {exact: true}).click();
  await page.getByRole('button', {name: '确认'}).click();
  await expect(page.getByText('删除会话成功')).toBeVisible();
  await expect.poll(stored).not.toContain('阀门');
});

test('a chat never shows the words of another one, and is there at once when it is known', async ({
  openSignedIn,
  backend,
}) => {
  const [valves, pumps] = addChats(backend, {name: '阀门'}, {name: '水泵'}) as [number, number];
  addMessages(backend, valves, '阀门问题', '阀门回答');
  addMessages(backend, pumps, '水泵问题', '水泵回答');
  const page = await openSignedIn();
  await goToList(page);
  await page.getByText('阀门', {exact: true}).click();
  await expect(page.getByText('阀门回答')).toBeVisible();
  await questionField(page).fill('没有发出');

  await goToList(page);
  const messages = backend.hold('GET /chats/:id/messages');
  await page.getByText('水泵', {exact: true}).click();
  await expect(page.getByText('加载消息中...')).toBeVisible();
  await expect(page.getByText('阀门回答')).toHaveCount(0);
  await expect(questionField(page)).toHaveValue('');
  // The overlay covers the composer, and not the way back.
  await goToList(page);
  await page.getByText('阀门', {exact: true}).click();
  await expect(page.getByText('阀门回答')).toBeVisible();
  const late = page.waitForResponse(response => response.url().includes(`/chats/${pumps}/messages`));
  messages.release();
  await (await late).finished();
  await expect(page.getByText('水泵回答')).toHaveCount(0);

  await goToList(page);
  backend.fail('GET /chats/:id/messages');
  backend.state.chats.get(pumps)!.name = '水泵';
  await page.getByText('水泵', {exact: true}).click();
  await expect(page.getByText('水泵回答')).toBeVisible();
});

test('what is being read stays in its place while the answer grows', async ({openSignedIn, backend}) => {
  const [chat] = addChats(backend, {name: '阀门'}) as [number];
  addMessages(
    backend,
    chat,
    ...Array.from({length: 30}, (_, place) => `第${place}条。${'阀门选型。'.repeat(40)}`),
  );
  const more = Promise.withResolvers<void>();
  const growth = Array.from({length: 12}, (_, place) => [
    {event: {type: 'f', v: `增加${place}。${'球阀市场。'.repeat(20)}\n\n`}},
    {pause: 60},
  ]).flat();
  backend.scriptAnswer('any', {steps: [...growth, {until: more.promise}, ...growth, {pause: 60_000}]});
  const page = await openSignedIn();
  await goToList(page);
  await page.getByText('阀门', {exact: true}).click();
  await ask(page, '继续');
  const end = page.getByText(/^增加11。/);
  // Who reads the end goes along with it.
  await expect(end.last()).toBeInViewport();

  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, -500);
  const read = page.getByText(/^增加5。/).first();
  await expect(read).toBeInViewport();
  const before = await restingTop(read);
  // News of the scrolling come at any time, also between a new text and its layout.
  await read.evaluate(text => {
    const around: Element[] = [];
    for (let box: Element | null = text; box; box = box.parentElement) around.push(box);
    setInterval(() => around.forEach(box => box.dispatchEvent(new Event('scroll'))), 1);
  });
  more.resolve();
  await expect(end).toHaveCount(2);
  expect(Math.abs((await restingTop(read)) - before)).toBeLessThan(2);
});

test('while messages are picked, back leaves a list above the chat before it ends the picking', async ({
  openSignedIn,
  backend,
}) => {
  const [chat] = addChats(backend, {name: '阀门'}) as [number];
  const actions = [
    JSON.stringify({index: 0, type: 'chat_card', card: {id: 17, title: '德国买家', status: '已完成'}}),
  ];
  backend.state.messages.insert({chat_id: chat, type: 'SYSTEM', message: '回答', actions});
  const page = await openSignedIn();
  await goToList(page);
  await page.getByText('阀门', {exact: true}).click();
  await page.getByRole('button', {name: '分享', exact: true}).click();
  await page.getByText('德国买家').click();
  const picking = page.getByRole('heading', {name: /已选择\d条消息/});
  await expect(picking).toBeHidden();
  await page.goBack();
  await expect(picking).toBeVisible();
});

test('picked messages become a link', async ({openSignedIn, backend}) => {
  const [chat] = addChats(backend, {name: '阀门'}) as [number];
  const long = '球阀、蝶阀、闸阀、截止阀、止回阀、安全阀、减压阀';
  addMessages(backend, chat, long, '回答');
  const page = await openSignedIn();
  await goToList(page);
  await page.getByText('阀门', {exact: true}).click();

  const pick = () => page.getByRole('button', {name: '分享', exact: true}).last().click();
  await pick();
  await expect(page.getByText('已选择2条消息')).toBeVisible();
  await expect(questionField(page)).toBeHidden();
  const refusal = backend.fail('POST /sharing/messages');
  await page.getByRole('button', {name: '创建分享链接'}).click();
  await expect(page.getByText('服务暂时不可用，请稍后重试')).toBeVisible();
  await expect(page.getByText('分享链接已生成')).toBeHidden();
  await expect(page.getByText('已选择2条消息')).toBeVisible();
  refusal.remove();

  await page.getByRole('button', {name: '返回'}).click();
  await expect(questionField(page)).toBeVisible();
  await pick();
  await page.getByRole('button', {name: '创建分享链接'}).click();
  await expect(page.getByText('分享链接已生成')).toBeVisible();
  await page.getByRole('button', {name: '复制链接'}).click();
  await expect(page.getByText('分享链接已复制到剪贴板')).toBeVisible();
  const {hash} = backend.state.sharings.all().at(-1)!;
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(
    new RegExp(`^https?://[^/]+/sharing\\?sharing_hash=${hash}$`),
  );
  expect(backend.requestsTo('POST /sharing/messages').at(-1)?.body).toMatchObject({
    name: `${long.slice(0, 20)}...`,
    chat_id: chat,
  });
});

test('an account without a phone number is stopped until it signs out', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  await expect(questionField(page)).toBeVisible();
  backend.state.demoUser.phone = '';
  await page.reload();
  await expect(page.getByText('账号升级通知')).toBeVisible();
  await page.keyboard.press('Escape');
  await page.mouse.click(200, 60);
  await page.getByRole('button', {name: '退出登录'}).click();
  await expect(page.getByText('手机号登录')).toBeVisible();
  await page.reload();
  await expect(page.getByText('手机号登录')).toBeVisible();
});

test('an invited user joins the team, and the badge leads to the points', async ({openSignedIn, backend}) => {
  const {state} = backend;
  const {user_id} = state.demoUser;
  state.organizations.insert({id: 7, name: ' 海贸 '});
  const answers = backend.hold('POST /organization/7/user/invitation');
  const page = await openSignedIn();
  const invitation = page.getByText('您被邀请进入团队海贸，是否同意加入该团队？');
  await questionField(page).pressSequentially('1');
  state.memberships.insert({org_id: 7, user_id, user_role: 'member', status: 'pending'});
  const record = backend.waitForRequest('GET /user-info/:id');
  await turnTo(page);
  await record;
  await page.waitForTimeout(700);
  await page.keyboard.type('0');
  await expect(questionField(page)).toHaveValue('10');
  await expect(invitation).toBeHidden();
  await questionField(page).fill('');
  await expect(invitation).toBeVisible();
  await page.keyboard.press('Escape');
  await page.mouse.click(200, 60);
  await expect(invitation).toBeVisible();
  await page.getByRole('button', {name: '接受'}).dblclick();
  answers.release();
  await expect(invitation).toBeHidden();
  expect(backend.bodiesTo('POST /organization/7/user/invitation')).toEqual([{action: 'accept'}]);
  await page.getByRole('button', {name: /^剩余小鱼干/}).click();
  await expect(page.getByText('积分详情')).toBeVisible();
});
