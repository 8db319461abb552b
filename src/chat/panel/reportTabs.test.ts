import AsyncStorage from '@react-native-async-storage/async-storage';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {createFixedSource} from '@/state/chat/messages/messageSource';
import {applyStreamEvent, type ChatStreamEvent} from '@/state/chat/streams/applyStreamEvent';
import {createChatPanel} from './chatPanel';

let chatId = 30;
let close: () => void;

function openChat() {
  // The panel beside the chat that was left last is remembered.
  chatId += 1;
  const source = createFixedSource([]);
  const panel = createChatPanel({
    chatId,
    chatCardId: undefined,
    source,
    companies: [],
    isCompanyGone: async () => false,
    isTicking: () => false,
    opensByItself: true,
  });
  let leave = panel.enter(chatId);
  const stops = [panel.listen(), source.subscribe(panel.followReports), () => leave()];
  close = () => stops.forEach(stop => stop());

  const hear = (mid: number, ...events: ChatStreamEvent[]) => {
    for (const event of events)
      source.update(all => applyStreamEvent(all, {mid, ...event}, {chatId, currentMid: mid}));
  };
  const press = (mid: number, reportKey?: string) =>
    emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId, mid, reportKey, isAsked: true});
  const write = (mid: number, name: string) =>
    hear(mid, {type: 'f', v: '好的'}, {type: 't', v: '写报告'}, {type: 'rc', v: `# ${name}`});
  return {
    press,
    write,
    /** Its tab opens by itself, once for each answer. */
    begin(mid: number, name: string) {
      write(mid, name);
      emitCrossPlatformEvent('chat:reportPreviewOpen', {chatId, mid});
    },
    finish: (mid: number, name: string) =>
      hear(mid, {type: 'rc_done', report_key: `u1/${name}.md`, report_name: `${name}.md`}),
    end: (mid: number) => hear(mid, {done: true}),
    async leaveAndComeBack(meanwhile?: () => void) {
      leave();
      panel.enter(1)();
      meanwhile?.();
      leave = panel.enter(chatId);
      await jest.advanceTimersByTimeAsync(1000);
    },
    tabs: () =>
      panel.store
        .getState()
        .tabs.map(tab => `${tab.label}: ${(tab.kind === 'report' && tab.reportKey) || 'no file'}`),
    front() {
      const {tabs, activeKey} = panel.store.getState();
      return tabs.filter(({key}) => key === activeKey).map(({label}) => label);
    },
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

it('keeps a report in its tab when its answer writes another, and gives that one its own', async () => {
  const chat = openChat();
  await jest.advanceTimersByTimeAsync(0);
  chat.begin(1, 'Acme');
  chat.finish(1, 'Acme');
  chat.begin(1, 'Nordwind');
  expect(chat.tabs()).toEqual(['Acme: u1/Acme.md']);
  chat.press(1);
  expect(chat.tabs()).toEqual(['Acme: u1/Acme.md', 'Nordwind: no file']);
  expect(chat.front()).toEqual(['Nordwind']);
  chat.finish(1, 'Nordwind');
  chat.end(1);
  const both = ['Acme: u1/Acme.md', 'Nordwind: u1/Nordwind.md'];
  expect(chat.tabs()).toEqual(both);
  await chat.leaveAndComeBack();
  expect(chat.tabs()).toEqual(both);
});

it('stores the file that each tab shows, and not the one that its answer has written last', async () => {
  const chat = openChat();
  await jest.advanceTimersByTimeAsync(0);
  chat.begin(1, 'Acme');
  chat.finish(1, 'Acme');
  chat.press(1, 'u1/Acme.md');
  chat.begin(1, 'Nordwind');
  chat.finish(1, 'Nordwind');
  chat.end(1);
  chat.press(1, 'u1/Nordwind.md');
  await chat.leaveAndComeBack();
  expect(chat.tabs()).toEqual(['Acme: u1/Acme.md', 'Nordwind: u1/Nordwind.md']);
});

it('shows a report that was stopped as one without a file, and not the one before it', () => {
  const chat = openChat();
  chat.begin(1, 'Acme');
  chat.finish(1, 'Acme');
  chat.begin(1, 'Nordwind');
  chat.end(1);
  chat.press(1);
  expect(chat.tabs()).toEqual(['Acme: u1/Acme.md', 'Nordwind: no file']);
  chat.press(1, 'u1/Acme.md');
  expect(chat.front()).toEqual(['Acme']);
});

it.each([
  ['is done', true],
  ['is being written', false],
])('keeps a report in its tab for whoever comes back once the next one %s', async (_when, isDone) => {
  const chat = openChat();
  await jest.advanceTimersByTimeAsync(0);
  chat.begin(1, 'Acme');
  await chat.leaveAndComeBack(() => {
    chat.finish(1, 'Acme');
    chat.write(1, 'Nordwind');
    if (isDone) chat.finish(1, 'Nordwind');
  });
  // The text that named it is gone from the answer.
  expect(chat.tabs()).toEqual(['Acme.md: u1/Acme.md']);
  // The next one is left to its card, and has a tab of its own.
  chat.press(1, isDone ? 'u1/Nordwind.md' : undefined);
  expect(chat.tabs()).toEqual(['Acme.md: u1/Acme.md', `Nordwind: ${isDone ? 'u1/Nordwind.md' : 'no file'}`]);
});
