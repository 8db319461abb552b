import type {InterruptOption, InterruptPayload} from '@/state/chat/types';

export interface Balance {
  /** The user's points. */
  credit: number;
  /** The organisation sets the user a monthly limit, which counts in place of the points. */
  quotaEnabled: boolean;
  remainingQuota: number;
}

const NEEDS_TICKET = new Set(['paid_tools_batch', 'hunter_contacts_batch']);

/** Why the user cannot choose this now, in words for the user; null when nothing is in the way. */
export function findRefusal(
  payload: InterruptPayload,
  option: InterruptOption | null,
  {credit, quotaEnabled, remainingQuota}: Balance,
): string | null {
  const price = option?.credit;
  // A limit that is already exceeded refuses even what is free, but never what has no price at all.
  if (quotaEnabled && typeof price === 'number' && price > remainingQuota) {
    return '小鱼干额度不足以支持该查询，请联系管理员提升额度后重试';
  }
  if (!quotaEnabled && price && price > credit) return '小鱼干余额不足以支持该查询，请充值后重试';
  if (NEEDS_TICKET.has(payload.approval_scope ?? '') && !payload.approval_id) {
    return '审批票据缺失，请重新发起授权';
  }
  return null;
}
