import {signIn, TestServer, type SentRequest} from '@/testing/testServer';
import type {UserInfo} from '@/core/request/types';
import {setGlobalToastAdapter} from '@/core/toast';
import {sessionOf} from '@/testing/testWorkspace';
import {createOrgStore, type OrgStore} from './orgStore';

const refreshCredit = jest.fn(async () => undefined);

const userOf = (user_id: string, org_id?: number) => ({user_id, org_id}) as UserInfo;

let server: TestServer;
let org: OrgStore;

const state = () => org.store.getState();
const settle = () => new Promise(resolve => setTimeout(resolve, 5));
const paths = () => server.requests.map(({path}) => path);

const MEMBERS = [
  {user_id: 'u1', quota: {quota_enabled: false}},
  {user_id: 'u2', quota: {quota_enabled: false}},
];

function serve({path, method}: SentRequest) {
  if (path.includes('/quota')) return Response.json({quota_enabled: true, quota_points: 500});
  if (path.includes('/users')) return Response.json({items: MEMBERS});
  return Response.json({id: method === 'GET' ? Number(path.split('/')[2]) : 1});
}

beforeEach(async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  refreshCredit.mockClear();
  await signIn('T1');
  server = new TestServer();
  server.replyWith(serve);
  org = createOrgStore();
});

const LOADS = ['/organization/7', '/organization/7/users?page=1&page_size=100'];

it('takes no object for a role or a status, which are drawn as texts', async () => {
  const odd = {user_id: 'u1', user_role: {name: 'admin'}, status: ['active']};
  server.replyWith((request: SentRequest) =>
    request.path.includes('/users') ? Response.json({items: [odd]}) : serve(request),
  );
  org.follow({session: sessionOf('u1'), userInfo: userOf('u1', 7), refreshCredit});
  await settle();
  expect(state().members.map(({user_role, status}) => [user_role, status])).toEqual([[undefined, undefined]]);
});

describe('with a large organisation', () => {
  const all = Array.from({length: 230}, (_, at) => ({user_id: `m${at}`}));
  let isLost = false;

  beforeEach(async () => {
    server.replyWith((request: SentRequest) => {
      const page = Number(new URL(request.path, 'https://x.cn').searchParams.get('page'));
      if (!page) return serve(request);
      if (isLost) return Promise.reject(new TypeError('Failed to fetch'));
      return Response.json({items: all.slice((page - 1) * 100, page * 100), total: all.length});
    });
    org.follow({session: sessionOf('u1'), userInfo: userOf('u1', 7), refreshCredit});
    await settle();
  });

  it('reads the members page by page', () => {
    expect(state().members.map(({user_id}) => user_id)).toEqual(all.map(({user_id}) => user_id));
    expect(state().hasMoreMembers).toBe(false);
  });

  it('keeps those of a page that nobody answers, and asks for it again', async () => {
    jest.useFakeTimers();
    isLost = true;
    await state().refreshMembers();
    expect(state().members).toHaveLength(230);
    isLost = false;
    all.pop();
    await jest.advanceTimersByTimeAsync(3000);
    expect(state().members).toHaveLength(229);
    jest.useRealTimers();
  });
});

it.each([
  ['together', [userOf('u1', 7)]],
  ['one after the other', [null, userOf('u1', 7)]],
])('loads once when session and organisation come %s', async (_rule, records) => {
  for (const userInfo of records) org.follow({session: sessionOf('u1'), userInfo, refreshCredit});
  await settle();
  expect(paths()).toEqual(LOADS);
  expect(state()).toMatchObject({organization: {id: 7}, currentOrgId: 7, members: MEMBERS});
  org.follow({session: sessionOf('u1', 'newer'), userInfo: userOf('u1', 7), refreshCredit});
  await settle();
  expect(paths()).toEqual([...LOADS, ...LOADS]);
});

it('asks for nothing without an organisation', async () => {
  org.follow({session: sessionOf('u1'), userInfo: userOf('u1', 0), refreshCredit});
  expect(await state().refreshMembers()).toEqual([]);
  expect(await state().fetchOrganizationPoints()).toBeNull();
  expect(paths()).toEqual([]);
});

it('asks for nothing while the user is only invited', async () => {
  const follow = (org_status: UserInfo['org_status']) =>
    org.follow({session: sessionOf('u1'), userInfo: {...userOf('u1', 7), org_status}, refreshCredit});
  follow('pending');
  await settle();
  expect(paths()).toEqual([]);
  follow('active');
  await settle();
  expect(paths()).toEqual(LOADS);
});

it.each([
  ['accepted elsewhere', 'active', 7, '您已加入该团队'],
  ['withdrawn', undefined, undefined, '团队邀请已失效'],
] as const)(
  'says that an invitation was %s, and nothing of one answered here',
  async (_case, status, id, word) => {
    const toast = jest.fn();
    setGlobalToastAdapter({show: toast});
    const follow = (org_status: UserInfo['org_status'], org_id?: number) =>
      org.follow({session: sessionOf('u1'), userInfo: {...userOf('u1', org_id), org_status}, refreshCredit});
    follow('pending', 7);
    follow(status, id);
    expect(toast.mock.calls.map(([text]) => text)).toEqual([word]);

    follow('pending', 8);
    toast.mockClear();
    await state().respondOrganizationInvitation(8, {action: 'reject'});
    follow(undefined);
    expect(toast).not.toHaveBeenCalled();
  },
);

it.each([
  ['removed from', 'admin', undefined, undefined, '您已不在原团队中，小鱼干改用个人账户'],
  ['switched off in', 'admin', 'inactive', 7, '您的团队账号已停用，小鱼干改用个人账户'],
  ['given another role in', 'admin', 'active', 7, undefined],
  ['the leader of', 'super_admin', 'active', 7, '管理员权限已移交'],
] as const)('tells whoever was %s his team', (_case, org_role, org_status, id, word) => {
  const toast = jest.fn();
  setGlobalToastAdapter({show: toast});
  const follow = (userInfo: UserInfo) => org.follow({session: sessionOf('u1'), userInfo, refreshCredit});
  follow({...userOf('u1', 7), org_status: 'active', org_role});
  follow({...userOf('u1', id), org_status, org_role: 'member'});
  follow({...userOf('u1', id), org_status, org_role: 'member'});
  expect(toast.mock.calls.map(([text]) => text)).toEqual(word ? [word] : []);
});

describe('with a loaded organisation', () => {
  beforeEach(async () => {
    org.follow({session: sessionOf('u1'), userInfo: userOf('u1', 7), refreshCredit});
    await settle();
    server.requests = [];
  });

  it.each([
    ['another user signs in', sessionOf('u2'), userOf('u1', 7)],
    ['the user has left it', sessionOf('u1'), userOf('u1')],
  ])('forgets it when %s', async (_rule, session, userInfo) => {
    org.follow({session, userInfo, refreshCredit});
    await settle();
    expect(state()).toMatchObject({organization: null, currentOrgId: null, members: []});
    expect(paths()).toEqual([]);
  });

  it('drops an answer for the former organisation', async () => {
    let answerLate: (() => void) | undefined;
    server.replyWith(
      () => new Promise<Response>(resolve => (answerLate = () => resolve(Response.json({items: MEMBERS})))),
    );
    const late = state().refreshMembers();
    await settle();
    server.replyWith({error: 'no'}, 403);
    state().setCurrentOrgId(null);
    answerLate?.();
    await late;
    expect(state().members).toEqual([]);
  });

  it('reloads organisation, members and points after joining, and nothing after declining', async () => {
    await state().respondOrganizationInvitation(7, {action: 'reject'});
    expect(server.requests).toHaveLength(1);
    await state().respondOrganizationInvitation(7, {action: 'accept'});
    expect(paths().slice(2)).toEqual(LOADS);
    expect(refreshCredit).toHaveBeenCalledTimes(1);
  });

  it("changes one member's quota and leaves the others the same", async () => {
    const [first] = state().members;
    await state().updateOrganizationUserQuota(8, 'u2', {quota_enabled: false});
    expect(state().members[1]?.quota).toMatchObject({quota_enabled: false});
    await state().updateOrganizationUserQuota(7, 'u2', {quota_enabled: true, quota_points: 500});
    expect(state().members[1]?.quota).toEqual({quota_enabled: true, quota_points: 500});
    expect(state().members[0]).toBe(first);
  });

  it('shows in the list, too, what a look at one member has found out', async () => {
    const fresh = {status: 'active', quota: {quota_enabled: true, quota_points: 40, month_used_points: 30}};
    const answer = {user_id: 'u2', organization_user_id: 1, ...fresh};
    server.replyWith(answer);
    await state().fetchOrganizationUser(7, 'u2');
    expect(state().members).toMatchObject([MEMBERS[0], {user_id: 'u2', ...fresh}]);

    let answerLate: (() => void) | undefined;
    const late = new Promise<Response>(resolve => {
      answerLate = () => resolve(Response.json(answer));
    });
    server.replyWith((request: SentRequest) => (request.method === 'GET' ? late : serve(request)));
    const look = state().fetchOrganizationUser(7, 'u2');
    await state().updateOrganizationUserQuota(7, 'u2', {quota_enabled: true, quota_points: 500});
    answerLate?.();
    await look;
    expect(state().members[1]?.quota).toEqual({quota_enabled: true, quota_points: 500});
  });

  it.each([
    [
      'the invitation',
      () => state().inviteOrganizationUser(7, {email: 'Li@Corp.cn'}),
      () => Response.json({items: [{user_id: 'u3', email: 'li@corp.cn', status: 'pending'}], total: 1}),
    ],
    ['the removal', () => state().removeOrganizationUser(7, 'u2'), () => Response.json({}, {status: 404})],
    [
      'the quota',
      () => state().updateOrganizationUserQuota(7, 'u2', {quota_enabled: true, quota_points: 500}),
      () =>
        Response.json({
          user_id: 'u2',
          organization_user_id: 1,
          quota: {quota_enabled: true, quota_points: 500},
        }),
    ],
    [
      'the handing over',
      () => state().transferSuperAdmin(7, {new_super_admin_user_id: 'u2'}),
      () => Response.json({error: '无权限'}, {status: 403}),
    ],
  ])('does not call %s failed when only its answer was lost', async (_change, make, readMember) => {
    server.replyWith((request: SentRequest) => {
      if (request.method !== 'GET') return Promise.reject(new TypeError('Failed to fetch'));
      return request.path.includes('/user') ? readMember() : serve(request);
    });
    expect(await make()).toMatchObject({success: true});
  });

  it('does not know what became of a removal while nobody answers', async () => {
    server.replyWith(() => Promise.reject(new TypeError('Failed to fetch')));
    expect(await state().removeOrganizationUser(7, 'u2')).toMatchObject({
      success: false,
      error: '网络中断，暂不确定是否成功，请核对后再操作',
    });
  });

  it.each([
    ['a refusal', () => Response.json({error: '无权限'}, {status: 403}), []],
    ['a lost network', () => Promise.reject(new Error('offline')), MEMBERS],
  ])('holds after %s what is still known', async (_rule, reply, members) => {
    server.replyWith(reply);
    await state().refreshMembers();
    expect(await state().refreshOrganization()).toEqual({id: 7});
    expect(state().members).toMatchObject(members);
  });
});
