import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {useLayoutEffect} from 'react';
import {onCrossPlatformEvent} from '@/core/eventBus';
import {AuthProvider} from '@/core/session/AuthProvider';
import type {MobileNavigation} from '@/navigation/navigate';
import {ChatProvider, useChatContext} from '@/state/chat/ChatProvider';
import type {ChatMessage} from '@/state/chat/types';
import {CustomerProvider} from '@/state/customers/CustomerProvider';
import {NavigationProvider, useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {MobileChatMenu} from './MobileChatMenu';

const navigation = {
  navigate: jest.fn(),
  goBack: jest.fn(),
  canGoBack: () => true,
  reset: jest.fn(),
  addListener: () => () => undefined,
} satisfies MobileNavigation;

const found = (id: number, ...actions: object[]) =>
  ({
    id,
    chat_id: 12,
    type: 'SYSTEM',
    message: '',
    actions: actions.map(each => JSON.stringify(each)),
  }) as ChatMessage;
const list = {index: 0, type: 'chat_card', card: {id: 31, title: '德国采购商'}};
const company = {index: 0, type: 'company_basic', company_basic: {id: 7, display_name: 'ACME'}};

const file = (id: number, chat_id: number, key: string, file_name?: string) => ({
  id,
  chat_id,
  key,
  created_at: '2026-01-05T08:30:00',
  meta: {file_name},
});
const FILES = [
  file(1, 12, 'u1/12/a.md', '报告.md'),
  file(2, 12, ' '),
  file(3, 12, 'u1/12/old.md', '旧.md'),
  file(4, 13, 'u1/13/b.md', '别的.md'),
];

let openChat: (id: number, messages: ChatMessage[]) => void;

function Peek() {
  const {onConversationSelect} = useNavigationContext();
  const {setMessages} = useChatContext();
  useLayoutEffect(() => {
    openChat = (id, messages) => {
      onConversationSelect({id, name: '阀门'} as Conversation);
      setMessages(id, messages);
    };
  });
  return null;
}

beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) jest.spyOn(console, level).mockImplementation();
  jest.clearAllMocks();
  await signIn('T1');
  new TestServer().replyWith(({path}: SentRequest) =>
    json(path.startsWith('/files') ? {data: FILES, total: FILES.length, pageSize: 20} : {data: []}),
  );
  const Stores = [ColorThemeProvider, AuthProvider, ChatProvider, NavigationProvider, CustomerProvider];
  const page = (
    <>
      <Peek />
      <MobileChatMenu navigation={navigation} />
    </>
  );
  render(Stores.reduceRight((inner, Store) => <Store>{inner}</Store>, page));
  await act(async () => {
    for (let turn = 0; turn < 30; turn += 1) await new Promise(resolve => setImmediate(resolve));
  });
});

it('says what a chat has not brought yet', () => {
  act(() => openChat(14, []));
  for (const text of ['暂无潜客列表', '暂无 AI 分析', '暂未生成文件'])
    expect(screen.getByText(text)).toBeTruthy();
});

it('lists each result of the open chat once and leads to it', () => {
  const report = {...found(901, list, company), report_key: 'u1/12/a.md'};
  act(() => openChat(12, [report, found(902, list, company)]));
  expect(screen.queryByText('别的.md')).toBeNull();

  fireEvent.press(screen.getByText('德国采购商'));
  expect(navigation.navigate).toHaveBeenLastCalledWith('CustomerTab', {screen: 'CustomerChatCardList'});
  fireEvent.press(screen.getByText(/^ACME/));
  expect(navigation.navigate).toHaveBeenLastCalledWith('CustomerTab', {
    screen: 'CustomerCompanyDetailInChat',
  });
  fireEvent.press(screen.getByText('文件 2'));
  expect(navigation.navigate).toHaveBeenLastCalledWith('FileDetail');

  const previews: object[] = [];
  const stop = onCrossPlatformEvent('chat:reportPreviewOpen', preview => previews.push(preview));
  fireEvent.press(screen.getByText('报告.md'));
  fireEvent.press(screen.getByText('旧.md'));
  stop();
  // The preview belongs to the chat below.
  expect(navigation.goBack).toHaveBeenCalledTimes(2);
  expect(previews).toEqual([
    {chatId: 12, mid: 901, reportKey: 'u1/12/a.md', reportName: '报告.md', isAsked: true},
    {chatId: 12, reportKey: 'u1/12/old.md', reportName: '旧.md', isAsked: true},
  ]);
});
