import {createNavigationContainerRef, NavigationContainer} from '@react-navigation/native';
import {act, render, waitFor} from '@testing-library/react-native';
import type {ReactElement} from 'react';
import {LoginProvider} from '@/auth/LoginProvider';
import {apiCall} from '@/core/request/apiCall';
import {json, signIn, TestServer, type SentRequest} from '@/core/request/testServer';
import {AuthProvider} from '@/core/session/AuthProvider';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {setGlobalToastAdapter} from '@/core/toast';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {NavigationProvider} from '@/workspace/NavigationProvider';
import {RootNavigator} from './RootNavigator';

jest.mock('@/device/EmbeddedPage', () => ({EmbeddedPage: () => null}));
// What the tabs show is the features' own business.
jest.mock('./ProfileStackNavigator', () => ({ProfileStackNavigator: () => null}));

const toast = jest.fn();
const tokens = getGlobalAuthTokenStorage();
let server: TestServer;
let answerUserInfo: () => Response | Promise<Response>;
let root: ReturnType<typeof createNavigationContainerRef>;

const open = () => root.getRootState()?.routes.map(({name}) => name);
const asked = (path: string) => server.requests.filter(request => request.path.startsWith(path));

function start() {
  root = createNavigationContainerRef();
  const stores: ReactElement = (
    <ColorThemeProvider>
      <AuthProvider>
        <NavigationProvider>
          <LoginProvider>
            <NavigationContainer ref={root}>
              <RootNavigator />
            </NavigationContainer>
          </LoginProvider>
        </NavigationProvider>
      </AuthProvider>
    </ColorThemeProvider>
  );
  render(stores);
}

beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) {
    jest.spyOn(console, level).mockImplementation(() => undefined);
  }
  toast.mockClear();
  setGlobalToastAdapter({show: toast});
  await tokens.clearAuthData();
  answerUserInfo = () => json({id: 1, user_id: 'u1', nickname: '林晓', avatar: ''});
  server = new TestServer();
  server.replyWith(({path}: SentRequest) => {
    if (path.startsWith('/user-info/')) return answerUserInfo();
    return path === '/refused' ? json({}, 401) : json({});
  });
});

it('starts with signing in when nobody is, without a question to the backend', async () => {
  start();
  await waitFor(() => expect(open()).toEqual(['Login']));
  expect(asked('/user-info')).toEqual([]);
});

it.each([
  ['the backend knows the user', () => json({any: 'thing'}), 'MainTabs', true],
  ['there is no network', () => Promise.reject(new Error('offline')), 'MainTabs', true],
  ['the session is refused', () => json({}, 401), 'Login', false],
])('decides for a stored session when %s', async (_case, answer, screen, staysSignedIn) => {
  answerUserInfo = answer;
  await signIn('T1');
  start();
  await waitFor(() => expect(open()).toEqual([screen]));
  await waitFor(async () => expect(Boolean(await tokens.getAccessToken())).toBe(staysSignedIn));
});

it('leaves the tabs once, and says why, when the backend refuses the session', async () => {
  await signIn('T1');
  start();
  await waitFor(() => expect(open()).toEqual(['MainTabs']));
  await act(async () => {
    await Promise.all([apiCall('/refused'), apiCall('/refused'), apiCall('/refused')]);
  });
  await waitFor(() => expect(open()).toEqual(['Login']));
  expect(toast.mock.calls).toEqual([['登录状态异常，请重新登录。', 'error', 3000]]);
});
