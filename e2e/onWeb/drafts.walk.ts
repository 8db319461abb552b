import type {BackendControls} from '../../backend/server.ts';
import {turnBackAfter} from '../elsewhere.ts';
import {addMailboxes} from '../mailboxes.ts';
import {ask, button, questionField} from '../steps.ts';
import {expect, NARROW, openChat, test, WIDE} from '../web.ts';

test.use({seed: 'empty'});

function addChats({state}: BackendControls) {
  for (const name of ['阀门', '水泵']) {
    const {id} = state.chats.insert({user_id: state.demoUser.user_id, name});
    state.messages.insert({chat_id: id, type: 'USER', message: `${name}问题`});
    state.messages.insert({chat_id: id, type: 'SYSTEM', message: `${name}回答`});
  }
}

test('a draft stays with its chat beside others, in every width, and while messages are picked', async ({
  openSignedIn,
  backend,
}) => {
  addChats(backend);
  const page = await openSignedIn();
  await questionField(page).fill('新问题');
  for (const size of [NARROW, WIDE]) {
    await page.setViewportSize(size);
    await expect(questionField(page)).toHaveValue('新问题');
    await expect(questionField(page)).toBeFocused();
  }

  await openChat(page, '阀门');
  await expect(questionField(page)).toHaveValue('');
  await questionField(page).fill('甲');
  await openChat(page, '水泵');
  await expect(questionField(page)).toHaveValue('');
  await openChat(page, '阀门');
  await button(page, '分享').last().click();
  await button(page, '取消').click();
  await expect(questionField(page)).toHaveValue('甲');
  await page.reload();
  await openChat(page, '阀门');
  await expect(questionField(page)).toHaveValue('甲');
});

test('what is being written in a chat that is deleted elsewhere goes on in a new one', async ({
  openSignedIn,
  backend,
}) => {
  addChats(backend);
  const page = await openSignedIn();
  await openChat(page, '阀门');
  await expect(page.getByText('阀门回答')).toBeVisible();
  await questionField(page).fill('写到一半');
  backend.state.chats.delete(backend.state.chats.find(({name}) => name === '阀门')!.id);
  await turnBackAfter(page, 1000);
  await expect(page.getByText('该对话已被删除，未发送的内容已移到新对话')).toBeVisible();
  await expect(page.getByRole('listitem')).toHaveText(['水泵']);
  await expect(questionField(page)).toHaveValue('写到一半');
});

test('so does what was written before anything was known of that chat', async ({openSignedIn, backend}) => {
  addChats(backend);
  const page = await openSignedIn();
  const messages = backend.hold('GET /chats/:id/messages');
  await openChat(page, '阀门');
  await questionField(page).fill('写到一半');
  backend.state.chats.delete(backend.state.chats.find(({name}) => name === '阀门')!.id);
  messages.release();
  await expect(page.getByText('该对话已被删除，未发送的内容已移到新对话')).toBeVisible();
  await expect(page.getByRole('listitem')).toHaveText(['水泵']);
  await expect(questionField(page)).toHaveValue('写到一半');
});

test('a question that one tab is asking stands in no other one, until its tab is closed', async ({
  openSignedIn,
  backend,
}) => {
  addChats(backend);
  const page = await openSignedIn();
  await openChat(page, '阀门');
  await expect(page.getByText('阀门回答')).toBeVisible();
  backend.hold('POST /chats/:id/messages');
  await ask(page, '在路上');
  const other = await page.context().newPage();
  await other.goto('/chat');
  await openChat(other, '阀门');
  await expect(other.getByText('阀门回答')).toBeVisible();
  await other.waitForTimeout(4000);
  await expect(questionField(other)).toHaveValue('');
  await page.close();
  await expect(questionField(other)).toHaveValue('在路上');
});

test('a picture goes on uploading into its own chat after a reload, and from a tab that is left', async ({
  openSignedIn,
  backend,
}) => {
  addChats(backend);
  const UPLOAD = 'POST /storage/v1/object/*';
  const page = await openSignedIn();
  await openChat(page, '阀门');
  const slow = backend.hold(UPLOAD);
  await button(page, '添加附件').click();
  const chooser = page.waitForEvent('filechooser');
  await page.getByText('上传图片').click();
  const picture = {mimeType: 'image/png', buffer: Buffer.from('picture')};
  await (await chooser).setFiles(['a.png', 'b.png'].map(name => ({name, ...picture})));
  await questionField(page).fill('甲');
  await expect(() => expect(backend.requestsTo(UPLOAD)).toHaveLength(2)).toPass();

  await page.reload();
  await openChat(page, '水泵');
  await expect(() => expect(backend.requestsTo(UPLOAD)).toHaveLength(4)).toPass();
  await expect(button(page, '移除图片 1')).toBeHidden();
  const other = await page.context().newPage();
  await other.goto('/chat');
  await openChat(other, '阀门');
  await expect(other.getByLabel('图片上传中')).toHaveCount(2);
  expect(backend.requestsTo(UPLOAD)).toHaveLength(4);
  await page.close();
  await expect(() => expect(backend.requestsTo(UPLOAD)).toHaveLength(6)).toPass();

  slow.release();
  await expect(other.getByLabel('图片上传中')).toHaveCount(0);
  await button(other, '发送').click();
  await expect(() =>
    expect(backend.bodiesTo('POST /chats/:id/messages').at(-1)).toMatchObject({
      message: '甲',
      files: [{key: expect.stringMatching('-0-')}, {key: expect.stringMatching('-1-')}],
    }),
  ).toPass();
  const keys = new Set(backend.requestsTo(UPLOAD).map(({path}) => path));
  expect(keys.size).toBe(2);
  expect(backend.requestsTo(UPLOAD).at(-1)!.body).toEqual(backend.requestsTo(UPLOAD)[0]!.body);
  await expect(button(other, '移除图片 1')).toBeHidden();
});

test('the second half of a double press does nothing to what the first has brought', async ({
  openSignedIn,
  backend,
}) => {
  addChats(backend);
  const page = await openSignedIn();
  await openChat(page, '阀门');
  const pressTwice = async (name: string, delay: number) => {
    const {x, y, width, height} = (await button(page, name).last().boundingBox())!;
    await page.mouse.click(x + width / 2, y + height / 2);
    await page.waitForTimeout(delay);
    await page.mouse.down({clickCount: 2});
    await page.mouse.up({clickCount: 2});
  };

  backend.scriptAnswer('any', {steps: [{event: {type: 't', v: '查找'}}, {pause: 60_000}]});
  await questionField(page).fill('甲');
  await pressTwice('发送', 100);
  await expect(button(page, '停止生成')).toBeVisible();
  await page.waitForTimeout(300);
  expect(backend.requestsTo('POST /chats/:id/stop')).toEqual([]);
  await button(page, '停止生成').click();

  await openChat(page, '水泵');
  await pressTwice('删除', 400);
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.keyboard.press('Escape');
  await button(page, '分享').last().click();
  await pressTwice('创建分享链接', 200);
  await expect(button(page, '复制链接')).toBeVisible();
});

test('Escape leaves an input method and not the dialog', async ({openSignedIn, backend}) => {
  addChats(backend);
  const page = await openSignedIn();
  await openChat(page, '阀门');
  await button(page, '点踩').click();
  const reason = page.getByPlaceholder(/我们想知道/);
  await reason.fill('旧');
  const keyboard = await page.context().newCDPSession(page);
  await keyboard.send('Input.imeSetComposition', {text: 'shuju', selectionStart: 5, selectionEnd: 5});
  const key = {key: 'Escape', code: 'Escape'};
  await keyboard.send('Input.dispatchKeyEvent', {type: 'rawKeyDown', ...key, windowsVirtualKeyCode: 229});
  await keyboard.send('Input.imeSetComposition', {text: '', selectionStart: 0, selectionEnd: 0});
  await keyboard.send('Input.dispatchKeyEvent', {type: 'keyUp', ...key, windowsVirtualKeyCode: 27});
  await expect(reason).toHaveValue('旧');
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toBeHidden();

  await page.reload();
  await openChat(page, '阀门');
  await button(page, '点踩').click();
  await expect(reason).toHaveValue('旧');
});

test('the form for a mailbox keeps what another width, a refusal, a closed dialog and a reload leave', async ({
  openSignedIn,
  backend,
}) => {
  addMailboxes(backend, 1, 0);
  const page = await openSignedIn('/email');
  await button(page, '添加邮箱').click();
  await button(page, '选择邮箱服务商').click();
  await page.getByRole('menuitem', {name: 'QQ 邮箱'}).click();
  const [address, code] = [page.getByPlaceholder('请输入邮箱地址'), page.getByPlaceholder('请输入授权码')];
  await address.fill('c@x.cn');
  await code.fill('abcdefgh');
  for (const size of [NARROW, WIDE]) {
    await page.setViewportSize(size);
    await expect(address).toHaveValue('c@x.cn');
    await expect(code).toBeFocused();
  }
  backend.fail(({method, path}) => method === 'POST' && path.startsWith('/email'), {
    status: 400,
    json: {error: '授权码错误'},
  });
  await code.press('Enter');
  await expect(page.getByText('授权码错误')).toBeVisible();
  await expect(address).toHaveValue('c@x.cn');
  await expect(code).toHaveValue('abcdefgh');

  await page.reload();
  await button(page, '添加邮箱').click();
  await expect(page.getByText('QQ 邮箱')).toBeVisible();
  await expect(address).toHaveValue('c@x.cn');
  // A secret is not kept.
  await expect(code).toHaveValue('');
  await button(page, '取消').click();
  await button(page, '添加邮箱').click();
  await expect(address).toHaveValue('');

  await button(page, '添加').click();
  await expect(page.getByText('请填写所有必填项')).toBeVisible();
  await page.keyboard.press('Escape', {delay: 50});
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await expect(page.getByRole('dialog', {name: '添加邮箱'})).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});
