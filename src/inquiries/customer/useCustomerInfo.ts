import {useEffect, useState} from 'react';
import type {Inquirer} from '@/api/inquirers';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/**
 * What the backend holds of the selected buyer: nothing until it has come, and never another buyer's.
 * With `renews`, the buyer's card in the inbox page is stored meanwhile, and shown when that is done.
 */
export function useCustomerInfo(renews: boolean): Inquirer | undefined {
  const aliInquirerId = useNavigationContext(workspace => workspace.selectedAliInquirer?.ali_inquirer_id);
  const loadAliCustomerInfo = useNavigationContext(workspace => workspace.loadAliCustomerInfo);
  const syncCustomerDetailInfo = useNavigationContext(workspace => workspace.syncCustomerDetailInfo);
  const [loaded, setLoaded] = useState<{aliInquirerId: string; customer: Inquirer}>();

  useEffect(() => {
    if (aliInquirerId === undefined) return;
    let isWanted = true;
    const load = async () => {
      const customer = isWanted && (await loadAliCustomerInfo());
      if (customer && isWanted) setLoaded({aliInquirerId, customer});
    };
    // After a failure the screen keeps what it has, or shows that nothing is known.
    const stored = load().catch(() => undefined);
    if (renews)
      Promise.all([stored, syncCustomerDetailInfo()])
        .then(load)
        .catch(() => undefined);
    return () => void (isWanted = false);
  }, [aliInquirerId, loadAliCustomerInfo, renews, syncCustomerDetailInfo]);

  return loaded?.aliInquirerId === aliInquirerId ? loaded?.customer : undefined;
}
