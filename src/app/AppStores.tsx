import type {PropsWithChildren} from 'react';
import {AuthProvider} from '@/core/session/AuthProvider';
import {SharingProvider} from '@/sharing/SharingProvider';
import {ChatProvider} from '@/state/chat/ChatProvider';
import {CreditProvider} from '@/state/credits/CreditProvider';
import {CustomerProvider} from '@/state/customers/CustomerProvider';
import {EmailProvider} from '@/state/email/EmailProvider';
import {LoginProvider} from '@/state/login/LoginProvider';
import {leaveEmbeddedPages} from '@/state/login/useSignOut';
import {OrgProvider} from '@/state/org/OrgProvider';
import {NavigationProvider} from '@/state/workspace/NavigationProvider';
import {useUnauthorizedHandler} from './unauthorized';

/** The stores of every root. A store reads only those outside it, hence the order. */
export function AppStores({children}: PropsWithChildren) {
  return (
    <AuthProvider onOtherUser={leaveEmbeddedPages}>
      <RefusedSessionWatch />
      <ChatProvider>
        <CreditProvider>
          <NavigationProvider>
            <EmailProvider>
              <LoginProvider>
                <CustomerProvider>
                  <OrgProvider>
                    <SharingProvider>{children}</SharingProvider>
                  </OrgProvider>
                </CustomerProvider>
              </LoginProvider>
            </EmailProvider>
          </NavigationProvider>
        </CreditProvider>
      </ChatProvider>
    </AuthProvider>
  );
}

function RefusedSessionWatch() {
  useUnauthorizedHandler();
  return null;
}
