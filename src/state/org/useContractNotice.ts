import {useEffect, useRef} from 'react';
import {pause} from '@/core/pause';
import {showToast} from '@/core/toast';
import {useCreditStore} from '@/state/credits/CreditContext';
import {isRunning} from '@/state/credits/membership';
import {useNavigationContext} from '@/state/workspace/NavigationContext';
import {mayBuy} from '@/state/workspace/roles';

const ROLE_NEWS_MS = 3000;
const SHOWN_MS = 8000;

/**
 * Whoever joins a team, or hands over its lead, uses its points, but a membership of his own may go on taking money.
 */
export function useContractNotice(): void {
  const credits = useCreditStore();
  const isBuyer = useNavigationContext(workspace => workspace.userInfo && mayBuy(workspace));
  const wasBuyer = useRef(isBuyer);

  useEffect(() => {
    const isProvidedFor = wasBuyer.current === true && isBuyer === false;
    wasBuyer.current = isBuyer;
    if (!isProvidedFor) return;
    void (async () => {
      // One toast replaces the other, and that his role has changed is told first.
      await pause(ROLE_NEWS_MS);
      await credits.getState().refreshCredit();
      // By now somebody else may have signed in.
      if (wasBuyer.current === false && isRunning(credits.getState().wechatSubscription))
        showToast('您个人的自动续费仍在生效，可在“积分详情”的“订阅管理”中取消', 'warning', SHOWN_MS);
    })();
  }, [credits, isBuyer]);
}
