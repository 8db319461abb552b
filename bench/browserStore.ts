/** A browser's local storage for code that runs in Node, for as long as the process lives. */
export function installLocalStorage(): void {
  const entries = new Map<string, string>();
  // Asked for one after the other, as browsers allow.
  let keys: string[] | undefined;
  const storage: Storage = {
    get length() {
      return entries.size;
    },
    key: at => (keys ??= [...entries.keys()])[at] ?? null,
    getItem: key => entries.get(key) ?? null,
    setItem(key, value) {
      entries.set(key, value);
      keys = undefined;
    },
    removeItem(key) {
      entries.delete(key);
      keys = undefined;
    },
    clear() {
      entries.clear();
      keys = undefined;
    },
  };
  Object.defineProperty(globalThis, 'localStorage', {value: storage, configurable: true});
}
