import {join} from 'node:path';
import type {FileChooser} from '@playwright/test';
import {enterAccount, expect, test} from '../phone.ts';
import {openTab} from '../steps.ts';

const PICTURE = join(import.meta.dirname, '../../assets/tessaly/tessaly_220_2x.png');

test('reads every page of the lists, reloads them by their tab and shows no bar over a detail', async ({
  openSignedIn,
  backend,
}) => {
  const {state} = backend;
  const user_id = state.demoUser.user_id;
  for (let number = state.chats.group(user_id).length; number < 120; number += 1) {
    state.chats.insert({user_id, name: `对话 ${number + 1}`, last_message_created_at: '2020-01-01T00:00:00'});
  }
  const page = await openSignedIn();
  await expect(page.getByText('新对话')).toBeVisible();
  // The last two are asked for at once.
  const pages = () => backend.requestsTo('GET /chats').map(({query}) => query.page);
  await expect.poll(() => pages().toSorted()).toEqual(['1', '2', '3']);
  expect(backend.requestsTo('GET /files')[0]?.query).toEqual({
    page: '1',
    pageSize: '20',
    favorite_only: 'false',
  });

  await page.getByRole('button', {name: '返回'}).click();
  await expect(page.getByRole('tab')).toHaveText(['对话', '邮件', '文件', '潜客', '阿里TM', '我的']);

  const key = `${user_id}/801/新报告.md`;
  state.files.insert({
    user_id,
    chat_id: 801,
    key,
    updated_at: new Date().toISOString(),
    meta: {file_name: '新报告.md'},
  });
  await page.getByRole('tab', {name: '文件'}).click();
  await page.getByText('新报告.md').click();
  await expect(page.getByRole('tab')).toHaveCount(0);
  await page.goBack();
  await expect(page.getByRole('tab', {name: '文件'})).toBeVisible();
});

test('changes picture and name', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  await openTab(page, '我的');
  await page.getByText('个人资料').click();

  const refusal = backend.fail('POST /storage/*', {status: 413});
  const choose = async (file: Parameters<FileChooser['setFiles']>[0] = PICTURE) => {
    const chooser = page.waitForEvent('filechooser');
    await page.getByRole('button', {name: '更换头像'}).click();
    await (await chooser).setFiles(file);
  };
  await choose({name: 'notes.txt', mimeType: 'text/plain', buffer: Buffer.from('no picture')});
  await expect(page.getByText('请选择图片文件（JPG、PNG、GIF、WebP）')).toBeVisible();
  await choose();
  await expect(page.getByText('上传失败，状态码: 413')).toBeVisible();
  expect(backend.requestsTo('PATCH /user-info/:id')).toEqual([]);
  refusal.remove();

  await choose();
  await expect(page.getByText('头像更新成功')).toBeVisible();
  const upload = backend.requestsTo('POST /storage/*').at(-1)!;
  expect(upload.query.upsert).toBe('true');
  expect(upload.headers['cache-control']).toBe('3600');
  const avatar = upload.path.split('/avatars/')[1];
  expect(backend.requestsTo('PATCH /user-info/:id')[0]?.body).toEqual({
    user_id: backend.state.demoUser.user_id,
    avatar,
  });

  // A press beside the field leaves it, one on it takes it up again.
  const field = page.getByPlaceholder('请输入昵称');
  await page.mouse.click(195, 700);
  await expect(field).not.toBeFocused();
  await field.click();
  await expect(field).toBeFocused();
  // The press on the button must not cost the field its text.
  await field.fill('林小舟');
  await page.getByRole('button', {name: '保存'}).click();
  await expect(page.getByText('保存成功')).toBeVisible();
  await expect(field).toHaveValue('林小舟');
});

test('leaves for the sign-in screen for good', async ({openSignedIn}) => {
  const page = await openSignedIn();
  await openTab(page, '我的');
  await page.getByText('登出').click();
  await page.getByText('取消').click();
  await page.getByText('登出').click();
  await page.goBack();
  await expect(page.getByText('确定要退出登录吗？')).toHaveCount(0);
  await page.getByText('登出').click();
  await page.getByText('确认', {exact: true}).click();
  await expect(page.getByRole('button', {name: '手机号登录'})).toBeVisible();
  await page.reload();
  await expect(page.getByRole('button', {name: '手机号登录'})).toBeVisible();
});

test('shows the next user nothing of the last one, not even for a moment', async ({openSignedIn}) => {
  const page = await openSignedIn();
  await openTab(page, '潜客');
  await expect(page.getByText('Silberbach Industrietechnik AG')).toBeVisible();
  await page.getByRole('tab', {name: '对话'}).click();
  await page.getByText('德国球阀客户挖掘').click();
  await page.goBack();
  await page.getByRole('tab', {name: '我的'}).click();
  await page.getByText('登出').click();
  await page.getByText('确认', {exact: true}).click();
  await expect(page.getByRole('button', {name: '手机号登录'})).toBeVisible();

  const drawn = await page.evaluateHandle(() => {
    const texts = new Set<string>();
    const note = () => texts.add(document.body.innerText);
    new MutationObserver(note).observe(document.body, {subtree: true, childList: true, characterData: true});
    return texts;
  });
  await enterAccount(page, '13900000002');
  await openTab(page, '潜客');
  await page.getByRole('tab', {name: '文件'}).click();
  await expect(page.getByText('暂无文件')).toBeVisible();
  const all = await drawn.evaluate(texts => [...texts].join());
  expect(all).toContain('新对话');
  expect(all).not.toMatch(/德国球阀|Silberbach|4,860/);
});

for (const tab of ['文件', '对话']) {
  test(`ends a refused session with a word why, also from the tab ${tab}`, async ({
    openSignedIn,
    backend,
  }) => {
    const page = await openSignedIn();
    await openTab(page, '我的');
    // The last of the loads that follow a sign-in, so that only the press below can meet the refusal.
    await expect.poll(() => backend.requestsTo('GET /notify-messages').length).toBe(1);
    backend.state.sessions.clear();
    await page.getByRole('tab', {name: tab}).click();
    await expect(page.getByText('登录状态异常，请重新登录。')).toBeVisible();
    await expect(page.getByRole('button', {name: '手机号登录'})).toBeVisible();
  });
}

test('opens without a network, and reads the account by itself once that is back', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  await expect(page.getByText('新对话')).toBeVisible();
  const outage = backend.fail(() => true, {dropConnection: true});
  await page.reload();
  await expect(page.getByText('网络错误，请稍后重试')).toBeVisible();
  await page.getByRole('button', {name: '返回'}).click();
  await expect(page.getByRole('tab', {name: '对话'})).toBeVisible();
  const offline = page.getByText('当前没有网络连接，恢复后会自动更新').filter({visible: true});
  await expect(offline).toBeVisible();
  await expect(page.getByRole('button', {name: '剩余小鱼干 未知'}).filter({visible: true})).toBeVisible();
  outage.remove();
  await expect(offline).toHaveCount(0);
  await expect(page.getByRole('button', {name: '剩余小鱼干 4,860'}).filter({visible: true})).toBeVisible();
});

test('tells that a picture was refused with the session, which a reload does not bring back', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  await openTab(page, '我的');
  await page.getByText('个人资料').click();
  backend.fail('POST /storage/*', {status: 401});
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', {name: '更换头像'}).click();
  await (await chooser).setFiles(PICTURE);
  await expect(page.getByText('认证失败')).toBeVisible();
  backend.clearRequests();
  await page.reload();
  await expect(page.getByRole('button', {name: '手机号登录'})).toBeVisible();
  expect(backend.requestsTo('GET /user-info/:id')).toEqual([]);
});
