import {expect, test} from '../phone.ts';
import {button, leaveFirstChat, openTab, questionField, shown, tab} from '../steps.ts';
import {expectHonestList, type ListOnScreen} from '../unreadLists.ts';

const LISTS: ListOnScreen[] = [
  {name: 'chats', request: 'GET /chats', open: leaveFirstChat, nothing: '新对话', row: '德国球阀客户挖掘'},
  {
    name: 'files',
    request: 'GET /files',
    open: page => openTab(page, '文件'),
    nothing: '暂无文件',
    row: /背调报告/,
  },
  {
    name: "a chat's messages",
    request: 'GET /chats/:id/messages',
    async open(page) {
      await leaveFirstChat(page);
      await shown(page, '德国球阀客户挖掘').click();
    },
    nothing: /今天可以帮你做点什么/,
    row: /球阀/,
  },
  {
    name: 'releases',
    request: 'GET /app-version',
    async open(page) {
      await openTab(page, '我的');
      await page.getByRole('button', {name: /^关于Tessaly/}).click();
      await button(page, '功能介绍').click();
    },
    nothing: '暂无版本信息',
    row: /版本 1\.5/,
  },
];

for (const list of LISTS) {
  test(`${list.name}: nobody is told that there is nothing before that is known`, async ({
    openSignedIn,
    backend,
  }) => {
    const page = await openSignedIn();
    await expect(questionField(page)).toBeVisible();
    await expectHonestList(page, backend, list);
  });
}

test('a server in trouble signs nobody out, an ended session does once and with a word why', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  await expect(questionField(page)).toBeVisible();
  for (const status of [500, 502, 429]) {
    const trouble = backend.fail('GET /user-info/:id', {status});
    await page.reload();
    await expect(questionField(page)).toBeVisible();
    trouble.remove();
  }
  backend.fail('GET /user-info/:id', {status: 401});
  await page.reload();
  await expect(page.getByText('登录状态异常，请重新登录。')).toBeVisible();
  await expect(button(page, '手机号登录')).toBeVisible();
});

test('a start without a network opens on the chats that the device holds', async ({
  openSignedIn,
  backend,
}) => {
  const page = await openSignedIn();
  await leaveFirstChat(page);
  await shown(page, '德国球阀客户挖掘').click();
  await expect(page.getByText(/球阀/).filter({visible: true}).first()).toBeVisible();
  await expect
    .poll(() =>
      page.evaluate(() => Object.keys(localStorage).filter(key => /chat_messages|\.chats$/.test(key)).length),
    )
    .toBeGreaterThan(1);

  const outage = backend.fail(() => true, {dropConnection: true});
  await page.reload();
  await leaveFirstChat(page);
  await expect(page.getByText('当前没有网络连接，恢复后会自动更新').filter({visible: true})).toBeVisible();
  await shown(page, '德国球阀客户挖掘').click();
  await expect(page.getByText(/球阀/).filter({visible: true}).first()).toBeVisible();
  await button(page, '返回').click();
  outage.remove();
  await expect(page.getByText('当前没有网络连接，恢复后会自动更新').filter({visible: true})).toHaveCount(0);
  await expect(tab(page, '对话')).toBeVisible();
});
