import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {LoadingComponent} from '@/ui/states/LoadingComponent';

/** After a reload nobody knows of the organisation until the user's record is there. */
export function NoOrganization() {
  const isUnknown = useNavigationContext(({userInfo, userInfoLoading}) => !userInfo && userInfoLoading);
  return isUnknown ? <LoadingComponent isModal={false} /> : <EmptyNote text="暂无团队信息" />;
}
