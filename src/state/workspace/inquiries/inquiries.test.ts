import {setGlobalToastAdapter} from '@/core/toast';
import {triggerOneTalkLogoutEvent} from '@/onetalk/eventHub';
import {getOneTalkLoginState, setOneTalkLoggedIn} from '@/onetalk/loginState';
import {offerPageRenewal, registerOneTalkAPI, unregisterOneTalkAPI} from '@/onetalk/registry';
import {muteConsole} from '@/testing/muteConsole';
import {sessionRow, TestInbox} from '@/testing/testInbox';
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

const BACKEND_IDS: Record<string, number> = {A: 1, B: 2};
const SEND_FAILED = '发送失败，请稍后重试';
const PULL_BEGINS = '会话尚未同步完成，Tessaly正在查看会话，请稍等';

let server: TestServer;
let page: TestInbox;
let workspace: TestWorkspace;
let stopListening: () => void;
let toasts: string[];
/** How many messages the backend holds of each inquirer. */
let storedCount: number;
let override: (request: SentRequest) => Response | Promise<Response> | undefined;

const held = () => workspace.store.getState();
const listed = () => held().aliInquirers.map(row => row.id);
const texts = () =>
  held().aliMessages.map(({content, _status}) => (_status ? `${content} (${_status})` : content));
const openings = () => page.asked.filter(method => method === 'loadSessionDetail').length;

function answer(request: SentRequest): Response {
  const [, cid] = /^\/inquirers\/ali\/(\w+)\?/.exec(request.path) ?? [];
  if (cid) return cid in BACKEND_IDS ? json({data: {inquirer_id: BACKEND_IDS[cid]}}) : json({}, 404);
  const [, id] = /^\/inquirers\/(\d)\/messages/.exec(request.path) ?? [];
  if (!id) return json({data: {id: 1}});
  const newestFirst = Array.from({length: storedCount}, (_, back) => storedCount - back);
  return pageOf(
    newestFirst.map(number => ({id: number, content: `${id === '1' ? 'A' : 'B'}${number}`})),
    request,
  );
}

/** Holds the answers to a path back until the returned function is called. */
function holdRequests(prefix: string): () => void {
  let release!: () => void;
  const released = new Promise<void>(resolve => (release = resolve));
  override = request => (request.path.startsWith(prefix) ? released.then(() => answer(request)) : undefined);
  return release;
}

async function open(cid: string) {
  held().handleBackToAli(cid);
  await settle();
}

beforeEach(async () => {
  muteConsole();
  jest.spyOn(console, 'info').mockImplementation(() => undefined);
  toasts = [];
  setGlobalToastAdapter({show: text => toasts.push(text)});
  storedCount = 2;
  override = () => undefined;
  server = new TestServer();
  server.replyWith((request: SentRequest) => override(request) ?? answer(request));
  await signIn('token');

  page = new TestInbox();
  registerOneTalkAPI(() => page.host);
  workspace = createTestWorkspace();
  stopListening = workspace.listen();
  setOneTalkLoggedIn(false);
  setOneTalkLoggedIn(true, {id: 's1'});
  await held().refreshAliInquirerList();
  await settle();
});
afterEach(() => stopListening());

describe('the list', () => {
  it('keeps known rows in their place, unchanged ones as they are, and takes the page’s order on request', async () => {
    const [rowOfA] = held().aliInquirers;
    page.rows = [sessionRow('B', {unreadCount: 3}), sessionRow('A')];
    await held().refreshAliInquirerList();
    expect(held()).toMatchObject({aliInquirers: [{id: 'A'}, {unread_count: 3}], showNoNewInquirersTip: true});
    expect(held().aliInquirers[0]).toBe(rowOfA);

    page.rows = [sessionRow('C'), sessionRow('B')];
    await held().loadMoreAliInquirers('B');
    expect([listed(), held().aliInquirerTotal, held().showNoNewInquirersTip]).toEqual([
      ['A', 'B', 'C'],
      3,
      false,
    ]);
    await held().hardRefreshAliInquirerList();
    expect(listed()).toEqual(['C', 'B']);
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
      const {scrollLoadSessionList: scroll} = page.methods;
      let looks = 0;
      page.methods.scrollLoadSessionList = anchor =>
        ++looks % 3 ? [sessionRow(anchor.ali_inquirer_id)] : scroll!(anchor);
      await held().seekAliInquirer('G', () => true);
      expect(listed().join('')).toBe('ABCDEFG');
    });

    it('goes on although its last buyer has written, and now stands on top', async () => {
      await held().loadMoreAliInquirers('B');
      order = [...'DABCEFG'];
      await held().loadMoreAliInquirers('D');
      expect([listed().join(''), held().showNoNewInquirersTip]).toEqual(['ABCDE', false]);
    });
  });

  it('stays while a page that failed to load is loaded anew', async () => {
    const renew = jest.fn();
    const withdraw = offerPageRenewal(renew);
    await expect(held().refreshAliInquirerList()).rejects.toThrow();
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
      'the backend does not know the buyer',
      () => (override = () => json({}, 404)),
      ['询盘人信息异常，请刷新页面'],
    ],
    ['the look-up fails', () => (override = () => json({}, 500)), []],
  ])('ends its loading when %s', async (_case, spoil, told) => {
    spoil();
    await open('A');
    expect([held().aliMessageLoading, texts(), toasts]).toEqual([false, [], told]);
  });

  it('shows what the backend holds when the page fails', async () => {
    page.methods.loadSessionDetail = () => Promise.reject({});
    await open('A');
    expect([held().aliMessageLoading, texts(), toasts]).toEqual([false, ['A1', 'A2'], []]);
  });

  it('waits for a new row to reach the backend', async () => {
    let store!: (reply: Response) => void;
    override = ({path}) =>
      path.endsWith('/batch') ? new Promise(resolve => (store = resolve)) : json({}, 404);
    await held().refreshAliInquirerList();
    await open('A');
    override = () => undefined;
    store(json({}));
    await settle();
    expect([texts(), toasts]).toEqual([['A1', 'A2'], []]);
  });

  const buyerWrites = () => {
    page.rows = [sessionRow('A', {lastMsgId: 'm2'})];
    return held().refreshAliInquirerList();
  };
  it.each([
    ['nothing has happened', () => undefined, 0],
    ['the buyer has written', buyerWrites, 1],
    ['the seller has replied', () => held().sendAliMessage('hi'), 1],
    ['another was open', () => open('B').then(() => open('A')), 1],
  ])('of the same buyer, after %s, asks the page %#', async (_case, meanwhile, asked) => {
    await open('A');
    await meanwhile();
    const before = openings();
    await open('A');
    expect([openings() - before, texts()]).toEqual([asked, ['A1', 'A2']]);
  });
});

describe('older messages', () => {
  beforeEach(async () => {
    storedCount = 45;
    await open('A');
  });

  it('go on coming although new ones have shifted the pages', async () => {
    storedCount += 1;
    await held().loadMoreAliMessages();
    expect(texts()[0]).toBe('A27');
    await held().loadMoreAliMessages();
    expect(texts()).toEqual(Array.from({length: 29}, (_, at) => `A${17 + at}`));
  });

  it('end at the first message, and no newer one is put on top', async () => {
    storedCount = 8;
    await open('B');
    storedCount += 1;
    await held().loadMoreAliMessages();
    expect([texts()[0], texts().length, hasOlderMessages(held())]).toEqual(['B1', 8, false]);
  });

  it('do not follow the user to another buyer', async () => {
    const release = holdRequests('/inquirers/1/messages');
    void held().loadMoreAliMessages();
    await settle();
    await open('B');
    release();
    await settle();
    expect([texts().length, texts()[0], held().aliMessageLoadingMore]).toEqual([10, 'B36', false]);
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
    const release = page.hold('getCustomerDetailInfo');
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
    expect(texts()).toEqual(['B1', 'B2']);
    await open('A');
    expect(texts()).toEqual(['A1', 'A2', 'for A (error)']);

    page.methods.sendMessage = sendMessage!;
    const releaseRetry = page.hold('sendMessage');
    void held().retryAliPendingMessage(held().aliMessages.at(-1)!._tempId!);
    await open('A');
    releaseRetry();
    await settle();
    // The copy gives way to what the backend holds.
    expect([page.sent, texts()]).toEqual([['A: for A'], ['A1', 'A2']]);
  });

  it('with a picture is sent only while its buyer is shown, logs no bytes, and cannot be retried', async () => {
    const picked = {assets: [{uri: 'file:///a', type: 'image'}]};
    await open('A');
    mockPick.mockImplementationOnce(() => open('B').then(() => picked)).mockResolvedValue(picked);
    await held().sendAliImage();
    await held().sendAliImage();
    expect(page.sent).toEqual(['B: data:image/jpeg;base64,QUJD']);
    expect(JSON.stringify(jest.mocked(console.log).mock.calls)).not.toContain('QUJD');

    unregisterOneTalkAPI();
    await held().sendAliImage();
    await held().retryAliPendingMessage(held().aliMessages.at(-1)!._tempId!);
    expect([texts().at(-1), toasts]).toEqual([' (error)', [SEND_FAILED, '图片消息暂不支持重发']]);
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
])('tells truly, and once for two requests, of a whole history that %s', async (_case, arrange, told) => {
  await open('A');
  arrange();
  await Promise.all([held().loadFullSessionMessages(), held().loadFullSessionMessages()]);
  expect(toasts).toEqual(told);
});

it('stores the customer card of the selected buyer, whoever the page has open', async () => {
  await open('A');
  page.open = 'B';
  server.requests.length = 0;
  await held().syncCustomerDetailInfo();
  expect(server.requests[0]?.body).toMatchObject({ali_inquirer_id: 'A'});
});
