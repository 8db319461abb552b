import CookieManager from '@preeternal/react-native-cookie-manager';
import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {showDialog} from '@/device/dialog';
import {AuthProvider} from '@/core/session/AuthProvider';
import {muteConsole} from '@/testing/muteConsole';
import {sessionDetail, sessionRow} from '@/testing/testInbox';
import {signIn, TestServer} from '@/testing/testServer';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {triggerOneTalkLogoutEvent, triggerOneTalkShowWebViewEvent} from '../eventHub';
import {jpushService} from '../jpushService';
import {getOneTalkLoginState, resetOneTalkLoginState} from '../loginState';
import {forgetSignIn} from '../lostSignIn';
import {renewFailedPage} from '../registry';
import {ONETALK_SITES} from '../sites';
import {noteConversationInView} from '../sync/unseen';
import {OneTalkMobileBackgroundService} from './OneTalkMobileBackgroundService';

interface MockView {
  props: Record<string, (event: object) => unknown>;
  injectJavaScript: jest.Mock;
  isMounted: boolean;
}

/** Every web view that was ever mounted. */
let mockViews: MockView[] = [];

jest.mock('@/device/dialog', () => ({showDialog: jest.fn()}));

jest.mock('react-native-webview', () => {
  const {useEffect, useImperativeHandle, useState} = require('react');
  function WebView({ref, ...props}: {ref: unknown}) {
    const [view] = useState(() => ({props, injectJavaScript: jest.fn(), isMounted: true}));
    useImperativeHandle(ref, () => view, [view]);
    useEffect(() => {
      mockViews.push(view);
      return () => void Object.assign(view, {isMounted: false});
    }, [view]);
    return null;
  }
  return {WebView};
});

const SIGNED_IN = {type: 'LOGIN_STATUS', isLoggedIn: true, aliId: 's1'};

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const mounted = () => mockViews.map(view => view.isMounted);
const tell = (name: string, nativeEvent: object = {}, view = mockViews.at(-1)!) =>
  act(async () => view.props[name]!({nativeEvent}));
const post = (message: object, view?: MockView) =>
  tell('onMessage', {data: JSON.stringify(message), url: ONETALK_SITES.inbox}, view);
const isSheetShown = () => screen.queryByText('请在下方国际站完成登录') !== null;
const show = () => act(async () => triggerOneTalkShowWebViewEvent());

beforeEach(async () => {
  muteConsole();
  jest.spyOn(console, 'info').mockImplementation(() => undefined);
  new TestServer().replyWith({});
  await signIn('token');
  jest.useFakeTimers();
  mockViews = [];
  resetOneTalkLoginState();
  forgetSignIn();
  render(
    <ColorThemeProvider>
      <AuthProvider>
        <OneTalkMobileBackgroundService />
      </AuthProvider>
    </ColorThemeProvider>,
  );
  await pass(0);
});
afterEach(() => jest.useRealTimers());

it('keeps a sheet that is asked for while it closes, and drops it at once at a sign-in', async () => {
  await show();
  fireEvent.press(screen.getByText('关闭'));
  await show();
  await pass(1000);
  expect(isSheetShown()).toBe(true);
  await post(SIGNED_IN);
  expect([isSheetShown(), mounted()]).toEqual([false, [true]]);
});

it('loads a fresh page only when the cookies are gone, and no longer believes the old one', async () => {
  let cleared!: (value: boolean) => void;
  jest.mocked(CookieManager.clearAllStores).mockReturnValueOnce(new Promise(resolve => (cleared = resolve)));
  await post(SIGNED_IN);
  await act(async () => {
    triggerOneTalkLogoutEvent();
    triggerOneTalkLogoutEvent();
  });
  await post(SIGNED_IN);
  await pass(500);
  expect([getOneTalkLoginState().isLoggedIn, mounted()]).toEqual([false, [false]]);
  await act(async () => cleared(true));
  expect(mounted()).toEqual([false, true]);
});

it('replaces a page that failed to load when it is asked for, and a killed one at once', async () => {
  await tell('onError', {description: 'net::ERR_TIMED_OUT'});
  await tell('onLoadEnd');
  expect(screen.getByText('net::ERR_TIMED_OUT', {includeHiddenElements: true})).toBeTruthy();
  expect(mockViews[0]!.injectJavaScript).not.toHaveBeenCalled();
  await show();
  await tell('onRenderProcessGone');
  expect(mounted()).toEqual([false, false, true]);
});

it('replaces a page that failed under a signed-in seller when its list is wanted, without the sheet', async () => {
  await post(SIGNED_IN);
  await tell('onError');
  expect(getOneTalkLoginState()).toMatchObject({isLoggedIn: false, isSignedOut: false});
  await act(async () => renewFailedPage());
  await act(async () => renewFailedPage());
  expect([mounted(), isSheetShown()]).toEqual([[false, true], false]);
});

it('tells once that the inbox has signed the seller out by itself, with the way back', async () => {
  const signOut = () => post({type: 'LOGIN_STATUS', isLoggedIn: false});
  await signOut();
  await pass(2000);
  expect(showDialog).not.toHaveBeenCalled();

  await post(SIGNED_IN);
  await signOut();
  await pass(2000);
  await signOut();
  await pass(2000);
  expect(showDialog).toHaveBeenCalledTimes(1);
  await act(async () => jest.mocked(showDialog).mock.calls[0]![2]!.at(-1)!.onPress!());
  expect(isSheetShown()).toBe(true);

  // Who is led to the sign-in anyway, or signs out himself, need not be told.
  await post(SIGNED_IN);
  await signOut();
  await show();
  await pass(2000);
  await post(SIGNED_IN);
  await act(async () => triggerOneTalkLogoutEvent());
  await pass(2000);
  await signOut();
  await pass(2000);
  expect(showDialog).toHaveBeenCalledTimes(1);
});

it('keeps the runtime of a document whose fragment has changed, and follows no link into an app', async () => {
  await tell('onLoadEnd');
  const [view] = mockViews;
  const page = {OneTalkReceive: 'the first'};
  new Function('window', view!.injectJavaScript.mock.calls[1]![0])(page);
  expect(page).toEqual({OneTalkReceive: 'the first'});

  const mayLoad = (url: string) => view!.props.onShouldStartLoadWithRequest!({url});
  expect(['https://a.example/', 'intent://scan/#Intent;end'].map(mayLoad)).toEqual([true, false]);
});

it('raises one notice for each named buyer: the latest takes the place of the others', async () => {
  const notify = jest.spyOn(jpushService, 'addLocalNotification').mockImplementation(() => undefined);
  const row = (cid: string, name: string, lastMessageContent: string, unreadCount = 1) =>
    sessionRow(cid, {name, lastMessageContent, unreadCount, lastMsgId: lastMessageContent});
  for (const [at, text] of ['Price?', 'Well?', 'The seller answers'].entries()) {
    const sessions = [
      // Only a buyer's message raises the count.
      row('a', 'Anna', text, Math.min(2 + at, 3)),
      row('n', '', 'Hi'),
      row('b', 'Bob', ''),
      row('c', 'Carl', 'x', 0),
    ];
    await post({type: 'EVENT', name: 'SESSION_LIST_CHANGED', data: {sessions}});
    await pass(0);
  }
  const notices = notify.mock.calls.flat();
  expect(notices).toMatchObject([
    {title: '来自 Anna 的未读消息', content: 'Price?', extras: {cid: 'a', unreadCount: 2}},
    {title: '来自 Bob 的未读消息', content: '您有一条未读消息'},
    {title: '来自 Anna 的未读消息', content: 'Well?'},
  ]);
  expect([notices[2]?.messageID, notices[1]?.messageID === notices[0]?.messageID]).toEqual([
    notices[0]?.messageID,
    false,
  ]);
});

it('takes notices away once their messages are read, and all of them with the seller', async () => {
  const service = {
    add: jest.spyOn(jpushService, 'addLocalNotification').mockReset(),
    remove: jest.spyOn(jpushService, 'removeLocalNotification').mockReset(),
    removeAll: jest.spyOn(jpushService, 'removeAllNotifications').mockReset(),
  };
  const list = async (cid: string, unreadCount: number) => {
    const sessions = [sessionRow(cid, {name: cid, lastMsgId: 'm1', unreadCount})];
    await post({type: 'EVENT', name: 'SESSION_LIST_CHANGED', data: {sessions}});
    await pass(0);
  };
  for (const unreadCount of [1, 0, 0]) await list('dora', unreadCount);
  const [notice] = service.add.mock.calls[0]!;
  expect(service.remove.mock.calls.filter(([id]) => id === notice.messageID)).toHaveLength(1);

  // By now others have written, and the page no longer tells of her row.
  await list('emma', 1);
  await list('dora', 0);
  const stopReading = noteConversationInView('emma');
  await post({type: 'EVENT', name: 'CONVERSATION_CHANGED', data: {session: sessionDetail('emma')}});
  stopReading();
  expect(service.remove).toHaveBeenLastCalledWith(service.add.mock.lastCall![0].messageID);

  await act(async () => triggerOneTalkLogoutEvent());
  expect(service.removeAll).toHaveBeenCalledTimes(1);
});
