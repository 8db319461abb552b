import {createContext, useLayoutEffect, useState, type PropsWithChildren} from 'react';
import type {StoreApi} from 'zustand';
import {createAccessor} from '@/core/accessor';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {setSupplier, supplierOf} from '@/state/credits/refusal';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {createOrgStore, type OrgState} from './orgStore';

export const OrgContext = createContext<StoreApi<OrgState> | null>(null);

/** The signed-in user's organisation, its members and all that can be done with both. */
export const useOrgContext = createAccessor(OrgContext, 'useOrgContext must be used within an OrgProvider');

export function OrgProvider({children}: PropsWithChildren) {
  const [{store, follow}] = useState(createOrgStore);
  const session = useAuthContext(auth => auth.authData);
  const userInfo = useNavigationContext(workspace => workspace.userInfo);
  const refreshCredit = useCreditContext(credits => credits.refreshCredit);

  // Before the paint, so that a new user never sees a frame of the former one's organisation.
  useLayoutEffect(
    () => follow({session, userInfo, refreshCredit}),
    [follow, session, userInfo, refreshCredit],
  );

  const supplier = useNavigationContext(supplierOf);
  useLayoutEffect(() => setSupplier(supplier), [supplier]);

  return <OrgContext.Provider value={store}>{children}</OrgContext.Provider>;
}
