import {act, renderHook} from '@testing-library/react-native';
import {onCrossPlatformEvent} from '@/core/eventBus';
import {setGlobalToastAdapter} from '@/core/toast';
import {recordedAnswer, recordedMessages, recordedPlaces} from '@/testing/recordedAnswer';
import {keepFresh} from '@/state/freshness/freshness';
import {newChatId, StreamTestServer, WRITTEN_MS} from '@/testing/streamTestServer';
import {json, signIn} from '@/testing/testServer';
import {serverNow} from '@/core/serverClock';
import {parseActions} from '../actions/messageActions';
import {checkOpenChats, createChatStore, endSession} from '../chatStore';
import {changeComposerDraft, clearComposer, composerDraftOf} from '../composerDrafts';
import {NEW_CHAT} from '../messages/messageRecords';
import {provideHandOver, type BuyerGaps} from '../handOver';
import {createFixedSource} from '../messages/messageSource';
import {useHasOpenQuestion} from '../messages/useChatMessages';
import type {ChatMessage, ChatStreamRequest} from '../types';
import {createUnsentQuestions} from '../unsentQuestions';
import type {ChatStreamEvent} from './applyStreamEvent';

const chat = createChatStore().getState();
const toasts: string[] = [];
let server: StreamTestServer;
let chatId: number;

const wait = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
const texts = () => chat.getMessagesFromMemory(chatId).map(({message}) => message);
const QUESTION: ChatMessage = {id: '1700000000000', type: 'USER', message: '你好', waiting: true};

/** Asks as the composer does: the question shows at once, with a name of its own. */
async function ask(request: Partial<ChatStreamRequest> = {}): Promise<void> {
  const question = {...QUESTION, ...(request.message && {message: request.message})};
  chat.setMessages(chatId, messages => [...messages, question]);
  chat.startSSEStream({
    chatId,
    message: question.message,
    accessToken: 'T1',
    userId: 'u1',
    waitingMessageId: String(question.id),
    ...request,
  });
  await wait();
}

const resume = () =>
  chat.startSSEStream({chatId, message: '', accessToken: 'T1', userId: 'u1', isResume: true});
/** What went back to the user, each with the reason that he was told. He takes it out of the composer. */
const given = () => {
  const texts = composerDraftOf(chatId).text.split('\n').filter(Boolean);
  clearComposer(chatId);
  return texts.map(text => [toasts.shift(), text]);
};
function loseNetwork(): void {
  server.answerStream = () => 'unreachable';
  server.answerCall = () => Promise.reject(new TypeError('Network request failed'));
}
function findNetwork(): void {
  server.answerStream = () => 'open';
  server.answerCall = () => json({data: server.messages});
}
const piece = (v: string, mid = 2): ChatStreamEvent => ({type: 'f', mid, v});
const confirmation: ChatStreamEvent = {type: 'query_message', v: {id: 1, type: 'USER', message: '你好'}};

beforeEach(async () => {
  jest.useFakeTimers({doNotFake: ['nextTick', 'queueMicrotask']});
  jest.spyOn(console, 'log').mockImplementation(() => undefined);
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  toasts.length = 0;
  setGlobalToastAdapter({show: text => toasts.push(text)});
  server = new StreamTestServer();
  chatId = newChatId();
  await signIn('T1');
});

// A chat that is cut off would go on in the next test.
afterEach(() => chat.stopSSEStream(chatId));

describe('the request', () => {
  it('asks a new question without the last event id', async () => {
    chat.setEventId(chatId, 'e/7');
    await ask({quotes: null, is_hunter_enabled: false});
    const {query, headers, body} = server.last.request;
    expect([...query]).toEqual([['check', 'false']]);
    expect(headers).toMatchObject({Authorization: 'Bearer T1', 'X-OS': 'android'});
    expect(JSON.stringify(body)).toBe(
      JSON.stringify({
        message: '你好',
        user_id: 'u1',
        accessToken: 'T1',
        lastEventId: '',
        conversationId: chatId,
        files: [],
        resume_value: null,
        message_id: null,
        is_tendata_enabled: true,
        is_hunter_enabled: false,
        quotes: [],
      }),
    );
  });

  it('resumes behind the last event', async () => {
    chat.setEventId(chatId, 'e/7');
    resume();
    await wait();
    expect([...server.last.request.query]).toEqual([
      ['check', 'true'],
      ['lastEventId', 'e/7'],
    ]);
    expect(server.last.request.body).toMatchObject({message: '', lastEventId: 'e/7'});
  });
});

describe('a question about a buyer', () => {
  let end: (lacks: BuyerGaps) => void;
  let stopProviding: () => void;
  beforeEach(() => {
    const lacks = new Promise<BuyerGaps>(resolve => (end = resolve));
    stopProviding = provideHandOver(() => ({aliInquirerId: 'A', lacks}));
  });
  afterEach(() => stopProviding());

  it('leaves once his messages are there, and says for good what could not be had', async () => {
    await ask();
    await wait(4000);
    expect([server.connections.length, chat.getSSEStreamState(chatId).isGenerating]).toEqual([0, true]);
    end({lacks_buyer_news: true, lacks_buyer_history: true});
    await wait();
    server.last.send(confirmation);
    server.messages = [{id: 1, type: 'USER', message: '你好'}];
    await chat.refreshMessagesFromServer(chatId);
    expect(chat.getMessagesFromMemory(chatId)).toMatchObject([
      {id: 1, ali_inquirer_id: 'A', lacks_buyer_news: true, lacks_buyer_history: true},
    ]);
  });

  it('is the user’s again when he stops it before', async () => {
    await ask();
    expect(await chat.stopChatGeneration(chatId)).toBe(true);
    end({});
    await wait();
    expect([server.connections.length, texts(), chat.getSSEStreamState(chatId).isGenerating]).toEqual([
      0,
      [],
      false,
    ]);
    expect(given()).toEqual([['已停止，问题尚未发送', '你好']]);
  });

  it('leaves once when he has left the app meanwhile', async () => {
    await ask();
    chat.stopAllSSEStreams();
    end({});
    await wait();
    expect(server.connections).toHaveLength(0);
    chat.setSSEAppSuspended(false);
    await wait();
    expect(server.connections.map(({request}) => request.body)).toMatchObject([{message: '你好'}]);
  });
});

it('gives the whole answer once, however often the connection breaks', async () => {
  await ask();
  for (const [id, event] of recordedAnswer.entries()) {
    server.last.send(event, String(id));
    await wait();
    // Each new connection goes on behind the last event that arrived.
    if (event.close || event.done) continue;
    server.last.break();
    await wait(1000);
    expect(server.last.request.query.get('lastEventId')).toBe(String(id));
  }
  const messages = chat.getMessagesFromMemory(chatId);
  expect(messages.map(({actions: _cards, ...message}) => message)).toEqual(recordedMessages(chatId));
  const results = parseActions(messages[1]?.actions);
  expect(results).toHaveLength(Object.keys(recordedPlaces).length);
  expect(Object.fromEntries(results.map(result => [result?.type, result?.index]))).toEqual(recordedPlaces);
  expect(chat.getSSEStreamState(chatId)).toEqual({isGenerating: false, currentMid: null});
});

it('goes on behind a replayed close, until a resume brings nothing else', async () => {
  chat.setMessages(chatId, [{id: 2, type: 'SYSTEM', message: '甲'}]);
  resume();
  await wait();
  for (const events of [
    [{type: 'f' as const, mid: 2, v: '完'}, {done: true}, {close: true}],
    [{type: 'f' as const, mid: 4, v: '乙'}, {done: true}, {close: true}],
    [{close: true}],
  ]) {
    for (const event of events) server.last.send(event, String(server.connections.length));
    await wait();
  }
  expect(chat.getMessagesFromMemory(chatId).map(({message}) => message)).toEqual(['甲完', '乙']);
  expect(server.connections.map(({isClosed}) => isClosed)).toEqual([true, true, true]);
});

it.each([
  ['finds nothing to stop', false, 0],
  ['is not followed by the end', true, 3000],
])('drops a silent line and resumes when a stop %s', async (_when, stopped, ms) => {
  await ask();
  server.last.send(confirmation, '41');
  const silent = server.last;
  server.answerCall = () => Response.json({data: {stopped}});
  await chat.stopChatGeneration(chatId);
  await wait(ms);
  expect(silent.isClosed).toBe(true);
  expect(server.last.request.query.get('check')).toBe('true');
  expect(chat.getSSEStreamState(chatId).isGenerating).toBe(true);
  server.last.send({close: true});
  await wait();
  expect(chat.getSSEStreamState(chatId).isGenerating).toBe(false);
});

it('asks what a stop has done to an answer whose line is cut', async () => {
  await ask();
  server.last.send(confirmation, '41');
  server.last.break();
  await wait();
  server.answerCall = () => json({data: {stopped: false}});
  await chat.stopChatGeneration(chatId);
  await wait();
  expect(server.connections).toHaveLength(2);
});

it('resumes no answer that was stopped, though its line breaks before the end', async () => {
  await ask();
  for (const event of [confirmation, piece('甲'), {type: 'stopped', mid: 2} as const])
    server.last.send(event);
  server.answerStream = () => 'unreachable';
  server.last.break();
  await wait(60_000);
  expect(chat.getSSEStreamState(chatId).isGenerating).toBe(false);
});

it('can be asked to stop again when nobody has heard of the first stop', async () => {
  await ask();
  server.last.send(confirmation);
  await wait();
  server.answerCall = () => Promise.reject(new TypeError('Network request failed'));
  await chat.stopChatGeneration(chatId);
  await wait(3000);
  expect(chat.getSSEStreamState(chatId).isGenerating).toBe(true);
});

it('tells that a stop was refused, and goes on', async () => {
  await ask();
  server.last.send(confirmation);
  await wait();
  server.answerCall = () => json({error: '没有权限'}, 403);
  await chat.stopChatGeneration(chatId);
  expect(toasts).toEqual(['没有权限']);
  await wait(5000);
  expect(chat.getSSEStreamState(chatId).isGenerating).toBe(true);
  expect(server.connections).toHaveLength(1);
});

it('stops an answer before its question is deleted, and takes nothing more of it', async () => {
  await ask();
  server.last.send(confirmation);
  server.last.send(piece('甲'));
  await wait(WRITTEN_MS);
  server.answerCall = () => json({data: {stopped: true}});
  const deletion = chat.deleteMessages(chatId, ['1', '2']);
  expect(texts()).toEqual([]);
  server.last.send(piece('乙'));
  await wait(WRITTEN_MS);
  await deletion;
  expect(texts()).toEqual([]);
  expect(server.calls.slice(-2)).toEqual([
    `POST /chats/${chatId}/stop`,
    `DELETE /chats/${chatId}/messages?message_ids=1%2C2`,
  ]);
});

it('knows the clock of the server from the confirmation of a question', async () => {
  await ask();
  const created_at = new Date(Date.now() - 180_000).toISOString();
  server.last.send({type: 'query_message', v: {id: 1, type: 'USER', created_at}});
  await wait(2000);
  expect(serverNow() - Date.parse(created_at)).toBe(2000);
});

it('replaces a connection that has brought nothing for 45 seconds, and the answer counts as going on', async () => {
  await ask();
  server.last.send(confirmation, '41');
  await wait(30_000);
  server.last.send(piece('甲'), '42');
  await wait(44_000);
  expect(server.connections).toHaveLength(1);
  const states = jest.fn();
  chat.subscribeSSEState(chatId, states);
  await wait(1000);
  expect(server.connections.map(({isClosed}) => isClosed)).toEqual([true, false]);
  expect(server.last.request.query.get('lastEventId')).toBe('42');
  expect(states).not.toHaveBeenCalled();
});

it('lets three chats at most hold a connection, and gives each of the others its turn', async () => {
  const chatIds = Array.from({length: 5}, newChatId);
  const stopLooking = chat.subscribe(chatIds[0]!, () => undefined);
  const open = () =>
    server.connections
      .filter(({isClosed}) => !isClosed)
      .map(({request}) => chatIds.indexOf(Number(request.chatId)));
  for (const id of chatIds) {
    chatId = id;
    await ask();
    server.last.send(confirmation, `${id}`);
    await wait();
  }
  // The chat in view and the two newest ones are connected.
  expect(open()).toEqual([0, 3, 4]);
  await wait(10_000);
  expect(open()).toEqual([0, 4, 1]);
  expect(server.last.request.query.get('lastEventId')).toBe(`${chatIds[1]}`);

  server.last.send({done: true});
  server.last.send({close: true}, 'end');
  await wait();
  // Behind a close there may be more.
  server.last.send({close: true});
  await wait();
  expect(open()).toEqual([0, 4, 2]);
  stopLooking();
  chatIds.forEach(chat.stopSSEStream);
});

describe('text', () => {
  it('keeps appearing while more keeps coming, and changes one message only', async () => {
    const others = [1, 3, 4, 5].map((id): ChatMessage => ({id, type: 'SYSTEM', message: 'old'}));
    chat.setMessages(chatId, others);
    const before = chat.getMessagesFromMemory(chatId);
    const published = jest.fn();
    chat.subscribe(chatId, published);
    await ask();
    published.mockClear();
    for (let count = 0; count < 40; count++) {
      server.last.send(piece('字'));
      await wait(20);
    }
    // 40 pieces in 800 ms, written every 80 ms.
    expect(published.mock.calls.length).toBeGreaterThanOrEqual(8);
    expect(published.mock.calls.length).toBeLessThanOrEqual(10);
    before.forEach((message, position) => expect(chat.getMessagesFromMemory(chatId)[position]).toBe(message));
  });

  it('reaches the message that it was sent for, also when a newer one has begun', async () => {
    chat.setMessages(
      chatId,
      [2, 3, 4, 5].map((id): ChatMessage => ({id, type: 'SYSTEM', message: ''})),
    );
    resume();
    await wait();
    server.last.send(piece('A'));
    server.last.send({type: 'i', mid: 2, v: 's'});
    server.last.send({type: 'i', mid: 5, v: 't'});
    server.last.send(piece('B', 5));
    await wait(WRITTEN_MS);
    expect(texts()).toEqual(['A', '', '', 'B']);
    expect(chat.getMessagesFromMemory(chatId).map(({status}) => status)).toEqual([
      's',
      undefined,
      undefined,
      't',
    ]);
  });

  it('is written though the connection closes right behind it', async () => {
    resume();
    await wait();
    server.last.send(piece('Ende'));
    await wait();
    chat.stopSSEStream(chatId);
    await wait(WRITTEN_MS);
    expect(texts()).toEqual(['Ende']);
  });
});

describe('a broken connection', () => {
  it.each([
    ['does not open', 'unreachable' as const],
    ['opens and brings nothing', 'open' as const],
  ])(
    'is resumed four times in quick succession, then with growing pauses, when it %s',
    async (_how, answer) => {
      await ask();
      server.last.send(confirmation);
      await wait();
      server.answerStream = () => answer;
      server.last.break();
      const attempts: number[] = [];
      for (let second = 1; second <= 30; second++) {
        const before = server.connections.length;
        await wait(1000);
        server.last.break();
        if (server.connections.length > before) attempts.push(second);
      }
      expect(attempts).toEqual([1, 3, 6, 11, 13, 16, 21, 29]);
      expect(chat.getSSEStreamState(chatId)).toMatchObject({isGenerating: true, isInterrupted: true});
    },
  );

  it('is resumed when the network returns after the last attempt', async () => {
    await ask();
    server.last.send(confirmation, '41');
    await wait();
    loseNetwork();
    server.last.break();
    await wait(60_000);
    expect(server.connections).toHaveLength(5);
    findNetwork();
    await wait(3000);
    expect(server.connections).toHaveLength(6);
    expect(server.last.request.query.get('lastEventId')).toBe('41');

    // In the background nobody looks for the network.
    loseNetwork();
    server.last.break();
    await wait(20_000);
    chat.stopAllSSEStreams();
    const calls = server.calls.length;
    await wait(60_000);
    expect(server.calls).toHaveLength(calls);
    chat.setSSEAppSuspended(false);
  });

  it('is resumed with the token of the newest request, as its own may have expired', async () => {
    await ask();
    server.last.send(confirmation);
    await wait();
    const otherChat = newChatId();
    const broken = server.last;
    chat.startSSEStream({chatId: otherChat, message: '', accessToken: 'T2', userId: 'u1', isResume: true});
    broken.break();
    await wait(1000);
    chat.stopSSEStream(otherChat);
    expect(server.last.request).toMatchObject({
      chatId: String(chatId),
      headers: {Authorization: 'Bearer T2'},
    });
  });

  it('is no reason to leave a chat empty that was opened without a network', async () => {
    loseNetwork();
    await expect(chat.getMessages(chatId)).rejects.toThrow();
    resume();
    // By now the stream is back before anybody has looked for the network again.
    await wait(500);
    server.answerStream = () => 'open';
    await wait(1000);
    server.messages = [{id: 1, type: 'USER', message: '你好'}];
    findNetwork();
    await wait(3000);
    expect(texts()).toEqual(['你好']);
  });

  it('counts as broken when it ends without a word', async () => {
    await ask();
    server.last.send(confirmation);
    server.last.end();
    await wait(1000);
    expect(server.last.request.query.get('check')).toBe('true');
  });

  it('changes nothing any more when a newer one has taken its place', async () => {
    await ask();
    const first = server.last;
    first.send({type: 'f', mid: 2, v: 'alt'});
    await wait(WRITTEN_MS);
    await ask();
    expect(first.isClosed).toBe(true);
    first.send({type: 'f', mid: 2, v: '!'});
    first.break();
    await wait(5000);
    expect(texts()).toContain('alt');
    expect(server.connections).toHaveLength(2);
  });
});

describe('a question', () => {
  it('comes back when the network is away', async () => {
    server.answerStream = () => 'unreachable';
    await ask();
    await wait(1000);
    expect(given()).toEqual([['网络错误，请稍后重试', '你好']]);
    expect(texts()).toEqual([]);
  });

  it('leaves the user again when the server had it after all', async () => {
    await ask();
    loseNetwork();
    server.last.break();
    await wait(1000);
    expect(composerDraftOf(chatId).text).toBe('你好');

    server.messages = [
      {id: 1, type: 'USER', message: '你好'},
      {id: 2, type: 'SYSTEM', message: 'Hal'},
    ];
    findNetwork();
    await wait(3000);
    // The server joins in the middle of the answer and does not speak of the question.
    server.last.send({type: 'response_message', v: {id: 2, type: 'SYSTEM', message: 'Hallo'}}, '42');
    await wait();
    expect(composerDraftOf(chatId).text).toBe('');
    expect(texts()).toEqual(['你好', 'Hallo']);
  });

  it.each([
    [
      'once, when the server has it from the first time',
      [{id: 1, type: 'USER' as const, message: '你好'}],
      ['true'],
    ],
    ['again, when the server never got it', [], ['false']],
  ])('that came back and is sent again is asked %s', async (_case, stored, checks) => {
    await ask();
    loseNetwork();
    server.last.break();
    await wait(1000);
    expect(given()).toHaveLength(1);
    // Before anything else has noticed that the network is back.
    findNetwork();
    server.messages = stored;
    server.connections = [];
    await ask({waitingMessageId: QUESTION.id as string});
    expect(server.connections.map(({request}) => request.query.get('check'))).toEqual(checks);
    expect(texts()).toEqual(['你好']);
  });

  it.each(['this run of the app', 'an earlier one'])(
    'that came back in %s and was sent with the next one below it is not asked again',
    async run => {
      if (run === 'an earlier one')
        createUnsentQuestions().add(chatId, {text: '背调公司1', quotes: [], files: []}, '网络错误');
      else {
        await ask({message: '背调公司1'});
        loseNetwork();
        server.last.break();
        await wait(1000);
      }
      clearComposer(chatId);
      findNetwork();
      server.messages = [{id: 1, type: 'USER', message: '背调公司1'}];
      server.connections = [];
      await ask({message: '背调公司1\n写开发信'});
      expect(server.connections.map(({request}) => request.body.message)).toEqual(['写开发信']);
      expect(texts()).toEqual(['背调公司1', '写开发信']);
    },
  );

  const about = (...ids: number[]) =>
    ids.map(id => ({type: 'company_basic' as const, id, display_name: `公司${id}`}));
  it.each([
    ['another', about(2)],
    ['another one, too', about(1, 2)],
  ])('about one company is not taken for the same about %s', async (_case, quotes) => {
    await ask({message: '深度背调', quotes: about(1)});
    loseNetwork();
    server.last.break();
    await wait(1000);
    changeComposerDraft(chatId, () => ({quotes: about(2)}));
    findNetwork();
    server.messages = [{id: 1, type: 'USER', message: '深度背调', quotes: about(1)}];
    server.connections = [];
    await ask({message: '深度背调', quotes});
    expect(server.connections.map(({request}) => request.body)).toMatchObject([
      {message: '深度背调', quotes: about(2)},
    ]);
    expect(composerDraftOf(chatId)).toMatchObject({text: '深度背调', quotes: about(2)});

    clearComposer(chatId);
    loseNetwork();
    server.last.break();
    // The attempts to reach its answer come first.
    await wait(10_000);
    findNetwork();
    await chat.refreshMessagesFromServer(chatId);
    await wait(1000);
    expect(composerDraftOf(chatId)).toMatchObject({text: '深度背调', quotes: about(2)});
  });

  it('is a new one in a chat that has yet to load and has the same words from an hour ago', async () => {
    const created_at = new Date(Date.now() - 3_600_000).toISOString();
    server.messages = [{id: 1, type: 'USER', message: '继续', created_at}];
    const asked = {...QUESTION, message: '继续', created_at: new Date().toISOString()};
    chat.setMessages(chatId, [asked]);
    loseNetwork();
    chat.startSSEStream({
      chatId,
      message: '继续',
      accessToken: 'T1',
      userId: 'u1',
      waitingMessageId: String(asked.id),
    });
    await wait(20);
    server.answerCall = () => json({data: server.messages});
    await chat.refreshMessagesFromServer(chatId);
    expect(texts()).toEqual(['继续', '继续']);
    await wait(1000);
    expect([texts(), composerDraftOf(chatId).text]).toEqual([['继续'], '继续']);
  });

  it('stays with the user although the server has an earlier one of the same words', async () => {
    const first: ChatMessage = {id: 1, type: 'USER', message: '你好'};
    const again: ChatMessage = {id: 3, type: 'USER', message: '继续'};
    server.messages = [first, {id: 2, type: 'SYSTEM', message: 'Hallo'}];
    // An earlier run of the app has left it, and the user sends it now.
    createUnsentQuestions().add(chatId, {text: '继续', quotes: [], files: [], askedAfter: 2}, '网络错误');
    await chat.getMessages(chatId);
    clearComposer(chatId);
    await ask({message: '继续'});
    server.last.send({type: 'query_message', v: again});
    server.last.send({type: 'response_message', v: {id: 4, type: 'SYSTEM', message: '好的'}});
    server.last.send({done: true});
    server.last.send({close: true});
    await wait(WRITTEN_MS);
    server.messages = [...server.messages, again, {id: 4, type: 'SYSTEM', message: '好的'}];

    loseNetwork();
    await ask({message: '继续'});
    await wait(1000);
    expect(composerDraftOf(chatId).text).toBe('继续');
    findNetwork();
    await chat.refreshMessagesFromServer(chatId);
    await wait(1000);
    expect(texts()).toEqual(['你好', 'Hallo', '继续', '好的']);
    expect(composerDraftOf(chatId).text).toBe('继续');
  });

  it('of another device confirms none of this one', async () => {
    await ask();
    loseNetwork();
    server.last.break();
    await wait(500);
    findNetwork();
    await wait(500);
    server.last.send({type: 'query_message', v: {id: 1, type: 'USER', message: '别的'}});
    server.last.send({close: true});
    await wait();
    expect(given()).toEqual([['网络错误，请稍后重试', '你好']]);
  });

  it.each([
    ['the points do not suffice', 402, {code: 40001}, '小鱼干余额不足以支持该查询，请充值后重试', 1],
    ['the chat was deleted elsewhere', 404, {error: 'Not found'}, '该对话已被删除', 1],
    ['the server refuses it', 400, {error: '参数错误'}, '参数错误', 2],
  ])('comes back at once when %s', async (_case, status, body, reason, requests) => {
    server.answerStream = ({query}) => (query.get('check') === 'true' ? 'open' : {status, body});
    await ask();
    expect(given()).toEqual([[reason, '你好']]);
    await wait(1000);
    expect(server.connections).toHaveLength(requests);
  });

  it('takes along what was written meanwhile in the chat that was made for it, and goes with it', async () => {
    server.answerStream = () => ({status: 402, body: {code: 40001}});
    changeComposerDraft(chatId, () => ({text: '下一个问题'}));
    await ask({isFirstQuestion: true});
    expect([composerDraftOf(chatId).text, composerDraftOf(NEW_CHAT).text]).toEqual(['', '你好\n下一个问题']);
    clearComposer(NEW_CHAT);
  });

  it('stays when only its confirmation was lost', async () => {
    await ask();
    server.last.break();
    await wait(1000);
    server.last.send(confirmation);
    await wait();
    expect(given()).toEqual([]);
    expect(chat.getMessagesFromMemory(chatId)).toEqual([
      {id: 1, type: 'USER', message: '你好', chat_id: chatId},
    ]);
  });

  it.each([
    ['has it', [{id: 1, type: 'USER' as const, message: '你好'}], []],
    ['lacks it', [], [['网络错误，请稍后重试', '你好']]],
  ])('is looked up when the resumed stream is silent and the server %s', async (_case, stored, back) => {
    server.messages = stored;
    await ask();
    server.last.break();
    await wait(1000);
    server.last.send({close: true});
    await wait();
    expect(given()).toEqual(back);
    expect(texts()).toEqual(stored.map(({message}) => message));
  });

  it('stays when the server has it and refuses to go on with its answer for a while', async () => {
    const half: ChatMessage = {id: 2, type: 'SYSTEM', message: '甲'};
    await ask();
    server.answerStream = () => ({status: 500, body: {}});
    server.messages = [{id: 1, type: 'USER', message: '你好'}, half];
    server.last.break();
    await wait(20_000);
    await chat.refreshMessagesFromServer(chatId);
    expect([given(), texts()]).toEqual([[], ['你好', '甲']]);
    expect(chat.getSSEStreamState(chatId)).toMatchObject({isGenerating: true, isInterrupted: true});
    expect(chat.getMessagesFromMemory(chatId)[1]).toMatchObject({isGenerating: true});
    server.answerStream = () => 'open';
    await wait(20_000);
    server.last.send({type: 'response_message', v: {...half, message: '甲乙'}}, '42');
    server.last.send({done: true}, '43');
    await wait();
    expect(texts()).toEqual(['你好', '甲乙']);
    expect(chat.getMessagesFromMemory(chatId)[1]).not.toHaveProperty('isGenerating');
  });

  it('is not overtaken by the resume that opening its chat asks for', async () => {
    chat.setMessages(chatId, [QUESTION]);
    chat.startSSEStream({chatId, message: '你好', accessToken: 'T1', userId: 'u1', waitingMessageId: 'q'});
    resume();
    await wait();
    expect(server.connections.map(({request}) => request.body.message)).toEqual(['你好']);
  });

  it('that was asked while the app is suspended leaves on its return', async () => {
    chat.stopAllSSEStreams();
    await ask();
    expect(server.connections).toHaveLength(0);
    chat.setSSEAppSuspended(false);
    await wait();
    expect(server.connections.map(({request}) => request.body.message)).toEqual(['你好']);
  });

  const resume_value = {
    type: 'selection',
    value: 0,
    approval_id: null,
    remember_today: false,
    resume_at: 'now',
  } as const;
  it('of the assistant that is answered while its chat is still opening tells of no break', async () => {
    server.messages = [
      {id: 1, type: 'USER', message: '你好'},
      {id: 2, type: 'SYSTEM', message: '要解锁吗？', interrupts: [{message: '?'}]},
    ];
    resume();
    await chat.getMessages(chatId);
    expect(chat.getMessagesFromMemory(chatId)[1]).toMatchObject({isGenerating: true});
    const isInterrupted = jest.fn();
    chat.subscribeSSEState(chatId, state => isInterrupted(state.isInterrupted));
    chat.startSSEStream({chatId, message: '0', accessToken: 'T1', userId: 'u1', resume_value, message_id: 2});
    await wait();
    expect(isInterrupted).not.toHaveBeenCalledWith(true);
    expect(chat.getSSEStreamState(chatId).isGenerating).toBe(true);
  });

  it('of the assistant is open again when its answer was refused, and no longer holds up others', async () => {
    const asked: ChatMessage = {
      id: 2,
      type: 'SYSTEM',
      thinking: true,
      interrupts: [null, {message: '?', allow_reject: true, resume_value}],
    };
    const source = createFixedSource([]);
    const stop = chat.subscribe(chatId, messages => act(() => source.update(() => messages)));
    const {result} = renderHook(() => useHasOpenQuestion(source));
    chat.setMessages(chatId, [{...asked, interrupts: [null, {message: '?', allow_reject: true}]}]);
    expect(result.current).toBe(true);
    chat.setMessages(chatId, [asked]);
    server.answerStream = () => ({status: 402, body: {code: 40001}});
    chat.startSSEStream({chatId, message: '0', accessToken: 'T1', userId: 'u1', resume_value, message_id: 2});
    await wait();
    expect(toasts.splice(0)).toEqual(['小鱼干余额不足以支持该查询，请充值后重试']);
    expect(chat.getMessagesFromMemory(chatId)).toEqual([
      {
        ...asked,
        chat_id: chatId,
        thinking: false,
        interrupts: [null, {message: '?', allow_reject: true, is_refused: true}],
      },
    ]);
    expect(result.current).toBe(false);

    // The server still tells of an open question.
    server.messages = [{...asked, thinking: false, interrupts: [null, {message: '?', allow_reject: true}]}];
    await chat.refreshMessagesFromServer(chatId);
    expect(result.current).toBe(false);
    stop();
  });
});

it('goes on with an answer whose question was answered on another device', async () => {
  const confirmed: ChatMessage = {id: 1, type: 'USER', message: '你好'};
  await ask();
  server.last.send(confirmation, '41');
  server.last.send(piece('要解锁吗？'), '42');
  server.last.send({done: true}, '43');
  server.last.send({close: true});
  await wait(WRITTEN_MS);

  server.messages = [confirmed, {id: 2, type: 'SYSTEM', message: '要解锁吗？邮'}];
  await chat.refreshMessagesFromServer(chatId);
  await wait();
  // Pieces that the list has already must not come again.
  expect([...server.last.request.query]).toEqual([['check', 'true']]);
  server.last.send({type: 'response_message', v: {...server.messages[1], message: '要解锁吗？邮箱'}}, '50');
  server.last.send(piece('如下'), '51');
  await wait(WRITTEN_MS);
  expect(texts()).toEqual(['你好', '要解锁吗？邮箱如下']);
});

it('follows an answer that a list brings before the close of a stream that was asked for earlier', async () => {
  resume();
  await wait();
  server.messages = [
    {id: 1, type: 'USER', message: '你好'},
    {id: 2, type: 'SYSTEM', message: '半'},
  ];
  await chat.getMessages(chatId);
  server.last.send({close: true});
  await wait(1000);
  expect(chat.getMessagesFromMemory(chatId)[1]).toMatchObject({isGenerating: true});
  server.last.send(piece('句'));
  await wait(WRITTEN_MS);
  expect(texts()).toEqual(['你好', '半句']);
});

it('tells at its end which companies its question was about', async () => {
  const ended = jest.fn();
  const stop = keepFresh('customers', ({companyIds}) => ended(companyIds));
  const quotes = [{type: 'company_basic' as const, id: 7, display_name: 'Nord'}];
  chat.setMessages(chatId, [{id: 1, type: 'USER', message: '挖掘联系人', quotes}]);
  resume();
  await wait();
  server.last.send(piece('找到了'));
  await wait(WRITTEN_MS);
  server.last.send({done: true});
  server.last.send({close: true});
  await wait(1000);
  expect(ended.mock.calls).toEqual([[[7]]]);
  stop();
});

it('soon leaves an answer alone that never ends, though each resume brings it again', async () => {
  const endless: ChatMessage = {id: 2, type: 'SYSTEM', message: '半', thinking: true};
  server.messages = [{id: 1, type: 'USER', message: '你好'}, endless];
  server.answerStream = () => {
    const {last: connection, connections} = server;
    setTimeout(() => {
      connection.send({type: 'response_message', v: endless}, String(connections.length));
      connection.send({close: true});
    }, 20);
    return 'open';
  };
  const stops = [
    chat.subscribe(chatId, () => undefined),
    keepFresh('openChat', ({chatId: ended}) => checkOpenChats(ended)),
  ];
  resume();
  await chat.getMessages(chatId);
  await wait(10_000);
  const soon = server.connections.length;
  await wait(60_000);
  expect([soon < 20, server.connections.length]).toEqual([true, soon]);
  for (const stop of stops) stop?.();
});

describe('the background', () => {
  it('closes every stream and lets each go on where it stopped', async () => {
    await ask();
    server.last.send(confirmation, '41');
    server.last.send({type: 'f', mid: 2, v: 'halb'}, '42');
    await wait();
    const cutOff = server.last;
    chat.stopAllSSEStreams();
    cutOff.send({type: 'f', mid: 2, v: ' verloren'}, '43');
    await wait(20_000);
    expect([cutOff.isClosed, chat.wasStreamSuspended(chatId), server.connections.length]).toEqual([
      true,
      true,
      1,
    ]);
    const state = {isGenerating: true, currentMid: 2, isInterrupted: true};
    expect(chat.getSSEStreamState(chatId)).toEqual(state);

    chat.setSSEAppSuspended(false);
    resume();
    await wait();
    expect(server.last.request.query.get('lastEventId')).toBe('42');
    expect(chat.wasStreamSuspended(chatId)).toBe(false);
    expect(texts()).toEqual(['你好', 'halb']);
  });

  it('remembers an answer whose connection had just broken', async () => {
    await ask();
    server.last.send(confirmation);
    server.last.break();
    await wait();
    chat.stopAllSSEStreams();
    await wait(5000);
    expect([chat.wasStreamSuspended(chatId), server.connections.length]).toEqual([true, 1]);
    chat.setSSEAppSuspended(false);
  });

  it('leaves no half answer when the server finished it meanwhile', async () => {
    await ask();
    server.last.send(confirmation);
    server.last.send({type: 'f', mid: 2, v: 'halb'});
    await wait(WRITTEN_MS);
    chat.stopAllSSEStreams();
    chat.setSSEAppSuspended(false);
    server.messages = [
      {id: 1, type: 'USER', message: '你好'},
      {id: 2, type: 'SYSTEM', message: 'halb und ganz', thinking: false},
    ];
    resume();
    await wait();
    server.last.send({close: true});
    await wait();
    expect(texts()).toEqual(['你好', 'halb und ganz']);
  });
});

describe('the end of an answer', () => {
  const stop = async () => {
    server.answerCall = () => json({data: {stopped: true}});
    await chat.stopChatGeneration(chatId);
  };
  const end = (...events: ChatStreamEvent[]) => {
    for (const event of [...events, {done: true}, {close: true}]) server.last.send(event, '50');
  };
  it.each<[string, () => unknown]>([
    ['is finished', () => end()],
    ['waits for the user', () => end({type: 'interrupt', mid: 2, v: {message: '?'}})],
    ['was stopped', () => stop().then(() => end({type: 'stopped', mid: 2}))],
    ['failed', () => end({type: 'e', mid: 2, v: '失败'})],
    [
      'was stopped on a dead line',
      async () => {
        await stop();
        await wait(3000);
        end({type: 'stopped', mid: 2});
      },
    ],
    [
      'has ended while the line was cut',
      async () => {
        server.last.break();
        await wait(1000);
        server.messages = [{id: 2, type: 'SYSTEM', message: '甲乙'}];
        server.last.send({close: true});
      },
    ],
    [
      'was cut right before the last word',
      async () => {
        server.last.send({done: true}, '49');
        await wait();
        server.last.break();
        await wait(3000);
        server.last.send({close: true});
      },
    ],
  ])('is told once when it %s', async (_case, finish) => {
    const told: string[] = [];
    const stops = [
      onCrossPlatformEvent('credit_done', () => told.push('credit_done')),
      keepFresh('chatRow', ({chatId: ended}) => told.push(`${ended}`)),
    ];
    await ask();
    server.last.send(confirmation, '41');
    server.last.send(piece('甲'), '42');
    server.last.break();
    await wait(1000);
    server.last.send(piece('乙'), '43');
    await wait(WRITTEN_MS);
    expect(told).toEqual([]);
    await finish();
    await wait(1000);
    expect(told).toEqual(['credit_done', `${chatId}`]);
    // The chat is opened again, and nothing is under way.
    resume();
    await wait();
    server.last.send({close: true});
    await wait(1000);
    expect(told).toHaveLength(2);
    stops.forEach(stopListening => stopListening());
  });

  it('is told when the question was refused', async () => {
    const told = jest.fn();
    const stopListening = onCrossPlatformEvent('credit_done', told);
    server.answerStream = () => ({status: 402, body: {code: 40001}});
    await ask();
    await wait(1000);
    expect(told).toHaveBeenCalledTimes(1);
    stopListening();
  });
});

it('tells the other parts of the app what an answer brings', async () => {
  const heard: unknown[] = [];
  const names = [
    'chat:titleUpdated',
    'chat:reportPreviewOpen',
    'chat:chatCardSidebarOpen',
    'customer:refreshCompanies',
    'customer:refreshCompanyBasic',
  ] as const;
  const stops = names.map(name => onCrossPlatformEvent(name, payload => heard.push([name, payload])));
  await ask();
  const hear = async (event: ChatStreamEvent) => {
    heard.length = 0;
    server.last.send(event);
    await wait();
    return [...heard];
  };
  const refresh = ['customer:refreshCompanies', {}];
  const opened = (chatCardName: string, chatCardId: number) => [
    'chat:chatCardSidebarOpen',
    {chatId, chatCardId, chatCardName},
  ];
  const update = (v: object) => hear({type: 'chat_card_update', mid: 2, v});

  expect(await hear({type: 'title', c_id: 7, v: '阀门'})).toEqual([
    ['chat:titleUpdated', {chatId: 7, title: '阀门'}],
  ]);
  expect(await hear({type: 't', mid: 2})).toEqual([['chat:reportPreviewOpen', {chatId, mid: 2}]]);
  expect(await hear({type: 'company_basic', mid: 2, v: {id: 9}})).toEqual([
    ['customer:refreshCompanyBasic', {id: 9}],
  ]);
  expect(await hear({type: 'company_basic', mid: 2, v: {id: 0}})).toEqual([]);
  await hear({type: 'response_message', v: {id: 2}});
  // Of a kind that came after this version.
  expect(await hear({type: 'map', mid: 2, v: 'x'} as unknown as ChatStreamEvent)).toEqual([]);
  expect(await hear({type: 'chat_card', mid: 2, v: {id: 3, title: '旧名'}})).toEqual([refresh]);
  expect(await update({id: 3, title: ' ', status: '已完成'})).toEqual([refresh, opened('旧名', 3)]);
  expect(await update({id: 3, status: '已完成'})).toEqual([refresh]);
  expect(await update({id: 4, status: '已完成'})).toEqual([refresh, opened('潜客列表', 4)]);
  stops.forEach(stop => stop());
});

it('opens the report that is being written behind a break, and none that was finished meanwhile', async () => {
  const opened: unknown[] = [];
  const stop = onCrossPlatformEvent('chat:reportPreviewOpen', ({mid}) => opened.push(mid));
  await ask();
  server.last.send(confirmation, '41');
  server.last.send({type: 'response_message', v: {id: 2}}, '42');
  server.last.break();
  await wait(1000);
  // What was missed comes at once, and then the rest as it is written.
  server.last.send({type: 't', mid: 2, v: '写报告'});
  server.last.send({type: 'rc', mid: 2, v: '# Acme'});
  server.last.send({type: 'rc_done', mid: 2, report_key: 'acme.md', report_name: 'Acme'});
  await wait(3000);
  expect(opened).toEqual([]);
  server.last.send({type: 't', mid: 2, v: '写报告'});
  await wait(3000);
  expect(opened).toEqual([2]);
  stop();
});

describe('a line that takes long to bring what was missed', () => {
  const opened: unknown[] = [];
  let stop: () => void;

  /** The server's record names the files of its reports; one that has none was stopped, or is being written. */
  async function resumeSlowly(type: ChatMessage['type'], ...files: string[]): Promise<void> {
    await ask();
    server.last.send(confirmation, '41');
    server.last.send({type: 'response_message', v: {id: 2}}, '42');
    server.last.break();
    const actions = files.map(key => JSON.stringify({type: 'report', index: 0, key}));
    server.messages = [
      {id: 1, type: 'USER', message: '你好'},
      {id: 2, type, actions},
    ];
    await wait(1000);
    server.calls.length = 0;
    for (const v of ['写', '报', '告']) server.last.send({type: 't', mid: 2, v});
    await wait(5000);
  }

  beforeEach(() => {
    opened.length = 0;
    stop = onCrossPlatformEvent('chat:reportPreviewOpen', ({mid}) => opened.push(mid));
  });
  afterEach(() => stop());

  it('opens the report that is being written, and not the finished one before it', async () => {
    await resumeSlowly('SYSTEM', 'acme.md', '');
    server.last.send({type: 'rc_done', mid: 2, report_key: 'acme.md', report_name: 'Acme'});
    expect(opened).toEqual([]);
    server.last.send({type: 't', mid: 2, v: '写报告'});
    await wait(5000);
    expect(opened).toEqual([2]);
    // Each is asked about once.
    expect(server.calls).toEqual(Array(2).fill(`GET /chats/${chatId}/messages?last_message_id=1`));
  });

  it('opens none that was stopped', async () => {
    await resumeSlowly('CANCELLED', '');
    expect(opened).toEqual([]);
  });

  async function loseLineAgain(): Promise<void> {
    await ask();
    server.last.send(confirmation, '41');
    server.last.send({type: 'response_message', v: {id: 2}}, '42');
    server.last.break();
    await wait(1000);
    server.last.send({type: 't', mid: 2, v: '写报告'}, '43');
    await wait(500);
    loseNetwork();
    server.last.break();
    await wait(1500);
  }

  it.each([
    ['acme.md', []],
    ['', [2]],
  ])('waits for the line, if that breaks again, before a report opens (its file: "%s")', async (key, ids) => {
    await loseLineAgain();
    expect(opened).toEqual([]);
    findNetwork();
    const actions = [JSON.stringify({type: 'report', index: 0, key})];
    server.messages = [
      {id: 1, type: 'USER', message: '你好'},
      {id: 2, type: 'SYSTEM', actions},
    ];
    await wait(2000);
    expect(opened).toEqual(ids);
  });

  it('is not waited for once the session is over', async () => {
    await loseLineAgain();
    endSession();
    findNetwork();
    server.calls.length = 0;
    await wait(30_000);
    expect([opened, server.calls]).toEqual([[], []]);
  });

  it('opens the one that is begun while a long chat is still loading, and reads that no second time', async () => {
    server.answerCall = () => new Promise(() => undefined);
    resume();
    await wait();
    server.last.send({type: 'response_message', v: {id: 1000, type: 'SYSTEM'}}, '42');
    server.last.send({type: 't', mid: 1000, v: '写报告'});
    await wait();
    server.calls.length = 0;
    await wait(1000);
    expect([opened, server.calls]).toEqual([[1000], []]);
  });
});
