import {SimpleCompression, SimpleCrypto} from './crypto';
import {isNamespace} from './keys';
import type {StorageItem, StorageOptions, StorageStats} from './types';

const FORMAT_VERSION = '1.0.0';

type Coding = Pick<StorageOptions, 'encrypt' | 'compress'>;

/** Wraps a value in its envelope and gives the text to store. */
export function serializeStorageItem(value: unknown, options: StorageOptions = {}): string {
  const {type = 'local', expires, encrypt = false, compress = false} = options;
  const now = Date.now();
  const item: StorageItem = {
    value,
    createdAt: now,
    updatedAt: now,
    type,
    encrypted: encrypt,
    compressed: compress,
    version: FORMAT_VERSION,
  };
  if (expires) item.expires = Number(expires);

  let text = JSON.stringify(item);
  if (encrypt) text = escapeBeyondLatin1(text);
  if (compress) text = SimpleCompression.compress(text);
  return encrypt ? SimpleCrypto.encrypt(text) : text;
}

// The cipher works on bytes. JSON can spell every other character with bytes alone.
const escapeBeyondLatin1 = (json: string) =>
  json.replace(/[\u0100-\uffff]/g, unit => `\\u${unit.charCodeAt(0).toString(16).padStart(4, '0')}`);

/** Reads an envelope, expired or not. Fails for a text that is none, or is coded in another way. */
export function parseStorageItem(text: string, {encrypt, compress}: Coding = {}): StorageItem {
  let json = text;
  if (encrypt) json = SimpleCrypto.decrypt(json);
  if (compress) json = SimpleCompression.decompress(json);
  const item: unknown = JSON.parse(json);
  if (typeof item !== 'object' || item === null) throw new Error('The stored text holds no storage item');
  return item as StorageItem;
}

/** Reads an envelope back. Null when it has expired or cannot be read. */
export function deserializeStorageItem(text: string, options?: Coding): StorageItem | null {
  try {
    const item = parseWithoutSecureCoding(text, options);
    return isStorageItemExpired(item) ? null : item;
  } catch (failure) {
    console.error('Failed to deserialize storage item:', failure);
    return null;
  }
}

function parseWithoutSecureCoding(text: string, options?: Coding): StorageItem {
  try {
    return parseStorageItem(text, options);
  } catch (failure) {
    // Entries of the kind "secure" lie in a browser as the base64 of their text, and nothing marks them.
    try {
      return parseStorageItem(atob(text), options);
    } catch {
      throw failure;
    }
  }
}

export const isStorageItemExpired = (item: Pick<StorageItem, 'expires'>): boolean =>
  Boolean(item.expires) && Date.now() > Number(item.expires);

/** For code around the app. */
export const cleanupExpiredItems = <T extends StorageItem>(items: readonly T[]): T[] =>
  items.filter(item => !isStorageItemExpired(item));

/** The size of a JSON value in bytes. */
export const calculateStorageSize = (value: unknown): number =>
  new TextEncoder().encode(JSON.stringify(value)).length;

export function getStorageStats(items: readonly StorageItem[]): StorageStats {
  return {
    totalItems: items.length,
    totalSize: items.reduce((total, item) => total + calculateStorageSize(item), 0),
    expiredItems: items.filter(isStorageItemExpired).length,
    encryptedItems: items.filter(item => item.encrypted).length,
    compressedItems: items.filter(item => item.compressed).length,
  };
}

const SIZE_UNITS = ['B', 'KB', 'MB', 'GB'] as const;

/** For code around the app. */
export function formatStorageSize(bytes: number): string {
  let size = bytes;
  let unit = 0;
  while (size >= 1024 && unit < SIZE_UNITS.length - 1) {
    size /= 1024;
    unit++;
  }
  return `${size.toFixed(2)} ${SIZE_UNITS[unit]}`;
}

/** For code around the app. */
export const generateStorageId = (): string =>
  `storage_${Date.now()}_${Math.random().toString(36).slice(2, 11)}`;

/**
 * Refuses a date that has passed and a malformed namespace. An expiry given as a number is taken as it is.
 * For code around the app.
 */
export function validateStorageOptions({expires, namespace}: StorageOptions): boolean {
  if (expires instanceof Date && expires.getTime() < Date.now()) return false;
  return !namespace || isNamespace(namespace);
}

/** Lays the overrides over the defaults; cookie attributes are laid over each other one by one. */
export const mergeStorageOptions = (defaults: StorageOptions, overrides: StorageOptions): StorageOptions => ({
  ...defaults,
  ...withoutAbsent(overrides),
  cookie: {...defaults.cookie, ...withoutAbsent(overrides.cookie ?? {})},
});

// A field that holds undefined is as good as not there and must not hide a default.
const withoutAbsent = <T extends object>(record: T): Partial<T> =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined)) as Partial<T>;
