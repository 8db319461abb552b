import {useEffect, useState} from 'react';
import type {Inquirer} from '@/api/inquirers';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

interface CustomerInfo {
  /** What the backend holds of the selected buyer: nothing until it has come, and never another buyer's. */
  customer?: Inquirer;
  /** The inbox page may still show more of him. */
  isReading: boolean;
}

interface Loaded extends CustomerInfo {
  aliInquirerId: string;
}

/** The buyer's card in the inbox page is stored each time, and shown as it comes. */
export function useCustomerInfo(): CustomerInfo {
  const aliInquirerId = useNavigationContext(workspace => workspace.selectedAliInquirer?.ali_inquirer_id);
  const loadAliCustomerInfo = useNavigationContext(workspace => workspace.loadAliCustomerInfo);
  const syncCustomerDetailInfo = useNavigationContext(workspace => workspace.syncCustomerDetailInfo);
  const [loaded, setLoaded] = useState<Loaded>();

  useEffect(() => {
    if (aliInquirerId === undefined) return;
    let isWanted = true;
    const show = (news: Partial<CustomerInfo>) => {
      if (!isWanted) return;
      setLoaded(before => ({
        isReading: true,
        ...(before?.aliInquirerId === aliInquirerId && before),
        aliInquirerId,
        ...news,
      }));
    };
    // After a failure the screen keeps what it has.
    let last: Promise<unknown> = Promise.resolve();
    const load = () => {
      last = last
        .then(() => (isWanted ? loadAliCustomerInfo() : undefined))
        .then(customer => customer && show({customer}))
        .catch(() => undefined);
    };
    show({isReading: true});
    load();
    void syncCustomerDetailInfo(load)
      .catch(() => undefined)
      .then(() => last)
      .finally(() => show({isReading: false}));
    return () => void (isWanted = false);
  }, [aliInquirerId, loadAliCustomerInfo, syncCustomerDetailInfo]);

  return loaded?.aliInquirerId === aliInquirerId && loaded
    ? loaded
    : {isReading: aliInquirerId !== undefined};
}
