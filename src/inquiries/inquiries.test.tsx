import {NavigationContext as RouteContext} from '@react-navigation/native';
import {act, fireEvent, render, screen} from '@testing-library/react-native';
import type {ReactElement} from 'react';
import {FlatList, Linking} from 'react-native';
import {MessageSurroundings} from '@/testing/MessageSurroundings';
import {InquirerReplyButton} from '@/messages/bubble/InquirerReplyButton';
import {splitAtLinks} from '@/markdown/addresses';
import {oneTalkEventEmitter} from '@/onetalk/eventHub';
import {resetOneTalkLoginState, setOneTalkLoggedIn} from '@/onetalk/loginState';
import {registerOneTalkAPI, unregisterOneTalkAPI} from '@/onetalk/registry';
import type {Inquirer} from '@/api/inquirers';
import {keepReplies} from '@/state/workspace/inquiries/keptReplies';
import type {InquiryMessage, SelectedInquirer} from '@/state/workspace/inquiries/types';
import type {NavigationContext} from '@/state/workspace/NavigationContext';
import {useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {muteConsole} from '@/testing/muteConsole';
import {nativeFaultsOf} from '@/testing/nativeFaults';
import {sessionDetail, sessionRow, TestInbox} from '@/testing/testInbox';
import {signIn, TestServer} from '@/testing/testServer';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {AliTmNav} from './AliTmNav';
import {AliTmPage} from './AliTmPage';
import {InquirerMessageBubble} from './InquirerMessageBubble';
import {InquirerMessages} from './InquirerMessages';
import {MobileTmDetail} from './MobileTmDetail';
import {MobileTmList} from './MobileTmList';
import {MobileTmMenu} from './MobileTmMenu';
import {MobileTmSidePanel} from './MobileTmSidePanel';

// Another tab goes on for as long as these tests.
jest.mock('@/device/browsing/otherTabs', () => ({
  ...jest.requireActual('@/device/browsing/otherTabs'),
  inOneTab: () => new Promise(() => undefined),
}));

const inquirerOf = (id: string, more?: object) =>
  ({
    id,
    ali_inquirer_id: id,
    backend_inquirer_id: `backend-${id}`,
    inquirer_name: `Buyer ${id}`,
    unread_count: 1,
    countryStyle: 'icbu-icon-flag-de',
    levelTagIcon: '//img.example/l2.png',
    tagList: [{text: '重点', backgroundColor: ''}],
    ...more,
  }) as SelectedInquirer;

const messageOf = (id: number, more?: object) =>
  ({id, type: 'BUYER', timestamp: 'now', content: `Text ${id}`, ...more}) as InquiryMessage;

/** Notes each look at a member that only drawing reads. */
const watched = <Row extends {id: unknown}>(row: Row, member: keyof Row, drawn: Set<unknown>): Row =>
  new Proxy(row, {get: (target, name) => (name === member && drawn.add(row.id), Reflect.get(target, name))});

let store: ReturnType<typeof useWorkspaceStore>;
const hold = (state: Partial<NavigationContext>) => act(async () => store.setState(state));

function Probe({onStore}: {onStore: (found: typeof store) => void}) {
  onStore(useWorkspaceStore());
  return null;
}

async function show(element: ReactElement, state: Partial<NavigationContext> = {}) {
  render(
    <ColorThemeProvider>
      <MessageSurroundings>
        <Probe onStore={found => (store = found)} />
        {element}
      </MessageSurroundings>
    </ColorThemeProvider>,
  );
  await act(async () => undefined);
  await hold(state);
  expect(nativeFaultsOf(screen.toJSON())).toEqual([]);
}

/** Those without a link. */
const textsOnScreen = () =>
  screen.root
    .findAll(node => String(node.type) === 'Text')
    .map(node => [node.props.children].flat())
    .filter(parts => parts.every(part => typeof part === 'string'))
    .map(parts => parts.join(''));

beforeEach(() => {
  muteConsole();
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

describe('a bubble', () => {
  const PICTURE = '![](//img.example/valve.png)';
  it.each([
    [
      'inquiry',
      {rows: ['询盘', `${PICTURE} Valve`, '采购数量 5', '详细需求CE ID:ab12']},
      ['询盘', 'Valve', '采购数量', '5', '详细需求', 'CE', 'ID: ab12'],
    ],
    [
      'inquiry',
      {rows: [`${PICTURE}Valve`, `${PICTURE}Pump`, '详细需求Dear Sir,', '采购数量 is 5', 'ID:ab12']},
      ['询盘', 'Valve', 'Pump', '详细需求', 'Dear Sir,\n采购数量 is 5', 'ID: ab12'],
    ],
    ['inquiry', {rows: ['询盘', null, '', '详细需求ID:ab12']}, ['询盘', '详细需求', 'ID:ab12']],
    ['inquiry', {rows: 'no list'}, ['询盘', '请在国际站查看此内容']],
    ['order', {orderId: 123, productId: '9', rows: [PICTURE, 'US$ 9']}, ['Order: 123', 'US$ 9']],
    ['order', {productId: '9'}, ['Product: 9']],
    ['recommend', {productId: '9', rows: ['More']}, ['More']],
    ['catalog', {rows: [PICTURE, '2026', 'Rest']}, ['2026', 'Rest']],
    ['product', {rows: [PICTURE, 'Hidden', 'Hot', 'Valve', 'US$ 2']}, ['Hot', 'Valve', 'US$ 2']],
    ['file', {fileName: 'a.pdf', fileSize: 2048}, ['a.pdf', '2048 B']],
    ['file', {fileSize: '12 KB'}, ['[FILE]', '12 KB']],
    ['video', null, ['[VIDEO]']],
    ['video', {videoSrc: '//img.example/a.mp4'}, []],
    ['image', {imageUrls: ['//img.example/a.png']}, []],
    ['image', null, ['请在国际站查看此内容']],
  ])('of the kind %s with %j', async (content_type, content_payload, texts) => {
    const message = messageOf(1, {content: '', content_type, content_payload});
    await show(<InquirerMessageBubble message={message} inquirerName="anna" />);
    expect(textsOnScreen()).toEqual(['A', 'anna', 'now', ...texts]);
  });

  it.each([
    ['error', ['图片未发送 请重新选择', '删除']],
    ['uncertain', ['请在国际站查看此内容', '尚未确认是否送达', '删除']],
    ['sending', ['请在国际站查看此内容']],
  ] as const)('of a picture that this device has no longer (%s)', async (_status, texts) => {
    const message = messageOf(-1, {type: 'SELLER', content: '', content_type: 'image', _status});
    await show(<InquirerMessageBubble message={message} inquirerName="anna" />);
    expect(textsOnScreen()).toEqual(['S', 'now', ...texts]);
  });

  it('shows all pictures of a message, and the words between them', async () => {
    const url_list = ['//img.example/a.png', '//img.example/b.png'];
    const content = `![IMAGE_0](${url_list[0]})20 mm![IMAGE_1](${url_list[1]})`;
    const message = messageOf(1, {content, content_type: 'image', url_list});
    await show(<InquirerMessageBubble message={message} inquirerName="" />);
    screen.getByText('20 mm');
    expect(screen.getAllByLabelText('Image, tap to view full size')).toHaveLength(2);
  });

  it('names the colleague who wrote before the conversation was handed over', async () => {
    setOneTalkLoggedIn(true, {id: 's1', name: 'li Wei'});
    const texts = async (name: string) => {
      const message = messageOf(1, {type: 'SELLER', name, content: '7.10 USD'});
      await show(<InquirerMessageBubble message={message} inquirerName="anna" />);
      return textsOnScreen();
    };
    expect(await texts('Zhang Min')).toEqual(['Z', 'Zhang Min', 'now', '7.10 USD']);
    expect(await texts('Li Wei')).toEqual(['L', 'now', '7.10 USD']);
    act(resetOneTalkLoginState);
    expect(await texts('Zhang Min')).toEqual(['Z', 'Zhang Min', 'now', '7.10 USD']);
  });

  it('shows a card that came without its parts by its text', async () => {
    const content = [PICTURE, 'Hidden', 'Hot', 'Valve', 'US$ 2'].join('\n');
    await show(
      <InquirerMessageBubble
        message={messageOf(1, {content, content_type: 'product'})}
        inquirerName="anna"
      />,
    );
    expect(textsOnScreen().slice(3)).toEqual(['Hot', 'Valve', 'US$ 2']);
  });

  it.each([
    ['> 500 pcs', ['> 500 pcs']],
    ['- 5 degrees\n**Box** 10*20cm*30', ['- 5 degrees\n**Box** 10*20cm*30']],
    ['See https://a.de/x_(1), or www.b.de.', ['See ', 'https://a.de/x_(1)', ', or ', 'www.b.de', '.']],
    ['见http://a.de，谢谢 a@www.b.de', ['见', 'http://a.de', '，谢谢 ', 'a@www.b.de']],
  ])('shows %j as it was written, with its links', (text, parts) => {
    expect(splitAtLinks(text).map(part => part.text)).toEqual(parts);
  });

  it('tells the local time of a moment', async () => {
    const timestamp = String(new Date(2024, 2, 5, 14, 7).getTime());
    await show(<InquirerMessageBubble message={messageOf(1, {timestamp})} inquirerName="" />);
    screen.getByText('2024/03/05 14:07');
  });

  it.each([
    ['//files.example/a.pdf', [['https://files.example/a.pdf']]],
    ['javascript:alert(1)', []],
  ])('opens %s as %j', async (fileUrl, opened) => {
    const open = jest.spyOn(Linking, 'openURL').mockClear().mockResolvedValue();
    const message = messageOf(1, {content_type: 'file', content_payload: {fileUrl, fileName: 'a.pdf'}});
    await show(<InquirerMessageBubble message={message} inquirerName="" />);
    fireEvent.press(screen.getByLabelText('Open file a.pdf'));
    expect(open.mock.calls).toEqual(opened);
  });
});

describe('the list', () => {
  it.each([
    ['phone', MobileTmList],
    ['sidebar', () => <AliTmNav searchText="" />],
  ])('of the %s redraws one row when one of a thousand has changed', async (_place, List) => {
    const drawn = new Set();
    const rows = Array.from({length: 1000}, (_, id) => watched(inquirerOf(`${id}`), 'tagList', drawn));
    await show(<List />, {aliInquirers: rows});
    drawn.clear();
    await hold({aliInquirerLoading: true});
    const changed = watched(inquirerOf('3', {unread_count: 2}), 'tagList', drawn);
    await hold({aliInquirers: rows.with(3, changed), aliInquirerLoading: false});
    expect([...drawn]).toEqual(['3']);
  });

  it('asks for more from the last row that it holds, also when its end came during a load', async () => {
    const loadMoreAliInquirers = jest.fn(async () => undefined);
    await show(<MobileTmList />, {aliInquirers: [inquirerOf('a'), inquirerOf('z')], loadMoreAliInquirers});
    const reachEnd = () => fireEvent(screen.getByTestId('inquirer-list'), 'endReached');
    reachEnd();
    expect(loadMoreAliInquirers.mock.calls).toEqual([['z']]);
    await hold({aliInquirerLoadingMore: true});
    reachEnd();
    expect(loadMoreAliInquirers).toHaveBeenCalledTimes(1);
    await hold({aliInquirerLoadingMore: false});
    expect(loadMoreAliInquirers).toHaveBeenCalledTimes(2);
  });

  it('finds a buyer by his company, which only the backend knows', async () => {
    const getAllInquirer = async () => [{ali_inquirer_id: '2', company: 'Acme GmbH'}] as Inquirer[];
    const aliInquirers = ['1', '2'].map(id => inquirerOf(id, {last_message_content: ''}));
    await show(<AliTmNav searchText="acme " />, {aliInquirers, getAllInquirer, aliInquirersEnd: 'reached'});
    expect(screen.getAllByTestId('inquirer-row')).toHaveLength(1);
    screen.getByText('Buyer 2');
  });

  it.each([
    ['phone', MobileTmList],
    ['sidebar', () => <AliTmNav searchText="" />],
  ])('of the %s marks whom a reply has not reached, unless it is being sent', async (_place, List) => {
    const [a, b, c] = ['a', 'b', 'c'].map(id => inquirerOf(id, {last_message: {content: `from ${id}`}}));
    keepReplies(a!, [{text: 'price 5', at: 1}]);
    keepReplies(b!, [{text: 'price 5', at: 2, before: ['m1']}]);
    keepReplies(c!, [
      {text: 'price 5', at: 3, before: ['m1'], own: {id: 'm2', since: 3}},
      {text: 'or 4', at: 4, sender: 'another tab'},
    ]);
    await show(<List />, {aliInquirers: [a!, b!, c!]});
    expect(screen.getByText('[有回复未发出] from a')).toBeTruthy();
    expect(screen.getByText('[有回复待确认] from b')).toBeTruthy();
    expect(screen.getByText('from c')).toBeTruthy();
  });

  it('tells no time that the inbox page, signed out, can no longer put right', async () => {
    await show(<AliTmNav searchText="" />, {aliInquirers: [inquirerOf('1', {contactTime: '刚刚'})]});
    screen.getByText('刚刚');
    act(() => setOneTalkLoggedIn(false));
    expect(screen.queryByText('刚刚')).toBeNull();
    act(resetOneTalkLoginState);
  });

  it('is read on for a search that was typed before it came', async () => {
    const readOnAliInquirers = () =>
      store.getState().aliInquirers.length > 0 ? new Promise<void>(() => undefined) : Promise.resolve();
    await show(<AliTmNav searchText="Zoe" />, {readOnAliInquirers});
    await act(() => jest.advanceTimersByTimeAsync(1000));
    await hold({aliInquirersPhase: 'read', aliInquirers: [inquirerOf('1', {last_message_content: ''})]});
    await act(() => jest.advanceTimersByTimeAsync(1000));
    expect(textsOnScreen()).toEqual(['已查找1个会话，正在继续查找...']);
  });
});

describe('a conversation', () => {
  const talk = (count: number) => ({
    selectedAliInquirer: inquirerOf('a'),
    aliMessages: Array.from({length: count}, (_, id) => messageOf(id)),
    aliMessageTotal: 5000,
    aliConversation: 'here' as const,
  });
  const box = () => screen.getByLabelText('输入消息');

  it('draws a reply, and none of its 400 messages again', async () => {
    const drawn = new Set();
    const aliMessages = talk(400).aliMessages.map(message => watched(message, 'type', drawn));
    await show(<MobileTmDetail />, {...talk(0), aliMessages});
    drawn.clear();
    const copy = watched(messageOf(-1, {_tempId: 't', _status: 'sending'}), 'type', drawn);
    await hold({aliMessages: [...aliMessages, copy]});
    expect([...drawn]).toEqual([-1]);
  });

  it('loads older messages on a pull, one page at a time, also while replies fill up the count', async () => {
    const loadMoreAliMessages = jest.fn(() => new Promise<void>(() => undefined));
    const aliMessages = [...talk(10).aliMessages, messageOf(-1, {_tempId: 't'})];
    await show(<MobileTmDetail />, {...talk(0), aliMessages, aliMessageTotal: 11, loadMoreAliMessages});
    const drag = (from: number, to: number) =>
      Object.entries({scrollBeginDrag: from, scrollEndDrag: to}).forEach(([name, y]) =>
        fireEvent(screen.getByText('Text 1'), name, {
          nativeEvent: {contentOffset: {y}, contentSize: {height: 1000}, layoutMeasurement: {height: 800}},
        }),
      );
    drag(0, 200);
    expect(loadMoreAliMessages).not.toHaveBeenCalled();
    drag(200, 200);
    drag(200, 200);
    expect(loadMoreAliMessages).toHaveBeenCalledTimes(1);
  });

  it('takes several lines on a phone, and keeps what is written to each buyer', async () => {
    const sendAliMessage = jest.fn(async () => undefined);
    await show(<MobileTmDetail />, {...talk(1), sendAliMessage});
    const press = {nativeEvent: {key: 'Enter'}, preventDefault: jest.fn(), stopPropagation: jest.fn()};
    fireEvent.changeText(box(), 'Dear Anna,');
    await act(async () => fireEvent(box(), 'keyPress', press));
    fireEvent.changeText(box(), 'Dear Anna,\n5 USD');
    expect([press.preventDefault, sendAliMessage].map(({mock}) => mock.calls.length)).toEqual([0, 0]);

    await hold({selectedAliInquirer: inquirerOf('b')});
    expect(box().props.value).toBe('');
    await hold({selectedAliInquirer: inquirerOf('a')});
    await act(async () => fireEvent.press(screen.getByLabelText('发送')));
    // A keyboard may still report the text that was sent.
    fireEvent.changeText(box(), 'Dear Anna,\n5 USD');
    expect([sendAliMessage.mock.calls, box().props.value]).toEqual([[['Dear Anna,\n5 USD']], '']);
  });

  it.each([
    ['coming', '国际站响应较慢，最新消息到达后会自动显示'],
    ['missing', '国际站暂时没有给出该会话，仅显示已保存的消息'],
    ['signedOut', '重新登录'],
  ] as const)('says why its newest messages may be missing: %s', async (aliConversation, text) => {
    await show(<MobileTmDetail />, {...talk(1), aliConversation});
    act(() => jest.advanceTimersByTime(10_000));
    screen.getByText(text);
    screen.getByText('Text 0');
  });

  it('is all there is unless its host says otherwise, and shows the message that was asked for', async () => {
    const scrollToIndex = jest.spyOn(FlatList.prototype, 'scrollToIndex').mockReturnValue();
    await show(
      <InquirerMessages
        messages={[messageOf(1), messageOf(2), messageOf(3)]}
        inquirer={inquirerOf('a')}
        loading={false}
        onLoadMore={async () => undefined}
        targetMessageId={2}
      />,
    );
    await act(() => jest.advanceTimersByTimeAsync(1000));
    expect(screen.queryByText('重新登录')).toBeNull();
    screen.getByText('没有更多数据了');
    expect(scrollToIndex.mock.calls.map(([to]) => to.index)).toEqual([1]);
    scrollToIndex.mockRestore();
  });

  it('is opened in the inbox page, which marks it as read, only while its screen is in front', async () => {
    const refreshAliInquirerMessages = jest.fn(async () => undefined);
    const listeners: (() => void)[] = [];
    let isFocused = false;
    const route = {
      isFocused: () => isFocused,
      addListener: (_event: string, listener: () => void) => void listeners.push(listener),
    };
    const rowWith = (lastMsgId: string) => [inquirerOf('a', {sessionMeta: {lastMsgId}})];
    await show(
      <RouteContext value={route as never}>
        <MobileTmDetail />
      </RouteContext>,
      {...talk(1), aliInquirers: rowWith('m1'), refreshAliInquirerMessages},
    );
    await hold({aliInquirers: rowWith('m2')});
    expect(refreshAliInquirerMessages).not.toHaveBeenCalled();
    isFocused = true;
    await act(async () => listeners.forEach(listener => listener()));
    expect(refreshAliInquirerMessages).toHaveBeenCalledTimes(1);
  });

  it.each([
    ['shows', 'a', 1],
    ['shows for no other buyer', 'b', 0],
  ])('%s what an earlier seller wrote with the buyer who was open', async (_rule, openAtEnd, loads) => {
    await signIn('T1');
    new TestServer().replyWith({data: {id: 7}});
    const page = new TestInbox();
    page.rows = [sessionRow('a'), sessionRow('b')];
    page.methods.hasTransferHistoryNotice = () => true;
    page.methods.extractTransferHistory = () => sessionDetail('a');
    registerOneTalkAPI(() => page.host);
    const arrive = page.hold('extractTransferHistory');
    const loadMoreAliMessages = jest.fn(async () => undefined);
    const refreshAliInquirerMessages = jest.fn(async () => undefined);
    const wholeTalk = {...talk(1), aliMessageTotal: 1, isAliHistoryWhole: true};
    await show(<MobileTmDetail />, {...wholeTalk, loadMoreAliMessages, refreshAliInquirerMessages});
    await act(() => jest.advanceTimersByTimeAsync(1000));
    fireEvent.press(screen.getByText('查看历史沟通记录'));
    await act(() => jest.advanceTimersByTimeAsync(1000));
    await hold({selectedAliInquirer: inquirerOf(openAtEnd)});
    arrive();
    await act(() => jest.advanceTimersByTimeAsync(1000));
    expect(loadMoreAliMessages).toHaveBeenCalledTimes(loads);
    unregisterOneTalkAPI();
  });
});

it('shows nothing of the former customer while the next one loads', async () => {
  const loadAliCustomerInfo = jest
    .fn(() => new Promise<never>(() => undefined))
    .mockResolvedValueOnce({email: 'a@acme.de', tags: ['回头客']} as never);
  await show(<MobileTmMenu />, {selectedAliInquirer: inquirerOf('a'), loadAliCustomerInfo});
  screen.getByText('a@acme.de');
  await hold({selectedAliInquirer: inquirerOf('b')});
  expect(screen.queryByText('a@acme.de')).toBeNull();
});

it('searches the whole conversation, and denies nothing before its end', async () => {
  let answer = () => {};
  const loadMoreAliMessages = () =>
    new Promise<void>(resolve => {
      answer = () => {
        const older = messageOf(2, {type: 'SELLER', content: '![IMAGE_0](//a.example/text 2.png)Text  2'});
        store.setState({aliMessages: [older, messageOf(1)], aliMessageTotal: 2});
        resolve();
      };
    });
  await show(<MobileTmSidePanel />, {
    selectedAliInquirer: inquirerOf('a'),
    aliMessages: [messageOf(1)],
    aliMessageTotal: 20,
    loadMoreAliMessages,
  });
  fireEvent.press(screen.getByText('查找聊天记录'));
  screen.getByText('输入关键字以搜索');
  fireEvent.changeText(screen.getByLabelText('搜索聊天内容'), '  ');
  screen.getByText('未找到结果');
  fireEvent.changeText(screen.getByLabelText('搜索聊天内容'), 'XT   2');
  await act(() => jest.advanceTimersByTimeAsync(500));
  screen.getByText('正在查找更早的消息...');
  expect(screen.queryByText('未找到结果')).toBeNull();
  await act(async () => answer());
  await act(() => jest.advanceTimersByTimeAsync(500));
  // The inbox page has yet to open the conversation.
  expect(textsOnScreen().slice(-4)).toEqual(['S', '我', 'Text  2', '正在查找更早的消息...']);

  fireEvent.changeText(screen.getByLabelText('搜索聊天内容'), 'other');
  await act(async () => store.setState({aliConversation: 'missing'}));
  await act(() => jest.advanceTimersByTimeAsync(500));
  screen.getByText('已读取的消息中未找到结果');
  await act(async () => store.setState({aliConversation: 'here', isAliHistoryWhole: true}));
  screen.getByText('未找到结果');
});

it('asks a server that gives no older messages ever less often while it searches', async () => {
  const loadMoreAliMessages = jest.fn(async () => undefined);
  await show(<MobileTmSidePanel />, {
    selectedAliInquirer: inquirerOf('a'),
    aliMessages: [messageOf(1)],
    aliMessageTotal: 20,
    loadMoreAliMessages,
  });
  fireEvent.press(screen.getByText('查找聊天记录'));
  fireEvent.changeText(screen.getByLabelText('搜索聊天内容'), 'valve');
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  expect(loadMoreAliMessages.mock.calls.length).toBeLessThan(12);
});

it('ends the wait for a sync that never tells of its end, and reads the list', async () => {
  const refreshAliInquirerList = jest.fn(async () => undefined);
  await show(<AliTmPage />, {refreshAliInquirerList});
  act(() => oneTalkEventEmitter.emit('OneTalkSyncSessionListStart'));
  act(() => jest.advanceTimersByTime(39_000));
  screen.getByText('正在同步国际站会话数据...');
  act(() => jest.advanceTimersByTime(1000));
  expect(screen.queryByText('正在同步国际站会话数据...')).toBeNull();
  expect(refreshAliInquirerList).toHaveBeenCalledTimes(1);
});

describe('an answer for a buyer, before the list was ever read', () => {
  afterEach(() => act(() => setOneTalkLoggedIn(false)));

  it.each([
    ['opens the buyer once', false, [['a']]],
    ['opens nothing for a user who has gone on', true, []],
  ])('%s', async (_rule, leaves, opened) => {
    let answer = () => {};
    const read = new Promise<void>(resolve => (answer = resolve));
    const select = jest.fn((_id: string) => false);
    const setAliTmInputMessage = jest.fn();
    setOneTalkLoggedIn(true, {id: 's1'});
    const answered = {
      id: 2,
      type: 'SYSTEM',
      message: '**USD 5.00**, see [catalogue](https://acme.de/a)',
    } as const;
    await show(<InquirerReplyButton chatId={1} answer={answered} />, {
      setAliTmInputMessage,
      selectedConversation: {ali_inquirer_id: 'a'} as never,
      seekAliInquirer: () => read.then(() => store.setState({aliInquirers: [inquirerOf('a')]})),
      handleMobileAliInquirerSelect: row => select(row.id),
    });
    fireEvent.press(screen.getByText('填到客户对话框'));
    fireEvent.press(screen.getByText('填到客户对话框'));
    if (leaves) screen.unmount();
    await act(async () => answer());
    expect(select.mock.calls).toEqual(opened);
    const text = 'USD 5.00, see catalogue (https://acme.de/a)';
    expect(setAliTmInputMessage).toHaveBeenCalledWith(text, 'a', '');
  });
});
