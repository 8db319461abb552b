import * as FileSystem from 'expo-file-system';
import * as Sharing from 'expo-sharing';
import {openToastHost} from '@/core/toast';
import {saveFileCrossPlatform, saveFileFromArrayBuffer} from './saveFileCrossPlatform';

const mockWrite = jest.fn();
jest.mock('expo-sharing');
jest.mock('expo-file-system', () => ({
  Paths: {cache: {uri: 'file:///cache/'}},
  File: class {
    uri: string;
    constructor(folder: {uri: string}, name: string) {
      this.uri = folder.uri + encodeURIComponent(name);
    }
    async write(...content: unknown[]) {
      await Promise.resolve();
      mockWrite(this.uri, ...content);
    }
  },
}));

const sharing = jest.mocked(Sharing);
const toast = jest.fn();
openToastHost(toast);
const cache = FileSystem.Paths.cache as {uri: string};

beforeEach(() => {
  jest.resetAllMocks();
  jest.spyOn(console, 'log').mockImplementation(() => {});
  jest.spyOn(console, 'error').mockImplementation(() => {});
  sharing.isAvailableAsync.mockResolvedValue(true);
  cache.uri = 'file:///cache/';
});

it('writes the file under its own name and offers it to the share sheet', async () => {
  const file = {filename: 'a/b #1.pdf', mimeType: 'application/pdf', base64: 'aGk='};
  expect(await saveFileCrossPlatform(file)).toBe(true);
  expect(mockWrite).toHaveBeenCalledWith('file:///cache/a_b%20%231.pdf', 'aGk=', {encoding: 'base64'});
  expect(sharing.shareAsync).toHaveBeenCalledWith('file:///cache/a_b%20%231.pdf', {
    mimeType: 'application/pdf',
    dialogTitle: '分享 a/b #1.pdf',
  });
  expect(toast).not.toHaveBeenCalled();
});

it('shares an empty buffer too', async () => {
  expect(await saveFileFromArrayBuffer({filename: 'x.csv', arrayBuffer: new ArrayBuffer(0)})).toBe(true);
  expect(mockWrite.mock.calls[0]?.[1]).toEqual(new Uint8Array(0));
});

it.each([
  ['保存失败', '无法访问临时目录', () => (cache.uri = '')],
  ['分享失败', '设备不支持文件分享', () => sharing.isAvailableAsync.mockResolvedValue(false)],
  ['分享失败', '无法分享文件，请稍后重试', () => sharing.shareAsync.mockRejectedValue(new Error('gone'))],
  [
    '分享失败',
    '无法分享文件，请稍后重试',
    () =>
      mockWrite.mockImplementation(() => {
        throw new Error('disk full');
      }),
  ],
])('tells "%s: %s" and resolves false', async (text1, text2, fail) => {
  fail();
  expect(await saveFileCrossPlatform({filename: 'x.pdf', base64: ''})).toBe(false);
  expect(toast).toHaveBeenCalledTimes(1);
  expect(toast).toHaveBeenCalledWith({type: 'error', text1, text2});
});
