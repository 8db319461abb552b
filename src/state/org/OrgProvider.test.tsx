import {act, renderHook} from '@testing-library/react-native';
import type {PropsWithChildren} from 'react';
import {AuthProvider} from '@/core/session/AuthProvider';
import {setGlobalToastAdapter} from '@/core/toast';
import {tellMoment} from '@/state/freshness/freshness';
import {CreditProvider} from '@/state/credits/CreditProvider';
import {NavigationProvider, useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useOwnRows, useRowsInView} from '@/state/workspace/rowsInView';
import {muteConsole} from '@/testing/muteConsole';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {settle} from '@/testing/testWorkspace';
import {OrgProvider, useOrgContext} from './OrgProvider';

const ROWS = [
  {id: 1, user_id: 'u1'},
  {id: 2, user_id: 'u2'},
  // Begun just now, and not read again yet.
  {id: 3},
];

const Stores = ({children}: PropsWithChildren) => (
  <AuthProvider>
    <CreditProvider>
      <NavigationProvider>
        <OrgProvider>{children}</OrgProvider>
      </NavigationProvider>
    </CreditProvider>
  </AuthProvider>
);

const LEADER = {user_id: 'u1', org_id: 7, org_status: 'active', org_role: 'super_admin'};
const TEAM = ['u1', 'u2'].map(user_id => ({user_id, status: 'active'}));

async function enter(user: object, members = () => json({items: TEAM})) {
  muteConsole();
  const answers = {user, members};
  await signIn('T1');
  new TestServer().replyWith(({path}: SentRequest) => {
    if (path.startsWith('/user-info')) return json(answers.user);
    if (path.endsWith('/u1/points')) return json({data: {wechat_subscription: {status: 'SIGNED'}}});
    return path.includes('/users?') ? answers.members() : json({id: 7, data: [], items: []});
  });
  const {result} = renderHook(
    () => ({
      own: useOwnRows(ROWS).map(({id}) => id),
      inView: useRowsInView(ROWS).map(({id}) => id),
      viewed: useNavigationContext(workspace => workspace.selectedOrgMemberUserId),
      view: useNavigationContext(workspace => workspace.setSelectedOrgMemberUserId),
      refreshMembers: useOrgContext(org => org.refreshMembers),
    }),
    {wrapper: Stores},
  );
  await act(settle);
  return {answers, now: () => result.current};
}

it('gives the leader his own rows, and those of the member whom he looks at', async () => {
  const {now} = await enter(LEADER);
  expect(now()).toMatchObject({own: [1, 3], inView: [1, 3]});
  act(() => now().view('u2'));
  expect(now()).toMatchObject({own: [1, 3], inView: [2]});
});

it('leaves a plain member everything that he is sent', async () => {
  const {now} = await enter({...LEADER, org_role: 'member'});
  expect(now()).toMatchObject({own: [1, 2, 3], inView: [1, 2, 3]});
});

type Answers = Awaited<ReturnType<typeof enter>>['answers'];

it.each<[string, string | null, (answers: Answers) => void]>([
  ['stays while nobody answers', 'u2', answers => (answers.members = () => json({}, 503))],
  ['ends when he has left', null, answers => (answers.members = () => json({items: TEAM.slice(0, 1)}))],
  ['ends when the members are refused', null, answers => (answers.members = () => json({}, 403))],
  ['ends with the right to it', null, answers => (answers.user = {...LEADER, org_role: 'member'})],
])('the choice of a member %s', async (_case, viewed, happen) => {
  const {answers, now} = await enter(LEADER);
  act(() => now().view('u2'));
  happen(answers);
  await act(async () => {
    tellMoment('returned', {awayMs: 1000});
    await now().refreshMembers();
    await settle();
  });
  expect(now().viewed).toBe(viewed);
});

it('the choice of a member outlasts a reload on which nobody names the members', async () => {
  const {now} = await enter(LEADER, () => json({}, 503));
  act(() => now().view('u2'));
  await act(settle);
  expect(now().viewed).toBe('u2');
});

it.each([
  ['has handed over the lead', {...LEADER, org_role: 'member'}, 1],
  ['leads on', {...LEADER, org_name: '海贸'}, 0],
])('whoever %s hears of his own contract', async (_case, user, times) => {
  const toast = jest.fn();
  setGlobalToastAdapter({show: toast});
  const {answers} = await enter(LEADER);
  answers.user = user;
  jest.useFakeTimers({doNotFake: ['setImmediate']});
  await act(async () => {
    tellMoment('returned', {awayMs: 1000});
    await settle();
    // What there is to tell of his new role has its time.
    expect(toast.mock.calls.map(([text]) => text)).toEqual(times ? ['管理员权限已移交'] : []);
    await jest.advanceTimersByTimeAsync(3000);
    await settle();
  });
  jest.useRealTimers();
  expect(toast.mock.calls.filter(([text]) => text.includes('自动续费仍在生效'))).toHaveLength(times);
});
