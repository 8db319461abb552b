import {useCallback, useEffect, useRef, useState} from 'react';
import {getGlobalStorageManager} from './instances';
import type {StorageOptions} from './types';

interface UseStorageOptions<T> extends StorageOptions {
  /** Shown before the first read and whenever nothing is stored. */
  defaultValue?: T;
  /** Read as soon as the screen is shown. */
  immediate?: boolean;
  /** Follow the changes that others make. */
  watch?: boolean;
}

interface StorageState<T> {
  value: T | null;
  loading: boolean;
  error: unknown;
}

/** Binds one stored entry to a screen. */
export function useStorage<T>(key: string, options: UseStorageOptions<T> = {}) {
  const {immediate = true, watch = true} = options;
  const [manager] = useState(getGlobalStorageManager);
  // Screens write their options in place, so each draw brings a new record: nothing may depend on its identity.
  const latest = useLatest(options);
  const [state, setState] = useState<StorageState<T>>(() => ({
    value: options.defaultValue ?? null,
    loading: immediate,
    error: null,
  }));
  const update = useCallback(
    (change: Partial<StorageState<T>>) =>
      setState(current => (changes(current, change) ? {...current, ...change} : current)),
    [],
  );

  // A read that a newer read or a newer value has overtaken must not bring the old value back.
  const reads = useRef(0);
  const values = useRef(0);
  const showValue = useCallback(
    (value: T | null) => {
      values.current++;
      update({value});
    },
    [update],
  );

  const refresh = useCallback(async () => {
    const {storageOptions, defaultValue} = split(latest.current);
    const read = ++reads.current;
    const valuesBefore = values.current;
    update({loading: true, error: null});
    try {
      const stored = await manager.get<T>(key, storageOptions);
      if (read === reads.current && values.current === valuesBefore) update({value: stored ?? defaultValue});
    } catch (error) {
      console.error(`Failed to get storage value for key ${key}:`, error);
      if (read === reads.current) update({error});
    }
    if (read === reads.current) update({loading: false});
  }, [key, latest, manager, update]);

  useEffect(() => {
    // The state begins as loading, so this draws the screen again only for another key.
    // oxlint-disable-next-line react/set-state-in-effect
    if (immediate) void refresh();
  }, [immediate, refresh]);

  useEffect(() => {
    if (!watch) return;
    return manager.onChange(change => {
      // Every user of this key stores the same type under it.
      if (change.key === key) showValue(change.newValue as T | null);
    });
  }, [key, manager, showValue, watch]);

  const setValue = useCallback(
    async (newValue: T, extraOptions?: StorageOptions) => {
      update({error: null});
      try {
        await manager.set(key, newValue, {...split(latest.current).storageOptions, ...extraOptions});
        showValue(newValue);
      } catch (error) {
        update({error});
        console.error(`Failed to set storage value for key ${key}:`, error);
        throw error;
      }
    },
    [key, latest, manager, showValue, update],
  );

  const removeValue = useCallback(async () => {
    const {storageOptions, defaultValue} = split(latest.current);
    update({error: null});
    try {
      await manager.remove(key, storageOptions);
      showValue(defaultValue);
    } catch (error) {
      update({error});
      console.error(`Failed to remove storage value for key ${key}:`, error);
      throw error;
    }
  }, [key, latest, manager, showValue, update]);

  return {...state, setValue, removeValue, refresh};
}

export const useStorageValue = <T>(key: string, options?: UseStorageOptions<T>) =>
  useStorage(key, options).value;

export function useStorageState<T>(key: string, options?: UseStorageOptions<T>) {
  const {value, setValue, removeValue} = useStorage(key, options);
  return [value, setValue, removeValue] as const;
}

/** For code around the app. */
export const useStorageSetter = <T>(key: string, options?: UseStorageOptions<T>) =>
  useStorage(key, options).setValue;

interface StorageEntry {
  key: string;
  value: unknown;
  options?: StorageOptions;
}

/**
 * Reads and writes several entries at once, with the same functions for the life of the screen.
 * For code around the app.
 */
export const useStorageBatch = () => useState(createBatch)[0];

function createBatch() {
  const manager = getGlobalStorageManager();
  return {
    batchGet: (keys: readonly string[]) =>
      reported(
        'Batch get failed:',
        Promise.all(keys.map(async key => ({key, value: await manager.get(key)}))),
      ),
    batchSet: (entries: readonly StorageEntry[]) =>
      reported('Batch set failed:', manager.batch(entries.map(entry => ({type: 'set', ...entry})))),
    batchRemove: (keys: readonly string[]) =>
      reported('Batch remove failed:', manager.batch(keys.map(key => ({type: 'remove', key})))),
  };
}

async function reported<T>(message: string, operation: Promise<T>): Promise<T> {
  try {
    return await operation;
  } catch (failure) {
    console.error(message, failure);
    throw failure;
  }
}

function useLatest<T>(value: T) {
  const latest = useRef(value);
  useEffect(() => {
    latest.current = value;
  });
  return latest;
}

const split = <T>({defaultValue, immediate: _i, watch: _w, ...storageOptions}: UseStorageOptions<T>) => ({
  defaultValue: defaultValue ?? null,
  storageOptions,
});

const changes = <T extends object>(current: T, change: Partial<T>): boolean =>
  Object.entries(change).some(([name, value]) => !Object.is(current[name as keyof T], value));
