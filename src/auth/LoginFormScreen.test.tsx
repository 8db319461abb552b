import {act, fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import {AuthProvider} from '@/core/session/AuthProvider';
import {setGlobalToastAdapter} from '@/core/toast';
import {showDialog} from '@/device/dialog';
import type {CarrierLogin, CarrierLoginEvents} from '@/device/vendor/carrierLogin.types';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {LoginProvider} from '@/state/login/LoginProvider';
import {navigation} from '@/testing/testNavigation';
import {json, TestServer} from '@/testing/testServer';
import {settle} from '@/testing/testWorkspace';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {LoginFormScreen} from './LoginFormScreen';

const mockListeners: {[Name in keyof CarrierLoginEvents]?: (event: never) => void} = {};
const mockCarrier = {
  setDebugMode: jest.fn(),
  init: jest.fn<void, Parameters<CarrierLogin['init']>>((_parameters, done) => done()),
  isInitSuccess: jest.fn<void, Parameters<CarrierLogin['isInitSuccess']>>(answer => answer({enable: true})),
  checkVerifyEnable: jest.fn<void, Parameters<CarrierLogin['checkVerifyEnable']>>((_flag, answer) =>
    answer({enable: true}),
  ),
  setCustomUIWithConfig: jest.fn(),
  loginAuth: jest.fn(),
  dismissLoginAuthActivity: jest.fn(),
  listen: jest.fn((name: keyof CarrierLoginEvents, listener: (event: never) => void) => {
    mockListeners[name] = listener;
    return () => delete mockListeners[name];
  }),
};

// The carrier's service and the system's dialogs are the outside world here.
jest.mock('@/device/vendor/carrierLogin', () => ({
  get carrierLogin() {
    return mockCarrier;
  },
}));
jest.mock('@/device/dialog', () => ({showDialog: jest.fn()}));

const toast = jest.fn();
const logged: unknown[] = [];
let server: TestServer;

const tell = <Name extends keyof CarrierLoginEvents>(name: Name, event: CarrierLoginEvents[Name]) =>
  act(async () => mockListeners[name]?.(event as never));
const form = () => screen.findByPlaceholderText('请输入手机号');

async function open() {
  render(
    <ColorThemeProvider>
      <AuthProvider>
        <LoginProvider>
          <LoginFormScreen navigation={navigation} />
        </LoginProvider>
      </AuthProvider>
    </ColorThemeProvider>,
  );
  await act(async () => undefined);
}

beforeEach(() => {
  jest.clearAllMocks();
  logged.length = 0;
  for (const level of ['log', 'warn', 'error'] as const) {
    jest.spyOn(console, level).mockImplementation((...words) => void logged.push(...words));
  }
  setGlobalToastAdapter({show: toast});
  server = new TestServer();
});

it.each([
  [
    'the service does not start',
    () => mockCarrier.isInitSuccess.mockImplementationOnce(answer => answer({enable: false})),
  ],
  [
    'the network does not allow it',
    () => mockCarrier.checkVerifyEnable.mockImplementationOnce((_flag, answer) => answer({enable: false})),
  ],
  [
    'the service breaks',
    () =>
      mockCarrier.init.mockImplementationOnce(() => {
        throw new Error('broken');
      }),
  ],
])('shows the form when %s', async (_case, prepare) => {
  prepare();
  await open();
  expect(await form()).toBeTruthy();
  expect(mockCarrier.loginAuth).not.toHaveBeenCalled();
  expect(toast).not.toHaveBeenCalled();
});

it('opens no page over the screen that the user went back to', async () => {
  let answer = (_result: {enable: boolean}) => {};
  mockCarrier.checkVerifyEnable.mockImplementationOnce((_flag, tell) => {
    answer = tell;
  });
  await open();
  screen.unmount();
  await act(async () => answer({enable: true}));
  expect(mockCarrier.loginAuth).not.toHaveBeenCalled();
});

it('signs nobody in who has gone back before the backend knew the number', async () => {
  await open();
  const late = Promise.withResolvers<Response>();
  server.replyWith(() => late.promise);
  await tell('LoginEvent', {code: 6000, content: 'SECRET'});
  const [, leave] = navigation.addListener.mock.lastCall as unknown as [string, () => void];
  act(leave);
  late.resolve(json({access_token: 'T1', refresh_token: 'R1', user_id: 'u1', expires_at: 4e9}));
  await act(settle);
  expect(await getGlobalAuthTokenStorage().getAllAuthData()).toBeNull();
  expect(toast).not.toHaveBeenCalled();
});

it('signs in with the token, which no log line holds', async () => {
  await open();
  expect(mockCarrier.loginAuth).toHaveBeenCalledTimes(1);
  server.replyWith({
    access_token: 'T1',
    refresh_token: 'R1',
    user_id: 'u1',
    expires_at: 4e9,
    phone: '8613800138000',
  });
  await tell('LoginEvent', {code: 6000, content: 'SECRET', message: 'ok'});
  await waitFor(() => expect(navigation.reset).toHaveBeenCalled(), {timeout: 3000});
  expect(server.last).toMatchObject({path: '/auth/login-token-verify', body: {token: 'SECRET'}});
  expect(JSON.stringify(logged)).not.toContain('SECRET');
});

it('falls back to the form, with the reason, when the backend refuses the token', async () => {
  await open();
  server.replyWith(() => json({error: '无效'}, 400));
  await tell('LoginEvent', {code: 6000, content: 'SECRET'});
  expect(await form()).toBeTruthy();
  expect(screen.getByText('登录时发生错误，请稍后重试')).toBeTruthy();
  expect(toast).toHaveBeenCalledWith('登录失败，请尝试其他登录方式', 'info', 3000);
});

it('goes back when the user leaves the service’s page, and shows the form after its failures', async () => {
  await open();
  await tell('LoginEvent', {code: 6002});
  expect(navigation.goBack).toHaveBeenCalledTimes(1);
  await tell('LoginEvent', {code: 4711});
  expect(screen.queryByPlaceholderText('请输入手机号')).toBeNull();
  await tell('LoginEvent', {code: -994});
  expect(await form()).toBeTruthy();
});

it('closes the service’s page for another number, and asks for the agreement on it', async () => {
  await open();
  await tell('UncheckBoxCallBack', {});
  expect(showDialog).toHaveBeenCalledWith('提示', '请先阅读并同意隐私协议');
  await tell('ClickWidgetEvent', {eventId: 'other_phone_btn'});
  expect(mockCarrier.dismissLoginAuthActivity).toHaveBeenCalledTimes(1);
  fireEvent.changeText(await form(), '138');
  expect(mockListeners).toEqual({});
});
