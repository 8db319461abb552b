import {SimpleCompression, SimpleCrypto} from './crypto';
import {createStorageError, handleStorageError} from './errors';
import {
  deserializeStorageItem,
  formatStorageSize,
  mergeStorageOptions,
  serializeStorageItem,
  validateStorageOptions,
} from './items';

const NOW = 1_767_600_000_000;
let log: jest.SpyInstance;

beforeEach(() => {
  jest.useFakeTimers({now: NOW});
  log = jest.spyOn(console, 'error').mockImplementation(() => undefined);
});

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('stores a plain envelope', () => {
  expect(serializeStorageItem([1], {expires: 0})).toBe(
    `{"value":[1],"createdAt":${NOW},"updatedAt":${NOW},"type":"local","encrypted":false,"compressed":false,"version":"1.0.0"}`,
  );
});

it('reads an entry up to the very millisecond of its expiry', () => {
  const text = serializeStorageItem('a', {expires: new Date(NOW + 5)});
  jest.setSystemTime(NOW + 5);
  expect(deserializeStorageItem(text)).toMatchObject({value: 'a', expires: NOW + 5});
  jest.setSystemTime(NOW + 6);
  expect(deserializeStorageItem(text)).toBeNull();
  expect(log).not.toHaveBeenCalled();
});

it.each([
  ['plain', {}],
  ['compressed', {compress: true}],
  ['enciphered', {encrypt: true}],
  ['both', {encrypt: true, compress: true}],
])('restores every value: %s', (_coding, coding) => {
  const value = {name: '阀门 😀 "aaaa" \\\\ 1112223 é', rows: [100000, 7, null]};
  expect(deserializeStorageItem(serializeStorageItem(value, coding), coding)?.value).toEqual(value);
});

it.each([
  ['no JSON', 'abc', {}],
  ['an enciphered text read as plain', serializeStorageItem(1, {encrypt: true}), {}],
  ['a plain text read as enciphered', serializeStorageItem(1), {encrypt: true}],
])('reads %s as absent and says so once', (_text, text, coding) => {
  expect(deserializeStorageItem(text, coding)).toBeNull();
  expect(log).toHaveBeenCalledTimes(1);
});

it('codes runs of equal characters', () => {
  expect(SimpleCompression.compress('aaab')).toBe('3ab');
  expect(SimpleCompression.compress('abc')).toBe('abc');
  const tricky = ['', '1', '111a', '3a', '\\\\\\3', 'a\\1aa', '😀😀', '\n\n'];
  expect(tricky.map(text => SimpleCompression.decompress(SimpleCompression.compress(text)))).toEqual(tricky);
});

it('enciphers the Latin-1 range only', () => {
  const latin = Array.from({length: 256}, (_, unit) => String.fromCharCode(unit)).join('');
  expect(SimpleCrypto.decrypt(SimpleCrypto.encrypt(latin))).toBe(latin);
  expect(SimpleCrypto.encrypt('')).toBe('');
  expect(() => SimpleCrypto.encrypt('阀')).toThrow(/^Encryption failed: /);
  expect(() => SimpleCrypto.decrypt('*')).toThrow(/^Decryption failed: /);
});

it.each([
  [0, '0.00 B'],
  [1023, '1023.00 B'],
  [1536, '1.50 KB'],
  [2 ** 40, '1024.00 GB'],
])('writes %d bytes as %s', (bytes, text) => {
  expect(formatStorageSize(bytes)).toBe(text);
});

it('judges and merges options', () => {
  expect(validateStorageOptions({namespace: 'chat', expires: 1})).toBe(true);
  expect(validateStorageOptions({namespace: 'a.b'})).toBe(false);
  expect(validateStorageOptions({expires: new Date(NOW - 1)})).toBe(false);
  expect(
    mergeStorageOptions(
      {namespace: 'app', cookie: {path: '/'}},
      {namespace: undefined, cookie: {secure: true}},
    ),
  ).toEqual({namespace: 'app', cookie: {path: '/', secure: true}});
});

it.each([
  [{name: 'QuotaExceededError'}, 'STORAGE_QUOTA_EXCEEDED', 'Storage quota exceeded'],
  [{code: 18}, 'STORAGE_ACCESS_DENIED', 'Storage access denied'],
  [new Error('cannot encrypt the cipher'), 'ENCRYPTION_FAILED', 'Encryption/decryption failed'],
  [new Error('bad cipher'), 'DECRYPTION_FAILED', 'Encryption/decryption failed'],
  [new Error('odd'), 'STORAGE_CORRUPTED', 'odd'],
  [undefined, 'STORAGE_CORRUPTED', 'Unknown storage error'],
])('turns the failure %p into %s', (failure, code, message) => {
  expect(handleStorageError(failure, 'k')).toMatchObject({code, message, key: 'k', originalError: failure});
});

it('leaves a storage error as it is', () => {
  const error = createStorageError('full', 'STORAGE_QUOTA_EXCEEDED');
  expect(handleStorageError(error, 'k')).toBe(error);
});
