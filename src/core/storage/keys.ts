import {createStorageError} from './errors';

export const STORAGE_NAMESPACES = {
  AUTH: 'auth',
  USER: 'user',
  APP: 'app',
  CACHE: 'cache',
  TEMP: 'temp',
} as const;

export const STORAGE_KEYS = {
  AUTH: {
    ACCESS_TOKEN: 'access_token',
    REFRESH_TOKEN: 'refresh_token',
    USER_ID: 'user_id',
    EXPIRES_AT: 'expires_at',
  },
  USER: {PREFERENCES: 'user.preferences', SETTINGS: 'user.settings'},
  APP: {
    /** For code around the app. The web's sidebar keeps its own choice, see `usePanelFlag`. */
    SIDEBAR_VISIBLE: 'app.sidebar_visible',
    THEME: 'app.theme',
    LANGUAGE: 'app.language',
    TRANSLATE_ENABLED: 'app.translate_enabled',
    IS_FIRST_ACCESS: 'app.is_first_access',
  },
  CACHE: {
    API_RESPONSE: 'cache.api_response',
    USER_DATA: 'cache.user_data',
    REPORT_DATA: 'cache.report_data',
  },
} as const;

/** Namespaces consist of letters, digits, "_" and "-". Without a "." they can never run into a key. */
export const isNamespace = (name: string): boolean => /^[A-Za-z0-9_-]+$/.test(name);

// Marks our entries in a store that other code of the same app or site writes to as well.
const OWNER = 'quenmark';

/** Forms the full keys under which a platform store keeps the entries. */
export class StorageKeyManagerImpl {
  getFullKey(namespace: string, key: string): string {
    if (!isNamespace(namespace)) {
      throw createStorageError(`Invalid storage namespace: ${namespace}`, 'STORAGE_CORRUPTED', key);
    }
    const prefix = `${OWNER}.${namespace}.`;
    // Callers that list the store come back with full keys.
    return key.startsWith(prefix) ? key : prefix + key;
  }
}

/** Whether the storage layer wrote the entry of this full key. */
export const isOwnKey = (fullKey: string): boolean => fullKey.startsWith(`${OWNER}.`);

/** The namespace of a full key, or nothing for an entry that is not ours. */
export const namespaceOf = (fullKey: string): string | undefined =>
  isOwnKey(fullKey) ? fullKey.split('.', 2)[1] : undefined;
