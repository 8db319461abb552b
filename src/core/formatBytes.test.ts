import {formatBytes, formatSpeed} from './formatBytes';

const MB = 1024 ** 2;

it.each([
  [undefined, '0 B'],
  [-1, '0 B'],
  [NaN, '0 B'],
  [1023, '1023 B'],
  [1024, '1.0 KB'],
  [1280, '1.3 KB'],
  [MB - 1, '1024.0 KB'],
  [MB, '1.00 MB'],
  [12.5 * MB, '12.50 MB'],
  [2048 * 1024 * MB, '2048.00 GB'],
])('writes %d bytes as %s', (bytes, label) => expect(formatBytes(bytes)).toBe(label));

it.each([
  [0, '0 B/s'],
  [0.4, '0 B/s'],
  [1023.6, '1024 B/s'],
  [1536, '1.5 KB/s'],
  [1024 * MB, '1024.00 MB/s'],
])('writes %d bytes a second as %s', (speed, label) => expect(formatSpeed(speed)).toBe(label));
