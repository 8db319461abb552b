import * as Clipboard from 'expo-clipboard';
import {copyTextCrossPlatform} from './clipboard';

jest.mock('expo-clipboard', () => ({setStringAsync: jest.fn(async () => true)}));
const device = jest.mocked(Clipboard.setStringAsync);
const {navigator} = globalThis;

const withBrowserClipboard = (writeText?: () => Promise<void>) =>
  Object.defineProperty(globalThis, 'navigator', {
    configurable: true,
    value: {clipboard: writeText && {writeText}},
  });

beforeEach(() => device.mockClear());
afterEach(() => Object.defineProperty(globalThis, 'navigator', {configurable: true, value: navigator}));

it.each([
  ['nothing to copy', '', undefined, false, 0],
  ['a phone', 'link', undefined, true, 1],
  ['a browser', 'link', async () => undefined, true, 0],
  ['a browser that refuses', 'link', () => Promise.reject(new Error('denied')), true, 1],
])('copies with %s', async (_case, text, browser, isCopied, deviceCalls) => {
  withBrowserClipboard(browser);
  expect(await copyTextCrossPlatform(text)).toBe(isCopied);
  expect(device).toHaveBeenCalledTimes(deviceCalls);
});

it('copies the looks of a text too where a browser takes them', async () => {
  const write = jest.fn(async (_items: unknown[]) => undefined);
  Object.defineProperty(globalThis, 'navigator', {
    configurable: true,
    value: {clipboard: {write, writeText: jest.fn()}},
  });
  const Item = jest.fn((content: Record<string, Blob>) => content);
  Object.defineProperty(globalThis, 'ClipboardItem', {configurable: true, value: Item});
  expect(await copyTextCrossPlatform('link', {html: '<b>link</b>'})).toBe(true);
  expect(Object.keys(Item.mock.lastCall![0])).toEqual(['text/plain', 'text/html']);
  expect(write).toHaveBeenCalledTimes(1);
});

it("passes a failure of the device's clipboard on", async () => {
  withBrowserClipboard();
  device.mockRejectedValueOnce(new Error('broken'));
  await expect(copyTextCrossPlatform('link')).rejects.toThrow('broken');
});
