import {createContext} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor} from '@/core/accessor';

export interface SharingContextValue {
  /** Messages are being chosen for a share link or a picture. */
  chatSharingMode: boolean;
  setChatSharingMode(isOn: boolean): void;
}

// Apart from the provider, which draws messages for its pictures, while messages read this context.
export const SharingContext = createContext<StoreApi<SharingContextValue> | null>(null);

export const useSharingContext = createAccessor(
  SharingContext,
  'useSharingContext must be used within a SharingProvider',
);
