import {onCrossPlatformEvent} from '@/core/eventBus';
import {setGlobalToastAdapter} from '@/core/toast';
import {noteShown, tellMoment} from '@/state/freshness/freshness';
import {addToComposer, composerDraftOf} from '@/state/chat/composerDrafts';
import {announceStreamEvent} from '@/state/chat/streams/announceStreamEvent';
import {json, TestServer, type SentRequest} from '@/testing/testServer';
import {createTestWorkspace, pageOf, sessionOf, settle, type TestWorkspace} from '@/testing/testWorkspace';
import type {FileItem} from './types';

type Answers = Record<string, (request: SentRequest) => Response | Promise<Response>>;

const many = (count: number, prefix = '') =>
  Array.from({length: count}, (_, index) => ({
    id: index + 1,
    name: `${prefix}${index + 1}`,
    chat_id: index + 1,
  }));

let server: TestServer;
let workspace: TestWorkspace;
let answers: Answers;
const toast = jest.fn();
const held = () => workspace.store.getState();
const ids = () => held().conversations.map(({id}) => id);
const picture = (path: string) => () => json({id: 1, user_id: 'a', nickname: '林', avatar: path});
const asked = (prefix: string) =>
  server.requests.filter(({path}) => path.startsWith(prefix)).map(({path}) => path);

function answerRequest(request: SentRequest) {
  const found = Object.entries(answers).find(([prefix]) => request.path.startsWith(prefix));
  return found ? found[1](request) : json({});
}

beforeEach(() => {
  for (const level of ['log', 'warn', 'error'] as const) {
    jest.spyOn(console, level).mockImplementation(() => undefined);
  }
  toast.mockClear();
  setGlobalToastAdapter({show: toast});
  answers = {
    '/user-info/': ({path}) => json({id: 1, user_id: path.split('/').at(-1), nickname: '林', avatar: ''}),
    '/platform/admin': () => json({data: {is_platform_admin: false, can_view: false}}),
    '/chats?': request => pageOf(many(120), request),
    '/files?': request => pageOf(many(45), request),
    '/app-version': () =>
      json({
        data: {
          items: [
            {id: 3, version: '1.5.24'},
            {id: 9, version: '99.0'},
          ],
        },
      }),
    '/notification': () => json({notification: {id: 4, is_read: false}}),
  };
  server = new TestServer();
  server.replyWith(answerRequest);
  workspace = createTestWorkspace();
});

describe('while only the gateway answers', () => {
  const gateway = () => json({}, 503);
  beforeEach(() => jest.useFakeTimers({doNotFake: ['nextTick', 'queueMicrotask', 'setImmediate']}));
  afterEach(() => jest.useRealTimers());

  it('asks for the account until it comes, with growing pauses and one word to the user', async () => {
    server.replyWith(gateway);
    await workspace.setSession(sessionOf('a'));
    await jest.advanceTimersByTimeAsync(30_000);
    expect(asked('/user-info')).toHaveLength(5);
    server.replyWith(answerRequest);
    await jest.advanceTimersByTimeAsync(2000);
    await settle();
    expect(held()).toMatchObject({userInfo: {user_id: 'a'}, notification: {id: 4}, hasNewVersion: true});
    expect([held().conversations.length, held().files.length]).toEqual([121, 45]);
    expect(toast).toHaveBeenCalledTimes(1);
  });

  it('asks no more once the session is over', async () => {
    server.replyWith(gateway);
    await workspace.setSession(sessionOf('a'));
    await settle();
    await workspace.setSession(null);
    server.requests = [];
    await jest.advanceTimersByTimeAsync(60_000);
    expect(server.requests).toEqual([]);
  });

  it('keeps the rights and the favourites that are held', async () => {
    answers['/platform/admin'] = () => json({data: {is_platform_admin: true, can_view: true}});
    await workspace.setSession(sessionOf('a'));
    await settle();
    held().setFavoriteChatGroups([{id: 1, name: '阀门', meta: {chat_id: 2}}]);
    answers['/platform/admin'] = gateway;
    answers['/favorite/group'] = gateway;
    await held().refreshUserInfo();
    held().setIsFavoriteMode(true);
    await settle();
    expect(held()).toMatchObject({isAdmin: true, favoriteChatGroups: [{id: 1}]});
  });
});

it("learns of a chat's first prospect list, and asks no more for the next", async () => {
  answers['/chats/2'] = () => json({data: {id: 2, name: '2', chat_card_id: 17}});
  const stop = workspace.listen();
  await workspace.setSession(sessionOf('a'));
  await settle();
  held().handlerSelectConversationById(2);
  for (let card = 1; card <= 2; card++) {
    announceStreamEvent({type: 'chat_card', mid: 5, v: {id: 17}}, {chatId: 2}, []);
    await settle();
  }
  stop();
  expect([held().selectedConversation?.chat_card_id, held().conversations[2]?.chat_card_id]).toEqual([
    17, 17,
  ]);
  expect(asked('/chats/2')).toHaveLength(1);
});

it('asks for little after a return, and nothing is drawn anew when nothing has changed', async () => {
  const stops = [workspace.listen(), noteShown('chatList'), noteShown('files')];
  await workspace.setSession(sessionOf('a'));
  await settle();
  server.requests = [];
  const changed = new Set<string>();
  stops.push(
    workspace.store.subscribe((state, before) => {
      for (const [name, value] of Object.entries(state))
        if (value !== before[name as keyof typeof before]) changed.add(name);
    }),
  );
  tellMoment('returned', {awayMs: 120_000});
  await settle();
  stops.forEach(stop => stop());
  expect(server.requests.map(({path}) => path.split('?')[0]).sort()).toEqual([
    '/chats',
    '/files',
    '/user-info/a',
  ]);
  expect([...changed]).toEqual([]);
});

describe('a sign-in', () => {
  it('reads both lists to their end and the rest of the account', async () => {
    await workspace.setSession(sessionOf('a'));
    expect(held().selectedConversationId).toBe(-1);
    await settle();

    expect(asked('/chats')).toEqual([1, 2, 3].map(page => `/chats?page=${page}&pageSize=50`));
    expect(asked('/files')).toEqual(
      [1, 2, 3].map(page => `/files?page=${page}&pageSize=20&favorite_only=false`),
    );
    expect(held().conversations).toHaveLength(121);
    expect(held().conversations[0]).toMatchObject({id: -1, name: '新对话'});
    expect(held().files).toHaveLength(45);
    expect(held().userInfo?.user_id).toBe('a');
    expect(held().versionList.map(({id}) => id)).toEqual([9, 3]);
    expect(held().hasNewVersion).toBe(true);
    expect(held().notification?.id).toBe(4);
  });

  it('of another user shows nothing of the former one, however late his answers come', async () => {
    await workspace.setSession(sessionOf('a'));
    await settle();
    held().setSpecificUserId('甲');

    const late = Promise.withResolvers<Response>();
    answers['/chats?'] = () => late.promise;
    void held().refreshConversations(false);
    await settle();

    await workspace.setSession(null);
    answers['/chats?'] = request => pageOf(many(2, 'B'), request);
    answers['/files?'] = () => json({error: '出错了'}, 500);
    await workspace.setSession(sessionOf('b'));
    expect(held()).toMatchObject({conversations: [], files: [], userInfo: null, specificUserId: ''});
    await settle();
    server.requests = [];
    late.resolve(json({data: many(50, 'A'), total: 120, pageSize: 50}));
    await settle();

    expect(server.requests).toEqual([]);
    expect(held().conversations.map(({name}) => name)).toEqual(['新对话', 'B1', 'B2']);
    expect(held().files).toEqual([]);
  });

  it('asks for at most three times the pages, administrator or not', async () => {
    answers['/platform/admin'] = () => json({data: {is_platform_admin: true, can_view: true}});
    answers['/chats?'] = request => pageOf(many(500), request);
    answers['/files?'] = request => pageOf(many(200), request);
    await workspace.setSession(sessionOf('a'));
    for (let turn = 0; turn < 10; turn += 1) await settle();

    expect(asked('/chats?').length + asked('/files?').length).toBeLessThanOrEqual(3 * (10 + 10));
    expect(asked('/files?').at(-1)).toBe(
      `/files?page=10&pageSize=20&favorite_only=false&date=${held().adminDate}`,
    );
  });
});

it('reads the account after a start without a network once that returns', async () => {
  jest.useFakeTimers({doNotFake: ['setImmediate']});
  server.replyWith(() => Promise.reject(new Error('offline')));
  await workspace.setSession(sessionOf('a'));
  await settle();
  expect(held().userInfo).toBeNull();

  server.replyWith(answerRequest);
  await jest.advanceTimersByTimeAsync(3000);
  await settle();
  jest.useRealTimers();
  expect(held().userInfo?.user_id).toBe('a');
  expect(ids()).toHaveLength(121);
  expect(held().files).toHaveLength(45);
});

it('tells the customer book whose data an administrator looks at', async () => {
  const filters = jest.fn();
  const stop = onCrossPlatformEvent('customer:adminFiltersChanged', filters);
  answers['/platform/admin'] = () => json({data: {is_platform_admin: true, can_view: true}});
  await workspace.setSession(sessionOf('a'));
  await settle();
  held().setSpecificUserId('u7');
  await workspace.setSession(null);
  stop();

  expect(filters.mock.calls).toEqual([[null], [{date: held().adminDate}], [{specific_user_id: 'u7'}]]);
  expect(held()).toMatchObject({isAdmin: false, selectedOrgMemberUserId: null});
});

it('shows the platform’s staff today’s work, however long the phone’s app has been open', async () => {
  jest.useFakeTimers({doNotFake: ['setImmediate'], now: new Date(2026, 2, 31, 23)});
  workspace = createTestWorkspace();
  const stop = workspace.listen();
  answers['/platform/admin'] = () => json({data: {is_platform_admin: true, can_view: true}});
  await workspace.setSession(sessionOf('a'));
  await settle();
  server.requests = [];

  jest.setSystemTime(new Date(2026, 3, 1, 8));
  tellMoment('returned', {awayMs: 1000});
  await settle();
  stop();
  jest.useRealTimers();
  expect(asked('/chats?')[0]).toContain('date=2026-04-01');
});

describe('the user record', () => {
  it.each([
    ...[401, 403, 404].map(status => [`status ${status}`, () => json({}, status), 1]),
    ...[400, 408, 422, 429, 500, 502].map(status => [`status ${status}`, () => json({}, status), 0]),
    ['no answer', () => Promise.reject(new Error('offline')), 0],
    ['no record', () => json([]), 0],
    ["a firewall's page", () => new Response('<html>', {status: 403}), 0],
  ] as [string, () => Response, number][])('%s ends the session %#', async (_case, answer, ended) => {
    const text = ended ? '登录状态异常，请重新登录。' : '网络错误，请稍后重试';
    answers['/user-info/'] = answer;
    await workspace.setSession(sessionOf('a'));
    await settle();
    expect(workspace.clearSession).toHaveBeenCalledTimes(ended);
    expect(toast).toHaveBeenCalledWith(text, 'error', 3000);
  });

  it('names the reason for which nearly every session ends', async () => {
    answers['/user-info/'] = () => json({}, 401);
    await workspace.setSession({...sessionOf('a'), expiresAt: new Date()});
    await settle();
    expect(toast).toHaveBeenCalledWith('登录已过期，请重新登录', 'error', 3000);
  });

  it.each([
    ['ends a session that the chats were refused with, once', 401, 1],
    ['keeps one that it still holds for', 200, 0],
  ])('%s', async (_rule, status, ended) => {
    await workspace.setSession(sessionOf('a'));
    await settle();
    const stop = workspace.listen();
    answers['/chats?'] = () => json({}, 401);
    answers['/user-info/'] = () => json({id: 1, user_id: 'a', nickname: '林', avatar: ''}, status);
    await Promise.all([held().refreshConversations(false), held().refreshConversations(false)]);
    await settle();
    stop();
    expect(workspace.clearSession).toHaveBeenCalledTimes(ended);
    expect(ids()).toHaveLength(121);
  });

  it.each([
    ['names him', {}, {nickname: '林'}],
    ['does not ask him to join a team', {org_status: 'pending'}, null],
  ])('of the last start %s while nobody answers', async (_what, more, shown) => {
    const user = {id: 1, user_id: 'a', nickname: '林', phone: '138', first_accessed: true, ...more};
    answers['/user-info/'] = () => json(user);
    await workspace.setSession(sessionOf('a'));
    await settle();
    workspace = createTestWorkspace();
    server.replyWith(() => Promise.reject(new TypeError('Failed to fetch')));
    await workspace.setSession(sessionOf('a'));
    await settle();
    expect(held().userInfo).toEqual(shown && expect.objectContaining(shown));
  });

  it('does not bring an old name back with a late answer', async () => {
    await workspace.setSession(sessionOf('a'));
    await settle();
    const late = Promise.withResolvers<Response>();
    answers['/user-info/'] = () => late.promise;
    const slow = held().refreshUserInfo();
    await settle();
    answers['/user-info/'] = () => json({id: 1, user_id: 'a', nickname: '林小舟', avatar: ''});
    await held().refreshUserInfo();
    late.resolve(json({id: 1, user_id: 'a', nickname: '林', avatar: ''}));
    expect(await slow).toMatchObject({nickname: '林小舟'});
    expect(held().userInfo?.nickname).toBe('林小舟');
  });

  it('brings the picture of a new path, and again after a sign-out of the same user', async () => {
    answers['/storage/'] = () => new Response(new Uint8Array([1, 2, 3, 4]));
    answers['/user-info/'] = picture('users/a/1.PNG');
    await workspace.setSession(sessionOf('a'));
    await settle();
    expect(held().avatarBlobUrl).toBe('data:image/png;base64,AQIDBA==');

    // A refresh without the picture must not make the next one think that it is there.
    answers['/user-info/'] = picture('users/a/2.webp');
    await held().refreshUserInfo(false);
    await held().refreshUserInfo();
    expect(held().avatarBlobUrl).toBe('data:image/webp;base64,AQIDBA==');

    held().clearAvatarBlobUrl();
    await held().refreshUserInfo();
    expect(held().avatarBlobUrl).toBe('data:image/webp;base64,AQIDBA==');
    expect(asked('/storage/')).toHaveLength(3);

    // One that cannot be turned into an address leaves the old one.
    answers['/user-info/'] = picture('users/a/3.gif');
    jest.spyOn(globalThis, 'btoa').mockImplementationOnce(() => {
      throw new RangeError('Out of memory');
    });
    await held().refreshUserInfo();
    expect(held()).toMatchObject({avatarBlobUrl: 'data:image/webp;base64,AQIDBA==', userInfoLoading: false});

    answers['/user-info/'] = picture('');
    await held().refreshUserInfo();
    expect(held().avatarBlobUrl).toBeNull();
  });
});

describe('the chats', () => {
  beforeEach(async () => {
    answers['/chats?'] = request => pageOf(many(3), request);
    await workspace.setSession(sessionOf('a'));
    await settle();
    server.requests = [];
  });
  it('stay on screen when a reload gets no answer', async () => {
    answers['/chats?'] = () => Promise.reject(new Error('offline'));
    answers['/files?'] = () => json({error: '出错了'}, 500);
    await Promise.all([held().refreshConversations(false), held().refreshFiles()]);
    expect(ids()).toEqual([-1, 1, 2, 3]);
    expect(held().files).toHaveLength(45);
    expect(held()).toMatchObject({chatListLoading: false, fileLoading: false});
  });

  it('lose only the row that cannot be read', async () => {
    answers['/chats?'] = () => json({data: [null, {id: 2, name: 7, created_at: {}}], total: 2, pageSize: 50});
    await held().refreshConversations(false);
    expect(held().conversations.slice(1)).toEqual([{id: 2, name: '7'}]);
    expect(held().chatListLoading).toBe(false);
  });

  it.each([
    [200, true, '删除会话成功', 'success'],
    [500, false, '删除会话失败', 'error'],
  ])('are deleted at once; answer %i is told', async (status, isDeleted, text, kind) => {
    answers['/chats/2'] = () => json({}, status);
    const deletion = held().deleteConversation('2');
    expect(ids()).toEqual([-1, 1, 3]);
    expect(await deletion).toBe(isDeleted);
    expect(toast).toHaveBeenCalledWith(text, kind, 3000);
    expect(ids()).toEqual(isDeleted ? [-1, 1, 3] : [-1, 1, 2, 3]);
  });

  it('take the draft of one along that was deleted elsewhere, and of no other', async () => {
    for (const id of [1, 2, 3]) addToComposer(id, {text: `${id}`});
    answers['/chats?'] = request => pageOf(many(1), request);
    answers['/chats/2'] = () => json({}, 404);
    answers['/chats/3'] = () => json({data: {id: 3, name: '3'}});
    await held().refreshConversations(false);
    await settle();
    expect([1, 2, 3].map(id => composerDraftOf(id).text)).toEqual(['1', '', '3']);
  });

  it('take the title that an answer gives', async () => {
    held().handlerSelectConversationById('2');
    const stop = workspace.listen();
    const {emitCrossPlatformEvent} = jest.requireActual<typeof import('@/core/eventBus')>('@/core/eventBus');
    emitCrossPlatformEvent('chat:titleUpdated', {chatId: '2', title: '德国阀门'});
    expect(held().selectedConversation?.name).toBe('德国阀门');
    await settle();
    stop();
    expect(server.requests).toEqual([]);
    expect(held().conversations[2]?.name).toBe('德国阀门');
    expect(held().selectedConversationId).toBe(2);
  });

  it('are linked to an inquirer, a new one included', async () => {
    const chat = {id: 9, name: '关于 Jens', inquirer_name: 'Jens'};
    const notice = {id: 70, type: 'NOTIFICATION'};
    answers = {
      '/chats/9/inquirer': () => json({data: {existing_rel_chat_id: 3}}),
      '/chats/9/message': () => json({data: notice}),
      '/chats/9': () => json({data: chat}),
      '/chats?': request => pageOf([chat, ...many(3)], request),
      '/chats': ({method}) => (method === 'POST' ? json({data: chat}, 201) : json({})),
    };
    answers = {'/chats/3/message': () => json({data: {}}), ...answers};
    const result = await held().handleLinkInquirer({id: 5, ali_inquirer_id: 'cid-5', inquirer_name: 'Jens'});
    await settle();

    expect(result).toEqual(notice);
    expect(held().selectedConversation).toMatchObject({id: 9, inquirer_id: 5, ali_inquirer_id: 'cid-5'});
    expect(
      server.requests.filter(({method}) => method === 'POST').map(({path, body}) => [path, body]),
    ).toEqual([
      ['/chats', {user_id: 'a', name: '关于 Jens'}],
      ['/chats/9/inquirer', {inquirer_id: 5}],
      ['/chats/9/message', {message: '已将当前对话关联到与 Jens 的 TM 对话', type: 'NOTIFICATION'}],
      ['/chats/3/message', {message: '已解除当前对话与 Jens 的 TM 对话的关联', type: 'NOTIFICATION'}],
    ]);
  });

  it('know nothing of an inquirer any more once they are untied', async () => {
    const linked = {id: 2, name: '2', inquirer_id: 5, ali_inquirer_id: 'cid-5', inquirer_name: 'Jens'};
    held().onConversationSelect(linked);
    answers = {
      ...answers,
      '/chats/2/inquirer': () => json({}),
      '/chats/2/message': () => json({data: {id: 7}}),
    };
    await held().handleUnlinkInquirer();
    expect(held().selectedConversation).toEqual({id: 2, name: '2', inquirer_id: null, ali_inquirer_id: null});
  });

  it('keep a link, and no notice tells otherwise, when the backend refuses to undo it', async () => {
    held().onConversationSelect({id: 2, name: '2', inquirer_id: 5, ali_inquirer_id: 'cid-5'});
    answers['/chats/2/inquirer'] = () => json({error: '没有权限'}, 403);
    await expect(held().handleUnlinkInquirer()).rejects.toThrow('没有权限');
    expect(asked('/chats/2/message')).toEqual([]);
    expect(held().selectedConversation?.ali_inquirer_id).toBe('cid-5');
  });

  describe('whose link is still on its way', () => {
    let answerLink: (answer: Response) => void;
    let linking: Promise<unknown>;
    beforeEach(async () => {
      held().onConversationSelect({id: 2, name: '2'});
      answers['/chats/2/inquirer'] = () => new Promise(resolve => (answerLink = resolve));
      linking = held().handleLinkInquirer({id: 5, ali_inquirer_id: 'cid-5'});
      await settle();
    });

    it('tell of a refusal', async () => {
      answerLink(json({error: '没有权限'}, 403));
      await expect(linking).rejects.toThrow('没有权限');
      expect(asked('/chats/2/message')).toEqual([]);
    });

    it('take no second link, and do not come back in front of another chat', async () => {
      await held().handleLinkInquirer({id: 6, ali_inquirer_id: 'cid-6'});
      held().onConversationSelect({id: 3, name: '3'});
      answerLink(json({data: {}}));
      await linking;
      expect(asked('/chats/2/')).toEqual(['/chats/2/inquirer', '/chats/2/message']);
      expect(held().selectedConversation).toEqual({id: 3, name: '3'});
    });

    it('send nothing in the name of the next user', async () => {
      await workspace.setSession(sessionOf('b'));
      answerLink(json({data: {existing_rel_chat_id: 3}}));
      await linking;
      await settle();
      expect(asked('/chats/')).toEqual(['/chats/2/inquirer']);
      expect(held().selectedConversationId).toBe(-1);
    });
  });
});

it('leaves the favourites when the window gets too narrow for their panel', () => {
  const around = {session: null, clearSession: jest.fn(), openPath: jest.fn()};
  workspace.follow({...around, isMobileLayout: false});
  held().setIsFavoriteMode(true);
  workspace.follow({...around, isMobileLayout: true});
  expect(held().isFavoriteMode).toBe(false);
});

it.each([
  ['stays with the list', undefined, 'list'],
  ['shows what was opened beside it', {id: 4, meta: {}} as FileItem, 'detail'],
])('%s when the window is narrow again', (_rule, opened, view) => {
  const around = {session: null, clearSession: jest.fn(), openPath: jest.fn()};
  workspace.follow({...around, isMobileLayout: true});
  held().handleMobileBack();
  workspace.follow({...around, isMobileLayout: false});
  if (opened) held().onFileSelect(opened);
  workspace.follow({...around, isMobileLayout: true});
  expect(held().mobileNavState.currentView).toBe(view);
});

it('shows favourites alone while that mode is on', async () => {
  await workspace.setSession(sessionOf('a'));
  await settle();
  answers['/favorite/group'] = () =>
    json({
      groups: [{id: 1, meta: {chat_id: 2}}, {id: 2, meta: {chat_id: 3, type: 'file'}}, {id: 3}],
      total: 3,
    });
  held().onConversationSelect({id: 2, name: '2'});
  held().setIsFavoriteMode(true);
  await settle();
  expect(asked('/files?').at(-1)).toContain('favorite_only=true');
  expect(held()).toMatchObject({selectedConversationId: -1, selectedFile: null});
  expect(held().favoriteChatGroups.map(({id}) => id)).toEqual([1]);
});
