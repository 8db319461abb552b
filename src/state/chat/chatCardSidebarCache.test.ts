import AsyncStorage from '@react-native-async-storage/async-storage';
import {
  buildCacheFromSidebarState,
  loadChatCardSidebarCache,
  removeChatCardSidebarCache,
  saveChatCardSidebarCache,
  snapshotFromTab,
  type SidebarContext,
} from './chatCardSidebarCache';

const context = {
  companies: [
    {
      id: 7,
      chats: [{files: [{id: 31, key: ''}]}, {files: null}, {files: [{id: 31, key: 'u1/12/a.md'}]}],
    },
  ],
  displayMessages: [{id: 901, report_key: 'u1/12/b.md'}],
} as unknown as SidebarContext;

it.each([
  ['chat-card-12', {chatCardId: 12}],
  ['chat-card-12a', {}],
  ['company-7', {companyBasicId: 7}],
  ['company-7-chat-neu-1', {companyBasicId: 7, linkedChatId: 'neu-1'}],
  ['company-7-report-31', {companyBasicId: 7, fileId: '31', reportKey: 'u1/12/a.md'}],
  ['company-8-report-31', {companyBasicId: 8, fileId: '31'}],
  ['message-report-901', {messageId: '901', reportKey: 'u1/12/b.md'}],
  ['message-report-902', {messageId: '902'}],
  ['message-report-', {}],
  ['report-key-u1--12--a.md', {reportKey: 'u1/12/a.md'}],
  ['chat-file-5', {fileId: '5'}],
])('keeps of the tab %s what brings it back', (key, more) => {
  const tab = {key, label: 'L', activeTextColor: '#7FCEFF'};
  expect(snapshotFromTab(tab, context)).toEqual({...tab, ...more});
});

it('keeps the file of a report under its own name, which the key of the tab may not tell', () => {
  const tab = {key: 'report-key-u1--12--a--b.md', label: 'L', reportKey: 'u1/12/a--b.md'};
  expect(snapshotFromTab(tab, context)).toEqual(tab);
});

it('keeps the panel of each chat, and goes on without a store', async () => {
  const state = buildCacheFromSidebarState([{key: 'company-7', label: 'ACME'}], 'company-7', true, context);
  await saveChatCardSidebarCache(12, state);
  expect(await loadChatCardSidebarCache(12)).toMatchObject(JSON.parse(JSON.stringify(state)));
  expect(await loadChatCardSidebarCache(13)).toBeNull();
  await removeChatCardSidebarCache(12);
  expect(await loadChatCardSidebarCache(12)).toBeNull();

  const logged = jest.spyOn(console, 'error').mockImplementation();
  jest.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('disk'));
  expect(await loadChatCardSidebarCache(14)).toBeNull();
  expect(logged).toHaveBeenCalled();
});
