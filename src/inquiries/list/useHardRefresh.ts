import {showToast} from '@/core/toast';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useOneAtATime} from '@/ui/useOneAtATime';

/** Reads the list anew from its top for a user who asks for it, and tells him when that fails. */
export function useHardRefresh() {
  const hardRefresh = useNavigationContext(workspace => workspace.hardRefreshAliInquirerList);
  const isLoadingMore = useNavigationContext(workspace => workspace.aliInquirerLoadingMore);
  const [refreshing, runAlone] = useOneAtATime();

  async function handleRefresh() {
    if (isLoadingMore) return;

    try {
      await hardRefresh();
    } catch (error) {
      console.error('刷新询盘人列表失败:', error);
      showToast('刷新失败', 'error');
    }
  }
  return {refreshing, enabled: !isLoadingMore, onRefresh: () => void runAlone(handleRefresh)};
}
