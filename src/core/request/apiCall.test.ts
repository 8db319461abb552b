import AsyncStorage from '@react-native-async-storage/async-storage';
import * as SecureStore from 'expo-secure-store';
import {version} from '../../../package.json';
import {json, signIn, TestServer} from '@/testing/testServer';
import {onCrossPlatformEvent} from '../eventBus';
import {bumpAuthLoadGeneration, setAuthSessionLoading} from '../session/loadGuards';
import {getGlobalAuthTokenStorage} from '../storage/instances';
import {apiCall, getUserInfo} from './apiCall';
import {clearDeviceInfoCache} from './deviceInfo';
import {setUnauthorizedHandler} from './session';

const tokens = getGlobalAuthTokenStorage();
const handler = jest.fn(async () => undefined);
let server: TestServer;

beforeEach(async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  server = new TestServer();
  handler.mockClear();
  setUnauthorizedHandler(handler);
  await signIn('T1');
});

describe('the request', () => {
  it('carries the stored token and the five device headers', async () => {
    await apiCall('/chats');
    const headers = server.last?.headers ?? {};
    expect(headers.Authorization).toBe('Bearer T1');
    expect(headers).toMatchObject({'X-Platform': 'native', 'X-OS': 'android', 'X-App-Version': version});
    expect(headers['X-Device-Id']).toBeTruthy();
    expect(Object.keys(JSON.parse(decodeURIComponent(headers['X-Device-Info'] ?? '')))).toEqual([
      'brand',
      'model',
      'os_version',
      'build_number',
      'timezone',
      'is_emulator',
      'screen_width',
      'screen_height',
    ]);
  });

  it.each([
    ['no values', '/files', {}, '/files'],
    ['a list behind a query', '/files?a=1', {ids: [1, 2]}, '/files?a=1&ids=1%2C2'],
    ['texts that need coding', '/files', {name: '阀 &', all: true}, '/files?name=%E9%98%80+%26&all=true'],
  ])('appends %s', async (_rule, endpoint, params, expected) => {
    await apiCall(endpoint, {}, params);
    expect(server.last?.path).toBe(expected);
  });

  it.each([
    ['a token of its own', 'T9', false, 'Bearer T9'],
    ['the stored token when its own is empty', '', false, 'Bearer T1'],
    ['no token when public', undefined, true, undefined],
  ])('sends %s', async (_rule, override, noAuth, expected) => {
    await apiCall('/x', {}, undefined, 'web', false, override, noAuth);
    expect(server.last?.headers.Authorization).toBe(expected);
    expect(server.last?.headers['X-OS']).toBe('android');
  });

  it('computes the device headers once for a burst of first calls', async () => {
    clearDeviceInfoCache();
    const read = jest.mocked(AsyncStorage.getItem).mockClear();
    await Promise.all(Array.from({length: 100}, () => apiCall('/x', {}, undefined, 'web', false, 'T9')));
    const ids = new Set(server.requests.map(({headers}) => headers['X-Device-Id']));
    expect(ids.size).toBe(1);
    expect(read.mock.calls.filter(([key]) => key === '@quenmark/device-id').length).toBeLessThan(2);
  });

  it('takes another device id for one that no header can carry', async () => {
    clearDeviceInfoCache();
    await AsyncStorage.setItem('@quenmark/device-id', '损坏');
    await apiCall('/x');
    expect(server.last?.headers['X-Device-Id']).toMatch(/^[!-~]+$/);
  });

  it('reads the device store at most four times per call', async () => {
    const store = jest.mocked(AsyncStorage.getItem).mockClear();
    const keys = jest.mocked(SecureStore.getItemAsync).mockClear();
    await apiCall('/x');
    expect(store.mock.calls.length + keys.mock.calls.length).toBeLessThanOrEqual(4);
  });
});

describe('the result', () => {
  it.each([
    ['data', () => json({a: 1}), {data: {a: 1}, status: 200}],
    ['an empty success', () => new Response(null, {status: 204}), {status: 204}],
    ["the server's reason", () => json({error: '验证码错误'}, 400), {error: '验证码错误', status: 400}],
    ['a failure without a reason', () => json({}, 400), {error: '请求失败', status: 400}],
    [
      'only the text of a reason in parts',
      () => json({error: {description: '余额不足', code: 7}}, 422),
      {error: '余额不足', status: 422},
    ],
    ...[503, 500, 408, 429].map((status): [string, () => Response, object] => [
      `the reason of a ${status}, which says nothing about the request`,
      () => json({error: '繁忙'}, status),
      {error: '繁忙', status, noAnswer: true},
    ]),
  ])('holds %s', async (_rule, reply, expected) => {
    server.replyWith(reply);
    expect(await apiCall('/x')).toEqual(expected);
  });

  it.each([
    [
      'a lost network',
      async () => Promise.reject(new TypeError('Network request failed')),
      '网络错误，请稍后重试',
    ],
    ['a failure with a reason', async () => Promise.reject(new Error('证书已过期')), '证书已过期'],
    ["a gateway's page", async () => new Response('<html>', {status: 502}), '网络错误，请稍后重试'],
    ["a hotspot's page", async () => new Response('<html>'), '网络错误，请稍后重试'],
    ['a reply that is no record', () => json([]), '网络错误，请稍后重试'],
    ["the backend's own page", async () => new Response('<html>', {status: 500}), '请求失败'],
  ])('tells %s from an answer', async (_rule, reply, error) => {
    server.replyWith(reply);
    expect(await apiCall('/x')).toMatchObject({status: 500, error, noAnswer: true});
    expect(await tokens.getAccessToken()).toBe('T1');
  });

  it('takes an object that breaks off for no answer', async () => {
    const half = new ReadableStream({
      pull: line => line.error(new TypeError('network error')),
    });
    server.replyWith(() => new Response(half));
    expect(await apiCall('/storage/v1/object/a/b', {}, undefined, 'storage')).toEqual({
      error: '网络错误，请稍后重试',
      status: 500,
      noAnswer: true,
    });
  });

  it.each([
    ['a request without an answer', () => new Promise<Response>(() => undefined), '/x', 'web'],
    [
      'an answer that stops in the middle',
      () => new Response(new ReadableStream({start: line => line.enqueue(new Uint8Array(3))})),
      '/storage/v1/object/a/b',
      'storage',
    ],
  ] as const)('gives up %s after a while', async (_rule, reply, path, target) => {
    server.replyWith(reply);
    jest.useFakeTimers({doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask']});
    const call = apiCall(path, {}, undefined, target);
    await jest.advanceTimersByTimeAsync(32_000);
    jest.useRealTimers();
    expect(await call).toEqual({error: '网络错误，请稍后重试', status: 500, noAnswer: true});
  });

  const lost = {error: '网络错误，请稍后重试', status: 500, noAnswer: true};
  it.each([
    ['PATCH', 200, {data: {a: 1}, status: 200}],
    ['PATCH, which refuses what was done before', 400, lost],
    ['POST', 200, lost],
  ])(
    'repeats what a change of networks has cut off only if nothing is done twice: %s',
    async (request, status, result) => {
      const method = request.split(',')[0];
      let cuts = 2;
      server.replyWith(() => {
        if (cuts === 0) return json({a: 1}, status);
        cuts -= 1;
        return Promise.reject(new TypeError('Network request failed'));
      });
      expect(await apiCall('/x', {method})).toEqual(result);
    },
  );

  it('waits for a slow object as long as more of it comes', async () => {
    jest.useFakeTimers({doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask']});
    let left = 5;
    const pull = async (line: ReadableStreamDefaultController) => {
      await new Promise(resolve => setTimeout(resolve, 20_000));
      line.enqueue(new Uint8Array([left]));
      if (--left === 0) line.close();
    };
    server.replyWith(() => new Response(new ReadableStream({pull}, {highWaterMark: 0})));
    const call = apiCall<ArrayBuffer>('/storage/v1/object/a/b', {}, undefined, 'storage');
    await jest.advanceTimersByTimeAsync(105_000);
    jest.useRealTimers();
    expect([...new Uint8Array((await call).data ?? new ArrayBuffer(0))]).toEqual([5, 4, 3, 2, 1]);
  });

  it('leaves the judgement to the status where no text can come', async () => {
    server.replyWith(() => new Response('gone', {status: 404}));
    const stored = await apiCall<ArrayBuffer>('/storage/v1/object/a/b', {}, undefined, 'storage');
    expect(stored).toEqual({status: 404, data: expect.anything()});
    expect(server.last?.path).toBe('/storage/v1/object/a/b');
    expect(await apiCall('/x', {}, undefined, 'web', true)).toEqual({status: 404});
  });
});

describe('a refused session', () => {
  it('ends and is told', async () => {
    server.replyWith({}, 401);
    expect(await apiCall('/x')).toEqual({error: '认证失败', status: 401});
    expect(await tokens.getAccessToken()).toBeNull();
    expect(handler).toHaveBeenCalledTimes(1);
  });

  it('ends quietly while the stored session is still being loaded', async () => {
    server.replyWith({}, 401);
    setAuthSessionLoading(true);
    await apiCall('/x');
    setAuthSessionLoading(false);
    expect(await tokens.getAccessToken()).toBeNull();
    expect(handler).not.toHaveBeenCalled();
  });

  it("stays when the refused token was the call's own", async () => {
    const doubt = jest.fn();
    const stop = onCrossPlatformEvent('session:doubted', doubt);
    server.replyWith({}, 401);
    expect(await getUserInfo('u1', 'T9')).toEqual({success: false, error: '认证失败', status: 401});
    expect(server.last?.headers.Authorization).toBe('Bearer T9');
    stop();
    expect(await tokens.getAccessToken()).toBe('T1');
    expect(handler).not.toHaveBeenCalled();
    // Whoever asks for this record judges the session by it.
    expect(doubt).not.toHaveBeenCalled();
  });

  it('leaves a session alone that began while the answer was on its way', async () => {
    let answer: ((reply: Response) => void) | undefined;
    const sent = new Promise<void>(resolve => {
      server.replyWith(() => {
        resolve();
        return new Promise<Response>(answered => (answer = answered));
      });
    });
    const call = apiCall('/x');
    await sent;
    bumpAuthLoadGeneration();
    await signIn('T2');
    answer?.(json({}, 401));
    expect(await call).toEqual({error: '认证失败', status: 401});
    expect(await tokens.getAccessToken()).toBe('T2');
    expect(handler).not.toHaveBeenCalled();
  });

  it('is not even asked for once it has expired', async () => {
    await signIn('T1', -1);
    expect(await apiCall('/x')).toEqual({error: '登录已过期，请重新登录', status: 401});
    expect(server.requests).toEqual([]);
    expect(handler).toHaveBeenCalledTimes(1);
  });
});
