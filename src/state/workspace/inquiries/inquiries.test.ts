import {AppState} from 'react-native';
import {createDrafts} from '@/core/drafts/createDrafts';
import {loadDrafts, saveDrafts} from '@/core/drafts/keptDrafts';
import {asItCame} from '@/core/readers';
import {setGlobalToastAdapter} from '@/core/toast';
import {onOneTalkEvent, triggerOneTalkLogoutEvent, triggerOvraLogoutEvent} from '@/onetalk/eventHub';
import type {InquiryMessageUpload} from '@/api/inquirers';
import {getOneTalkLoginState, setOneTalkLoggedIn} from '@/onetalk/loginState';
import type {SessionMeta} from '@/onetalk/protocol';
import {offerPageRenewal, registerOneTalkAPI, unregisterOneTalkAPI} from '@/onetalk/registry';
import {noteConversationInView} from '@/onetalk/sync/unseen';
import {muteConsole} from '@/testing/muteConsole';
import {sessionDetail, sessionRow, talkOf, TestInbox} from '@/testing/testInbox';
import {beginHandOver} from '@/state/chat/handOver';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {createTestWorkspace, pageOf, settle, type TestWorkspace} from '@/testing/testWorkspace';
import {hasOlderMessages} from './messageLoads';

const mockPick = jest.fn();
jest.mock('expo-image-picker', () => ({
  getMediaLibraryPermissionsAsync: async () => ({status: 'granted'}),
  launchImageLibraryAsync: () => mockPick(),
}));
jest.mock('expo-file-system', () => ({
  File: class {
    base64 = async () => 'QUJD';
  },
}));

/** The device keeps them from one test to the next. */
const unsentReplies = createDrafts('unsentInquiryReplies', asItCame);
const BACKEND_IDS: Record<string, number> = {A: 1, B: 2};
const SEND_FAILED = '发送失败，请稍后重试';
const NOT_CERTAIN = '暂时无法确认消息是否送达';
const PULL_BEGINS = '会话尚未同步完成，Tessaly正在查看会话，请稍等';

let server: TestServer;
let page: TestInbox;
let workspace: TestWorkspace;
let stopListening: () => void;
let toasts: string[];
let leaveView: () => void;
/** The messages that the backend holds, by their conversation. */
let stored: Record<string, Map<string, object>>;
/** Whether it takes them for all. */
let isWhole: Record<string, boolean>;
let override: (request: SentRequest) => Response | Promise<Response> | undefined;

const held = () => workspace.store.getState();
const listed = () => held().aliInquirers.map(row => row.id);
const texts = () =>
  held().aliMessages.map(({content, _status}) => (_status ? `${content} (${_status})` : content));
const openings = () => page.asked.filter(method => method === 'loadSessionDetail').length;

function answer(request: SentRequest): Response {
  const [, uploadedTo] = /^\/inquirers\/ali\/(\w+)\/messages/.exec(request.path) ?? [];
  if (uploadedTo) {
    const {messages, fully_sync} = request.body as InquiryMessageUpload;
    store(uploadedTo, messages);
    if (fully_sync !== undefined) isWhole[uploadedTo] = fully_sync;
  }
  const [, cid] = /^\/inquirers\/ali\/(\w+)\?/.exec(request.path) ?? [];
  if (cid) return cid in BACKEND_IDS ? json({data: {inquirer_id: BACKEND_IDS[cid]}}) : json({}, 404);
  const [, id] = /^\/inquirers\/(\d)\/messages/.exec(request.path) ?? [];
  const [, asked] = /^\/inquirers\/(\d)$/.exec(request.path) ?? [];
  if (!id) return json({data: {id: 1, fully_sync: isWhole[asked === '2' ? 'B' : 'A']}});
  const rows = [...stored[id === '1' ? 'A' : 'B']!.values()] as {timestamp: string}[];
  return pageOf(
    rows.sort((one, other) => Number(other.timestamp) - Number(one.timestamp)),
    request,
  );
}

function store(cid: string, messages: InquiryMessageUpload['messages']) {
  for (const row of messages) {
    const id = BACKEND_IDS[cid]! * 1000 + Number(row.timestamp);
    stored[cid]!.set(row.ali_message_id, {...row, id});
  }
}

/** What both have been writing from the first message on. The page shows the last twenty, the backend knows all. */
function talk(cid: string, last: number, storedLast = last) {
  page.talks[cid] = talkOf(cid, Math.max(1, last - 19), last);
  const form = (message: ReturnType<typeof talkOf>[number]) =>
    ({
      ali_message_id: message.messageId,
      type: message.role,
      content: message.content,
      timestamp: message.time,
    }) as never;
  store(cid, talkOf(cid, 1, storedLast).map(form));
  const row = sessionRow(cid, {lastMsgId: `${cid}${last}`});
  page.rows = page.rows.map(old => (old.cid === cid ? row : old));
}

/** Holds the answers to a path back until the returned function is called. */
function holdRequests(prefix: string): () => void {
  let release!: () => void;
  const released = new Promise<void>(resolve => (release = resolve));
  override = request => (request.path.startsWith(prefix) ? released.then(() => answer(request)) : undefined);
  return release;
}

async function open(cid: string) {
  leaveView = noteConversationInView(cid);
  held().handleBackToAli(cid);
  await settle();
}

/** The app begins anew, with what the device holds. */
async function restart() {
  stopListening();
  workspace = createTestWorkspace();
  stopListening = workspace.listen();
  await held().refreshAliInquirerList();
}

beforeEach(async () => {
  muteConsole();
  jest.spyOn(console, 'info').mockImplementation(() => undefined);
  toasts = [];
  leaveView = () => undefined;
  setGlobalToastAdapter({show: text => toasts.push(text)});
  stored = {A: new Map(), B: new Map()};
  isWhole = {};
  for (const place of unsentReplies.ids()) unsentReplies.write(place, undefined);
  override = () => undefined;
  server = new TestServer();
  server.replyWith((request: SentRequest) => override(request) ?? answer(request));
  await signIn('token');

  page = new TestInbox();
  registerOneTalkAPI(() => page.host);
  talk('A', 2);
  talk('B', 2);
  workspace = createTestWorkspace();
  stopListening = workspace.listen();
  setOneTalkLoggedIn(false);
  setOneTalkLoggedIn(true, {id: 's1'});
  await held().refreshAliInquirerList();
  await settle();
});
afterEach(() => {
  leaveView();
  triggerOvraLogoutEvent();
  stopListening();
});

describe('the list', () => {
  it('follows the page’s order, keeps unchanged rows as they are, and stores only the others', async () => {
    const [rowOfA] = held().aliInquirers;
    server.requests.length = 0;
    page.rows = [sessionRow('N'), sessionRow('B', {unreadCount: 3}), page.rows[0]!];
    page.showList();
    expect(listed()).toEqual(['N', 'B', 'A']);
    expect(held().aliInquirers[2]).toBe(rowOfA);
    await settle();
    const sent = server.requests[0]?.body as {sessions: {ali_inquirer_id: string}[]};
    expect(sent.sessions.map(row => row.ali_inquirer_id)).toEqual(['N', 'B']);

    page.rows = [sessionRow('A'), sessionRow('C')];
    await held().loadMoreAliInquirers('A');
    expect([listed(), held().aliInquirerTotal, held().showNoNewInquirersTip]).toEqual([
      ['N', 'B', 'A', 'C'],
      4,
      false,
    ]);
    await held().hardRefreshAliInquirerList();
    expect(listed()).toEqual(['A', 'C']);
  });

  it('is stored for the next user too, who signs in to the same inbox', async () => {
    triggerOvraLogoutEvent();
    setOneTalkLoggedIn(true, {id: 's1'});
    server.requests.length = 0;
    page.showList();
    await settle();
    const sent = server.requests[0]?.body as {sessions: {ali_inquirer_id: string}[]} | undefined;
    expect(sent?.sessions.map(row => row.ali_inquirer_id)).toEqual(['A', 'B']);
  });

  it('shows no hole between its rows and many that came at once', () => {
    page.rows = ['X', 'Y', 'Z'].map(cid => sessionRow(cid));
    page.showList();
    expect(listed()).toEqual(['X', 'Y', 'Z']);
  });

  it.each([
    ['loses who is missing between the rows on top', 'ACD', 'ACDE'],
    ['loses nobody where a row was moved to the top', 'EAB', 'EABCD'],
  ])('%s', async (_rule, top, rows) => {
    page.rows = [...'ABCDE'].map(cid => sessionRow(cid));
    await held().hardRefreshAliInquirerList();
    page.rows = [...top].map(cid => sessionRow(cid));
    page.showList();
    expect(listed().join('')).toBe(rows);
  });

  it('says that there is nobody only when the page has a list without rows', async () => {
    page.post({type: 'DOCUMENT'});
    const refresh = held().refreshAliInquirerList();
    await settle();
    expect([listed(), held().aliInquirerLoading]).toEqual([['A', 'B'], true]);
    page.rows = [];
    page.showList();
    await refresh;
    expect(held()).toMatchObject({aliInquirers: [], aliInquirersPhase: 'read', aliInquirerLoading: false});
  });

  describe('of a page that draws three rows at a time', () => {
    let order: string[];
    beforeEach(() => {
      order = [...'ABCDEFG'];
      page.methods.scrollLoadSessionList = ({ali_inquirer_id}) =>
        order
          .slice(order.indexOf(ali_inquirer_id))
          .slice(0, 3)
          .map(cid => sessionRow(cid));
    });

    it.each([
      ['E', true, 'ABCDEF'],
      ['Z', true, 'ABCDEFG'],
      ['E', false, 'AB'],
    ])('is read on, without a gap, in search of %s (wanted: %s)', async (cid, isWanted, rows) => {
      await held().seekAliInquirer(cid, () => isWanted);
      expect(listed().join('')).toBe(rows);
    });

    it('is searched beyond rows that the page is slow to fetch', async () => {
      const rest = order.splice(3);
      page.methods.untilListGrows = () => {
        order.push(...rest.splice(0, 2));
        return listed().length < order.length;
      };
      await held().seekAliInquirer('Z', () => true);
      expect(listed().join('')).toBe('ABCDEFG');
    });

    it('ends only when the page has had its time, and goes on when more comes all the same', async () => {
      const answer = page.hold('untilListGrows');
      order = ['A', 'B'];
      const more = held().loadMoreAliInquirers('B');
      await settle();
      expect(held()).toMatchObject({aliInquirersEnd: 'awaited', aliInquirerLoadingMore: false});
      answer();
      await more;
      expect(held()).toMatchObject({aliInquirersEnd: 'reached', showNoNewInquirersTip: true});

      order.push('C');
      page.post({
        type: 'EVENT',
        name: 'SESSION_LIST_CHANGED',
        data: {sessions: page.rows.slice(0, 2), hasGrown: true},
      });
      await settle();
      expect([listed().join(''), held().showNoNewInquirersTip]).toEqual(['ABC', false]);
    });

    it('drops the mark of a buyer further down who was read elsewhere', async () => {
      const marks = () => held().aliInquirers.map(row => row.unread_count);
      const draw = page.methods.scrollLoadSessionList!;
      page.methods.scrollLoadSessionList = terms =>
        (draw(terms) as SessionMeta[]).map(row => ({...row, unreadCount: row.cid === 'F' ? 2 : 0}));
      await held().seekAliInquirer('G', () => true);
      expect(marks()).toEqual([0, 0, 0, 0, 0, 2, 0]);
      page.methods.scrollLoadSessionList = draw;
      await held().refreshAliInquirerList();
      await settle();
      expect([listed().join(''), marks()]).toEqual(['ABCDEFG', [0, 0, 0, 0, 0, 0, 0]]);
    });

    it('goes on although its last buyer has written, and now stands on top', async () => {
      await held().loadMoreAliInquirers('B');
      order = [...'DABCEFG'];
      await held().loadMoreAliInquirers('D');
      expect([listed().join(''), held().showNoNewInquirersTip]).toEqual(['DABCE', false]);
    });
  });

  it('stays while a page that failed to load is loaded anew', async () => {
    const renew = jest.fn(() => page.showList());
    const withdraw = offerPageRenewal(renew);
    page.host.onPageLost();
    await held().refreshAliInquirerList();
    withdraw();
    expect([renew.mock.calls.length, listed()]).toEqual([1, ['A', 'B']]);
  });

  it('outlives a failed read', async () => {
    page.methods.loadSessionList = () => Promise.reject({code: 'UNKNOWN', message: 'broken'});
    await expect(held().refreshAliInquirerList()).rejects.toThrow('broken');
    expect([listed(), held().aliInquirerLoading]).toEqual([['A', 'B'], false]);
  });

  it.each([
    ['the seller signs out', triggerOneTalkLogoutEvent],
    ['another seller signs in', () => setOneTalkLoggedIn(true, {id: 's2'})],
  ])('goes with the selection when %s, and no late answer brings it back', async (_case, leave) => {
    await open('A');
    const release = page.hold('loadSessionList');
    void held().refreshAliInquirerList();
    await settle();
    server.requests.length = 0;
    leave();
    release();
    await settle();
    expect([listed(), texts(), held().selectedAliInquirer, server.requests]).toEqual([[], [], null, []]);
  });

  it('of the backend is read to its end, or not at all', async () => {
    const stored = Array.from({length: 100}, (_, id) => (id === 7 ? {} : {id}));
    override = request => pageOf(stored, request);
    expect(await held().getAllInquirer()).toHaveLength(99);
    expect(server.last?.path).toBe('/inquirers?page=2&pageSize=50&ownerAliId=s1');
    override = ({path}) => json({data: path.includes('page=1') ? stored.slice(0, 50) : stored.slice(50, 60)});
    expect(await held().getAllInquirer()).toHaveLength(59);
    override = request => (request.path.includes('page=2') ? json({}, 500) : pageOf(stored, request));
    await expect(held().getAllInquirer()).rejects.toThrow();
  });
});

describe('an opening', () => {
  it.each([
    ['the look-up', () => holdRequests('/inquirers/ali/A?')],
    ['the page', () => page.hold('loadSessionDetail')],
    ['the upload', () => holdRequests('/inquirers/ali/A/messages')],
    ['the stored messages', () => holdRequests('/inquirers/1/messages')],
  ])('that is overtaken while it waits for %s leaves nothing under the next buyer', async (_case, hold) => {
    const release = hold();
    await open('A');
    await open('B');
    release();
    await settle();
    expect(held()).toMatchObject({selectedAliInquirer: {id: 'B'}, aliMessageLoading: false});
    expect(texts()).toEqual(['B1', 'B2']);
  });

  it.each([
    [
      'does not know the buyer',
      (path: string) => path.startsWith('/inquirers/ali/A?') || path === '/inquirers',
    ],
    ['takes no messages', (path: string) => path.endsWith('/messages')],
    ['answers nothing at all', () => true],
  ])('shows what the page has although the backend %s', async (_case, isRefused) => {
    override = ({path}) => (isRefused(path) ? json({}, 500) : undefined);
    await open('A');
    expect([held().aliMessageLoading, texts(), toasts]).toEqual([false, ['A1', 'A2'], []]);
    await held().sendAliMessage('hi');
    expect(page.sent).toEqual(['A: hi']);
  });

  it('shows what the backend holds until the page comes, and then the rest', async () => {
    talk('A', 4, 2);
    const release = page.hold('loadSessionDetail');
    await open('A');
    expect([texts(), held().aliConversation]).toEqual([['A1', 'A2'], 'coming']);
    release();
    await settle();
    expect([texts(), held().aliConversation]).toEqual([['A1', 'A2', 'A3', 'A4'], 'here']);
  });

  it('fetches what lies between the stored messages and those that the page shows', async () => {
    talk('A', 60, 5);
    page.methods.scrollLoadHistoryToTop = ({knownId}) => {
      if (knownId !== 'A5') return null;
      page.talks.A = talkOf('A', 3, 60);
      page.showList();
      return sessionDetail('A', {messages: page.talks.A});
    };
    await open('A');
    expect([stored.A!.size, texts().length]).toEqual([60, 58]);
  });

  it('goes on with the sign-in that had expired', async () => {
    page.post({type: 'LOGIN_STATUS', isLoggedIn: false});
    await open('A');
    expect([held().aliConversation, listed()]).toEqual(['signedOut', ['A', 'B']]);
    talk('A', 3, 2);
    page.showList();
    await settle();
    expect([held().aliConversation, texts()]).toEqual(['here', ['A1', 'A2', 'A3']]);
  });
});

describe('an open conversation', () => {
  beforeEach(() => open('A'));

  it('follows what both write, and its copy of a reply gives way to the message', async () => {
    await held().sendAliMessage('A4');
    expect(texts()).toEqual(['A1', 'A2', 'A4']);
    talk('A', 4, 2);
    page.showList();
    await held().refreshAliInquirerMessages(held().selectedAliInquirer!);
    await settle();
    expect(texts()).toEqual(['A1', 'A2', 'A3', 'A4']);
    expect(held().aliMessages.every(({_tempId}) => !_tempId)).toBe(true);
  });

  it('is seen once he is back from the background, and the page is told, however slow it is', async () => {
    AppState.currentState = 'background';
    talk('A', 3);
    page.showList();
    await settle();
    const unread = () => held().aliInquirers.find(({id}) => id === 'A')?.unread_count;
    expect([texts().at(-1), unread()]).toEqual(['A3', 1]);
    const before = openings();
    page.methods.loadSessionDetail = () => new Promise(() => undefined);
    AppState.currentState = 'active';
    void held().refreshAliInquirerMessages(held().selectedAliInquirer!);
    await settle();
    expect([openings() - before, unread()]).toEqual([1, 0]);
  });

  it('holds a sent message once, also where its id changes, and so does the backend', async () => {
    jest.useFakeTimers({doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask']});
    await held().sendAliMessage('price 5');
    page.showList();
    await settle();
    page.talks.A!.at(-1)!.messageId = 'lasting';
    page.showList();
    expect(texts()).toEqual(['A1', 'A2', 'price 5']);
    jest.advanceTimersByTime(30_000);
    await settle();
    jest.useRealTimers();
    expect([...stored.A!.keys()]).toEqual(['A1', 'A2', 'lasting']);
  });

  it.each([
    ['reads it', 'A', 1],
    ['reads another', 'B', 0],
  ])('is opened in a page that was loaded anew while the user %s', async (_case, inView, count) => {
    const leave = noteConversationInView(inView);
    const before = openings();
    page.open = undefined;
    page.post({type: 'DOCUMENT'});
    page.showList();
    await settle();
    leave();
    expect(openings() - before).toBe(count);
  });
});

describe('what a buyer has written is there before a question about him', () => {
  const CHATS = ['A', 'B'].map((cid, at) => ({
    id: at + 1,
    name: '',
    inquirer_id: at + 1,
    ali_inquirer_id: cid,
  }));
  const handOver = (chatId: number) => beginHandOver(chatId)?.lacks;
  const hasNews = async (chatId: number) => (await handOver(chatId))?.lacks_buyer_news === false;
  beforeEach(async () => {
    talk('A', 3);
    talk('B', 25, 3);
    page.showList();
    await open('A');
    held().setConversations([...CHATS, {id: 3, name: ''}]);
  });

  it('in the conversation that is open, with a card that has changed', async () => {
    page.talks.A = [...talkOf('A', 1, 2), {...talkOf('A', 3, 3)[0]!, content: 'Paid'}, ...talkOf('A', 4, 4)];
    expect(await hasNews(1)).toBe(true);
    expect([...stored.A!.values()].slice(2)).toMatchObject([{content: 'Paid'}, {content: 'A4'}]);
  });

  it('in another one, without a gap, and the page goes back to what the user reads', async () => {
    const leave = noteConversationInView('A');
    page.methods.scrollLoadHistoryToTop = ({ali_inquirer_id: cid}) =>
      sessionDetail(cid, {messages: talkOf(cid, 1, 25), hasReachedTop: true});
    expect(await hasNews(2)).toBe(true);
    expect(stored.B!.size).toBe(25);
    await settle();
    expect(page.open).toBe('A');
    leave();
  });

  it('with his card, which comes behind his messages', async () => {
    talk('B', 3);
    for (const [method, companyName] of [
      ['loadSessionDetail', null],
      ['readOpenSession', 'Bolt AG'],
    ] as const) {
      const show = page.methods[method]!;
      page.methods[method] = async terms => {
        const shown = await show(terms);
        return shown && {...shown, customerCardInfo: {companyName, buyerTags: []}};
      };
    }
    await handOver(2);
    const company = {key: 'inquiry.company.name', value: 'Bolt AG', ref: 'alibaba'};
    expect(server.requests.flatMap(({body}) => (body as {items?: object[]})?.items ?? [])).toContainEqual(
      company,
    );
  });

  it('with all before, which is read on when the page comes back to him, and until then he is told', async () => {
    const {scrollLoadHistoryToTop} = page.methods;
    let breakOff!: (nothing: null) => void;
    page.methods.scrollLoadHistoryToTop = () => new Promise(resolve => (breakOff = resolve));
    expect(await handOver(1)).toEqual({lacks_buyer_news: false, lacks_buyer_history: true});
    await open('B');
    page.methods.scrollLoadHistoryToTop = scrollLoadHistoryToTop!;
    breakOff(null);
    await settle();
    await open('A');
    expect(isWhole.A).toBe(true);
    expect(await handOver(1)).toEqual({lacks_buyer_news: false, lacks_buyer_history: false});
  });

  it('or he is told that it is not', async () => {
    expect(beginHandOver(3)).toBeUndefined();
    override = ({path}) => (path.startsWith('/inquirers/ali/B/messages') ? json({}, 500) : undefined);
    expect(await hasNews(2)).toBe(false);

    jest.useFakeTimers({doNotFake: ['setImmediate']});
    page.open = 'A';
    page.hold('loadSessionDetail');
    const outcome = jest.fn();
    void hasNews(2).then(outcome);
    await jest.advanceTimersByTimeAsync(4900);
    expect(outcome).not.toHaveBeenCalled();
    await jest.advanceTimersByTimeAsync(200);
    expect(outcome).toHaveBeenCalledWith(false);
    jest.useRealTimers();
    unregisterOneTalkAPI();
    expect(await hasNews(2)).toBe(false);
  });
});

describe('older messages', () => {
  beforeEach(async () => {
    talk('A', 45);
    page.showList();
    await open('A');
  });

  it('come from the backend as long as it has some, although new ones have shifted its pages', async () => {
    expect(texts()).toHaveLength(20);
    talk('A', 47);
    page.talks.A = talkOf('A', 26, 45);
    const before = page.asked.length;
    for (const first of ['A18', 'A8', 'A1']) {
      await held().loadMoreAliMessages();
      expect(texts()[0]).toBe(first);
    }
    expect([new Set(texts()).size, page.asked.length]).toEqual([texts().length, before]);
  });

  it('come from the page where the backend has none, until it shows the first', async () => {
    stored.B = new Map();
    page.talks.B = talkOf('B', 21, 40);
    await open('B');
    expect(hasOlderMessages(held())).toBe(true);
    // After a reload the page first has to come back to what shows already.
    const older = [talkOf('B', 21, 40), talkOf('B', 1, 40)];
    page.methods.scrollLoadHistory = () => sessionDetail('B', {messages: older.shift()!});
    await held().loadMoreAliMessages();
    expect([texts().length, hasOlderMessages(held())]).toEqual([40, true]);

    page.methods.scrollLoadHistory = () =>
      sessionDetail('B', {messages: talkOf('B', 1, 40), hasReachedTop: true});
    await held().loadMoreAliMessages();
    expect([texts().length, hasOlderMessages(held())]).toEqual([40, false]);
    await settle();
  });

  it('do not follow the user to another buyer', async () => {
    const release = holdRequests('/inquirers/1/messages');
    void held().loadMoreAliMessages();
    await settle();
    await open('B');
    release();
    await settle();
    expect([texts(), held().aliMessageLoadingMore]).toEqual([['B1', 'B2'], false]);
  });
});

describe('a reply', () => {
  it('that finds its buyer unlisted goes nowhere, outlives the opening, and is retried once', async () => {
    await open('A');
    const {rows} = page;
    page.rows = rows.slice(0, 1);
    const release = page.hold('loadSessionDetail');
    await open('B');
    const sending = held().sendAliMessage(' price 5 ');
    release();
    await expect(sending).rejects.toThrow();
    await settle();
    expect([page.sent, texts(), toasts]).toEqual([[], ['B1', 'B2', 'price 5 (error)'], [SEND_FAILED]]);

    page.rows = rows;
    const tempId = held().aliMessages.at(-1)!._tempId!;
    await Promise.all([held().retryAliPendingMessage(tempId), held().retryAliPendingMessage(tempId)]);
    expect([page.sent, texts().at(-1)]).toEqual([['B: price 5'], 'price 5']);
  });

  it('does not leave from the inbox of a seller who came unannounced, whose rows then replace the list', async () => {
    await open('A');
    page.rows = [sessionRow('A', {ownerAliId: 's2'})];
    page.open = undefined;
    await expect(held().sendAliMessage('for A')).rejects.toThrow();
    expect(page.sent).toEqual([]);

    await held().refreshAliInquirerList();
    expect([listed(), texts(), getOneTalkLoginState().id]).toEqual([['A'], [], 's2']);
  });

  it('reaches its buyer although the user has moved on', async () => {
    await open('A');
    const release = page.hold('readOpenSession');
    void held().sendAliMessage('for A');
    await open('B');
    release();
    await settle();
    expect([page.sent, texts()]).toEqual([['A: for A'], ['B1', 'B2']]);
  });

  it('that fails behind the user’s back waits in its buyer’s conversation until it is sent', async () => {
    const {sendMessage} = page.methods;
    await open('A');
    page.methods.sendMessage = () => Promise.reject({code: 400, message: '发送失败'});
    const release = page.hold('sendMessage');
    const sending = held().sendAliMessage('for A');
    await open('B');
    release();
    await expect(sending).rejects.toThrow();
    await settle();
    expect([texts(), toasts]).toEqual([['B1', 'B2'], [`A：${SEND_FAILED}`]]);
    await open('A');
    expect(texts()).toEqual(['A1', 'A2', 'for A (error)']);

    page.methods.sendMessage = sendMessage!;
    const releaseRetry = page.hold('sendMessage');
    void held().retryAliPendingMessage(held().aliMessages.at(-1)!._tempId!);
    await open('A');
    releaseRetry();
    await settle();
    // The copy stays until the page shows what has become of it.
    expect([page.sent, texts()]).toEqual([['A: for A'], ['A1', 'A2', 'for A']]);
  });

  describe('that was sent by a page that then went away', () => {
    const showReply = (content: string, messageId = content) => {
      page.talks.A!.push({...talkOf('A', 2, 2)[0]!, content, messageId});
      page.showList();
    };

    async function sendInVain(send: () => Promise<void>) {
      const {sendMessage} = page.methods;
      page.methods.sendMessage = () => {
        page.tellProgress();
        page.methods.sendMessage = sendMessage!;
        return new Promise(() => undefined);
      };
      const sending = send();
      await settle();
      page.post({type: 'DOCUMENT'});
      page.showList();
      await sending;
    }

    beforeEach(async () => {
      await open('A');
      await sendInVain(() => held().sendAliMessage('price 5 😊'));
      expect([page.sent, texts().at(-1), toasts]).toEqual([[], 'price 5 😊 (uncertain)', [NOT_CERTAIN]]);
    });

    it('is found once the page shows it, whatever it looks like there', async () => {
      showReply('price 5 ');
      expect(texts()).toEqual(['A1', 'A2', 'price 5 ']);
    });

    it('is found by another run of the app too', async () => {
      await restart();
      await open('A');
      expect(texts()).toEqual(['A1', 'A2', 'price 5 😊 (uncertain)']);
      showReply('price 5 ');
      await open('A');
      expect(texts()).toEqual(['A1', 'A2', 'price 5 ']);
    });

    it('is not taken for the next one, nor the next one for it', async () => {
      await held().sendAliMessage('or 4');
      page.showList();
      expect(texts()).toEqual(['A1', 'A2', 'or 4', 'price 5 😊 (uncertain)']);
      page.talks.A!.at(-1)!.messageId = 'lasting';
      page.showList();
      expect(texts()).toEqual(['A1', 'A2', 'or 4', 'price 5 😊 (uncertain)']);
      showReply('price 5 ');
      expect(texts()).toEqual(['A1', 'A2', 'or 4', 'price 5 ']);
    });

    it('is not taken for another one whose message has yet to get its id', async () => {
      const first = held().aliMessages.at(-1)!._tempId!;
      await sendInVain(() => held().sendAliMessage('or 4'));
      const {sendMessage} = page.methods;
      page.methods.sendMessage = params => {
        sendMessage!(params);
        Object.assign(page.talks.A!.at(-1)!, {messageId: '', content: ''});
      };
      const sending = held().retryAliPendingMessage(first);
      await settle();
      page.showList();
      Object.assign(page.talks.A!.at(-1)!, {messageId: 'late', content: 'price 5 😊'});
      await sending;
      page.showList();
      expect(texts()).toEqual(['A1', 'A2', 'price 5 😊', 'or 4 (uncertain)']);
    });

    it('that is given up is not taken for the next one when it comes late', async () => {
      held().removeAliPendingMessage(held().aliMessages.at(-1)!._tempId!);
      await sendInVain(() => held().sendAliMessage('or 4'));
      showReply('price 5 😊');
      expect(texts()).toEqual(['A1', 'A2', 'price 5 😊', 'or 4 (uncertain)']);
    });

    it.each([
      ['an automatic reply', 'We are closed today'],
      ['one that was typed on another device', 'price 6'],
    ])('stays uncertain whoever else answers: %s', async (_case, other) => {
      showReply(other);
      await held().sendAliMessage('or 4');
      page.showList();
      const shown = ['A1', 'A2', other, 'or 4', 'price 5 😊 (uncertain)'];
      expect(texts()).toEqual(shown);
      await restart();
      await open('A');
      expect(texts()).toEqual(shown);
    });

    it('stays although the buyer writes the very same words', async () => {
      const [content, lastMsgId] = ['price 5 😊', 'the buyer’s'];
      page.talks.A!.push({...talkOf('A', 1, 1)[0]!, content, messageId: lastMsgId});
      page.showList();
      const sessions = [sessionRow('A', {lastMsgId, lastMessageContent: content}), page.rows[1]!];
      page.post({type: 'EVENT', name: 'SESSION_LIST_CHANGED', data: {sessions}});
      await settle();
      expect(texts()).toEqual(['A1', 'A2', content, `${content} (uncertain)`]);
    });

    it('is uncertain again once the page takes it back', async () => {
      showReply('price 5');
      expect(texts()).toEqual(['A1', 'A2', 'price 5']);
      page.talks.A!.pop();
      page.showList();
      expect(texts()).toEqual(['A1', 'A2', 'price 5 😊 (uncertain)']);
    });

    it('is looked for before it is sent again', async () => {
      page.talks.A!.push({...talkOf('A', 2, 2)[0]!, content: 'price 5 ', messageId: 'late'});
      await held().retryAliPendingMessage(held().aliMessages.at(-1)!._tempId!);
      page.showList();
      expect([page.sent, texts()]).toEqual([[], ['A1', 'A2', 'price 5 ']]);
    });

    it('can be sent again', async () => {
      await held().retryAliPendingMessage(held().aliMessages.at(-1)!._tempId!);
      page.showList();
      expect([page.sent, texts()]).toEqual([['A: price 5 😊'], ['A1', 'A2', 'price 5 😊']]);
    });
  });

  it('whose conversation is left before the click goes out with the next try, whatever stands there by then', async () => {
    await open('A');
    const {sendMessage} = page.methods;
    page.talks.A!.push({...talkOf('A', 2, 2)[0]!, messageId: ''}, {...talkOf('A', 2, 2)[0]!, messageId: ''});
    page.methods.sendMessage = () => {
      page.tellProgress();
      page.talks.A!.at(-1)!.messageId = 'late';
      page.showList();
      page.methods.sendMessage = sendMessage!;
      return Promise.reject({code: 'SESSION_LEFT', message: ''});
    };
    await held().sendAliMessage('price 5');
    expect(page.sent).toEqual(['A: price 5']);
  });

  it.each([
    ['', 0],
    [', also where he has left a message unread', 1],
  ])(
    'that comes once the page shows another conversation is known by its row%s',
    async (_case, unreadCount) => {
      page.rows = [sessionRow('A', {unreadCount}), page.rows[1]!];
      page.showList();
      await open('A');
      page.methods.sendMessage = () => {
        page.tellProgress();
        page.open = 'B';
      };
      const sending = held().sendAliMessage('price  5');
      await settle();
      const showRow = (lastMsgId: string, count: number) => {
        const changes = {unreadCount: count, lastMsgId, lastMessageContent: 'price 5'};
        page.rows = [sessionRow('A', changes), page.rows[1]!];
        page.showList();
      };
      showRow('the buyer’s', unreadCount + 1);
      page.showList();
      expect(texts().at(-1)).toBe('price  5 (sending)');
      showRow('late', unreadCount && unreadCount + 1);
      await sending;
      expect([texts().at(-1), toasts]).toEqual(['price  5', []]);
    },
  );

  it.each([
    ['its own id', 'reply 1', ['A1', 'A2', 'reply 1']],
    ['another id', 'lasting', ['A1', 'A2']],
  ])('stays known by its row, and the one before it is stored once, by %s', async (_case, id, ids) => {
    jest.useFakeTimers({doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask']});
    const showRow = (lastMsgId: string, lastMessageContent: string) => {
      page.rows = [sessionRow('A', {lastMsgId, lastMessageContent}), page.rows[1]!];
      page.showList();
    };
    await open('A');
    await held().sendAliMessage('price 5');
    page.showList();
    await settle();
    page.methods.sendMessage = () => {
      page.tellProgress();
      page.open = 'B';
    };
    const sending = held().sendAliMessage('or 4');
    await settle();
    showRow(id, 'price 5');
    showRow('late', 'or 4');
    jest.advanceTimersByTime(1000);
    await sending;
    jest.advanceTimersByTime(30_000);
    await settle();
    jest.useRealTimers();
    expect(texts()).toEqual(['A1', 'A2', 'price 5', 'or 4']);
    expect([...stored.A!.keys()]).toEqual(ids);
  });

  it('whose seller has gone is no news to the next one', async () => {
    await open('A');
    page.methods.sendMessage = () => {
      page.tellProgress();
      return new Promise(() => undefined);
    };
    const sending = held().sendAliMessage('price 5');
    await settle();
    page.rows = [sessionRow('A', {ownerAliId: 's2'})];
    page.showList();
    await settle();
    page.post({type: 'DOCUMENT'});
    await sending;
    expect(toasts).toEqual([]);
  });

  it('that the app did not live to send waits for another run', async () => {
    await open('A');
    page.hold('sendMessage');
    void held().sendAliMessage('price 5');
    await settle();
    page = new TestInbox();
    talk('A', 2);
    await restart();
    await open('A');
    expect(texts()).toEqual(['A1', 'A2', 'price 5 (error)']);
    await held().retryAliPendingMessage(held().aliMessages.at(-1)!._tempId!);
    expect([page.sent, texts()]).toEqual([['A: price 5'], ['A1', 'A2', 'price 5']]);
  });

  it('that an earlier version of the app has left is understood', async () => {
    const before = [
      {messageId: 'A1', role: 'BUYER'},
      {messageId: 'A2', role: 'SELLER'},
    ];
    unsentReplies.write('s1/A', [
      {text: 'never sent', at: 1767600000000},
      {text: 'A2', at: 1767600000001, before},
      {text: '', isPicture: true, at: 1767600000002},
      {text: 'late', at: 1767600000003, before},
    ]);
    await saveDrafts();
    await loadDrafts('the same, read anew');
    page.talks.A!.push({...talkOf('A', 2, 2)[0]!, content: 'late', messageId: 'late'});
    await open('A');
    expect(texts()).toEqual(['A1', 'A2', 'late', 'never sent (error)', 'A2 (uncertain)', ' (error)']);
  });

  it('with a picture that was refused has not gone out with the next picture', async () => {
    const {uploadImageFromComputer} = page.methods;
    await open('A');
    mockPick.mockResolvedValue({assets: [{uri: 'file:///a', type: 'image/png'}]});
    page.methods.uploadImageFromComputer = () => Promise.reject({code: 400, message: '发送失败'});
    await expect(held().sendAliImage()).rejects.toThrow();
    page.methods.uploadImageFromComputer = uploadImageFromComputer!;
    await held().sendAliImage();
    page.showList();
    expect([page.sent.length, texts()]).toEqual([1, ['A1', 'A2', '', ' (error)']]);
  });

  it('with a picture is not certain, whatever picture is sent from elsewhere the next day', async () => {
    await open('A');
    mockPick.mockResolvedValue({assets: [{uri: 'file:///a', type: 'image/png'}]});
    page.methods.uploadImageFromComputer = () => {
      page.tellProgress();
      return new Promise(() => undefined);
    };
    const sending = held().sendAliImage();
    await settle();
    page.post({type: 'DOCUMENT'});
    page.showList();
    await sending;
    await settle();
    const picture = {...talkOf('A', 2, 2)[0]!, content: 'picture', contentType: 'image' as const};
    page.talks.A!.push({...picture, messageId: 'other', time: String(Date.now() + 86_400_000)});
    page.showList();
    expect(texts()).toEqual(['A1', 'A2', 'picture', ' (uncertain)']);
    page.talks.A!.push({...picture, messageId: 'own', time: String(Date.now())});
    page.showList();
    await settle();
    expect(texts()).toEqual(['A1', 'A2', 'picture', 'picture']);
  });

  it('that has failed is given up for good', async () => {
    await open('A');
    page.methods.sendMessage = () => Promise.reject({code: 400, message: '发送失败'});
    await expect(held().sendAliMessage('old price')).rejects.toThrow();
    held().removeAliPendingMessage(held().aliMessages.at(-1)!._tempId!);
    expect(texts()).toEqual(['A1', 'A2']);
    await restart();
    await open('A');
    expect(texts()).toEqual(['A1', 'A2']);
  });

  it('that finds nobody signed in leads to the sign-in, and goes out afterwards', async () => {
    await open('A');
    const asksForSignIn = jest.fn();
    const stop = onOneTalkEvent('OneTalkShowWebView', asksForSignIn);
    page.post({type: 'DOCUMENT'});
    page.post({type: 'LOGIN_STATUS', isLoggedIn: false});
    await expect(held().sendAliMessage('price 5')).rejects.toThrow();
    stop();
    expect([toasts, asksForSignIn.mock.calls.length]).toEqual([['国际站登录已失效，请重新登录后再发送'], 1]);
    page.showList();
    await held().retryAliPendingMessage(held().aliMessages.at(-1)!._tempId!);
    expect(page.sent).toEqual(['A: price 5']);
  });

  it('with a picture is sent only while its buyer is shown, logs no bytes, and can be sent again', async () => {
    const picked = {assets: [{uri: 'file:///a', type: 'image'}]};
    await open('A');
    mockPick.mockImplementationOnce(() => open('B').then(() => picked)).mockResolvedValue(picked);
    await held().sendAliImage();
    await held().sendAliImage();
    expect(page.sent).toEqual(['B: data:image/jpeg;base64,QUJD']);
    expect(JSON.stringify(jest.mocked(console.log).mock.calls)).not.toContain('QUJD');

    unregisterOneTalkAPI();
    await expect(held().sendAliImage()).rejects.toThrow();
    expect([texts().at(-1), toasts]).toEqual([' (error)', [`A：${SEND_FAILED}`, SEND_FAILED]]);
    registerOneTalkAPI(() => page.host);
    await held().retryAliPendingMessage(held().aliMessages.at(-1)!._tempId!);
    expect(page.sent).toHaveLength(2);
  });

  it('with a picture is sent once that is uploaded, however long it takes, and holds no text up', async () => {
    jest.useFakeTimers({doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask']});
    await open('A');
    mockPick.mockResolvedValue({assets: [{uri: 'file:///a', type: 'image/png'}]});
    const {readOpenSession} = page.methods;
    page.methods.readOpenSession = () => {
      const shown = page.talks.A!;
      return sessionDetail('A', {messages: shown.filter(({contentType}) => contentType === 'text'), shown});
    };
    const sending = held().sendAliImage();
    await settle();
    const next = held().sendAliMessage('the drawing');
    await jest.advanceTimersByTimeAsync(30_000);
    await next;
    expect([page.sent.at(-1), texts().slice(2)]).toEqual(['A: the drawing', [' (sending)', 'the drawing']]);
    page.methods.readOpenSession = readOpenSession!;
    await jest.advanceTimersByTimeAsync(1000);
    await sending;
    jest.useRealTimers();
    expect([texts().slice(2), toasts]).toEqual([['', 'the drawing'], []]);
  });

  it('goes out behind the pictures that were sent before it, also where the page is asked twice', async () => {
    await open('A');
    mockPick.mockResolvedValue({assets: [{uri: 'file:///a', type: 'image/png'}]});
    const {uploadImageFromComputer} = page.methods;
    const next: Promise<void>[] = [];
    page.methods.uploadImageFromComputer = async () => {
      page.methods.uploadImageFromComputer = uploadImageFromComputer!;
      next.push(held().sendAliImage());
      await settle();
      next.push(held().sendAliMessage('the drawings'));
      await settle();
      throw Object.assign(new Error('Elsewhere'), {code: 'SESSION_LEFT'});
    };
    await held().sendAliImage();
    await Promise.all(next);
    const picture = expect.stringContaining('data:');
    expect(page.sent).toEqual([picture, picture, 'A: the drawings']);
  });

  it('with a picture that the app did not live to send is said to be unsent', async () => {
    await open('A');
    mockPick.mockResolvedValue({assets: [{uri: 'file:///a', type: 'image/png'}]});
    page.hold('uploadImageFromComputer');
    void held().sendAliImage();
    await settle();
    page = new TestInbox();
    talk('A', 2);
    await restart();
    await open('A');
    const left = held().aliMessages.at(-1)!;
    expect(left).toMatchObject({_status: 'error', content_type: 'image'});
    await held().retryAliPendingMessage(left._tempId!);
    expect([page.sent, held().aliMessages.at(-1)]).toEqual([[], left]);
  });
});

it.each([
  ['is pulled and stored', () => undefined, [PULL_BEGINS, 'Tessaly已经查看完成，请继续提问']],
  ['is there already', () => (override = () => json({data: {id: 1, fully_sync: true}})), []],
  ['is not found', () => (page.methods.scrollLoadHistoryToTop = () => null), [PULL_BEGINS]],
  [
    'is refused',
    () => (override = ({method}) => (method === 'POST' ? json({}, 500) : undefined)),
    [PULL_BEGINS],
  ],
  [
    'nobody is signed in to read',
    () => {
      page.post({type: 'DOCUMENT'});
      page.post({type: 'LOGIN_STATUS', isLoggedIn: false});
    },
    [],
  ],
  ['the inbox lacks', () => Object.assign(page, {rows: [], open: undefined}), []],
])('tells truly, and once for two requests, of a whole history that %s', async (_case, arrange, told) => {
  await open('A');
  arrange();
  await Promise.all([held().loadFullSessionMessages(), held().loadFullSessionMessages()]);
  expect(toasts).toEqual(told);
});

it('tells where it goes on with a history if another conversation was opened before the page came to it', async () => {
  await open('A');
  page.open = 'B';
  const release = page.hold('loadSessionDetail');
  const pulling = held().loadFullSessionMessages();
  await settle();
  const opening = open('B');
  release();
  await Promise.all([pulling, opening]);
  expect(toasts).toEqual(['已打开其他会话，回到与A的会话后，Tessaly会继续查看']);
  await open('A');
  await settle();
  expect(toasts.slice(1)).toEqual([PULL_BEGINS, 'Tessaly已经查看完成，请继续提问']);
});

it('reads a history back once, although the page never says that this is all of it', async () => {
  await open('A');
  page.methods.scrollLoadHistoryToTop = () => sessionDetail('A', {hasReachedTop: false});
  await held().loadFullSessionMessages();
  await held().loadFullSessionMessages();
  expect(page.asked.filter(method => method === 'scrollLoadHistoryToTop')).toHaveLength(1);
});

it('stores the customer card of the selected buyer, whoever the page has open', async () => {
  await open('A');
  page.open = 'B';
  server.requests.length = 0;
  await held().syncCustomerDetailInfo();
  expect(server.requests[0]?.body).toMatchObject({ali_inquirer_id: 'A'});
});
