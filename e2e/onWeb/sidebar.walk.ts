import type {Page} from '@playwright/test';
import {NEWCOMER_PHONE} from '../../backend/demo/newcomer.ts';
import type {BackendControls} from '../../backend/server.ts';
import {countRedraws, readRedraws, untilAllIsDrawn} from '../../bench/redraws.ts';
import {ask, button, enterCode, questionField} from '../steps.ts';
import {expect, test} from '../web.ts';

const sidebar = (page: Page) => page.getByRole('complementary');
const rows = (page: Page) => sidebar(page).getByRole('listitem');
const row = (page: Page, name: string) => rows(page).filter({hasText: name});
const openRow = (page: Page) => rows(page).locator('[aria-current="true"]');
const widthOf = async (page: Page) => (await sidebar(page).boundingBox())?.width;
const userOf = ({state}: BackendControls, phone: string) =>
  state.users.find(user => user.phone.endsWith(phone))!;

async function choose(page: Page, chat: string, entry: string) {
  await row(page, chat).getByLabel('更多操作').click();
  await page.getByRole('menuitem', {name: entry}).click();
}

async function fromUserMenu(page: Page, entry: string) {
  await button(page, '用户菜单').click();
  await page.getByRole('menuitem', {name: entry}).click();
}

test('opens, renames, finds and deletes chats, and the open one stays', async ({page, openSignedIn}) => {
  await openSignedIn();
  await row(page, 'Oliver Reed 询盘').click();
  const letter = page.getByRole('main').getByText('Dear Oliver Reed');
  await expect(letter).toBeVisible();

  const menuButton = row(page, 'Oliver Reed 询盘').getByLabel('更多操作');
  await menuButton.press('Enter');
  await expect(page.getByRole('menu')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(menuButton).toBeFocused();

  const opener = row(page, 'Sofia Marquez 询盘').getByRole('button').first();
  await opener.press('Enter');
  await expect(page.getByRole('main')).toBeFocused();
  await page.keyboard.press('Shift+Tab');
  await expect(opener).toBeFocused();
  await row(page, 'Oliver Reed 询盘').click();

  await choose(page, 'Oliver Reed 询盘', '编辑名称');
  await expect(page.getByPlaceholder('请输入新的对话名称')).toBeFocused();
  await page.keyboard.type('蝶阀询盘');
  await page.keyboard.press('Enter');
  await expect(openRow(page)).toHaveText('蝶阀询盘');

  await row(page, '球阀报价单模板').getByLabel('更多操作').press('Enter');
  await expect(page.getByRole('menuitem', {name: '删除'})).toBeVisible();
  await page.keyboard.press('ArrowUp');
  await page.keyboard.press('Enter');
  await button(page, '确认').click();
  await expect(page.getByText('删除会话成功').first()).toBeVisible();
  await expect(row(page, '球阀报价单模板')).toBeHidden();
  await expect(letter).toBeVisible();

  await sidebar(page).getByLabel('搜索').fill('SOFIA MARQUEZ 询');
  await expect(rows(page)).toHaveText(['Sofia Marquez 询盘']);
  await button(page, '新对话').click();
  await expect(letter).toBeHidden();
  await expect(page.getByRole('main').getByText('外贸专家')).toBeVisible();
  await expect(questionField(page)).toBeFocused();
});

test('the panel stays hidden until a list is needed, and its edge follows a drag', async ({
  page,
  openSignedIn,
}) => {
  await openSignedIn();
  await button(page, '收起列表').click();
  await expect(button(page, '展开列表')).toBeVisible();
  await page.reload();
  await expect(button(page, '展开列表')).toBeVisible();
  expect(await widthOf(page)).toBe(62);
  await button(page, '文件').click();
  await expect(rows(page).first()).toBeVisible();

  await page.mouse.move(330, 400);
  await page.mouse.down();
  for (const [x, width] of [
    [500, 500],
    [1400, 900],
    [100, 330],
    [600, 600],
  ] as const) {
    await page.mouse.move(x, 420, {steps: 3});
    await expect.poll(() => widthOf(page)).toBe(width);
  }
  await page.mouse.up();
  expect(await page.evaluate(() => String(getSelection()))).toBe('');
  await button(page, '对话').click();
  await expect.poll(() => widthOf(page)).toBe(62);
  await button(page, '展开列表').click();
  await expect.poll(() => widthOf(page)).toBe(330);
  await button(page, '潜客').click();
  await expect.poll(() => widthOf(page)).toBe(62);
  await expect(button(page, '展开列表')).toBeHidden();

  await button(page, '邮件').click();
  await expect.poll(() => widthOf(page)).toBe(640);
  await page.setViewportSize({width: 768, height: 900});
  await expect.poll(() => widthOf(page)).toBe(408);
  expect(await sidebar(page).evaluate(column => column.scrollWidth)).toBe(408);
});

test('a button without a word names itself under the pointer, in older browsers too', async ({
  page,
  openSignedIn,
}) => {
  await page.addInitScript(() => Reflect.deleteProperty(Element.prototype, 'ariaLabel'));
  await openSignedIn();
  await button(page, '收起列表').hover();
  await expect(button(page, '收起列表')).toHaveAttribute('title', '收起列表');
});

test('a deleted file leaves list and viewer, and the favourites take the whole side', async ({
  page,
  backend,
  openSignedIn,
}) => {
  await openSignedIn('/file');
  const name = (await rows(page).first().innerText()).split('\n')[0]!;
  await row(page, name).click();
  await expect(openRow(page)).toContainText(name);
  await row(page, name).click({button: 'right'});
  await page.getByRole('menuitem', {name: '删除'}).click();
  await button(page, '确认').click();
  await expect(page.getByText(name)).toHaveCount(0);

  await button(page, '潜客').click();
  await fromUserMenu(page, '收藏夹');
  await expect(page).toHaveURL('/chat');
  await expect(rows(page)).toHaveCount(backend.state.favoriteGroups.all().length);
  await rows(page).last().click();
  await expect(openRow(page)).toHaveCount(1);
  await sidebar(page).getByRole('tab', {name: '文件'}).click();
  await expect(page).toHaveURL('/file');
  await expect(rows(page)).toHaveCount(backend.state.favoriteFiles.all().length);
  await sidebar(page).getByLabel('返回').click();
  await expect(button(page, '文件')).toHaveAttribute('aria-current', 'page');
});

test.describe('on a tablet', () => {
  test.use({viewport: {width: 1180, height: 820}, hasTouch: true});

  test('a finger that rests on a file finds its menu', async ({page, openSignedIn}) => {
    await openSignedIn('/file');
    const name = (await rows(page).first().innerText()).split('\n')[0]!;
    const {x, y} = (await row(page, name).boundingBox())!;
    const finger = await page.context().newCDPSession(page);
    const touch = (type: 'touchStart' | 'touchEnd', touchPoints: {x: number; y: number}[]) =>
      finger.send('Input.dispatchTouchEvent', {type, touchPoints});
    await touch('touchStart', [{x: x + 60, y: y + 20}]);
    await expect(page.getByRole('menuitem', {name: '删除'})).toBeVisible();
    await touch('touchEnd', []);
    await page.getByRole('menuitem', {name: '删除'}).tap();
    await button(page, '确认').tap();
    await expect(page.getByText(name)).toHaveCount(0);

    // A browser may give a button the press of a finger that has begun beside it.
    await button(page, '邮件').evaluate(element => {
      const touch = {pointerType: 'touch', bubbles: true};
      element.nextElementSibling!.dispatchEvent(new PointerEvent('pointerdown', touch));
      element.dispatchEvent(new PointerEvent('click', touch));
    });
    await expect(page).toHaveURL('/email');
  });
});

test('an announcement interrupts nobody who writes', async ({page, backend, openSignedIn}) => {
  backend.state.notices.insert({title: '停机公告', status: 1});
  const notice = backend.hold('GET /notification');
  await openSignedIn();
  await questionField(page).click();
  await notice.arrived;
  notice.release();
  await page.keyboard.type('报价单', {delay: 300});
  await expect(questionField(page)).toHaveValue('报价单');
  await questionField(page).blur();
  await expect(page.getByText('停机公告')).toBeVisible();
});

test('an announcement waits for the membership centre', async ({page, backend, openSignedIn}) => {
  backend.state.notices.insert({title: '积分体系全新升级', content: '由应用自己来写', status: 1});
  // Not before its answer has the announcement anything to wait for, however long the start takes.
  const answer = page.waitForResponse('**/notification');
  await openSignedIn('/chat?modal=credit', userOf(backend, NEWCOMER_PHONE).user_id);
  await answer;
  await expect(page.getByText('连续包月').first()).toBeVisible();
  await expect(page.getByText('全部免费，不扣小鱼干！')).toBeHidden();
  await page.keyboard.press('Escape');
  await expect(page.getByText('全部免费，不扣小鱼干！')).toBeVisible();
  await page.getByRole('dialog').last().getByLabel('关闭').click();
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('reward notices are deleted once, and those of one kind make one card', async ({
  page,
  backend,
  openSignedIn,
}) => {
  const {user_id} = userOf(backend, NEWCOMER_PHONE);
  for (const announcement of backend.state.notices.all()) announcement.status = 0;
  const openWithNotices = async () => {
    const answer = page.waitForResponse('**/notify-messages');
    await openSignedIn('/chat', user_id);
    await answer;
  };
  await openWithNotices();
  const dismiss = button(page, '知道了');
  await expect(dismiss).toHaveCount(2);
  await dismiss.last().dblclick();
  await expect(dismiss).toHaveCount(1);
  expect(backend.requestsTo('DELETE /notify-messages/:id')).toHaveLength(1);

  for (let day = 0; day < 30; day += 1) backend.state.notifyMessages.insert({user_id, type: 'free'});
  await openWithNotices();
  const gift = page.getByRole('status').filter({hasText: '每日赠送1,500'});
  await expect(gift).toBeVisible();
  // Over a page it gives way to whoever goes on there.
  await button(page, '潜客').click();
  await expect(gift).toBeVisible();
  await page.getByText('全部潜客').click();
  await expect(gift).toBeHidden();
  await button(page, '对话').click();
  await expect(gift).toBeVisible();
  await button(page, '清除全部通知').click();
  await expect(button(page, '清除全部通知')).toBeHidden();
  expect(backend.state.notifyMessages.filter(notice => notice.user_id === user_id)).toEqual([]);
});

test("an administrator reads a member's chats, and the next user gets none of it", async ({
  page,
  backend,
  openSignedIn,
}) => {
  const {state} = backend;
  const member = state.users.insert({nickname: '李雷'});
  const {org_id} = state.memberships.all()[0]!;
  state.memberships.insert({org_id, user_id: member.user_id, user_role: 'member', status: 'active'});
  const {id: chat_id} = state.chats.insert({user_id: member.user_id, name: '李雷的对话', chat_card_id: 901});
  state.companies.insert({user_id: member.user_id, display_name: '李雷的客户', chat_card_ids: [901]});
  state.messages.insert({chat_id, message: '查一下这家'});
  state.chats.insert({user_id: userOf(backend, NEWCOMER_PHONE).user_id, name: '雨桐的对话'});

  await openSignedIn();
  await expect(row(page, 'Oliver Reed 询盘')).toBeVisible();
  await page.getByText('查看其他成员对话').click();
  await page.getByRole('dialog').getByText('李雷', {exact: true}).click();
  await expect(rows(page)).toHaveText(['李雷的对话1']);
  await expect(button(page, '新对话')).toBeHidden();
  await expect(page.getByText('请选择一个对话进行查看')).toBeVisible();
  await expect(page.getByRole('main').getByRole('textbox')).toHaveCount(0);
  await rows(page).hover();
  await expect(button(page, '更多操作')).toHaveCount(0);
  await rows(page).click();
  await expect(page.getByText('查一下这家')).toBeVisible();
  await button(page, '批量操作').click();
  await expect(button(page, '导出')).toBeVisible();
  for (const name of ['标记为', '追问', '获取更多客户']) await expect(button(page, name)).toHaveCount(0);
  const ownRecord = backend.hold('GET /user-info/:id');
  await page.reload();
  await expect(page.getByText('查一下这家')).toBeVisible();
  await expect(page.getByRole('main').getByRole('textbox')).toHaveCount(0);
  await expect(page.getByRole('button', {name: /^查看其他成员对话/})).toBeVisible();
  ownRecord.release();
  await expect(rows(page)).toHaveText(['李雷的对话1']);
  expect(backend.requestsTo('POST /chats/:id/messages')).toEqual([]);

  const oldToken = backend.requestsTo('GET /chats')[0]!.headers.authorization;
  await fromUserMenu(page, '登出');
  await expect(page).toHaveURL('/login');
  backend.clearRequests();
  await page.getByPlaceholder('请输入手机号').fill(NEWCOMER_PHONE);
  await page.getByRole('checkbox').check();
  await page.getByPlaceholder('请输入手机号').press('Enter');
  await enterCode(page);
  await expect(rows(page)).toHaveText(['雨桐的对话']);
  expect(backend.requestsTo(({headers}) => headers.authorization === oldToken)).toEqual([]);
});

test("the platform's staff filter the lists by a user, and only read", async ({
  page,
  backend,
  openSignedIn,
}) => {
  const staff = backend.state.users.find(user => user.platform.is_platform_admin)!;
  const {user_id} = userOf(backend, NEWCOMER_PHONE);
  backend.state.chats.insert({user_id, name: '雨桐的对话'});
  for (const announcement of backend.state.notices.all()) announcement.status = 0;
  await openSignedIn('/chat', staff.user_id);
  await expect(page.getByText('请选择一个对话进行查看')).toBeVisible();
  await expect(questionField(page)).toBeHidden();

  const filter = page.getByRole('button', {name: /^\d{4}-\d\d-\d\d$/});
  await filter.click();
  await page.getByPlaceholder('YYYY-MM-DD').fill('2001-01-01');
  await button(page, '确定').click();
  await expect(page.getByText('暂无对话')).toBeVisible();

  await filter.click();
  await page.getByPlaceholder('specific_user_id (optional)').fill(` ${user_id} `);
  await button(page, '确定').click();
  await expect(button(page, `用户: ${user_id}`)).toBeVisible();
  await expect(rows(page)).toHaveText(['雨桐的对话']);
  await expect(button(page, '新对话').or(button(page, '更多操作'))).toHaveCount(0);

  await button(page, '文件').click();
  await expect(page.getByText('暂无文件')).toBeVisible();
  await page.getByPlaceholder('搜索文件...').fill('x');
  await expect(page.getByText('未找到匹配的文件')).toBeVisible();
});

test('a drag of the edge draws neither list nor page again', async ({page, openSignedIn}) => {
  await page.addInitScript(countRedraws, 'message');
  await openSignedIn();
  await row(page, 'Oliver Reed 询盘').click();
  await expect(page.getByRole('main').getByText('Dear Oliver Reed')).toBeVisible();
  await untilAllIsDrawn(page);

  await page.mouse.move(330, 400);
  await page.mouse.down();
  const before = await readRedraws(page);
  await page.mouse.move(430, 400, {steps: 10});
  await expect.poll(() => widthOf(page)).toBe(430);
  const after = await readRedraws(page);
  expect(before.rows).toBeGreaterThan(0);
  expect(after.rows).toBe(before.rows);
  // The column and its grip: a handful of components for each step.
  expect(after.components - before.components).toBeLessThan(10 * 15);
});

test.describe('with thousands of rows', () => {
  test.use({seed: 'empty'});

  test('mounts as many as for a hundred, and draws again only what changes', async ({
    page,
    backend,
    openSignedIn,
  }) => {
    const {state} = backend;
    const {user_id} = state.demoUser;
    const rowsDrawnBy = async (action: () => Promise<unknown>) => {
      const before = await readRedraws(page);
      await action();
      await page.evaluate(() => new Promise(requestAnimationFrame));
      return (await readRedraws(page)).rows - before.rows;
    };
    async function mountedOf(count: number) {
      const data = Array.from({length: count}, (_, at) => ({
        id: count - at + 1000,
        user_id,
        name: `${at} / ${count}`,
      }));
      backend.reply('GET /chats', {json: {data, total: count, pageSize: count}});
      await button(page, '对话').click();
      await expect(rows(page).first()).toHaveText(`0 / ${count}`);
      await expect.poll(() => rows(page).count()).toBeGreaterThan(24);
      return rows(page).count();
    }

    await page.addInitScript(countRedraws, 'isMenuOpen');
    await openSignedIn();
    const few = await mountedOf(100);
    expect(await mountedOf(5000)).toBe(few);

    expect(await rowsDrawnBy(() => questionField(page).pressSequentially('Kugelhahn DN50'))).toBe(0);

    const {promise: until, resolve: goOn} = Promise.withResolvers<void>();
    const piece = (v: string) => [{event: {type: 'f', v}}, {pause: 100}];
    backend.scriptAnswer('any', {
      steps: [...piece('开头'), {until}, ...[...'一二三四五'].flatMap(piece), {pause: 60_000}],
    });
    await ask(page, '球阀');
    await expect(page.getByText('开头')).toBeVisible();
    const restOfAnswer = () => {
      goOn();
      return expect(page.getByText('开头一二三四五')).toBeVisible();
    };
    expect(await rowsDrawnBy(restOfAnswer)).toBe(0);

    await rows(page).nth(2).hover();
    expect(await rowsDrawnBy(() => rows(page).nth(3).hover())).toBe(2);
  });
});

test('favourites that were left from one of their tabs stay left in the other', async ({
  page,
  openSignedIn,
}) => {
  const favorites = page.getByRole('complementary', {name: '收藏夹'});
  await openSignedIn();
  await fromUserMenu(page, '收藏夹');
  await favorites.getByRole('tab', {name: '文件'}).click();
  await button(page, '返回').click();
  await button(page, '对话').click();
  await expect(questionField(page)).toBeVisible();
  await expect(favorites).toBeHidden();
});

test("beside a member's list stands nothing of one's own that was left open there", async ({
  page,
  backend,
  openSignedIn,
}) => {
  const {state} = backend;
  const member = state.users.insert({nickname: '李雷'});
  const {org_id} = state.memberships.all()[0]!;
  state.memberships.insert({org_id, user_id: member.user_id, user_role: 'member', status: 'active'});
  state.files.insert({user_id: member.user_id, key: 'u/1/his.md', meta: {file_name: '李雷的报告.md'}});
  state.companies.insert({user_id: member.user_id, display_name: '李雷的客户'});
  await openSignedIn('/file');
  await row(page, '美国球阀市场分析.md').click();
  const report = page.getByRole('main').getByText('美国球阀市场分析').first();
  await expect(report).toBeVisible();
  await button(page, '潜客').click();
  await page.getByRole('main').getByText('Silberbach Industrietechnik AG').first().click();
  await page.getByText('详情信息').click();
  const company = page.getByRole('complementary', {name: '潜客详情'});
  await expect(company).toBeVisible();
  await button(page, '对话').click();
  await page.getByText('查看其他成员对话').click();
  await page.getByRole('dialog').getByText('李雷', {exact: true}).click();
  await button(page, '文件').click();
  await expect(row(page, '李雷的报告.md')).toBeVisible();
  await expect(report).toBeHidden();
  await button(page, '潜客').click();
  await expect(page.getByRole('main').getByText('李雷的客户')).toBeVisible();
  await expect(company).toBeHidden();
  await button(page, '退出').click();
  await expect(company).toBeVisible();
});
