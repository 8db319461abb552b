import {createContext} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor, createStoreAccessor} from '@/core/accessor';
import type {CreditState} from './creditStore';

// Apart from the provider: a page that only reads this needs no store of its own.
export const CreditContext = createContext<StoreApi<CreditState> | null>(null);

/** The user's points, membership and what can be bought of both. */
export const useCreditContext = createAccessor(
  CreditContext,
  'useCreditContext must be used within a CreditProvider',
);

/** For an action that judges by what holds at its moment. */
export const useCreditStore = createStoreAccessor(
  CreditContext,
  'useCreditStore must be used within a CreditProvider',
);
