import {useCallback} from 'react';
import {ROUTES} from '@/core/constants';
import {isPureWeb} from '@/core/platform';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useIsCompact} from '@/ui/useIsCompact';
import {openMembershipCentre} from './openMembershipCentre';

/** Opens the place where a membership is bought: a page or a dialog of the web build, else the web site. */
export function useMembershipCentre(): () => void {
  const session = useAuthContext(auth => auth.authData);
  const isCompact = useIsCompact();
  const openPath = useSimpleNavigation(router => router.navigate);
  const setCreditModalOpen = useNavigationContext(workspace => workspace.setCreditModalOpen);

  return useCallback(async () => {
    if (isPureWeb() && isCompact) openPath(ROUTES.CREDIT_MODAL);
    else if (isPureWeb()) setCreditModalOpen(true);
    else if (!session) showToast('登录态已失效，请重新登录', 'warning');
    else if (!(await openMembershipCentre(session))) showToast('无法打开会员中心，请稍后重试', 'error');
  }, [session, isCompact, openPath, setCreditModalOpen]);
}
