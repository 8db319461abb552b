import type {NavigationContext} from './NavigationContext';

/* Selectors of the workspace store. */

export const isInOrganisation = ({userInfo}: NavigationContext): boolean =>
  Boolean(userInfo?.org_id) && userInfo?.org_status === 'active';

export const isTeamAdmin = (workspace: NavigationContext): boolean =>
  isInOrganisation(workspace) && Boolean(workspace.userInfo?.org_role?.includes('admin'));

export const isPlainMember = (workspace: NavigationContext): boolean =>
  isInOrganisation(workspace) && workspace.userInfo?.org_role === 'member';

export const isViewingOtherMember = ({
  selectedOrgMemberUserId: viewed,
  userInfo,
}: NavigationContext): boolean => Boolean(viewed) && viewed !== userInfo?.user_id;
