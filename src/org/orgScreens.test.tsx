import {act, fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import type {OrganizationMember} from '@/api/organizationRecords';
import {AuthProvider} from '@/core/session/AuthProvider';
import {CreditProvider} from '@/state/credits/CreditProvider';
import {OrgProvider} from '@/state/org/OrgProvider';
import {NavigationProvider} from '@/state/workspace/NavigationProvider';
import {muteConsole} from '@/testing/muteConsole';
import {renderSignedIn} from '@/testing/renderSignedIn';
import {signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {settle} from '@/testing/testWorkspace';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {OrgInvitationModal} from './OrgInvitationModal';
import {OrgMemberChatFilter} from './OrgMemberChatFilter';
import {EditMemberQuotaModal} from './team/EditMemberQuotaModal';

beforeEach(() => {
  muteConsole();
});

describe('an invitation', () => {
  const onCompleted = jest.fn();
  let server: TestServer;
  let answer: ((status: number) => void) | undefined;

  const answers = () => server.requests.filter(({path}) => path.endsWith('/user/invitation'));

  beforeEach(async () => {
    onCompleted.mockClear();
    await signIn('T1');
    server = new TestServer();
    server.replyWith(({path}: {path: string}) => {
      if (path.startsWith('/user-info')) return Response.json({user_id: 'u1', org_id: 7});
      if (!path.endsWith('/user/invitation')) return Response.json({id: 7, items: [], data: []});
      return new Promise<Response>(resolve => {
        answer = status => resolve(Response.json(status === 200 ? {id: 3} : {}, {status}));
      });
    });
    render(
      <ColorThemeProvider>
        <AuthProvider>
          <CreditProvider>
            <NavigationProvider>
              <OrgProvider>
                <OrgInvitationModal visible orgId={7} orgName=" 海贸 " onCompleted={onCompleted} />
              </OrgProvider>
            </NavigationProvider>
          </CreditProvider>
        </AuthProvider>
      </ColorThemeProvider>,
    );
    await waitFor(() => expect(server.requests.length).toBeGreaterThan(5));
  });

  it('takes one answer, and then loads what it changes', async () => {
    expect(screen.getByText('您被邀请进入团队海贸，是否同意加入该团队？')).toBeTruthy();
    for (const button of ['接受', '接受', '拒绝']) fireEvent.press(screen.getByText(button));
    await waitFor(() => expect(answers()).toHaveLength(1));
    expect(answers()[0]?.body).toEqual({action: 'accept'});
    server.requests = [];
    await act(async () => answer?.(200));
    await waitFor(() => expect(onCompleted).toHaveBeenCalledTimes(1));
    expect(server.requests.map(({path}) => path).slice(0, 4)).toEqual([
      '/organization/7',
      '/organization/7/users?page=1&page_size=100',
      '/users/u1/points',
      '/user-info/u1',
    ]);
  });

  it('stays after a failure, ready for another answer', async () => {
    fireEvent.press(screen.getByText('拒绝'));
    await waitFor(() => expect(answers()).toHaveLength(1));
    await act(async () => answer?.(500));
    fireEvent.press(screen.getByText('接受'));
    await waitFor(() => expect(answers()).toHaveLength(2));
    expect(onCompleted).not.toHaveBeenCalled();
  });
});

it.each([
  ['switched off with its points still stored', false, 250, [{quota_enabled: true, quota_points: 250}]],
  ['in force', true, 250, []],
  ['not there', false, null, []],
  ['not there, with no points', false, 0, []],
])('saves a quota as the dialog filled it where it is %s', async (_, isOn, points, sent) => {
  const quota = {quota_enabled: isOn, quota_points: points, month_used_points: 300};
  const member = {user_id: 'u2', nickname: '陈思齐', status: 'active', quota} as OrganizationMember;
  const server = new TestServer();
  server.replyWith(({path}: SentRequest) =>
    Response.json(
      path.startsWith('/organization/7/user/u2')
        ? {...member, ...quota}
        : {id: 7, user_id: 'u1', items: [], data: []},
    ),
  );
  const dialog = {orgId: 7, visible: true, member, avatarBackgroundColor: '#40d2bf', onClose: jest.fn()};
  const onSuccess = jest.fn();
  await renderSignedIn(
    <CreditProvider>
      <OrgProvider>
        <EditMemberQuotaModal {...dialog} onSuccess={onSuccess} />
      </OrgProvider>
    </CreditProvider>,
  );
  expect(screen.queryAllByText(/按此配额本月将无法继续使用/)).toHaveLength(sent.length);
  fireEvent.press(screen.getByText('保存修改'));
  await act(settle);
  expect(server.requests.filter(({method}) => method === 'PATCH').map(({body}) => body)).toEqual(sent);
  expect(onSuccess).toHaveBeenCalledTimes(1);
});

const asShown = {quota_enabled: true, quota_points: 250};
it.each([
  ['leaves him what another administrator has set', {quota_enabled: true, quota_points: 500}, false, []],
  ['leaves him free where the quota was lifted', {quota_enabled: false, quota_points: null}, false, []],
  ['saves what was shown', {quota_enabled: false, quota_points: 250}, false, [asShown]],
  ['saves what was shown where he cannot be read', null, false, [asShown]],
  ['saves nothing once the dialog was closed', null, true, []],
])('asks for a member that is saved before his record has come, and %s', async (_, now, isClosed, sent) => {
  const quota = {quota_enabled: false, quota_points: 250, month_used_points: 0};
  const member = {user_id: 'u2', nickname: '陈思齐', status: 'active', quota} as OrganizationMember;
  const record = {...member, organization_user_id: 3, quota: {...quota, ...now}};
  const answers: ((reply: Response) => void)[] = [];
  const server = new TestServer();
  server.replyWith(({path}: SentRequest) => {
    if (path === '/organization/7/user/u2') return new Promise(resolve => answers.push(resolve));
    return Response.json(path.endsWith('/quota') ? quota : {id: 7, user_id: 'u1', items: [], data: []});
  });
  const dialog = {orgId: 7, visible: true, member, avatarBackgroundColor: '#40d2bf', onClose: jest.fn()};
  const onSuccess = jest.fn();
  await renderSignedIn(
    <CreditProvider>
      <OrgProvider>
        <EditMemberQuotaModal {...dialog} onSuccess={onSuccess} />
      </OrgProvider>
    </CreditProvider>,
  );
  const saved = () => server.requests.filter(({method}) => method === 'PATCH').map(({body}) => body);
  fireEvent.press(screen.getByText('保存修改'));
  await act(settle);
  expect(saved()).toEqual([]);
  if (isClosed) screen.unmount();
  await act(async () => answers[1]?.(now ? Response.json(record) : Response.json({}, {status: 500})));
  await act(settle);
  expect(saved()).toEqual(sent);
  expect(onSuccess).toHaveBeenCalledTimes(isClosed ? 0 : 1);
});

describe('the choice of a member', () => {
  const members = [
    {user_id: 'u2', nickname: '陈思齐'},
    {user_id: 'u3', nickname: ' '},
  ] as OrganizationMember[];
  const onSelectUserId = jest.fn();

  const show = (selectedUserId: string | null, offered = members) =>
    render(
      <ColorThemeProvider>
        <OrgMemberChatFilter
          members={offered}
          selectedUserId={selectedUserId}
          onSelectUserId={onSelectUserId}
          getAvatarBackgroundColor={() => '#40d2bf'}
          placeholder="查看其他成员潜客"
          phase="read"
          onRetry={jest.fn()}
        />
      </ColorThemeProvider>,
    );

  it('offers each member by name', () => {
    show(null);
    fireEvent.press(screen.getByText('查看其他成员潜客'));
    fireEvent.press(screen.getByText('未命名成员'));
    expect(onSelectUserId).toHaveBeenLastCalledWith('u3');
  });

  it('can be given up', () => {
    show('u2');
    fireEvent.press(screen.getByText('退出'));
    expect(onSelectUserId).toHaveBeenLastCalledWith(null);
  });

  it('can be given up where the member is not known, and says so where there is none', () => {
    show('gone', []);
    fireEvent.press(screen.getByText('退出'));
    expect(onSelectUserId).toHaveBeenLastCalledWith(null);
    show(null, []);
    fireEvent.press(screen.getByText('查看其他成员潜客'));
    expect(screen.getByText('暂无其他成员')).toBeTruthy();
  });
});
