import {useCallback, useEffect, useMemo, useRef, useState} from 'react';
import {showToast} from '@/core/toast';
import {getDesktopShellUpdateAPI} from '@/device/desktopShell';
import {formatBytes, formatSpeed} from '@/core/formatBytes';
import {openInstallerAddress} from './installer';
import {IDLE, withProgress, withStatus} from './updateState';

export type DesktopUpdate = ReturnType<typeof useDesktopUpdate>;

const openDownloadUrl = () => void openInstallerAddress();

/** Starts and follows the desktop shell's own update. For one user only: when that goes, all listeners of the update go. */
export function useDesktopUpdate() {
  const [update, setUpdate] = useState(IDLE);
  /** By the user, who waits for an answer. The shell looks by itself as well. */
  const isAsked = useRef(false);
  const isUpdateBusy = update.state === 'checking' || update.state === 'downloading';

  useEffect(() => {
    const shell = getDesktopShellUpdateAPI();
    if (!shell) return;
    shell.on('app-update-status', (_event, payload) => {
      if (payload?.type === 'none' && isAsked.current) showToast('当前已是最新版本', 'info');
      if (payload?.type !== 'checking') isAsked.current = false;
      setUpdate(now => withStatus(now, payload));
    });
    shell.on('app-update-progress', (_event, payload) => setUpdate(now => withProgress(now, payload)));
    return () => {
      try {
        shell.removeAllListeners('app-update-status');
        shell.removeAllListeners('app-update-progress');
      } catch {
        // A shell that is closing needs no tidying.
      }
    };
  }, []);

  const startUpdate = useCallback(() => {
    if (isUpdateBusy) return;
    const shell = getDesktopShellUpdateAPI();
    if (!shell) return openDownloadUrl();

    isAsked.current = true;
    setUpdate({...IDLE, state: 'checking'});
    // The answer only says whether the check has begun. How it goes comes in events.
    shell.invoke('app-update-check-and-install').then(
      answer => {
        if (answer?.ok) console.log('[desktop-update] auto-update check triggered successfully');
        else console.error('[desktop-update] failed:', answer?.error);
      },
      (reason: unknown) => {
        console.error('[desktop-update] invoke error:', reason);
        setUpdate(now => ({...now, state: 'error', error: String(reason)}));
      },
    );
  }, [isUpdateBusy]);

  return useMemo(
    () => ({
      ...update,
      isUpdateBusy,
      shouldShowToast: update.state !== 'idle',
      startUpdate,
      /** For a failure that the user leaves for later. */
      dismiss: () => setUpdate(IDLE),
      openDownloadUrl,
      formatBytes,
      formatSpeed,
    }),
    [update, isUpdateBusy, startUpdate],
  );
}
