import {useEffect, useState} from 'react';
import type {Inquirer} from '@/api/inquirers';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** What the backend holds of the selected buyer: nothing until it has come, and never another buyer's. */
export function useCustomerInfo(): Inquirer | undefined {
  const aliInquirerId = useNavigationContext(workspace => workspace.selectedAliInquirer?.ali_inquirer_id);
  const loadAliCustomerInfo = useNavigationContext(workspace => workspace.loadAliCustomerInfo);
  const [loaded, setLoaded] = useState<{aliInquirerId: string; customer: Inquirer | undefined}>();

  useEffect(() => {
    if (aliInquirerId === undefined) return;
    let isWanted = true;
    loadAliCustomerInfo().then(
      customer => isWanted && setLoaded({aliInquirerId, customer}),
      // The screen then shows that nothing is known.
      () => undefined,
    );
    return () => void (isWanted = false);
  }, [aliInquirerId, loadAliCustomerInfo]);

  return loaded?.aliInquirerId === aliInquirerId ? loaded?.customer : undefined;
}
