import {useEffect, useState} from 'react';
import {useStore} from 'zustand';
import {actionsOf, createSessionStore, statusOf, type AuthContextValue} from '@/core/session/sessionStore';

/**
 * The stored session for a component outside the provider. Each component holds its own copy:
 * it shows what was stored when the component mounted, and the changes made through this copy.
 */
export function useAuthStorage(): AuthContextValue {
  const [{store, load}] = useState(() => createSessionStore({isAppWide: false}));
  useEffect(() => void load(), [load]);
  return useStore(store);
}

/** For code around the app. */
export const useAuthStatus = () => statusOf(useAuthStorage());
/** For code around the app. */
export const useAuthActions = () => actionsOf(useAuthStorage());
