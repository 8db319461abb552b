import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isPlainMember} from '@/state/workspace/roles';
import {useCreditContext} from './CreditProvider';

/** The points on a badge: for a member with a quota what is left of that. Nothing until the balance is known. */
export function useShownPoints(): number | undefined {
  const isMember = useNavigationContext(isPlainMember);
  return useCreditContext(({isBalanceKnown, quotaEnabled, remainingQuota, credit}) => {
    if (!isBalanceKnown) return undefined;
    return isMember && quotaEnabled ? remainingQuota : credit;
  });
}
