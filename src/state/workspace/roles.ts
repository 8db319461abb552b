import type {UserInfo} from '@/core/request/types';
import type {NavigationContext} from './NavigationContext';

/** Whether the user looks after the other members of an organisation. */
export const isOrgAdminUser = (user: UserInfo | null | undefined): boolean =>
  user?.org_status === 'active' &&
  (Boolean(user.org_role?.includes('admin')) || user.user_role === 'super_admin');

/* Selectors of the workspace store. */

export const isInOrganisation = ({userInfo}: NavigationContext): boolean =>
  Boolean(userInfo?.org_id) && userInfo?.org_status === 'active';

/** Until his record is here, nobody is offered what is not for the members of an organisation. */
export const isOnHisOwn = (workspace: NavigationContext): boolean =>
  workspace.userInfo !== null && !isInOrganisation(workspace);

export const isTeamAdmin = (workspace: NavigationContext): boolean =>
  isInOrganisation(workspace) && Boolean(workspace.userInfo?.org_role?.includes('admin'));

/** The team provides for its plain members. Until the user's record is here, nobody is asked to pay. */
export const mayBuy = (workspace: NavigationContext): boolean =>
  workspace.userInfo !== null && !(isInOrganisation(workspace) && workspace.userInfo.org_role === 'member');

export const isViewingOtherMember = ({
  selectedOrgMemberUserId: viewed,
  ownUserId,
}: NavigationContext): boolean => Boolean(viewed) && viewed !== ownUserId;

/** The lists hold what others have made: it is there to be read. */
export const isReadingOthers = (workspace: NavigationContext): boolean =>
  workspace.isAdmin || isViewingOtherMember(workspace);

/** For an empty list: the platform's staff see everybody's work, but of one day at a time. */
export const dayOfStaff = ({isAdmin, specificUserId, adminDate}: NavigationContext): string =>
  isAdmin && !specificUserId ? `${adminDate} ` : '';
