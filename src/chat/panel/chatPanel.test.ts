import AsyncStorage from '@react-native-async-storage/async-storage';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {loadChatCardSidebarCache, saveChatCardSidebarCache} from '@/state/chat/chatCardSidebarCache';
import {createFixedSource} from '@/state/chat/messages/messageSource';
import type {ProspectCompany} from '@/state/customers/types';
import {createChatPanel, type PanelSurroundings} from './chatPanel';

const companies = [{id: 7, display_name: 'Alpha'}] as ProspectCompany[];
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const showAlpha = () => emitCrossPlatformEvent('chat:companyBasicDetailOpen', {companyId: 7});

let close: () => void;
let isTicking = false;

function openWindow(chatId: number, chatCardId?: number) {
  const around: PanelSurroundings = {
    chatId,
    chatCardId,
    source: createFixedSource([]),
    companies,
    isCompanyGone: async id => id === 8,
    isTicking: () => isTicking,
    opensByItself: true,
  };
  const panel = createChatPanel(around);
  const stopListening = panel.listen();
  let leave = panel.enter(chatId);
  close = () => [leave, stopListening].forEach(end => end());
  return {
    ...panel,
    switchTo(nextId: number, nextCardId?: number, isCreating = false) {
      leave();
      panel.follow({...around, chatId: nextId, chatCardId: nextCardId});
      leave = panel.enter(nextId, isCreating);
    },
    giveCard: (id: number) => panel.follow({...around, chatCardId: id}),
    labels: () => panel.store.getState().tabs.map(({label}) => label),
    isOpen: () => panel.store.getState().isOpen,
  };
}

beforeEach(async () => {
  await AsyncStorage.clear();
  jest.useFakeTimers({doNotFake: ['nextTick', 'queueMicrotask']});
});
afterEach(() => {
  close();
  jest.useRealTimers();
});

it('opens for a list that its chat gets later', async () => {
  const panel = openWindow(1);
  await wait(2000);
  panel.giveCard(17);
  await wait(499);
  expect(panel.isOpen()).toBe(false);
  await wait(1);
  expect(panel.labels()).toEqual(['潜客列表']);
});

it('leaves the tab in front that is being read when its list is complete', async () => {
  const panel = openWindow(16, 17);
  await wait(1000);
  showAlpha();
  const list = {chatId: 16, chatCardId: 17};
  emitCrossPlatformEvent('chat:chatCardSidebarOpen', list);
  expect(panel.store.getState().activeKey).toBe('company-7');
  emitCrossPlatformEvent('chat:chatCardSidebarOpen', {...list, isAsked: true});
  expect(panel.store.getState().activeKey).toBe('chat-card-17');
});

it('leaves the list in front whose companies are being ticked when an answer brings another', async () => {
  const panel = openWindow(21, 17);
  await wait(1000);
  isTicking = true;
  emitCrossPlatformEvent('chat:chatCardSidebarOpen', {chatId: 21, chatCardId: 18, chatCardName: '巴西'});
  emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId: 21, mid: 5, reportName: '报告'});
  expect(panel.labels()).toEqual(['潜客列表', '巴西', '报告']);
  expect(panel.store.getState().activeKey).toBe('chat-card-17');
  isTicking = false;
  emitCrossPlatformEvent('chat:chatCardSidebarOpen', {chatId: 21, chatCardId: 19});
  expect(panel.store.getState().activeKey).toBe('chat-card-19');
});

it('stays closed for a user who closed it before it was due', async () => {
  const panel = openWindow(2, 17);
  await wait(100);
  showAlpha();
  panel.store.getState().closePanel();
  await wait(2000);
  expect(panel.isOpen()).toBe(false);
});

it('waits for a pointer that is on the buttons it would move', async () => {
  const panel = openWindow(18, 17);
  await wait(400);
  panel.setAiming(true);
  await wait(2000);
  expect(panel.isOpen()).toBe(false);
  panel.setAiming(false);
  await wait(500);
  expect(panel.isOpen()).toBe(true);
});

it('does not open early in the next chat on account of the last one', async () => {
  const panel = openWindow(3, 17);
  await wait(400);
  panel.switchTo(4, 18);
  await wait(400);
  expect(panel.isOpen()).toBe(false);
});

it('stores nothing for a chat that is not created yet', async () => {
  const panel = openWindow(-1);
  showAlpha();
  await wait(1000);
  panel.switchTo(5);
  expect(await loadChatCardSidebarCache(-1)).toBeNull();
});

it('stores the tabs of a chat that is left at once', async () => {
  const panel = openWindow(6);
  await wait(0);
  showAlpha();
  panel.switchTo(7);
  expect(panel.labels()).toEqual([]);
  await wait(0);
  panel.switchTo(6);
  await wait(1000);
  expect([panel.labels(), panel.isOpen()]).toEqual([['Alpha'], false]);
});

it('comes along to the chat that a question about it leads to', async () => {
  const panel = openWindow(8);
  showAlpha();
  panel.comeAlongTo(9);
  panel.switchTo(9);
  await wait(300);
  expect(panel.isOpen()).toBe(true);
  expect((await loadChatCardSidebarCache(9))?.activeKey).toBe('company-7');
});

it('stays while a first question creates its chat, but not for whoever goes on to another one', () => {
  const panel = openWindow(-1);
  showAlpha();
  panel.switchTo(14, undefined, true);
  expect([panel.labels(), panel.isOpen()]).toEqual([['Alpha'], true]);
  panel.switchTo(15, undefined, true);
  expect([panel.labels(), panel.isOpen()]).toEqual([[], false]);
});

it('restores a report once, and nothing that is gone or unknown', async () => {
  const tabs = [
    {key: 'message-report-5', label: '德国市场', messageId: '5', reportKey: 'u1/de.md'},
    {key: 'report-key-u1--de.md', label: 'de.md', reportKey: 'u1/de.md'},
    {key: 'company-8', label: 'Gone', companyBasicId: 8},
    {key: 'chat-file-3', label: '文件 3', fileId: '3'},
    {key: 'company-7-chat-2', label: '阀门', companyBasicId: 7, linkedChatId: '2'},
  ];
  await saveChatCardSidebarCache(10, {tabs, activeKey: 'company-8', sidebarOpen: true});
  const panel = openWindow(10);
  await wait(1000);
  expect(panel.labels()).toEqual(['德国市场', '阀门']);
  expect(panel.store.getState()).toMatchObject({activeKey: 'report-key-u1--de.md', isOpen: false});
});

it.each([
  ['the tab in front that was read last', 11, 17, 'company-7'],
  ['a list in front that is new since', 17, 18, 'chat-card-18'],
])('opens again with %s', async (_what, chatId, chatCardId, activeKey) => {
  const tabs = [
    {key: 'chat-card-17', label: '潜客列表', chatCardId: 17},
    {key: 'company-7', label: 'Alpha', companyBasicId: 7},
  ];
  await saveChatCardSidebarCache(chatId, {tabs, activeKey: 'company-7', sidebarOpen: true});
  const panel = openWindow(chatId, chatCardId);
  await wait(1000);
  expect(panel.store.getState()).toMatchObject({activeKey, isOpen: true});
});

it('stands as it was left for whoever comes back from another page', async () => {
  openWindow(12, 17);
  await wait(1000);
  showAlpha();
  close();
  const opened = openWindow(12, 17);
  expect([opened.labels(), opened.isOpen()]).toEqual([['潜客列表', 'Alpha'], true]);
  opened.store.getState().closePanel();
  close();
  const closed = openWindow(12, 17);
  await wait(1000);
  expect(closed.isOpen()).toBe(false);
  closed.switchTo(13, 18);
  expect(closed.labels()).toEqual([]);
});
