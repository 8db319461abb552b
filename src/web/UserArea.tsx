import {useEffect, useLayoutEffect, useState} from 'react';
import {UserStores} from '@/app/UserStores';
import {preloadMessageSheets} from '@/messages/actions/MessageSheets';
import type {SimpleRouteEntry} from '@/navigation/router/types';
import {preloadToasts} from '@/ui/layers/ToastHost';
import {SignedInFrame} from './SignedInFrame';
import {UserPage} from './UserPage';

export interface UserAreaProps {
  /** Undefined while a public page shows, or nobody is signed in. */
  userId: string | undefined;
  route: SimpleRouteEntry;
  preloadPage: (path: string) => void;
}

/** All that is only for users: their stores, which go on beside a public page, and the frame around their pages. */
export function UserArea({userId, route, preloadPage}: UserAreaProps) {
  // At hand when the network is not.
  useEffect(() => {
    preloadToasts();
    preloadMessageSheets();
  }, []);
  // The stores begin a session with nothing open. Drawn together with them, a page would open again what it had open,
  // and they would close it.
  const [hasBegun, setHasBegun] = useState(false);
  // oxlint-disable-next-line react/set-state-in-effect -- their own effects come before this one
  useLayoutEffect(() => setHasBegun(true), []);
  return (
    <UserStores>
      {hasBegun && userId !== undefined && (
        <SignedInFrame key={userId} preloadPage={preloadPage}>
          <UserPage route={route} />
        </SignedInFrame>
      )}
    </UserStores>
  );
}
