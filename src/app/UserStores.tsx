import type {PropsWithChildren} from 'react';
import {noteUserAct} from '@/core/userMoves';
import {watchUserActs} from '@/device/input/userActs';
import {SharingProvider} from '@/sharing/SharingProvider';
import {ChatProvider} from '@/state/chat/ChatProvider';
import {CreditProvider} from '@/state/credits/CreditProvider';
import {CustomerProvider} from '@/state/customers/CustomerProvider';
import {EmailProvider} from '@/state/email/EmailProvider';
import {OrgProvider} from '@/state/org/OrgProvider';
import {NavigationProvider} from '@/state/workspace/NavigationProvider';

// Some of them read on while he rests.
watchUserActs(noteUserAct);

/** The stores of what a user has. A store reads only those outside it, hence the order. */
export function UserStores({children}: PropsWithChildren) {
  return (
    <ChatProvider>
      <CreditProvider>
        <NavigationProvider>
          <EmailProvider>
            <CustomerProvider>
              <OrgProvider>
                <SharingProvider>{children}</SharingProvider>
              </OrgProvider>
            </CustomerProvider>
          </EmailProvider>
        </NavigationProvider>
      </CreditProvider>
    </ChatProvider>
  );
}
