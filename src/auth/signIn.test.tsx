import AsyncStorage from '@react-native-async-storage/async-storage';
import {act, fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import {useEffect, type ReactElement} from 'react';
import {AuthProvider, useAuthContext} from '@/core/session/AuthProvider';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import type {LoginMethod} from '@/state/login/contact';
import type {LoginContext} from '@/state/login/LoginContext';
import {LoginProvider, useLoginContext} from '@/state/login/LoginProvider';
import {muteConsole} from '@/testing/muteConsole';
import {navigation} from '@/testing/testNavigation';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {Login} from './Login';
import {LoginForm} from './LoginForm';
import {OtpCode} from './OtpCode';

const session = {access_token: 'T1', refresh_token: 'R1', user_id: 'u1', expires_at: 4_000_000_000};

let server: TestServer;
let login: LoginContext;
let signedInAs: string | undefined;
let draws = 0;

function Probe() {
  const context = useLoginContext();
  const userId = useAuthContext(auth => auth.authData?.userId);
  useEffect(() => {
    login = context;
    signedInAs = userId;
    draws += 1;
  });
  return null;
}

const withStores = (page: ReactElement) => (
  <ColorThemeProvider>
    <AuthProvider>
      <LoginProvider>
        <Probe />
        {page}
      </LoginProvider>
    </AuthProvider>
  </ColorThemeProvider>
);

function show(page: ReactElement) {
  const {rerender} = render(withStores(page));
  return (next: ReactElement) => rerender(withStores(next));
}

const form = (method: LoginMethod, texts: Partial<LoginContext['loginForm']>, agreedToTerms = true) =>
  act(() => {
    login.setLoginMethod(method);
    login.setLoginForm({...login.loginForm, ...texts});
    login.setAgreedToTerms(agreedToTerms);
  });
const next = () => screen.getByRole('button', {name: /下一步|发送中/});
const typeCode = (code: string) => fireEvent.changeText(screen.getByLabelText('验证码'), code);

beforeEach(async () => {
  await getGlobalAuthTokenStorage().clearAuthData();
  jest.clearAllMocks();
  muteConsole();
  server = new TestServer();
});

it('takes the chosen way in with what was typed there before', async () => {
  show(<Login navigation={navigation} />);
  await form('phone', {email: 'a@b.co', phone: '138'});
  fireEvent.press(screen.getByText('邮箱登录'));
  expect(navigation.navigate).toHaveBeenCalledWith('LoginForm');
  expect(login).toMatchObject({
    loginMethod: 'email',
    loginForm: {email: 'a@b.co', phone: ''},
    agreedToTerms: true,
  });
});

it('types its greeting without drawing anything else', async () => {
  jest.useFakeTimers();
  // In steps, since each letter is drawn before the next one's time runs.
  const pass = (ms: number) => {
    for (let at = 0; at < ms; at += 50) act(() => jest.advanceTimersByTime(50));
  };
  show(<Login navigation={navigation} />);
  pass(300);
  expect(screen.getByText('Hi')).toBeTruthy();
  const before = draws;
  pass(10_000);
  expect(screen.queryByText('Hi')).toBeNull();
  jest.useRealTimers();
  expect(draws).toBe(before);
});

it('sends one code to the number, and only once the terms are agreed to', async () => {
  const {promise, resolve: answer} = Promise.withResolvers<Response>();
  server.replyWith(() => promise);
  show(<LoginForm navigation={navigation} />);
  fireEvent.changeText(screen.getByPlaceholderText('请输入手机号'), '+86 138 1234 5678 ');
  expect(next()).toBeDisabled();
  fireEvent.press(screen.getByRole('checkbox'));
  fireEvent.press(next());
  await screen.findByText('发送中...');
  fireEvent.press(next());
  await waitFor(() => expect(server.requests).toHaveLength(1));
  expect(server.last).toMatchObject({path: '/auth/otp', body: {type: 'phone', phone: '+8613812345678'}});
  expect(server.last?.headers.Authorization).toBeUndefined();
  expect(navigation.navigate).not.toHaveBeenCalled();

  await act(async () => answer(json({})));
  await waitFor(() => expect(navigation.navigate).toHaveBeenCalledWith('OtpCode'));
  expect(login.otpCountdown).toBe(60);
  expect(login.loginForm.phone).toBe('13812345678');
});

it.each([
  ['phone', {phone: '12800000000'}, '请输入有效的手机号码'],
  ['phone', {phone: '138123456789'}, '请输入有效的手机号码'],
  ['email', {email: 'a b@c.de'}, '请输入有效的邮箱地址'],
  ['email', {email: 'a@b@c.de'}, '请输入有效的邮箱地址'],
] as const)('stops in "%s" at %o before anything is sent', async (method, texts, text) => {
  show(<LoginForm navigation={navigation} />);
  await form(method, texts);
  fireEvent.press(next());
  expect(await screen.findByText(text)).toBeTruthy();
  expect(server.requests).toEqual([]);

  fireEvent.changeText(screen.getByDisplayValue(Object.values(texts)[0]!), 'corrected');
  expect(screen.queryByText(text)).toBeNull();
});

it('signs in with the sixth digit, and tells why a code is refused', async () => {
  show(<OtpCode navigation={navigation} />);
  await form('phone', {phone: '13812345678'});
  expect(screen.getByText('+86 13812345678')).toBeTruthy();

  server.replyWith({error: '验证码错误'}, 400);
  typeCode('1a2b3c');
  expect(server.requests).toEqual([]);
  typeCode('123456');
  expect(await screen.findByText('验证码错误')).toBeTruthy();
  expect(login.loginForm).toMatchObject({phone: '13812345678', otpCode: '123456'});

  server.replyWith(null);
  typeCode('12345');
  typeCode('123457');
  expect(await screen.findByText('登录失败')).toBeTruthy();

  server.replyWith({...session, expires_at: 1_000_000_000});
  typeCode('123456');
  expect(await screen.findByText(/本机时间不正确/)).toBeTruthy();
  expect(signedInAs).toBeUndefined();

  act(() => login.setOtpCountdown(50));
  server.replyWith(() => Promise.reject(new TypeError('Network request failed')));
  typeCode('12345');
  typeCode('123458');
  await screen.findByText('重试');
  expect(login.otpCountdown).toBe(0);
  server.replyWith(session);
  fireEvent.press(screen.getByText('重试'));
  await waitFor(() => expect(signedInAs).toBe('u1'));
  expect(navigation.reset).not.toHaveBeenCalled();
  await waitFor(() => expect(navigation.reset).toHaveBeenCalledTimes(1), {timeout: 3000});
  expect(navigation.reset).toHaveBeenCalledWith({index: 0, routes: [{name: 'MainTabs'}]});
  expect(server.last).toMatchObject({
    path: '/auth/login-otp',
    body: {type: 'phone', phone: '+8613812345678', token: '123458'},
  });
  expect(login.loginForm.phone).toBe('');
  expect(login.otpCountdown).toBe(0);
});

describe('an answer that comes after its screen was left', () => {
  it.each([
    ['opens no code screen', {}, 200],
    ['shows no refusal', {error: '请求过于频繁'}, 400],
  ])('%s', async (_rule, body, status) => {
    const {promise, resolve: answer} = Promise.withResolvers<Response>();
    server.replyWith(() => promise);
    show(<LoginForm navigation={navigation} />);
    await form('phone', {phone: '13812345678'});
    fireEvent.press(next());
    await waitFor(() => expect(server.requests).toHaveLength(1));
    fireEvent.press(screen.getByRole('button', {name: '返回'}));
    expect(login.isSendingOtp).toBe(false);
    await act(async () => answer(json(body, status)));
    expect(navigation.navigate).not.toHaveBeenCalled();
    expect(login).toMatchObject({showError: false, otpCountdown: 0});
  });

  it('signs nobody in', async () => {
    const {promise, resolve: answer} = Promise.withResolvers<Response>();
    server.replyWith(() => promise);
    show(<OtpCode navigation={navigation} />);
    await form('phone', {phone: '13812345678'});
    typeCode('123456');
    await waitFor(() => expect(server.requests).toHaveLength(1));
    fireEvent.press(screen.getByRole('button', {name: '返回'}));
    await act(async () => answer(json(session)));
    expect(await getGlobalAuthTokenStorage().getAccessToken()).toBeNull();
  });
});

it.each([
  ['number', () => fireEvent.changeText(screen.getByPlaceholderText('请输入手机号'), '13912345678')],
  ['method', () => form('email', {})],
])('opens no code screen when the %s was changed while a code was requested', async (_what, change) => {
  const {promise, resolve: answer} = Promise.withResolvers<Response>();
  server.replyWith(() => promise);
  show(<LoginForm navigation={navigation} />);
  await form('phone', {phone: '13812345678'});
  fireEvent.press(next());
  await waitFor(() => expect(server.requests).toHaveLength(1));
  await change();
  await act(async () => answer(json({})));
  expect(navigation.navigate).not.toHaveBeenCalled();
  expect(next()).toBeEnabled();
});

it('says so when the backend accepts a code without giving a session', async () => {
  show(<OtpCode navigation={navigation} />);
  await form('phone', {phone: '13812345678'});
  server.replyWith({access_token: 'T1'});
  typeCode('123456');
  expect(await screen.findByText('登录时发生错误，请稍后重试')).toBeTruthy();
  expect(signedInAs).toBeUndefined();
});

it('names what hinders a sign-in that the device does not keep', async () => {
  show(<OtpCode navigation={navigation} />);
  await form('phone', {phone: '13812345678'});
  server.replyWith(session);
  jest.mocked(AsyncStorage.setItem).mockRejectedValueOnce(new Error('database or disk is full'));
  typeCode('123456');
  expect(await screen.findByText('无法保存登录信息，请检查本机存储空间和写入权限')).toBeTruthy();
});

it('keeps the sign-in that went through when the same code is refused the second time', async () => {
  show(<OtpCode navigation={navigation} />);
  await form('phone', {phone: '13812345678'});
  let isUsed = false;
  server.replyWith(() => {
    const reply = isUsed ? json({error: '验证码已使用'}, 400) : json(session);
    isUsed = true;
    return reply;
  });
  typeCode('123456');
  typeCode('12345');
  typeCode('123456');
  await waitFor(() => expect(navigation.reset).toHaveBeenCalledTimes(1), {timeout: 3000});
  expect(server.requests).toHaveLength(2);
  expect(screen.queryByText('验证码已使用')).toBeNull();
});

it('does not send a code again while the app opens on it', async () => {
  server.replyWith(session);
  show(<OtpCode navigation={navigation} />);
  await form('phone', {phone: '13812345678'});
  typeCode('123456');
  await waitFor(() => expect(signedInAs).toBe('u1'));
  typeCode('12345');
  typeCode('123456');
  await waitFor(() => expect(navigation.reset).toHaveBeenCalled(), {timeout: 5000});
  expect(server.requests).toHaveLength(1);
});

it('opens the code screen of a review account unasked and takes the digits as its password', async () => {
  const show2 = show(<LoginForm navigation={navigation} />);
  await form('email', {email: 'Review-Android@quenmark.example'});
  fireEvent.press(next());
  await waitFor(() => expect(navigation.navigate).toHaveBeenCalledWith('OtpCode'));
  expect(server.requests).toEqual([]);
  show2(<OtpCode navigation={navigation} />);
  server.replyWith({error: '密码错误'}, 400);
  typeCode('654321');
  expect(await screen.findByText('密码错误')).toBeTruthy();
  expect(server.last).toMatchObject({
    path: '/auth/login',
    body: {email: 'Review-Android@quenmark.example', password: '654321'},
  });
  await act(() => login.handleLogin('short'));
  expect(server.last?.body).toMatchObject({password: 'short'});
});

describe('binding a number', () => {
  beforeEach(async () => {
    await signIn('T0');
    show(<OtpCode navigation={navigation} />);
    await waitFor(() => expect(signedInAs).toBe('u1'));
    await form('bind-phone', {phone: '13812345678'}, false);
  });

  it('asks for a binding code again, not for one that signs in', async () => {
    fireEvent.press(screen.getByRole('button', {name: '重新发送'}));
    expect(await screen.findByText('重新发送 60s')).toBeTruthy();
    expect(server.last?.path).toBe('/auth/bind-account-otp');
    expect(navigation.navigate).not.toHaveBeenCalled();
  });

  it('ends on the chat list, and the signed-in session stays', async () => {
    server.replyWith({...session, access_token: 'T2', user_id: 'u2'});
    typeCode('123456');
    await waitFor(() => expect(navigation.navigate).toHaveBeenCalledWith('ChatList'));
    expect(server.last).toMatchObject({
      method: 'PATCH',
      path: '/auth/bind-account',
      body: {type: 'phone', phone: '+8613812345678', otp: '123456'},
    } satisfies Partial<SentRequest>);
    expect(server.last?.headers.Authorization).toBe('Bearer T0');
    expect(signedInAs).toBe('u1');
  });
});

it("names an applicant who came through WeChat by the provider's word, not by a contact", async () => {
  show(<Login navigation={navigation} />);
  await form('phone', {phone: '13800138000'});
  act(() => login.setOauthLogin(true));
  await act(() => login.handleSubmitRegistration());
  expect(server.last?.path).toBe('/auth/v2/registration-oauth');
  expect(server.last?.body).toEqual({user_type: 'individual', usage_purpose: ''});
  expect(login).toMatchObject({submitSuccess: true, oauthLogin: false});
});
