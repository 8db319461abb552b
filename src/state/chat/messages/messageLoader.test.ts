import {getGlobalStorageManager} from '@/core/storage/instances';
import {newChatId, StreamTestServer, WRITTEN_MS} from '@/testing/streamTestServer';
import {json, signIn} from '@/testing/testServer';
import {createChatStore, forgetChat} from '../chatStore';
import type {ChatMessage} from '../types';

const chat = createChatStore().getState();
let server: StreamTestServer;
let chatId: number;

const wait = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
const answer = (id: number, message = `a${id}`): ChatMessage => ({id, type: 'SYSTEM', message});
const texts = () => chat.getMessagesFromMemory(chatId).map(({message}) => message);

/** Holds the server's next list back until it is released with the list as it was on the server then. */
function holdList(): (messages: ChatMessage[]) => Promise<void> {
  const {promise, resolve} = Promise.withResolvers<Response>();
  server.answerCall = () => promise;
  return async messages => {
    resolve(json({data: messages}));
    await wait();
  };
}

beforeEach(async () => {
  jest.useFakeTimers({doNotFake: ['nextTick', 'queueMicrotask']});
  jest.spyOn(console, 'log').mockImplementation(() => undefined);
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  server = new StreamTestServer();
  chatId = newChatId();
  await signIn('T1');
});

it('repeats a load that went unanswered', async () => {
  server.answerCall = () => json({}, 502);
  await expect(chat.getMessages(chatId)).rejects.toThrow('请求失败');
  await wait(4000);
  server.answerCall = () => json({data: [answer(1)]});
  await wait(1000);
  expect(texts()).toEqual(['a1']);
});

it('loads page after page, once for two callers', async () => {
  const pages = [
    {data: [answer(1)], has_more: true, last_message_id: 1},
    {data: [answer(2)], has_more: false, last_message_id: 2},
  ];
  server.answerCall = () => json(pages.shift());
  const lists = await Promise.all([chat.getMessages(chatId), chat.getMessages(chatId)]);
  expect(lists.map(list => list.map(({id}) => id))).toEqual([
    [1, 2],
    [1, 2],
  ]);
  expect(server.calls).toEqual([
    `GET /chats/${chatId}/messages`,
    `GET /chats/${chatId}/messages?last_message_id=1`,
  ]);
});

/** The app starts anew: memory is empty, the device holds what it held. */
async function restart(): Promise<void> {
  await wait(2000);
  const storage = getGlobalStorageManager();
  const options = {namespace: 'chat', type: 'local'} as const;
  const keys = (await storage.getAllKeys()).filter(key => key.includes(`_${chatId}`));
  const values = await Promise.all(keys.map(key => storage.get(key, options)));
  await chat.clearCache(chatId);
  for (const [place, key] of keys.entries()) await storage.set(key, values[place], options);
}

/** Serves pages as the backend does. */
function servePages(messages: () => ChatMessage[], size = 50): void {
  server.answerCall = call => {
    const after = Number(/last_message_id=(\d+)/.exec(call)?.[1] ?? 0);
    const rest = messages().filter(({id}) => Number(id) > after);
    const data = rest.slice(0, size);
    return json({data, has_more: rest.length > size, last_message_id: data.at(-1)?.id ?? after});
  };
}

describe('a chat of 1,000 messages that the device holds', () => {
  let onServer: ChatMessage[];
  beforeEach(async () => {
    onServer = Array.from({length: 1000}, (_, i) => answer(i + 1));
    servePages(() => onServer);
    await chat.getMessages(chatId);
    await restart();
    server.calls.length = 0;
  });

  it.each<[string, (messages: ChatMessage[]) => ChatMessage[]]>([
    ['nothing new', messages => messages],
    ['a new answer', messages => [...messages, answer(1001)]],
    ['a changed answer', messages => messages.with(995, answer(996, 'edited'))],
    ['a deleted answer', messages => messages.filter(({id}) => id !== 990)],
  ])('opens at once and learns of %s with one request', async (_news, change) => {
    onServer = change(onServer);
    const shown = await chat.getMessages(chatId);
    expect(shown).toHaveLength(1000);
    await wait(2000);
    expect(texts()).toEqual(onServer.map(({message}) => message));
    expect(server.calls).toHaveLength(1);
    expect(chat.getMessagesFromMemory(chatId)[500]).toBe(shown[500]);
  });

  it('loses what was deleted far back elsewhere a while ago, and is read whole once for that', async () => {
    await chat.getMessages(chatId);
    await wait(300_000);
    onServer = onServer.filter(({id}) => id !== 300);
    server.calls.length = 0;
    await chat.getMessages(chatId);
    await wait(5000);
    expect(texts()).toEqual(onServer.map(({message}) => message));
    await chat.getMessages(chatId);
    await wait(5000);
    expect(server.calls.filter(call => !call.includes('last_message_id'))).toHaveLength(1);
  });

  it('comes into memory before it is opened, without a request', async () => {
    const reads = [chat.readHeldMessages(chatId), chat.readHeldMessages(chatId)];
    await Promise.all(reads);
    await wait(5000);
    expect(texts()).toEqual(onServer.map(({message}) => message));
    expect(server.calls).toEqual([]);
  });

  it('is read anew when the server no longer knows where to go on', async () => {
    onServer = [answer(5), answer(7)];
    await chat.getMessages(chatId);
    await wait(2000);
    expect(texts()).toEqual(['a5', 'a7']);
  });
});

it('closes a gap that others have written into', async () => {
  const onServer = Array.from({length: 60}, (_, i) => answer(i + 1));
  servePages(() => onServer);
  await chat.getMessages(chatId);
  // Asked on the computer, then one more here, whose stream brings itself alone.
  for (let id = 61; id <= 140; id++) onServer.push(answer(id));
  chat.setMessages(chatId, messages => [...messages, answer(140)]);
  await chat.refreshMessagesFromServer(chatId);
  expect(texts()).toEqual(onServer.map(({message}) => message));
});

it('reads a part of a chat on from its beginning when somebody scrolls there', async () => {
  const onServer = Array.from({length: 450}, (_, i) => answer(i + 1));
  servePages(() => onServer);
  await chat.getMessages(chatId);
  await wait(2000);
  // A full device has dropped a piece from the middle.
  await getGlobalStorageManager().remove(`chat_messages_${chatId}_1`, {namespace: 'chat'});
  await restart();
  expect(await chat.getMessages(chatId)).toHaveLength(250);
  await wait(2000);
  expect(texts()[0]).toBe('a201');
  await chat.loadOlderMessages(chatId);
  expect(texts()).toEqual(onServer.map(({message}) => message));
});

it('keeps what the server leaves empty, and drops what it no longer has', async () => {
  server.messages = [{...answer(1), status: 's', thinking: true}, answer(2)];
  await chat.getMessages(chatId);
  chat.setMessages(chatId, messages => messages.map(message => ({...message, report_markdown: '# R'})));
  server.messages = [{id: 1, type: 'SYSTEM', message: '', thinking: false}];
  await chat.refreshMessagesFromServer(chatId);
  expect(chat.getMessagesFromMemory(chatId)).toEqual([
    {...answer(1), status: 's', thinking: false, report_markdown: '# R', chat_id: chatId},
  ]);
  // It has written another report meanwhile.
  server.messages = [{...answer(1), report_key: 'b.md'}];
  await chat.refreshMessagesFromServer(chatId);
  expect(chat.getMessagesFromMemory(chatId)[0]?.report_markdown).toBeUndefined();
});

it.each([
  ['drops the text of a report when the next one was stopped elsewhere', ['a.md'], ['a.md', ''], undefined],
  ['drops half of a report when that was finished, and the next one stopped', [''], ['a.md', ''], undefined],
  ['keeps half of a report that was stopped behind another', ['a.md', ''], ['a.md', ''], '# A'],
])('%s', async (_what, before, now, text) => {
  const written = (keys: string[]) => ({
    ...answer(1),
    actions: keys.map(key => JSON.stringify({type: 'report', index: 0, key})),
  });
  server.messages = [written(before)];
  await chat.getMessages(chatId);
  chat.setMessages(chatId, all => all.map(one => ({...one, report_preview_markdown: '# A'})));
  server.messages = [{...written(now), report_key: 'a.md'}];
  await chat.refreshMessagesFromServer(chatId);
  expect(chat.getMessagesFromMemory(chatId)[0]?.report_preview_markdown).toBe(text);
});

describe('a check that takes a while', () => {
  beforeEach(async () => {
    server.messages = [answer(1), answer(2)];
    await chat.getMessages(chatId);
  });

  it('leaves what was streamed, asked and deleted meanwhile', async () => {
    const release = holdList();
    const check = chat.refreshMessagesFromServer(chatId);
    await wait();
    chat.setMessages(chatId, messages => [
      ...messages.filter(({id}) => id !== 1),
      {id: 'q', type: 'USER', message: '问', waiting: true},
    ]);
    chat.startSSEStream({chatId, message: '问', accessToken: 'T1', userId: 'u1', waitingMessageId: 'q'});
    await wait();
    server.last.send({type: 'f', mid: 4, v: '整个答案'});
    await wait(WRITTEN_MS);
    await release([answer(1), answer(2, 'edited'), {id: 3, type: 'USER', message: '问'}, answer(4, '整')]);
    await check;
    // The question is stored already; its confirmation is still on the way and must not add it again.
    server.last.send({type: 'query_message', v: {id: 3, type: 'USER', message: '问'}});
    await wait();
    expect(texts()).toEqual(['edited', '问', '整个答案']);
  });

  it('knows a question again whose answer was here first', async () => {
    const question: ChatMessage = {id: 'q', type: 'USER', message: '问', waiting: true};
    chat.setMessages(chatId, [question, answer(2)]);
    server.messages = [{id: 1, type: 'USER', message: '问'}, answer(2)];
    chat.startSSEStream({chatId, message: '问', accessToken: 'T1', userId: 'u1', waitingMessageId: 'q'});
    await chat.refreshMessagesFromServer(chatId);
    expect(texts()).toEqual(['问', 'a2']);
  });

  it('takes no older question for the one that was just asked in the same words', async () => {
    const question = (id: number | string): ChatMessage => ({id, type: 'USER', message: '继续'});
    chat.setMessages(chatId, [answer(2), {...question('q'), waiting: true}]);
    server.messages = [question(1), answer(2)];
    const check = chat.refreshMessagesFromServer(chatId);
    chat.startSSEStream({chatId, message: '继续', accessToken: 'T1', userId: 'u1', waitingMessageId: 'q'});
    await check;
    expect(texts()).toEqual(['继续', 'a2', '继续']);
  });

  it('keeps an answer that the server has not listed yet', async () => {
    chat.setMessages(chatId, messages => [...messages, answer(3)]);
    await chat.refreshMessagesFromServer(chatId);
    expect(texts()).toEqual(['a1', 'a2', 'a3']);
  });

  it('changes nothing when one of its pages fails', async () => {
    const replies = [json({data: [answer(1)], has_more: true, last_message_id: 1}), json({error: 'x'}, 500)];
    server.answerCall = () => replies.shift() ?? json({});
    await expect(chat.refreshMessagesFromServer(chatId)).rejects.toThrow();
    expect(texts()).toEqual(['a1', 'a2']);
  });
});

it('shows no message whose deletion nobody has confirmed, once the list lacks it', async () => {
  server.messages = [answer(1), answer(2)];
  await chat.getMessages(chatId);
  server.messages = [answer(1)];
  server.answerCall = call => (call.startsWith('DELETE') ? json({}, 502) : json({data: server.messages}));
  expect(await chat.deleteMessages(chatId, ['2'])).toMatchObject({success: false});
  expect(texts()).toEqual(['a1', 'a2']);
  await wait();
  expect(texts()).toEqual(['a1']);
});

it('loads a group of favourites beside the cache', async () => {
  chat.setMessages(chatId, [answer(1)]);
  server.messages = [answer(7)];
  expect(await chat.getMessages(chatId, true, 5)).toEqual([{...answer(7), chat_id: chatId}]);
  expect(server.calls).toEqual([`GET /chats/${chatId}/messages?group_id=5`]);
  expect(texts()).toEqual(['a1']);
});

it.each([
  ['it is read', () => chat.refreshMessagesFromServer(chatId), json({data: [answer(1)]})],
  ['the deletion of a message is refused', () => chat.deleteMessages(chatId, ['1']), json({}, 400)],
])('leaves nothing of a chat that is deleted while %s', async (_event, ask, reply) => {
  chat.setMessages(chatId, [answer(1)]);
  const {promise, resolve} = Promise.withResolvers<Response>();
  server.answerCall = () => promise;
  const asking = ask();
  await wait();
  await forgetChat(chatId);
  resolve(reply);
  await asking;
  await wait(WRITTEN_MS);
  expect(texts()).toEqual([]);
  const keys = await getGlobalStorageManager().getAllKeys();
  expect(keys.filter(key => key.includes(String(chatId)))).toEqual([]);
});

it('asks nothing for a chat that does not exist yet', async () => {
  expect([await chat.getMessages(-1), await chat.getMessages(0)]).toEqual([[], []]);
  expect(server.calls).toEqual([]);
});
