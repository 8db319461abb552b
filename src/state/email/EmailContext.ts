import {createContext} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor, createStoreAccessor} from '@/core/accessor';
import type {EmailState} from './types';

// Apart from the provider: a page that only reads this needs no store of its own.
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
