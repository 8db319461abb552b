import AsyncStorage from '@react-native-async-storage/async-storage';
import {getSecureItem, removeSecureItem, setSecureItem} from '@/device/secureItems';
import {createStorageError, handleStorageError} from '../errors';
import {isOwnKey, STORAGE_KEYS, STORAGE_NAMESPACES, StorageKeyManagerImpl} from '../keys';
import type {StorageAdapter, StorageType} from '../types';

const {ACCESS_TOKEN, REFRESH_TOKEN} = STORAGE_KEYS.AUTH;
const keyManager = new StorageKeyManagerImpl();

// The device store is plain text on disk. These two go into the system's key store instead.
const SECRET_KEYS: ReadonlySet<string> = new Set(
  [ACCESS_TOKEN, REFRESH_TOKEN].map(key => keyManager.getFullKey(STORAGE_NAMESPACES.AUTH, key)),
);

/** Keeps entries in the phone's key-value store. Every entry outlasts the process. */
export class MobileStorageAdapter implements StorageAdapter {
  getItem(key: string): Promise<string | null> {
    return guarded(() => (SECRET_KEYS.has(key) ? getSecureItem(key) : AsyncStorage.getItem(key)), key);
  }

  setItem(key: string, value: unknown): Promise<void> {
    const text = typeof value === 'string' ? value : JSON.stringify(value);
    return guarded(
      () => (SECRET_KEYS.has(key) ? setSecureItem(key, text) : AsyncStorage.setItem(key, text)),
      key,
    );
  }

  removeItem(key: string): Promise<void> {
    return guarded(() => (SECRET_KEYS.has(key) ? removeSecureItem(key) : AsyncStorage.removeItem(key)), key);
  }

  /** Leaves what other code of the app keeps in the device store. */
  clear(): Promise<void> {
    return guarded(async () => {
      await AsyncStorage.multiRemove((await AsyncStorage.getAllKeys()).filter(isOwnKey));
      for (const key of SECRET_KEYS) await removeSecureItem(key);
    });
  }

  getAllKeys(): Promise<string[]> {
    return guarded(async () => {
      const keys = [...(await AsyncStorage.getAllKeys())];
      // The key store cannot list its items.
      for (const key of SECRET_KEYS) if ((await getSecureItem(key)) !== null) keys.push(key);
      return keys;
    });
  }

  async getSize(): Promise<number> {
    let size = 0;
    for (const key of (await this.getAllKeys()).filter(isOwnKey)) {
      size += key.length + ((await this.getItem(key))?.length ?? 0);
    }
    return size;
  }

  supports(type: StorageType): boolean {
    return type === 'local';
  }
}

async function guarded<T>(operation: () => Promise<T>, key?: string): Promise<T> {
  try {
    return await operation();
  } catch (failure) {
    // Android's database names a full store in its message only.
    if (/SQLITE_FULL|disk is full/i.test(String(failure))) {
      throw createStorageError('Storage quota exceeded', 'STORAGE_QUOTA_EXCEEDED', key, failure);
    }
    throw handleStorageError(failure, key);
  }
}
