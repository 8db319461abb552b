import {turnBackAfter} from '../elsewhere.ts';
import {button, questionField, shown} from '../steps.ts';
import {expectHonestList, type ListOnScreen} from '../unreadLists.ts';
import {expect, test} from '../web.ts';

interface ListAtDesk extends ListOnScreen {
  path: string;
}

const there = () => Promise.resolve();

const LISTS: ListAtDesk[] = [
  {
    name: 'chats',
    path: '/chat',
    request: 'GET /chats',
    open: there,
    nothing: '暂无对话',
    row: '德国球阀客户挖掘',
  },
  {
    name: 'files',
    path: '/file',
    request: 'GET /files',
    open: there,
    nothing: '暂未生成过任何文件',
    row: /背调报告/,
  },
  {
    name: "a chat's messages",
    path: '/chat',
    request: 'GET /chats/:id/messages',
    async open(page) {
      // An open chat comes back by itself.
      const row = shown(page, '德国球阀客户挖掘').first();
      await row.or(shown(page, '加载失败')).first().waitFor();
      if (await row.isVisible()) await row.click();
    },
    nothing: /今天可以帮你做点什么/,
    row: /球阀/,
  },
  {
    name: 'companies',
    path: '/customer',
    request: 'GET /prospect/companies',
    open: there,
    nothing: /暂时还没发现潜客/,
    row: /GmbH|S\.r\.l\./,
  },
  {
    name: 'mailboxes',
    path: '/email',
    request: 'GET /email-account',
    open: there,
    nothing: /0\/5/,
    row: /已绑定的邮箱 \(\d\/5\)/,
  },
  {
    name: 'members',
    path: '/team',
    request: 'GET /organization/:id/users',
    open: there,
    nothing: '暂无团队成员',
    row: '陈思齐',
  },
  {
    name: "the team's ledger",
    path: '/team/points',
    request: 'GET /organization/:id/points/details',
    open: there,
    nothing: /暂无积分明细|共 0 条/,
    row: '去原对话查看',
  },
];

for (const {path, ...list} of LISTS) {
  test(`${list.name}: nobody is told that there is nothing before that is known`, async ({
    openSignedIn,
    backend,
  }) => {
    const page = await openSignedIn(path);
    await expect(path === '/chat' ? questionField(page) : button(page, '文件').first()).toBeVisible();
    await expectHonestList(page, backend, list);
  });
}

test('nobody is sent away from the operations page before his rights are known', async ({
  openSignedIn,
  backend,
}) => {
  const {demoUser} = backend.state;
  Object.assign(demoUser, {platform: {is_platform_admin: true, can_view: true, can_edit: true}});
  const outage = backend.fail('GET /platform/admin', {status: 500});
  const page = await openSignedIn('/ops');
  await expect(shown(page, '加载失败').first()).toBeVisible();
  outage.remove();
  await expect(page.getByRole('heading', {name: '运营中心'})).toBeVisible({timeout: 20_000});
  // Taken away while he is there.
  Object.assign(demoUser, {platform: {is_platform_admin: false, can_view: false, can_edit: false}});
  await turnBackAfter(page, 1000);
  await expect(page).not.toHaveURL(/ops/);
});
