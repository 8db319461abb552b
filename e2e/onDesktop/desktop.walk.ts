import type {Page} from '@playwright/test';
import {NEWCOMER_PHONE} from '../../backend/demo/newcomer.ts';
import type {ShellEvents, ShellWebView} from '../../src/device/desktopShell.ts';
import {expect, test} from '../desktop.ts';
import {CARL} from '../inbox/ground.ts';
import {layInbox} from '../inbox/standIn.ts';
import {PATIENCE} from '../inbox/steps.ts';
import {button, shown, turnTo} from '../steps.ts';
import {NARROW, WIDE} from '../web.ts';

const loginCard = (page: Page) => page.getByText('请在下方国际站中完成登录');
const shellCalls = (page: Page) => page.evaluate(() => window.standShell.calls);

const emit = <Channel extends keyof ShellEvents>(
  page: Page,
  channel: Channel,
  payload: ShellEvents[Channel],
) => page.evaluate(`standShell.emit(...${JSON.stringify([channel, payload])})`);

test('the sign-in card stays where it was dragged, outlives a failed load, and goes with the sign-in', async ({
  page,
  openSignedIn,
}) => {
  const inbox = await layInbox(page, {isSignedIn: false});
  await openSignedIn();
  await button(page, '阿里TM').click();
  const before = (await loginCard(page).boundingBox())!;
  await page.mouse.move(before.x + 40, before.y + 10);
  await page.mouse.down();
  await page.mouse.move(before.x + 240, before.y + 40, {steps: 4});
  await page.mouse.up();

  await page.locator('webview').evaluate(tag => {
    tag.dispatchEvent(Object.assign(new Event('did-fail-load'), {errorCode: -106}));
  });
  await expect(shown(page, 'WebView load failed: Error code: -106')).toBeVisible();
  await button(page, '关闭').click();
  await expect(loginCard(page)).toBeHidden();
  await button(page, '未登录国际站').first().click();
  expect(await loginCard(page).boundingBox()).toMatchObject({x: before.x + 200, y: before.y + 30});

  await (await inbox.frame()).getByRole('button', {name: '登录'}).click();
  await expect(loginCard(page)).toBeHidden();
  await expect(shown(page, 'Carl')).toBeVisible({timeout: 15_000});

  await button(page, '已登录国际站').first().click();
  await page.getByRole('menuitem', {name: '退出登录'}).click();
  await expect(shown(page, 'Carl')).toBeHidden();
  await expect.poll(async () => (await inbox.frame()).url()).toContain('/signin.htm');
  expect((await shellCalls(page)).filter(call => call === 'clear-webview-storage')).toHaveLength(1);
});

test('a frame that fails within the inbox page changes nothing, and a page that has crashed comes back', async ({
  page,
  openSignedIn,
}) => {
  const inbox = await layInbox(page);
  await openSignedIn('/ali-chat');
  await expect(shown(page, 'Carl')).toBeVisible(PATIENCE);
  await page.locator('webview').evaluate(tag => {
    tag.dispatchEvent(Object.assign(new Event('did-fail-load'), {errorCode: -20, isMainFrame: false}));
    // Nothing of the page is left, and no event tells.
    tag.firstChild!.replaceWith(document.createElement('p'));
    Object.assign(tag, {isCrashed: () => true});
  });
  await expect
    .poll(() => page.locator('webview').evaluate((tag: ShellWebView) => tag.isCrashed?.()))
    .toBe(false);
  await expect(button(page, '已登录国际站').first()).toBeVisible(PATIENCE);
  await inbox.receive(CARL, 'Price?');
  await expect(shown(page, 'Price?')).toBeVisible();
});

test('a buyer who writes shows in the list without a touch', async ({page, openSignedIn}) => {
  await page.clock.install();
  const inbox = await layInbox(page);
  await openSignedIn('/ali-chat');
  await expect(shown(page, 'Carl')).toBeVisible(PATIENCE);
  await inbox.receive(CARL, 'Price?');
  await expect(async () => {
    await page.clock.fastForward(2000);
    await expect(shown(page, 'Price?')).toBeVisible({timeout: 300});
  }).toPass({intervals: [0]});
});

test('an update shows its progress, and a failed one is tried again', async ({page, openSignedIn}) => {
  await openSignedIn();
  const card = page.getByRole('region', {name: '版本更新'});
  await button(page, '版本更新').click();
  await expect(card).toHaveText('正在检查更新...');
  await expect(button(page, '版本更新')).toBeDisabled();

  const megabyte = 1024 * 1024;
  await emit(page, 'app-update-progress', {
    percent: 37.5,
    transferred: 12.5 * megabyte,
    total: 85 * megabyte,
    bytesPerSecond: 1.2 * megabyte,
  });
  await expect(card).toHaveText('下载中 37.5%12.50 MB / 85.00 MB · 1.20 MB/s');

  await emit(page, 'app-update-status', {type: 'error', error: 'net::ERR_NETWORK_CHANGED'});
  await expect(card).toContainText('网络发生变化，自动更新被中断');
  await page.evaluate(() =>
    window.standShell.answer('app-update-check-and-install', () => {
      throw new Error('No updater');
    }),
  );
  await button(page, '重试下载').click();
  await expect(card).toContainText('Error: No updater');
  await card.getByRole('button', {name: '关闭'}).click();
  await expect(card).toBeHidden();
  await emit(page, 'app-update-status', {type: 'checking'});

  await emit(page, 'app-update-status', {type: 'none'});
  await expect(card).toBeHidden();
});

test('a window made narrow and wide again leads on from every page, and updates from each', async ({
  page,
  openSignedIn,
}) => {
  await openSignedIn('/file');
  await shown(page, '美国球阀市场分析.md').first().click();
  await button(page, '对话').click();
  await button(page, '文件').click();
  await page.setViewportSize(NARROW);
  await button(page, '返回').click();
  await expect(shown(page, '美国球阀市场分析.md')).toBeVisible();
  await expect(page).toHaveURL('/file');

  await shown(page, '我的').click();
  await shown(page, '关于Tessaly').click();
  await shown(page, '版本更新').first().click();
  await expect(page.getByRole('region', {name: '版本更新'})).toHaveText('正在检查更新...');
  await emit(page, 'app-update-status', {type: 'none'});
  await expect(shown(page, '当前已是最新版本')).toBeVisible();

  await page.setViewportSize(WIDE);
  await button(page, '返回').click();
  await button(page, '对话').click();
  await expect(page).toHaveURL('/chat');
});

test('WeChat asks in a window of the shell, and session and chats come from its store after a restart', async ({
  page,
  backend,
}) => {
  const answerWechat = async (answer: string) => {
    const window = page.waitForEvent('popup');
    await page.getByRole('button', {name: /微信/}).click();
    await (await window).getByRole('button', {name: answer}).click({noWaitAfter: true});
  };
  await page.goto('/login');
  await page.getByRole('checkbox').check();
  await answerWechat('拒绝');
  await expect(shown(page, '用户取消登录')).toBeVisible();
  await answerWechat('同意（已注册用户）');

  const question = page
    .getByRole('main')
    .getByText(/报价单/)
    .last();
  await shown(page, '球阀报价单模板').click();
  await expect(question).toBeVisible();
  const chatKeys = () =>
    page.evaluate(() => Object.keys(localStorage).filter(key => key.includes('quenmark.chat.')));
  await expect.poll(chatKeys).toContainEqual(expect.stringMatching(/^shell-store\//));
  const text = await question.innerText();

  backend.hold('GET /chats/:id/messages');
  await page.reload();
  // Its title may stand over the reopened chat by now.
  await shown(page, '球阀报价单模板').first().click();
  await expect(question).toHaveText(text);
});

test('in a narrow window the profile menu leads on, and signs out', async ({page, openSignedIn}) => {
  await page.setViewportSize(NARROW);
  await openSignedIn('/mobile-user-menu');
  await shown(page, '个人资料').click();
  await expect(page.getByPlaceholder('请输入昵称')).toBeVisible();
  await button(page, '返回').click();
  await shown(page, '登出').click();
  await page.getByRole('alertdialog').or(page.getByRole('dialog')).getByRole('button').last().click();
  await expect(page).toHaveURL(/\/login/);
  expect(await shellCalls(page)).toContain('clear-webview-storage');
});

test('points bought in the browser show on turning back to the window', async ({
  page,
  backend,
  openSignedIn,
}) => {
  const buyer = backend.state.users.find(({phone}) => phone.endsWith(NEWCOMER_PHONE))!;
  for (const announcement of backend.state.notices.all()) announcement.status = 0;
  await openSignedIn('/chat', buyer.user_id);
  const browser = page.context().waitForEvent('page');
  await button(page, '剩余小鱼干 650').click();
  await expect((await browser).getByText('积分体系全新升级')).toBeVisible();
  buyer.available_points += 100;
  await turnTo(page);
  await expect(button(page, '剩余小鱼干 750')).toBeVisible();
});
