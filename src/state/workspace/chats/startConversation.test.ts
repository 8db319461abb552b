import {muteConsole} from '@/testing/muteConsole';
import {json, TestServer, type SentRequest} from '@/testing/testServer';
import {startConversation} from './startConversation';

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
