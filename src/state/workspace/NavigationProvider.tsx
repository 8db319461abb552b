import {useEffect, useLayoutEffect, useState, type PropsWithChildren} from 'react';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useIsPageCompact} from '@/ui/layers/coveredPage';
import {WorkspaceContext} from './NavigationContext';
import {createWorkspace} from './workspace';

// Pages that visitors see take these from the file itself, and load no stores. All others take them from here: otherwise
// the bundler spreads the stores over more files, and a shared link loads 10 kB more.
export {useNavigationContext, useWorkspaceStore} from './NavigationContext';

/** Holds the chats, files and account data that the screens share. */
export function NavigationProvider({children}: PropsWithChildren) {
  const [workspace] = useState(createWorkspace);
  const session = useAuthContext(auth => auth.authData);
  const clearSession = useAuthContext(auth => auth.clearAuthData);
  const isMobileLayout = useIsPageCompact();
  const openPath = useSimpleNavigation(router => router.navigate);

  useEffect(() => workspace.listen(), [workspace]);

  // Before the paint, so that a new user never sees a frame of the former one's data.
  useLayoutEffect(
    () => workspace.follow({session, clearSession, isMobileLayout, openPath}),
    [workspace, session, clearSession, isMobileLayout, openPath],
  );

  return <WorkspaceContext.Provider value={workspace.store}>{children}</WorkspaceContext.Provider>;
}
