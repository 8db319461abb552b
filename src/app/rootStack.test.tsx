import {CommonActions, createNavigationContainerRef, NavigationContainer} from '@react-navigation/native';
import {act, fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import type {ReactElement} from 'react';
import {apiCall} from '@/core/request/apiCall';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {setGlobalToastAdapter, showToast} from '@/core/toast';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {TourProvider} from '@/ui/tour/TourProvider';
import {AppStores} from './AppStores';
import {RootNavigator} from './RootNavigator';

// What the tabs show is the features' own business; here they hold empty screens.
jest.mock('./stacks/tabStacks', () => ({
  AliTmStackNavigator: mockStack('AliTmList'),
  ChatStackNavigator: mockStack('ChatList', 'ChatDetail'),
  CustomerStackNavigator: mockStack('CustomerList'),
  FileStackNavigator: mockStack('FileList'),
  ProfileStackNavigator: mockStack('ProfileMenu'),
}));

function mockStack(...names: string[]) {
  const {createNativeStackNavigator} = jest.requireActual<typeof import('@react-navigation/native-stack')>(
    '@react-navigation/native-stack',
  );
  const Stack = createNativeStackNavigator();
  return () => (
    <Stack.Navigator>
      {names.map(name => (
        <Stack.Screen key={name} name={name}>
          {() => null}
        </Stack.Screen>
      ))}
    </Stack.Navigator>
  );
}

const toast = jest.fn();
const tokens = getGlobalAuthTokenStorage();
let server: TestServer;
let answerUserInfo: () => Response | Promise<Response>;
let root: ReturnType<typeof createNavigationContainerRef>;

const open = () => root.getRootState()?.routes.map(({name}) => name);
const tab = (name: string) => screen.getByRole('tab', {name});
const go = (name: string, params?: object) =>
  act(async () => root.dispatch(CommonActions.navigate(name, params)));
const asked = (path: string) => server.requests.filter(request => request.path.startsWith(path));

function start() {
  root = createNavigationContainerRef();
  const stores: ReactElement = (
    <ColorThemeProvider>
      <AppStores>
        <TourProvider tooltip={() => null}>
          <NavigationContainer ref={root}>
            <RootNavigator />
          </NavigationContainer>
        </TourProvider>
      </AppStores>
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
])('decides for a stored session when %s', async (_case, answer, first, staysSignedIn) => {
  answerUserInfo = answer;
  await signIn('T1');
  start();
  await waitFor(() => expect(open()).toEqual([first]));
  await waitFor(async () => expect(Boolean(await tokens.getAccessToken())).toBe(staysSignedIn));
});

it('does not wait for ever for an answer', async () => {
  answerUserInfo = () => new Promise(() => undefined);
  await signIn('T1');
  jest.useFakeTimers();
  start();
  await waitFor(() => expect(open()).toEqual(['MainTabs']), {timeout: 6000});
  jest.useRealTimers();
});

it('leaves the tabs once, and says why, when the backend refuses the session', async () => {
  await signIn('T1');
  start();
  await waitFor(() => expect(open()).toEqual(['MainTabs']));
  // Screens tell what became of their requests, each toast in place of the one before.
  const askAndTell = async () => showToast((await apiCall('/refused')).error ?? '');
  await act(() => Promise.all([askAndTell(), askAndTell(), askAndTell()]));
  await waitFor(() => expect(open()).toEqual(['Login']));
  const reason = '登录状态异常，请重新登录。';
  const told = () => toast.mock.calls.map(([text]) => text);
  expect(told()).toEqual([reason, ...Array(3).fill('认证失败')]);
  await waitFor(() => expect(told().at(-1)).toBe(reason), {timeout: 3000});
});

it('says why somebody who never signed out has to sign in, once', async () => {
  const reason = '登录已过期，请重新登录';
  const told = () => toast.mock.calls.map(([text]) => text);
  await signIn('T1');
  start();
  await waitFor(() => expect(open()).toEqual(['MainTabs']));
  await signIn('T1', -1000);
  await act(() => apiCall('/anything'));
  await waitFor(() => expect(open()).toEqual(['Login']));
  expect(told()).toEqual([reason]);

  await signIn('T1', -1000);
  for (const news of [[reason], []]) {
    toast.mockClear();
    screen.unmount();
    start();
    await waitFor(() => expect(open()).toEqual(['Login']));
    await waitFor(() => expect(told()).toEqual(news));
  }
});

it('opens the chats on their list and reads it again, whatever was open in that tab', async () => {
  await signIn('T1');
  start();
  await waitFor(() => expect(open()).toEqual(['MainTabs']));

  fireEvent.press(tab('潜客'));
  await go('ChatTab', {screen: 'ChatDetail'});
  expect(screen.queryByRole('tab', {name: '对话'})).toBeNull();
  await go('CustomerTab');
  server.requests = [];
  fireEvent.press(tab('对话'));
  await waitFor(() => expect(root.getCurrentRoute()).toMatchObject({name: 'ChatList'}));
  expect(asked('/chats?')).toHaveLength(1);
});
