import {useState} from 'react';
import type {Inquirer} from '@/api/inquirers';
import {useAnswer} from '@/core/useAnswer';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

interface CustomerInfo {
  /** What the backend holds of the selected buyer: nothing until it has come, and never another buyer's. */
  customer?: Inquirer;
  /** The inbox page may still show more of him, or the backend has yet to tell what it holds. */
  isReading: boolean;
}

/** The buyer's card in the inbox page is stored as it comes, and shown from there. */
export function useCustomerInfo(): CustomerInfo {
  const aliInquirerId = useNavigationContext(workspace => workspace.selectedAliInquirer?.ali_inquirer_id);
  const cardsStored = useNavigationContext(workspace => workspace.aliCardsStored);
  const loadAliCustomerInfo = useNavigationContext(workspace => workspace.loadAliCustomerInfo);
  const syncCustomerDetailInfo = useNavigationContext(workspace => workspace.syncCustomerDetailInfo);
  const hasBuyer = aliInquirerId !== undefined;
  const page = useAnswer(aliInquirerId, hasBuyer && syncCustomerDetailInfo);
  const readStored = async () => ({aliInquirerId, customer: await loadAliCustomerInfo()});
  const stored = useAnswer(`${aliInquirerId} ${cardsStored}`, hasBuyer && readStored);

  // Until another answer comes, and after a failure, the screen keeps what it has.
  const [shown, setShown] = useState(stored.data);
  if (stored.data && stored.data !== shown) setShown(stored.data);
  const customer = shown?.aliInquirerId === aliInquirerId ? shown?.customer : undefined;
  const isComing = page.phase === 'unread' || (!customer && stored.phase === 'unread');
  return {customer, isReading: hasBuyer && isComing};
}
