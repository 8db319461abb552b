import type {Page} from '@playwright/test';
import {REVIEW_EMAIL} from '../../backend/demo/staff.ts';
import {buildAuthenticatedWebUrl} from '../../src/core/webSite.ts';
import {test as inShell} from '../desktop.ts';
import {openBrowser} from '../fixtures.ts';
import {test as onPhone} from '../phone.ts';
import {button, enterCode, questionField, turnTo} from '../steps.ts';
import {expect, IN_THE_HAND, openChat, test} from '../web.ts';

const agree = (page: Page) => page.getByRole('checkbox').click();

test('the card takes a number and its code by keyboard alone', async ({page, backend}) => {
  await page.goto('/login?sId=HYVALV');
  const field = page.getByPlaceholder('请输入手机号');
  await expect(field).toBeFocused();
  await page.keyboard.type('1380013800\n');
  await expect(page.getByText('请同意用户协议和隐私政策')).toBeVisible();
  await page.keyboard.press('Tab');
  await page.keyboard.press('Space');
  await expect(page.getByText('请同意用户协议和隐私政策')).toBeHidden();
  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/\/privacy/);
  await button(page, '返回').click();

  await field.press('Enter');
  await expect(page.getByText('请输入有效的手机号码')).toBeVisible();
  await field.fill('13800138000');
  await expect(page.getByText('请输入有效的手机号码')).toBeHidden();
  await field.dispatchEvent('keydown', {key: 'Enter', keyCode: 229, bubbles: true});
  await field.press('Enter');
  await expect(page.getByText('+86 13800138000')).toBeVisible();
  expect(backend.requestsTo('POST /auth/otp')).toHaveLength(1);

  await page.getByLabel('验证码').fill('000000');
  await expect(page.getByText('验证码错误')).toBeVisible();
  await button(page, '返回修改手机号').click();
  await expect(field).toHaveValue('13800138000');
  await expect(page.getByText('验证码错误')).toBeHidden();

  await button(page, '邮箱登录').click();
  await page.keyboard.type(`${REVIEW_EMAIL}\n`);
  await page.getByLabel('验证码').fill('123456');
  await expect(page).toHaveURL(/\/chat/);
  expect(backend.requestsTo('POST /auth/login')).toHaveLength(1);
});

test('whose session ends finds his page again, and who signs out begins anew', async ({
  openSignedIn,
  backend,
}) => {
  backend.state.chats.insert({user_id: backend.state.demoUser.user_id, name: '水泵'});
  const page = await openSignedIn('/chat');
  await openChat(page, '水泵');
  await questionField(page).fill('写到一半');
  const signIn = async () => {
    await page.getByRole('checkbox').check();
    await page.getByPlaceholder('请输入手机号').fill('13800138000');
    await button(page, '下一步').click();
    await enterCode(page);
  };
  for (const path of ['/chat', '/team']) {
    backend.state.sessions.clear();
    await turnTo(page);
    await expect(page).toHaveURL(/\/login/);
    await signIn();
    await expect(page).toHaveURL(path);
    if (path === '/chat') await expect(questionField(page)).toHaveValue('写到一半');
    await button(page, '团队管理').click();
    await expect(page.getByText('成员').first()).toBeVisible();
  }

  await button(page, '用户菜单').click();
  await page.getByRole('menuitem', {name: '登出'}).click();
  await expect(page).toHaveURL(/\/login/);
  await signIn();
  await expect(page).toHaveURL(/\/chat/);
  await expect(questionField(page)).toHaveValue('');
});

test('whoever has signed in the other way once gets back both his number and his first account', async ({
  page,
  backend,
  openSignedIn,
}) => {
  const first = backend.state.users.insert({email: 'first@corp.example', first_accessed: true});
  const second = backend.state.users.insert({phone: '8613612345678', first_accessed: true});
  const notice = page.getByRole('dialog', {name: '账号升级通知'});
  async function askForCode() {
    await notice.getByPlaceholder('请输入手机号').fill('13612345678');
    await button(page, '获取验证码').click();
  }
  await openSignedIn('/chat', first.user_id);
  await askForCode();
  await expect(page.getByRole('alertdialog', {name: '该手机号已被绑定'})).toContainText('再用该手机号登录');
  await button(page, '知道了').click();
  // Another refusal is told as what it is.
  const limit = backend.fail('POST /auth/bind-account-otp', {
    status: 400,
    json: {error: '今日验证码次数已用完'},
  });
  await button(page, '获取验证码').click();
  await expect(page.getByText('今日验证码次数已用完')).toBeVisible();
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  limit.remove();

  // The second account is stopped as well once it has no number, and can be given up all the same.
  second.phone = '';
  second.email = 'second@corp.example';
  await openSignedIn('/chat', second.user_id);
  await notice.getByText('账号与安全').click();
  await page.getByText('账号注销').click();
  await button(page, '获取验证码').last().click();
  await page.getByPlaceholder('请输入邮箱验证码').fill('123456');
  await button(page, '下一步').click();
  await button(page, '确认注销').click();
  await expect(page).toHaveURL('/login');

  await openSignedIn('/chat', first.user_id);
  await askForCode();
  await notice.getByPlaceholder('请输入验证码').fill('123456');
  await button(page, '提交绑定').click();
  await expect(notice).toBeHidden();
});

test('WeChat may be refused, may fail, and leaves no token in the address', async ({page, backend}) => {
  async function answerWechat(answer: string) {
    await agree(page);
    await button(page, '微信登录').click();
    await button(page, answer).click();
  }
  await page.goto('/login');
  await button(page, '微信登录').click();
  await expect(page.getByText('请同意用户协议和隐私政策')).toBeVisible();

  await answerWechat('拒绝');
  await expect(page.getByText('用户取消登录')).toBeVisible();

  backend.fail('POST /auth/login-oauth', {times: 1});
  await answerWechat('同意（已注册用户）');
  await expect(page.getByText('登录失败，请稍后重试')).toBeVisible();
  await expect(page).toHaveURL('/login');

  await answerWechat('同意（新用户）');
  await expect(page.getByText('账号升级通知')).toBeVisible();
  await expect(page).toHaveURL('/chat');
  const {headers, body} = backend.requestsTo('POST /auth/login-oauth').at(-1)!;
  expect(body).toEqual({user_id: expect.any(String), nickname: '微信用户'});
  expect(headers).not.toHaveProperty('authorization');
});

test('a browser that keeps nothing is named as what hinders the sign-in', async ({page}) => {
  await page.addInitScript(() => {
    for (const name of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, name, {
        get() {
          throw new DOMException('Access is denied for this document.', 'SecurityError');
        },
      });
  });
  await page.goto('/login');
  await agree(page);
  await page.getByPlaceholder('请输入手机号').fill('13800138000');
  await page.getByPlaceholder('请输入手机号').press('Enter');
  await expect(page.getByLabel('验证码', {exact: true})).toBeFocused();
  await page.keyboard.type('123456');
  await expect(page.getByText('无法保存登录信息，请允许浏览器保存本站数据')).toBeVisible();
});

inShell('in the desktop shell WeChat asks in a window of its own', async ({page, backend}) => {
  const {access_token: accessToken, refresh_token: refreshToken, expires_at: expiresAt} = backend.signIn();
  await page.goto('/login');
  await agree(page);
  await expect(page.getByText('下载客户端/APP')).toBeHidden();
  await page.evaluate(() =>
    window.standShell.answer('create-oauth-window', () => ({success: false, error: 'user_cancelled'})),
  );
  await button(page, '微信登录').click();
  await expect(page.getByText('用户取消登录')).toBeVisible();

  const data = {accessToken, refreshToken, expiresAt};
  await page.evaluate(
    tokens => window.standShell.answer('create-oauth-window', () => ({success: true, data: tokens})),
    data,
  );
  await button(page, '微信登录').click();
  await expect(page).toHaveURL(/\/chat/);
});

test.describe("in a phone's browser", () => {
  test.use({...IN_THE_HAND, seed: 'empty'});

  test('the screens follow the address, and an answer to one that was left does nothing', async ({
    page,
    backend,
  }) => {
    await page.goto('/');
    await agree(page);
    await page.getByRole('link', {name: '隐私政策'}).click();
    await expect(page.getByText('我们收集什么')).toBeVisible();
    await button(page, '返回').click();
    await expect(page.getByRole('checkbox')).toBeChecked();

    await button(page, '邮箱登录').click();
    await expect(page).toHaveURL('/login-form');
    await page.getByPlaceholder('请输入邮箱地址').fill('lin.xiaozhou@hengyuan-valve.example');
    await button(page, '下一步').click();
    const late = backend.hold('POST /auth/login-otp');
    await page.getByLabel('验证码').fill('123456');
    await late.arrived;
    await page.goBack();
    await expect(page.getByPlaceholder('请输入邮箱地址')).toHaveValue(/^lin/);
    late.release();

    await button(page, '下一步').click();
    await expect(page.getByLabel('验证码')).toHaveValue('');
    expect(backend.requestsTo('GET /chats')).toEqual([]);
    await page.getByLabel('验证码').fill('123456');
    await expect(page).toHaveURL('/chat');
  });

  test('a page that is loaded again goes on with the sign-in, and asks for no second code', async ({
    page,
    backend,
  }) => {
    await page.goto('/');
    await button(page, '手机号登录').click();
    const field = page.getByPlaceholder('请输入手机号');
    await field.fill('13800138000');
    await agree(page);
    await page.getByRole('link', {name: '用户协议'}).click();
    await expect(field).toBeHidden();
    await button(page, '返回').click();
    await expect(field).toHaveValue('13800138000');

    await button(page, '下一步').click();
    await expect(page.getByText('+86 13800138000')).toBeVisible();
    await page.reload();
    await expect(page.getByText('+86 13800138000')).toBeVisible();
    await button(page, '返回').click();
    await button(page, '下一步').click();
    await page.getByLabel('验证码').fill('123456');
    await expect(page).toHaveURL('/chat');
    expect(backend.requestsTo('POST /auth/otp')).toHaveLength(1);

    // With a session there is nothing to sign in to.
    await page.goto('/login-form');
    await expect(page).toHaveURL('/chat');
  });

  test('a page that is loaded again binds the number to the account that asked', async ({
    backend,
    openSignedIn,
  }) => {
    backend.state.demoUser.phone = '';
    const page = await openSignedIn();
    await button(page, '绑定手机号').click();
    await page.getByPlaceholder('请输入手机号').fill('13912345678');
    await button(page, '下一步').click();
    await expect(page.getByText('+86 13912345678')).toBeVisible();
    await page.reload();
    await page.getByLabel('验证码').fill('123456');
    await expect(page).toHaveURL('/chat');
    expect(backend.requestsTo('PATCH /auth/bind-account')).toHaveLength(1);
    expect(backend.requestsTo('POST /auth/login-otp')).toEqual([]);
  });

  test('a link changes the account only when its user wants that, and only in its tab', async ({
    backend,
    openSignedIn,
  }) => {
    const page = await openSignedIn('/file');
    const {access_token, refresh_token, user_id} = backend.signIn(
      backend.state.users.insert({phone: '861'}).user_id,
    );
    const expiresAt = new Date(Date.now() + 3_600_000);
    const session = {accessToken: access_token, refreshToken: refresh_token, userId: user_id, expiresAt};
    const site = new URL(page.url()).origin;
    backend.clearRequests();
    await page.goto(buildAuthenticatedWebUrl(session, 'customer', site));
    await expect(page.getByText(/当前账号：.+\s+链接中的账号：.*861/)).toBeVisible();
    await button(page, '留在当前账号').click();
    // Where the link leads there may be something to pay.
    await expect(page).toHaveURL('/chat');
    expect(backend.requestsTo(`GET /users/${user_id}/points`)).toEqual([]);

    await page.goto(buildAuthenticatedWebUrl(session, 'customer', site));
    await button(page, '切换账号').click();
    await expect(page).toHaveURL('/customer');
    await expect(page.getByText('潜客列表')).toBeVisible();
    expect(backend.requestsTo(`GET /users/${user_id}/points`)[0]?.headers.authorization).toBe(
      `Bearer ${access_token}`,
    );

    await page.goto(buildAuthenticatedWebUrl(session, '/gone', site));
    await expect(page).toHaveURL('/chat');

    await page.goto(buildAuthenticatedWebUrl(session, 'customer', site).slice(0, 80));
    await expect(page.getByText('登录链接不完整，请在手机上重新打开')).toBeVisible();
    await expect(page).toHaveURL('/chat');

    const {access_token: wechatToken} = backend.signIn();
    await page.goto(
      `/login#access_token=${wechatToken}&refresh_token=r&expires_at=${expiresAt.getTime() / 1000}`,
    );
    await expect(page).toHaveURL('/login');
    await button(page, '留在当前账号').click();
    await expect(page).toHaveURL('/chat');

    const ownerOf = async (tab: Page) => {
      const asked = backend.waitForRequest('GET /user-info/:id');
      await tab.goto('/file');
      return (await asked).path.split('/').at(-1);
    };
    expect(await ownerOf(page)).toBe(user_id);
    expect(await ownerOf(await page.context().newPage())).toBe(backend.state.demoUser.user_id);
  });
});

onPhone.describe('from the phone app', () => {
  onPhone.use({seed: 'empty'});

  onPhone(
    'the points lead to the membership centre, signed in',
    async ({openSignedIn, backend, server, webSite}) => {
      const phone = await openSignedIn();
      // The system's browser is another profile.
      await phone.evaluate(() => (window.open = address => ((document.title = String(address)), window)));
      await phone
        .getByRole('button', {name: /剩余小鱼干/})
        .filter({visible: true})
        .click();
      await expect(phone).toHaveTitle(/auth_data/);
      const token = backend.requestsTo('GET /users/:id/points')[0]?.headers.authorization;
      backend.clearRequests();

      const browser = await openBrowser(server.port, IN_THE_HAND);
      const page = await browser.newPage();
      await page.goto(await phone.title());
      for (const visit of [async () => undefined, () => page.reload()]) {
        await visit();
        await expect(page).toHaveURL(`${webSite}/credit-modal?isMobile=true`);
        await expect(page.getByText('加量包').first()).toBeVisible();
        await expect(page.getByText('会员中心')).toBeHidden();
      }
      expect(backend.requestsTo('GET /users/:id/points')[0]?.headers.authorization).toBe(token);
      // Who signs out in the app can't do so here.
      const nextTab = await browser.newPage();
      await nextTab.goto(`${webSite}/chat`);
      await expect(nextTab).toHaveURL(/\/login/);
      await browser.browser()?.close();

      // What was bought there shows on coming back.
      backend.state.demoUser.available_points = 750;
      await turnTo(phone);
      await expect(phone.getByRole('button', {name: /剩余小鱼干/}).filter({visible: true})).toContainText(
        '750',
      );
    },
  );
});
