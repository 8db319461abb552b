import {json, TestServer} from '@/testing/testServer';
import {readAhead} from './send';
import {getSharingByHash} from './sharing';

it('gives a page the answer that was asked for ahead of it, once, be it a refusal', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const server = new TestServer();
  server.replyWith(() => (server.requests.length === 1 ? json({error: '链接已失效'}, 410) : json({})));
  readAhead(() => getSharingByHash('h'));

  const [first, other] = await Promise.all([getSharingByHash('h'), getSharingByHash('i')]);
  expect([first.success, other.success]).toEqual([false, true]);
  expect((await getSharingByHash('h')).success).toBe(true);
  expect(server.requests.map(({path}) => path.split('&')[0])).toEqual([
    '/sharing?hash=h',
    '/sharing?hash=i',
    '/sharing?hash=h',
  ]);
});
