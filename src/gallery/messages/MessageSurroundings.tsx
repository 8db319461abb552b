import type {PropsWithChildren} from 'react';
import {ChatProvider} from '@/state/chat/ChatProvider';
import {AuthProvider} from '@/core/session/AuthProvider';
import {CreditProvider} from '@/state/credits/CreditProvider';
import {CustomerProvider} from '@/state/customers/CustomerProvider';
import {OrgProvider} from '@/state/org/OrgProvider';
import {SharingProvider} from '@/sharing/SharingProvider';
import {NavigationProvider} from '@/state/workspace/NavigationProvider';

/** The stores that a message reads, put together as in the app. */
export function MessageSurroundings({children}: PropsWithChildren) {
  return (
    <AuthProvider>
      <ChatProvider>
        <CreditProvider>
          <NavigationProvider>
            <CustomerProvider>
              <OrgProvider>
                <SharingProvider>{children}</SharingProvider>
              </OrgProvider>
            </CustomerProvider>
          </NavigationProvider>
        </CreditProvider>
      </ChatProvider>
    </AuthProvider>
  );
}
