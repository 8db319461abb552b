import {useOneTalkLoginState} from '@/onetalk/loginState';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {EmptyState} from '@/ui/states/EmptyState';
import {StatusLine} from '@/ui/states/StatusLine';

interface NoInquirersProps {
  isSearch: boolean;
  /** The inbox page may list more. */
  isSearching: boolean;
}

/** Stands where the list of conversations has no rows. */
export function NoInquirers({isSearch, isSearching}: NoInquirersProps) {
  const phase = useNavigationContext(workspace => workspace.aliInquirersPhase);
  const refresh = useNavigationContext(workspace => workspace.refreshAliInquirerList);
  const {isSignedOut} = useOneTalkLoginState();
  if (isSignedOut) return <EmptyNote text="未登录国际站，登录后可查看询盘人" />;
  if (!isSearch || phase !== 'read')
    return <EmptyState phase={phase} text="暂无询盘人数据" onRetry={refresh} />;
  if (isSearching)
    return <StatusLine isBusy isStacked text="正在查找..." style={{flexGrow: 1, padding: 24}} />;
  return <EmptyNote text="未找到匹配的询盘人" />;
}
