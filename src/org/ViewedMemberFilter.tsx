import {useMemo} from 'react';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useOrgContext} from '@/state/org/OrgProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {OrgMemberChatFilter} from './OrgMemberChatFilter';

interface ViewedMemberFilterProps {
  placeholder: string;
  /** After the choice is made, also that of nobody. */
  onChosen?: () => void;
}

/** Chooses the member whose chats, files and companies the whole app shows. */
export function ViewedMemberFilter({placeholder, onChosen}: ViewedMemberFilterProps) {
  const members = useOrgContext(org => org.members);
  const refreshMembers = useOrgContext(org => org.refreshMembers);
  const userId = useAuthContext(auth => auth.authData?.userId);
  // Nothing can be read of those who have not joined yet, nor of those who were switched off.
  const others = useMemo(
    () => members.filter(({user_id, status}) => user_id !== userId && status === 'active'),
    [members, userId],
  );
  const viewedMember = useNavigationContext(workspace => workspace.selectedOrgMemberUserId);
  const viewMember = useNavigationContext(workspace => workspace.setSelectedOrgMemberUserId);
  const getAvatarBackgroundColor = useNavigationContext(workspace => workspace.getAvatarBackgroundColor);
  return (
    <OrgMemberChatFilter
      members={others}
      selectedUserId={viewedMember}
      onSelectUserId={member => {
        viewMember(member);
        onChosen?.();
      }}
      getAvatarBackgroundColor={getAvatarBackgroundColor}
      placeholder={placeholder}
      phase={useOrgContext(org => org.membersPhase)}
      onRetry={() => refreshMembers()}
    />
  );
}
