import type {PropsWithChildren} from 'react';
import {AuthProvider} from '@/core/session/AuthProvider';
import {leaveEmbeddedPages} from '@/state/login/leaveEmbeddedPages';
import {LoginProvider} from '@/state/login/LoginProvider';
import {useUnauthorizedHandler} from './unauthorized';

/** The session and the way to one: all that somebody needs who has none. */
export function SessionStores({children}: PropsWithChildren) {
  return (
    <AuthProvider onOtherUser={leaveEmbeddedPages}>
      <RefusedSessionWatch />
      <LoginProvider>{children}</LoginProvider>
    </AuthProvider>
  );
}

function RefusedSessionWatch() {
  useUnauthorizedHandler();
  return null;
}
