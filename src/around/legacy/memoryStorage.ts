const AUTH_KEYS = ['sb_access_token', 'sb_refresh_token', 'sb_user_id', 'sb_expires_at', 'ali_user_id'];

// In memory only and shared by all callers. Entries are JSON texts, so nobody changes a stored value from outside.
const entries = new Map<string, string>();

interface Entry {
  value: unknown;
  expires?: number;
}

const storage = {
  async setItem(key: string, value: unknown, {expires}: {expires?: Date} = {}): Promise<void> {
    try {
      entries.set(key, JSON.stringify({value, expires: expires?.getTime()} satisfies Entry));
    } catch (failure) {
      console.error(`Failed to set storage item ${key}:`, failure);
      throw failure;
    }
  },

  /** Null for a key that was never set and for an entry that has expired. */
  async getItem(key: string): Promise<unknown> {
    const text = entries.get(key);
    if (text === undefined) return null;
    const {value, expires} = JSON.parse(text) as Entry;
    if (expires === undefined || Date.now() <= expires) return value;
    entries.delete(key);
    return null;
  },

  async removeItem(key: string): Promise<void> {
    entries.delete(key);
  },

  async clear(): Promise<void> {
    entries.clear();
  },

  /** Drops the sign-in items of older versions from this map. The stored session is another thing. */
  async clearAuthTokens(): Promise<void> {
    for (const key of AUTH_KEYS) entries.delete(key);
  },
} as const;

export const useStorage = () => storage;
