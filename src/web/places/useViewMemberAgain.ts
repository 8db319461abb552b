import {useEffect, useLayoutEffect, useState} from 'react';
import {useKeptState} from '@/navigation/place/useKeptState';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** After a reload the lists still show what the member has made whom the administrator looked at. */
export function useViewMemberAgain(): void {
  const viewed = useNavigationContext(workspace => workspace.selectedOrgMemberUserId);
  const viewMember = useNavigationContext(workspace => workspace.setSelectedOrgMemberUserId);
  const [kept, keep] = useKeptState('viewed member', viewed);
  const [before] = useState(kept);
  useLayoutEffect(() => {
    if (before) viewMember(before);
  }, [before, viewMember]);
  useEffect(() => keep(viewed), [keep, viewed]);
}
