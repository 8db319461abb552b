import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {EmptyState} from '@/ui/states/EmptyState';

/** After a reload nobody knows of the organisation until the user's record is there. */
export function NoOrganization() {
  const phase = useNavigationContext(({userInfo, userPhase}) => (userInfo ? 'read' : userPhase));
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);
  return <EmptyState phase={phase} text="暂无团队信息" onRetry={refreshUserInfo} />;
}
