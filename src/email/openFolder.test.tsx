import {act, render, renderHook, screen} from '@testing-library/react-native';
import type {ComponentProps, PropsWithChildren} from 'react';
import {Text} from 'react-native';
import {NavigationContext} from '@/navigation/navigatorContexts';
import {EmailContext} from '@/state/email/EmailProvider';
import {createEmailStore} from '@/state/email/emailStore';
import {muteConsole} from '@/testing/muteConsole';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {settle} from '@/testing/testWorkspace';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {useOpenMail} from './detail/useOpenMail';
import {ListEnd} from './list/ListEnd';
import {useOpenFolder, useRowsPhase} from './list/useOpenFolder';

const MAIL = {id: 7, uid: 7, subject: 'Valves', is_seen: false};
const SECOND_MS = 1000;
const MINUTE_MS = 60 * SECOND_MS;

const listeners: Record<string, () => void> = {};
const inFront = {
  isFocused: () => true,
  addListener: (event: string, listener: () => void) => {
    listeners[event] = listener;
    return () => delete listeners[event];
  },
} as unknown as ComponentProps<typeof NavigationContext.Provider>['value'];

let server: TestServer;
let answer: (request: SentRequest) => Response | Promise<Response>;
let store: ReturnType<typeof createEmailStore>['store'];
const asked = (part: string) => server.requests.filter(({path}) => path.includes(part)).length;

const wrapper = ({children}: PropsWithChildren) => (
  <NavigationContext.Provider value={inFront}>
    <EmailContext.Provider value={store}>
      <ColorThemeProvider>{children}</ColorThemeProvider>
    </EmailContext.Provider>
  </NavigationContext.Provider>
);

const wait = async (ms: number) => {
  await act(() => jest.advanceTimersByTimeAsync(ms));
  await act(settle);
};

beforeEach(async () => {
  muteConsole();
  jest.useFakeTimers({doNotFake: ['setImmediate']});
  await signIn('T1', 86_400_000);
  server = new TestServer();
  answer = () => json({data: [MAIL]});
  server.replyWith((request: SentRequest) => answer(request));
  store = createEmailStore().store;
  store.setState({
    selectedEmailAccount: {id: 1, email: 'a@x.cn'},
    selectedEmailFolder: {name: 'INBOX', selectable: true},
    selectedEmailId: MAIL.id,
  });
});
afterEach(() => jest.useRealTimers());

it('looks for new mail every minute, also while one is opened after another', async () => {
  renderHook(useOpenFolder, {wrapper});
  await wait(0);
  expect(asked('/email/messages?')).toBe(1);
  await wait(3 * MINUTE_MS);
  expect(asked('/email/messages?')).toBe(4);
  for (let mail = 1; mail <= 4; mail += 1) {
    act(() => listeners.blur!());
    await wait(50 * SECOND_MS);
    act(() => listeners.focus!());
    await wait(10 * SECOND_MS);
  }
  expect(asked('/email/messages?')).toBe(8);
});

function Folder() {
  useOpenFolder();
  return <ListEnd waiting={null} end={<Text>没有更多了</Text>} />;
}

it('leaves a server alone for a while that refuses, also at the end of the rows', async () => {
  answer = () => json({data: Array.from({length: 15}, (_, id) => ({...MAIL, id, uid: id}))});
  render(<Folder />, {wrapper});
  await wait(0);
  answer = () => json({error: '授权码已失效'});
  await act(() => store.getState().loadMoreEmails());
  server.requests = [];
  await wait(29 * MINUTE_MS);
  expect(asked('/email/messages?')).toBe(2);
  screen.getByText(/加载失败/);
  answer = () => json({data: [MAIL]});
  await act(() => store.getState().refreshEmailList());
  screen.getByText('没有更多了');
});

it('reads the folders, too, that were refused while one of them was open again', async () => {
  answer = () => json({error: '授权码已失效'});
  const {result} = renderHook(useRowsPhase, {wrapper});
  await act(() =>
    store
      .getState()
      .refreshEmailFolders()
      .catch(() => undefined),
  );
  answer = ({path}) => json({data: path.endsWith('/folders') ? [{name: 'INBOX', selectable: true}] : [MAIL]});
  await act(async () => result.current.onRetry());
  expect(store.getState().emailFolders).toHaveLength(1);
  expect(result.current.phase).toBe('read');
});

it('takes no mail for read whose reader has left before its text came', async () => {
  let release = () => {};
  answer = ({path}) =>
    path.includes('/7?') ? new Promise(resolve => (release = () => resolve(json({data: MAIL})))) : json({});
  const {unmount} = renderHook(useOpenMail, {wrapper});
  await wait(0);
  unmount();
  release();
  await wait(0);
  expect(asked('/read')).toBe(0);
  renderHook(useOpenMail, {wrapper});
  await wait(0);
  release();
  await wait(0);
  expect(asked('/read')).toBe(1);
});
