import AsyncStorage from '@react-native-async-storage/async-storage';
import {act, fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import {useEffect, useRef, type ComponentProps} from 'react';
import {saveDrafts} from '@/core/drafts/keptDrafts';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {pause} from '@/core/pause';
import {AuthProvider, useAuthContext} from '@/core/session/AuthProvider';
import {setGlobalToastAdapter} from '@/core/toast';
import {pickFromLibrary, takePendingImages} from '@/device/media/pickImage';
import {SharingProvider} from '@/sharing/SharingProvider';
import {ChatProvider, useChatContext} from '@/state/chat/ChatProvider';
import {endSession} from '@/state/chat/chatStore';
import {addToComposer, clearComposer, composerDraftOf, returnToComposer} from '@/state/chat/composerDrafts';
import {buildCompanyBasicQuote} from '@/state/chat/composerQuotes';
import {NEW_CHAT} from '@/state/chat/messages/messageRecords';
import type {ChatContextValue, ComposerIntent} from '@/state/chat/types';
import type {NavigationContext} from '@/state/workspace/NavigationContext';
import {NavigationProvider, useNavigationContext} from '@/state/workspace/NavigationProvider';
import {newChatId, StreamTestServer} from '@/testing/streamTestServer';
import {json, signIn} from '@/testing/testServer';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {ChatInput} from './ChatInput';
import {useComposerIntents} from './window/useComposerIntents';

jest.mock('expo-file-system', () => ({
  File: class {
    exists = true;
    bytes = async () => 'x';
  },
}));
jest.mock('@/device/media/pickImage', () => ({
  getMediaPermission: async () => ({status: 'granted', canAskAgain: true}),
  pickFromLibrary: jest.fn(),
  takePendingImages: jest.fn(),
}));

let server: StreamTestServer;
let chat: ChatContextValue;
let workspace: NavigationContext;
let auth: ReturnType<typeof useAuth>;
let chatId: number;
/** The chat whose messages are still on their way. */
let loadingId: number | undefined;
const toasts: string[] = [];

const useAuth = () => useAuthContext();

/** As much of a chat window as a composer needs. */
function Window({composers, hasResume}: {composers: number; hasResume: boolean}) {
  const chatStore = useChatContext();
  const workspaceStore = useNavigationContext();
  const authStore = useAuth();
  useEffect(() => {
    auth = authStore;
    chat = chatStore;
    workspace = workspaceStore;
  });
  useComposerIntents();
  const list = useRef({scrollToNewest: () => undefined});
  const id = workspaceStore.selectedConversationId;
  if (!authStore.isAuthenticated) return null;
  return Array.from({length: composers}, (_, position) => (
    <ChatInput
      key={position}
      isSending={false}
      isLoading={id === loadingId}
      isMobile
      scrollViewRef={list}
      hasResume={hasResume}
      onSetMessages={update => chatStore.setMessages(id, update)}
    />
  ));
}

/** What stands before a user goes with him. */
function Frame(given: ComponentProps<typeof Window>) {
  return <Window key={useAuth().authData?.userId} {...given} />;
}

const app = (composers: number, hasResume = false) => (
  <ColorThemeProvider>
    <AuthProvider>
      <ChatProvider>
        <NavigationProvider>
          <SharingProvider>
            <Frame composers={composers} hasResume={hasResume} />
          </SharingProvider>
        </NavigationProvider>
      </ChatProvider>
    </AuthProvider>
  </ColorThemeProvider>
);

async function open(composers = 1, hasResume = false): Promise<void> {
  render(app(composers, hasResume));
  await waitFor(() => expect(fields().length).toBe(composers));
}

const fields = () => screen.queryAllByLabelText('输入问题');
const field = () => screen.getByLabelText('输入问题');
const type = (text: string) => fireEvent.changeText(field(), text);
const pressKey = (nativeEvent: object) =>
  fireEvent(field(), 'keyPress', {nativeEvent, preventDefault: jest.fn()});
const questions = () => server.connections.map(({request}) => request.body.message).filter(Boolean);
const image = (name: string, fileSize = 10) => ({
  uri: `blob:${name}`,
  fileName: name,
  type: 'image',
  fileSize,
});
const selectChat = () => act(() => workspace.onConversationSelect({id: chatId, name: '阀门'}));

beforeEach(async () => {
  jest.spyOn(console, 'log').mockImplementation(() => undefined);
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  toasts.length = 0;
  setGlobalToastAdapter({show: text => toasts.push(text)});
  server = new StreamTestServer();
  chatId = newChatId();
  loadingId = undefined;
  clearComposer(NEW_CHAT);
  await signIn('T1');
});

// Answers outlive their screen. Those of one test would go on in the next, as soon as it has a free connection.
afterEach(endSession);

describe('in a chat', () => {
  it('sends with Enter, but not while an input method composes or for a new line', async () => {
    await open();
    selectChat();
    type(' 查一下Relaxdays ');
    pressKey({key: 'Enter', keyCode: 229});
    pressKey({key: 'Enter', shiftKey: true});
    expect(chat.getMessagesFromMemory(chatId)).toEqual([]);

    pressKey({key: 'Enter'});
    expect(chat.getMessagesFromMemory(chatId)).toMatchObject([{message: '查一下Relaxdays', waiting: true}]);
    expect(field().props.value).toBe('');
    // The keyboard reports the line break late, where the caret stood; what is typed next counts.
    type(' 查一下\nRelaxdays ');
    expect(field().props.value).toBe('');
    await waitFor(() => expect(questions()).toEqual(['查一下Relaxdays']));
    type('下一个');
    expect(field().props.value).toBe('下一个');
  });

  it('stops a running answer and keeps what is being written', async () => {
    await open();
    selectChat();
    type('问');
    fireEvent.press(screen.getByLabelText('发送'));
    await screen.findByLabelText('Tessaly正在思考...');
    await act(() => new Promise(resolve => setTimeout(resolve, 120)));
    type('下一个');
    fireEvent.press(screen.getByLabelText('停止生成'));
    await waitFor(() => expect(server.calls).toContain(`POST /chats/${chatId}/stop`));
    expect([questions(), field().props.value]).toEqual([['问'], '下一个']);
  });

  it('hears 发送 from the start and after an answer, though the clock of the device was set back', async () => {
    const sinceStart = jest.spyOn(performance, 'now').mockReturnValue(100);
    await open();
    selectChat();
    const send = () => fireEvent.press(screen.getByLabelText('发送'));
    type('问');
    send();
    await waitFor(() => expect(questions()).toEqual(['问']));
    type('下一个');
    server.last.send({type: 'query_message', v: {id: 1, type: 'USER', message: '问'}});
    server.last.send({close: true});
    await screen.findByLabelText('发送');

    const {now} = Date;
    const clock = jest.spyOn(Date, 'now').mockImplementation(() => now() - 3_600_000);
    sinceStart.mockReturnValue(399);
    send();
    expect(field().props.value).toBe('下一个');
    sinceStart.mockReturnValue(400);
    send();
    await waitFor(() => expect(questions()).toEqual(['问', '下一个']));
    clock.mockRestore();
    sinceStart.mockRestore();
  });

  it('takes a question back that never reached the server, before what was written since', async () => {
    await open();
    selectChat();
    act(() => addToComposer(chatId, {quotes: [{type: 'company_basic', id: 9, display_name: 'Nordwind'}]}));
    server.answerStream = () => ({status: 402, body: {code: 40001}});
    type('问');
    pressKey({key: 'Enter'});
    type('下一个');
    await waitFor(() => expect(toasts).toEqual(['小鱼干余额不足以支持该查询，请充值后重试']));
    expect(field().props.value).toBe('问\n下一个');
    expect(screen.getByText('Nordwind')).toBeTruthy();
    expect(chat.getMessagesFromMemory(chatId)).toEqual([]);
  });

  it('takes a request back that never reached the server, and lets the next one take its place', async () => {
    await open();
    selectChat();
    const press = (text: string, id: number) =>
      act(() => addToComposer(chatId, {text, quotes: [buildCompanyBasicQuote({id})]}));
    server.answerStream = () => ({status: 402, body: {code: 40001}});
    press('背调', 1);
    pressKey({key: 'Enter'});
    await waitFor(() => expect(toasts).toEqual(['小鱼干余额不足以支持该查询，请充值后重试']));
    expect(field().props.value).toBe('背调');
    press('开发信', 2);
    expect(composerDraftOf(chatId)).toMatchObject({text: '开发信', quotes: [{id: 2}]});
  });

  it('shows in each chat what was written there, and takes an unsent question back to its own', async () => {
    await open();
    selectChat();
    const other = newChatId();
    server.answerStream = () => ({status: 402, body: {code: 40001}});
    type('问');
    pressKey({key: 'Enter'});
    act(() => workspace.onConversationSelect({id: other, name: '水泵'}));
    type('别的');
    await waitFor(() => expect(toasts).toContain('小鱼干余额不足以支持该查询，请充值后重试'));

    const shown = [other, chatId, other].map(id => {
      act(() => workspace.onConversationSelect({id, name: ''}));
      return field().props.value as string;
    });
    expect(shown).toEqual(['别的', '问', '别的']);
  });

  it('lets a question go that the server had after all, and keeps what was written since', async () => {
    await open();
    selectChat();
    server.answerStream = () => 'unreachable';
    type('问');
    pressKey({key: 'Enter'});
    await waitFor(() => expect(field().props.value).toBe('问'), {timeout: 3000});
    type('问\n下一个');
    server.answerStream = () => 'open';
    act(() => chat.startSSEStream({chatId, message: '', accessToken: 'T1', userId: 'u1', isResume: true}));
    await waitFor(() => expect(server.last.request.query.get('check')).toBe('true'));
    server.last.send({type: 'query_message', v: {id: 1, type: 'USER', message: '问'}});
    await waitFor(() => expect(field().props.value).toBe('下一个'));
  });

  it('answers a prompt of another screen once, though two composers are mounted', async () => {
    await open(2);
    selectChat();
    const files = [{key: 'chat-image/u1/12/a.png', mime_type: 'image/png'}];
    act(() => returnToComposer(chatId, {text: '草稿', files}));
    act(() => emitCrossPlatformEvent('sendPrebuildPrompt', {prompt: '帮我获取更多客户'}));
    await waitFor(() => expect(questions()).toEqual(['帮我获取更多客户']));
    expect(chat.getMessagesFromMemory(chatId)).toMatchObject([{files: []}]);
    expect(composerDraftOf(chatId)).toMatchObject({text: '草稿', images: files});
  });
});

it('keeps a prompt of another screen in the composer until the assistant has its answer', async () => {
  await open(1, true);
  selectChat();
  act(() => emitCrossPlatformEvent('sendPrebuildPrompt', {prompt: '帮我获取更多客户'}));
  expect(field().props.value).toBe('帮我获取更多客户');
  expect(toasts).toEqual(['请先回答助手的问题']);
  expect(questions()).toEqual([]);
});

it('asks nothing twice while the assistant asks back before it does just that', async () => {
  await open(1, true);
  selectChat();
  const mayPay = {message: '将消耗 50 小鱼干', options: [{label: '继续', value: 1}]};
  act(() =>
    chat.setMessages(chatId, [
      {id: 1, type: 'USER', message: '帮我获取更多客户：阀门'},
      {id: 2, type: 'SYSTEM', interrupts: [mayPay]},
    ]),
  );
  const press = (prompt: string) => act(() => emitCrossPlatformEvent('sendPrebuildPrompt', {prompt}));
  press('帮我获取更多客户：阀门');
  expect(field().props.value).toBe('');
  press('帮我获取更多客户：水泵');
  expect(field().props.value).toBe('帮我获取更多客户：水泵');
  expect(toasts).toEqual(['请先回答助手的问题', '请先回答助手的问题']);
  expect(questions()).toEqual([]);
});

describe('in a new chat', () => {
  it('creates the chat once and asks in it', async () => {
    await open();
    const created = Promise.withResolvers<Response>();
    // The answer does not wait for the list of chats, however long that takes.
    server.answerCall = call => (call === 'POST /chats' ? created.promise : new Promise(() => undefined));
    type('问');
    pressKey({key: 'Enter'});
    act(() => emitCrossPlatformEvent('sendPrebuildPrompt', {prompt: '又问'}));
    await act(() => pause(120));
    type('下一个');
    await act(async () => created.resolve(json({data: {id: chatId, name: '新对话'}}, 201)));
    await waitFor(() => expect(questions()).toEqual(['问']));
    expect(field().props.value).toBe('下一个');
    expect(server.calls.filter(call => call === 'POST /chats')).toHaveLength(1);
    expect(workspace.selectedConversationId).toBe(chatId);
    expect(chat.getMessagesFromMemory(chatId)).toMatchObject([{message: '问', waiting: true}]);
  });

  it('does not ask again what the server has, though the clock of the device is far ahead', async () => {
    await open();
    const created_at = new Date(Date.now() - 180_000).toISOString();
    server.messages = [{id: 1, type: 'USER', message: '问', created_at}];
    server.answerCall = call =>
      call === 'POST /chats'
        ? json({data: {id: chatId, name: '新对话'}}, 201)
        : json({data: call.endsWith('/messages') ? server.messages : []});
    type('问');
    pressKey({key: 'Enter'});
    await waitFor(() => expect(questions()).toEqual(['问']));
    server.last.break();
    await waitFor(() => expect(server.connections).toHaveLength(2), {timeout: 3000});
    server.last.send({close: true});
    await waitFor(() => expect(chat.getMessagesFromMemory(chatId)).toMatchObject([{id: 1}]));
    expect([toasts, field().props.value]).toEqual([[], '']);
  });

  it('keeps what stands before a user who has left while the chat was created, and come back', async () => {
    await open();
    const created = Promise.withResolvers<Response>();
    server.answerCall = call => (call === 'POST /chats' ? created.promise : new Promise(() => undefined));
    type('问');
    pressKey({key: 'Enter'});
    screen.rerender(app(0));
    screen.rerender(app(1));
    type('下一个');
    await act(async () => created.resolve(json({data: {id: chatId, name: '新对话'}}, 201)));
    await waitFor(() => expect(questions()).toEqual(['问']));
    expect([field().props.value, workspace.selectedConversationId]).toEqual(['下一个', NEW_CHAT]);
  });

  it('leaves the next user nothing of a chat that is created late', async () => {
    await open();
    const created = Promise.withResolvers<Response>();
    server.answerCall = call => (call === 'POST /chats' ? created.promise : new Promise(() => undefined));
    type('问');
    pressKey({key: 'Enter'});
    await waitFor(() => expect(server.calls).toContain('POST /chats'));
    await act(() => auth.setAuthData({...auth.authData!, userId: 'u2', accessToken: 'T2'}));
    await act(async () => created.resolve(json({data: {id: chatId, name: '新对话'}}, 201)));
    await act(() => pause(50));
    expect([questions(), workspace.conversations.map(({id}) => id).includes(chatId)]).toEqual([[], false]);
  });

  it('gives the question back when the chat cannot be created', async () => {
    await open();
    server.answerCall = () => json({error: 'x'}, 500);
    await saveDrafts();
    const removal = jest.mocked(AsyncStorage.removeItem);
    const remove = removal.getMockImplementation()!;
    const heldAtRemoval: boolean[] = [];
    removal.mockImplementation(async key => {
      await remove(key);
      const stored = await AsyncStorage.multiGet(await AsyncStorage.getAllKeys());
      heldAtRemoval.push(stored.some(([, value]) => value?.includes('问')));
    });
    type('问');
    pressKey({key: 'Enter'});
    await waitFor(() => expect(toasts).toEqual(['创建会话失败']));
    await saveDrafts();
    // Should the app end at any moment, the device has it.
    expect(new Set(heldAtRemoval)).toEqual(new Set([true]));
    removal.mockImplementation(remove);
    await waitFor(() => expect(field().props.value).toBe('问'));
    expect(chat.getMessagesFromMemory(-1)).toEqual([]);
  });
});

it('puts presets behind what is written, and sends nothing', async () => {
  await open();
  const request = (presetChatInput: string) =>
    act(async () => chat.enqueueComposerIntent({quotes: [], forceNewChat: true, presetChatInput}));
  const check = '从多个维度对以下公司进行全面的背景调查：';
  type('甲');
  // One that was only tried gives way to the next.
  fireEvent.press(screen.getByText('客户挖掘'));
  fireEvent.press(screen.getByText('客户背调'));
  expect(field().props.value).toBe(`甲\n${check}`);
  type(`${check}Relaxdays`);
  fireEvent.press(screen.getByText('生成背调报告'));
  expect(field().props.value).toBe(`${check}Relaxdays\n根据收集到的公司信息，帮我生成一份详细的背调报告文档`);
  type('草稿');
  await request('');
  await request('背调');
  await request('背调');
  expect(field().props.value).toBe('草稿\n背调');
  expect(questions()).toEqual([]);
});

it('fetches a question that is asked again in the place of the one before', async () => {
  await open();
  for (const presetChatInput of ['信用如何', '交期多久'])
    await act(async () => chat.enqueueComposerIntent({quotes: [], presetChatInput, isAskedAgain: true}));
  expect(field().props.value).toBe('交期多久');
});

it('takes all that was asked for before the chat page was there, and sends nothing in another chat', async () => {
  await open();
  const other = newChatId();
  const [alpha, beta] = [1, 2].map(id => buildCompanyBasicQuote({id}));
  const wish = {
    quotes: [],
    targetConversationId: chatId,
    presetChatInput: '帮我获取更多客户',
    sendsPreset: true,
  };
  const request = (...intents: ComposerIntent[]) =>
    act(async () => intents.forEach(intent => chat.enqueueComposerIntent(intent)));

  await request({quotes: [alpha!], forceNewChat: true}, {quotes: [beta!], forceNewChat: true});
  expect(composerDraftOf(NEW_CHAT).quotes).toEqual([alpha, beta]);

  act(() => workspace.setConversations([chatId, other].map(id => ({id, name: ''}))));
  await request(wish, {quotes: [beta!], targetConversationId: other});
  await act(() => pause(120));
  expect([workspace.selectedConversationId, questions()]).toEqual([other, []]);
  expect(composerDraftOf(other).quotes).toEqual([beta]);

  // Pressed twice, because nothing seemed to happen.
  await request(wish, wish, {quotes: [beta!], targetConversationId: chatId});
  await act(() => pause(120));
  expect(questions()).toEqual([wish.presetChatInput]);
  expect(server.last.request.chatId).toBe(String(chatId));
});

const wished = '帮我获取更多客户';
const openOther = (id: number) => workspace.onConversationSelect({id, name: '水泵'});
const signInAsOther = () => auth.setAuthData({...auth.authData!, userId: 'u2', accessToken: 'T2'});

it.each([
  ['opens another chat', openOther, wished],
  ['goes back to the list', () => screen.unmount(), wished],
  ['has signed in as somebody else', signInAsOther, ''],
])('asks nowhere else what waits for a chat when the user %s', async (_how, leave, left) => {
  await open();
  const other = newChatId();
  act(() => workspace.setConversations([chatId, other].map(id => ({id, name: ''}))));
  loadingId = chatId;
  await act(async () =>
    chat.enqueueComposerIntent({
      quotes: [],
      targetConversationId: chatId,
      presetChatInput: wished,
      sendsPreset: true,
    }),
  );
  expect([workspace.selectedConversationId, composerDraftOf(chatId).text]).toEqual([chatId, '']);
  await act(async () => leave(other));
  await act(() => pause(120));
  // In the chat that he has left it stands ready to be sent.
  expect([questions(), ...[chatId, other].map(id => composerDraftOf(id).text)]).toEqual([[], left, '']);
});

it('draws a part of 3,000 quoted companies, and more as their end comes near', async () => {
  await open();
  const quotes = Array.from({length: 3000}, (_, id) =>
    buildCompanyBasicQuote({id, display_name: `公司${id}`}),
  );
  act(() => addToComposer(NEW_CHAT, {quotes}));
  const chips = () => screen.getAllByText(/^公司/).length;
  const before = chips();
  expect(before).toBeLessThan(200);
  const scrollTo = (y: number) =>
    fireEvent.scroll(screen.getByText('公司0'), {
      nativeEvent: {contentOffset: {x: 0, y}, contentSize: {height: 1000}, layoutMeasurement: {height: 100}},
    });
  scrollTo(100);
  expect(chips()).toBe(before);
  scrollTo(900);
  expect(chips()).toBeGreaterThan(before);
  fireEvent.press(screen.getByLabelText('移除引用 公司0'));
  expect(composerDraftOf(NEW_CHAT).quotes).toEqual(quotes.slice(1));
});

it('uploads picked images and sends those that are stored', async () => {
  const picked = [image('a.png'), image('b.png'), image('large.png', 5_242_881), image('notes.txt')];
  jest.mocked(pickFromLibrary).mockResolvedValue(picked);
  await open();
  selectChat();
  let failures = 1;
  server.answerCall = call =>
    json({}, call.startsWith('POST /storage') && call.includes('-1-') && failures-- > 0 ? 500 : 200);
  fireEvent.press(screen.getByLabelText('添加附件'));
  fireEvent.press(screen.getByLabelText('相册'));
  await screen.findByLabelText('上传失败，请重试');
  expect(toasts).toEqual([
    '图片大小不能超过 5MB',
    '请选择图片文件（JPG、PNG、WebP）',
    '网络异常，图片上传失败，请重试。',
  ]);
  fireEvent.press(screen.getByLabelText('上传失败，请重试'));
  await waitFor(() => expect(screen.queryAllByLabelText('图片上传中').length).toBe(0));

  type('图');
  pressKey({key: 'Enter'});
  await waitFor(() => expect(questions()).toEqual(['图']));
  const files = server.last.request.body.files as {key: string; mime_type: string}[];
  expect(files.map(({mime_type}) => mime_type)).toEqual(['image/jpeg', 'image/jpeg']);
  files.forEach(({key}, position) =>
    expect(key).toMatch(new RegExp(`^chat-image/u1/${chatId}/chat-image-\\d+-${position}-\\w+\\.png$`)),
  );
  const uploads = server.calls.filter(call => call.startsWith('POST /storage'));
  expect(uploads[2]).toBe(uploads[1]);
});

it('finds the picture for which the app was ended, in the chat that it is for', async () => {
  jest.mocked(pickFromLibrary).mockReturnValue(new Promise(() => undefined));
  jest.mocked(takePendingImages).mockResolvedValueOnce([image('valve.png')]);
  await open();
  selectChat();
  fireEvent.press(screen.getByLabelText('添加附件'));
  fireEvent.press(screen.getByLabelText('相册'));
  await waitFor(() => expect(pickFromLibrary).toHaveBeenCalled());
  screen.unmount();

  await open();
  expect(takePendingImages).not.toHaveBeenCalled();
  selectChat();
  expect(await screen.findByLabelText('移除图片 1')).toBeTruthy();
  expect(composerDraftOf(chatId).images).toHaveLength(1);
});

it('shows a policy for key contacts until it is over or reset', async () => {
  jest.useFakeTimers({advanceTimers: true, now: Date.parse('2026-01-05T15:59:30Z')});
  await open();
  const later = '2999-01-05T08:30:00.123456';
  act(() =>
    workspace.onConversationSelect({
      id: chatId,
      name: '阀门',
      contacts_auto_approve_before: later,
      contacts_auto_reject_before: '2026-01-05T16:00:00',
    }),
  );
  expect(screen.getByText(/保持关闭/)).toBeOnTheScreen();
  act(() => jest.advanceTimersByTime(60_000));
  expect(screen.queryAllByText(/保持关闭/).length).toBe(0);
  const reset = {contacts_auto_approve_before: null, contacts_auto_reject_before: null};
  server.answerCall = () => json({data: reset});
  fireEvent.press(screen.getByLabelText('取消关键联系人自动扣费'));
  await waitFor(() => expect(screen.queryAllByText(/自动扣费/).length).toBe(0));
  expect(server.calls).toContain(`DELETE /chats/${chatId}/contacts-auto-policy`);
});
