import {useLayoutEffect, useState, type PropsWithChildren} from 'react';
import {useAuthContext} from '@/core/session/AuthProvider';
import {EmailContext} from './EmailContext';
import {isEmailEnabled} from './emailSetting';
import {createEmailStore} from './emailStore';

export {EmailContext, useEmailContext, useEmailStore} from './EmailContext';

export function EmailProvider({children}: PropsWithChildren) {
  const [{store, startSession}] = useState(createEmailStore);
  const accessToken = useAuthContext(auth => auth.authData?.accessToken);

  // Before the paint, so that a new user never sees a frame of the former one's mail.
  useLayoutEffect(
    () => (accessToken && isEmailEnabled() ? startSession() : undefined),
    [accessToken, startSession],
  );

  return <EmailContext.Provider value={store}>{children}</EmailContext.Provider>;
}
