import {useEffect, useLayoutEffect, useState, type PropsWithChildren} from 'react';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';
import {useCreditContext} from '@/state/credits/CreditContext';
import {setSupplier, type Supplier} from '@/state/credits/refusal';
import {isHeldByLimit} from '@/state/credits/spendable';
import {closeForeignItems} from '@/state/workspace/closeForeignItems';
import {
  useNavigationContext,
  useWorkspaceStore,
  type NavigationContext,
} from '@/state/workspace/NavigationContext';
import {isInOrganisation, isOrgAdminUser, isTeamAdmin} from '@/state/workspace/roles';
import {OrgContext, useOrgContext} from './OrgContext';
import {hasJoined} from './memberDisplay';
import {createOrgStore} from './orgStore';
import {useContractNotice} from './useContractNotice';

export {OrgContext, useOrgContext} from './OrgContext';

const supplierOf = (workspace: NavigationContext): Supplier => {
  if (!isInOrganisation(workspace)) return 'himself';
  return isTeamAdmin(workspace) ? 'service' : 'administrator';
};

export function OrgProvider({children}: PropsWithChildren) {
  const [{store, follow, listen}] = useState(createOrgStore);
  useEffect(() => listen(), [listen]);
  const session = useAuthContext(auth => auth.authData);
  const userInfo = useNavigationContext(workspace => workspace.userInfo);
  const refreshCredit = useCreditContext(credits => credits.refreshCredit);

  // Before the paint, so that a new user never sees a frame of the former one's organisation.
  useLayoutEffect(
    () => follow({session, userInfo, refreshCredit}),
    [follow, session, userInfo, refreshCredit],
  );

  const supplier = useNavigationContext(supplierOf);
  const isLimited = useCreditContext(isHeldByLimit);
  useLayoutEffect(() => setSupplier(supplier, isLimited), [supplier, isLimited]);
  useContractNotice();

  return (
    <OrgContext.Provider value={store}>
      <ViewedMember />
      {children}
    </OrgContext.Provider>
  );
}

/** The choice of a member ends with his time in the team, with the right to it, and where the members are refused. */
function ViewedMember() {
  const workspace = useWorkspaceStore();
  const viewed = useNavigationContext(({selectedOrgMemberUserId}) => selectedOrgMemberUserId);
  const mayView = useNavigationContext(({userInfo}) => userInfo === null || isOrgAdminUser(userInfo));
  const isThere = useOrgContext(({members, hasMoreMembers, membersPhase}) => {
    const member = members.find(({user_id: userId}) => userId === viewed);
    return member ? hasJoined(member) : hasMoreMembers || membersPhase === 'unread';
  });
  const isOver = viewed !== null && !(mayView && isThere);
  const hasLeft = useOrgContext(org => org.membersPhase === 'read') && mayView;

  useEffect(() => {
    if (!isOver) return;
    workspace.getState().setSelectedOrgMemberUserId(null);
    closeForeignItems(workspace.getState());
    if (hasLeft) showToast('该成员已不在团队中', 'info');
  }, [hasLeft, isOver, workspace]);
  return null;
}
