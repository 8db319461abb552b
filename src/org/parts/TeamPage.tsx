import {useEffect, useState, type ReactNode} from 'react';
import {ROUTES} from '@/core/constants';
import {showToast} from '@/core/toast';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {tellMoment} from '@/state/freshness/freshness';
import {useShown} from '@/state/freshness/useShown';
import {useOrgContext} from '@/state/org/OrgProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isInOrganisation, isOrgAdminUser} from '@/state/workspace/roles';
import {useAccess} from '@/state/workspace/useAccess';
import {EmptyState} from '@/ui/states/EmptyState';

/**
 * A page for those who run an organisation. It closes when that right ends: with the handing over of the lead, or
 * because another administrator has taken it away.
 */
export function TeamPage({children}: {children: (orgId: number) => ReactNode}) {
  const orgId = useOrgContext(org => org.currentOrgId);
  const role = useNavigationContext(({userInfo}) => userInfo?.org_role ?? 'admin');
  const {isAllowed, isDenied, phase, readAgain} = useAccess(({userInfo}) => isOrgAdminUser(userInfo));
  const isMember = useNavigationContext(isInOrganisation);
  const [roleBefore, setRoleBefore] = useState<string>();
  if (isAllowed && role !== roleBefore) setRoleBefore(role);

  const isOpen = isAllowed && orgId !== null;
  useShown('teamMembers');
  useEffect(() => {
    if (isOpen) tellMoment('teamOpened');
  }, [isOpen]);

  const openPath = useSimpleNavigation(router => router.navigate);
  const isClosing = isDenied && (isMember || roleBefore !== undefined);
  useEffect(() => {
    if (!isClosing) return;
    // Whoever has left the team altogether, or handed over its lead, is told so wherever he is.
    if (isMember && roleBefore !== 'super_admin')
      showToast(roleBefore ? '您的团队管理权限已取消' : '仅团队管理员可以查看', 'warning');
    openPath(ROUTES.CHAT, {replace: true});
  }, [isClosing, isMember, openPath, roleBefore]);

  if (isOpen) return children(orgId);
  return isClosing ? null : <EmptyState phase={phase} text="暂无团队信息" onRetry={readAgain} />;
}
