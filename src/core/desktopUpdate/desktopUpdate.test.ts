import {getDesktopPlatform} from './installer';
import {IDLE, withProgress, withStatus} from './updateState';

const MAC = 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/537.36';
const telling = (architecture: string) => ({getHighEntropyValues: async () => ({architecture})});

it.each([
  [MAC, telling('x86'), 'mac-intel'],
  [MAC, telling('arm'), 'mac-apple'],
  [MAC, {getHighEntropyValues: () => Promise.reject(new Error('refused'))}, 'mac-apple'],
  ['Mozilla/5.0 (Macintosh) Gecko/20100101', undefined, 'mac-intel'],
  ['Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36', telling('x86'), 'windows'],
])('finds the installer for %s (%#)', async (userAgent, userAgentData, platform) => {
  expect(await getDesktopPlatform({userAgent, userAgentData})).toBe(platform);
});

const downloading = withProgress(IDLE, {percent: '40', total: 9});
const progress = {percent: 40, transferred: 0, total: 9, bytesPerSecond: 0};

it.each([
  ['text', {state: 'downloading', progress, error: null}],
  [{type: 'available'}, {state: 'downloading', progress, error: null}],
  [{type: 'checking'}, {state: 'checking', progress, error: null}],
  [{type: 'none'}, {state: 'idle', progress: null, error: null}],
  [{type: 'error'}, {state: 'error', progress, error: '更新失败'}],
  [
    {type: 'error', error: 'on a read-only volume'},
    {state: 'error', progress, error: expect.stringContaining('只读磁盘')},
  ],
])('takes the status %j during a download', (status, after) => {
  expect(withStatus(downloading, status)).toEqual(after);
});
