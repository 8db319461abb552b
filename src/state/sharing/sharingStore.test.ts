import {createRef} from 'react';
import type {HostInstance} from 'react-native';
import type {SharingGroup} from '@/api/sharing';
import type {ChatMessage} from '@/state/chat/types';
import {muteConsole} from '@/testing/muteConsole';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {setGlobalToastAdapter} from '@/core/toast';
import {noteShown, tellMoment} from '@/state/freshness/freshness';
import {sessionOf} from '@/testing/testWorkspace';
import {createSharingStore, type SharingStore} from './sharingStore';

const mockCapture = jest.fn<Promise<string>, []>();
const mockLibrary = {isAllowed: true, saved: [] as string[]};
jest.mock('@/device/media/captureView', () => ({captureView: () => mockCapture()}));
jest.mock('@/device/media/photoLibrary', () => ({
  requestPhotoLibraryPermission: async () => mockLibrary.isAllowed,
  saveToPhotoLibrary: async (uri: string) => void mockLibrary.saved.push(uri),
}));

const link = (id: number): SharingGroup => ({
  id,
  name: `链接 ${id}`,
  created_at: '2026-01-05T08:30:00',
  meta: {hash: `h${id}`, chat_id: 12},
});

let server: TestServer;
let sharing: SharingStore;
let stopListening: () => void;
let links: SharingGroup[];
let isLoading: boolean;
const toasts: string[] = [];

const state = () => sharing.store.getState();
const ids = () => state().groups.map(({id}) => id);
const settle = () => jest.advanceTimersByTimeAsync(1);
const follow = (userId: string | null) =>
  sharing.follow({
    session: userId === null ? null : sessionOf(userId),
    setGlobalLoading: next => (isLoading = next),
  });
/** The user opens the list of his links. */
function openLinks(userId = 'u1') {
  follow(userId);
  const close = noteShown('shareLinks');
  tellMoment('shareLinksOpened');
  close();
  return settle();
}

function pageOfLinks({path}: SentRequest): Response {
  const page = Number(new URLSearchParams(path.split('?')[1]).get('page'));
  return json({groups: links.slice((page - 1) * 20, page * 20), total: links.length, page, page_size: 20});
}

beforeEach(async () => {
  jest.useFakeTimers();
  muteConsole();
  toasts.length = 0;
  setGlobalToastAdapter({show: text => toasts.push(text)});
  await signIn('T1');
  links = Array.from({length: 45}, (_, at) => link(45 - at));
  sharing = createSharingStore();
  stopListening = sharing.listen();
  server = new TestServer();
  server.replyWith(pageOfLinks);
});

afterEach(() => {
  stopListening();
  jest.useRealTimers();
});

describe('the links', () => {
  it('are read whole when their list is opened, and later as far as they have changed', async () => {
    await openLinks();
    expect(server.requests.map(({path}) => path)).toEqual(
      [1, 2, 3].map(page => `/sharing/batch?page=${page}&page_size=20`),
    );
    expect(ids()).toEqual(links.map(({id}) => id));
    expect(state().groupsPhase).toBe('read');

    for (const [change, requests] of [
      [() => links.unshift(link(46)), 1],
      [() => links.splice(30, 1), 3],
    ] as const) {
      server.requests = [];
      change();
      await openLinks();
      expect(server.requests).toHaveLength(requests);
      expect(ids()).toEqual(links.map(({id}) => id));
    }
  });

  it.each([
    ['are none without any', [{groups: [], total: 0}], []],
    ['end with an empty page, whatever the total says', [{groups: [link(1)], total: 9}, {total: 9}], [1]],
  ])('%s', async (_rule, pages, expected) => {
    const replies = [...pages];
    server.replyWith(() => json(replies.shift() ?? {total: 9}));
    await openLinks();
    expect([ids(), state().groupsPhase]).toEqual([expected, 'read']);
  });

  it('stay when a page cannot be read anew, and as many as came show when nothing was read before', async () => {
    const failSecondPage = (request: SentRequest) =>
      request.path.includes('page=2') ? json({}, 500) : pageOfLinks(request);
    server.replyWith(failSecondPage);
    await openLinks();
    expect(ids()).toHaveLength(20);
    expect(state().groupsPhase).toBe('failed');

    server.replyWith(pageOfLinks);
    await state().refreshGroups();
    server.replyWith(failSecondPage);
    await state().refreshGroups();
    expect(ids()).toHaveLength(45);
  });

  it('are read as soon as the network returns', async () => {
    server.replyWith(() => Promise.reject(new TypeError('Failed to fetch')));
    await openLinks();
    await jest.advanceTimersByTimeAsync(10_000);
    expect(ids()).toEqual([]);
    server.replyWith(pageOfLinks);
    await jest.advanceTimersByTimeAsync(10_000);
    expect(ids()).toHaveLength(45);
  });

  it('of the former user do not show under the next one, not even late', async () => {
    await openLinks();
    let answerLate: (() => void) | undefined;
    server.replyWith(() => new Promise(resolve => (answerLate = () => resolve(json({groups: links})))));
    const late = state().refreshGroups();
    await settle();
    server.replyWith({groups: [], total: 0});
    follow(null);
    follow('u2');
    expect(ids()).toEqual([]);
    answerLate?.();
    await late;
    expect(ids()).toEqual([]);
  });

  it('include a new one before the list is read again', async () => {
    await openLinks();
    server.requests = [];
    server.replyWith((request: SentRequest) =>
      request.method === 'POST' ? json({group: link(99)}) : new Promise<Response>(() => undefined),
    );
    expect(await state().createSharing('报告', [1, 2], 12)).toEqual({group: link(99)});
    expect(server.requests[0]?.body).toEqual({name: '报告', message_ids: [1, 2], chat_id: 12});
    expect(ids()[0]).toBe(99);
  });

  it('include a new one whose answer was lost, also when the list was read again first', async () => {
    await openLinks();
    const made = {...link(46), created_at: new Date().toISOString()};
    server.replyWith((request: SentRequest) => {
      if (request.method !== 'POST') return pageOfLinks(request);
      links.unshift(made);
      return Promise.reject(new TypeError('Failed to fetch'));
    });
    const creation = state().createSharing(made.name, [1], 12);
    await settle();
    await state().refreshGroups();
    await jest.advanceTimersByTimeAsync(10_000);
    expect(await creation).toEqual({group: made});
    expect(ids()).toEqual(links.map(({id}) => id));
  });

  it('lose a deleted one for good, also while they are being read', async () => {
    await openLinks();
    let answerOld: (() => void) | undefined;
    server.replyWith((request: SentRequest) => {
      if (request.method === 'DELETE') return json({});
      const old = pageOfLinks(request);
      server.replyWith(pageOfLinks);
      return new Promise<Response>(resolve => (answerOld = () => resolve(old)));
    });
    const reload = state().refreshGroups();
    await settle();
    server.replyWith((request: SentRequest) =>
      request.method === 'DELETE' ? json({}) : pageOfLinks(request),
    );
    expect(await state().deleteSharing(45)).toBe(true);
    links = links.slice(1);
    answerOld?.();
    await reload;
    expect(ids()).toEqual(links.map(({id}) => id));
  });

  it('keep one that the server does not delete', async () => {
    await openLinks();
    server.replyWith({error: '稍后再删'}, 500);
    expect(await state().deleteSharing(45)).toBe(false);
    expect(ids()).toContain(45);
    expect(toasts).toEqual(['稍后再删']);

    server.replyWith({error: '没有这个链接'}, 404);
    expect(await state().deleteSharing(45)).toBe(true);
    expect(ids()).not.toContain(45);
  });

  it('cannot be made or deleted without a session', async () => {
    expect(await state().createSharing('', [1], 1)).toBeUndefined();
    expect(await state().deleteSharing(1)).toBe(false);
    expect(server.requests).toEqual([]);
  });
});

const page = (id: number, has_more: boolean) => ({group: link(7), messages: {data: [{id}], has_more}});

describe('a shared chat', () => {
  it.each([
    ['is read whole', [page(1, true), page(2, false)], {group: {id: 7}, groupMessages: [{id: 1}, {id: 2}]}],
    [
      'ends with an empty page, whatever that says',
      [page(1, true), {group: link(7), messages: {data: [], has_more: true}}],
      {groupMessages: [{id: 1}]},
    ],
    ['is nothing when no link has the hash', [{messages: {data: []}}], {group: undefined, groupMessages: []}],
  ])('%s', async (_rule, pages, expected) => {
    const replies = [...pages];
    server.replyWith(() => json(replies.shift() ?? {total: 9}));
    await state().refreshByHash('a/b');
    expect(server.requests[0]?.path).toBe('/sharing?hash=a%2Fb&page=1&page_size=20');
    expect(server.requests[0]?.headers.Authorization).toBeUndefined();
    expect(state()).toMatchObject(expected);
  });

  it('keeps what was read last, whatever comes late or not at all', async () => {
    let answerFirst: ((reply: Response) => void) | undefined;
    server.replyWith(() => new Promise(resolve => (answerFirst = resolve)));
    const first = state().refreshByHash('a');
    await settle();
    server.replyWith(page(2, false));
    await state().refreshByHash('a');
    answerFirst?.(json(page(1, false)));
    await first;
    expect(state().groupMessages).toMatchObject([{id: 2}]);

    server.replyWith({}, 503);
    await state().refreshByHash('a');
    expect(state().groupMessages).toMatchObject([{id: 2}]);
  });
});

const image = () => sharing.imageFlow.image.getState();
const busy = () => [isLoading, state().shareImageGenerating];

describe('a share picture', () => {
  const messages: ChatMessage[] = [{id: 1, type: 'USER', message: '你好'}];
  const view = createRef<HostInstance>();
  /** What the screen does as soon as it holds the messages. */
  async function capture() {
    const end = sharing.imageFlow.capture(view);
    await jest.advanceTimersByTimeAsync(1000);
    await end;
  }

  beforeEach(() => {
    view.current = {} as HostInstance;
    mockCapture.mockReset().mockResolvedValue('file:///1.png');
    mockLibrary.isAllowed = true;
    mockLibrary.saved = [];
    isLoading = false;
    follow('u1');
    state().setChatSharingMode(true);
  });

  it('is made, saved, and ends the selection', async () => {
    await state().generateShareImageFromMessages(messages);
    expect(busy()).toEqual([true, true]);
    await capture();
    expect(busy()).toEqual([false, false]);
    expect(image()).toEqual({messages, uri: 'file:///1.png', isSaving: false});
    await sharing.imageFlow.save();
    expect(mockLibrary.saved).toEqual(['file:///1.png']);
    expect(toasts).toEqual(['图片已保存到相册']);
    expect(image().uri).toBeNull();
    expect(state().chatSharingMode).toBe(false);
  });

  it('stays open for another try without the right to save', async () => {
    mockLibrary.isAllowed = false;
    await state().generateShareImageFromMessages(messages);
    await capture();
    await sharing.imageFlow.save();
    expect(toasts).toEqual(['需要相册权限才能保存图片']);
    expect(image()).toMatchObject({uri: 'file:///1.png', isSaving: false});
  });

  it('that fails leaves the selection as it was', async () => {
    mockCapture.mockRejectedValue(new Error('out of memory'));
    await state().generateShareImageFromMessages(messages);
    await capture();
    expect(toasts).toEqual(['生成分享图片失败']);
    expect(busy()).toEqual([false, false]);
    expect(state().chatSharingMode).toBe(true);
  });

  it('gives way to a newer one, which stays under way', async () => {
    await state().generateShareImageFromMessages(messages);
    const first = sharing.imageFlow.capture(view);
    await state().generateShareImageFromMessages([...messages, ...messages]);
    await jest.advanceTimersByTimeAsync(1000);
    await first;
    expect(mockCapture).not.toHaveBeenCalled();
    expect(busy()).toEqual([true, true]);
  });

  it('closes when the session ends', async () => {
    await state().generateShareImageFromMessages(messages);
    await capture();
    follow(null);
    expect(sharing.imageFlow.image.getState().uri).toBeNull();
  });

  it('of nothing is none', async () => {
    await state().generateShareImageFromMessages([]);
    expect(busy()).toEqual([false, false]);
  });
});
