import type {Page} from '@playwright/test';
import {serverTime} from '../../backend/data/time.ts';
import {STAFF_EMAIL} from '../../backend/demo/staff.ts';
import type {BackendControls} from '../../backend/server.ts';
import {button, questionField, turnTo} from '../steps.ts';
import {expect, NARROW, test, WIDE} from '../web.ts';

test.use({seed: 'empty'});

const row = (page: Page, text: string) => page.getByRole('row').filter({hasText: text});

/** The seller leads li, who has used 179 of 200 points, wang, and one who has left. */
function foundTeam({state}: BackendControls) {
  const leader = state.demoUser;
  const {id} = state.organizations.insert({name: '海贸', seat_limit: null});
  state.memberships.insert({org_id: id, user_id: leader.user_id, user_role: 'super_admin'});
  const [li, wang] = (
    [
      ['li', {quota_enabled: true, quota_points: 200}],
      ['wang', {}],
      ['zhao', {status: 'inactive'}],
    ] as const
  ).map(([nickname, more]) => {
    const {user_id} = state.users.insert({nickname});
    state.memberships.insert({org_id: id, user_id, ...more});
    return user_id;
  });
  state.ledger.insert({user_id: li!, total_points: -179, biz_type: 1});
  return {leader: leader.user_id, li: li!, wang: wang!};
}

function makeStaff({state}: BackendControls) {
  const platform = {is_platform_admin: true, can_view: true, can_edit: true};
  Object.assign(state.demoUser, {email: STAFF_EMAIL, is_registration_admin: true, platform});
}

for (const viewport of [WIDE, NARROW]) {
  test.describe(`${viewport.width} wide`, () => {
    test.use({viewport});

    test('a quota is changed only to what was meant, and a member is invited', async ({
      backend,
      openSignedIn,
    }) => {
      foundTeam(backend);
      const page = await openSignedIn('/team');
      const li = row(page, ' / 2');
      await expect(li).toContainText('179 / 20090%');
      await expect(li.getByRole('meter').locator('div')).toHaveCSS('background-color', 'rgb(255, 0, 0)');
      await expect(page.getByRole('group', {name: '剩余账号'})).toContainText('--');
      await expect(row(page, '林晓舟').getByRole('button')).toHaveText(['编辑']);
      await expect(row(page, 'zhao').getByRole('button')).toHaveCount(0);

      backend.clearRequests();
      await page.getByPlaceholder('搜索成员姓名').pressSequentially('wa');
      await expect(page.getByRole('row')).toHaveCount(2);
      await page.getByPlaceholder('搜索成员姓名').clear();
      await expect(page.getByRole('row')).toHaveCount(5);

      const fresh = backend.hold('GET /organization/:id/user/:user');
      const entry = page.getByPlaceholder('请输入配额');
      await li.getByRole('button', {name: '编辑'}).click();
      await entry.fill('一千');
      fresh.release();
      await button(page, '保存修改').click();
      await expect(page.getByText('请输入大于 0 的配额点数')).toBeVisible();
      await expect(entry).toHaveValue('一千');
      await entry.fill(' ２５０ ');
      await button(page, '保存修改').click();
      await expect(li).toContainText('179 / 25072%');
      await li.getByRole('button', {name: '编辑'}).click();
      await button(page, '保存修改').click();
      await expect(entry).toBeHidden();
      await li.getByRole('button', {name: '编辑'}).click();
      await entry.clear();
      await entry.press('Enter');
      await expect(row(page, ' / --')).toHaveCount(4);
      expect(backend.bodiesTo('PATCH /organization/:id/user/:user/quota')).toEqual([
        {quota_enabled: true, quota_points: 250},
        {quota_enabled: false, quota_points: null},
      ]);
      expect(backend.requestsTo('GET /organization/:id/users').map(({query}) => query)).toEqual([
        {page: '1', page_size: '20', keyword: 'wa'},
      ]);

      await button(page, '邀请成员').click();
      await page.getByPlaceholder('请输入邮箱地址').fill('a@b.cn');
      await page.getByPlaceholder('请输入手机号码').fill('13700137000');
      await button(page, '发送邀请').last().click();
      await expect(page.getByPlaceholder('请输入手机号码')).toHaveValue('');
      await expect(page.getByPlaceholder('请输入邮箱地址')).toHaveValue('a@b.cn');
      await expect(page.locator('[aria-label=已分配账号]')).toContainText('4');
      expect(backend.bodiesTo('POST /organization/:id/user')).toEqual([
        {phone: '8613700137000', user_role: 'member'},
      ]);
      await page.keyboard.press('Escape');
      await button(page, '邀请成员').click();
      await expect(page.getByPlaceholder('请输入邮箱地址')).toHaveValue('');
    });

    test('a gain on the third page is found without scrolling', async ({backend, openSignedIn}) => {
      const {leader} = foundTeam(backend);
      for (let place = 2; place <= 45; place++) {
        const created_at = serverTime(Date.now() - place * 60_000);
        backend.state.ledger.insert({user_id: leader, created_at, total_points: place === 41 ? 1234.6 : -5});
      }
      const page = await openSignedIn('/team/points');
      await expect(page.getByText('共 45 条')).toBeVisible();
      await page.getByRole('tab', {name: '入账'}).click();
      await expect(page.getByText('+1,235')).toBeVisible();
      await expect(page.getByText('已加载全部记录')).toBeVisible();

      await page.getByRole('tab', {name: '全部'}).click();
      await button(page, '筛选成员').click();
      await page.getByRole('option', {name: 'li', exact: true}).click();
      await expect(page.getByText('共 1 条')).toBeVisible();
      const download = page.waitForEvent('download');
      await button(page, '导出明细').click();
      expect((await download).suggestedFilename()).toBe('小鱼干明细.xlsx');
      expect(backend.requestsTo('GET /organization/:id/points/details/export')[0]?.query).toHaveProperty(
        'user_id',
      );
      await page.goto('/chat');
      await page.goBack();
      await expect(page.getByText('共 1 条')).toBeVisible();
    });
  });
}

test('a further page that fails is asked for again at the next scroll', async ({backend, openSignedIn}) => {
  const {leader} = foundTeam(backend);
  for (let count = 1; count < 30; count++) backend.state.ledger.insert({user_id: leader, total_points: -5});
  const isSecond = ({path, query}: {path: string; query: Record<string, string>}) =>
    path.endsWith('/points/details') && query.page === '2';
  const failure = backend.fail(isSecond);
  const page = await openSignedIn('/team/points');
  await row(page, '-5').first().hover();
  const scrollToEnd = async () => {
    await page.mouse.wheel(0, -200);
    await page.mouse.wheel(0, 4000);
  };
  await expect
    .poll(async () => (await scrollToEnd(), backend.requestsTo(isSecond).length))
    .toBeGreaterThan(0);
  await expect(page.getByText('共 30 条')).toBeVisible();
  await expect(page.getByText('已加载全部记录')).toBeHidden();
  failure.remove();
  await expect
    .poll(async () => (await scrollToEnd(), page.getByText('已加载全部记录').isVisible()))
    .toBe(true);
});

test('the balance beside the page and the one on it are always the same', async ({backend, openSignedIn}) => {
  const {leader, li} = foundTeam(backend);
  const page = await openSignedIn('/team/points');
  const spend = (user_id: string, points: number) => {
    backend.state.demoUser.available_points -= points;
    backend.state.ledger.insert({user_id, total_points: -points, biz_type: 1});
  };
  backend.state.demoUser.available_points = 2000;
  await turnTo(page);
  const balances = page.getByText('2,000', {exact: true});
  await expect(balances).toHaveCount(2);
  spend(leader, 40);
  spend(li, 1);
  await turnTo(page);
  await expect(page.getByText('1,959', {exact: true})).toHaveCount(2);
  await expect(row(page, '-40')).toBeVisible();
});

test("the ledger opens a chat beside its owner's, whoever was looked at before", async ({
  backend,
  openSignedIn,
}) => {
  const {leader, li, wang} = foundTeam(backend);
  for (const [user_id, name] of [
    [leader, '林晓舟'],
    [li, 'li'],
    [wang, 'wang'],
  ] as const) {
    const {id: chat_id} = backend.state.chats.insert({user_id, name: `${name}的对话`});
    backend.state.messages.insert({chat_id, message: `${name}的问题`});
    backend.state.ledger.insert({user_id, chat_id, chat_name: `${name}的对话`, total_points: -5});
  }
  const page = await openSignedIn('/team/points');
  for (const name of ['li', 'wang', '林晓舟', 'wang', 'li', '林晓舟', 'li']) {
    await row(page, `${name}的对话`).getByText('去原对话查看').click();
    await expect(page.getByText(`${name}的问题`)).toBeVisible();
    await expect(page.getByRole('list', {name: '对话列表'}).getByRole('listitem')).toHaveText([
      `${name}的对话`,
    ]);
    const picker = name === '林晓舟' ? '查看其他成员对话' : `查看其他成员对话，当前为${name}`;
    await expect(button(page, picker)).toBeVisible();
    await page.getByPlaceholder(/^搜索消息/).fill('别的');
    await expect(page.getByText('未找到匹配的对话')).toBeVisible();
    await page.goBack();
  }
});

test('one long stroke reads the ledger to its end', async ({backend, openSignedIn}) => {
  const {leader} = foundTeam(backend);
  for (let count = 1; count < 100; count++) backend.state.ledger.insert({user_id: leader, total_points: -5});
  const page = await openSignedIn('/team/points');
  await row(page, '-5').first().hover();
  await expect(async () => {
    await page.mouse.wheel(0, 400);
    await expect(page.getByText('已加载全部记录')).toBeInViewport({timeout: 30});
  }).toPass({intervals: [0]});
});

test('a member is removed, and the lead handed over, each after a question', async ({
  backend,
  openSignedIn,
}) => {
  const {li} = foundTeam(backend);
  const page = await openSignedIn('/team');
  backend.fail('DELETE /organization/:id/user/:user', {times: 1});
  await row(page, 'wang').getByRole('button', {name: '移除'}).click();
  // What goes out of reach with him can be looked at first.
  await page.getByRole('link', {name: '查看该成员的潜客'}).click();
  await expect(page).toHaveURL('/customer');
  await expect(button(page, '查看其他成员潜客，当前为wang')).toBeVisible();
  await button(page, '退出').click();
  await button(page, '查看其他成员潜客').click();
  await expect(page.getByRole('option')).toHaveText([/li/, /wang/, /zhao/]);
  await page.keyboard.press('Escape');
  await page.goBack();
  await row(page, 'wang').getByRole('button', {name: '移除'}).click();
  const confirm = page.getByRole('dialog').getByRole('button', {name: '移除', exact: true});
  await confirm.click();
  await expect(page.getByText('服务暂时不可用，请稍后重试')).toBeVisible();
  await confirm.click();
  await expect(page.getByText('wang')).toHaveCount(0);

  await row(page, '179').getByRole('button', {name: '编辑'}).click();
  const transfer = page.getByRole('dialog').getByRole('button', {name: /^移交管理员权限/});
  await transfer.click();
  await expect(page.getByText('确定将超级管理员权限移交给「li」', {exact: false})).toBeVisible();
  await page.keyboard.press('Escape');
  await transfer.click();
  backend.clearRequests();
  await button(page, '确认移交').click();
  await expect(page.getByText('管理员权限已移交')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(backend.bodiesTo('POST /organization/:id/transfer-super-admin')).toEqual([
    {new_super_admin_user_id: li},
  ]);
  expect(backend.requestsTo('GET /organization/:id/points')).toEqual([]);
});

test("a member's form closes once a colleague has removed him, and for no search", async ({
  backend,
  openSignedIn,
  page,
}) => {
  const {li} = foundTeam(backend);
  await page.clock.install();
  await openSignedIn('/team');
  const edit = row(page, '179').getByRole('button', {name: '编辑'});
  await expect(edit).toBeVisible();
  // Before the typing has led to a search.
  await page.clock.pauseAt(Date.now() + 60_000);
  await page.getByPlaceholder('搜索成员姓名').fill('wang');
  await edit.click();
  await page.clock.resume();
  await expect(page.getByRole('row', {includeHidden: true})).toHaveCount(2);
  backend.state.memberships.deleteWhere(({user_id}) => user_id === li);
  await page.getByPlaceholder('请输入配额').fill('300');
  await button(page, '保存修改').click();
  await expect(page.getByText('成员不存在')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('staff alone create and end organisations', async ({backend, openSignedIn}) => {
  const page = await openSignedIn('/ops');
  await expect(page.getByText('无平台运营权限')).toBeVisible();
  await expect(page).toHaveURL('/chat');
  makeStaff(backend);
  await page.goto('/ops');

  await page.getByLabel('组织名称').fill('海贸');
  await page.getByLabel('管理员邮箱').fill('a@b.cn');
  await page.getByRole('radio', {name: '手机号'}).click();
  await page.getByLabel('管理员手机号').fill('+8613700137000');
  await button(page, '创建组织').click();
  await expect(page.getByText('"name": "海贸"')).toBeVisible();
  expect(backend.bodiesTo('POST /organization')).toEqual([{name: '海贸', phone: '8613700137000'}]);

  const {id} = backend.state.organizations.all()[0]!;
  await page.getByLabel('组织 ID', {exact: true}).fill(`0${id}`);
  await button(page, '注销组织').click();
  await page.getByLabel('再次输入组织 ID 以确认').fill(String(id));
  await expect(button(page, '确认注销')).toBeDisabled();
  await page.getByLabel('再次输入组织 ID 以确认').fill(`0${id}`);
  // Whoever comes back has to confirm anew.
  await page.reload();
  await button(page, '注销组织').click();
  await expect(button(page, '确认注销')).toBeDisabled();
  await page.getByLabel('再次输入组织 ID 以确认').fill(`0${id}`);
  await button(page, '确认注销').click();
  await expect(page.getByText('"is_active": false')).toBeVisible();
  expect(backend.requestsTo(`POST /organization/${id}/deactivate`)).toHaveLength(1);
});

test('points whose answer was lost are given again only on purpose', async ({backend, openSignedIn}) => {
  makeStaff(backend);
  const page = await openSignedIn('/ops');
  await page.getByRole('tab', {name: '积分赠送'}).click();
  await page.getByLabel('目标用户 ID').fill(backend.state.demoUser.user_id);
  await expect(page.getByText(/^该用户：林晓舟/)).toBeVisible();
  await page.getByLabel('目标用户 ID').fill('u-7');
  await expect(page.getByText('没有这个用户，请核对 ID')).toBeVisible();
  await page.getByLabel('积分数量').fill('10000');
  const gift = 'POST /points/campaign-activity-gift';
  // The browser itself sends a request once more when a used line breaks.
  backend.fail(gift, {dropConnection: true});
  await button(page, '赠送至个人账户').click();
  await expect(page.getByText('结果未知')).toBeVisible();
  const sent = backend.requestsTo(gift).length;
  await button(page, '赠送至个人账户').click();
  await expect(page.getByText(/上一次提交没有收到答复/)).toBeVisible();
  expect(backend.requestsTo(gift)).toHaveLength(sent);
});

test('applications are decided by their contact, and searched from the first page', async ({
  backend,
  openSignedIn,
}) => {
  makeStaff(backend);
  const {applications} = backend.state;
  for (let place = 0; place < 40; place++) applications.insert({email: `${place ? place : 'b'}@x.cn`});
  applications.insert({phone: '+8613700137000', created_at: serverTime(Date.now() - 65_000)});
  const page = await openSignedIn('/approval');
  const newest = row(page, '+8613700137000');
  await expect(newest).toContainText('注册时间：1分钟前');
  await newest.getByRole('button', {name: '通过'}).click();
  await expect(newest).toContainText('已通过');
  expect(backend.bodiesTo('POST /auth/registrations/approval')).toEqual([
    {phone: '+8613700137000', approval_status: 'approved'},
  ]);

  await button(page, '下一页').click();
  await button(page, '下一页').click();
  await expect(row(page, 'b@x.cn')).toBeVisible();
  backend.clearRequests();
  await page.getByPlaceholder('搜索邮箱').fill('b@');
  await expect(page.getByText('共 1 条记录，第 1 / 1 页')).toBeVisible();
  expect(backend.requestsTo('GET /auth/registrations').map(({query}) => query)).toEqual([
    {page: '1', limit: '20', email: 'b@'},
  ]);

  backend.fail('GET /auth/registrations');
  await page.getByPlaceholder('搜索手机号').fill('1');
  await expect(page.getByText('加载注册信息失败')).toBeVisible();
  await expect(row(page, 'b@x.cn')).toBeVisible();
});

test('whoever hands over the lead and stays an administrator hears that it is done', async ({
  backend,
  openSignedIn,
}) => {
  const {leader} = foundTeam(backend);
  const page = await openSignedIn('/team');
  await row(page, '179').getByRole('button', {name: '编辑'}).click();
  await page
    .getByRole('dialog')
    .getByRole('button', {name: /^移交管理员权限/})
    .click();
  const ownRecord = backend.hold('GET /user-info/:id');
  await button(page, '确认移交').click();
  await ownRecord.arrived;
  backend.state.memberships.find(({user_id}) => user_id === leader)!.user_role = 'admin';
  ownRecord.release();
  await expect(page.getByText('管理员权限已移交')).toBeVisible();
  await expect(row(page, 'wang')).toBeVisible();
});

for (const [role, told] of [
  ['admin', '您的团队管理权限已取消'],
  ['super_admin', '管理员权限已移交'],
] as const)
  test(`a page closes with the right of its ${role}, which has ended elsewhere, and says so`, async ({
    backend,
    openSignedIn,
  }) => {
    const {leader, li} = foundTeam(backend);
    const {memberships} = backend.state;
    const roleOf = (userId: string) => memberships.find(({user_id}) => user_id === userId)!;
    roleOf(leader).user_role = role;
    if (role === 'admin') roleOf(li).user_role = 'super_admin';
    for (const [user_id, name] of [
      [leader, '我的对话'],
      [li, '同事的对话'],
    ] as const)
      backend.state.chats.insert({user_id, name});
    const page = await openSignedIn('/team');
    await expect(row(page, 'wang')).toBeVisible();
    roleOf(li).user_role = 'super_admin';
    roleOf(leader).user_role = 'member';
    await row(page, 'wang').getByRole('button', {name: '移除'}).click();
    await page.getByRole('dialog').getByRole('button', {name: '移除', exact: true}).click();
    await expect(page.getByText(told)).toBeVisible();
    await expect(page).toHaveURL('/chat');
    await expect(page.getByText('我的对话')).toBeVisible();
    await expect(page.getByText('同事的对话')).toHaveCount(0);
    await page.goto('/team/points');
    await expect(page.getByText('仅团队管理员可以查看')).toBeVisible();
    await expect(page).toHaveURL('/chat');
  });

test('what a colleague has is not called deleted once it is out of reach, and is not opened again', async ({
  backend,
  openSignedIn,
}) => {
  const {li} = foundTeam(backend);
  const {id: chat_id} = backend.state.chats.insert({user_id: li, name: '同事的对话'});
  backend.state.messages.insert({chat_id, message: '同事的问题'});
  const page = await openSignedIn('/chat');
  await button(page, '查看其他成员对话').click();
  await page.getByRole('option', {name: 'li'}).click();
  await page.getByText('同事的对话').click();
  await expect(page.getByText('同事的问题')).toBeVisible();
  await button(page, '潜客').click();
  backend.state.memberships.deleteWhere(({user_id}) => user_id === li);
  await button(page, '对话').click();
  // The second takes the place of the first once the team has been read.
  const notice = page.getByText(/该对话已被删除，或您已无权查看|该成员已不在团队中/);
  await expect(notice).toBeVisible();
  await expect(notice).toBeHidden();
  await button(page, '潜客').click();
  backend.clearRequests();
  await button(page, '对话').click();
  await expect(questionField(page)).toBeVisible();
  expect(backend.requestsTo('GET /chats/:id/messages')).toEqual([]);
});

test("a colleague's running answer is seen to go on, behind its shared link too", async ({
  backend,
  openSignedIn,
}) => {
  const {li} = foundTeam(backend);
  const {id: chat_id} = backend.state.chats.insert({user_id: li, name: '同事的对话'});
  const rest = Promise.withResolvers<void>();
  backend.scriptAnswer(chat_id, {
    steps: ({answer}) => [
      {event: {type: 'f', v: '前半句'}},
      {event: {type: 't', v: '正在撰写'}},
      {until: rest.promise},
      {event: {type: 'rc_done', report_key: 'u1/12/de.md', report_name: 'de.md'}},
      {event: {type: 'f', v: '，后半句'}},
      {event: {type: 'credit', v: {message_id: answer.id, total_points: 5, points_details: []}}},
    ],
  });
  const page = await openSignedIn('/chat');
  await page.clock.install();
  const question = {message: '问', lastEventId: '', conversationId: chat_id, files: [], quotes: []};
  const switches = {resume_value: null, message_id: null, is_tendata_enabled: true, is_hunter_enabled: true};
  // As the colleague does on his own device.
  const headers = {
    Authorization: `Bearer ${backend.signIn(li).access_token}`,
    'Content-Type': 'application/json',
    'X-Device-Id': 'li',
    'X-Platform': 'native',
    'X-OS': 'android',
    'X-App-Version': '1.5.24',
    'X-Device-Info': '%7B%7D',
  };
  await page.evaluate(async ([address, options]) => void (await fetch(address, options)), [
    `http://localhost:5002/web/chats/${chat_id}/messages?check=false`,
    {method: 'POST', headers, body: JSON.stringify({...question, ...switches})},
  ] as const);
  const message_ids = backend.state.messages.group(chat_id).map(({id}) => id);
  const {hash} = backend.state.sharings.insert({user_id: li, chat_id, message_ids});
  const visitor = await page.context().newPage();
  await visitor.goto(`/sharing?sharing_hash=${hash}`);
  await button(page, '查看其他成员对话').click();
  await page.getByRole('option', {name: 'li'}).click();
  await page.getByText('同事的对话').click();

  for (const window of [page, visitor]) {
    await expect(window.getByText('前半句', {exact: true})).toBeVisible();
    await expect(window.getByText('生成中…')).toBeVisible();
    await expect(window.getByText(/未完成|以上内容由AI生成/)).toHaveCount(0);
  }
  // A silence lets them copy what there is, and is no end.
  await page.clock.fastForward(16_000);
  for (const window of [page, visitor]) {
    await expect(button(window, '复制').last()).toBeVisible();
    await expect(window.getByText('生成中…')).toBeVisible();
    await expect(window.getByText(/未完成|以上内容由AI生成/)).toHaveCount(0);
  }
  rest.resolve();
  for (const window of [page, visitor]) {
    await expect(window.getByText('，后半句', {exact: false})).toBeVisible();
    await expect(window.getByText('de.md')).toBeVisible();
    await expect(window.getByText('（以上内容由AI生成）')).toBeVisible();
  }
  backend.clearRequests();
  await page.waitForTimeout(4000);
  expect(backend.requests.filter(({path}) => /\/messages$|^\/sharing$/.test(path))).toEqual([]);
});

for (const [thing, act] of [
  [
    'chat',
    async (page: Page) => {
      await page.getByText('同事的对话').click();
      await button(page, '分享').last().click();
      return button(page, '创建分享链接');
    },
  ],
  [
    'companies',
    async (page: Page) => {
      await button(page, '潜客').click();
      await button(page, '导出表格').click();
      await page.getByRole('checkbox', {name: '全选'}).click();
      return button(page, '导出');
    },
  ],
] as const)
  test(`of the ${thing} of somebody who has left, a refusal says just that`, async ({
    backend,
    openSignedIn,
  }) => {
    const {li} = foundTeam(backend);
    const {id: chat_id} = backend.state.chats.insert({user_id: li, name: '同事的对话'});
    backend.state.messages.insert({chat_id, message: '同事的问题'});
    backend.state.messages.insert({chat_id, type: 'SYSTEM', message: '回答'});
    backend.state.companies.insert({user_id: li, display_name: 'ACME'});
    const page = await openSignedIn('/chat');
    await button(page, '查看其他成员对话').click();
    await page.getByRole('option', {name: 'li'}).click();
    const last = await act(page);
    backend.state.memberships.deleteWhere(({user_id}) => user_id === li);
    await last.click();
    await expect(page.getByText('该成员已不在团队中')).toBeVisible();
  });

test('an administrator who was removed at his work is told so, and nothing else', async ({
  backend,
  openSignedIn,
}) => {
  const {leader} = foundTeam(backend);
  const page = await openSignedIn('/team');
  await row(page, 'wang').getByRole('button', {name: '编辑'}).click();
  await page.getByPlaceholder('请输入配额').fill('300');
  backend.state.memberships.deleteWhere(({user_id}) => user_id === leader);
  const record = backend.hold('GET /user-info/:id');
  await button(page, '保存修改').click();
  await record.arrived;
  await expect(page.getByText('组织不存在')).toHaveCount(0);
  record.release();
  await expect(page.getByText('您已不在原团队中，小鱼干改用个人账户')).toBeVisible();
  await expect(page.getByText('组织不存在')).toHaveCount(0);
  await expect(page).toHaveURL('/chat');
});

for (const [name, told, loss] of [
  ['is removed', '您已不在原团队中，小鱼干改用个人账户', {org_id: 0}],
  ['is switched off', '您的团队账号已停用，小鱼干改用个人账户', {status: 'inactive'}],
  ['gives the lead away', '管理员权限已移交', {user_role: 'member'}],
] as const)
  test(`whoever ${name} reads that, and nothing of a colleague's chat that he left open`, async ({
    backend,
    openSignedIn,
  }) => {
    const {leader, li} = foundTeam(backend);
    const {id: chat_id} = backend.state.chats.insert({user_id: li, name: '同事的对话'});
    backend.state.messages.insert({chat_id, message: '同事的问题'});
    const page = await openSignedIn('/chat');
    await button(page, '查看其他成员对话').click();
    await page.getByRole('option', {name: 'li'}).click();
    await page.getByText('同事的对话').click();
    await expect(page.getByText('同事的问题')).toBeVisible();
    await button(page, '团队管理').click();
    await expect(row(page, 'wang')).toBeVisible();
    const membership = backend.state.memberships.find(({user_id}) => user_id === leader)!;
    Object.assign(membership, loss);
    await turnTo(page);
    await expect(page.getByText(told)).toBeVisible();
    await expect(page).toHaveURL('/chat');
    await page.goBack();
    await expect(questionField(page)).toBeVisible();
    // It goes by itself: no other has taken its place.
    await expect(page.getByText(told)).toBeHidden();
    expect(await page.getByText(/已无权查看/).count()).toBe(0);
  });

test('an invitation that was answered elsewhere takes its question away', async ({backend, openSignedIn}) => {
  const {leader} = foundTeam(backend);
  const membership = backend.state.memberships.find(({user_id}) => user_id === leader)!;
  Object.assign(membership, {user_role: 'member', status: 'pending'});
  const page = await openSignedIn('/chat');
  await expect(page.getByText('您被邀请进入团队海贸', {exact: false})).toBeVisible();
  membership.status = 'active';
  await button(page, '接受').click();
  await expect(page.getByText('您已加入该团队')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test.describe('on a narrow screen', () => {
  test.use({viewport: NARROW});

  test("a leader's own lists hold nothing of his colleagues", async ({backend, openSignedIn}) => {
    const {leader, li} = foundTeam(backend);
    for (const [user_id, name] of [
      [leader, '我的'],
      [li, '同事的'],
    ] as const) {
      const {id: chat_id} = backend.state.chats.insert({user_id, name: `${name}对话`});
      backend.state.files.insert({
        user_id,
        chat_id,
        key: `${user_id}/a.md`,
        meta: {file_name: `${name}文件.md`},
      });
    }
    const page = await openSignedIn('/chat');
    await button(page, '返回').click();
    await expect(page.getByText('我的对话').first()).toBeVisible();
    await expect(page.getByText('同事的对话')).toHaveCount(0);
    await page.goto('/file');
    await expect(page.getByText('我的文件.md').first()).toBeVisible();
    await expect(page.getByText(/^同事的/)).toHaveCount(0);
  });
});
