import {useCallback, useState} from 'react';
import type {OrganizationMember} from '@/api/organizationRecords';
import {useKeptState} from '@/navigation/place/useKeptState';
import {getMemberDisplayName, TEAM_TABLE_MAX_WIDTH} from '@/state/org/memberDisplay';
import {useOrgContext} from '@/state/org/OrgProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {PageFrame} from './parts/PageFrame';
import {TeamPage} from './parts/TeamPage';
import {RemoveMemberDialog} from './team/confirmations';
import {EditMemberQuotaModal} from './team/EditMemberQuotaModal';
import {InviteMemberModal} from './team/InviteMemberModal';
import {TeamManagementHeader} from './team/TeamManagementHeader';
import {TeamMemberSearchBar} from './team/TeamMemberSearchBar';
import {TeamMemberTable} from './team/TeamMemberTable';
import {useTeam} from './team/useTeam';

/** Where an administrator sees who uses how many points, and invites, limits and removes members. */
export function TeamManagementPage() {
  return <TeamPage>{orgId => <Team key={orgId} orgId={orgId} />}</TeamPage>;
}

function Team({orgId}: {orgId: number}) {
  const colorOf = useNavigationContext(workspace => workspace.getAvatarBackgroundColor);
  const [searchText, setSearchText] = useKeptState('search in the team', '');
  const showAll = useCallback(() => setSearchText(''), [setSearchText]);
  const {members, hasMore, phase, retry, seatStats, reload} = useTeam(orgId, searchText);
  const [isInviting, setIsInviting] = useState(false);
  const [edited, setEdited] = useState<OrganizationMember | null>(null);
  const [removed, setRemoved] = useState<OrganizationMember | null>(null);
  // Whom a search does not find is still there.
  const team = useOrgContext(org => org.members);
  const isWholeTeam = useOrgContext(org => org.membersPhase === 'read' && !org.hasMoreMembers);
  const isGone = (member: OrganizationMember | null) =>
    isWholeTeam && member && ![...team, ...members].some(({user_id}) => user_id === member.user_id);
  // Another administrator was quicker.
  if (isGone(edited)) setEdited(null);
  if (isGone(removed)) setRemoved(null);

  return (
    <PageFrame
      maxWidth={TEAM_TABLE_MAX_WIDTH}
      titleBar={<TeamManagementHeader seatStats={seatStats} onInvitePress={() => setIsInviting(true)} />}
    >
      <TeamMemberSearchBar value={searchText} onChangeText={setSearchText} />
      <TeamMemberTable
        members={members}
        hasMore={hasMore}
        phase={phase}
        onShowAll={searchText ? showAll : undefined}
        onRetry={retry}
        getAvatarBackgroundColor={colorOf}
        onEditPress={setEdited}
        onRemovePress={setRemoved}
      />
      <InviteMemberModal
        visible={isInviting}
        orgId={orgId}
        onClose={() => setIsInviting(false)}
        onSuccess={reload}
      />
      <EditMemberQuotaModal
        visible={edited !== null}
        orgId={orgId}
        member={edited}
        avatarBackgroundColor={colorOf(edited ? getMemberDisplayName(edited) : '')}
        // A change that ends late leaves another member's dialog open.
        onClose={() => setEdited(now => (now === edited ? null : now))}
        onSuccess={reload}
      />
      <RemoveMemberDialog orgId={orgId} member={removed} onClose={() => setRemoved(null)} onDone={reload} />
    </PageFrame>
  );
}
