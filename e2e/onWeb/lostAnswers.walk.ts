import type {Page} from '@playwright/test';
import {STAFF_EMAIL} from '../../backend/demo/staff.ts';
import type {BackendControls, RequestMatch} from '../../backend/server.ts';
import {addFile} from '../elsewhere.ts';
import {ask, button} from '../steps.ts';
import {expect, openChat, test} from '../web.ts';

test.use({seed: 'empty'});

interface Action {
  name: string;
  /** Whose answer is lost. */
  request: RequestMatch;
  prepare?: (backend: BackendControls) => unknown;
  act: (page: Page) => Promise<unknown>;
  says: string;
}

const field = (page: Page, name: string) => page.getByPlaceholder(name);

async function openSecurity(page: Page, entry: string) {
  await page.getByLabel('用户菜单').click();
  await page.getByText('设置', {exact: true}).click();
  await page.getByRole('tab', {name: '账号与安全'}).click();
  await page.getByRole('button', {name: entry}).last().click();
}

function addChat({state}: BackendControls) {
  const chat = state.chats.insert({name: '阀门', user_id: state.demoUser.user_id});
  state.messages.insert({chat_id: chat.id, type: 'SYSTEM', message: '找到三家'});
}

const ACTIONS: Action[] = [
  {
    name: 'an address is bound',
    request: 'PATCH /auth/bind-account',
    prepare: ({state}) => (state.demoUser.email = ''),
    async act(page) {
      await openSecurity(page, '邮箱');
      await field(page, '请输入邮箱').fill('WangFang@corp.cn');
      await button(page, '获取验证码').click();
      await field(page, '请输入验证码').fill('123456');
      await button(page, '确认绑定').click();
    },
    says: 'wan***ng@corp.cn',
  },
  {
    name: 'an address is unbound',
    request: 'POST /user-info/:id/unbind-email',
    prepare: ({state}) => (state.demoUser.email = 'wangfang@corp.cn'),
    async act(page) {
      await openSecurity(page, '邮箱');
      await button(page, '获取验证码').click();
      await field(page, '请输入验证码').fill('123456');
      await button(page, '确认解绑').click();
    },
    says: '邮箱解绑成功',
  },
  {
    name: 'an account is deleted',
    request: 'DELETE /auth/account',
    async act(page) {
      await openSecurity(page, '账号注销');
      await page.getByRole('button', {name: '获取验证码'}).last().click();
      await field(page, '请输入手机验证码').fill('123456');
      await button(page, '下一步').click();
      await button(page, '确认注销').last().click();
    },
    says: '账号已成功注销',
  },
  {
    name: 'a link is made',
    request: 'POST /sharing/messages',
    prepare: addChat,
    async act(page) {
      await openChat(page, '阀门');
      await button(page, '分享对话').click();
      await button(page, '创建分享链接').click();
    },
    says: '复制链接',
  },
  {
    name: 'messages are kept',
    request: 'POST /favorite/messages',
    prepare: addChat,
    async act(page) {
      await openChat(page, '阀门');
      await button(page, '收藏').last().click();
      await button(page, '收藏所选对话').click();
    },
    says: '收藏成功',
  },
  {
    name: 'a file is kept',
    request: 'POST /favorite/files',
    prepare(backend) {
      addChat(backend);
      addFile(backend);
    },
    async act(page) {
      await button(page, '文件').click();
      await page.getByText(/\.md$/).first().click();
      await button(page, '收藏').click();
    },
    says: '收藏成功',
  },
  {
    name: 'an application is approved',
    request: 'POST /auth/registrations/approval',
    prepare({state}) {
      Object.assign(state.demoUser, {email: STAFF_EMAIL, is_registration_admin: true});
      state.applications.insert({email: 'new@x.cn'});
    },
    async act(page) {
      await page.goto('/approval');
      await button(page, '通过').click();
    },
    says: '已通过审批',
  },
];

for (const {name, request, prepare, act, says} of ACTIONS) {
  test(`${name}, also when nobody hears of it`, async ({backend, openSignedIn}) => {
    prepare?.(backend);
    const page = await openSignedIn();
    backend.fail(request, {afterWork: true});
    await act(page);
    await expect(page.getByText(says).first()).toBeVisible({timeout: 15_000});
  });
}

for (const isOffline of [false, true]) {
  const moment = isOffline ? 'once it is asked again' : 'at once';
  test(`a chat of which nobody heard takes its question ${moment}`, async ({backend, openSignedIn}) => {
    const page = await openSignedIn();
    const outages = [backend.fail('POST /chats', {afterWork: true})];
    if (isOffline) outages.push(backend.fail('GET /chats', {dropConnection: true}));
    await ask(page, '找阀门客户');
    if (isOffline) {
      await expect(page.getByText('创建会话失败')).toBeVisible();
      for (const outage of outages) outage.remove();
      await button(page, '发送').click();
    }
    await backend.waitForRequest('POST /chats/:id/messages', {since: 0});
    expect(backend.state.chats.all()).toHaveLength(1);
  });
}
