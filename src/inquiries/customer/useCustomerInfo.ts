import {useEffect, useState} from 'react';
import type {Inquirer} from '@/api/inquirers';
import {takeAnswer} from '@/core/questions';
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
  const [loaded, setLoaded] = useState<{aliInquirerId: string; customer: Inquirer}>();
  const [readId, setReadId] = useState<string>();
  const question = `${aliInquirerId} ${cardsStored}`;
  const [answered, setAnswered] = useState<string>();

  useEffect(() => {
    if (aliInquirerId === undefined) return;
    const end = () => setAnswered(question);
    const show = (customer: Inquirer) => {
      setLoaded({aliInquirerId, customer});
      end();
    };
    // After a failure the screen keeps what it has.
    return takeAnswer(loadAliCustomerInfo(), show, end);
  }, [aliInquirerId, question, loadAliCustomerInfo]);

  useEffect(() => {
    if (aliInquirerId === undefined) return;
    const end = () => setReadId(aliInquirerId);
    return takeAnswer(syncCustomerDetailInfo(), end, end);
  }, [aliInquirerId, syncCustomerDetailInfo]);

  const customer = loaded?.aliInquirerId === aliInquirerId ? loaded?.customer : undefined;
  const isComing = !customer && answered !== question;
  return {customer, isReading: aliInquirerId !== undefined && (readId !== aliInquirerId || isComing)};
}
