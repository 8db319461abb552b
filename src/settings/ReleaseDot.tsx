import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {NewVersionDot} from '@/ui/NewVersionDot';

/** Shows while a newer release than the installed one is out. */
export function ReleaseDot() {
  return useNavigationContext(workspace => workspace.hasNewVersion) && <NewVersionDot />;
}
