import {readFileSync} from 'node:fs';
import {join} from 'node:path';
import type {Page} from '@playwright/test';
import {expect, test} from '../web.ts';

test.use({seed: 'empty'});

const button = (page: Page, name: string) => page.getByRole('button', {name}).last();

async function openSettings(page: Page, tab: string) {
  await page.getByLabel('用户菜单').click();
  await page.getByText('设置', {exact: true}).click();
  await page.getByRole('tab', {name: tab}).click();
}

test('changes picture and name in the dialog', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  const {user_id} = backend.state.demoUser;
  await openSettings(page, '个人资料');
  await expect(page.getByRole('dialog').getByRole('tab')).toHaveText(['个人资料', '账号与安全']);
  await expect(button(page, '保存')).toBeDisabled();

  const buffer = readFileSync(join(import.meta.dirname, '../../assets/tessaly/tessaly_220_2x.png'));
  async function choose(mimeType: string) {
    const chooser = page.waitForEvent('filechooser');
    await button(page, '更换头像').click();
    await (await chooser).setFiles({name: 'me.png', mimeType, buffer});
  }
  await choose('image/jpg');
  await expect(page.getByText('请选择图片文件（JPG、PNG、GIF、WebP）')).toBeVisible();
  await choose('image/png');
  await expect(page.getByText('头像更新成功')).toBeVisible();

  const field = page.getByPlaceholder('请输入昵称');
  await field.fill('林小舟');
  backend.fail('PATCH /user-info/:id', {times: 1, status: 400, json: {error: '昵称已被占用'}});
  await button(page, '保存').click();
  await expect(page.getByText('昵称已被占用')).toBeVisible();
  await field.press('Enter');
  await expect(field).toHaveCount(0);
  expect(backend.requestsTo('PATCH /user-info/:id').at(-1)?.body).toEqual({
    user_id,
    nickname: '林小舟',
  });
});

test('binds WeChat in a window that leaves the session alone, then deletes the account', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  await openSettings(page, '账号与安全');
  const storedSession = () => page.evaluate(() => localStorage.getItem('quenmark.auth.access_token'));
  const before = await storedSession();

  async function answerInWindow(answer: string) {
    const popup = page.waitForEvent('popup');
    await button(page, '微信 未绑定').click();
    await (await popup).getByRole('button', {name: answer}).click();
    await expect.poll(async () => (await popup).isClosed()).toBe(true);
  }
  await answerInWindow('拒绝');
  await answerInWindow('同意（新用户）');
  await expect(page.getByText('微信绑定成功')).toBeVisible();
  await expect(button(page, '微信 微信用户')).toBeVisible();
  expect(await storedSession()).toBe(before);
  const bindings = backend.requestsTo('POST /auth/bind-wechat');
  expect(bindings).toMatchObject([{body: {wechat_access_token: expect.stringMatching(/./)}}]);
  expect(before).toContain(bindings[0]?.headers.authorization?.replace('Bearer ', ''));

  await button(page, '账号注销').click();
  await page.keyboard.press('Escape');
  await expect(page.getByText('手机验证', {exact: true})).toHaveCount(0);
  await button(page, '账号注销').click();
  await button(page, '获取验证码').click();
  await expect(page.getByText('验证码已发送至您的手机')).toBeVisible();
  await page.getByPlaceholder('请输入手机验证码').fill('123456');
  await button(page, '下一步').click();
  await button(page, '确认注销').click();
  await expect(page).toHaveURL(/\/login/);
  await expect(page.getByText('账号已成功注销')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('each Escape closes one layer, however quickly it follows the last', async ({openSignedIn}) => {
  const page = await openSignedIn();
  await openSettings(page, '账号与安全');
  await button(page, '账号注销').click();
  await expect(page.getByRole('dialog', {name: '注销账号'})).toBeVisible();
  for (const _layer of ['deletion', 'settings', 'user menu']) await page.keyboard.press('Escape');
  await expect(page.locator('[aria-modal]')).toHaveCount(0);
  await expect(page.getByLabel('用户菜单')).toBeFocused();
});

test('the keys go to the newest dialog at once, and back to what opened it', async ({openSignedIn}) => {
  const page = await openSignedIn();
  await page.getByLabel('用户菜单').press('Enter');
  await expect(page.getByRole('dialog')).toBeVisible();
  const entry = page.getByRole('menuitem', {name: '设置'});
  await entry.press('Enter');
  const settings = page.locator('[aria-modal]').filter({hasText: '个人资料'});
  await expect(settings).toBeFocused();
  await page.keyboard.press('Tab');
  await expect(page.getByRole('tab', {name: '个人资料'})).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(settings).toHaveCount(0);
  await expect(entry).toBeFocused();
});

test('clears the caches at their own address', async ({openSignedIn}) => {
  const page = await openSignedIn('/mobile-storage');
  await button(page, '清除聊天缓存').click();
  await expect(page.getByText('聊天缓存已清除')).toBeVisible();
  await expect(page.getByText('聊天缓存总占用：0 B')).toBeVisible();
});
