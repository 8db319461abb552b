import {useCallback} from 'react';
import {useOneTalkEvent} from '@/onetalk/eventHub';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** Reads the list for a user who has not asked for it: the store logs a failure, and the old rows stay. */
export function useQuietRefresh(): () => void {
  const refresh = useNavigationContext(workspace => workspace.refreshAliInquirerList);
  return useCallback(() => void refresh().catch(() => undefined), [refresh]);
}

/** Reads the list again whenever the bridge has news. */
export function useInboxNews(): void {
  const handleRefreshSessionList = useQuietRefresh();
  useOneTalkEvent('OneTalkSyncSessionListEnd', handleRefreshSessionList);
  useOneTalkEvent('OneTalkRefreshSessionList', handleRefreshSessionList);
}
