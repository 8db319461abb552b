import {
  act,
  fireEvent,
  render,
  screen,
  waitFor,
  waitForElementToBeRemoved,
  within,
} from '@testing-library/react-native';
import {useCallback, useContext, useEffect, useState} from 'react';
import type {StoreApi} from 'zustand';
import type {OrganizationMember} from '@/api/organizationRecords';
import {onCrossPlatformEvent} from '@/core/eventBus';
import {setGlobalToastAdapter} from '@/core/toast';
import {showDialog} from '@/device/dialog';
import type {MobileNavigation} from '@/navigation/navigate';
import {useChatContext} from '@/state/chat/ChatProvider';
import {applyStreamEvent, type ChatStreamEvent} from '@/state/chat/streams/applyStreamEvent';
import type {ChatContextValue, ChatMessage} from '@/state/chat/types';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {CustomerContextValue} from '@/state/customers/types';
import {OrgContext} from '@/state/org/OrgProvider';
import type {OrgState} from '@/state/org/orgStore';
import type {NavigationContext} from '@/state/workspace/NavigationContext';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {MessageSurroundings} from '@/testing/MessageSurroundings';
import {signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {PointsChip} from './actions/PointsChip';
import {ChatMessageBubble, type ChatMessageBubbleProps} from './ChatMessageBubble';
import {Conversation} from './Conversation';
import {MessageBubble} from './MessageBubble';

jest.mock('@/device/dialog', () => ({showDialog: jest.fn()}));

// Counts how often a message is drawn, and draws it.
const mockDrawn = jest.fn();
jest.mock('./bubble/MessageRow', () => {
  const {MessageRow} = jest.requireActual<typeof import('./bubble/MessageRow')>('./bubble/MessageRow');
  return {
    MessageRow: (props: ChatMessageBubbleProps) => {
      mockDrawn(props.message.id);
      return MessageRow(props);
    },
  };
});

const CHAT = 12;
const QUESTION: ChatMessage = {id: 901, type: 'USER', message: '查Acme'};
const ANSWER: ChatMessage = {id: 902, type: 'SYSTEM', message: '结论**可靠**'};

let server: TestServer;
let chat: ChatContextValue;
let workspace: NavigationContext;
let customers: CustomerContextValue;
let org: StoreApi<OrgState> | null;
const toasts: string[] = [];

/** As much of a chat window as its messages need. */
function Window(props: Partial<ChatMessageBubbleProps>) {
  const chatStore = useChatContext();
  const workspaceStore = useNavigationContext();
  const customerStore = useCustomerContext();
  const orgStore = useContext(OrgContext);
  useEffect(() => {
    org = orgStore;
    chat = chatStore;
    workspace = workspaceStore;
    customers = customerStore;
  });
  const [messages, setMessages] = useState(() => chatStore.getMessagesFromMemory(CHAT));
  useEffect(() => chatStore.subscribe(CHAT, setMessages), [chatStore]);
  const changeMessages = useCallback(
    (update: (old: ChatMessage[]) => ChatMessage[]) => chatStore.setMessages(CHAT, update),
    [chatStore],
  );
  const findPair = useCallback((id: string) => (id === '902' ? '901' : '-1'), []);

  const newestFirst = messages.toReversed();
  return (
    <Conversation mode={props.mode}>
      {newestFirst.map((message, place) => (
        <ChatMessageBubble
          key={message.id}
          message={message}
          messageIndex={place}
          messageList={newestFirst}
          isLast={place === 0}
          onSetMessages={changeMessages}
          onFindPairMessageIds={findPair}
          {...props}
        />
      ))}
    </Conversation>
  );
}

async function open(messages: ChatMessage[], props?: Partial<ChatMessageBubbleProps>): Promise<void> {
  render(
    <ColorThemeProvider>
      <MessageSurroundings>
        <Window {...props} />
      </MessageSurroundings>
    </ColorThemeProvider>,
  );
  await waitFor(() => expect(workspace.userInfo?.user_id).toBe('u1'));
  act(() => {
    workspace.onConversationSelect({id: CHAT, name: '阀门', user_id: 'u1'});
    chat.setMessages(CHAT, messages);
  });
  server.requests = [];
}

const buttons = () =>
  screen.queryAllByRole('button').map(button => button.props.accessibilityLabel as string | undefined);
const press = (label: string) => fireEvent.press(screen.getByLabelText(label));
const held = () => chat.getMessagesFromMemory(CHAT).map(({id}) => id);
const ratings = () => server.requests.filter(({path}) => path === '/feedbacks/message').map(({body}) => body);
const submit = () => fireEvent.press(screen.getByText('提交'));

beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) {
    jest.spyOn(console, level).mockImplementation(() => undefined);
  }
  toasts.length = 0;
  setGlobalToastAdapter({show: text => toasts.push(text)});
  await signIn('T1');
  server = new TestServer();
  server.replyWith(({path}: {path: string}) =>
    Response.json(path.startsWith('/user-info') ? {user_id: 'u1'} : {data: [], items: []}),
  );
});

describe('the buttons below a message', () => {
  it.each<[string, Partial<ChatMessage>, string[]]>([
    ['a question', {type: 'USER'}, ['重新编辑问题', '复制', '分享', '删除']],
    ['an answer', {}, ['重新编辑问题', '复制', '点赞', '点踩', '选择文字', '分享', '删除']],
    [
      'a stopped answer without text',
      {type: 'CANCELLED', message: ''},
      ['收起思考内容', '重新编辑问题', '复制', '分享', '删除'],
    ],
    ['a failed answer', {type: 'ERROR'}, ['重试', '重新编辑问题', '复制', '删除']],
    ['a refused answer', {type: 'VIOLATION'}, ['复制', '删除']],
    ['a failure without a text', {type: 'ERROR', message: ''}, []],
    ['a notice', {type: 'NOTIFICATION'}, []],
  ])('fit %s', async (_what, message, labels) => {
    await open([{...ANSWER, ...message}]);
    expect(buttons()).toEqual(labels);
  });

  it('are few on the page of a share link and in another member’s chat, none in a picture', async () => {
    await open([{...ANSWER, actions: ['inquirer_reply'], total_points: 20}], {mode: 'sharing'});
    expect(buttons()).toEqual(['复制']);
    expect(screen.queryByText('填到客户对话框')).toBeNull();
    screen.unmount();
    await open([ANSWER]);
    act(() => workspace.onConversationSelect({id: CHAT, name: '阀门', user_id: 'u2'}));
    expect(buttons()).toEqual(['复制', '选择文字', '分享']);
    screen.unmount();
    await open([ANSWER], {exportMode: true});
    expect(buttons()).toEqual([]);
  });
});

const trade = (index: number, ...record: object[]) => JSON.stringify({index, type: 'tendata', record});

it.each<[string, Partial<ChatMessage>, string]>([
  ['an answer as it reads', {}, 'USD 5.00，60*40 cm'],
  ['a question as it was typed', {type: 'USER'}, '**USD 5.00**，60*40 cm'],
  [
    'the customs records of two companies, each below its name',
    {
      message: 'Acme：\n\nBeta：\n\n完',
      actions: [
        trade(7, {id: 1, date: '2026-01-05', goodsDesc: ['VALVE | DN*50'], sumOfUsd: 48200.5}),
        trade(14, {id: 2, role: 'exporter', hsCode: ['848180', '391731']}),
      ],
    },
    `Acme：

采购数据

日期 | HS CODE | 货物描述 | 采购地 | 金额（$）
2026-01-05 | - | VALVE | DN*50 | - | 48,200.5

Beta：

出口数据

日期 | HS CODE | 货物描述 | 出口地 | 金额（$）
- | 848180, 391731 | - | - | -

完`,
  ],
])('copies %s', async (_what, message, copied) => {
  const writeText = jest.fn(() => Promise.resolve());
  Object.defineProperty(globalThis.navigator, 'clipboard', {value: {writeText}, configurable: true});
  await open([{...ANSWER, message: '**USD 5.00**，60*40 cm', ...message}]);
  press('复制');
  await waitFor(() => expect(writeText).toHaveBeenCalledWith(copied));
});

it.each<[string, Partial<ChatMessageBubbleProps>, () => void]>([
  ['of somebody else', {}, () => workspace.onConversationSelect({id: CHAT, name: '阀门', user_id: 'u2'})],
  ['behind a share link', {mode: 'sharing'}, () => undefined],
  ['read as a favourite', {}, () => workspace.setIsFavoriteMode(true)],
  ['whose messages are being picked', {}, () => workspace.setChatFavoriteMode(true)],
])('answers nothing and fills no composer in a chat %s', async (_where, props, enter) => {
  const interrupts = [{options: [{label: '解锁', value: 0}], allow_reject: true}];
  const failed: ChatMessage = {id: 903, type: 'ERROR', message: '出错了'};
  await open([QUESTION, {...ANSWER, interrupts}, failed, {id: 904, type: 'CANCELLED'}], props);
  act(enter);

  // Whoever reads it need not be the one who has stopped it.
  expect(screen.getByText('本次回答已停止生成')).toBeTruthy();
  expect(screen.queryByText('重新编辑问题')).toBeNull();
  expect(screen.getByText('内容生成失败')).toBeTruthy();
  expect(screen.queryByText('换一批')).toBeNull();
  expect(screen.queryByLabelText('重试')).toBeNull();
  fireEvent.press(screen.getByText('解锁'));
  await act(async () => undefined);
  expect(server.requests.filter(({method}) => method === 'POST')).toEqual([]);
  expect(chat.consumePendingComposerIntent()).toBeUndefined();
});

it.each<[Partial<ChatMessageBubbleProps>, number]>([
  [{}, 1],
  [{mode: 'sharing'}, 0],
])('counts and offers a list only where the book is known: %j', async (props, labels) => {
  const actions = [JSON.stringify({index: 99999, type: 'chat_card', card: {id: 7, title: '德国采购商'}})];
  await open([{...ANSWER, actions}], props);
  expect(screen.getByText('德国采购商')).toBeTruthy();
  await waitFor(() => expect(screen.queryAllByText(/已找到 0 个客户/)).toHaveLength(labels));
  expect(screen.queryAllByText('查看列表')).toHaveLength(labels);
});

it('does not offer a quoted company to the visitor of a share link', async () => {
  await open([{...QUESTION, quotes: [{type: 'company_basic', id: 5, display_name: 'Acme'}]}], {
    mode: 'sharing',
  });
  expect(screen.getByLabelText('查看公司 Acme')).toBeDisabled();
});

it('puts the last question with a text back into the composer', async () => {
  const quotes: ChatMessage['quotes'] = [{type: 'company_basic', id: 5, display_name: 'Acme'}];
  const files = [{key: 'chat-image/u1/12/a.png', mime_type: 'image/png'}];
  await open([
    {...QUESTION, quotes, files},
    {id: 3, type: 'USER', message: ''},
    {...ANSWER, type: 'ERROR'},
  ]);
  press('重试');
  expect(chat.consumePendingComposerIntent()).toEqual({
    quotes,
    files,
    targetConversationId: CHAT,
    forceNewChat: false,
    presetChatInput: '查Acme',
    isAskedAgain: true,
  });
  act(() => chat.setMessages(CHAT, messages => messages.slice(1)));
  press('重试');
  expect(chat.consumePendingComposerIntent()).toBeUndefined();
});

describe('a rating', () => {
  it('asks for the reason of a dislike and keeps it until the server has it', async () => {
    await open([QUESTION, ANSWER]);
    press('点踩');
    submit();
    expect(ratings()).toEqual([]);

    fireEvent.press(screen.getByText('虚假信息'));
    server.replyWith({error: '稍后再试'}, 503);
    submit();
    await waitFor(() => expect(toasts).toEqual(['稍后再试']));
    expect(screen.getByRole('radio', {name: '虚假信息'})).toBeChecked();

    server.replyWith({});
    submit();
    await waitForElementToBeRemoved(() => screen.queryByText('虚假信息'));
    const rating = {message_id: 902, type: 'DISLIKE', tag: 'FAKE', description: ''};
    expect(ratings()).toEqual([rating, rating]);
    expect(chat.getMessagesFromMemory(CHAT)[1]).toMatchObject({feedback_type: 'DISLIKE'});
    press('点踩');
    expect(screen.getByRole('radio', {name: '虚假信息'})).not.toBeChecked();
  });

  it('sends a like at once', async () => {
    await open([ANSWER]);
    press('点赞');
    await waitFor(() => expect(chat.getMessagesFromMemory(CHAT)[0]).toMatchObject({feedback_type: 'LIKE'}));
    expect(ratings()).toEqual([{message_id: 902, type: 'LIKE', tag: 'OTHER'}]);
  });
});

it('deletes a message with its partner after asking, and puts it back when the server refuses', async () => {
  await open([{id: 1, type: 'USER', message: '早'}, QUESTION, ANSWER]);
  fireEvent.press(screen.getAllByLabelText('删除')[0]!);
  expect(screen.getByText(/^本操作将会删除本条消息和该消息的提问/)).toBeTruthy();
  expect(held()).toEqual([1, 901, 902]);

  server.replyWith({error: '无权限'}, 403);
  fireEvent.press(screen.getByText('删除'));
  expect(held()).toEqual([1]);
  await waitFor(() => expect(showDialog).toHaveBeenCalledWith('删除失败', '无权限'));
  expect(held()).toEqual([1, 901, 902]);
  expect(server.requests.filter(({method}) => method === 'DELETE').map(({path}) => path)).toEqual([
    '/chats/12/messages?message_ids=902%2C901',
  ]);
});

it('draws odd records as far as it can, and the others whatever they hold', async () => {
  const odd = (record: object) => record as ChatMessage;
  const noFields = {
    message: null,
    status: null,
    created_at: null,
    files: null,
    interrupts: null,
    actions: null,
  };
  await open([
    odd({...QUESTION, quotes: [null], files: [null, {key: null}]}),
    odd({...noFields, id: 1, type: 'SYSTEM'}),
    odd({id: 2, type: 'TOOL', message: '内部', actions: 'none'}),
    odd({id: 3, type: 'SYSTEM', message: {text: '早'}}),
    odd({...ANSWER, interrupts: [null, {options: [null, {label: '查找', value: 0, tags: null}]}]}),
  ]);
  expect(screen.getByText('查Acme')).toBeTruthy();
  expect(screen.queryByText('内部')).toBeNull();
  expect(screen.getByText('这条消息无法显示')).toBeTruthy();
  expect(screen.getByText('查找')).toBeTruthy();
  act(() =>
    chat.setMessages(CHAT, messages => messages.map(one => (one.id === 3 ? {...one, message: '晚'} : one))),
  );
  expect(screen.getByText('晚')).toBeTruthy();
});

it('gives the companies that an answer compares a table each, with their names', async () => {
  const company = (id: number, display_name: string, ...records: string[]) => ({
    id,
    display_name,
    trade_record: records.map(id => ({id})),
  });
  const book = [company(1, 'Acme', 'a', 'd'), company(2, 'Nordwind', 'b')];
  const cards = book.map(company_basic =>
    JSON.stringify({index: 99999, type: 'company_basic', company_basic}),
  );
  server.replyWith(({path}: SentRequest) =>
    Response.json({user_id: 'u1', data: book.find(({id}) => path.endsWith(`/companies/${id}`)) ?? []}),
  );
  await open([{...ANSWER, actions: [trade(0, {id: 'a'}, {id: 'b'}, {id: 'c'}, {id: 'd'}), ...cards]}]);
  await screen.findByLabelText('Nordwind · 采购数据');
  const rowsBelow = (title: string) => within(screen.getByLabelText(title)).getAllByRole('cell').length / 5;
  expect(['Acme · 采购数据', 'Nordwind · 采购数据', '采购数据'].map(rowsBelow)).toEqual([2, 1, 1]);
});

it('shows and copies the text of an answer of which something else cannot be drawn', async () => {
  await open([{...ANSWER, interrupts: 'none' as never}]);
  expect(screen.getByText('结论**可靠**')).toBeTruthy();
  press('复制');
  await waitFor(() => expect(toasts).toEqual(['已复制到剪贴板']));
});

it('begins with a question and its answer, and lets each be taken out alone', async () => {
  await open([{id: 1, type: 'USER', message: '早'}, QUESTION, ANSWER]);
  fireEvent.press(screen.getAllByLabelText('分享')[0]!);
  expect(workspace.selectedMessages).toEqual([902, 901]);
  // The buttons give way to boxes.
  expect(buttons()).toEqual([]);
  const boxes = screen.getAllByRole('checkbox');
  expect(boxes.map(({props}) => props.accessibilityState.checked as boolean)).toEqual([true, true, false]);
  fireEvent.press(boxes[1]!);
  expect(workspace.selectedMessages).toEqual([902]);
  // Taken out and in again, the answer brings no question along. Its text counts as the message too.
  fireEvent.press(boxes[0]!);
  fireEvent.press(boxes[0]!);
  fireEvent.press(screen.getByText('早'));
  expect(workspace.selectedMessages).toEqual([902, 1]);

  act(() => workspace.setChatFavoriteMode(true));
  fireEvent.press(boxes[1]!);
  fireEvent.press(boxes[0]!);
  expect(workspace.selectedMessages).toEqual([1]);
});

it('opens the results of an answer above the chat', async () => {
  const navigate = jest.fn();
  const previews: unknown[] = [];
  const stop = onCrossPlatformEvent('chat:reportPreviewOpen', payload => previews.push(payload));
  const action = (type: string, members: object) => JSON.stringify({index: 0, type, ...members});
  await open(
    [
      {...QUESTION, quotes: [{type: 'company_basic', id: 5, display_name: 'Acme'}]},
      {
        ...ANSWER,
        actions: [
          action('report', {key: 'a/b.md', name: ''}),
          action('chat_card', {card: {id: 31, title: '采购商'}}),
          action('company_basic', {company_basic: {id: 6, display_name: 'Nordwind'}}),
        ],
      },
    ],
    {mobileNavigation: {navigate} as unknown as MobileNavigation},
  );
  fireEvent.press(screen.getByText('b.md'));
  expect(previews).toEqual([{chatId: CHAT, mid: 902, reportKey: 'a/b.md', isAsked: true}]);
  stop();

  fireEvent.press(screen.getByText('采购商'));
  expect(customers.selectedChatCard).toEqual({chatCardId: 31, chatId: CHAT, name: '采购商'});
  fireEvent.press(screen.getByText('Nordwind的AI分析'));
  expect(customers).toMatchObject({selectedCompanyId: 6, companyDetailChatId: CHAT});
  fireEvent.press(screen.getByText('Acme'));
  expect(customers.selectedCompanyId).toBe(5);
  expect(navigate.mock.calls).toEqual([
    ['CustomerChatCardList'],
    ['CustomerCompanyDetailInChat'],
    ['CustomerCompanyDetailInChat'],
  ]);
});

it('says of a report that was never stored that it is unfinished, once its answer has ended', async () => {
  const after = (event: ChatStreamEvent) => (messages: ChatMessage[]) =>
    applyStreamEvent(messages, event, {chatId: CHAT});
  await open(after({type: 't', mid: 902})([ANSWER]));
  expect(screen.getByText(/生成中…/)).toBeTruthy();
  act(() => chat.setMessages(CHAT, after({done: true})));
  expect(screen.queryByText(/生成中/)).toBeNull();
});

it('tells what an answer cost', () => {
  const points_details = [
    {title: '解锁邮箱', points: -1520},
    {title: '赠送', points: 20},
  ];
  render(
    <ColorThemeProvider>
      <PointsChip message={{...QUESTION, total_points: '0'}} />
      <PointsChip message={{...ANSWER, total_points: '0'}} />
      <PointsChip message={{...ANSWER, total_points: '1500', points_details}} />
    </ColorThemeProvider>,
  );
  expect(screen.getAllByText('免费')).toHaveLength(1);
  fireEvent.press(screen.getByText('1,500'));
  expect(screen.getByText('-1520')).toBeTruthy();
  expect(screen.getByText('+20')).toBeTruthy();
});

it.each([10, 1000])('redraws one of %i messages for a streamed piece', async count => {
  const before = Array.from({length: count - 2}, (_, id): ChatMessage => ({id, type: 'USER', message: '早'}));
  // Only the last ones are mounted, as in a list.
  await open([...before.slice(-40), QUESTION, ANSWER]);
  mockDrawn.mockClear();
  for (const piece of ['，', '可以', '合作']) {
    act(() =>
      chat.setMessages(CHAT, messages =>
        messages.map(message =>
          message.id === ANSWER.id ? {...message, message: `${message.message}${piece}`} : message,
        ),
      ),
    );
  }
  expect(mockDrawn.mock.calls.flat()).toEqual([902, 902, 902]);
});

it("redraws no message for a change of its owner's quota", async () => {
  await open([QUESTION, ANSWER]);
  const owner = {user_id: 'u2', nickname: 'li'} as OrganizationMember;
  act(() => {
    org?.setState({members: [owner]});
    workspace.onConversationSelect({id: CHAT, name: '', user_id: 'u2'});
  });
  mockDrawn.mockClear();
  const quota = {quota_enabled: true, quota_points: 250, month_used_points: 0};
  act(() => org?.setState({members: [{...owner, quota}]}));
  expect(mockDrawn).not.toHaveBeenCalled();
});

it('reads the cards of an answer once, however long its text grows', async () => {
  const record = Array.from({length: 5000}, (_, id) => ({id}));
  await open([{...ANSWER, actions: [JSON.stringify({index: 0, type: 'tendata', record})]}]);
  expect(screen.getByText('1-10 / 5000')).toBeTruthy();
  const parse = jest.spyOn(JSON, 'parse');
  act(() => chat.setMessages(CHAT, ([answer]) => [{...answer!, message: '结论**可靠**，可以'}]));
  expect(screen.getByText('，可以', {exact: false})).toBeTruthy();
  expect(parse).not.toHaveBeenCalled();
  parse.mockRestore();
});

it.each([
  ['holds still for a picture while its surroundings change', ANSWER, 1],
  ['follows a message with a question', {...ANSWER, interrupts: [{message: '继续吗？'}]}, 2],
])('%s', (_what, message, draws) => {
  const picture = (props: Partial<ChatMessageBubbleProps>) => (
    <ColorThemeProvider>
      <MessageSurroundings>
        <Conversation>
          <MessageBubble message={{...message}} exportMode {...props} />
        </Conversation>
      </MessageSurroundings>
    </ColorThemeProvider>
  );
  mockDrawn.mockClear();
  render(picture({}));
  screen.rerender(picture({messageIndex: 3, isAtBottom: true, onSetMessages: jest.fn()}));
  expect(mockDrawn).toHaveBeenCalledTimes(draws);
});
