import {onCrossPlatformEvent} from '@/core/eventBus';
import {addToComposer, clearComposer} from '@/state/chat/composerDrafts';
import {muteConsole} from '@/testing/muteConsole';
import {json, TestServer, type SentRequest} from '@/testing/testServer';
import {settle} from '@/testing/testWorkspace';
import {startConversation, tidyUnanswered} from './startConversation';

const session = {accessToken: 'T1', refreshToken: 'R', userId: 'u1', expiresAt: new Date()};
const CHAT = {id: 7, name: '新对话', user_id: 'u1', latest_message: ''};

it('finds the chat whose answer came after the app was closed, and makes the next one anew', async () => {
  muteConsole();
  const server = new TestServer();
  const created = Promise.withResolvers<void>();
  server.replyWith(({method}: SentRequest) => {
    if (method !== 'POST') return json({data: [CHAT]});
    created.resolve();
    return new Promise(() => undefined);
  });
  void startConversation({name: '新对话'}, session);
  await created.promise;

  expect(await startConversation({name: '新对话'}, session)).toMatchObject(CHAT);
  server.replyWith(() => json({data: {...CHAT, id: 8}}, 201));
  expect(await startConversation({name: '新对话'}, session)).toMatchObject({id: 8});
});

it('takes the chat of which nobody has heard away at the next start, but none in which something is written', async () => {
  muteConsole();
  const server = new TestServer();
  server.replyWith(({method}: SentRequest) =>
    method === 'POST' ? Promise.reject(new TypeError('Failed to fetch')) : json({data: []}),
  );
  await startConversation({name: '新对话'}, session);

  const discarded = jest.fn();
  onCrossPlatformEvent('chat:firstQuestionRefused', discarded);
  server.replyWith(() => json({data: [CHAT]}));
  addToComposer(7, {text: '报价'});
  tidyUnanswered('新对话', session);
  await settle();
  expect(discarded).not.toHaveBeenCalled();
  clearComposer(7);
  tidyUnanswered('新对话', session);
  await settle();
  expect(discarded).toHaveBeenCalledWith({chatId: 7});
});
