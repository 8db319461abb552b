import {muteConsole} from '@/testing/muteConsole';
import {json, signIn, TestServer} from '@/testing/testServer';
import {cleanupSSEManager, getSSEManager, type PushEvent} from './pushChannel';

class FakeStream extends EventTarget {
  static opened: FakeStream[] = [];
  static fails = false;
  close = jest.fn();

  constructor(readonly address: string) {
    super();
    if (FakeStream.fails) throw new Error('no stream');
    FakeStream.opened.push(this);
  }
}

const emit = (type: string) => FakeStream.opened.at(-1)?.dispatchEvent(new Event(type));

beforeEach(() => {
  jest.useFakeTimers();
  muteConsole();
  FakeStream.opened = [];
  FakeStream.fails = false;
  Object.assign(globalThis, {EventSource: FakeStream});
});

afterEach(() => {
  cleanupSSEManager();
  jest.useRealTimers();
});

it('hands each event to the listeners of its type, whatever one of them does', async () => {
  const heard = jest.fn();
  const manager = getSSEManager();
  manager.addListener('finish', () => {
    throw new Error('broken');
  });
  manager.addListener('finish', heard);
  manager.addListener('finish', heard);
  await manager.connect('u1');
  await manager.connect('u2');
  expect(FakeStream.opened.map(({address}) => address)).toEqual([
    'https://www.quenmark.example/web/sse?channel=user_u1',
  ]);
  emit('open');
  emit('finish');
  emit('status');
  expect(heard).toHaveBeenCalledTimes(1);
});

it('opens a lost stream again after three seconds, each time', async () => {
  await getSSEManager().connect('u1');
  for (const count of [2, 3]) {
    emit('open');
    emit('error');
    jest.advanceTimersByTime(2999);
    expect(FakeStream.opened).toHaveLength(count - 1);
    jest.advanceTimersByTime(1);
    expect(FakeStream.opened).toHaveLength(count);
  }
});

it('gives up after fifteen growing pauses when no stream can be made', async () => {
  FakeStream.fails = true;
  await getSSEManager().connect('u1');
  const pauses: number[] = [];
  while (jest.getTimerCount() > 0) {
    const before = Date.now();
    jest.runOnlyPendingTimers();
    pauses.push(Date.now() - before);
  }
  expect(pauses.slice(0, 6)).toEqual([3000, 6000, 12_000, 24_000, 48_000, 60_000]);
  expect(pauses).toHaveLength(15);
  expect(console.error).toHaveBeenLastCalledWith('Max reconnection attempts reached');
});

it('notices a silent stream', async () => {
  await getSSEManager().connect('u1');
  emit('open');
  jest.advanceTimersByTime(480_000);
  expect(FakeStream.opened[0]?.close).toHaveBeenCalled();
});

it('polls where there are no streams, and stops for good when disconnected', async () => {
  Object.assign(globalThis, {EventSource: undefined});
  await signIn('T1');
  const server = new TestServer();
  server.replyWith(() => json({events: [{id: 5, type: 'finish'}]}));
  const heard: PushEvent[] = [];
  const manager = getSSEManager();
  manager.addListener('finish', event => heard.push(event));
  await manager.connect('u1');
  await jest.advanceTimersByTimeAsync(2000);
  expect(heard).toHaveLength(2);
  expect(server.last?.path).toBe('/sse/poll?channel=user_u1&lastEventId=5');
  expect(server.last?.headers.Authorization).toBe('Bearer T1');
  manager.disconnect();
  await jest.advanceTimersByTimeAsync(600_000);
  expect(server.requests).toHaveLength(2);
  expect(manager.getConnectionStatus()).toMatchObject({isConnected: false, connectionUptime: 0});
});
