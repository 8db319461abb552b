import {createStore, type StoreApi} from 'zustand/vanilla';
import {loadDrafts} from '@/core/drafts/keptDrafts';
import {failureText} from '@/core/request/failureText';
import {keepInTab} from '@/core/storage/adapters/storedText';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {takeOverDevice} from './deviceOwner';
import {bumpAuthLoadGeneration, getAuthLoadGeneration, setAuthSessionLoading} from './loadGuards';
import type {AuthData, TokenRefreshCallback} from './types';

interface AuthState {
  authData: AuthData | null;
  isAuthenticated: boolean;
  /** True until the first load of the stored session has ended, and during every later one. */
  loading: boolean;
  error: unknown;
}

interface AuthActions {
  /**
   * Stores a new session and shows it. Fails when it cannot be stored. With `isForTab` it ends with the browser's tab,
   * and the other tabs know nothing of it.
   */
  setAuthData(authData: AuthData, isForTab?: boolean): Promise<void>;
  /** Signs out. Fails when the stored session cannot be removed. */
  clearAuthData(): Promise<void>;
  refreshToken(): Promise<boolean>;
  /** Reads the session again, or forgets it in memory when the stored one is no longer valid. */
  checkAuthStatus(): Promise<void>;
  setTokenRefreshCallback(callback: TokenRefreshCallback): void;
}

export type AuthContextValue = AuthState & AuthActions;

interface SessionOptions {
  isAppWide: boolean;
  onOtherUser?: () => Promise<void>;
}

interface SessionStore {
  store: StoreApi<AuthContextValue>;
  /** Reads the stored session. */
  load(): Promise<void>;
}

/**
 * The session as one holder knows it, over the token store that all share.
 * The app-wide holder alone takes part in the load guards: its loads give way to a sign-in or sign-out
 * that happens meanwhile, and hold back the way to the sign-in screen.
 */
export function createSessionStore({isAppWide, onOtherUser}: SessionOptions): SessionStore {
  const tokens = getGlobalAuthTokenStorage();
  const tag = isAppWide ? 'AuthContext: ' : '';

  const show = (authData: AuthData | null) => store.setState({authData, isAuthenticated: authData !== null});

  const note = (message: string) => {
    if (isAppWide) console.log(tag + message);
  };

  const report = (message: string, error: unknown) => {
    store.setState({error});
    console.error(message, error);
  };

  async function load(): Promise<void> {
    const generation = getAuthLoadGeneration();
    const isOvertaken = () => isAppWide && getAuthLoadGeneration() !== generation;
    store.setState({loading: true, error: null});
    if (isAppWide) setAuthSessionLoading(true);
    try {
      const stored = await tokens.getAllAuthData();
      note('Auth data loaded');
      if (stored && isAppWide && !isOvertaken()) await takeOverDevice(stored.userId, onOtherUser);
      if (isAppWide && !isOvertaken()) await loadDrafts(stored?.userId);
      if (!isOvertaken()) show(stored);
    } catch (failure) {
      report(`${tag}Failed to get auth data:`, failure);
      // A session set since then is whole and must stay.
      if (isAppWide && !isOvertaken() && failureText(failure, '').includes('timeout'))
        await dropDamagedSession();
    } finally {
      store.setState({loading: false});
      if (isAppWide) setAuthSessionLoading(false);
    }

    async function dropDamagedSession() {
      console.warn('AuthContext: Clearing potentially corrupted auth data due to timeout');
      try {
        await tokens.clearAuthData();
        if (!isOvertaken()) show(null);
      } catch (failure) {
        console.error('AuthContext: Failed to clear auth data after timeout:', failure);
      }
    }
  }

  /** Writes to the token store first: what is shown is also stored. */
  async function change(write: () => Promise<void>, authData: AuthData | null, failed: string) {
    if (isAppWide) bumpAuthLoadGeneration();
    store.setState({error: null});
    try {
      await write();
    } catch (failure) {
      report(failed, failure);
      throw failure;
    }
    show(authData);
  }

  const store = createStore<AuthContextValue>()(() => ({
    authData: null,
    isAuthenticated: false,
    loading: true,
    error: null,

    async setAuthData(authData, isForTab = false) {
      const write = async () => {
        keepInTab(isForTab);
        await tokens.setAllAuthData(authData);
        await takeOverDevice(authData.userId, onOtherUser);
        await loadDrafts(authData.userId);
      };
      await change(write, authData, 'Failed to set auth data:');
      note('Auth data updated');
    },

    async clearAuthData() {
      await change(() => tokens.clearAuthData(), null, 'Failed to clear auth data:');
      note('Auth data cleared');
    },

    async refreshToken() {
      store.setState({error: null});
      try {
        const isRefreshed = await tokens.refreshTokenIfNeeded();
        if (isRefreshed) await load();
        return isRefreshed;
      } catch (failure) {
        report('Failed to refresh token:', failure);
        return false;
      }
    },

    async checkAuthStatus() {
      store.setState({error: null});
      try {
        if (await tokens.checkAuthStatus()) await load();
        else show(null);
      } catch (failure) {
        report('Failed to check auth status:', failure);
      }
    },

    setTokenRefreshCallback: callback => tokens.setTokenRefreshCallback(callback),
  }));

  return {store, load};
}

export const statusOf = ({authData, isAuthenticated, loading, error}: AuthContextValue): AuthState => ({
  authData,
  isAuthenticated,
  loading,
  error,
});

export const actionsOf = (value: AuthContextValue): AuthActions => ({
  setAuthData: value.setAuthData,
  clearAuthData: value.clearAuthData,
  refreshToken: value.refreshToken,
  checkAuthStatus: value.checkAuthStatus,
  setTokenRefreshCallback: value.setTokenRefreshCallback,
});
