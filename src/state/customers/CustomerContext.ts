import {createContext} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor, createStoreAccessor} from '@/core/accessor';
import type {CustomerContextValue} from './types';

// Apart from the provider: a page that only reads this needs no store of its own.
export const CustomerContext = createContext<StoreApi<CustomerContextValue> | null>(null);

/** The companies that the assistant found for the user, and their tags. */
export const useCustomerContext = createAccessor(
  CustomerContext,
  'useCustomerContext must be used within a CustomerProvider',
);

export const useCustomerStore = createStoreAccessor(
  CustomerContext,
  'useCustomerStore must be used within a CustomerProvider',
);
