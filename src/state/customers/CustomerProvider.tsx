import {createContext, useLayoutEffect, useState, type PropsWithChildren} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor} from '@/core/accessor';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useIsCompact} from '@/ui/useIsCompact';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isOrgAdminUser} from '@/state/workspace/roles';
import {createCustomerStore} from './customerStore';
import type {CustomerContextValue} from './types';

export const CustomerContext = createContext<StoreApi<CustomerContextValue> | null>(null);

/** The companies that the assistant found for the user, and their tags. */
export const useCustomerContext = createAccessor(
  CustomerContext,
  'useCustomerContext must be used within a CustomerProvider',
);

export function CustomerProvider({children}: PropsWithChildren) {
  const [{store, follow, listen}] = useState(createCustomerStore);
  const session = useAuthContext(auth => auth.authData);
  const isAdmin = useNavigationContext(workspace => workspace.isAdmin);
  const isTeamAdmin = useNavigationContext(({userInfo}) => (userInfo ? isOrgAdminUser(userInfo) : undefined));
  const isCompact = useIsCompact();

  // Before the workspace store, which stands above and takes the same session right after,
  // announces whose companies an administrator looks at.
  useLayoutEffect(() => listen(), [listen]);
  useLayoutEffect(
    () => follow({session, isAdmin, isTeamAdmin, isCompact}),
    [follow, session, isAdmin, isTeamAdmin, isCompact],
  );

  return <CustomerContext.Provider value={store}>{children}</CustomerContext.Provider>;
}
