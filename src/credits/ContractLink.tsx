import {useState} from 'react';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {isRunning} from '@/state/credits/membership';
import {CreditSubscriptionModal} from './CreditSubscriptionModal';
import {MoreLink} from './MoreLink';

/** Leads to the contract that renews a membership, while it runs. The membership centre is closed to a team's members. */
export function ContractLink() {
  const contract = useCreditContext(credits => credits.wechatSubscription);
  const [isOpen, setIsOpen] = useState(false);
  // Ending the contract must not take away the dialog that tells of it.
  if (!isRunning(contract) && !isOpen) return null;
  return (
    <>
      <MoreLink text="订阅管理" onPress={() => setIsOpen(true)} />
      <CreditSubscriptionModal isOpen={isOpen} onClose={() => setIsOpen(false)} subscription={contract} />
    </>
  );
}
