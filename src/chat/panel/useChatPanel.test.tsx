import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {useState, type ReactElement} from 'react';
import {Text} from 'react-native';
import {useStore} from 'zustand';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {AuthProvider} from '@/core/session/AuthProvider';
import {ListTabContent} from '@/customers/panel/ListTabContent';
import {saveChatCardSidebarCache} from '@/state/chat/chatCardSidebarCache';
import {ChatProvider} from '@/state/chat/ChatProvider';
import {createFixedSource} from '@/state/chat/messages/messageSource';
import type {ChatMessage} from '@/state/chat/types';
import {CustomerProvider, useCustomerContext} from '@/state/customers/CustomerProvider';
import {NavigationProvider} from '@/state/workspace/NavigationProvider';
import {muteConsole} from '@/testing/muteConsole';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {useChatPanel} from './useChatPanel';

const Stores = [ColorThemeProvider, AuthProvider, ChatProvider, NavigationProvider, CustomerProvider];
const inStores = (content: ReactElement) =>
  Stores.reduceRight((inner, Store) => <Store>{inner}</Store>, content);

/** The list of chat 5 in its panel, and the name of the tab in front. */
function ListInPanel() {
  const [source] = useState(() => createFixedSource([]));
  const {store} = useChatPanel({chatId: 5, source, opensByItself: true});
  const setCompanies = useCustomerContext(customers => customers.setCompanies);
  const front = useStore(store, ({tabs, activeKey}) => tabs.find(({key}) => key === activeKey)?.label);
  return (
    <>
      <ListTabContent
        chatId={5}
        chatCardId={31}
        listName="潜客列表"
        isSending={false}
        onOpenTab={() => undefined}
        onOpenChatComposer={() => undefined}
      />
      <Text>{`前：${front}`}</Text>
      <Text onPress={() => setCompanies(companies => companies.filter(({id}) => id !== 3))}>公司3没了</Text>
    </>
  );
}

it('shows the report that was asked for about ticked companies, and leaves those alone that are ticked next', async () => {
  muteConsole();
  await signIn('T1');
  const companies = [1, 2, 3].map(id => ({
    id,
    user_id: 'u1',
    display_name: `公司${id}`,
    chat_card_ids: [31],
  }));
  new TestServer().replyWith(({path}: SentRequest) => {
    if (path.startsWith('/user-info')) return json({user_id: 'u1'});
    return json(path.startsWith('/prospect/companies') ? {data: companies, total: 3} : {data: [], items: []});
  });
  render(inStores(<ListInPanel />));

  const bring = (mid: number, reportName: string) =>
    act(() => emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId: 5, mid, reportName}));
  act(() => emitCrossPlatformEvent('chat:chatCardSidebarOpen', {chatId: 5, chatCardId: 31, isAsked: true}));
  fireEvent.press(await screen.findByText('批量操作'));
  for (const name of ['公司1', '公司3']) fireEvent.press(screen.getByRole('checkbox', {name}));
  bring(1, '早先的报告');
  expect(screen.getByText('前：潜客列表')).toBeTruthy();

  fireEvent.press(screen.getAllByText('追问')[0]!);
  fireEvent.press(screen.getByText('公司3没了'));
  bring(2, '公司1 背调');
  expect(screen.getByText('前：公司1 背调')).toBeTruthy();

  fireEvent.press(screen.getByRole('checkbox', {name: '公司2'}));
  bring(3, '另一份报告');
  expect(screen.getByText('前：公司1 背调')).toBeTruthy();
});

it("leaves a report in its tab when the chat's first list comes behind the tabs, and tells nobody", async () => {
  muteConsole();
  const tab = {key: 'message-report-1', label: 'Acme', messageId: '1', filesBefore: []};
  await saveChatCardSidebarCache(6, {tabs: [tab], activeKey: tab.key, sidebarOpen: true});
  let messages: ChatMessage[] = [];
  const source = {...createFixedSource([]), get: () => messages};
  function Tabs() {
    const {store} = useChatPanel({chatId: 6, source, opensByItself: true});
    const tabs = useStore(store, panel => panel.tabs);
    return <Text>{tabs.map(one => `${one.label}: ${one.kind === 'report' && one.reportKey}`).join()}</Text>;
  }
  const {rerender} = render(inStores(<Tabs />));
  await screen.findByText('Acme: undefined');

  const actions = ['acme', 'nordwind'].map(key => JSON.stringify({type: 'report', index: 0, key}));
  messages = [{id: 1, type: 'SYSTEM', report_key: 'nordwind', actions}];
  rerender(inStores(<Tabs />));
  expect(screen.getByText('Acme: acme')).toBeTruthy();
});

it('gives a report its own file when he comes back from another page, though its answer has written the next', async () => {
  muteConsole();
  const files = (...keys: string[]) => keys.map(key => JSON.stringify({type: 'report', index: 0, key}));
  const source = createFixedSource([{id: 1, type: 'SYSTEM', report_generating: true, actions: files('')}]);
  function Tabs() {
    const {store} = useChatPanel({chatId: 7, source, opensByItself: true});
    const tabs = useStore(store, panel => panel.tabs);
    return <Text>{tabs.map(tab => tab.kind === 'report' && tab.reportKey).join()}</Text>;
  }
  const {unmount} = render(inStores(<Tabs />));
  await act(async () => undefined);
  act(() => emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId: 7, mid: 1}));
  unmount();
  source.update(() => [{id: 1, type: 'SYSTEM', report_key: 'nordwind', actions: files('acme', 'nordwind')}]);
  render(inStores(<Tabs />));
  expect(screen.getByText('acme')).toBeTruthy();
});
