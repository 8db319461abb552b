import {createContext, useEffect, useLayoutEffect, useState, type PropsWithChildren} from 'react';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {ShareImageFlow} from '@/state/sharing/shareImageFlow';
import {SharingContext} from '@/state/sharing/SharingContext';
import {createSharingStore} from '@/state/sharing/sharingStore';

export {SharingContext, useSharingContext} from '@/state/sharing/SharingContext';

/** For `ShareImageStage`, which each root mounts where it loads the messages' own scripts. */
export const ShareImageFlowContext = createContext<ShareImageFlow | null>(null);

/** Share links and share pictures, for the whole app. */
export function SharingProvider({children}: PropsWithChildren) {
  const [{store, imageFlow, follow, listen}] = useState(createSharingStore);
  const session = useAuthContext(auth => auth.authData);
  const setGlobalLoading = useNavigationContext(workspace => workspace.setGlobalLoading);

  // Before the paint, so that a new user never sees a frame of the former one's links.
  useLayoutEffect(() => follow({session, setGlobalLoading}), [follow, session, setGlobalLoading]);

  useEffect(() => listen(), [listen]);

  return (
    <SharingContext.Provider value={store}>
      <ShareImageFlowContext.Provider value={imageFlow}>{children}</ShareImageFlowContext.Provider>
    </SharingContext.Provider>
  );
}
