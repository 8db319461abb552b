import {createContext, useLayoutEffect, useState, type PropsWithChildren} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor, createStoreAccessor} from '@/core/accessor';
import {useAuthContext} from '@/core/session/AuthProvider';
import {isEmailEnabled} from './emailSetting';
import {createEmailStore} from './emailStore';
import type {EmailState} from './types';

export const EmailContext = createContext<StoreApi<EmailState> | null>(null);

/** The user's mailboxes, and what of them is open. */
export const useEmailContext = createAccessor(
  EmailContext,
  'useEmailContext must be used within an EmailProvider',
);

export const useEmailStore = createStoreAccessor(
  EmailContext,
  'useEmailStore must be used within an EmailProvider',
);

export function EmailProvider({children}: PropsWithChildren) {
  const [{store, startSession}] = useState(createEmailStore);
  const accessToken = useAuthContext(auth => auth.authData?.accessToken);

  // Before the paint, so that a new user never sees a frame of the former one's mail.
  useLayoutEffect(
    () => (accessToken && isEmailEnabled() ? startSession() : undefined),
    [accessToken, startSession],
  );

  return <EmailContext.Provider value={store}>{children}</EmailContext.Provider>;
}
