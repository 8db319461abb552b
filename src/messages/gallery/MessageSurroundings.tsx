import type {PropsWithChildren} from 'react';
import {ChatProvider} from '@/chat/ChatProvider';
import {AuthProvider} from '@/core/session/AuthProvider';
import {CreditProvider} from '@/credits/CreditProvider';
import {CustomerProvider} from '@/customers/CustomerProvider';
import {OrgProvider} from '@/org/OrgProvider';
import {SharingProvider} from '@/sharing/SharingProvider';
import {NavigationProvider} from '@/workspace/NavigationProvider';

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
