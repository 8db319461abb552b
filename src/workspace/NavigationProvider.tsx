import {createContext} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor} from '@/core/accessor';
import type {NavigationContext} from './NavigationContext';

export const WorkspaceStoreContext = createContext<StoreApi<NavigationContext> | null>(null);

export const useNavigationContext = createAccessor(
  WorkspaceStoreContext,
  'useNavigationContext must be used within a NavigationProvider',
);
