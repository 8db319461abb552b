import {readFileSync} from 'node:fs';
import type {Page} from '@playwright/test';
import type {BackendControls} from '../../backend/server.ts';
import {expect, test} from '../phone.ts';
import {openTab} from '../steps.ts';

test.use({seed: 'empty'});

const button = (page: Page, name: string | RegExp) => page.getByRole('button', {name}).last();
const lastTo = (backend: BackendControls, match: string) => backend.requestsTo(match).at(-1);

async function openSecurity(openSignedIn: () => Promise<Page>, {state}: BackendControls) {
  const page = await openSignedIn();
  const user = Object.assign(state.demoUser, {email: 'wangfang@corp.cn'});
  await openTab(page, '我的');
  await page.getByText('账号与安全').click();
  await expect(page.getByText('wan***ng@corp.cn')).toBeVisible();
  return {page, user};
}

test('changes the phone number and the address', async ({openSignedIn, backend}) => {
  const {page, user} = await openSecurity(openSignedIn, backend);
  const bearer = lastTo(backend, 'GET /user-info/:id')?.headers.authorization;
  const code = page.getByPlaceholder('请输入验证码');

  await button(page, '138******00').click();
  await button(page, '获取验证码').click();
  await expect(button(page, /^(60|5\d)s$/)).toBeDisabled();
  expect(lastTo(backend, 'POST /auth/otp-custom')?.body).toEqual({type: 'phone', phone: '8613800138000'});
  expect(lastTo(backend, 'POST /auth/otp-custom')?.headers.authorization).toBeUndefined();
  await expect(code).toBeFocused();
  await page.keyboard.type('123456');
  await button(page, '下一步').click();

  await expect(page.getByPlaceholder('请输入手机号')).toBeFocused();
  await expect(code).toHaveValue('');
  await expect(button(page, '获取验证码')).toBeDisabled();
  await page.keyboard.type('13900000001');
  const sending = backend.hold('POST /auth/bind-account-otp');
  await button(page, '获取验证码').click();
  // Who looks at his number once more is left there.
  await page.getByPlaceholder('请输入手机号').click();
  sending.release();
  await expect(page.getByText('验证码已发送至您的新账号')).toBeVisible();
  await expect(page.getByPlaceholder('请输入手机号')).toBeFocused();
  await code.fill('654321');
  await button(page, '确认绑定').click();
  await expect(page.getByText('139******01')).toBeVisible();
  expect(lastTo(backend, 'PATCH /auth/bind-account')).toMatchObject({
    body: {type: 'phone', phone: '+8613900000001', otp: '654321'},
    headers: {authorization: bearer},
  });

  await expect(page.getByRole('dialog')).toHaveCount(0);
  await button(page, 'wan***ng@corp.cn').click();
  await button(page, '获取验证码').click();
  await expect(page.getByText('验证码已发送', {exact: true})).toBeVisible();
  await code.fill('1234567');
  await expect(button(page, '确认解绑')).toBeDisabled();
  await code.fill('123456');
  await button(page, '确认解绑').click();
  await button(page, '去绑定').click();
  await expect(page.getByRole('heading', {name: '绑定邮箱', exact: true})).toBeVisible();
  expect(lastTo(backend, `POST /user-info/${user.user_id}/unbind-email`)).toMatchObject({
    body: {email: 'wangfang@corp.cn', otp: '123456'},
    // The session that came with the new number was not taken over.
    headers: {authorization: bearer},
  });
});

test('deletes the account at the second try, and leaves nothing of it at work', async ({
  page,
  openSignedIn,
  backend,
}) => {
  await page.clock.install();
  const {user} = await openSecurity(openSignedIn, backend);
  async function confirmTwice() {
    await button(page, '确认注销').click();
    await page.getByRole('dialog', {name: '确认注销账号？'}).getByRole('button', {name: '确认注销'}).click();
  }

  await button(page, '注销账号').click();
  await button(page, '获取验证码').click();
  await expect(page.getByText('验证码已发送至您的手机')).toBeVisible();
  await page.getByPlaceholder('请输入手机验证码').fill('111111');
  await page.getByRole('tab', {name: '邮箱验证'}).click();
  await button(page, '获取验证码').click();
  await page.getByPlaceholder('请输入邮箱验证码').fill('222');
  await confirmTwice();
  await expect(page.getByText('验证码错误')).toBeVisible();
  const refused = lastTo(backend, 'DELETE /auth/account');
  expect(refused?.body).toEqual({user_id: user.user_id, type: 'both', phone_otp: '111111', email_otp: '222'});
  expect(refused?.headers.authorization).toBeUndefined();

  await expect(page.getByText('确认注销账号？')).toHaveCount(0);
  await expect(page.getByPlaceholder('请输入邮箱验证码')).toHaveValue('222');
  await page.getByPlaceholder('请输入邮箱验证码').fill('222222');
  await confirmTwice();
  await expect(button(page, '手机号登录')).toBeVisible();
  await expect(page.getByText('账号已成功注销')).toBeVisible();
  await expect(page.getByText('登出')).toHaveCount(0);
  const ofAccount = () =>
    page.evaluate(() => Object.keys(localStorage).filter(key => /\.(chat|user|cache|temp)\./.test(key)));
  await expect.poll(ofAccount).toEqual([]);
  backend.clearRequests();
  await page.clock.fastForward(35_000);
  await button(page, '手机号登录').click();
  expect(backend.requestsTo(({headers}) => 'authorization' in headers)).toEqual([]);
});

test('reads what is new and fetches the update, once', async ({openSignedIn, backend}) => {
  const items = [
    {id: 3, version: '1.5.9', changelog: '最早的**说明**'},
    {id: 9, version: '99.0', changelog: '## 最新的说明'},
    {id: 5, version: '1.5.24', changelog: ''},
  ];
  backend.reply('GET /app-version', {json: {data: {items}}});
  const page = await openSignedIn();
  await openTab(page, '我的');
  await expect(page.getByRole('tab', {name: '我的'}).getByLabel('有新版本').first()).toBeVisible();
  await page.getByRole('button', {name: '关于Tessaly 有新版本'}).click();

  await button(page, '功能介绍').click();
  const cards = page.locator('[aria-expanded]').filter({hasText: '版本'});
  await expect(cards).toHaveText(['版本 99.0', '版本 1.5.24', '版本 1.5.9']);
  await cards.first().click();
  await cards.last().click();
  await expect(page.getByRole('heading', {name: '最新的说明'})).toBeVisible();
  await cards.first().click();
  await expect(page.getByText('最新的说明')).toHaveCount(0);
  await expect(page.getByText('最早的说明')).toBeVisible();
  await page.goBack();

  const INSTALLER = 'GET /downloads/android/latest.apk';
  const saved: string[] = [];
  page.on('download', file => saved.push(file.suggestedFilename()));
  backend.fail(INSTALLER, {status: 404, times: 1});
  await button(page, '版本更新').click();
  await expect(page.getByText('下载失败: HTTP 404')).toBeVisible();

  backend.setPace(0.8);
  const download = page.waitForEvent('download');
  await button(page, '版本更新').click();
  await expect(button(page, '版本更新')).toHaveText(/[1-9]\d?%/);
  await page.goBack();
  await button(page, '关于Tessaly').click();
  await button(page, '版本更新').click();
  await expect(page.getByText(/^正在下载中 \d+%$/)).toBeVisible();
  backend.setPace(0);
  const bytes = readFileSync(await (await download).path());
  const piece = Buffer.alloc(64 * 1024, 'This stands in for an installer.\n');
  expect(bytes.equals(Buffer.alloc(3 * 1024 * 1024, piece))).toBe(true);
  expect(saved).toEqual(['Velmora-latest.apk']);
  expect(backend.requestsTo(INSTALLER)).toHaveLength(2);
});
