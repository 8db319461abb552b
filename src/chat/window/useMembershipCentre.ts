import {useCallback} from 'react';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useToast} from '@/core/toast';
import {openMembershipCentre} from '@/credits/openMembershipCentre';

/** Opens the place where a membership is bought. */
export function useMembershipCentre(): () => void {
  const session = useAuthContext(auth => auth.authData);
  const {showError, showWarning} = useToast();
  return useCallback(async () => {
    console.warn('用户点击立即开通');
    if (!session) showWarning('登录态已失效，请重新登录');
    else if (!(await openMembershipCentre(session))) showError('无法打开会员中心，请稍后重试');
  }, [session, showError, showWarning]);
}
