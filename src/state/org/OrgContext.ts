import {createContext} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor} from '@/core/accessor';
import type {OrgState} from './orgStore';

// Apart from the provider: a page that only reads this needs no store of its own.
export const OrgContext = createContext<StoreApi<OrgState> | null>(null);

/** The signed-in user's organisation, its members and all that can be done with both. */
export const useOrgContext = createAccessor(OrgContext, 'useOrgContext must be used within an OrgProvider');
