import {useCallback} from 'react';
import type {ClientResult} from '@/api/results';
import {refusalText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isOrgAdminUser} from '@/state/workspace/roles';

/**
 * Tells an administrator why his team has refused something. Whoever is none any more is told of that elsewhere, and
 * the refusal is only what follows from it.
 */
export function useTellRefusal() {
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);
  return useCallback(
    async ({error, noAnswer}: ClientResult, otherwise: string) => {
      const user = noAnswer ? undefined : await refreshUserInfo(false);
      if (!user || isOrgAdminUser(user)) showToast(refusalText(error, otherwise), 'error');
    },
    [refreshUserInfo],
  );
}
