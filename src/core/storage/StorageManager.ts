import {handleStorageError} from './errors';
import {deserializeStorageItem, mergeStorageOptions, parseStorageItem, serializeStorageItem} from './items';
import {namespaceOf, type StorageKeyManagerImpl} from './keys';
import type {
  StorageAdapter,
  StorageBatchOperation,
  StorageChange,
  StorageConfig,
  StorageManager,
  StorageOptions,
} from './types';

// What the server can give again. A full store drops it, oldest first, and never a sign-in or a choice of the user.
const REPLACEABLE_NAMESPACES: ReadonlySet<string | undefined> = new Set(['chat', 'cache', 'temp']);

export class StorageManagerImpl implements StorageManager {
  private listeners: readonly ((change: StorageChange) => void)[] = [];

  constructor(
    private readonly adapter: StorageAdapter,
    private readonly keys: StorageKeyManagerImpl,
    private readonly config: StorageConfig,
  ) {}

  async get<T = unknown>(key: string, options: StorageOptions = {}): Promise<T | null> {
    const text = await this.guarded(key, () => this.readText(this.fullKey(key, options)));
    const item = text ? deserializeStorageItem(text, this.coding) : null;
    // The caller names the type that it stored under this key.
    return (item?.value ?? null) as T | null;
  }

  async set(key: string, value: unknown, options: StorageOptions = {}): Promise<void> {
    await this.guarded(key, () => {
      const {defaultNamespace: namespace, defaultType: type} = this.config;
      const merged = mergeStorageOptions({namespace, type}, options);
      const text = serializeStorageItem(value, {...merged, ...this.coding});
      // Merging always gives a cookie record, yet only a call that asks for a cookie may write one.
      const cookie = options.cookie && merged.cookie;
      return this.write(this.fullKey(key, merged), text, {type: merged.type, cookie});
    });
    for (const listener of this.listeners) listener({key, newValue: value});
  }

  async remove(key: string, options: StorageOptions = {}): Promise<void> {
    await this.guarded(key, () => this.adapter.removeItem(this.fullKey(key, options)));
  }

  async batch(operations: readonly StorageBatchOperation[]): Promise<void> {
    for (const operation of operations) {
      if (operation.type === 'set') await this.set(operation.key, operation.value, operation.options);
      else await this.remove(operation.key, operation.options);
    }
  }

  getAllKeys(): Promise<string[]> {
    return this.guarded(undefined, () => this.adapter.getAllKeys());
  }

  onChange(listener: (change: StorageChange) => void): () => void {
    const subscription = (change: StorageChange) => listener(change);
    this.listeners = [...this.listeners, subscription];
    return () => {
      this.listeners = this.listeners.filter(other => other !== subscription);
    };
  }

  private get coding() {
    return {encrypt: this.config.enableEncryption, compress: this.config.enableCompression};
  }

  private fullKey(key: string, {namespace}: StorageOptions): string {
    return this.keys.getFullKey(namespace ?? this.config.defaultNamespace, key);
  }

  private async readText(fullKey: string): Promise<string | null> {
    const {adapter} = this;
    return adapter.getText ? adapter.getText(fullKey) : ((await adapter.getItem(fullKey)) as string | null);
  }

  private async write(fullKey: string, text: string, options: Pick<StorageOptions, 'type' | 'cookie'>) {
    for (;;) {
      try {
        return await this.adapter.setItem(fullKey, text, options);
      } catch (failure) {
        const isFull = handleStorageError(failure).code === 'STORAGE_QUOTA_EXCEEDED';
        if (!isFull || !(await this.dropOldestCaches(fullKey))) throw failure;
      }
    }
  }

  /** Makes room in a full store. False when nothing is left that may go. */
  private async dropOldestCaches(keep: string): Promise<boolean> {
    const keys = (await this.adapter.getAllKeys()).filter(
      key => key !== keep && REPLACEABLE_NAMESPACES.has(namespaceOf(key)),
    );
    const entries = await Promise.all(keys.map(async key => ({key, time: await this.writeTime(key)})));
    entries.sort((a, b) => a.time - b.time);
    const oldest = entries.slice(0, Math.ceil(entries.length / 4));
    await Promise.all(oldest.map(({key}) => this.adapter.removeItem(key)));
    return oldest.length > 0;
  }

  private async writeTime(fullKey: string): Promise<number> {
    try {
      return parseStorageItem((await this.readText(fullKey)) ?? '', this.coding).updatedAt;
    } catch {
      // What cannot be read is of no use: it goes first.
      return 0;
    }
  }

  private async guarded<T>(key: string | undefined, operation: () => Promise<T>): Promise<T> {
    try {
      return await operation();
    } catch (failure) {
      throw handleStorageError(failure, key);
    }
  }
}
