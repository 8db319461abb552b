import {useOneTalkEvent} from '@/onetalk/eventHub';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** Reads the list again whenever the bridge has news. Gives that read, for further occasions. */
export function useInboxNews(): () => void {
  const refreshAliInquirerList = useNavigationContext(workspace => workspace.refreshAliInquirerList);
  // Nobody asked for it: the store logs a failure, and the old rows stay.
  const handleRefreshSessionList = () => void refreshAliInquirerList().catch(() => undefined);
  useOneTalkEvent('OneTalkSyncSessionListEnd', handleRefreshSessionList);
  useOneTalkEvent('OneTalkRefreshSessionList', handleRefreshSessionList);
  return handleRefreshSessionList;
}
