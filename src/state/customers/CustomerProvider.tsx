import {useLayoutEffect, useState, type PropsWithChildren} from 'react';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useIsCompact} from '@/ui/useIsCompact';
import {useNavigationContext} from '@/state/workspace/NavigationContext';
import {isOrgAdminUser} from '@/state/workspace/roles';
import {CustomerContext} from './CustomerContext';
import {createCustomerStore} from './customerStore';

export {CustomerContext, useCustomerContext} from './CustomerContext';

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
