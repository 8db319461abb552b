import {createContext, useEffect, useState, type PropsWithChildren} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor} from '@/core/accessor';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {SESSION_EXPIRED_TEXT} from '@/core/request/failureText';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {STORAGE_KEYS} from '@/core/storage/keys';
import {showToast} from '@/core/toast';
import {onOtherTabsChange} from '@/device/browsing/otherTabs';
import {onReturnToFront} from '@/device/browsing/returnToFront';
import {isShellPage} from '@/device/desktopShell';
import {actionsOf, createSessionStore, statusOf, type AuthContextValue} from './sessionStore';

const AuthContext = createContext<StoreApi<AuthContextValue> | null>(null);

/** The signed-in session and the operations that set or end it. */
export const useAuthContext = createAccessor(
  AuthContext,
  'useAuthContext must be used within an AuthProvider',
);

/** For code around the app. */
export const useAuthStatus = () => statusOf(useAuthContext());
/** For code around the app. */
export const useAuthActions = () => actionsOf(useAuthContext());

const ENDED_ELSEWHERE = '您已在其他页面退出登录';

/** For a toast about what another tab has done: until the user comes back to this one, nobody would see it. */
function onNextReturn(tell: () => void): void {
  const stop = onReturnToFront(() => {
    stop();
    tell();
  });
}

interface AuthProviderProps extends PropsWithChildren {
  /** Awaited before the session of another user than the device's last one is shown. */
  onOtherUser?: () => Promise<void>;
}

/** Loads the stored session when it mounts and hands it down. Mounted once, around every other store. */
export function AuthProvider({onOtherUser, children}: AuthProviderProps) {
  const [{store, load}] = useState(() => createSessionStore({isAppWide: true, onOtherUser}));
  useEffect(() => {
    void load();
    // All tabs of a browser share one stored session. Without this a tab would go on showing the old user
    // and send its requests in the name of the new one.
    async function follow(whenSeen: (tell: () => void) => void) {
      const before = store.getState().authData;
      await load();
      if (store.getState().isAuthenticated) emitCrossPlatformEvent('session:shared', {});
      else if (before) {
        // The tab that finds a session expired clears it for all.
        const why = before.expiresAt.getTime() <= Date.now() ? SESSION_EXPIRED_TEXT : ENDED_ELSEWHERE;
        whenSeen(() => !store.getState().isAuthenticated && showToast(why));
      }
    }
    const stops = [
      onOtherTabsChange(key => {
        // The expiry is written and removed last.
        if (key.endsWith(`.${STORAGE_KEYS.AUTH.EXPIRES_AT}`)) void follow(onNextReturn);
      }),
      onReturnToFront(async () => {
        // The windows of the desktop shell share a file, which tells of no change.
        if (!isShellPage()) return;
        const userId = await getGlobalAuthTokenStorage().getUserId();
        if (userId !== (store.getState().authData?.userId ?? null)) await follow(tell => tell());
      }),
    ];
    return () => stops.forEach(stop => stop());
  }, [load, store]);
  return <AuthContext.Provider value={store}>{children}</AuthContext.Provider>;
}
