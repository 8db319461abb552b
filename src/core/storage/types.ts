/**
 * Where an entry is kept: "local" across restarts, "session" while the app or the browser tab runs,
 * "secure" across restarts in a coded form, "memory" in the process only.
 */
export type StorageType = 'local' | 'session' | 'secure' | 'memory';

/** Attributes of the cookie that the web adapter writes beside an entry. */
export interface CookieOptions {
  path?: string;
  domain?: string;
  sameSite?: string;
  secure?: boolean;
  httpOnly?: boolean;
}

export interface StorageOptions {
  namespace?: string;
  type?: StorageType;
  /** After this moment the entry reads as absent. A number counts milliseconds since the epoch. */
  expires?: Date | number;
  encrypt?: boolean;
  compress?: boolean;
  cookie?: CookieOptions;
}

/** The envelope in which a value is stored. Times are milliseconds since the epoch. */
export interface StorageItem<T = unknown> {
  value: T;
  createdAt: number;
  updatedAt: number;
  type: StorageType;
  encrypted: boolean;
  compressed: boolean;
  version: string;
  expires?: number;
}

export interface StorageStats {
  totalItems: number;
  /** In bytes. */
  totalSize: number;
  expiredItems: number;
  encryptedItems: number;
  compressedItems: number;
}

export interface StorageConfig {
  defaultType: StorageType;
  defaultNamespace: string;
  enableEncryption: boolean;
  enableCompression: boolean;
  /** In bytes. */
  maxSize: number;
  /** In milliseconds. */
  cleanupInterval: number;
  debug: boolean;
}

export interface StorageChange {
  /** As the caller gave it, without the namespace. */
  key: string;
  newValue: unknown;
}

export type StorageBatchOperation =
  | {type: 'set'; key: string; value: unknown; options?: StorageOptions}
  | {type: 'remove'; key: string; options?: StorageOptions};

/** Keeps values on the device, by namespace and key. Failures are `StorageErrorImpl`. */
export interface StorageManager {
  /** Null when nothing is stored, the entry has expired or cannot be read. The caller names the type it stored. */
  get<T = unknown>(key: string, options?: StorageOptions): Promise<T | null>;
  set(key: string, value: unknown, options?: StorageOptions): Promise<void>;
  remove(key: string, options?: StorageOptions): Promise<void>;
  batch(operations: readonly StorageBatchOperation[]): Promise<void>;
  /** Full keys, each ending in "." and the key as the caller gave it. `get` and `remove` take them too. */
  getAllKeys(): Promise<string[]>;
  onChange(listener: (change: StorageChange) => void): () => void;
}

/** One platform's store. Keys are full keys. */
export interface StorageAdapter {
  getItem(key: string): Promise<unknown>;
  /** The text as `setItem` was given it, from adapters whose `getItem` opens envelopes and answers with the value. */
  getText?(key: string): Promise<string | null>;
  setItem(key: string, value: unknown, options?: Pick<StorageOptions, 'type' | 'cookie'>): Promise<void>;
  removeItem(key: string): Promise<void>;
  clear(): Promise<void>;
  getAllKeys(): Promise<string[]>;
  /** In characters. */
  getSize(): Promise<number>;
  supports(type: StorageType): boolean;
}
