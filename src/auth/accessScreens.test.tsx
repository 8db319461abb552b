import {act, fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import {useEffect, type ReactElement} from 'react';
import {AuthProvider} from '@/core/session/AuthProvider';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {setGlobalToastAdapter} from '@/core/toast';
import {showDialog} from '@/device/dialog';
import {requestPhotoLibraryPermission, saveToPhotoLibrary} from '@/device/media/photoLibrary';
import type {MobileNavigation} from '@/navigation/navigate';
import type {LoginContext} from '@/state/login/LoginContext';
import {LoginProvider, useLoginContext} from '@/state/login/LoginProvider';
import {muteConsole} from '@/testing/muteConsole';
import {navigation} from '@/testing/testNavigation';
import {json, signIn, TestServer} from '@/testing/testServer';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {InvitationCode} from './InvitationCode';
import {Registration} from './Registration';

// The phone's dialogs, photo library and files are the outside world here.
jest.mock('@/device/dialog', () => ({showDialog: jest.fn()}));
jest.mock('@/device/media/photoLibrary', () => ({
  requestPhotoLibraryPermission: jest.fn(async () => true),
  saveToPhotoLibrary: jest.fn(async () => undefined),
}));
jest.mock('@/device/media/files', () => ({
  downloadFile: jest.fn(async ({name}: {name: string}) => `/cache/${name}`),
}));

const toast = jest.fn();
let server: TestServer;
let login: LoginContext;

function Probe() {
  const context = useLoginContext();
  useEffect(() => {
    login = context;
  });
  return null;
}

const frame = (page: ReactElement) => (
  <ColorThemeProvider>
    <AuthProvider>
      <LoginProvider>
        <Probe />
        {page}
      </LoginProvider>
    </AuthProvider>
  </ColorThemeProvider>
);

async function show(page: ReactElement) {
  render(frame(page));
  await act(async () => undefined);
}

beforeEach(async () => {
  jest.clearAllMocks();
  muteConsole();
  setGlobalToastAdapter({show: toast});
  server = new TestServer();
  await signIn('T1');
});

describe('the invitation code', () => {
  const field = () => screen.getByPlaceholderText('请输入邀请码');
  const next = () => screen.getByRole('button', {name: '下一步'});

  it('is sent as typed, once it is whole, and a refusal leaves it in its field', async () => {
    await show(<InvitationCode navigation={navigation} />);
    expect(next()).toBeDisabled();
    fireEvent.changeText(field(), 'ab12c');
    fireEvent.press(next());
    expect(await screen.findByText('请输入邀请码')).toBeTruthy();
    expect(server.requests).toEqual([]);

    server.replyWith({error: '邀请码无效'}, 400);
    fireEvent.changeText(field(), 'ab12cdEF');
    fireEvent.press(next());
    expect(await screen.findByText('邀请码无效')).toBeTruthy();
    expect(server.last).toMatchObject({path: '/invitation-code/activate', body: {code: 'ab12cd'}});
    expect(field().props.value).toBe('ab12cd');

    server.replyWith({data: {}});
    fireEvent.press(next());
    await waitFor(() =>
      expect(navigation.reset).toHaveBeenCalledWith({index: 0, routes: [{name: 'MainTabs'}]}),
    );
    expect(await getGlobalAuthTokenStorage().getAccessToken()).toBe('T1');
  });

  it('is forgotten on the way back, and kept on the way to an application', async () => {
    await show(<InvitationCode navigation={navigation} />);
    fireEvent.changeText(field(), 'ab');
    await act(() => login.setSubmitSuccess(true));
    fireEvent.press(screen.getByRole('button', {name: '申请邀请码'}));
    expect(navigation.navigate).toHaveBeenCalledWith('Registration');
    expect(login).toMatchObject({submitSuccess: false, loginForm: {invitation_code: 'ab'}});
    fireEvent.press(screen.getByRole('button', {name: '返回'}));
    expect(navigation.reset).toHaveBeenCalledWith({index: 0, routes: [{name: 'Login'}]});
    expect(login.loginForm.invitation_code).toBe('');
  });

  it("takes its error along when the phone's back key leaves it", async () => {
    await show(<InvitationCode navigation={navigation} />);
    await act(() => login.handleActivateAccount('ab'));
    expect(login.showError).toBe(true);
    const [, leave] = jest.mocked<MobileNavigation>(navigation).addListener.mock.lastCall!;
    act(leave);
    expect(login.showError).toBe(false);
  });

  it.each([
    ['kept', () => undefined, ['成功', '图片已保存到相册']],
    [
      'not allowed',
      () => jest.mocked(requestPhotoLibraryPermission).mockResolvedValueOnce(false),
      ['提示', '需要相册权限才能保存图片'],
    ],
    [
      'failed',
      () => jest.mocked(saveToPhotoLibrary).mockRejectedValueOnce(new Error('full')),
      ['提示', '保存图片失败，请稍后重试'],
    ],
  ])('tells how saving the code of the customer service went: %s', async (_case, prepare, words) => {
    prepare();
    await show(<InvitationCode navigation={navigation} />);
    const picture = screen.getByRole('button', {name: '客服二维码，长按保存'});
    fireEvent.press(picture);
    expect(screen.queryByText('保存到相册')).toBeNull();
    fireEvent(picture, 'longPress');
    fireEvent.press(await screen.findByText('保存到相册'));
    await waitFor(() => expect(showDialog).toHaveBeenCalledWith(...words));
    expect(showDialog).toHaveBeenCalledTimes(1);
  });
});

describe('the application', () => {
  const submit = () => screen.getByRole('button', {name: '提交申请'});
  const other = () => screen.getByPlaceholderText('请输入你了解到我们的渠道');

  const showAfterSignIn = async () => {
    await show(<></>);
    await act(() => login.setLoginForm({...login.loginForm, phone: '13812345678'}));
    screen.rerender(frame(<Registration navigation={navigation} />));
  };

  it.each([
    [' +86 138-1234 5678', {phone: '+8613812345678'}],
    ['li@example.com ', {email: 'li@example.com'}],
  ])('asks whom no sign-in has named for his contact, and reads "%s"', async (typed, contact) => {
    await show(<Registration navigation={navigation} />);
    fireEvent.press(screen.getByText('抖音'));
    expect(submit()).toBeDisabled();
    const field = screen.getByPlaceholderText('请输入您的手机号或邮箱地址');
    fireEvent.changeText(field, '1381234567');
    fireEvent.press(submit());
    expect(toast).toHaveBeenCalledWith('请输入有效的手机号码', 'error', 3000);
    expect(server.requests).toEqual([]);
    fireEvent.changeText(field, typed);
    fireEvent.press(submit());
    await waitFor(() => expect(server.last?.body).toMatchObject(contact));
  });

  it('keeps what was typed over a new start, and then that it was sent', async () => {
    await getGlobalAuthTokenStorage().clearAuthData();
    const contact = () => screen.getByPlaceholderText('请输入您的手机号或邮箱地址');
    await show(<Registration navigation={navigation} />);
    await act(() => login.setSubmitSuccess(false));
    fireEvent.changeText(contact(), '139 0013 7777');
    screen.unmount();
    await show(<Registration navigation={navigation} />);
    expect(contact().props.value).toBe('139 0013 7777');
    fireEvent.press(screen.getByText('抖音'));
    fireEvent.press(submit());
    await screen.findByText(/请耐心等待审核结果/);
    screen.unmount();
    await show(<Registration navigation={navigation} />);
    expect(screen.getByText(/请耐心等待审核结果/)).toBeTruthy();
    await act(() => login.setSubmitSuccess(false));
  });

  it('needs to know where the applicant heard of the service', async () => {
    await showAfterSignIn();
    expect(submit()).toBeDisabled();
    fireEvent.press(screen.getByText('抖音'));
    expect(submit()).toBeEnabled();
    fireEvent.press(screen.getByText('其他'));
    expect(submit()).toBeDisabled();
    fireEvent.changeText(other(), '展会');
    expect(submit()).toBeEnabled();
    fireEvent.press(screen.getByText('其他'));
    expect(other().props.value).toBe('');
    fireEvent.press(screen.getByText('小红书'));
    expect(login.sourceChannel).toBe('小红书');
  });

  it('leaves out what is empty, keeps every answer when refused, and ends with a word of thanks', async () => {
    await showAfterSignIn();
    fireEvent.press(screen.getByRole('radio', {name: '组织'}));
    fireEvent.changeText(screen.getByPlaceholderText('请输入您的组织名称'), ' 远洋阀门 ');
    fireEvent.changeText(screen.getByPlaceholderText('请输入您的职位'), '经理');
    fireEvent.press(screen.getByText('其他'));
    fireEvent.changeText(other(), '  ');
    server.replyWith(() => json({}, 500));
    fireEvent.press(submit());
    await waitFor(() => expect(toast).toHaveBeenCalledWith('提交失败，请稍后重试', 'error', 3000));
    const body = {phone: '+8613812345678', user_type: 'organization', job_title: '经理', usage_purpose: ''};
    expect(server.last?.body).toEqual({...body, organization_name: '远洋阀门'});
    expect(server.last?.headers).not.toHaveProperty('Authorization');

    fireEvent.press(screen.getByRole('radio', {name: '个人'}));
    expect(screen.queryByPlaceholderText('请输入您的职位')).toBeNull();
    server.replyWith({});
    fireEvent.press(submit());
    expect(await screen.findByText(/^请耐心等待审核结果/)).toBeTruthy();
    expect(server.last?.body).toEqual({...body, user_type: 'individual'});
  });
});
