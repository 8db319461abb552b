import {useCallback, useLayoutEffect, useState, type PropsWithChildren} from 'react';
import {isSameId} from '@/core/ids';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useIsCompact} from '@/ui/useIsCompact';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationContext';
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
  const workspace = useWorkspaceStore();
  const listOfChat = useCallback(
    (chatId: number | string) => {
      const {selectedConversation, conversations} = workspace.getState();
      return [selectedConversation, ...conversations].find(chat => isSameId(chat?.id, chatId))?.chat_card_id;
    },
    [workspace],
  );

  // Before the workspace store, which stands above and takes the same session right after,
  // announces whose companies an administrator looks at.
  useLayoutEffect(() => listen(), [listen]);
  useLayoutEffect(
    () => follow({session, isAdmin, isTeamAdmin, isCompact, listOfChat}),
    [follow, session, isAdmin, isTeamAdmin, isCompact, listOfChat],
  );

  return <CustomerContext.Provider value={store}>{children}</CustomerContext.Provider>;
}
