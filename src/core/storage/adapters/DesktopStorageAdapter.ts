import {getEnvVar} from '@/core/env';
import {openShellStore, shellFiles, type ShellFiles, type ShellStore} from '@/device/desktopShell';
import {createStorageError, handleStorageError} from '../errors';
import type {StorageAdapter, StorageOptions, StorageType} from '../types';
import {
  browserStorage,
  codeSecureText,
  entriesSize,
  guarded,
  parseJson,
  readStoredText,
  storageEntries,
  storageKeys,
  toText,
  unsupportedType,
} from './storedText';

// Shared by all adapters of the process and gone with it.
const memoryStorage = new Map<string, string>();

interface ExportFile {
  shellStore: Record<string, unknown> | null;
  localStorage: Record<string, string> | null;
  sessionStorage: Record<string, string> | null;
  memoryStorage: Record<string, string>;
  exportTime: string;
}

/** Keeps entries in the desktop shell's own store, else in the browser's storages, else in memory. */
export class DesktopStorageAdapter implements StorageAdapter {
  private readonly localStorage = browserStorage('localStorage');
  private readonly sessionStorage = browserStorage('sessionStorage');
  private readonly shellStore = offered(openStore, 'Desktop shell store not available:');
  private readonly files = offered(shellFiles, 'Failed to initialize desktop storage:');

  async getItem(key: string): Promise<unknown> {
    return guarded(() => {
      const stored = this.shellStore?.get(key);
      if (stored !== undefined) return stored;
      const text = this.localStorage?.getItem(key) ?? this.sessionStorage?.getItem(key);
      if (typeof text === 'string') return readStoredText(text);
      const remembered = memoryStorage.get(key);
      return remembered ? parseJson(remembered) : null;
    }, key);
  }

  async getText(key: string): Promise<string | null> {
    return guarded(() => {
      const stored = this.shellStore?.get(key);
      if (stored !== undefined) return toText(stored);
      return (
        this.localStorage?.getItem(key) ??
        this.sessionStorage?.getItem(key) ??
        (memoryStorage.get(key) || null)
      );
    }, key);
  }

  async setItem(key: string, value: unknown, options: Pick<StorageOptions, 'type'> = {}): Promise<void> {
    const {type = 'local'} = options;
    guarded(() => {
      if (type !== 'local' && type !== 'session' && type !== 'memory' && type !== 'secure') {
        throw unsupportedType(type, key);
      }
      const isLasting = type === 'local' || type === 'secure';
      if (isLasting && this.shellStore) {
        this.shellStore.set(key, value);
        return;
      }
      const text = type === 'secure' ? codeSecureText(toText(value)) : toText(value);
      const storage = isLasting ? this.localStorage : type === 'session' ? this.sessionStorage : undefined;
      if (storage) storage.setItem(key, text);
      else memoryStorage.set(key, text);
    }, key);
  }

  async removeItem(key: string): Promise<void> {
    guarded(() => {
      this.shellStore?.delete(key);
      this.localStorage?.removeItem(key);
      this.sessionStorage?.removeItem(key);
      memoryStorage.delete(key);
    }, key);
  }

  async clear(): Promise<void> {
    guarded(() => {
      this.shellStore?.clear();
      this.localStorage?.clear();
      this.sessionStorage?.clear();
      memoryStorage.clear();
    });
  }

  async getAllKeys(): Promise<string[]> {
    return guarded(() => [
      ...new Set([
        ...Object.keys(this.shellStore?.store ?? {}),
        ...storageKeys(this.localStorage),
        ...storageKeys(this.sessionStorage),
        ...memoryStorage.keys(),
      ]),
    ]);
  }

  async getSize(): Promise<number> {
    return guarded(
      () =>
        (this.shellStore ? JSON.stringify(this.shellStore.store).length : 0) +
        entriesSize([
          ...storageEntries(this.localStorage),
          ...storageEntries(this.sessionStorage),
          ...memoryStorage,
        ]),
    );
  }

  supports(type: StorageType): boolean {
    if (type === 'local' || type === 'secure') return Boolean(this.shellStore ?? this.localStorage);
    return type === 'session' ? Boolean(this.sessionStorage) : type === 'memory';
  }

  /** Writes everything that the adapter holds to a file. */
  async exportToFile(path: string): Promise<void> {
    const files = this.requireFiles();
    const content: ExportFile = {
      shellStore: this.shellStore?.store ?? null,
      localStorage: this.localStorage ? Object.fromEntries(storageEntries(this.localStorage)) : null,
      sessionStorage: this.sessionStorage ? Object.fromEntries(storageEntries(this.sessionStorage)) : null,
      memoryStorage: Object.fromEntries(memoryStorage),
      exportTime: new Date().toISOString(),
    };
    await guardedAsync(() => files.writeFile(path, JSON.stringify(content, null, 2), 'utf8'));
  }

  /** Lays the content of an exported file over what is there. */
  async importFromFile(path: string): Promise<void> {
    const files = this.requireFiles();
    await guardedAsync(async () => {
      const content = JSON.parse(await files.readFile(path, 'utf8')) as Partial<ExportFile>;
      for (const [key, value] of Object.entries(content.shellStore ?? {})) this.shellStore?.set(key, value);
      for (const [key, text] of Object.entries(content.localStorage ?? {}))
        this.localStorage?.setItem(key, text);
      for (const [key, text] of Object.entries(content.sessionStorage ?? {}))
        this.sessionStorage?.setItem(key, text);
      for (const [key, text] of Object.entries(content.memoryStorage ?? {})) memoryStorage.set(key, text);
    });
  }

  getStorageStats() {
    return {
      shellStoreAvailable: Boolean(this.shellStore),
      localStorageAvailable: Boolean(this.localStorage),
      sessionStorageAvailable: Boolean(this.sessionStorage),
      memoryStorageSize: memoryStorage.size,
      fileSystemAvailable: Boolean(this.files),
    };
  }

  private requireFiles(): ShellFiles {
    if (!this.files) throw createStorageError('File system not available', 'STORAGE_UNAVAILABLE');
    return this.files;
  }
}

function openStore(): ShellStore | undefined {
  const store = openShellStore('quenmark-storage', getEnvVar('DESKTOP_STORE_KEY', ''));
  if (store) console.info('Desktop shell store opened');
  return store;
}

/** A part of the shell, or nothing where it fails to open. */
function offered<Part>(open: () => Part, warning: string): Part | undefined {
  try {
    return open();
  } catch (failure) {
    console.warn(warning, failure);
    return undefined;
  }
}

async function guardedAsync<T>(operation: () => Promise<T>): Promise<T> {
  try {
    return await operation();
  } catch (failure) {
    throw handleStorageError(failure);
  }
}
