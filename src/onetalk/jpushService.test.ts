import * as env from '@/core/env';
import type {PushClient} from '@/device/vendor/notifications.types';
import {muteConsole} from '@/testing/muteConsole';
import {JPushService} from './jpushService';

function serviceWith(settings: Record<string, string>) {
  jest.spyOn(env, 'getEnvVar').mockImplementation((name, fallback) => settings[name] ?? fallback);
  const client: jest.Mocked<PushClient> = {
    init: jest.fn(),
    getRegistrationID: jest.fn(answer => answer({})),
    addLocalNotification: jest.fn(),
    removeLocalNotification: jest.fn(),
    removeAllNotifications: jest.fn(),
    setTags: jest.fn(),
    setAlias: jest.fn(),
    deleteAlias: jest.fn(),
    listen: jest.fn(),
  };
  return {client, service: new JPushService(client)};
}

beforeEach(muteConsole);
afterEach(() => jest.restoreAllMocks());

it('does nothing without a key, and says so once', async () => {
  const {client, service} = serviceWith({});
  service.addLocalNotificationSimple({title: 'a', content: 'b'});
  service.setAlias('x');
  expect(await service.getRegistrationID()).toBe('web-device-id');
  expect(Object.values(client).flatMap(operation => operation.mock.calls)).toEqual([]);
  expect(console.error).toHaveBeenCalledTimes(1);
});

it('gives each notice its own id and each change the next number, and passes no failure on', async () => {
  const {client, service} = serviceWith({JPUSH_APP_KEY: 'key', JPUSH_PRODUCTION: 'TRUE'});
  expect(client.init.mock.calls).toEqual([[{appKey: 'key', channel: 'default', production: false}]]);

  client.addLocalNotification.mockImplementationOnce(() => {
    throw new Error('refused');
  });
  service.addLocalNotificationSimple({title: 'a', content: 'b'});
  service.addLocalNotificationSimple({title: 'a', content: 'b'});
  const [first, second] = client.addLocalNotification.mock.calls.flat();
  expect(second).toEqual({messageID: expect.stringMatching(/^\d+$/), title: 'a', content: 'b', extras: {}});
  expect(second?.messageID).not.toBe(first?.messageID);

  service.setTags(['x']);
  service.deleteAlias();
  expect(client.deleteAlias).toHaveBeenCalledWith({sequence: 2});
  expect(await service.getRegistrationID()).toBe('');
});
