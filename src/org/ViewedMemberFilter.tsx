import {useMemo} from 'react';
import {useAuthContext} from '@/core/session/AuthProvider';
import {hasJoined} from '@/state/org/memberDisplay';
import {useOrgContext} from '@/state/org/OrgProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {OrgMemberChatFilter} from './OrgMemberChatFilter';

/** Chooses the member whose chats, files and companies the whole app shows. */
export function ViewedMemberFilter({placeholder}: {placeholder: string}) {
  const members = useOrgContext(org => org.members);
  const refreshMembers = useOrgContext(org => org.refreshMembers);
  const userId = useAuthContext(auth => auth.authData?.userId);
  const others = useMemo(
    () => members.filter(member => member.user_id !== userId && hasJoined(member)),
    [members, userId],
  );
  const viewedMember = useNavigationContext(workspace => workspace.selectedOrgMemberUserId);
  const viewMember = useNavigationContext(workspace => workspace.setSelectedOrgMemberUserId);
  const getAvatarBackgroundColor = useNavigationContext(workspace => workspace.getAvatarBackgroundColor);
  return (
    <OrgMemberChatFilter
      members={others}
      selectedUserId={viewedMember}
      onSelectUserId={viewMember}
      getAvatarBackgroundColor={getAvatarBackgroundColor}
      placeholder={placeholder}
      phase={useOrgContext(org => org.membersPhase)}
      onRetry={() => refreshMembers()}
    />
  );
}
