import {act, fireEvent, screen} from '@testing-library/react-native';
import {Alert} from 'react-native';
import * as platform from '@/core/platform';
import {setGlobalToastAdapter} from '@/core/toast';
import {ChatProvider} from '@/state/chat/ChatProvider';
import {CreditProvider} from '@/state/credits/CreditProvider';
import {muteConsole} from '@/testing/muteConsole';
import {renderSignedIn} from '@/testing/renderSignedIn';
import {json, TestServer, type SentRequest} from '@/testing/testServer';
import {sessionOf, settle} from '@/testing/testWorkspace';
import {SecurityPane} from '../dialog/SecurityPane';
import {MobileAccountSecurityPage} from '../MobileAccountSecurityPage';
import {linkWechatWithToken} from './linkWechat';
import {useWechatBinding} from './useWechatBinding';

jest.mock('@/core/settings', () => {
  const {settingsOf} = jest.requireActual('@/core/settings');
  // The only table that has a key for the hosted sign-in service.
  return {settingsOf: () => settingsOf('local')};
});

const VIEWS = {
  page: <MobileAccountSecurityPage />,
  dialog: (
    <SecurityPane
      wechat={{phase: 'read' as const, identity: undefined, isBinding: false, handleWechatBind: () => {}}}
    />
  ),
};
const BOTH = {phone: '+8613812345678', email: 'wangfang@corp.cn'};
const toast = jest.fn();
const lastToast = () => toast.mock.lastCall?.[0];
const button = (name: string | RegExp) => screen.getAllByRole('button', {name}).at(-1)!;
const type = (placeholder: string, text: string) =>
  fireEvent.changeText(screen.getByPlaceholderText(placeholder), text);
let server: TestServer;
let contract: object | null;
let account: object;
let answer: (request: SentRequest) => Response | Promise<Response>;
const sent = () => server.requests.filter(({method}) => method !== 'GET');

async function press(text: string) {
  fireEvent.press(screen.getAllByText(text).at(-1)!);
  await act(settle);
}

async function open(surface: keyof typeof VIEWS, contacts: object) {
  server.replyWith((request: SentRequest) => {
    if (request.method !== 'GET') return answer(request);
    if (request.path.endsWith('/points'))
      return json({data: {account, available_points: 1200, wechat_subscription: contract}});
    return json(
      request.path.startsWith('/user-info/') ? {id: 1, user_id: 'u1', nickname: '王芳', ...contacts} : {},
    );
  });
  await renderSignedIn(
    <ChatProvider>
      <CreditProvider>{VIEWS[surface]}</CreditProvider>
    </ChatProvider>,
  );
}

beforeEach(() => {
  jest.useFakeTimers({doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask']});
  muteConsole();
  toast.mockClear();
  setGlobalToastAdapter({show: toast});
  server = new TestServer();
  contract = null;
  account = {};
  answer = () => json({success: true, user_id: 'u1'});
});

afterEach(() => jest.useRealTimers());

it('counts down in the button alone, across the tabs of a deletion, and anew with each opening', async () => {
  await open('page', BOTH);
  await press('注销账号');
  await press('获取验证码');
  expect(button('60s')).toBeDisabled();

  const field = () => screen.getByPlaceholderText('请输入手机验证码').props;
  const drawn = field();
  act(() => jest.advanceTimersByTime(1000));
  expect(button('59s')).toBeDisabled();
  expect(field()).toBe(drawn);

  await press('邮箱验证');
  await press('获取验证码');
  act(() => jest.advanceTimersByTime(58_000));
  await press('手机验证');
  expect(button('1s')).toBeDisabled();
  act(() => jest.advanceTimersByTime(1000));
  await press('获取验证码');

  fireEvent.press(button('关闭'));
  await press('手机号');
  expect(button('获取验证码')).toBeEnabled();
});

it('lets a corrected address wait for no code of the mistyped one', async () => {
  await open('dialog', {phone: BOTH.phone});
  await press('邮箱地址');
  for (const address of ['anna@copr.cn', 'anna@corp.cn']) {
    type('请输入邮箱地址', address);
    await press('获取验证码');
    expect(button('60s')).toBeDisabled();
  }
  expect(sent().map(({body}) => body)).toMatchObject([{email: 'anna@copr.cn'}, {email: 'anna@corp.cn'}]);
});

it('keeps a refused code, and lets a late proof of a closed sheet skip no step', async () => {
  await open('page', BOTH);
  await press('手机号');
  type('请输入验证码', '111111');
  answer = () => json({error: '验证码已过期'}, 400);
  await press('下一步');
  expect(screen.getByText('验证码已过期')).toBeTruthy();
  expect(screen.getByDisplayValue('111111')).toBeTruthy();

  const late = Promise.withResolvers<Response>();
  answer = () => late.promise;
  await press('下一步');
  expect(button('验证中...')).toBeDisabled();
  fireEvent.press(button('关闭'));
  await press('手机号');
  late.resolve(json({user_id: 'u1'}));
  await act(settle);
  expect(screen.getByText('验证当前手机号')).toBeTruthy();
  expect(screen.queryByDisplayValue('111111')).toBeNull();
});

it.each([
  ['page', '邮箱', 409, '再用该邮箱登录'],
  ['dialog', '邮箱地址', 409, '再用该邮箱登录'],
  ['page', '手机号', 400, '再用该手机号登录'],
  ['dialog', '手机号码', 503, undefined],
] as const)(
  'the %s names the way out of the other account when the row %s gets no code (%i)',
  async (surface, row, status, text) => {
    const alert = jest.spyOn(Alert, 'alert').mockClear();
    await open(surface, {});
    answer = () => json({error: '已被绑定'}, status);
    await press(row);
    const [field, address] = row.startsWith('手')
      ? ['请输入手机号', '13912345678']
      : ['请输入邮箱地址', 'new@corp.cn'];
    type(field, address.slice(0, 4));
    await press('获取验证码');
    expect([lastToast(), sent()]).toEqual([expect.stringContaining('请输入有效的'), []]);
    toast.mockClear();
    type(field, address);
    await press('获取验证码');
    expect([lastToast(), alert.mock.lastCall?.slice(0, 2)]).toEqual(
      text ? [undefined, ['已被绑定', expect.stringContaining(text)]] : ['已被绑定', undefined],
    );
    expect(button('获取验证码')).toBeEnabled();
  },
);

it.each([
  [{}, '手机', '123456', '账号信息异常，无法注销'],
  [BOTH, '手机', '      ', '请至少填写邮箱验证码或手机验证码其中一项'],
  [{phone: BOTH.phone}, '邮箱', '123456', '当前账号未绑定邮箱'],
  [{email: BOTH.email}, '手机', '123456', '当前账号未绑定手机'],
])('does not offer to delete %j by %s with the code %j', async (contacts, kind, code, text) => {
  await open('page', contacts);
  await press('注销账号');
  await press(`${kind}验证`);
  type(`请输入${kind}验证码`, code);
  await press('确认注销');
  expect(lastToast()).toBe(text);
  expect(screen.queryByText('确认注销账号？')).toBeNull();
});

it('locks the field of a contact that the dialog cannot send to, and sends only the other code', async () => {
  await open('dialog', {email: BOTH.email});
  await press('账号注销');
  // The one that is bound comes first.
  type('请输入邮箱验证码', '123456');
  await press('手机验证');
  expect(screen.getByPlaceholderText('未绑定手机号')).toBeDisabled();
  await press('下一步');
  answer = () => json({error: '验证码错误'}, 400);
  await press('确认注销');
  expect(sent().map(({body}) => body)).toEqual([{user_id: 'u1', type: 'email', email_otp: '123456'}]);
  expect(lastToast()).toBe('验证码错误');
});

it('lets nobody go whom a contract would go on charging, until he has ended it', async () => {
  await open('dialog', {...BOTH, org_id: 7, org_role: 'super_admin', org_status: 'active'});
  contract = {status: 'SIGNED', next_deduct_at: '2026-02-01T04:00:00'};
  await press('账号注销');
  type('请输入手机验证码', '123456');
  await press('下一步');
  expect(screen.getByText(/连续包月，下次扣款 2026\/02\/01/)).toBeTruthy();
  answer = () => {
    contract = {status: 'TERMINATED'};
    return json({code: 200, data: {}});
  };
  await press('订阅管理');
  await press('取消订阅');
  await press('确认取消');
  await press('下一步');
  expect(sent().map(({path}) => path)).toEqual(['/recharge/subscriptions/wechat/terminate']);
  expect(button('确认注销')).toBeEnabled();
  expect(screen.getByText(/请先在网页端或桌面端的团队管理中移交管理员权限/)).toBeTruthy();
});

it.each([
  ['page', '注销账号', '确认注销', {}, true],
  ['dialog', '账号注销', '下一步', {org_id: 7, org_role: 'super_admin', org_status: 'active'}, true],
  ['dialog', '账号注销', '下一步', {org_id: 7, org_role: 'member', org_status: 'active'}, false],
] as const)('the %s (%s, %s, %j) names what goes with the account: %s', async (...row) => {
  const [surface, opening, next, team, isNamed] = row;
  account = {member_type: 5, member_expired: false, member_expire_at: '2026-03-08T04:00:00'};
  await open(surface, {...BOTH, ...team});
  await press(opening);
  type('请输入手机验证码', '123456');
  await press(next);
  expect(screen.getByText('确认注销账号？')).toBeTruthy();
  const named = screen.queryByText(/将随账号一并失效：1,200 小鱼干、标准会员（2026-03-08 到期）。/);
  expect(Boolean(named)).toBe(isNamed);
});

it('asks nothing more of whoever has closed the deletion while his contract was looked up', async () => {
  await open('page', BOTH);
  await press('注销账号');
  type('请输入手机验证码', '123456');
  const late = Promise.withResolvers<Response>();
  server.replyWith(() => late.promise);
  await press('确认注销');
  fireEvent.press(button('关闭'));
  late.resolve(json({data: {account: {}}}));
  await act(settle);
  expect(screen.queryByText('确认注销账号？')).toBeNull();
});

const TAKEN = '该微信已绑定其他账号';

it.each([
  ['the backend does not know', {}, json({}, 404), undefined],
  ['has never had a number', {}, json({phone: ''}), undefined],
  ['has an account', {}, json({phone: '8613800138000'}), TAKEN],
  ['has another way in', {identities: [{provider: 'wechat'}, {provider: 'phone'}]}, json({}, 404), TAKEN],
  ['is the signed-in user', {id: 'u1'}, json({}), '已绑定当前账号，无需重复绑定'],
  ['nobody can tell about', {}, json({}, 503), '绑定微信失败'],
])('binds a WeChat account that %s, or says why not', async (_case, record, account, text) => {
  // Long before this device's clock, or by an earlier try.
  const user = {id: 'w1', created_at: '2020-01-01T00:00:00', identities: [{provider: 'wechat'}], ...record};
  server.replyWith(({path}: SentRequest) => (path.startsWith('/user-info/') ? account : json(user)));
  const alert = jest.spyOn(Alert, 'alert').mockClear();
  expect(await linkWechatWithToken('W', sessionOf('u1'))).toBe(!text);
  expect(lastToast() ?? alert.mock.lastCall?.[0]).toBe(text);
  const binding = {wechat_access_token: 'W', wechat_user_meta: {}, wechat_app_meta: {}, wechat_user_id: 'w1'};
  expect(sent().map(({body}) => body)).toEqual(text ? [] : [binding]);
});

it('calls WeChat unbound, and not still loading, where reading its state breaks off', async () => {
  const Pane = () => <SecurityPane wechat={useWechatBinding(true)} />;
  jest.spyOn(platform, 'isWebAndDesktop').mockReturnValueOnce(true);
  server.replyWith({id: 'u1', user_id: 'u1', ...BOTH, identities: [null]});
  await renderSignedIn(<Pane />);
  expect(screen.getByText('未绑定')).toBeTruthy();
});
