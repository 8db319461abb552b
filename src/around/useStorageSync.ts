import {useCallback, useEffect, useRef, useState} from 'react';
import {getGlobalStorageManager} from '@/core/storage/instances';

interface UseStorageSyncOptions {
  keys: readonly string[];
  /** In milliseconds. */
  syncInterval?: number;
  autoSync?: boolean;
  immediate?: boolean;
}

type StorageSyncStatus = 'idle' | 'syncing' | 'error' | 'stopped';

interface SyncState {
  syncing: boolean;
  error: unknown;
  syncStatus: StorageSyncStatus;
}

/**
 * Reads a set of entries again and again: at intervals and whenever one of them changes.
 * For code around the app.
 */
export function useStorageSync({
  keys,
  syncInterval = 5000,
  autoSync = true,
  immediate = true,
}: UseStorageSyncOptions) {
  const [manager] = useState(getGlobalStorageManager);
  const [state, setState] = useState<SyncState>({syncing: false, error: null, syncStatus: 'idle'});
  const isShown = useRef(false);
  const isStopped = useRef(false);
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);
  // Screens write the list in place: what counts is what it holds.
  const keyList = JSON.stringify(keys);

  const update = useCallback((change: Partial<SyncState>) => {
    if (isShown.current) setState(current => ({...current, ...change}));
  }, []);

  const sync = useCallback(async () => {
    if (!isShown.current) return;
    update({syncing: true, error: null, syncStatus: 'syncing'});
    try {
      const listed = JSON.parse(keyList) as string[];
      const entries = await Promise.all(listed.map(async key => ({key, value: await manager.get(key)})));
      console.debug('Storage sync completed:', entries);
      update({syncing: false, syncStatus: isStopped.current ? 'stopped' : 'idle'});
    } catch (error) {
      console.error('Storage sync failed:', error);
      update({syncing: false, error, syncStatus: 'error'});
    }
  }, [keyList, manager, update]);

  const stopSync = useCallback(() => {
    clearInterval(timer.current);
    isStopped.current = true;
    update({syncStatus: 'stopped'});
  }, [update]);

  const startSync = useCallback(() => {
    clearInterval(timer.current);
    isStopped.current = false;
    if (autoSync) timer.current = setInterval(() => void sync(), syncInterval);
    update({syncStatus: 'idle'});
  }, [autoSync, sync, syncInterval, update]);

  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  useEffect(() => {
    if (autoSync) startSync();
    if (immediate) void sync();
    return stopSync;
  }, [autoSync, immediate, startSync, stopSync, sync]);

  useEffect(
    () =>
      manager.onChange(({key}) => {
        const isListed = (JSON.parse(keyList) as string[]).includes(key);
        if (isListed && autoSync && !isStopped.current) void sync();
      }),
    [autoSync, keyList, manager, sync],
  );

  return {...state, sync, stopSync, startSync};
}
