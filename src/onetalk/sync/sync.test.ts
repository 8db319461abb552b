import {muteConsole} from '@/testing/muteConsole';
import {sessionDetail, sessionRow, talkOf, TestInbox} from '@/testing/testInbox';
import {json, signIn, TestServer} from '@/testing/testServer';
import {onOneTalkEvent, triggerOvraLogoutEvent} from '../eventHub';
import {getOneTalkLoginState, resetOneTalkLoginState, subscribeOneTalkLoginState} from '../loginState';
import {registerOneTalkAPI} from '../registry';
import {ONETALK_SITES} from '../sites';
import {noteConversationInView} from './unseen';
import {handleSessionUpdated} from './uploads';

const SIGNED_IN = {type: 'LOGIN_STATUS', isLoggedIn: true, aliId: 's1', name: 'li Wei'};
const listOf = (...sessions: object[]) => ({type: 'EVENT', name: 'SESSION_LIST_CHANGED', data: {sessions}});

let server: TestServer;
let page: TestInbox;
let events: string[];
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const bodies = () => Object.fromEntries(server.requests.map(({path, body}) => [path, body]));

onOneTalkEvent('OneTalkSyncSessionListStart', () => events.push('start'));
onOneTalkEvent('OneTalkSyncSessionListEnd', () => events.push('end'));
onOneTalkEvent('SESSION_LIST_CHANGED', () => events.push('list'));
onOneTalkEvent('NEW_TM_UNREAD_MESSAGES', ({sessions}) =>
  events.push(...sessions.map(row => `${row.name}: ${row.lastMessageContent}`)),
);

beforeEach(async () => {
  muteConsole();
  jest.spyOn(console, 'info').mockImplementation(() => undefined);
  await signIn('token');
  jest.useFakeTimers();
  server = new TestServer();
  server.replyWith({data: {id: 7}});
  page = new TestInbox();
  registerOneTalkAPI(() => page.host);
  resetOneTalkLoginState();
  events = [];
});
afterEach(() => jest.useRealTimers());

describe('a sign-in', () => {
  it('is followed once by the word that the list has come, however late, and always tells who it is', async () => {
    page.post({type: 'DOCUMENT'});
    const heard = jest.fn();
    const stop = subscribeOneTalkLoginState(heard);
    page.post(SIGNED_IN);
    page.post(SIGNED_IN);
    page.post({...SIGNED_IN, aliId: 's2', name: undefined});
    stop();
    expect(heard.mock.calls).toMatchObject([[{id: 's1'}], [{id: 's2', name: 'li Wei'}]]);
    await pass(20_000);
    expect(events).toEqual(['start']);
    page.rows = [{...sessionRow('A', {ownerAliId: 's2'}), unreadCount: 'many' as never}];
    page.showList();
    await pass(0);
    expect(events).toEqual(['start', 'list', 'end']);
  });

  it('whose list never comes raises no end, and waits for it at the next report', async () => {
    page.post({type: 'DOCUMENT'});
    page.post(SIGNED_IN);
    await pass(60_000);
    page.post(SIGNED_IN);
    expect(events).toEqual(['start', 'start']);
  });

  it('without an id takes that of the list', async () => {
    page.post({...SIGNED_IN, aliId: ''});
    expect(getOneTalkLoginState()).toMatchObject({isLoggedIn: true, isSignedOut: false});
    page.showList();
    expect(getOneTalkLoginState().id).toBe('s1');
  });
});

describe('unread messages', () => {
  const row = (lastMessageContent: string, unreadCount: number) =>
    sessionRow('a', {name: 'Anna', lastMsgId: lastMessageContent, lastMessageContent, unreadCount});
  const tell = async (...rows: object[]) => {
    page.post(listOf(...rows));
    await pass(0);
  };

  it('are told once, also after a restart of the app', async () => {
    await tell(row('Price?', 1));
    await tell({...row('Price?', 1), contactTime: '1分钟前'});
    await tell(row('Well?', 2));
    await tell(row('Well?', 0));
    expect(events.filter(event => event.includes(': '))).toEqual(['Anna: Price?', 'Anna: Well?']);
    events = [];
    const stopReading = noteConversationInView('a');
    await tell(row('Still there?', 1));
    stopReading();
    expect(events).toEqual(['list']);
    events = [];
    // What is held in memory goes with the user, but he comes back.
    triggerOvraLogoutEvent();
    await tell(
      row('Still there?', 1),
      sessionRow('b', {name: 'Bob', lastMessageContent: 'Hi', unreadCount: 1}),
    );
    expect(events.filter(event => event.includes(': '))).toEqual(['Bob: Hi']);
  });

  it.each([
    ['the message first', ['Price? 0', 'Price? 1'], ['Price?'], 1],
    ['its count first', ['Hi 1', 'Price? 1'], ['Price?'], 1],
    ['the message first, and a load in between', ['Price? 0', 'load', 'Price? 1'], ['Price?'], 1],
    ['its count first, and a load in between', ['Hi 1', 'load', 'Price? 1'], ['Price?'], 1],
    ['two messages, each before its count', ['One 0', 'One 1', 'Two 1', 'Two 2'], ['One', 'Two'], 2],
    ['two messages behind their counts', ['Hi 1', 'Hi 2', 'One 2', 'Two 2'], ['One', 'Two'], 2],
    ['the seller answers at once', ['Hi 1', 'Price? 1', 'Ten. 1'], ['Price?'], 1],
    ['he has read it elsewhere in between', ['Hi 1', 'Hi 0', 'Ten. 0'], [], 0],
    ['the buyer writes again right after the answer', ['Hi 1', 'Ten. 0', 'Ten. 1', 'Ok 1'], ['Ok'], 1],
    ['a count long after the message is none of it', ['Ten. 0', 'later', 'Ten. 1'], [], 1],
    ['a message long after the count is none of it', ['Hi 1', 'later', 'Ten. 1'], [], 0],
    ['the message first, right after a start', ['start', 'Price? 0', 'Price? 1'], ['Price?'], 1],
    ['its count first, right after a start', ['start', 'Hi 1', 'Price? 1'], ['Price?'], 1],
    ['the message first, of a new buyer', ['new', 'Price? 0', 'Price? 1'], ['Price?'], 1],
  ])('are told once where their row changes in two steps: %s', async (name, steps, texts, mark) => {
    let cid = name;
    let unread = 0;
    const stop = onOneTalkEvent('SESSION_LIST_CHANGED', ([first]) => (unread = first?.unreadCount ?? 0));
    const show = (cid: string, id: string) => {
      const messages = sessionDetail(cid).messages.map(message => ({...message, messageId: id}));
      const session = sessionDetail(cid, {lastMsgId: id, messages});
      page.post({type: 'EVENT', name: 'CONVERSATION_CHANGED', data: {session}});
    };
    const tellStep = (step: string) => {
      const [text = '', count] = step.split(' ');
      const changes = {name, lastMsgId: text, lastMessageContent: text, unreadCount: Number(count)};
      return tell(sessionRow(cid, changes));
    };
    await tellStep('Hi 0');
    show(name, 'Hi');
    show('another', 'm1');
    await pass(5000);
    events = [];
    for (const step of steps) {
      if (step === 'load') page.post({type: 'DOCUMENT'});
      else if (step === 'later') await pass(3000);
      else if (step === 'start') triggerOvraLogoutEvent();
      else if (step === 'new') cid = `new ${name}`;
      else await tellStep(step);
      await pass(500);
    }
    stop();
    expect([events.filter(event => event.includes(': ')), unread]).toEqual([
      texts.map(text => `${name}: ${text}`),
      mark,
    ]);
  });

  it('are told no second time after a long list was read', async () => {
    await tell(row('And now?', 1));
    page.rows = Array.from({length: 600}, (_, at) => sessionRow(`other ${at}`));
    await page.host.loadSessionList();
    events = [];
    await tell(row('And now?', 1));
    expect(events).toEqual(['list']);
  });
});

describe('messages that the page reads in the user’s place', () => {
  let counts: Record<string, number>;
  const stops = [
    onOneTalkEvent('SESSION_LIST_CHANGED', rows => {
      counts = Object.fromEntries(rows.map(({name, unreadCount}) => [name, unreadCount]));
    }),
    onOneTalkEvent('MARK_CHANGED', ({cid, unreadCount}) => {
      counts[cid === 'a' ? 'Anna' : 'Bob'] = unreadCount;
    }),
  ];
  afterAll(() => stops.forEach(stop => stop()));
  const list = async (unreadOfBob: number, unreadOfAnna = 0, last = '') => {
    const rowOf = (cid: string, name: string, unreadCount: number) =>
      sessionRow(cid, {name, unreadCount, lastMsgId: last || `${cid}0`});
    page.rows = [rowOf('a', 'Anna', unreadOfAnna), rowOf('b', 'Bob', unreadOfBob)];
    page.post(listOf(...page.rows));
    await pass(0);
  };
  /** The buyer has written those with an odd number. */
  const talk = async (first: number, last: number, changes = {}, cid = 'a') => {
    const messages = talkOf(cid, first, last);
    const newest = {lastMsgId: `${cid}${last}`, lastMessageContent: `${cid}${last}`};
    const session = sessionDetail(cid, {name: 'Anna', ...newest, messages, ...changes});
    page.post({type: 'EVENT', name: 'CONVERSATION_CHANGED', data: {session}});
    await pass(0);
  };
  const read = async (cid: string, last: number) => {
    const stopReading = noteConversationInView(cid);
    await talk(1, last, {}, cid);
    stopReading();
  };
  const told = () => events.splice(0).filter(event => event.includes(': '));

  it('are told once as they come, and count until he has seen them', async () => {
    await list(0, 0, 'a8');
    await talk(4, 5, {isComing: true});
    await talk(4, 7);
    await talk(1, 8);
    expect([told(), counts]).toEqual([[], {Anna: 0, Bob: 0}]);
    // For a moment the page counts it all the same.
    await list(0, 1, 'a9');
    await talk(1, 9);
    await list(0, 0, 'a9');
    await talk(1, 9, {hasReachedTop: true});
    expect([told(), counts]).toEqual([['Anna: a9'], {Anna: 1, Bob: 0}]);
    // An automatic reply is not his.
    await talk(1, 10);
    await list(0, 0, 'a10');
    expect([told(), counts.Anna]).toEqual([[], 1]);

    await read('a', 11);
    await list(0, 1, 'a11');
    // Its row may come later than the message that he has read.
    expect(counts.Anna).toBe(0);
    await page.host.loadSessionDetail({ali_inquirer_id: 'a'});
    await list(0, 0, 'a11');
    expect([told(), counts.Anna]).toEqual([[], 0]);
    await talk(1, 13);
    expect([told(), counts.Anna]).toEqual([['Anna: a13'], 1]);
    await read('a', 13);
  });

  it('are told also where they come while their conversation is being opened', async () => {
    await talk(1, 2);
    await list(0);
    // The newest come first.
    page.methods.loadSessionDetail = () =>
      sessionDetail('b', {messages: talkOf('b', 3, 3), lastMsgId: 'b0', isComing: true});
    await page.host.loadSessionDetail({ali_inquirer_id: 'b'});
    await talk(0, 3, {name: 'Bob'}, 'b');
    expect([told(), counts]).toEqual([['Bob: b3'], {Anna: 0, Bob: 2}]);
    await read('b', 3);
  });

  it('are told also where the page shows them only as it leaves for the next buyer, who writes as well', async () => {
    await talk(1, 14);
    await list(0, 0, 'a14');
    await read('b', 3);
    await talk(1, 14);
    // The row is ahead of the conversation.
    await list(0, 0, 'a15');
    page.methods.loadSessionDetail = async () => {
      await talk(1, 15);
      page.tellProgress();
      await pass(0);
      // The page counts him until it has opened him.
      await list(1, 0, 'b5');
      await list(0, 0, 'b5');
      const newest = {lastMsgId: 'b5', lastMessageContent: 'b5'};
      return sessionDetail('b', {name: 'Bob', messages: talkOf('b', 1, 5), ...newest});
    };
    await page.host.loadSessionDetail({ali_inquirer_id: 'b'});
    expect([told(), counts]).toEqual([['Anna: a15', 'Bob: b5'], {Anna: 1, Bob: 1}]);
    await read('a', 15);
    await read('b', 5);
  });

  it('stay unread when a call has opened their conversation, and not when they were read elsewhere', async () => {
    await talk(1, 2);
    await list(2, 0, 'b7');
    await page.host.loadSessionDetail({ali_inquirer_id: 'b'});
    await list(0, 0, 'b7');
    expect(counts.Bob).toBe(2);
    await talk(1, 2);
    await list(1, 0, 'b9');
    expect(counts.Bob).toBe(3);
    await read('b', 9);
    await list(0);

    // After a load the page opens one by itself.
    page.post({type: 'DOCUMENT'});
    await list(0, 2);
    await talk(1, 2);
    await list(0);
    expect(counts.Anna).toBe(2);
    await read('a', 2);

    await list(1, 0, 'b10');
    await list(0, 0, 'b10');
    expect(counts.Bob).toBe(0);
  });

  it('stay as many when the page counts them once more after a restart', async () => {
    page.methods.loadSessionDetail = () => {
      page.tellProgress();
      return null;
    };
    for (const last of ['b12', 'b12', 'b12']) {
      await list(1, 0, last);
      await page.host.loadSessionDetail({ali_inquirer_id: 'b'});
      await list(0, 0, last);
      triggerOvraLogoutEvent();
      page.post({type: 'DOCUMENT'});
    }
    expect(counts.Bob).toBe(1);
    await list(2, 0, 'b14');
    expect(counts.Bob).toBe(3);
  });

  it('are seen where the last one shows, also while the rest is still coming', async () => {
    await list(0, 1, 'a21');
    expect(counts.Anna).toBe(1);
    const stopReading = noteConversationInView('a');
    await talk(20, 20, {isComing: true});
    expect(counts.Anna).toBe(1);
    await talk(20, 21, {isComing: true});
    stopReading();
    expect(counts.Anna).toBe(0);
  });

  it('count from nothing again once their conversation was opened below the rows that the page tells of', async () => {
    const carl = (lastMsgId: string) => sessionRow('c', {name: 'Carl', lastMsgId, unreadCount: 1});
    await list(0);
    page.rows = [...page.rows, carl('c1')];
    await page.host.loadSessionList();
    // The page still counts what it is about to read.
    page.methods.loadSessionDetail = () => {
      page.tellProgress();
      return sessionDetail('c', {messages: talkOf('c', 1, 1), lastMsgId: 'c1', unreadCount: 1});
    };
    const stopReading = noteConversationInView('c');
    await page.host.loadSessionDetail({ali_inquirer_id: 'c'});
    stopReading();
    await talk(1, 2);
    page.post(listOf(carl('c3')));
    expect([told(), counts.Carl]).toEqual([['Carl: '], 1]);
  });

  it('stay unread where he goes on to another buyer before he has seen any', async () => {
    await read('b', 14);
    await read('a', 22);
    await list(2, 0, 'b16');
    page.methods.loadSessionDetail = () => {
      page.tellProgress();
      return new Promise(() => undefined);
    };
    void page.host.loadSessionDetail({ali_inquirer_id: 'b'});
    await pass(0);
    // As the page leaves him, it has counted him as read.
    await talk(1, 16, {name: 'Bob'}, 'b');
    void page.host.loadSessionDetail({ali_inquirer_id: 'a'});
    await pass(0);
    await list(0, 0, 'b16');
    expect(counts.Bob).toBe(2);
  });

  it('are told also after another buyer could not be opened', async () => {
    await read('a', 22);
    await page.host.loadSessionDetail({ali_inquirer_id: 'gone'});
    // The page counts nothing that comes in its open conversation.
    await list(0, 0, 'a23');
    await talk(1, 23);
    expect([told(), counts.Anna]).toEqual([['Anna: a23'], 1]);
  });
});

describe('what a page says', () => {
  it.each([
    [ONETALK_SITES.inbox, true],
    [`${ONETALK_SITES.login}/form?next=1`, true],
    [`${ONETALK_SITES.inbox}.evil.example`, false],
    [`https://evil.example/${ONETALK_SITES.inbox}`, false],
    ['null', false],
  ])('from %s is believed: %s', (sender, isBelieved) => {
    page.post(SIGNED_IN, sender);
    page.post(listOf(), sender);
    expect([getOneTalkLoginState().isLoggedIn, events.includes('list')]).toEqual([isBelieved, isBelieved]);
  });

  it('signs the seller out from anywhere', () => {
    page.post(SIGNED_IN);
    page.post({type: 'LOGIN_STATUS', isLoggedIn: false}, 'https://elsewhere.example');
    expect(getOneTalkLoginState()).toMatchObject({isLoggedIn: false, isSignedOut: true});
  });

  it('is parsed at most once, and dropped unless it makes sense', () => {
    const odd = [null, 7, {type: 'RESULT', ok: true}, {...listOf(), data: {}}, {...SIGNED_IN, __type: 'log'}];
    const lines = [
      {type: 'CONSOLE_LOG', level: 'error', message: 'the page’s own'},
      {type: 'CONSOLE_LOG', level: 'warn', message: '[OneTalk][x] a warning'},
      {type: 'CONSOLE_LOG', level: 'error', message: '[OneTalk][x] an error'},
    ];
    jest.mocked(console.error).mockClear();
    const parse = jest.spyOn(JSON, 'parse');
    for (const message of [...odd, ...lines]) page.post(message as object);
    // All but the page's own line.
    expect(parse).toHaveBeenCalledTimes(7);
    parse.mockRestore();
    expect(events).toEqual([]);
    expect(jest.mocked(console.error).mock.calls).toEqual([
      ['[OneTalk] WebView error:', '[OneTalk][x] an error'],
    ]);
  });
});

describe('a conversation', () => {
  it('is stored with what the page showed of its buyer, and nothing in place of the rest', async () => {
    const customerCardInfo = {
      companyName: 'Acme',
      email: null,
      countryName: '',
      registrationTime: null,
      buyerTags: [],
    };
    await handleSessionUpdated(sessionDetail('a/1', {name: 'Anna', customerCardInfo, hasReachedTop: false}));
    const conversation = {owner_ali_id: 's1', unread_count: 0, last_message_content: ''};
    const message = {
      ali_message_id: 'm1',
      type: 'BUYER',
      content_type: 'text',
      content: 'from a/1',
      timestamp: '1',
      name: 'a/1',
    };
    expect(bodies()).toEqual({
      '/inquirers': {...conversation, ali_inquirer_id: 'a/1'},
      '/inquirers/7/data/batch': {
        items: [
          {key: 'inquiry.contact.name', value: 'Anna', ref: 'alibaba'},
          {key: 'inquiry.company.name', value: 'Acme', ref: 'alibaba'},
        ],
      },
      '/inquirers/ali/a%2F1/messages': {
        ...conversation,
        messages: [{...message, url_list: [], content_payload: null}],
        fully_sync: false,
        version: 2,
      },
    });
  });

  it.each([
    ['/inquirers', false, 1],
    ['/inquirers/ali/A/messages', '添加询盘人消息失败', 3],
  ])('is not stored when %s is refused', async (refused, outcome, requests) => {
    server.replyWith(({path}: {path: string}) => json({data: {id: 7}}, path === refused ? 202 : 200));
    expect(await handleSessionUpdated(sessionDetail('A')).catch(({message}) => message)).toBe(outcome);
    expect(server.requests).toHaveLength(requests);
  });
});
