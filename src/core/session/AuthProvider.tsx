import {createContext, useEffect, useState, type PropsWithChildren} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor} from '@/core/accessor';
import {actionsOf, createSessionStore, statusOf, type AuthContextValue} from './sessionStore';

const AuthContext = createContext<StoreApi<AuthContextValue> | null>(null);

/** The signed-in session and the operations that set or end it. */
export const useAuthContext = createAccessor(
  AuthContext,
  'useAuthContext must be used within an AuthProvider',
);

export const useAuthStatus = () => statusOf(useAuthContext());
export const useAuthActions = () => actionsOf(useAuthContext());

/** Loads the stored session when it mounts and hands it down. Mounted once, around every other store. */
export function AuthProvider({children}: PropsWithChildren) {
  const [{store, load}] = useState(() => createSessionStore({isAppWide: true}));
  useEffect(() => void load(), [load]);
  return <AuthContext.Provider value={store}>{children}</AuthContext.Provider>;
}
