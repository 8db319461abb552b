import type {UserInfo} from '@/core/request/types';
import type {ToastKind} from '@/core/toast';

export const LEAD_HANDED_OVER = '管理员权限已移交';

/**
 * What has become of the user's place in a team, in this window or without his doing, in words for him. An invitation that he answered
 * here, and what he was told of once, is no news.
 */
export function teamNewsOf(
  before: UserInfo | null,
  now: UserInfo,
  answeredOrgId: number | null,
): [text: string, kind: ToastKind] | undefined {
  if (!before?.org_id || before.user_id !== now.user_id) return undefined;
  const status = now.org_id === before.org_id ? now.org_status : undefined;
  if (status === before.org_status) {
    // Nobody takes the lead from its holder: he has handed it over, here or in another window.
    const isHandedOver = before.org_role === 'super_admin' && now.org_role !== 'super_admin';
    return status === 'active' && isHandedOver ? [LEAD_HANDED_OVER, 'success'] : undefined;
  }
  if (before.org_status === 'pending') {
    if (before.org_id === answeredOrgId) return undefined;
    return [status === 'active' ? '您已加入该团队' : '团队邀请已失效', 'info'];
  }
  if (before.org_status !== 'active') return undefined;
  // His points are others from now on.
  const news = status === 'inactive' ? '您的团队账号已停用' : '您已不在原团队中';
  return [`${news}，小鱼干改用个人账户`, 'warning'];
}
