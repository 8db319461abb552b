import type {Page} from '@playwright/test';
import {test as desktop} from '../desktop.ts';
import {button} from '../steps.ts';
import {expect, IN_THE_HAND, NARROW, test} from '../web.ts';

const tab = (page: Page, name: string) => page.getByRole('tab', {name, exact: true});
const historyLength = (page: Page) => page.evaluate(() => history.length);

test.describe('in the browser of a phone', () => {
  test.use({...IN_THE_HAND, settings: {EXPO_PUBLIC_EMAIL_ENABLED: 'false'}});

  test('the tabs have addresses, which back, forward and a reload keep', async ({page, openSignedIn}) => {
    await openSignedIn('/');
    await expect(page).toHaveURL('/chat');
    await page.getByRole('button', {name: '返回'}).click();
    await expect(page.getByRole('tab')).toHaveText(['对话', '文件', '潜客', '我的']);

    for (const [name, path] of Object.entries({
      文件: '/file',
      潜客: '/customer',
      我的: '/mobile-user-menu',
    })) {
      await tab(page, name).click();
      await expect(page).toHaveURL(path);
      await expect(page.getByRole('tab', {selected: true})).toHaveText(name);
    }
    await page.context().route('**/feedback', route => route.fulfill({body: 'form'}));
    const form = page.waitForEvent('popup');
    await page.getByText('帮助与反馈').click();
    await expect(await form).toHaveURL(/\/feedback$/);
    await page.evaluate(() => (window.open = () => null));
    await page.getByText('帮助与反馈').click();
    await expect(page.getByRole('alertdialog', {name: '无法打开此链接'})).toContainText('/feedback');
    await button(page, '关闭').click();
    await expect(page.getByRole('alertdialog')).toBeHidden();

    await page.goBack();
    await page.goBack();
    await expect(page.getByText(/^来自 .* 的对话$/).first()).toBeVisible();
    await expect(page).toHaveURL('/file');
    await page.goForward();
    await page.reload();
    await expect(page.getByRole('heading', {name: '潜客列表'})).toBeVisible();
    await expect(page.getByRole('tab', {selected: true})).toHaveText('潜客');
    await expect(page).toHaveTitle('客户 - Tessaly');
  });

  test('a guarded page asks for nothing without a session, and a refused one leaves once', async ({
    page,
    backend,
    openSignedIn,
  }) => {
    await page.goto('/customer?sId=AB12CD');
    await expect(page.getByText('手机号登录')).toBeVisible();
    await expect(page).toHaveURL('/login?sId=AB12CD');
    expect(backend.requestsTo('/prospect/*')).toEqual([]);

    // The link is still to be followed.
    await openSignedIn('/login');
    await expect(page).toHaveURL('/customer');
    const before = await historyLength(page);
    for (const path of ['/files', '/prospect/companies', '/prospect/tags'])
      backend.fail(`GET ${path}`, {status: 401});
    await page.reload();
    await expect(page.getByText('手机号登录')).toBeVisible();
    await expect(page).toHaveURL('/login');
    expect(await historyLength(page)).toBe(before);
  });
});

test('an unknown address and a script that does not come say so', async ({page, openSignedIn}) => {
  await page.goto('/nowhere');
  await expect(page.getByText('页面未找到')).toBeVisible();
  await expect(page).toHaveURL('/nowhere');

  const tryAgain = () => page.getByRole('button', {name: '重试'}).click();
  const loseNetworkForAMoment = async () => {
    await page.context().setOffline(true);
    await page.context().setOffline(false);
  };
  for (const helps of [tryAgain, loseNetworkForAMoment]) {
    await page.route('**/EmailPage-*.js', route => route.abort());
    await openSignedIn('/email');
    await expect(page.getByText('页面加载失败')).toBeVisible();
    await page.unrouteAll();
    await helps();
    await expect(page.getByText('无邮件内容')).toBeVisible();
  }
});

test('an account without a number is stopped until it binds one', async ({page, backend, openSignedIn}) => {
  const {user_id} = backend.state.users.insert({email: 'ohne@nummer.example', first_accessed: true});
  await openSignedIn('/chat', user_id);
  const dialog = page.getByRole('dialog', {name: '账号升级通知'});
  const phone = dialog.getByPlaceholder('请输入手机号');
  await phone.fill('12345678901');
  await page.keyboard.press('Escape');
  await dialog.getByText('获取验证码').click();
  await expect(dialog.getByText('请输入有效的手机号码')).toBeVisible();

  await phone.fill('13612345678');
  await dialog.getByText('获取验证码').click();
  await expect(dialog.getByRole('button', {name: /秒后重试/})).toBeDisabled();
  await phone.fill('13612345679');
  await expect(dialog.getByRole('button', {name: '获取验证码'})).toBeEnabled();
  await phone.fill('13612345678');
  await expect(dialog.getByRole('button', {name: /秒后重试/})).toBeDisabled();
  await dialog.getByPlaceholder('请输入验证码').fill('000000');
  await dialog.getByText('提交绑定').click();
  await expect(dialog.getByRole('alert').filter({hasText: '验证码错误'})).toBeVisible();
  await expect(dialog.getByText('获取验证码')).toBeVisible();

  await dialog.getByPlaceholder('请输入验证码').fill('123 456');
  await dialog.getByText('提交绑定').click();
  await expect(dialog).toBeHidden();
  expect(backend.requestsTo(({path}) => path.endsWith('/bind-account')).at(-1)?.body).toEqual({
    type: 'phone',
    phone: '+8613612345678',
    otp: '123456',
  });
});

desktop('a narrow window of the desktop shell has one header and one bar', async ({page, openSignedIn}) => {
  await openSignedIn('/chat');
  await expect(page.getByRole('button', {name: '阿里TM'})).toBeVisible();
  await page.setViewportSize(NARROW);
  await expect(page.getByRole('complementary')).toBeHidden();
  await page.getByRole('button', {name: '返回'}).click();
  await expect(page.getByRole('tab')).toHaveText(['对话', '邮件', '文件', '阿里TM', '潜客', '我的']);
  await tab(page, '潜客').click();
  await expect(page.getByRole('heading')).toHaveText(['潜客列表']);
  await expect(page.getByRole('tab', {selected: true})).toHaveText('潜客');

  await page.goto('/credit-modal');
  await expect(page.getByText('连续包月').first()).toBeVisible();
  await expect(page.getByRole('button', {name: '返回'})).toBeHidden();
});
